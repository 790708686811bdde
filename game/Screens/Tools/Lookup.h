#pragma once

#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Asks for what a player looks through, such as rankings or offers. On a slow line he waits for what he has chosen
// last, and not for all that he has passed.
//
//     const auto looking = m_lookup.Ask(*this, [request] { return Ask(request); });
//     const auto reply = co_await looking;
//     if (!reply) co_return;  // he has left, or chosen something else since
class Lookup {
public:
    template <class F>
    auto Ask(const UIFormBase& form, F ask)
        -> Engine::Task<std::optional<std::decay_t<decltype(std::declval<std::invoke_result_t<F&>>().Result())>>> {
        const int chosen = ++m_chosen;
        const auto isOver = [this, &form, chosen] { return !form.IsAlive() || chosen != m_chosen; };
        const auto turn = Engine::Tasks::Until([this, isOver] { return isOver() || !m_isAsking; });
        co_await turn;
        if (isOver()) co_return std::nullopt;
        m_isAsking = true;
        const auto asking = ask();
        const auto answer = co_await asking;
        m_isAsking = false;
        if (isOver()) co_return std::nullopt;
        co_return answer;
    }

private:
    int m_chosen = 0;
    bool m_isAsking = false;
};

}  // namespace VK_UI
