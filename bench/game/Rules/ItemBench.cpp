/*
 * Times a frame of the game world, first with an empty field and then with items lying and flying
 * in it. Field fills the shared world, runs some frames untimed and then times the same step,
 * which posts the main thread's work before the update. Worker count, log level, world and hero
 * are global, so the set-up has to come first and the resets last.
 */
#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/MainThread.h"
#include "engine/Scene/Scene.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace {

using namespace Varnok;
using Engine::Entity;

// A frame of the whole world with 500 potions on the ground and 100 sparks that fly to the hero, all with their
// shadows. What it costs is this frame less that of the empty field.
void Field(benchmark::State& state, int lying, int flying) {
    Engine::Jobs::SetWorkers(1);
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    Engine::Assets::LoadSceneNow("Units");
    Engine::World& world = EntityWorldManager::World();
    // The count at the end must match exactly the items made here, so nothing may be left over
    // from before.
    world.DestroyAll(Engine::All<BaseTag>());
    const Entity hero = VK_Base::SummonManager::CreatePlayer({10001, {0, 0, 0}});
    PlayerSelfDatabase::msHeroConfig = HeroConfig::Get(10001);

    const auto put = [&](int32_t item, int count, float radius, float x) {
        if (count) VK_Base::SummonManager::CreateItem({item, count, radius, {x, 0, 0}}, false, -1);
    };
    put(110, lying, 20, 100);
    put(101, flying, 20, 0);
    const auto sparks = world.Entities(Engine::All<VK_Battle::ExpStoneComponent>());
    // The flying ones are picked by their component, not by who made them, so the lying item must
    // not carry ExpStoneComponent.
    for (const Entity spark : sparks) world.Add<VK_Battle::ItemMoveTag>(spark);
    const auto run = [&] {
        // They never come nearer, so that all frames are alike.
        for (const Entity spark : sparks) {
            // The hero stands at the origin. A spark at a distance of 2.9 is put back to x = 20,
            // while one at 3 flies on.
            world.Get<VK_Battle::ItemMoveComponment>(spark).time = 0;
            auto& place = world.Get<Engine::LocalTransform>(spark).Position;
            if (glm::length(place) < 3) place = {20, 0, 0};
        }
        Engine::MainThread::RunPosted();
        EntityWorldManager::Update(0.02f, 1);
    };
    for (int i = 0; i < 60; ++i) run();
    for (auto _ : state) run();
    // An item that was picked up or lost would make the frames cheaper than they should be.
    if (world.Count(Engine::All<VK_Battle::ItemComponent>()) != lying + flying || !world.Exists(hero))
        state.SkipWithError("things are missing");
    // Without flying items the list of sparks is empty, so their number is tested before the first
    // is read.
    if (flying && world.Get<VK_Battle::ItemMoveComponment>(sparks[0]).nowSpeed == 0)
        state.SkipWithError("nothing flies");
    PlayerSelfDatabase::ResetEntity();
    Engine::Scenes::Reset();
}

void FrameWithoutItems(benchmark::State& state) {
    Field(state, 0, 0);
}
BENCHMARK(FrameWithoutItems)->Unit(benchmark::kMicrosecond);

void FrameWith600Items(benchmark::State& state) {
    Field(state, 500, 100);
}
BENCHMARK(FrameWith600Items)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.5, FrameWith600Items);

}  // namespace
