#pragma once

#include "engine/Core/Time.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// Measures how long something takes. Release builds don't measure.
class TimeWatcher {
public:
    // Goes on after an End.
    void Begin() {
        if (!SystemSwitch::ReleaseMode() && m_start < 0) m_start = Engine::Time::Real();
    }
    // Milliseconds in all; -1 in a release build.
    int64_t End() {
        if (SystemSwitch::ReleaseMode()) return -1;
        m_before = Seconds();
        m_start = -1;
        return Watch();
    }
    int64_t Watch() const { return static_cast<int64_t>(Seconds() * 1000); }
    template <class T>
    void Log(const T& tag) const {
        if (!SystemSwitch::ReleaseMode()) LogManager::FormatInfo("{0} millisecond: {1}", tag, Watch());
    }

private:
    double Seconds() const { return m_before + (m_start < 0 ? 0 : Engine::Time::Real() - m_start); }
    double m_before = 0, m_start = -1;
};

}  // namespace Varnok
