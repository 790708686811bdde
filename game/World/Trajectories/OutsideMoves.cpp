/*
 * Takes entities out of view and marks them for removal. An OutsideLocateTag starts it: SetOut
 * withdraws the entity from the crowd, works out the end point and the time needed, and adds
 * MoveOutsideTag. From then on the system moves it along a straight line by elapsed time, and at
 * the end swaps the tags for PrepareRemoveTag. Structural changes go through a command buffer
 * played back at the end of the simulation, so the walk starts in a later update than the request.
 */
#include "game/World/Trajectories/OutsideMoves.h"

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SyncObjects.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {

using Engine::All, Engine::CommandBuffer, Engine::Entity, Engine::LocalTransform, Engine::Vector3, Engine::World;

// Restarts the walk from the given position. With speed 2, multiple 2 and an end point 20 units
// away, estimate becomes 5 seconds.
void MoveOutsideComponent::LocateTerminal(Vector3 position, float speed) {
    if (multiple <= 0) multiple = 1;
    time = 0;
    origin = position;
    terminal = CameraCenterLocator::LocatePosition(position, distance, locateMode);
    // An end point equal to the position gives 0, which the system treats as arrived before it
    // would divide by it. A speed of 0 or less counts as 1, which covers entities without a
    // SpeedComponent.
    estimate = terminal == position ? 0 : glm::distance(terminal, position) / ((speed > 0 ? speed : 1) * multiple);
}

namespace {

ENGINE_REGISTER(MoveOutsideAuthoring, Authoring);
const Engine::Baker<MoveOutsideAuthoring> MoveOutsideBaker([](const MoveOutsideAuthoring& from, World& world,
                                                              Entity to) {
    // Time, estimate and both end points keep their defaults; SetOut fills them when the walk
    // begins.
    world.Add(to, MoveOutsideComponent{.syncRot = from.syncRot,
                                       .locateMode = from.locateMode,
                                       .outsideAnimID = from.outsideAnimID,
                                       .multiple = from.multiple,
                                       .distance = from.distance});
});

class MoveOutsideSystem final : public Engine::System {
    // Leaving out those with MoveOutsideTag makes each request start one walk, though its
    // OutsideLocateTag stays until the end.
    const Engine::Query m_asked =
        All<LocalTransform, OutsideLocateTag>().None<RemoveTag, GhostTag, MoveOutsideTag, PrepareRemoveTag>();
    const Engine::Query m_leaving =
        All<LocalTransform, MoveOutsideComponent, MoveOutsideTag>().None<RemoveTag, GhostTag, PrepareRemoveTag>();

    void Update(World& world) override {
        CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_asked,
                   [&](Entity entity, const LocalTransform& place) { SetOut(world, entity, place, commands); });

        const float delta = world.Delta();
        world.EachParallel(m_leaving, [&](Entity entity, LocalTransform& place, MoveOutsideComponent& move) {
            // Checked before moving, so an entity that has used up its time is marked in the
            // following update.
            if (move.time >= move.estimate) {
                commands.Remove(entity, Engine::TypesOf<OutsideLocateTag, MoveOutsideTag>());
                return commands.Add<PrepareRemoveTag>(entity);
            }
            const Vector3 way = move.terminal - place.Position;
            const auto* speed = world.Find<SpeedComponent>(entity);
            // Without a remaining way there is no direction to look in.
            if (move.syncRot && speed && way != Vector3())
                place.Rotation = Engine::Slerp(place.Rotation, Engine::LookRotation(way), speed->currentTurn * delta);
            move.time += delta;
            // Reckoned from the origin and not from the present place, so a push from elsewhere
            // does not add up.
            place.Position = Engine::Lerp(move.origin, move.terminal, move.time / move.estimate);
        });
    }

    // Nobody in the crowd gives way to it any more, and nothing else moves it.
    static void SetOut(const World& world, Entity entity, const LocalTransform& place, CommandBuffer& commands) {
        const auto* agent = world.Find<OrcaAgentComponent>(entity);
        const auto* id = world.Find<UniqueIDComponent>(entity);
        // Only an agent that still has its tag is unregistered, and the tag goes with it.
        if (agent && id && world.Has<OrcaAgentTag>(entity)) {
            OrcaUtils::UnregisterAgent(id->identify, agent->influence);
            commands.Remove<OrcaAgentTag>(entity);
        }
        const auto* given = world.Find<MoveOutsideComponent>(entity);
        const auto* speed = world.Find<SpeedComponent>(entity);
        // A component given beforehand keeps its settings; everyone else walks by the defaults.
        MoveOutsideComponent move = given ? *given : MoveOutsideComponent();
        move.LocateTerminal(place.Position, speed ? speed->baseMove : 0);
        commands.Add(entity, move);
        commands.Add(entity, Engine::TypesOf<MoveOutsideTag, IgnoreMoveTag, IgnoreFreezeTag>());
        // The animation changes only for entities that have both a scene object and an animation
        // link.
        if (!world.Has<SyncObjComponent>(entity) || !world.Has<AnimLinkComponent>(entity)) return;
        commands.Add(entity, AnimLinkComponent{move.outsideAnimID});
        commands.Add<AnimStateChangeTag>(entity);
    }
};
VARNOK_SYSTEM(MoveOutsideSystem);

}  // namespace
}  // namespace Varnok
