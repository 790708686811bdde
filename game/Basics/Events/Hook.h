#pragma once

#include <functional>

#include "engine/Core/Task.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// A call into a room above, which this one can't include. That room fills it once, in its own .cpp file:
//     static const bool s_filled = FormHooks::ShowTips.Fill(&ShowTips);
// Until then, and when the room's function fails, the caller goes on; the log has a line about it.
template <class... A>
class Hook {
public:
    explicit Hook(const char* name) : m_name(name) {}

    // The function may return a Task.
    template <class F>
    bool Fill(F function) {
        if constexpr (std::is_convertible_v<std::invoke_result_t<F, A...>, Engine::Task<>>)
            m_call = std::move(function);
        else
            m_call = [function](A... arguments) {
                function(std::forward<A>(arguments)...);
                return Engine::Task<>::Done();
            };
        return true;
    }
    bool IsFilled() const { return m_call != nullptr; }

    // Await the result to go on when the work is done; it never fails.
    Engine::FreeTask<> operator()(A... arguments) const {
        if (!m_call) {
            if (!std::exchange(m_missed, true))
                LogManager::Debug(std::string("nothing does ") + m_name + " so far", false);
            return Engine::Task<>::Done();
        }
        try {
            return Finish(m_name, m_call(std::forward<A>(arguments)...));
        } catch (const std::exception& error) {
            LogManager::Except(error, m_name);
            return Engine::Task<>::Done();
        }
    }

private:
    static Engine::Task<> Finish(const char* name, Engine::Task<> work) {
        try {
            co_await work;
        } catch (const std::exception& error) {
            LogManager::Except(error, name);
        }
    }
    const char* m_name;
    mutable bool m_missed = false;
    std::function<Engine::Task<>(A...)> m_call;
};

}  // namespace Varnok
