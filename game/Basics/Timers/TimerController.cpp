/*
 * Runs timers on a millisecond clock of its own. Adding one gives it an id and a due tick and puts
 * it in a queue; Tick advances the clock, takes out what is due one by one, calls it without the
 * lock and queues repeating timers again. The derived clocks differ in how much time a tick adds.
 */
#include "game/Basics/Timers/TimerController.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "engine/Core/Value.h"
#include "engine/Jobs/Jobs.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

class TimerLuaData final : public TimerDataBase {
public:
    TimerLuaData(LuaFunc function, std::vector<Engine::Value> args)
        : m_Func(std::move(function)), m_Args(std::move(args)) {}
    void DoFunction() override {
        if (m_Args.size() > 8) return LogManager::Error("LuaTimer do function parameters of the largest only 8");
        m_Func(m_Args);
    }

private:
    LuaFunc m_Func;
    std::vector<Engine::Value> m_Args;
};

}  // namespace

uint32_t TimerControllerBase::AddLuaTimer(uint32_t start, TimerDataBase::LuaFunc handler, int32_t interval,
                                          int32_t repeatCount, bool loop, std::vector<Engine::Value> args) {
    if (!handler) return 0;
    auto data = std::make_shared<TimerLuaData>(std::move(handler), std::move(args));
    data->SetRepeat(interval, repeatCount, loop);
    return AddTimerImpl(start, std::move(data));
}

uint32_t TimerControllerBase::AddTimerImpl(uint32_t start, Data data) {
    std::unique_lock guard(m_QueueLocker);
    const uint32_t id = ++m_NextTimerID;
    data->SetTimerID(id);
    // With m_Tick at 100 and a start of 0 the timer is due at 101, so one added by a handler waits
    // for a later tick.
    data->SetNextTick(m_Tick + start + 1);
    if (!Engine::Jobs::IsInJob()) {
        Enqueue(std::move(data));
        return id;
    }
    // Timers from a job wait here under their id. If one is removed before the ordered step runs,
    // extract finds nothing and it never reaches the queue.
    m_FromJob.emplace(id, std::move(data));
    guard.unlock();
    Engine::Jobs::InOrder([this, id] {
        std::lock_guard again(m_QueueLocker);
        if (const auto added = m_FromJob.extract(id)) Enqueue(std::move(added.mapped()));
    });
    return id;
}

void TimerControllerBase::Enqueue(Data data) {
    // Both are read before the call, since the move could otherwise empty data before they are
    // evaluated.
    const uint32_t id = data->TimerID();
    const uint64_t due = data->NextTick();
    m_Queue.Enqueue(id, std::move(data), due);
}

TimerControllerBase::Data TimerControllerBase::Take(uint32_t timerID) {
    std::lock_guard guard(m_QueueLocker);
    // A running timer is not in the queue, so this mark is what tells TakeBack not to queue it
    // again.
    if (m_running == timerID) m_running = 0;
    if (const auto added = m_FromJob.extract(timerID)) return std::move(added.mapped());
    return m_Queue.Remove(timerID).value_or(nullptr);
}

void TimerControllerBase::RemoveAndDoTimer(uint32_t timerID) {
    // Taken out first, so Tick can't call it as well. An id that isn't found calls nothing.
    if (const Data data = Take(timerID)) data->DoFunction();
}

void TimerControllerBase::Tick() {
    const uint64_t elapsed = TickElapsed();
    {
        std::lock_guard guard(m_QueueLocker);
        m_Tick += elapsed;
    }
    while (Data data = TakeDue()) {
        data->CostCount();
        Engine::Guarded("timer", [&] { data->DoFunction(); });
        TakeBack(std::move(data));
    }
}

TimerControllerBase::Data TimerControllerBase::TakeDue() {
    std::lock_guard guard(m_QueueLocker);
    const Data* first = m_Queue.Peek();
    if (!first || (*first)->IgnoreTick(m_Tick)) return nullptr;
    m_running = (*first)->TimerID();
    return *m_Queue.Dequeue();
}

void TimerControllerBase::TakeBack(Data data) {
    std::lock_guard guard(m_QueueLocker);
    // The mark is 0 when the handler removed its own timer or cleared the controller; the timer is
    // then dropped.
    if (!std::exchange(m_running, 0) || !data->IsRepeat()) return;
    data->CalculateNextTick();
    Enqueue(std::move(data));
}

void TimerControllerBase::Clear() {
    std::vector<Data> dropped;  // what they hold may have more to do with timers when it goes
    // Declared after the list and so released before the list is destroyed: a destructor that
    // calls RemoveTimer would otherwise block on this lock.
    std::lock_guard guard(m_QueueLocker);
    dropped = m_Queue.Values();
    m_Queue.Clear();
    m_Tick = m_NextTimerID = m_running = 0;
}

uint64_t TimerCommonController::TickElapsed() {
    const int64_t now = Engine::Time::RealMilliseconds();
    // The first tick has no earlier time and counts 0 ms; from 1000 to 1016 counts 16. A clock
    // that went back counts 0, as a negative number would become huge when unsigned.
    const int64_t last = std::exchange(m_last, now).value_or(now);
    return std::max<int64_t>(0, now - last);
}

uint64_t TimerFrameController::TickElapsed() {
    // Rounded to whole milliseconds: a step of 0.02 s adds 20, and one of 1/60 s adds 17.
    return Engine::RoundEven<uint64_t>(Engine::Time::FixedStep * 1000);
}

}  // namespace Varnok
