#pragma once

#include <tuple>

#include "game/Basics/Events/Listener.h"

namespace Varnok {

// The listeners of one event or callback, and the rules of delivery that both systems share. The listener that is added
// to the empty list decides which parameters all others must have.
//
// A trigger walks the list as it was when it began. Listeners may add, remove, clear and trigger as they like, and
// may even drop this list; what one of them throws is logged, and the others still run.
class ListenerList {
public:
    // The word stands in messages: "Event" or "Callback".
    ListenerList(const char* word, int32_t id) : m_origin{word, id} {}

    int32_t ID() const { return m_origin.Id; }
    bool CheckListener(const Listener& listener) const {
        return !m_listeners || m_listeners->Types == listener.AsList().Types;
    }
    bool ExistListener() const { return m_listeners != nullptr; }
    // Duplicates are called as often as they were added.
    void AddListener(const Listener& listener);
    // The last one that is equal.
    void RemoveListener(const Listener& listener);
    void Clear() { m_listeners.reset(); }
    // "(int, float)"; for messages.
    std::string TypesText() const { return m_listeners ? m_listeners->Types.Text() : std::string(); }

    template <class... A>
    void Trigger(const A&... arguments) const;

private:
    struct Origin {
        const char* Word;
        int32_t Id;
        // Of the exception that is being handled.
        void ReportException(size_t arguments) const;
    };
    static void Deliver(const Origin& origin, const ListenerGroup& listeners, const Arguments::Signature& types,
                        std::span<const Engine::Value> arguments);
    ListenerGroup& Own();

    Origin m_origin;
    std::shared_ptr<ListenerGroup> m_listeners;  // null when empty
};

template <class... A>
void ListenerList::Trigger(const A&... arguments) const {
    const std::shared_ptr<const ListenerGroup> listeners = m_listeners;
    if (!listeners) return;
    const Origin origin = m_origin;
    // Copies: a listener may end what the caller's references refer to.
    const std::tuple<Arguments::Kept<A>...> values(static_cast<Arguments::Kept<A>>(arguments)...);
    constexpr auto types = Arguments::SignatureOf<Arguments::Kept<A>...>();
    std::apply(
        [&](const auto&... value) {
            if (!(listeners->Types == types)) {
                const std::array<Engine::Value, sizeof...(A)> boxed{Engine::Value(value)...};
                return Deliver(origin, *listeners, types, boxed);
            }
            for (const auto& listener : static_cast<const ListenerGroupOf<Arguments::Kept<A>...>&>(*listeners).All)
                try {
                    listener.CallKept(Arguments::Pass(value)...);
                } catch (...) {
                    origin.ReportException(sizeof...(A));
                }
        },
        values);
}

}  // namespace Varnok
