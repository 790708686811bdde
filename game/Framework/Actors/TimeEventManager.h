#pragma once

#include <list>
#include <memory>
#include <vector>

#include "engine/Core/Date.h"
#include "engine/Core/Time.h"

namespace Logic {

class tEvent;

// The clock of an event centre, in seconds, with the events that wait for a time or want to be updated. What is asked
// for during a pass takes effect in the next one.
class TimeEventManager {
public:
    virtual ~TimeEventManager() = default;
    virtual double GetNowTime() const = 0;
    virtual void Update();

    // Each replaces the event's earlier wait or update.
    void OnWaitEvent(const std::shared_ptr<tEvent>& event, double timeSecond);
    void StartUpdate(const std::shared_ptr<tEvent>& event);
    void RemoveAll();

    double mLastTime = 0;

private:
    // An entry counts as long as its number is still that of the event.
    struct Entry {
        std::shared_ptr<tEvent> Event;
        uint16_t Flag;
        double Due;
    };
    std::vector<Entry> mWillWaitEventList;
    std::vector<Entry> mWillUpdateList;
    std::list<Entry> mWaitEventList;  // by due time
    std::list<Entry> mUpdateList;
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
