/*
 * Keeps a fixed number of threads that share one queue. Push adds work at the back and wakes one
 * thread; ThreadLoop takes it from the front, so work starts in the order of the pushes but may
 * finish in another. One lock guards the queue and the flag that ends the threads.
 */
#include "game/Basics/Threads/ThreadManager.h"

#include <memory>

#include "engine/Core/Log.h"

namespace Varnok {
namespace {
std::unique_ptr<ThreadManager> s_instance;
}

void ThreadManager::Initialize(int32_t threadCount, int32_t cacheCount) {
    if (!s_instance) s_instance = std::make_unique<ThreadManager>(threadCount, cacheCount);
}
void ThreadManager::Exit() {
    s_instance.reset();
}
ThreadManager* ThreadManager::Instance() {
    return s_instance.get();
}

// A negative cacheCount becomes 0 here, since as a size_t it would be huge. With 0 or 1 every Push
// is refused.
ThreadManager::ThreadManager(int32_t threadCount, int32_t cacheCount) : m_CacheCount(std::max(cacheCount, 0)) {
    for (int32_t i = 0; i < threadCount; ++i) m_threads.emplace_back([this, i] { ThreadLoop(i); });
}
ThreadManager::~ThreadManager() {
    {
        std::lock_guard guard(m_lock);
        m_isEnding = true;
    }
    m_changed.notify_all();
    for (std::thread& thread : m_threads) thread.join();
}

bool ThreadManager::CanPush() const {
    std::lock_guard guard(m_lock);
    return HasRoom();
}
bool ThreadManager::Push(ThreadFunc func) {
    std::lock_guard guard(m_lock);
    // Asked again under the lock, because other threads may have filled the queue since the
    // caller's CanPush.
    if (!HasRoom()) return false;
    m_waiting.push_back(std::move(func));
    m_changed.notify_one();
    return true;
}

void ThreadManager::ThreadLoop(int32_t thread) {
    for (;;) {
        std::unique_lock guard(m_lock);
        m_changed.wait(guard, [&] { return m_isEnding || !m_waiting.empty(); });
        if (m_isEnding) return;
        const ThreadFunc func = std::move(m_waiting.front());
        m_waiting.pop_front();
        // Unlocked before the call, so other threads can take work meanwhile and the function
        // itself may call Push.
        guard.unlock();
        Engine::Guarded("work on another thread", [&] { func(thread); });
    }
}

}  // namespace Varnok
