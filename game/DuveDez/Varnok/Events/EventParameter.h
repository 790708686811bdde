#pragma once

#include "game/DuveDez/Varnok/Events/EventRouter.h"

namespace Varnok {

// An event that was sent and waits for a tick.
class EventParameterBase {
public:
    explicit EventParameterBase(std::shared_ptr<EventRouter> router, int32_t delayFrame)
        : m_Router(std::move(router)), m_DelayFrame(delayFrame) {}
    virtual ~EventParameterBase() = default;

    bool IsDelay() const { return m_DelayFrame > 0; }
    void CostDelay() { --m_DelayFrame; }
    virtual void TriggerEvent() = 0;

protected:
    std::shared_ptr<EventRouter> m_Router;

private:
    int32_t m_DelayFrame;  // ticks that pass before the one that delivers it
};

template <class... T>
class EventParameter final : public EventParameterBase {
public:
    EventParameter(std::shared_ptr<EventRouter> router, int32_t delayFrame, T... arguments)
        : EventParameterBase(std::move(router), delayFrame), m_Arguments(std::move(arguments)...) {}
    void TriggerEvent() override {
        std::apply([this](const T&... argument) { m_Router->Trigger(argument...); }, m_Arguments);
    }

private:
    std::tuple<T...> m_Arguments;
};

}  // namespace Varnok
