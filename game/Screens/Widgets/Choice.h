#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Which item of a list is chosen: its mark shows, and no other.
//
//     Choice<int32_t> m_choice;
//     m_choice.Choose(first);
//     FillItems<HeroHeadUIItem>(m_List, heroes, [this](HeroHeadUIItem& head, int32_t hero) {
//         m_choice.Add(hero, head.mChoose, head.mButton, [this, hero] { Show(hero); });
//     });
template <class Key>
class Choice {
public:
    void Choose(const Key& key) {
        m_chosen = key;
        for (const auto& [other, mark] : m_marks) UIFormBase::SetShow(mark, other == key);
    }
    const Key& Chosen() const { return m_chosen; }

    // For each item as it is filled.
    template <class T>
    void Add(const Key& key, const Engine::Bound<T>& mark) {
        const auto node = NodeOf(mark.Get());
        std::erase_if(m_marks, [&](const auto& one) { return !one.second || one.second == node; });
        m_marks.emplace_back(key, node);
        UIFormBase::SetShow(node, key == m_chosen);
    }
    // A click chooses it, before `action`.
    template <class T, class F>
    void Add(const Key& key, const Engine::Bound<T>& mark, const Engine::Ref<Engine::Button>& button, F action) {
        Add(key, mark);
        UIFormBase::AddClick(button, [this, key, action = std::move(action)]() mutable {
            Choose(key);
            return action();
        });
    }

private:
    using Node = Engine::Ref<Engine::SceneObject>;
    static Node NodeOf(const Node& object) { return object; }
    static Node NodeOf(const Engine::Ref<Engine::Component>& part) { return part ? Node(&part->Object()) : Node(); }

    Key m_chosen{};
    std::vector<std::pair<Key, Node>> m_marks;
};

}  // namespace VK_UI
