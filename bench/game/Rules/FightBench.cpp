/*
 * Times whole world updates with 1,000 monsters under different loads: walking alone, hits,
 * circling projectiles, and hits with damage words. Each benchmark calls Fight with its own
 * numbers. Fight builds the units, makes them practically unkillable, runs 60 frames to settle and
 * then times the same frame function. The walking and the adding of hits are part of the time, as
 * they happen inside that function.
 */
#include "bench/Bench.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/Scene.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Rules/Look/DamageWords.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/EntityWorldManager.h"

namespace {

using namespace Varnok;
using Engine::Entity;

// They circle among the units, and hit whomever they meet.
void Shoot(int shots) {
    const Entity hero = VK_Base::SummonManager::CreatePlayer({10001, {0, 0, 0}});
    // Used for both penetration and distance, so that the balls keep flying however many units
    // they meet.
    constexpr int32_t Ball = 109, Endless = 1'000'000;
    const VK_Battle::Sender balls({.effectId = Ball, .damageRate = 1}, hero);
    for (int i = 0; i < shots; ++i) {
        // Spreads the orbits evenly from 1 to just under 29, within the radius of 30 in which the
        // units are born. Of 1,000 shots, number 500 circles at 15.
        const float radius = 1 + 28 * static_cast<float>(i) / static_cast<float>(shots);
        // Steps of 137 degrees scatter neighbouring orbits: 0, 137, 274, then 51. As 137 and 360
        // share no divisor, an angle comes back after 360 shots. The start position uses radians,
        // the component gets the same angle in degrees.
        const float angle = static_cast<float>(i * 137 % 360), turn = glm::radians(angle);
        balls.Send(
            {radius * std::cos(turn), radius * std::sin(turn), 0},
            VK_Battle::VK2DMoveComponent{
                .speed = 90, .moveType = VK_Battle::MoveType::AroundPoint, .radius = radius, .currentAngle = angle},
            VK_Battle::FireBallComponent{.penetration = Endless, .distance = Endless});
    }
}

// A frame of the whole world with 1,000 units that walk to and fro on one core. Some of them are hit in each.
void Fight(benchmark::State& state, int hits, int words, int shots = 0) {
    Engine::Jobs::SetWorkers(1);
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    Engine::Assets::LoadSceneNow("Units");
    Engine::World& world = EntityWorldManager::World();
    world.DestroyAll(Engine::All<BaseTag>());
    // Without words the hits are measured by themselves. The flag is global, so it is set back at
    // the end.
    VK_Base::InGamingData::CloseDamageWord = words == 0;
    MonsterCreateElement order;
    order.monsterID = 40001;
    order.bornCount = 1000;
    order.bornRadius = 30;
    order.parameter.level = 1;
    order.parameter.atkRate = order.parameter.hpRate = order.parameter.spRate = 1;
    std::vector<Entity> units;
    VK_Base::SummonManager::CreateMonster(order, &units);
    // Hits go on for as many frames as the benchmark likes, and dead units would lighten the load.
    for (const Entity unit : units)
        world.Set(unit, HealthComponent{.bHideUIBar = true, .current = 2000000000, .limitValue = 2000000000});
    if (shots > 0) Shoot(shots);
    int frame = 0;
    const auto run = [&] {
        for (size_t i = 0; i < units.size(); ++i) {
            // The direction turns every 50 frames and differs between neighbours. In frame 0 unit
            // 0 goes left and unit 1 right; after 2.5 units of way each turns back, so the crowd
            // stays where it is.
            const float way = (frame / 50 + static_cast<int>(i)) % 2 ? 0.05f : -0.05f;
            world.Get<Engine::LocalTransform>(units[i]).Position.x += way;
        }
        // Every third unit is hit, and the start moves on by one each frame. 300 hits reach units
        // 0 to 897 in frame 0 and 1 to 898 in frame 1, none of them twice in a frame.
        for (int i = 0; i < hits; ++i)
            world.Buffer<VK_Battle::HitBuffer>(units[(frame + 3 * i) % units.size()])
                .Add({{.attackerAtk = 10, .attackerSkillDamageRate = 1}, {}});
        // Integer division: 300 gives 8 calls a frame, and anything below 35 gives none.
        for (int i = 0; i < words / 35; ++i)
            VK_Battle::WordMoveSystem::DoCreateWord({0, 0, 0}, VK_Battle::DamageType::Nomal, 123);
        EntityWorldManager::Update(0.02f, 1);
        ++frame;
    };
    // These frames pass the first turn at frame 50, so the timed ones start with the crowd in full
    // motion.
    for (int i = 0; i < 60; ++i) run();
    for (auto _ : state) run();
    VK_Base::InGamingData::CloseDamageWord = false;
    Engine::Scenes::Reset();
}

void FrameWithoutHits(benchmark::State& state) {
    Fight(state, 0, 0);
}
BENCHMARK(FrameWithoutHits)->Unit(benchmark::kMicrosecond);

void FrameWith300Hits(benchmark::State& state) {
    Fight(state, 300, 0);
}
BENCHMARK(FrameWith300Hits)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.7, FrameWith300Hits);

void FrameWith1000Shots(benchmark::State& state) {
    Fight(state, 0, 0, 1000);
}
BENCHMARK(FrameWith1000Shots)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(1.2, FrameWith1000Shots);

void FrameWith300Numbers(benchmark::State& state) {
    // The same hits as in FrameWith300Hits, but with damage words left on and more of them created
    // directly, so the difference between the two is the cost of the words.
    Fight(state, 300, 300);
}
BENCHMARK(FrameWith300Numbers)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.8, FrameWith300Numbers);

}  // namespace
