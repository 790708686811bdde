/*
 * Steers a hunter towards its prey, one frame's step per call. The caller keeps the prey and the
 * readiness, and acts on the step that comes back.
 */
#include "game/Fishery/Swarms/Hunting.h"

#include "engine/Ecs/Transforms.h"
#include "game/Rules/Motion/DirectionMovers.h"
#include "game/World/Movement/MovementComponents.h"

namespace Varnok {

using Engine::Entity, Engine::LocalTransform, Engine::Vector3, Engine::World;

// Readiness is tested before range, so a hunter that can't strike yet only turns, however near the
// prey is. The range is squared and inclusive: for a reach of 3 pass 9. The given turn speed
// serves the waiting alone; following uses the hunter's own.
HuntStep Hunt(World& world, Entity self, Entity& prey, bool isReady, float rangeSqr, float turnSpeed) {
    const LocalTransform* target = world.Find<LocalTransform>(prey);
    if (!target) {
        prey = {};
        return HuntStep::NoPrey;
    }
    auto& place = world.Get<LocalTransform>(self);
    const Vector3 way = target->Position - place.Position;
    if (!isReady) {
        if (way != Vector3()) TurnTowards(place.Rotation, way, turnSpeed * world.Delta());
        return HuntStep::Waits;
    }
    if (glm::dot(way, way) <= rangeSqr) return HuntStep::Strikes;
    Approach(world, self, target->Position);
    return HuntStep::Follows;
}

void Approach(World& world, Entity self, Vector3 there) {
    auto& place = world.Get<LocalTransform>(self);
    const auto& speed = world.Get<SpeedComponent>(self);
    // Turning comes first, so the step below already follows the new heading. A zero way has no
    // direction to turn to.
    if (there != place.Position) TurnTowards(place.Rotation, there - place.Position, speed.currentTurn * world.Delta());
    place.Position += Engine::Rotate(place.Rotation, Engine::Axis::Forward) * (speed.currentMove * world.Delta());
}

void ShowStrike(Engine::CommandBuffer& commands, Entity self, AnimStateID animation) {
    commands.Add<AnimStateChangeTag>(self);
    commands.Add(self, AnimLinkComponent{animation});
}

}  // namespace Varnok
