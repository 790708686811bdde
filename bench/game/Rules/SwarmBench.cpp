/*
 * Times a step of a large swarm, with one worker and with four. Step builds a prototype cell, a
 * group that refers to it, the line to follow and the obstacles, then attaches the two system
 * groups and runs 100 steps untimed. Clock and world move on together by 0.02 seconds.
 */
#include "bench/Bench.h"
#include "engine/Core/Time.h"
#include "game/Fishery/Swarms/Boids.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"

using namespace Varnok;
using Engine::LocalTransform, Engine::SystemRow, Engine::Vector3;

namespace {

// --- A step of 10,000 cells that follow a line round ten obstacles, with 30 of them in a cube.

void Step(benchmark::State& state, int workers) {
    Engine::Jobs::SetWorkers(workers);
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    Engine::Time::Manual clock;
    EntityWorldManager::Initialize();
    Engine::World& world = EntityWorldManager::World();
    const Engine::Entity cell = world.Create(Engine::TypesOf<LocalTransform>());
    world.Add(cell, BoidComponent{.classify = 1, .obstacleDistance = 15, .neighbourDistance = 5});
    world.Add(cell, BoidMoveCellComponent{.mode = BoidMode::ScatterTargetFast});
    const Engine::Entity group = world.Create();
    const std::vector<Vector3> corners = {{0, 0, 0}, {300, 0, 0}, {300, 300, 0}, {0, 300, 0}, {0, 0, 0}};
    // The length of 1200 is that of the four sides of 300 each; the first corner is repeated at
    // the end to close the line.
    const LineRef line = std::make_shared<const LineSingle>(0, 1200.0f, corners);
    world.Add(group, BoidLeaderComponent{.loop = true, .speed = 10, .blob = line});
    world.Add(group, BoidGroupComponent{.cellCount = 10000, .initialRadius = 40, .cellEntity = cell});
    // The list holds the same number as the cell's classify, and the ten obstacles share it.
    const auto all = std::make_shared<const std::vector<int32_t>>(std::vector{1});
    for (int i = 0; i < 10; ++i) {
        const Engine::Entity rock = world.Create(Engine::TypesOf<BoidObstacleTag>());
        // The rocks stand from x = 50 to 320, and y goes through 0, 10 and 20: rock 4 is at (170,
        // 10).
        world.Add(rock, LocalTransform{{30 * i + 50, 10 * (i % 3), 0}, 1, {}});
        world.Add(rock, BoidObstacleComponent{.idBlob = all});
    }
    for (const char* group : {"TrajectoryGroup", "SwarmGroup"}) SystemGroups::Attach(group);
    const auto step = [&] {
        clock.Advance(0.02);
        EntityWorldManager::Update(0.02f, 1);
    };
    for (int i = 0; i < 100; ++i) step();
    for (auto _ : state) step();
    EntityWorldManager::Exit();
    // The number of workers is global and would otherwise carry over to the next benchmark.
    Engine::Jobs::SetWorkers(1);
}

void SwarmStep(benchmark::State& state) {
    Step(state, 1);
}
BENCHMARK(SwarmStep);
BENCH_BUDGET(3, SwarmStep);

void SwarmStepWithFourWorkers(benchmark::State& state) {
    Step(state, 4);
}
// By default the processor time of the main thread is what counts, which would leave out the work
// of the others.
BENCHMARK(SwarmStepWithFourWorkers)->UseRealTime();
BENCH_AT_MOST(0.9, SwarmStepWithFourWorkers, SwarmStep);

}  // namespace
