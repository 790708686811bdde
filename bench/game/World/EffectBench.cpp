/*
 * Measures a frame in which 200 effects are created and the 200 of the frame before are released.
 * The scene is loaded and its units are destroyed before the timing starts; the update of the
 * world is part of it.
 */
#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/Scene.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/EntityEffectPool.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"

namespace {

using namespace Varnok;

// 200 effects come in each frame, and those of the last one go.
void EffectsOfAFrame(benchmark::State& state) {
    constexpr int32_t Arrow = 108;
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    Engine::Assets::LoadSceneNow("Units");
    Engine::World& world = EntityWorldManager::World();
    world.DestroyAll(Engine::All<BaseTag>());
    std::vector<Engine::Entity> effects;
    for (auto _ : state) {
        for (const Engine::Entity old : effects) world.Add<ReleaseTag>(old);
        effects.clear();
        for (int i = 0; i < 200; ++i)
            effects.push_back(VK_Base::SummonManager::CreateEffectEntity(Arrow, {}, false, 1, false));
        EntityWorldManager::Update(0.02f);
    }
    // At most 200 new effects and 200 on their way out may be left; more would mean that they pile
    // up.
    if (!world.Exists(effects.back()) || world.Count(Engine::All<EffectTag>()) > 400)
        state.SkipWithError("not all come and go");
    Engine::Scenes::Reset();
}
BENCHMARK(EffectsOfAFrame)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.3, EffectsOfAFrame);

}  // namespace
