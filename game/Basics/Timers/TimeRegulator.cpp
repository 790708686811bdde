/*
 * Limits how often something happens by comparing a clock with the stored moment of the next yes.
 */
#include "game/Basics/Timers/TimeRegulator.h"

#include "engine/Core/Time.h"
#include "game/Basics/Utilities/Utils.h"

namespace Varnok {
namespace {
double Now(bool real) {
    return real ? Engine::Time::Real() : Engine::Time::Game();
}
}  // namespace

void TimeRegulator::SetPeriodPerSecond(float seconds) {
    if (Utils::IsZero(seconds))
        m_Period = 0;
    else if (seconds > 0)
        m_Period = seconds;
    else if (seconds < 0)
        m_Period = -1;
    Reset();
}
void TimeRegulator::Reset() {
    m_Next = Now(m_Real);
}
bool TimeRegulator::IsReady() {
    if (m_Period <= 0) return m_Period == 0;
    const double now = Now(m_Real);
    if (now < m_Next) return false;
    // Counts from now, not from the moment that was due: with a period of 1 s, a yes at 1.3 s puts
    // the next at 2.3 s, so late calls don't cause a burst.
    m_Next = now + m_Period;
    return true;
}

void TimeSwitcher::Delay(float second) {
    if (second > 0) m_Next = Now(m_Real) + second;
}
bool TimeSwitcher::IsReady() {
    if (m_Next > 0 && Now(m_Real) < m_Next) return false;
    m_Next = 0;
    return true;
}

}  // namespace Varnok
