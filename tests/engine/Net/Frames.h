#pragma once

#include <chrono>
#include <thread>

#include "engine/Core/MainThread.h"

// Lets frames pass until the condition holds; false when it takes too long.
template <class F>
bool FramesUntil(F condition, std::chrono::milliseconds limit = std::chrono::seconds(20)) {
    const auto end = std::chrono::steady_clock::now() + limit;
    for (;;) {
        Engine::MainThread::RunPosted();
        if (condition()) return true;
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

inline void FramesFor(std::chrono::milliseconds time) {
    FramesUntil([] { return false; }, time);
}
