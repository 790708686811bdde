#pragma once

#include <cstdint>

namespace Varnok {

// Lets something that is asked in every frame happen once in a while. The first answer is yes; each further one comes a
// whole period after the last yes. Counts game time, or real time.
class TimeRegulator {
public:
    explicit TimeRegulator(bool real = false) : m_Real(real) {}
    TimeRegulator(bool real, float period) : TimeRegulator(real) { SetPeriodPerSecond(period); }
    explicit TimeRegulator(float period) : TimeRegulator(false, period) {}

    // In seconds; 0 always says yes, and a negative one never.
    void SetPeriodPerSecond(float seconds);
    void SetPeriod(int32_t milliseconds) { SetPeriodPerSecond(static_cast<float>(milliseconds) * 0.001f); }
    float Period() const { return m_Period; }
    // The next answer is yes.
    void Reset();
    bool IsReady();

private:
    bool m_Real;
    float m_Period = 0;
    double m_Next = 0;
};

// Says no for some seconds after each Delay.
class TimeSwitcher {
public:
    explicit TimeSwitcher(bool real) : m_Real(real) {}

    void Delay(float second);  // nothing for 0 or less
    bool IsReady();

private:
    bool m_Real;
    double m_Next = 0;
};

}  // namespace Varnok
