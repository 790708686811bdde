#pragma once
// In reserve: for scenes in which the player drags bodies.

#include <array>

#include "engine/Contacts/SpatialQuery.h"
#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/Bakers.h"

// The pointer as a part of the world: it clicks bodies that move by themselves, and drags them on a spring. No list has
// these systems; MouseClickManager is what the game uses.
namespace Varnok {

struct PhysicsMass {
    float InverseMass = 1;  // 0: nothing moves it
    Engine::Vector3 InverseInertia{1, 1, 1};
    Engine::Quaternion InertiaOrientation;
    Engine::Vector3 CentreOfMass;
};

struct MouseClickComponent {
    int32_t ignoreTrigger = 0;
};
struct MousePickComponent {
    int32_t ignoreTrigger = 0;
};
class MouseClickAuthoring : public Authoring {
public:
    bool ignoreTrigger = true;
    ENGINE_RECORD(MouseClickAuthoring, ignoreTrigger)
};
class MousePickAuthoring : public Authoring {
public:
    bool ignoreTrigger = true;
    ENGINE_RECORD(MousePickAuthoring, ignoreTrigger)
};

ENGINE_ENUM(MouseClickResultType, int32_t, Ignore = 0, Hit = 1, Miss = 2)
struct MouseClickResultData {
    int32_t playerID = 0;
    MouseClickResultType hit = MouseClickResultType::Ignore;
    Engine::Entity entity;
    Engine::Vector3 worldPos;
};
struct MouseSpringData {
    int32_t dragging = 0;
    Engine::Entity entity;
    float mouseDepth = 0;
    Engine::Vector3 pointOnBody;  // where it is held, seen from the body
};

// The nearest body on the way that moves by itself. Everything touched in a battle is a trigger.
Engine::ContactHit FindMovingBody(Engine::Vector3 from, Engine::Vector3 to, bool ignoreTrigger);

class MouseClickSystem : public Engine::System {
public:
    static constexpr float mc_MaxDistance = 100;
    void ClickOn(Engine::World& world, Engine::Vector2 clickPosition);
    void ClickOff() { clickResultDatas[0] = {}; }

    std::array<MouseClickResultData, 4> clickResultDatas;  // by player
};

class MouseSpringSystem : public Engine::System {
public:
    static constexpr float mc_MaxDistance = 100;
    // Takes hold of what lies under the point; nothing lets go.
    void PickOn(Engine::World& world, Engine::Vector2 clickPosition);
    void Update(Engine::World& world) override;

    MouseSpringData springData;
};

}  // namespace Varnok
