#pragma once

#include "engine/Ecs/Buffer.h"

namespace VK_Battle {

// Several times that run on one unit at once: a buffer of records with `time`, `timer` and `isEnd`. They go together,
// when the last one has ended; then the answer is true. Each record that still counts goes to `change`, also in the
// frame in which it ends. A time can be cut to a share of itself.
template <class T, class Change>
bool RunDown(Engine::Buffer<T> times, float delta, float share, Change&& change) {
    bool isOver = true;
    for (T& one : times) {
        if (one.isEnd) continue;
        one.isEnd = one.timer >= share * one.time;
        if (!one.isEnd) {
            one.timer += delta;
            isOver = false;
        }
        change(one);
    }
    if (isOver) times.Clear();
    return isOver;
}
template <class T>
bool RunDown(Engine::Buffer<T> times, float delta, float share = 1) {
    return RunDown(times, delta, share, [](const T&) {});
}

}  // namespace VK_Battle
