#pragma once

#include <memory>
#include <tuple>
#include <utility>

namespace Varnok {

// Arguments that wait to be handed to the listeners of an event or a callback. Triggering unbinds the router, so that
// each binding fires once.
template <class Router, class... T>
class PreparedCall {
public:
    PreparedCall() = default;
    explicit PreparedCall(std::shared_ptr<Router> router, T... arguments)
        : m_Router(std::move(router)), m_Arguments(std::move(arguments)...) {}

    void SetRouter(std::shared_ptr<Router> router) { m_Router = std::move(router); }
    void SetArguments(T... arguments) { m_Arguments = std::tuple<T...>(std::move(arguments)...); }
    void Reset() { m_Arguments = std::tuple<T...>(); }  // the arguments only
    void Clear() {
        m_Router = nullptr;
        Reset();
    }
    void Trigger() {
        if (const auto router = std::exchange(m_Router, nullptr))
            std::apply([&](const T&... argument) { router->Trigger(argument...); }, m_Arguments);
    }

private:
    std::shared_ptr<Router> m_Router;
    std::tuple<T...> m_Arguments;
};

}  // namespace Varnok
