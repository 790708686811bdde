/*
 * Leans figures into their turns, for entities as well as for scene objects. InclineSystem and
 * InclineActuator take the same two steps: Look compares the heading with the one kept in
 * lastRotation and chooses a side, then Roll eases the leaning part towards that side. Look has to
 * come first in a frame, since Roll reads the mode that it leaves.
 */
#include "game/World/Trajectories/Inclines.h"

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Quaternion, Engine::Vector3, Engine::World;

void InclineComponent::Look(Quaternion rotation, float delta) {
    // With an interval of 1.5 and frames of 0.5, three calls only count and the fourth looks.
    // Until then the mode, and so the lean, stays.
    if (time < interval) {
        time += delta;
        return;
    }
    time = 0;
    // A quaternion and its negative are the same rotation, hence the abs. The cap keeps rounding
    // from giving acos more than 1, which yields NaN.
    const float alike = std::min(std::abs(glm::dot(rotation, lastRotation)), 1.0f);
    const float angle = alike > 0.999999f ? 0 : 2 * std::acos(alike) * Engine::RadiansToDegrees;
    mode = InclineMode::None;
    if (angle < checkAngle) return;  // small turns add up
    const Vector3 ahead = rotation * Engine::Axis::Forward, before = lastRotation * Engine::Axis::Forward;
    // With before = (0, 0, 1) and ahead = (1, 0, 0) the side is -1, so Right. Height plays no
    // part.
    const float side = ahead.z * before.x - ahead.x * before.z;
    if (side != 0) mode = side > 0 ? InclineMode::Left : InclineMode::Right;
    lastRotation = rotation;
}

Quaternion InclineComponent::Roll(Quaternion part, float delta) const {
    const float angle = mode == InclineMode::Left ? expectAngle : mode == InclineMode::Right ? -expectAngle : 0;
    return Engine::Slerp(part, Engine::FromEuler({0, 0, angle}), delta * speed);
}

namespace {

ENGINE_REGISTER(InclineActuator, Engine::Component);
ENGINE_REGISTER(InclineAuthoring, Authoring);
const Engine::Baker<InclineAuthoring> InclineBaker([](const InclineAuthoring& from, World& world, Entity to) {
    world.Add(to, InclineComponent{from});
});

class InclineSystem final : public Engine::System {
    const Engine::Query m_leaning =
        All<LocalTransform, InclineComponent, Engine::Child, InterlayerTag>().None<RemoveTag, IgnoreMoveTag>();
    void Create(World&) override { Require(m_leaning); }
    void Update(World& world) override {
        const float delta = world.Delta();
        world.Each(m_leaning,
                   [&](const LocalTransform& place, InclineComponent& incline, Engine::Buffer<Engine::Child> children) {
                       incline.Look(place.Rotation, delta);
                       for (const Engine::Child& child : children)
                           if (auto* part = world.Find<LocalTransform>(child.Value))
                               part->Rotation = incline.Roll(part->Rotation, delta);
                   });
    }
};
VARNOK_SYSTEM(InclineSystem);

}  // namespace

void InclineActuator::Update() {
    if (!m_InclineNode) return;
    // Assigns the parameter base alone, so that mode, time and lastRotation last from frame to
    // frame.
    static_cast<InclineParameter&>(m_Incline) = {m_Interval, m_Speed, m_CheckAngle, m_ExpectAngle};
    m_Incline.Look(Object().Rotation(), Engine::Time::Delta());
    m_InclineNode->SetLocalRotation(m_Incline.Roll(m_InclineNode->LocalRotation(), Engine::Time::Delta()));
}

}  // namespace Varnok
