#pragma once

#include <cstdint>
#include <tuple>
#include <vector>

#include "engine/Core/Delegate.h"

namespace Engine {
class Value;
}

namespace Varnok {

// A call that waits in a timer clock. Times are milliseconds of that clock.
class TimerDataBase {
public:
    // For scripts: the arguments come as a list.
    using LuaFunc = Engine::Delegate<void(const std::vector<Engine::Value>& args)>;

    virtual ~TimerDataBase() = default;
    virtual void DoFunction() = 0;

    uint32_t TimerID() const { return m_TimerID; }
    void SetTimerID(uint32_t id) { m_TimerID = id; }
    uint64_t NextTick() const { return m_NextTick; }
    void SetNextTick(uint64_t time) { m_NextTick = time; }
    void CalculateNextTick() { m_NextTick += m_RepeatInterval; }
    bool IgnoreTick(uint64_t time) const { return time < m_NextTick; }

    // `count` calls in all, or endless ones; without an interval there is a single one.
    void SetRepeat(int32_t interval, int32_t count, bool loop) {
        m_RepeatInterval = interval;
        m_RepeatCount = count;
        m_Loop = loop;
    }
    void CostCount() { --m_RepeatCount; }
    bool IsRepeat() const { return m_RepeatInterval >= 1 && (m_Loop || m_RepeatCount > 0); }

private:
    bool m_Loop = false;
    uint32_t m_TimerID = 0;
    int32_t m_RepeatCount = 0;  // calls that are still to come
    int32_t m_RepeatInterval = 0;
    uint64_t m_NextTick = 0;
};

// A callback with the arguments that it gets.
template <class... T>
class TimerData final : public TimerDataBase {
public:
    using Action = Engine::Delegate<void(T...)>;

    explicit TimerData(Action action, T... arguments)
        : m_Action(std::move(action)), m_Arguments(std::move(arguments)...) {}
    void DoFunction() override { std::apply(m_Action, m_Arguments); }

private:
    Action m_Action;
    std::tuple<T...> m_Arguments;
};

}  // namespace Varnok
