#pragma once
// In reserve: for asynchronous work of which only one may run; AsyncLock (engine/Core/Task.h) does the same by itself.

#include <optional>

#include "engine/Core/Task.h"

namespace AI {

// Lets the asynchronous operations of one owner run one after the other, in the order of asking:
//     const auto turn = m_refresh.WaitFinishAndReset();
//     const auto ticket = co_await turn;
//     ...
//     m_refresh.Finish(ticket);   // on every path, or all later ones wait for ever
class WaitFinishTool {
public:
    using Ticket = std::optional<Engine::Completion<bool>>;

    Engine::Task<Ticket> WaitFinishAndReset() {
        const Ticket before = std::exchange(m_last, Engine::Completion<bool>());
        return Wait(before, m_last);
    }
    void Finish(const Ticket& task) const {
        if (task) task->Settle(true);
    }

private:
    static Engine::Task<Ticket> Wait(Ticket before, Ticket own) {
        if (before) {
            const auto end = before->Wait();
            co_await end;
        }
        co_return own;
    }
    Ticket m_last;
};

}  // namespace AI
