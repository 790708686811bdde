#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/World/Simulation/Bakers.h"

// Figures that lean into their turns. Now and then they look how far they have turned, and roll to that side until they
// go straight on.
namespace Varnok {

ENGINE_ENUM(InclineMode, int32_t, None = 0, Left = 1, Right = 2)

struct InclineParameter {
    float interval = 1.5f;                      // seconds between two looks
    float speed = 1;                            // of the roll
    float checkAngle = 0.5f, expectAngle = 30;  // degrees: what counts as a turn, and how far they lean
    ENGINE_RECORD(InclineParameter, interval, speed, checkAngle, expectAngle)
};

struct InclineComponent : InclineParameter {
    InclineMode mode = InclineMode::None;
    float time = 0;
    Engine::Quaternion lastRotation{1, 0, 0, 0};  // at the last turn

    void Look(Engine::Quaternion rotation, float delta);
    // The leaning part, a moment later.
    Engine::Quaternion Roll(Engine::Quaternion part, float delta) const;
};

// Rolls the parts of an entity between its root and what is drawn. Its system is in TrajectoryGroup.
class InclineAuthoring final : public Authoring, public InclineParameter {
public:
    ENGINE_RECORD_OF(InclineAuthoring, InclineParameter)
};

// Rolls a node of a scene object.
class InclineActuator final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void Update() override;

    float m_Interval = 1.5f, m_Speed = 1, m_CheckAngle = 0.5f, m_ExpectAngle = 30;
    Engine::Ref<Engine::SceneObject> m_InclineNode;
    ENGINE_RECORD(InclineActuator, m_Interval, m_Speed, m_CheckAngle, m_ExpectAngle, m_InclineNode)

private:
    InclineComponent m_Incline;
};

}  // namespace Varnok
