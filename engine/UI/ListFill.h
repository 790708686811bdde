#pragma once

#include "engine/Assets/Assets.h"

namespace Engine {

// Guards a container whose items are made one after another: a newer fill, the end of the container and that of the
// owner stop the older one.
class ListFill {
public:
    ListFill(const Ref<Counted>& owner, const Ref<SceneObject>& container);
    bool IsCurrent() const;

private:
    Ref<Counted> m_owner;
    Ref<Component> m_token;
    int m_number;
};

namespace Detail {
// An item that arrives after its fill was stopped goes again.
template <class T>
void DropItem(const Ref<T>& item) {
    if (!item) return;
    if constexpr (std::is_base_of_v<Component, T>)
        item->Object().Destroy();
    else if constexpr (std::is_same_v<T, SceneObject>)
        item->Destroy();
}
template <class T>
void DropItem(const T&) {}
}  // namespace Detail

// Shows records in a container, item after item; what was there is released first. `make` starts one item and answers
// its Task, and `items` may be changed meanwhile, since the fill has its own copy. False when it was stopped: whatever
// comes after the list is then the newer fill's business.
//
//     const auto fill = FillList(this, m_List, m_friends, [this](const Friend& one) { return AddItem(m_List, one); });
//     if (!co_await fill) co_return;
template <class Items, class Make>
Task<bool> FillList(Ref<Counted> owner, Ref<SceneObject> container, Items items, Make make) {
    const ListFill fill(owner, container);
    if (!fill.IsCurrent()) co_return false;
    Assets::ReleaseChildren(*container);
    for (const auto& item : items) {
        const auto making = make(item);
        if constexpr (std::is_void_v<decltype(making.Result())>) {
            co_await making;
        } else {
            co_await making;
            if (!fill.IsCurrent()) Detail::DropItem(making.Result());
        }
        if (!fill.IsCurrent()) co_return false;
    }
    co_return true;
}

}  // namespace Engine
