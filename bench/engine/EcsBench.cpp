/*
 * Sets limits for the entity storage: walking components against walking two arrays, adding and
 * removing tags through a command buffer, and updating systems that have nothing to do. The walks
 * share VelocityOf and Move, so they differ in where the data lies and how it is reached. The
 * hashes are taken from states that don't depend on the number of rounds.
 */
#include "bench/Bench.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"

using namespace Engine;

namespace {

struct Position {
    float x = 0, y = 0, z = 0;
};
struct Velocity {
    float x = 0, y = 0, z = 0;
};
struct Burning {};
struct Never {};

constexpr int Crowd = 100000;

// The pattern repeats after 7 * 11 * 13 = 1001 entities.
Velocity VelocityOf(int i) {
    return {float(i % 7), float(i % 11), float(i % 13)};
}

void Move(Position& position, const Velocity& velocity, float delta) {
    position.x += velocity.x * delta;
    position.y += velocity.y * delta;
    position.z += velocity.z * delta;
}

void WalkComponents(benchmark::State& state) {
    World world;
    for (int i = 0; i < Crowd; ++i) {
        const Entity entity = world.Create();
        world.Add(entity, Position{});
        world.Add(entity, VelocityOf(i));
    }
    const Query moving = All<Position, Velocity>().None<Never>();
    // The 16 from Arg becomes 0.016 s. It arrives at run time, so the compiler can't build it into
    // the loop.
    const float delta = float(state.range(0)) / 1000;
    for (auto _ : state) {
        world.Each(moving, [delta](Position& position, const Velocity& velocity) { Move(position, velocity, delta); });
        benchmark::ClobberMemory();
    }
    // Of one known step, since the number of steps is the machine's affair.
    world.Each(moving, [delta](Position& position, const Velocity& velocity) { Move(position = {}, velocity, delta); });
    // A shift by 11 leaves 64 - 11 = 53 bits, as many as a double holds exactly.
    state.counters["hash"] = double(world.Hash(TypesOf<Position>()) >> 11);
}
BENCHMARK(WalkComponents)->Arg(16)->Unit(benchmark::kMicrosecond);

void WalkArrays(benchmark::State& state) {
    std::vector<Position> positions(Crowd);
    std::vector<Velocity> velocities;
    const float delta = float(state.range(0)) / 1000;
    for (int i = 0; i < Crowd; ++i) velocities.push_back(VelocityOf(i));
    for (auto _ : state) {
        for (size_t i = 0; i < positions.size(); ++i) Move(positions[i], velocities[i], delta);
        benchmark::ClobberMemory();
    }
}
BENCHMARK(WalkArrays)->Arg(16)->Unit(benchmark::kMicrosecond);
BENCH_AT_MOST(1.5, WalkComponents, WalkArrays);

// Every tenth of the crowd catches fire and is put out again.
void ChangeTags(benchmark::State& state) {
    World world;
    std::vector<Entity> chosen;
    for (int i = 0; i < Crowd; ++i) {
        const Entity entity = world.Create();
        world.Add(entity, Position{});
        if (i % 10 == 0) chosen.push_back(entity);
    }
    CommandBuffer commands;
    for (auto _ : state) {
        for (const Entity entity : chosen) commands.Add<Burning>(entity);
        // Played before the removals are recorded, so the tags really arrive and leave, 10,000
        // each way.
        commands.Play(world);
        for (const Entity entity : chosen) commands.Remove<Burning>(entity);
        commands.Play(world);
    }
    // Lights them once more, as the rounds end with no tag left that could be hashed.
    for (const Entity entity : chosen) commands.Add<Burning>(entity);
    commands.Play(world);
    state.counters["hash"] = double(world.Hash(TypesOf<Burning>()) >> 11);
}
BENCHMARK(ChangeTags)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.4, ChangeTags);  // 20,000 changes at 20 ns each

// A battle before it starts: each system waits for a component of its own.
template <int N>
struct Rare {
    float Value = 0;
};
template <int N>
class RareSystem : public System {
    // The word template is needed because the type of All depends on N.
    const Query m_query = All<Position, Rare<N>>().template None<Burning, Never>();
    void Create(World&) override { Require(m_query); }
    void Update(World& world) override {
        world.Each(m_query, [](Rare<N>& rare) { ++rare.Value; });
    }
};

template <int... N>
std::vector<SystemRow> Rows(std::integer_sequence<int, N...>) {
    return {SystemRow::Of<RareSystem<N>>("Logic")...};
}

void IdleSystems(benchmark::State& state) {
    World world;
    // The only entity has no Rare, so none of the 200 queries matches, and what is timed is
    // finding that out.
    world.Add(world.Create(), Position{});
    Systems systems(world, {"Logic"});
    systems.Attach(Rows(std::make_integer_sequence<int, 200>()));
    for (auto _ : state) systems.Update(0.016f);
    state.counters["hash"] = double(world.Hash(TypesOf<Position>()) >> 11);
}
BENCHMARK(IdleSystems)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(0.005, IdleSystems);

}  // namespace
