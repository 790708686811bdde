/*
 * Turns one reading of real time per frame into game time, scaled deltas and a run of fixed steps.
 * A frame calls BeginFrame, then TakeFixedStep until it returns false, then EndFixedSteps, all on
 * the shared s_frame, which has no lock. Only the real clock is meant for other threads, since it
 * rests on atomics and a constant.
 */
#include "engine/Core/Time.h"

#include "engine/Core/FrameClock.h"
#include "engine/Core/Log.h"

namespace Engine {
namespace {

// After a long stall the game goes on from where it was instead of leaping.
constexpr double LongestFrame = 1.0 / 3;
// At scale 1 the longest frame adds 1/3 s, which is 16 steps of 0.02 s and a rest; with what the
// last frame left over, that can make 17.
constexpr int MostFixedSteps = 17;

const auto s_processStart = std::chrono::steady_clock::now();
std::atomic<bool> s_manual = false;
std::atomic<double> s_manualNow = 0;

struct Frame {
    double Real = 0, Game = 0, Fixed = 0, FixedShown = 0;
    double Delta = 0, UnscaledDelta = 0, SmoothDelta = 0;
    double Scale = 1;
    int64_t Count = 0;
    int Steps = 0;
};
Frame s_frame;

}  // namespace

double Time::Real() {
    if (s_manual) return s_manualNow;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - s_processStart).count();
}
int64_t Time::RealMilliseconds() {
    return static_cast<int64_t>(Real() * 1000);
}

double Time::Game() {
    return s_frame.Game;
}
float Time::Delta() {
    return static_cast<float>(s_frame.Delta);
}
float Time::UnscaledDelta() {
    return static_cast<float>(s_frame.UnscaledDelta);
}
float Time::SmoothDelta() {
    return static_cast<float>(s_frame.SmoothDelta);
}
int64_t Time::FrameCount() {
    return s_frame.Count;
}
float Time::Scale() {
    return static_cast<float>(s_frame.Scale);
}
void Time::SetScale(float scale) {
    if (ENGINE_EXPECT(scale >= 0)) s_frame.Scale = scale;
}
double Time::FixedNow() {
    return s_frame.FixedShown;
}

double Time::RealAtFrame() {
    return s_frame.Real;
}

void Time::BeginFrame() {
    BeginFrameAt(Real());
}

void Time::BeginFrameAt(double real) {
    s_frame.UnscaledDelta = real - s_frame.Real;
    s_frame.Real = real;
    s_frame.Delta = std::min(s_frame.UnscaledDelta, LongestFrame) * s_frame.Scale;
    s_frame.SmoothDelta = s_frame.Count == 0 ? s_frame.Delta : s_frame.SmoothDelta * 0.8 + s_frame.Delta * 0.2;
    s_frame.Game += s_frame.Delta;
    s_frame.FixedShown = s_frame.Game;
    s_frame.Steps = 0;
    ++s_frame.Count;
}

bool Time::TakeFixedStep() {
    // The small allowance keeps sums of frame times from losing a step to rounding.
    if (s_frame.Fixed + FixedStep > s_frame.Game + 1e-9) return false;
    if (s_frame.Steps == MostFixedSteps) {
        // Time that can't be caught up is dropped, or the debt would grow from frame to frame. At
        // scale 3 a capped frame adds 1 s, or 50 steps: 17 run and the rest is skipped.
        s_frame.Fixed = s_frame.Game;
        return false;
    }
    s_frame.Fixed += FixedStep;
    s_frame.FixedShown = s_frame.Fixed;
    ++s_frame.Steps;
    return true;
}

void Time::EndFixedSteps() {
    s_frame.FixedShown = s_frame.Game;
}

Time::Manual::Manual() {
    s_manual = true;
    s_manualNow = 0;
    s_frame = {};
}

Time::Manual::~Manual() {
    s_manual = false;
    s_frame = {};
    // s_manual is already false, so this reads the steady clock; without it the next delta would
    // span the whole life of the process.
    s_frame.Real = Real();
}

void Time::Manual::Advance(double seconds) {
    s_manualNow = s_manualNow + seconds;
}

}  // namespace Engine
