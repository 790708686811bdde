#pragma once
// In reserve: for effects that fly along a line.

#include "engine/Core/Task.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Moves its object along a line to a target, in game time. There it reports once, and goes; the object stays.
class LinearEffect : public Engine::Component {
public:
    using Vector3 = Engine::Vector3;
    using Arrived = Engine::Action<>;

    // The speed counts in whole ways per second. With an offset the way begins that far behind the origin.
    void SetLinear(Vector3 origin, Vector3 target, float speed, Arrived arrived, float offset = 0);
    void Update() override;
    void ReleaseReferences() override { m_Arrived = nullptr; }

protected:
    virtual Vector3 Next();

    float m_Time = 0, m_Speed = 0;  // share of the way
    Vector3 m_Origin, m_Target;

private:
    void CheckArrived();
    Arrived m_Arrived;
};

class LinearConstantEffect final : public LinearEffect {};

class LinearAccelerateEffect final : public LinearEffect {
public:
    // The speed changes by so much in every frame, but never down to 0.
    void SetLinear(Vector3 origin, Vector3 target, float speed, float accelerate, Arrived arrived, float offset = 0);

private:
    Vector3 Next() override;
    float m_Accelerate = 0;
};

// Fast at first, it lands softly.
class LinearDecelerateEffect final : public LinearEffect {
    Vector3 Next() override;
};

// Marks effects that are to fly in an arc.
class ArcMoveEffect final : public Engine::Component {};

}  // namespace Varnok
