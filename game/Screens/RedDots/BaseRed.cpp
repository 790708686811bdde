/*
 * Keeps the tree that decides which red dots show. Parents share ownership of their children,
 * while the way up is a plain pointer, so whatever detaches a child must clear its mParent too.
 * NeedRed checks the locks upwards once, then AnyBelow searches downwards.
 */
#include "game/Screens/RedDots/BaseRed.h"

namespace VK_UI::RedDots {

BaseRed::~BaseRed() {
    // Others may still hold a child, and its mParent would then dangle.
    for (const Node& child : mChildList) child->mParent = nullptr;
}

BaseRed* BaseRed::GetRoot() {
    BaseRed* root = this;
    while (root->mParent) root = root->mParent;
    return root;
}

void BaseRed::AddChild(const Node& child) {
    if (std::ranges::count(mChildList, child)) return;
    if (child->mParent) child->mParent->RemoveChild(*child);
    child->mParent = this;
    mChildList.push_back(child);
    // Comes last: Ready adds further nodes, which need the way up to be complete.
    child->Ready();
}

void BaseRed::RemoveChild(const BaseRed& child) {
    const auto found = std::ranges::find(mChildList, &child, &Node::get);
    if (found == mChildList.end()) return;
    // Keeps the node alive past the erase, which may drop the last other reference.
    const Node removed = *found;
    mChildList.erase(found);
    removed->mParent = nullptr;
}

void BaseRed::InitClear() {
    for (const Node& child : mChildList) {
        child->InitClear();
        child->mParent = nullptr;
    }
    mChildList.clear();
}

bool BaseRed::IsParentLock() const {
    for (const BaseRed* node = this; node; node = node->mParent)
        if (node->IsLocked()) return true;
    return false;
}

bool BaseRed::NeedRed() const {
    return !IsParentLock() && (Need() || AnyBelow());
}

// The way up has been looked at.
bool BaseRed::AnyBelow() const {
    // A locked child cuts off its whole branch; the search ends at the first dot needed.
    return std::ranges::any_of(
        mChildList, [](const Node& child) { return !child->IsLocked() && (child->Need() || child->AnyBelow()); });
}

void BaseRed::Init(const Engine::Ref<UIFormBase>& screen) {
    for (const Node& child : mChildList) child->Init(screen);
    if (screen) UpdateRed(*screen);
}

void BaseRed::CallScreen(UIFormBase& screen, std::string_view method, const std::vector<Engine::Value>& arguments) {
    const Engine::ClassInfo* type = Engine::Classes::Of(screen);
    const Engine::MethodInfo* found = type ? type->FindMethod(method) : nullptr;
    if (found) found->Call(screen, arguments);
}

}  // namespace VK_UI::RedDots
