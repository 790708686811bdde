#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <unordered_map>

#include "game/Basics/Containers/KeyedPriorityQueue.h"
#include "game/Basics/Timers/TimerData.h"

namespace Varnok {

// A clock that counts milliseconds and calls what is due. Timers may be added and removed from any thread; they run on
// the one that ticks, the main thread. Those of a job run alike for any number of workers, but their ids may differ.
class TimerControllerBase {
public:
    virtual ~TimerControllerBase() = default;

    // First after `start` milliseconds and never within the current tick; then every `interval` milliseconds,
    // `repeatCount` times in all or, with `loop`, until it is removed. Without an interval it runs once. Returns an id,
    // or 0 when there is no handler.
    template <class... T>
    uint32_t AddTimer(uint32_t start, typename TimerData<T...>::Action handler, std::type_identity_t<T>... arguments,
                      int32_t interval = 0, int32_t repeatCount = 0, bool loop = false) {
        if (!handler) return 0;
        auto data = std::make_shared<TimerData<T...>>(std::move(handler), std::move(arguments)...);
        data->SetRepeat(interval, repeatCount, loop);
        return AddTimerImpl(start, std::move(data));
    }
    // With up to 8 arguments.
    uint32_t AddLuaTimer(uint32_t start, TimerDataBase::LuaFunc handler, int32_t interval, int32_t repeatCount,
                         bool loop, std::vector<Engine::Value> args);

    // A handler may remove its own timer, which then doesn't repeat.
    void RemoveTimer(uint32_t timerID) { Take(timerID); }
    // Calls it once, now and on this thread.
    void RemoveAndDoTimer(uint32_t timerID);

    // Advances the clock and calls what is due, in the order of time. A repeating timer catches up on calls that it
    // missed. What a handler throws is logged, and its timer goes on.
    void Tick();
    // Drops all timers; the clock and the ids start again.
    void Clear();
    void Reset() { Clear(); }

protected:
    // Milliseconds since the last tick.
    virtual uint64_t TickElapsed() = 0;

private:
    using Data = std::shared_ptr<TimerDataBase>;
    uint32_t AddTimerImpl(uint32_t start, Data data);
    void Enqueue(Data data);
    Data Take(uint32_t timerID);
    Data TakeDue();
    void TakeBack(Data data);

    std::mutex m_QueueLocker;  // for everything below; never held while a handler runs or is destroyed
    KeyedPriorityQueue<uint32_t, Data, uint64_t> m_Queue;
    std::unordered_map<uint32_t, Data> m_FromJob;  // these join the queue when their job ends
    uint64_t m_Tick = 0;
    uint32_t m_NextTimerID = 0;
    uint32_t m_running = 0;  // the timer whose handler runs; 0 once it was removed meanwhile
};

// Real time, from the first tick on.
class TimerCommonController final : public TimerControllerBase {
    uint64_t TickElapsed() override;
    std::optional<int64_t> m_last;
};

// One fixed step a tick.
class TimerFrameController final : public TimerControllerBase {
    uint64_t TickElapsed() override;
};

}  // namespace Varnok
