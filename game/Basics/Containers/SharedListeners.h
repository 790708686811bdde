#pragma once

#include <atomic>
#include <mutex>

#include "engine/Core/Delegate.h"

namespace Varnok {

// Listeners that any thread may add and remove, also while they are called.
template <class Signature>
class SharedListeners;

template <class... A>
class SharedListeners<void(A...)> {
public:
    using Listener = Engine::Delegate<void(A...)>;

    void Add(Listener listener) {
        std::lock_guard guard(m_lock);
        m_listeners.Add(std::move(listener));
        m_isEmpty = m_listeners.IsEmpty();
    }
    void Remove(const Listener& listener) {
        std::lock_guard guard(m_lock);
        m_listeners.Remove(listener);
        m_isEmpty = m_listeners.IsEmpty();
    }
    bool IsEmpty() const { return m_isEmpty.load(std::memory_order_relaxed); }
    void Fire(A... arguments) const {
        if (IsEmpty()) return;
        std::unique_lock guard(m_lock);
        const auto listeners = m_listeners;
        guard.unlock();
        listeners.Fire(arguments...);
    }

private:
    mutable std::mutex m_lock;
    Engine::Listeners<void(A...)> m_listeners;
    std::atomic<bool> m_isEmpty = true;
};

}  // namespace Varnok
