#pragma once

#include <tuple>

#include "game/Screens/RedDots/BaseRed.h"
#include "game/Screens/Tools/RowValue.h"

namespace VK_UI::RedDots {

// A kind of red dot, as a row beside its feature:
//
//     constexpr RedDot<int32_t> ItemReward{"ShowItemReward", [](int32_t id) { return IsWaiting(id); }};
//     constexpr RedDot<> RankReward{.Shows = "ShowRankReward", .Below = Holds<OneTakeReward>};
//
// Its types tell what one such dot is about: nothing, a number, a table row, a record from the server. The screen's
// method gets the first of them, and whether the dot shows.
template <class... A>
struct RedDot {
    std::string_view Shows = "";                   // the screen's method; empty for what only counts for those above
    bool (*Need)(A...) = nullptr;                  // by itself
    void (*Below)(BaseRed& node, A...) = nullptr;  // adds the dots below it
    bool (*Locked)(A...) = nullptr;                // neither it nor anything below it shows
};

// The node of a tree that such a row makes.
template <class... A>
class RedDotNode final : public BaseRed {
public:
    RedDotNode(const RedDot<A...>& kind, A... about) : m_kind(kind), m_about(std::move(about)...) {}
    void Ready() override {
        if (m_kind.Below) std::apply([this](const A&... about) { m_kind.Below(*this, about...); }, m_about);
    }
    bool Need() const override { return m_kind.Need && std::apply(m_kind.Need, m_about); }
    bool IsLocked() const override { return m_kind.Locked && std::apply(m_kind.Locked, m_about); }
    void UpdateRed(UIFormBase& screen) override {
        if (m_kind.Shows.empty()) return;
        if constexpr (sizeof...(A) == 0)
            Light(screen, m_kind.Shows);
        else
            Light(screen, m_kind.Shows, Shown(std::get<0>(m_about)));
    }

private:
    template <class T>
    static Engine::Value Shown(const T& value) {
        if constexpr (std::is_pointer_v<T>)
            return Boxed(value);
        else
            return Engine::Value(value);
    }

    const RedDot<A...>& m_kind;
    const std::tuple<A...> m_about;
};

template <class... A>
void BaseRed::Add(const RedDot<A...>& kind, std::type_identity_t<A>... about) {
    AddChild(std::make_shared<RedDotNode<A...>>(kind, std::move(about)...));
}

// For rows whose dots below are always the same.
template <const auto&... Kinds>
void Holds(BaseRed& node) {
    (node.Add(Kinds), ...);
}

// A tree to be asked: SetShow(m_RankRed, RedTree(RankPanel).NeedRed()).
class RedTree final : public BaseRed {
public:
    template <class... A>
    explicit RedTree(const RedDot<A...>& kind, std::type_identity_t<A>... about) {
        Add(kind, std::move(about)...);
    }
};

}  // namespace VK_UI::RedDots
