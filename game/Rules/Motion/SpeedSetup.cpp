/*
 * Draws the starting speeds of an entity and hands the current speed of agents to the avoidance.
 * The baker fills a SpeedComponent through DrawSpeeds and, in mode Twice, leaves the ranges on the
 * entity as well. SpeedRangeSystem finds these, draws the base values again and takes the ranges
 * away. SpeedSyncSystem passes on currentMove, whatever has set it.
 */
#include "game/Rules/Motion/SpeedSetup.h"

#include "engine/Ecs/CommandBuffer.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::Vector2, Engine::World;

ENGINE_REGISTER(SpeedAuthoring, Authoring);

// `from` has the five ranges; they are drawn in this order.
template <class From, class Draw>
void DrawSpeeds(SpeedComponent& speed, const From& from, Draw&& draw) {
    // With a seeded generator the order decides which number goes to which field, so moving a line
    // changes the speeds that a seed gives.
    speed.baseMove = draw(from.moveSpeedRange);
    speed.baseTurn = draw(from.turnSpeedRange);
    speed.obstacleRate = draw(from.obstacleRateRange);
    speed.obstacleAccel = draw(from.obstacleAccelRange);
    speed.obstacleDecel = draw(from.obstacleDecelRange);
}

const Engine::Baker<SpeedAuthoring> SpeedBaker([](const SpeedAuthoring& from, World& world, Entity to) {
    SpeedComponent speed{.currentRate = 1};
    DrawSpeeds(speed, from, [](Vector2 range) { return RandomUtils::GetRandomFloat(range); });
    // Nothing adjusts the unit yet, so it starts at its base speeds: a draw of 6 from the move
    // range {1, 9} makes baseMove and currentMove 6.
    speed.currentMove = speed.baseMove;
    speed.currentTurn = speed.baseTurn;
    world.Add(to, speed);
    if (from.convertMode == SpeedConvertMode::Twice)
        world.Add(to, SpeedRangeComponent{from.moveSpeedRange, from.turnSpeedRange, from.obstacleRateRange,
                                          from.obstacleAccelRange, from.obstacleDecelRange});
});

class SpeedRangeSystem final : public Engine::System {
    const Engine::Query m_new = All<SpeedRangeComponent, SpeedComponent>().None<RemoveTag, GhostTag>();

    void Create(World&) override { Require(m_new); }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        // The seed is taken once, before the parallel part. Each entity then makes its own
        // generator from the seed and its index, so the threads don't share the state of one.
        const uint32_t seed = Engine::SharedRandom().Next();
        world.EachParallel(m_new, [&commands, seed](Entity entity, Engine::Place place, SpeedComponent& speed,
                                                    const SpeedRangeComponent& ranges) {
            Engine::XorShift32 random = Engine::Jobs::RandomFor(seed, place.Index);
            DrawSpeeds(speed, ranges, [&random](Vector2 range) { return random.Float(range.x, range.y); });
            // Without this the base speeds would be drawn anew in the next update.
            commands.Remove<SpeedRangeComponent>(entity);
        });
    }
};
VARNOK_SYSTEM(SpeedRangeSystem);

class SpeedSyncSystem final : public Engine::System {
    const Engine::Query m_agents = All<OrcaAgentTag, OrcaAgentComponent, SpeedComponent, UniqueIDComponent>()
                                       .None<PrepareRemoveTag, RemoveTag, GhostTag>();

    void Create(World&) override { Require(m_agents); }
    void Update(World& world) override {
        // Written as a negation so that a delta that is not a number is turned away along with
        // zero and negative ones.
        if (!(world.Delta() > 0)) return;
        world.Each(m_agents,
                   [](const OrcaAgentComponent& agent, const SpeedComponent& speed, const UniqueIDComponent& id) {
                       OrcaUtils::ChangeSpeed(id.identify, agent.influence, speed.currentMove);
                   });
    }
};
VARNOK_SYSTEM(SpeedSyncSystem);

}  // namespace
}  // namespace Varnok
