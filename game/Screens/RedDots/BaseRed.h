#pragma once

#include <memory>
#include <vector>

#include "engine/Core/Value.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI::RedDots {

template <class... A>
struct RedDot;

// Red dots tell the player where something waits for him. A tree of nodes decides about them: a dot shows when its own
// node needs one, or any node below it. Make a tree, ask it, drop it; it doesn't follow later changes.
//
//     SetShow(m_RankRed, RedTree(RankPanel).NeedRed());  // the way to a screen
//     RedTree(RankPanel).Init(this);                     // the screen itself: every node shows or hides its dot
//
// RankPanel is a row: RedDot.h has what a dot is made of. A screen registers the methods that show its dots
// (ENGINE_REGISTER ... .Method("ShowItemReward", ...)); nodes call them by name and pass over what it doesn't have.
class BaseRed {
public:
    using Node = std::shared_ptr<BaseRed>;

    BaseRed() = default;
    BaseRed(const BaseRed&) = delete;
    virtual ~BaseRed();

    BaseRed* GetParent() const { return mParent; }
    BaseRed* GetRoot();
    // Takes it from its old parent. A node makes the nodes below it when it gets its place, so add from the top.
    void AddChild(const Node& child);
    template <class... A>
    void Add(const RedDot<A...>& kind, std::type_identity_t<A>... about);
    void RemoveChild(const BaseRed& child);
    const std::vector<Node>& ChildList() const { return mChildList; }
    void InitClear();  // empties the lists of all nodes below

    bool NeedRed() const;
    // Shows or hides the dots of a screen, those further below first.
    void Init(const Engine::Ref<UIFormBase>& screen);

    // --- What a node is made of
    virtual void Ready() {}                          // it has its place: adds the nodes below it
    virtual bool Need() const { return false; }      // by itself
    virtual bool IsLocked() const { return false; }  // neither it nor anything below it shows
    virtual void UpdateRed(UIFormBase& /*screen*/) {}
    bool IsParentLock() const;  // or this one

protected:
    // Calls the screen's method with these arguments and whether the dot shows.
    template <class... A>
    void Light(UIFormBase& screen, std::string_view method, const A&... arguments) const {
        CallScreen(screen, method, {Engine::Value(arguments)..., Engine::Value(NeedRed())});
    }

private:
    static void CallScreen(UIFormBase& screen, std::string_view method, const std::vector<Engine::Value>& arguments);
    bool AnyBelow() const;

    BaseRed* mParent = nullptr;
    std::vector<Node> mChildList;
};

}  // namespace VK_UI::RedDots
