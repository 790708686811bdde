#pragma once

#include "engine/Assets/Assets.h"

namespace Engine {

class ListFill;

namespace Detail {
// Starts the item of one record and answers its node; none once the fill was stopped.
using MakeRow = std::function<Task<Ref<SceneObject>>(size_t record, const ListFill& fill)>;
FreeTask<bool> FillRows(ListFill fill, size_t count, MakeRow make);
}  // namespace Detail

// Guards a container whose items are made one after another: a newer fill, the end of the container and that of the
// owner stop the older one.
class ListFill {
public:
    ListFill() = default;
    ListFill(const Ref<Counted>& owner, const Ref<SceneObject>& container);
    bool IsCurrent() const;

private:
    friend FreeTask<bool> Detail::FillRows(ListFill fill, size_t count, Detail::MakeRow make);
    Ref<Counted> m_owner;
    Ref<Component> m_rows;
    int m_number = 0;
};

namespace Detail {

inline SceneObject* NodeOf(SceneObject* item) {
    return item;
}
inline SceneObject* NodeOf(const Component* item) {
    return &item->Object();
}

// What a list shows, and how.
template <class Items, class Make, class Each>
struct ListSource {
    Items Records;
    Make MakeItem;
    Each Call;

    static Task<Ref<SceneObject>> Row(std::shared_ptr<const ListSource> list, size_t record, ListFill fill) {
        const auto& one = list->Records[record];
        const auto making = list->MakeItem(one);
        const auto item = co_await making;
        if (!item) co_return Ref<SceneObject>();
        const Ref<SceneObject> node = NodeOf(item.Get());
        if (!fill.IsCurrent()) {
            node->Destroy();
            co_return Ref<SceneObject>();
        }
        list->Call(*item, one);
        co_return node;
    }
};

struct Nothing {
    template <class Item, class Record>
    void operator()(const Item&, const Record&) const {}
};

}  // namespace Detail

// Shows records in a container, in their order; what was there goes when the new items are there. `make` starts one
// item below the container and answers its Task; `each` is called with every item and its record. `items` may be
// changed meanwhile, since the fill has its own copy. Of a long list in a ScrollView, items are made when they come
// near what is in sight, so do whatever an item needs in `each`.
//
// The answer comes when all is there that can be seen; false when it was stopped: whatever comes after the list is then
// the newer fill's business.
//
//     const auto fill = FillList(this, m_List, m_friends, [this](const Friend& one) { return AddItem(m_List, one); });
//     if (!co_await fill) co_return;
template <class Items, class Make, class Each = Detail::Nothing>
FreeTask<bool> FillList(const Ref<Counted>& owner, const Ref<SceneObject>& container, Items items, Make make,
                        Each each = {}) {
    using Source = Detail::ListSource<Items, Make, Each>;
    const size_t count = items.size();
    const auto list = std::make_shared<const Source>(Source{std::move(items), std::move(make), std::move(each)});
    return Detail::FillRows(ListFill(owner, container), count,
                            [list](size_t record, const ListFill& fill) { return Source::Row(list, record, fill); });
}

}  // namespace Engine
