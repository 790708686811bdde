#include "engine/Tween/Tween.h"

#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"

namespace Engine {
namespace {

// Sums of frame times fall short of the full time by less than this, and still count as reached.
constexpr double Slack = 1e-5;

struct Record {
    uint64_t Id = 0;
    Ref<Counted> Target;
    Vector4 From, Change;
    Tweens::Lanes Write;
    Action<> OnComplete;
    std::optional<Completion<>> Awaited;
    double Start = 0;
    int64_t Frame = 0;
    float Seconds = 0;
    int Passes = 1;
    Ease Curve = Ease::OutQuad;
    TweenLoop Loop = TweenLoop::Restart;
    TweenClock Clock = TweenClock::Game;
    bool Ended = false;

    // After so many whole passes and the part `t` of the next one.
    Vector4 Value(double passes, float t) const {
        if (Loop == TweenLoop::BackAndForth && std::fmod(passes, 2) == 1) t = 1 - t;
        const float share = Eased(Curve, t) + (Loop == TweenLoop::Add ? static_cast<float>(passes) : 0);
        return From + Change * share;
    }
};

// In the order of their start, and so of their ids. Callbacks start, kill and finish tweens while others are being
// worked on: new ones go to the end, ended ones stay until Sweep, and a function is moved out for its own call. So an
// index stays good, while a reference doesn't outlive a callback.
std::vector<Record> s_tweens;
uint64_t s_lastId = 0;
int s_callbacks = 0;  // running now

template <class F>
bool Callback(F&& call) {
    ++s_callbacks;
    const bool good = Guarded("tween", call);
    --s_callbacks;
    return good;
}

void Sweep() {
    if (s_callbacks > 0) return;
    // What is released here may hold the last reference to an object whose destructor comes back to us.
    static std::vector<Record> ended;
    const auto first = std::find_if(s_tweens.begin(), s_tweens.end(), [](const Record& t) { return t.Ended; });
    auto keep = first;
    for (auto it = first; it != s_tweens.end(); ++it) {
        if (it->Ended)
            ended.push_back(std::move(*it));
        else
            *keep++ = std::move(*it);
    }
    s_tweens.erase(keep, s_tweens.end());
    ++s_callbacks;
    for (const Record& tween : ended)
        if (tween.Awaited) tween.Awaited->Settle();
    ended.clear();
    --s_callbacks;
}

double Now(TweenClock clock) {
    return clock == TweenClock::Game ? Time::FixedNow() : Time::Real();
}

// False when the tween ended by this: its setter failed, killed it or destroyed its target.
bool Write(size_t index, const Vector4& value) {
    if (!s_tweens[index].Write) return true;
    auto write = std::move(s_tweens[index].Write);
    const bool good = Callback([&] { write(value); });
    Record& tween = s_tweens[index];
    if (tween.Ended) return false;
    tween.Write = std::move(write);
    if (!good || (tween.Target.Get() && !tween.Target)) tween.Ended = true;
    return !tween.Ended;
}

void End(size_t index, double passes, bool complete) {
    const Record& tween = s_tweens[index];
    if (!Write(index, tween.Value(passes - 1, 1))) return;
    s_tweens[index].Ended = true;
    if (const auto call = std::move(s_tweens[index].OnComplete); call && complete) Callback(call);
}

void Step(size_t index, double now) {
    Record& tween = s_tweens[index];
    if (tween.Ended) return;
    if (tween.Target.Get() && !tween.Target) {
        tween.Ended = true;
        return;
    }
    // What else the frame of the start had to do, such as building a form, doesn't count.
    if (tween.Frame == Time::FrameCount() && tween.Clock == TweenClock::Real) tween.Start = now;
    tween.Frame = -1;

    const double elapsed = std::max(now - tween.Start, 0.0);
    if (tween.Passes >= 0 && elapsed + Slack >= double(tween.Seconds) * tween.Passes)
        return End(index, tween.Passes, true);
    const double passes = std::floor(elapsed / tween.Seconds);
    Write(index, tween.Value(passes, static_cast<float>(elapsed / tween.Seconds - passes)));
}

void FinishAt(size_t index, bool complete) {
    const Record& tween = s_tweens[index];
    if (tween.Ended) return;
    if (tween.Target.Get() && !tween.Target) return;
    const double begun = std::floor(std::max(Now(tween.Clock) - tween.Start, 0.0) / tween.Seconds) + 1;
    End(index, tween.Passes >= 0 ? tween.Passes : begun, complete);
}

// The index of a running tween, or the count.
size_t Find(uint64_t id) {
    const auto it = std::lower_bound(s_tweens.begin(), s_tweens.end(), id,
                                     [](const Record& tween, uint64_t wanted) { return tween.Id < wanted; });
    return it != s_tweens.end() && it->Id == id && !it->Ended ? it - s_tweens.begin() : s_tweens.size();
}

[[maybe_unused]] const int s_joined = Frame::Join(FramePhase::Animate, Tweens::Advance);

}  // namespace

float Eased(Ease ease, float t) {
    constexpr float over = 1.70158f, overBoth = over * 1.525f;
    const float r = t - 1;  // from -1 to 0
    switch (ease) {
        case Ease::OutQuad: return 1 - r * r;
        case Ease::Linear: return t;
        case Ease::OutBack: return 1 + r * r * ((over + 1) * r + over);
        case Ease::InOutBack: {
            const float a = t * 2, b = a - 2;
            return t < 0.5f ? a * a * ((overBoth + 1) * a - overBoth) / 2
                            : 1 + b * b * ((overBoth + 1) * b + overBoth) / 2;
        }
        case Ease::OutQuint: return 1 + r * r * r * r * r;
    }
    return t;
}

bool Tween::IsRunning() const {
    return Find(m_id) < s_tweens.size();
}
void Tween::Kill() const {
    if (const size_t index = Find(m_id); index < s_tweens.size()) s_tweens[index].Ended = true;
}
void Tween::Finish(bool complete) const {
    if (const size_t index = Find(m_id); index < s_tweens.size()) FinishAt(index, complete);
}

Task<> Tween::Wait() const {
    const size_t index = Find(m_id);
    if (index == s_tweens.size()) return Task<>::Done();
    auto& awaited = s_tweens[index].Awaited;
    if (!awaited) awaited.emplace();
    return awaited->Wait();
}

Tween Tweens::StartLanes(Ref<Counted> target, Vector4 from, Vector4 to, float seconds, TweenClock clock, Lanes write,
                         TweenOptions options) {
    Record& tween = s_tweens.emplace_back();
    tween.Id = ++s_lastId;
    tween.Target = std::move(target);
    tween.From = from;
    tween.Change = to - from;
    tween.Write = std::move(write);
    tween.OnComplete = std::move(options.OnComplete);
    tween.Start = Now(clock);
    tween.Frame = Time::FrameCount();
    tween.Seconds = seconds;
    tween.Passes = options.Passes;
    tween.Curve = options.Ease;
    tween.Loop = options.Loop;
    tween.Clock = clock;
    const Tween handle(tween.Id);
    // Also refuses what is no time at all.
    if (!(seconds > 0)) {
        tween.Seconds = 1;
        FinishAt(s_tweens.size() - 1, true);
    }
    return handle;
}

Tween Tweens::Call(Ref<Counted> target, float seconds, TweenClock clock, Action<> call) {
    return StartLanes(std::move(target), {}, {}, seconds, clock, nullptr, {.OnComplete = std::move(call)});
}

void Tweens::Kill(const Counted* target) {
    for (Record& tween : s_tweens)
        if (tween.Target.Get() == target) tween.Ended = true;
}
void Tweens::Finish(const Counted* target, bool complete) {
    const size_t count = s_tweens.size();
    for (size_t i = 0; i < count; ++i)
        if (s_tweens[i].Target.Get() == target) FinishAt(i, complete);
}
bool Tweens::IsRunning(const Counted* target) {
    return std::any_of(s_tweens.begin(), s_tweens.end(),
                       [=](const Record& tween) { return !tween.Ended && tween.Target.Get() == target; });
}
int Tweens::Count() {
    return static_cast<int>(std::count_if(s_tweens.begin(), s_tweens.end(), [](auto& tween) { return !tween.Ended; }));
}

void Tweens::Advance() {
    if (!ENGINE_EXPECT(s_callbacks == 0)) return;
    const double game = Time::Game(), real = Time::Real();
    // Those that callbacks start now wait for the next frame.
    const size_t count = s_tweens.size();
    for (size_t i = 0; i < count; ++i) Step(i, s_tweens[i].Clock == TweenClock::Game ? game : real);
    Sweep();
}

void Tweens::Clear() {
    for (Record& tween : s_tweens) tween.Ended = true;
    Sweep();
}

}  // namespace Engine
