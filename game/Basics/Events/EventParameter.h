/*
 * Wraps a sent event until its tick. The base class carries the delay and lets the controller
 * queue events with different arguments in one vector; the template adds router and arguments
 * through PreparedCall.
 */
#pragma once

#include "game/Basics/Events/EventRouter.h"
#include "game/Basics/Events/PreparedCall.h"

namespace Varnok {

// An event that was sent and waits for a tick.
class EventParameterBase {
public:
    explicit EventParameterBase(int32_t delayFrame) : m_DelayFrame(delayFrame) {}
    virtual ~EventParameterBase() = default;

    int32_t DelayFrame() const { return m_DelayFrame; }
    void SetDelay(int32_t delay) { m_DelayFrame = delay; }
    // Zero and negative delays both count as due.
    bool IsDelay() const { return m_DelayFrame > 0; }
    void CostDelay() { --m_DelayFrame; }
    virtual void TriggerEvent() = 0;

private:
    int32_t m_DelayFrame;  // ticks that pass before the one that delivers it
};

template <class... T>
class EventParameter final : public EventParameterBase, public PreparedCall<EventRouter, T...> {
public:
    EventParameter() : EventParameterBase(0) {}
    EventParameter(std::shared_ptr<EventRouter> router, int32_t delayFrame, T... arguments)
        : EventParameterBase(delayFrame), PreparedCall<EventRouter, T...>(std::move(router), std::move(arguments)...) {}
    // Trigger comes from a base that depends on T, so it is found only through this->.
    void TriggerEvent() override { this->Trigger(); }
    void Clear() {
        SetDelay(0);
        // Without the qualifier this would call itself endlessly.
        PreparedCall<EventRouter, T...>::Clear();
    }
};

}  // namespace Varnok
