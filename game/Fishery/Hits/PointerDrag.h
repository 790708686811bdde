#pragma once

#include "game/Basics/Timers/TimeRegulator.h"
#include "game/World/Collision/AssistorOwners.h"

namespace Varnok {

// Something that the player drags over the water, and that strikes what lies under the pointer.
class PointerDrag {
public:
    bool m_EnableTurn = false;    // it looks where it goes
    bool m_EnableOffset = false;  // it keeps away from the pointer as far as it was at first
    float m_TurnSpeed = 1;
    float m_AttackPeriod = 0.5f;  // seconds between strikes

protected:
    explicit PointerDrag(bool realTime) : m_AttackRegulator(realTime) {}
    void InitScreenParameter(const Engine::SceneObject& object);
    // Returns the way that it went.
    Engine::Vector3 CheckInputDrag(Engine::SceneObject& object);
    Engine::Vector3 MoveTo(Engine::SceneObject& object, Engine::Vector3 place) const;
    bool IsStrikeDue() { return m_AttackRegulator.IsReady(); }
    // What it strikes now; nothing while its next strike isn't due.
    std::optional<CollisionStorerBase::HitParameter> Strike(const Engine::Query& targets);

private:
    TimeRegulator m_AttackRegulator;
    float m_ScreenDepth = 0;
    Engine::Vector3 m_ScreenOffset;
};

}  // namespace Varnok
