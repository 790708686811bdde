/*
 * Times a steady turnover of effects: every frame marks the existing ones for release, creates 200
 * new ones and updates the world once. All three steps lie within the timed loop.
 */
#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/Scene.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Effects/EntityEffectPool.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/VK_Base/SummonManager.h"

namespace {

using namespace Varnok;

// A frame in which 200 effects come and 200 others go.
void EffectsOfAFrame(benchmark::State& state) {
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    Engine::Assets::LoadSceneNow("Units");
    Engine::World& world = EntityWorldManager::World();
    const auto frame = [&] {
        // Must come before the creation below, or the new effects would be marked as well. The
        // first frame has none of this benchmark's effects to mark, so it mainly creates.
        for (const Engine::Entity old : world.Entities(Engine::All<EffectTag>())) world.Add<ReleaseTag>(old);
        for (int i = 0; i < 200; ++i) VK_Base::SummonManager::CreateEffectEntity(1003, {}, false, 1, false);
        EntityWorldManager::Update(0.02f);
    };
    for (auto _ : state) frame();
    Engine::Scenes::Reset();
}
BENCHMARK(EffectsOfAFrame)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.3, EffectsOfAFrame);

}  // namespace
