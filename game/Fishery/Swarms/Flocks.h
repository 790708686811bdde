#pragma once

#include "engine/Core/Time.h"
#include "engine/Ecs/Systems.h"
#include "game/Fishery/Swarms/BoidGrid.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

struct IgnoreBoidTag {};  // keeps out of its flock

// What a cell of a swarm keeps.
struct CellComponent {
    float moveTimeLimit = 0;  // on the clock of SynchronizationTimeManager
    float animFactor = 0, animOffset = 0, scale = 1;
    Engine::Vector3 avoidanceCache{};  // how it got out of the way of an obstacle; fades
};

// How flocks move. Those whose `Swarm` components are equal are one flock, and its members have a `Target` each. What a
// kind adds is where that leads: SwarmFlocks (Swarms.h) is a small one.
template <class S, class T, class Tag>
struct FlockRule {
    using Swarm = S;
    using Target = T;
    struct Frame {
        const Engine::World& World;
        double RealTime;
    };

    // Its members come to know each other little by little.
    static constexpr bool Grows = false;
    // They turn as fast as their speed says, and keep away from an obstacle for a while.
    static constexpr bool Remembers = false;

    static Engine::Query Members() {
        return Engine::All<Tag, Swarm, Target, SpeedComponent, Engine::LocalTransform>()
            .template None<RemoveTag, IgnoreMoveTag, IgnoreBoidTag>();
    }
    static BoidGrid::Flock Describe(const Engine::World&, const Swarm& swarm) {
        return {swarm.moveAxis, swarm.neighbourDistance};
    }
};

template <class Rule>
class FlockSystem final : public Engine::System {
    using Swarm = typename Rule::Swarm;
    const Engine::Query m_members = Rule::Members();

    void Update(Engine::World& world) override {
        if (world.IsEmpty(m_members)) return m_flocks.clear();  // who comes later is a new flock
        Gather(world);
        const float delta = world.Delta() < 0.05f ? world.Delta() : 0.05f;
        const typename Rule::Frame frame{world, Engine::Time::Real()};
        world.EachParallel(m_members, [&](Engine::Place number, Engine::Entity entity, Engine::LocalTransform& place,
                                          SpeedComponent& speed, typename Rule::Target& target) {
            const BoidGrid::Way way = m_grid.Steer(number.Index, Rule::TargetOf(frame, place, speed, target));
            const float pace = speed.MoveSpeed(way.IsNearObstacle, delta) * delta;
            Engine::Vector3 wanted = way.IsNearObstacle ? way.Avoidance : way.Wanted;
            float turn = delta;
            if constexpr (Rule::Remembers) {
                auto& memory = world.Get<CellComponent>(entity).avoidanceCache;
                memory = way.IsNearObstacle ? way.Avoidance : memory * std::max(0.0f, 1 - delta * speed.currentMove);
                wanted = way.Wanted + memory;
                turn = delta * speed.currentTurn;
            }
            const Engine::Vector3 heading = Engine::Normalize(way.Heading + (wanted - way.Heading) * turn);
            place.Rotation = Engine::LookRotation(heading);
            place.Position += heading * pace;
        });
    }

    void Gather(const Engine::World& world) {
        const std::vector<Swarm> swarms = world.Distinct<Swarm>(m_members);
        std::erase_if(m_flocks, [&](const auto& flock) { return !std::ranges::count(swarms, flock.first); });
        for (const Swarm& swarm : swarms)
            if (!std::ranges::count(m_flocks, swarm, &Known::first)) m_flocks.push_back({swarm, {}});

        std::vector<BoidGrid::Flock> flocks;
        for (auto& [swarm, distance] : m_flocks) {
            flocks.push_back(Rule::Describe(world, swarm));
            if (Rule::Grows) flocks.back().NeighbourDistance = distance.Tick(swarm.neighbourDistance);
        }
        m_grid.Begin(std::move(flocks), world.Count(m_members));
        world.EachParallel(m_members,
                           [&](Engine::Place number, const Engine::LocalTransform& place, const Swarm& swarm) {
                               const auto flock = std::ranges::find(m_flocks, swarm, &Known::first);
                               m_grid.Put(number.Index, static_cast<int>(flock - m_flocks.begin()), place);
                           });
        m_grid.Merge();
    }

    using Known = std::pair<Swarm, SmoothDistance>;
    std::vector<Known> m_flocks;
    BoidGrid m_grid;
};

}  // namespace Varnok
