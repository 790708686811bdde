/*
 * Times one order that creates 200 monsters at once. The scene and the order are prepared a single
 * time, and each iteration starts from a world cleared of the previous wave.
 */
#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/Scene.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"

namespace {

using namespace Varnok;

// 200 monsters of the game's own tables.
void SpawnWave(benchmark::State& state) {
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    Engine::Assets::LoadSceneNow("Units");
    MonsterCreateElement order;
    order.monsterID = 40001;
    order.bornCount = 200;
    order.bornRadius = 10;
    order.parameter.level = 1;
    order.parameter.atkRate = order.parameter.hpRate = order.parameter.spRate = 1;
    Engine::World& world = EntityWorldManager::World();
    for (auto _ : state) {
        // A fresh list each time, so the check below counts this wave alone.
        std::vector<Engine::Entity> wave;
        VK_Base::SummonManager::CreateMonster(order, &wave);
        // Counting and clearing stay out of the time. Without the clearing, every iteration would
        // leave 200 more units for the next one to work beside.
        state.PauseTiming();
        if (wave.size() != 200) state.SkipWithError("not all came");
        world.DestroyAll(Engine::All<BaseTag>());
        state.ResumeTiming();
    }
    Engine::Scenes::Reset();
}
BENCHMARK(SpawnWave)->Unit(benchmark::kMillisecond);
BENCH_BUDGET(4, SpawnWave);

}  // namespace
