/*
 * Moves monsters that don't think yet until they reach the area around the camera's view. Those
 * without a target are shifted straight towards the hero by writing their position. Once one has a
 * target, WalkStraight swaps its tag, and from then on WalkThroughCrowd steers it with an agent.
 * Arrival ends both ways: the first posts a trigger, the second creates the mind itself.
 */
#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/StartArea.h"
#include "game/Minds/Walking.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace AI {
namespace {

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3, Engine::World;
using Manager = EntityCommonManager;
using MonsterAI::MonsterAIManager;

// Leads monsters that have appeared far off into view, where they begin to think: straight to the hero, and through the
// crowd once somebody has drawn them on himself.
class WaitStartAISystem final : public Engine::System {
    using Gone = VK_Battle::HPZeroTag;
    const Engine::Query m_FindWaitStartAIQuery =
        Engine::All<SpeedComponent, MonsterWaitStartAITag, LocalTransform, TargetComponent>().None<Gone, RemoveTag>();
    // Leaves out those that still carry the first tag, so no monster is moved in both ways in one
    // frame.
    const Engine::Query m_drawn =
        Engine::All<UniqueIDComponent, SpeedComponent, LocalTransform, TargetComponent, MonsterOrcaWaitStartAITag>()
            .None<Gone, RemoveTag, MonsterWaitStartAITag>();

    void Update(World& world) override {
        if (world.IsEmpty(m_FindWaitStartAIQuery) && world.IsEmpty(m_drawn)) return;
        Vector3 hero;
        const auto area = StartArea::Now();
        // Without a camera or a hero everybody stays put and keeps his tag for a later frame.
        if (!area || !Manager::QueryPosition(Globle::GetPlayerEntity(), hero)) return;
        // An arrival ends the whole update, so the straight walkers also wait for the next frame.
        for (const Entity monster : world.Entities(m_drawn))
            if (!WalkThroughCrowd(world, monster, hero, *area)) return;  // one mind a frame
        WalkStraight(world, Vector2(hero), *area);
    }

    // False when it has arrived.
    static bool WalkThroughCrowd(World& world, Entity monster, Vector3 hero, const StartArea& area) {
        ClassifyComponent row;
        const bool hasRow = Manager::QuerySharedComponent(monster, row);
        bool& hasAgent = world.Get<MonsterOrcaWaitStartAITag>(monster).mbHasOrca;
        // The flag is raised on the first visit, so the agent is created once.
        if (!std::exchange(hasAgent, true) && hasRow) MonsterAIManager::CreateOrcaAgent(monster, row.classifyID);

        // Made after the agent, which it looks up on construction.
        const Walker walker(monster);
        if (area.HasInside(Vector2(walker.Place()))) {
            walker.Stand();
            Manager::RemoveTag<MonsterOrcaWaitStartAITag>(monster);
            if (hasRow) MonsterAIManager::CreateMonsterAI(row.classifyID, monster, Spawn::StateMode::Normal, {}, false);
            return false;
        }
        Vector3 goal;
        // If the target has gone, the hero takes its place. The distance of 0 keeps the monster
        // walking until the area stops it.
        if (!Manager::QueryPosition(world.Get<TargetComponent>(monster).entity, goal)) goal = hero;
        walker.GoNear(goal, 0);
        return true;
    }

    void WalkStraight(World& world, Vector2 hero, const StartArea& area) {
        // Tags change at the end of the simulation, as they can't while the query is being walked
        // through.
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        const auto start = [&](Entity monster) {
            commands.Remove<MonsterWaitStartAITag>(monster);
            TriggerBus::PostTrigger(MonsterAI::WaitStartAITrigger, {monster});
        };
        world.Each(m_FindWaitStartAIQuery, [&](Entity monster, const SpeedComponent& speed, LocalTransform& place,
                                               const TargetComponent& target) {
            // Who can't walk would never arrive, so he begins where he is.
            if (speed.currentMove < 0.001f) return start(monster);
            if (!target.entity.IsNull()) {
                commands.Add(monster, MonsterOrcaWaitStartAITag());
                commands.Remove<MonsterWaitStartAITag>(monster);
                return;
            }
            const Vector2 from(place.Position);
            const Vector2 next = from + Engine::Normalize(hero - from) * (speed.currentMove * world.Delta());
            // Tested before the step is taken: the monster starts from its last place outside. At
            // speed 2 and a frame of 0.02 seconds a step is 0.04.
            if (area.HasInside(next)) return start(monster);
            place.Position = {next, place.Position.z};
        });
    }
};
VARNOK_SYSTEM(WaitStartAISystem);

}  // namespace
}  // namespace AI
