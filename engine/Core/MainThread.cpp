/*
 * Queues calls from any thread under one lock and runs them in order with the lock released, so
 * that a running call can post again without a deadlock.
 */
#include "engine/Core/MainThread.h"

#include <thread>

#include "engine/Core/Log.h"

namespace Engine {
namespace {
std::mutex s_lock;
std::vector<Action<>> s_posted;
std::atomic<std::thread::id> s_thread;
}  // namespace

void MainThread::Post(Action<> call) {
    std::lock_guard guard(s_lock);
    s_posted.push_back(std::move(call));
}

void MainThread::RunPosted() {
    s_thread = std::this_thread::get_id();
    std::vector<Action<>> calls;
    {
        std::lock_guard guard(s_lock);
        calls.swap(s_posted);
    }
    for (auto& call : calls) {
        Guarded("posted call", call);
        call = nullptr;  // what it holds goes before the next one runs
    }
}

bool MainThread::IsCurrent() {
    const std::thread::id thread = s_thread;
    return thread == std::thread::id() || thread == std::this_thread::get_id();
}

void MainThread::DiscardPosted() {
    // Declared before the guard and so destroyed after it: whatever the discarded calls hold is
    // released once the lock is free.
    std::vector<Action<>> calls;
    std::lock_guard guard(s_lock);
    calls.swap(s_posted);
}

}  // namespace Engine
