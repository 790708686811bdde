/*
 * Measures two things on a world of 1000 units: what the static facade adds to a question about a
 * unit, and what it takes to remove all units at once. A Battle sets up the shared world and takes
 * it down at the end of its scope, so one has to be alive while units are filled in. Both ways of
 * asking run through the same loop and differ only in the question.
 */
#include "bench/Bench.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/ElementRemoveManager.h"

using namespace Varnok;
using Engine::Entity;

namespace {

constexpr int Units = 1000;

struct Battle {
    Battle() {
        LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
        EntityWorldManager::Initialize();
    }
    ~Battle() { EntityWorldManager::Exit(); }

    static std::vector<Entity> Fill() {
        std::vector<Entity> units;
        for (int i = 0; i < Units; ++i) {
            units.push_back(EntityWorldManager::World().Create(
                Engine::TypesOf<Engine::LocalTransform, Engine::LocalToWorld, SpeedComponent, LayerAutoYZComponent,
                                AFPropertyColorComponent, BaseTag, EnemyTag, OrcaAgentTag, OrcaAgentComponent>()));
            // Ids run from 1 to 1000 and start anew with each call.
            EntityWorldManager::World().Add(units.back(), UniqueIDComponent{i + 1});
        }
        return units;
    }
};

// --- A question through the facade costs little more than one to the world itself.

template <class F>
void Ask(benchmark::State& state, F&& question) {
    const Battle battle;
    const std::vector<Entity> units = Battle::Fill();
    for (auto _ : state) {
        float sum = 0;
        for (const Entity unit : units) sum += question(unit);
        // The sum has to count as used, or the compiler could drop the questions.
        benchmark::DoNotOptimize(sum);
    }
}

void AskTheFacade(benchmark::State& state) {
    Ask(state, [](Entity unit) {
        SpeedComponent speed;
        if (!EntityCommonManager::ExistEntity(unit) || EntityCommonManager::HasTag<RemoveTag>(unit)) return 0.0f;
        return EntityCommonManager::QueryComponent(unit, speed) ? speed.currentMove : 0;
    });
}
BENCHMARK(AskTheFacade);
void AskTheWorld(benchmark::State& state) {
    Ask(state, [&world = EntityWorldManager::World()](Entity unit) {
        if (!world.Exists(unit) || world.Has<RemoveTag>(unit)) return 0.0f;
        const SpeedComponent* speed = world.Find<SpeedComponent>(unit);
        // Copies the whole component, as the facade fills a whole one for its caller: both sides
        // do the same work.
        return speed ? SpeedComponent(*speed).currentMove : 0;
    });
}
BENCHMARK(AskTheWorld);
BENCH_AT_MOST(2, AskTheFacade, AskTheWorld);

// --- A thousand units that die at once.

void RemoveThousandUnits(benchmark::State& state) {
    const Battle battle;
    for (auto _ : state) {
        // Filling the world isn't counted, only the removal and the updates.
        state.PauseTiming();
        const std::vector<Entity> units = Battle::Fill();
        state.ResumeTiming();
        for (const Entity unit : units) ElementRemoveManager::RelatedRemove(unit);
        EntityWorldManager::Update(0.02f);
        // Removal gets two frames to finish: the check comes only after the second.
        EntityWorldManager::Update(0.02f);
        if (EntityCommonManager::ExistEntity(units.back())) state.SkipWithError("they are still there");
    }
}
BENCHMARK(RemoveThousandUnits);
BENCH_AT_MOST(2, RemoveThousandUnits, Yardstick);

}  // namespace
