/*
 * Ends an object's life when its last reference goes and lets weak references find out. The
 * WeakBlock is made on first demand, and the object holds one reference to it until Free().
 */
#include "engine/Core/Ref.h"

namespace Engine {

void Counted::Free() const {
    if (Detail::WeakBlock* block = m_weak.load(std::memory_order_acquire)) {
        {
            // From here on no weak reference can reach the object.
            std::lock_guard guard(block->Lock);
            block->Target = nullptr;
        }
        block->Release();
    }
    delete this;
}

bool Counted::TryAddReference() const {
    int32_t count = m_references.load(std::memory_order_relaxed);
    // A count of 0 is not raised again, since Free() may already be running.
    while (count > 0)
        if (m_references.compare_exchange_weak(count, count + 1, std::memory_order_acq_rel)) return true;
    return false;
}

Detail::WeakBlock* Counted::ShareWeakBlock() const {
    Detail::WeakBlock* block = m_weak.load(std::memory_order_acquire);
    if (!block) {
        auto* created = new Detail::WeakBlock;
        created->Target = const_cast<Counted*>(this);
        // When another thread was first, block now holds its block and ours goes.
        if (m_weak.compare_exchange_strong(block, created, std::memory_order_acq_rel))
            block = created;
        else
            delete created;
    }
    block->References.fetch_add(1, std::memory_order_relaxed);
    return block;
}

}  // namespace Engine
