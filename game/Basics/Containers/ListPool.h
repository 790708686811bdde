#pragma once

#include <mutex>

#include "game/Basics/Containers/ObjectPool.h"

namespace Varnok {

// Lists for short use, on any thread. A borrowed one is empty, has room from earlier uses, and goes back by itself:
//     const auto hits = ListPool<Entity>::Borrow();
//     FindHits(*hits);
template <class T>
class ListPool {
public:
    using List = std::vector<T>;
    struct Reverter {
        void operator()(List* list) const { ListPool::Revert(list); }
    };
    using Borrowed = std::unique_ptr<List, Reverter>;

    static Borrowed Borrow() {
        std::lock_guard guard(ms_Locker);
        return Borrowed(ms_Pool.Borrow().release());
    }
    // Drops the idle lists.
    static void Clear() {
        std::lock_guard guard(ms_Locker);
        ms_Pool.Clear();
    }

private:
    static void Revert(List* list) {
        list->clear();
        std::lock_guard guard(ms_Locker);
        ms_Pool.Revert(std::unique_ptr<List>(list));
    }
    static inline std::mutex ms_Locker;
    static inline ObjectPool<List> ms_Pool;
};

}  // namespace Varnok
