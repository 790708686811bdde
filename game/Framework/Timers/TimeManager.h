#pragma once

#include <map>
#include <vector>

#include "engine/Core/Ref.h"
#include "game/Framework/ThreadQueue.h"

namespace AI {

class Timer;

// Waiting timers in the order of their due times; equal ones in the order in which they came. A timer waits in one
// queue at most.
class TimerQueue {
public:
    bool IsEmpty() const { return m_heap.empty(); }
    size_t size() const { return m_heap.size(); }
    void Add(const Engine::Ref<Timer>& timer);
    static void Remove(Timer& timer);
    // The first timer that is due by then, taken out; empty when there is none.
    Engine::Ref<Timer> TakeDue(uint64_t now);
    void Clear();

private:
    struct Entry {
        uint64_t Due;
        uint64_t Order;
        Engine::Ref<Timer> Waiting;
        bool operator<(const Entry& other) const {
            return Due < other.Due || (Due == other.Due && Order < other.Order);
        }
    };
    void Put(size_t place, Entry entry);
    void SiftUp(size_t place, Entry entry);
    void SiftDown(size_t place, Entry entry);
    Entry RemoveAt(size_t place);

    std::vector<Entry> m_heap;
    uint64_t m_lastOrder = 0;
};

// A clock in milliseconds with the timers that wait on it; this one counts game time. Clocks of other kinds derive from
// it and call Process themselves, once a frame. A timer that is made during a pass waits for the next one.
class TimeManager : public Engine::Counted {
public:
    static TimeManager* const Instance;

    virtual uint64_t NowTime() const;
    virtual void Process();
    void LateUpdate();

    // Both want the due time set before.
    void WaitTime(const Engine::Ref<Timer>& timer) { mWaitList.Add(timer); }
    void WaitLateTime(const Engine::Ref<Timer>& timer) { mLateWaitList.Add(timer); }
    // From any thread; the due time is a delay as long as the timer is under way.
    void WaitFromThread(const Engine::Ref<Timer>& timer);
    void Clear();

    // Numbers for timers, from 1; those given back are used again, oldest first.
    int32_t IndexTimer(Timer& timer);
    void FreeIndex(int32_t id, const Timer& timer);
    Engine::Ref<Timer> FindTimer(int32_t id) const;

protected:
    virtual size_t MostLateTimers() const { return SIZE_MAX; }  // in one pass
    static uint64_t RealTime();

    TimerQueue mWaitList;

private:
    void Fire(TimerQueue& waiting, size_t most);

    TimerQueue mLateWaitList;
    ThreadQueue<Engine::Ref<Timer>> mThreadWaitTime;
    std::vector<Engine::Ref<Timer>> mRunList;
    std::map<int32_t, Timer*> mTimerMap;
    std::vector<int32_t> mFreeIDList;
    int32_t mMaxID = 0;
};

// The same in real time, which no pause stops.
class RealityTimeManager : public TimeManager {
public:
    static RealityTimeManager* const Instance;
    uint64_t NowTime() const override { return RealTime(); }
};

}  // namespace AI
