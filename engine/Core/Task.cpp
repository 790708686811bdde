#include "engine/Core/Task.h"

#include <queue>

#include "engine/Core/Log.h"
#include "engine/Core/Time.h"

namespace Engine {
namespace {

// Never destroyed, so that frames freed late can still leave it.
std::list<std::coroutine_handle<>>& Waiting() {
    static auto* frames = new std::list<std::coroutine_handle<>>;
    return *frames;
}

struct Due {
    double Time;
    uint64_t Order;
    Completion<> Task;
    bool operator<(const Due& other) const { return std::tie(Time, Order) > std::tie(other.Time, other.Order); }
};
std::priority_queue<Due> s_due;
uint64_t s_order = 0;

}  // namespace

Detail::TaskState<void>::~TaskState() {
    if (m_error && !m_errorSeen) Log::Exception("task", m_error);
}

void Detail::TaskState<void>::Finish() {
    m_done = true;
    for (auto waiter : std::exchange(m_waiters, {})) waiter.resume();
}

Detail::TaskPromiseBase::TaskPromiseBase() = default;

Detail::TaskPromiseBase::~TaskPromiseBase() {
    if (m_registered) Waiting().erase(m_place);
}

void Detail::TaskPromiseBase::Register(std::coroutine_handle<> frame) {
    m_place = Waiting().insert(Waiting().end(), frame);
    m_registered = true;
}

Task<AsyncLock::Guard> AsyncLock::Enter() {
    if (!std::exchange(m_held, true)) return Task<Guard>::From(Guard(this));
    return m_waiting.emplace_back().Wait();
}

void AsyncLock::Leave() {
    if (m_waiting.empty()) {
        m_held = false;
        return;
    }
    // The lock stays held, so that nobody slips in before the one whose turn it is.
    const Completion<Guard> next = m_waiting.front();
    m_waiting.erase(m_waiting.begin());
    next.Settle(Guard(this));  // which passes it on if he has gone
}

Task<> Tasks::Delay(WaitTime milliseconds) {
    Completion<> end;
    s_due.push({Time::Real() + static_cast<double>(milliseconds) / 1000, ++s_order, end});
    return end.Wait();
}

Task<> Tasks::Until(std::function<bool()> condition) {
    while (!condition()) {
        const Task<> frame = Delay(0);
        co_await frame;
    }
}

void Tasks::RunDue() {
    const double now = Time::Real();
    const uint64_t last = s_order;  // what is asked for from here on waits for the next frame
    while (!s_due.empty() && s_due.top().Time <= now && s_due.top().Order <= last) {
        const Completion<> task = s_due.top().Task;
        s_due.pop();
        task.Settle();
    }
}

size_t Tasks::WaitingCount() {
    return Waiting().size();
}

void Tasks::ReleaseWaiting() {
    s_due = {};
    while (!Waiting().empty()) Waiting().front().destroy();
}

}  // namespace Engine
