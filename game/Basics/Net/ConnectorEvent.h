#pragma once

#include "engine/Core/Delegate.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// Those who want to know of one thing that can happen to a connection, in the order of adding.
template <class R, class... A>
class ConnectorEvent {
public:
    using Listener = Engine::Delegate<R(A...)>;

    void Reset() { m_listeners.clear(); }
    void Set(const Listener& listener) {
        Reset();
        Add(listener);
    }
    void Add(const Listener& listener) {
        if (listener) m_listeners.push_back(listener);
    }
    // The last one of several equal ones.
    void Remove(const Listener& listener) {
        const auto found = std::find(m_listeners.rbegin(), m_listeners.rend(), listener);
        if (found != m_listeners.rend()) m_listeners.erase(std::next(found).base());
    }
    bool IsEmpty() const { return m_listeners.empty(); }

    // Calls those who listen now. An error is logged and ends the round: the result is false then, and else what the
    // last one answered, or true where they answer nothing.
    bool Raise(A... arguments) const {
        bool answer = false;
        const auto listeners = m_listeners;
        try {
            for (const Listener& listener : listeners) {
                if constexpr (std::is_void_v<R>) {
                    listener(arguments...);
                    answer = true;
                } else {
                    answer = listener(arguments...);
                }
            }
            return answer;
        } catch (const std::exception& e) {
            LogManager::Except(e);
            return false;
        }
    }

private:
    std::vector<Listener> m_listeners;
};

}  // namespace Varnok
