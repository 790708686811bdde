#pragma once
// In reserve: for work that needs threads of its own.

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace Varnok {

// Some threads that run what is pushed to them, in that order.
class ThreadManager {
public:
    // Gets the number of the thread, from 0.
    using ThreadFunc = std::function<void(int32_t thread)>;

    // Nothing while an instance exists.
    static void Initialize(int32_t threadCount = 4, int32_t cacheCount = 32);
    // Waits for what is running; what is waiting gets lost.
    static void Exit();
    static ThreadManager* Instance();  // null before Initialize and after Exit

    // One less than cacheCount may wait.
    bool CanPush() const;
    // False when it is full. What the function throws is logged.
    bool Push(ThreadFunc func);

    ThreadManager(int32_t threadCount, int32_t cacheCount);
    ~ThreadManager();

private:
    void ThreadLoop(int32_t thread);
    bool HasRoom() const { return m_waiting.size() + 1 < m_CacheCount; }

    const size_t m_CacheCount;
    mutable std::mutex m_lock;
    std::condition_variable m_changed;
    std::deque<ThreadFunc> m_waiting;
    bool m_isEnding = false;
    std::vector<std::thread> m_threads;
};

}  // namespace Varnok
