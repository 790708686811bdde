#pragma once
// In reserve: for animations that call somebody at their end (AnimatorManager.h).

#include <tuple>

#include "engine/Core/Delegate.h"

namespace Varnok {

class AnimatorManager;

// What happens during the current animation of an entity and at its end.
class AnimatorDataBase {
public:
    virtual ~AnimatorDataBase() = default;
    // At the marker in the animation, or when it is left before.
    void DoEvent() {
        if (const auto event = std::exchange(m_Event, nullptr)) event();
    }
    virtual void DoEnded() = 0;
    // Another animation begins: what hasn't happened yet happens now.
    virtual void Exit() {
        DoEvent();
        DoEnded();
    }

protected:
    AnimatorManager* m_AnimatorMgr = nullptr;
    Engine::Delegate<void()> m_Event;
};

// The callback at the end gets the arguments that were given at the start. It runs once.
template <class... T>
class AnimatorData : public AnimatorDataBase {
public:
    using EndedCallback = Engine::Delegate<void(T...)>;

    bool Enter(AnimatorManager* animatorMgr, int32_t /*animID*/, const Engine::Delegate<void()>& callEvent,
               const EndedCallback& ended) {
        m_AnimatorMgr = animatorMgr;
        if (callEvent) m_Event = callEvent;
        if (ended) Ended = ended;
        return true;
    }
    // The animation is started again with other callbacks: those that they replace run first.
    bool UpdateCallback(const Engine::Delegate<void()>& callEvent, const EndedCallback& ended) {
        if (callEvent) {
            DoEvent();
            m_Event = callEvent;
        }
        if (ended) {
            DoEnded();
            Ended = ended;
        }
        return true;
    }
    void DoEnded() override {
        if (const auto ended = std::exchange(Ended, nullptr)) std::apply(ended, Arguments);
    }

    EndedCallback Ended;
    std::tuple<T...> Arguments;
};

}  // namespace Varnok
