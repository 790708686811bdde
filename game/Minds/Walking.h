#pragma once

#include <optional>

#include "game/World/Avoidance/OrcaUtils.h"

namespace AI {

// Over the ground: depth only says who is drawn first. None when one of them is nowhere.
std::optional<float> DistanceBetween(Engine::Entity one, Engine::Entity other);
// Of its TargetComponent; null when that one is dead or gone.
Engine::Entity LivingTarget(Engine::Entity unit);

// The legs of a unit, which the crowd of its side moves. A value, for one thought: what it asks for counts from the
// crowd's next pass on.
//     const Walker walker(unit);
//     return !walker.GoToTarget(range);
class Walker {
public:
    using Entity = Engine::Entity;
    using Vector3 = Engine::Vector3;

    explicit Walker(Entity unit);
    // Who isn't in a crowd yet doesn't walk: all that it is asked for does nothing.
    explicit operator bool() const { return m_agent != nullptr; }
    const Vector3& Place() const { return m_place; }
    const Varnok::OrcaUtils::Agent& Agent() const { return m_agent; }

    void Stand() const;            // but it stays where it is held
    void Release() const;          // and stands
    void Walk(Vector3 way) const;  // so many times its speed
    // These answer true when it needn't walk: it is near enough, and stands, or it can't.
    bool GoNear(Vector3 goal, float distance) const;
    // To its living target, or a place beside it.
    bool GoToTarget(float distance, Vector3 aside = {}) const;
    // It belongs there, whatever pushes: near by it is put there in the next pass, from afar it runs, through others.
    void HoldAt(Engine::Vector2 place) const;

private:
    const Entity m_unit;
    Varnok::OrcaUtils::Agent m_agent;
    Vector3 m_place{};
    float m_speed = 0;
};

}  // namespace AI
