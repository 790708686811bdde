#pragma once

#include "engine/Core/Date.h"
#include "engine/Core/Time.h"

namespace Logic {

// The clock of the event centre, in seconds.
class TimeEventManager {
public:
    virtual ~TimeEventManager() = default;
    virtual double GetNowTime() const = 0;
    virtual void Update() {}

    double mUpdateTime = 0;
    double mLastTime = 0;
};

}  // namespace Logic

// Real time since the start of the process.
class GameTimeManager : public Logic::TimeEventManager {
public:
    GameTimeManager() { mLastTime = GameTimeManager::GetNowTime(); }
    double GetNowTime() const override { return Engine::Time::Real(); }

    // A server time, in seconds since 1970, as a date.
    static Engine::DateTime CheckServerTime(uint64_t seconds) {
        return Engine::DateTime::FromUnixSeconds(static_cast<int64_t>(seconds));
    }
};
