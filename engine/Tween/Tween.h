#pragma once

#include <concepts>
#include <cstdint>
#include <functional>

#include "engine/Core/Math.h"
#include "engine/Core/Ref.h"
#include "engine/Core/Task.h"

// Values that glide to a goal: every tween writes through a setter, so it works on anything.
//     Tweens::Start(node, node->Scale(), Vector3(1), 0.3f, TweenClock::Real, [=](Vector3 v) { node->SetScale(v); },
//                   {.Ease = Ease::OutBack, .OnComplete = [=] { node->Open(); }});
// Main thread only.
namespace Engine {

enum class Ease { OutQuad, Linear, OutBack, InOutBack, OutQuint };
// `t` from 0 to 1; the results of the back curves leave that range on the way.
float Eased(Ease ease, float t);

enum class TweenClock {
    Game,  // stands still in a pause
    Real,  // for forms, fades and guards
};

enum class TweenLoop {
    Restart,
    BackAndForth,
    Add,  // each pass goes on where the last one ended, as an endless turn does
};

struct TweenOptions {
    static constexpr int Endless = -1;  // ends with its target or by Kill

    Engine::Ease Ease = Engine::Ease::OutQuad;
    int Passes = 1;
    TweenLoop Loop = TweenLoop::Restart;
    Action<> OnComplete = nullptr;  // may destroy the target and start the next tween
};

// Names one tween; harmless once that has ended.
class Tween {
public:
    Tween() = default;
    explicit Tween(uint64_t id) : m_id(id) {}
    bool IsRunning() const;
    void Kill() const;
    // Writes the final value now. An endless tween ends where its current pass would.
    void Finish(bool complete = true) const;
    // Ends with the tween, whatever ends that: its time, Kill or the end of its target.
    Task<> Wait() const;

private:
    uint64_t m_id = 0;
};

namespace Detail {
inline Vector4 ToLanes(float v) {
    return {v, 0, 0, 0};
}
inline Vector4 ToLanes(Vector2 v) {
    return {v.x, v.y, 0, 0};
}
inline Vector4 ToLanes(Vector3 v) {
    return {v.x, v.y, v.z, 0};
}
inline Vector4 ToLanes(Colour v) {
    return {v.r, v.g, v.b, v.a};
}
template <class T>
T FromLanes(const Vector4& v) {
    if constexpr (std::same_as<T, float>)
        return v.x;
    else if constexpr (std::same_as<T, Colour>)
        return {v.x, v.y, v.z, v.w};
    else
        return T(v);
}
}  // namespace Detail

template <class T>
concept Tweenable =
    std::same_as<T, float> || std::same_as<T, Vector2> || std::same_as<T, Vector3> || std::same_as<T, Colour>;

namespace Tweens {

using Lanes = std::function<void(const Vector4&)>;
Tween StartLanes(Ref<Counted> target, Vector4 from, Vector4 to, float seconds, TweenClock clock, Lanes write,
                 TweenOptions options);

// A tween belongs to its target and ends silently when that is destroyed; without a target it just runs. Several may
// run on one target: they write in the order of their start, so the newest wins, and each one completes.
// 0 seconds write and complete within the call.
template <Tweenable T, std::invocable<T> Write>
Tween Start(Ref<Counted> target, T from, std::type_identity_t<T> to, float seconds, TweenClock clock, Write write,
            TweenOptions options = {}) {
    return StartLanes(
        std::move(target), Detail::ToLanes(from), Detail::ToLanes(to), seconds, clock,
        [write = std::move(write)](const Vector4& lanes) mutable { write(Detail::FromLanes<T>(lanes)); },
        std::move(options));
}

// Calls once, after that time.
Tween Call(Ref<Counted> target, float seconds, TweenClock clock, Action<> call);

// All tweens of a target. Kill calls nothing.
void Kill(const Counted* target);
void Finish(const Counted* target, bool complete = true);
bool IsRunning(const Counted* target);
inline void Kill(const Ref<Counted>& target) {
    Kill(target.Get());
}
inline void Finish(const Ref<Counted>& target, bool complete = true) {
    Finish(target.Get(), complete);
}
inline bool IsRunning(const Ref<Counted>& target) {
    return IsRunning(target.Get());
}

int Count();
// Called once per frame, after the components' updates.
void Advance();
// Ends everything without its callbacks; whoever waits for a tween goes on.
void Clear();

}  // namespace Tweens
}  // namespace Engine
