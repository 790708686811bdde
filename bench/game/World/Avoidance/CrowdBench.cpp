/*
 * Measures what one avoidance pass costs for crowds of 1000, 2000 and 10'000 agents, the last also
 * with eight workers. Every benchmark hands its size and worker count to one shared routine, which
 * builds world and crowd, warms up, times the passes and takes everything down again. The limits
 * compare the benchmarks with each other, so they check how the cost grows and what sharing out
 * gains.
 */
#include "bench/Bench.h"
#include "engine/Ecs/Transforms.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Avoidance/EntityOrcaController.h"
#include "game/World/Simulation/EntityWorldManager.h"

using namespace Varnok;

namespace {

// --- A pass over two crowds that cross each other without end, with ten neighbours for everybody.

void Pass(benchmark::State& state, int count, int workers) {
    Engine::Jobs::SetWorkers(workers);
    Engine::Jobs::SetSynchronous(true);
    LogManager::currentLogLevels = LogManager::LogLevel::CRITICAL;
    EntityWorldManager::Initialize();
    EntityOrcaController& crowd = OrcaOpponentController::Instance();
    crowd.Initialize();
    const int columns = static_cast<int>(std::sqrt(count));
    const float width = 1.5f * static_cast<float>(columns);
    for (int i = 0; i < count; ++i) {
        AgentParameter parameter;
        // The id is the index plus one; lineUp takes the index back out of it to find the agent's
        // place.
        parameter.uniqueID = i + 1;
        parameter.maxNeighbors = 10;
        parameter.neighborDist = 4;
        parameter.radius = 0.5f;
        parameter.timeHorizon = 1;
        parameter.timeObst = 0.5f;
        parameter.maxSpeed = 4;
        parameter.entity = EntityWorldManager::World().Create(
            Engine::TypesOf<Engine::LocalTransform, LayerAutoYZComponent, OrcaAgentComponent>());
        crowd.RegisterAgent(parameter);
        EntityAgent& agent = *crowd.FindAgent(parameter.uniqueID);
        agent.moveData = {};
        agent.movable = true;
        // Even rows walk left, odd rows right: with 31 columns, index 40 lies in row 1 and gets
        // +4.
        agent.prefVelocity = {i / columns % 2 ? 4 : -4, 0, 0};
    }
    // Over time the rows dissolve, which makes passes cheaper: so they start anew every now and then.
    const auto lineUp = [&] {
        crowd.ForEach([&](EntityAgent& agent) {
            const int i = agent.uniqueID - 1;
            agent.position = 1.5f * Engine::Vector3(i % columns, i / columns, 0);
            agent.velocity = {};
        });
    };
    const auto pass = [&] {
        crowd.Schedule(0.02f);
        while (!crowd.TryComplete()) {
        }
    };
    const auto turnBack = [&] {
        crowd.ForEach([&](EntityAgent& agent) {
            if (agent.position.x < 0) agent.position.x += width;
            if (agent.position.x > width) agent.position.x -= width;
        });
    };
    int passes = 0;
    const auto walk = [&] {
        if (passes % 200 == 0) lineUp();
        pass();
        // In 20 passes of 0.02 s an agent at speed 4 gets 1.6 units far, so shifting it by one
        // width is enough.
        if (++passes % 20 == 0) turnBack();
    };
    for (int i = 0; i < 100; ++i) walk();
    for (auto _ : state) walk();
    crowd.Exit();
    EntityWorldManager::Exit();
    Engine::Jobs::SetSynchronous(false);
    Engine::Jobs::SetWorkers(1);
}

void CrowdPass(benchmark::State& state) {
    Pass(state, 1000, 1);
}
BENCHMARK(CrowdPass);
BENCH_BUDGET(1.4, CrowdPass);

void CrowdPassOfTwice(benchmark::State& state) {
    Pass(state, 2000, 1);
}
BENCHMARK(CrowdPassOfTwice);
// Twice the agents may cost little more than double; comparing all pairs would cost four times as
// much.
BENCH_AT_MOST(2.3, CrowdPassOfTwice, CrowdPass);

// Only then a pass takes long enough to be shared out.
constexpr int Multitude = 10'000;

void PassOfAMultitude(benchmark::State& state) {
    Pass(state, Multitude, 1);
}
BENCHMARK(PassOfAMultitude)->Unit(benchmark::kMicrosecond);

void PassOfAMultitudeWithEightWorkers(benchmark::State& state) {
    Pass(state, Multitude, 8);
}
// The clock counts here, as sharing out saves elapsed time and not work.
BENCHMARK(PassOfAMultitudeWithEightWorkers)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCH_AT_MOST(0.6, PassOfAMultitudeWithEightWorkers, PassOfAMultitude);

}  // namespace
