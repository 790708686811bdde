#pragma once

#include <concepts>
#include <cstdint>

namespace Engine {

// What timers take: whole milliseconds. Seconds don't compile here, since nothing would be left of 0.5.
class WaitTime {
public:
    template <std::integral T>
    constexpr WaitTime(T count) : m_count(static_cast<int64_t>(count)) {}
    constexpr operator int64_t() const { return m_count; }

private:
    int64_t m_count;
};

}  // namespace Engine

// Three clocks; every rule names the one it means. All count from the start of the process in 64 bits.
//
// Game time stands still in a pause and runs faster at a higher battle speed; it is constant within a frame. Real time
// never stops and can be read at any moment, from any thread. The fixed step is a slice of game time.
namespace Engine::Time {

inline constexpr double FixedStep = 0.02;

double Game();          // seconds at this frame
float Delta();          // scaled seconds since the last frame
float UnscaledDelta();  // the same in real time
float SmoothDelta();    // scaled, evened out over some frames
int64_t FrameCount();
float Scale();  // 0 pauses
void SetScale(float scale);

double Real();  // seconds, now
int64_t RealMilliseconds();

// Seconds of game time that the fixed steps of this frame have reached; equal to Game() outside of them.
double FixedNow();

// Called by the frame loop.
void BeginFrame();
bool TakeFixedStep();  // true while another step is due in this frame
void EndFixedSteps();

// One source for all clocks, for tests: real time moves by what is added here, and by nothing else.
class Manual {
public:
    Manual();
    ~Manual();
    void Advance(double seconds);
};

}  // namespace Engine::Time
