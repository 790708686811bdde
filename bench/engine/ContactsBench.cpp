/*
 * Measures contact steps and sphere queries on bodies that Field scatters with a fixed seed. Steps
 * feeds the same bodies to one ContactWorld again and again and reports the number of contacts
 * with a hash of them, so that two runs can be compared by their result as well as their time. The
 * queries step once and then look around.
 */
#include <random>

#include "bench/Bench.h"
#include "engine/Contacts/ContactWorld.h"
#include "engine/Contacts/SpatialQuery.h"

using namespace Engine;

namespace {

// Units all over a field, and effects that want to know whom they touch.
std::vector<Body> Field(int units, int effects, float width, float effectSize) {
    std::mt19937 generator(1);
    std::uniform_real_distribution<float> place(-width, width);
    std::vector<Body> bodies;
    for (int i = 0; i < units + effects; ++i) {
        // Spreads the effects evenly: 1000 units and 500 effects give 1500 / 500 = 3, so bodies 0,
        // 3, 6 and so on are effects. There must be at least one effect, as their number is the
        // divisor.
        const bool effect = i % ((units + effects) / effects) == 0;
        const Vector3 position(place(generator), place(generator) * 0.6f, 0);
        if (effect && i % 2)
            bodies.emplace_back(Collider::Box({effectSize, effectSize, 20}), position,
                                glm::angleAxis(position.x, Vector3(0, 0, 1)));
        else
            bodies.emplace_back(Collider::Cylinder(effect ? effectSize / 2 : 0.4f, 20), position);
        bodies.back().Entity = {i, 1};
        bodies.back().Listens = effect;
    }
    return bodies;
}

void Steps(benchmark::State& state, const std::vector<Body>& bodies) {
    ContactWorld contacts;
    for (auto _ : state) contacts.Step(bodies);
    uint64_t hash = 0;
    int count = 0;
    contacts.EachEvent([&](const StatefulTriggerEvent& event) {
        // The factors make order count: the pair 1, 2 adds 10009, while 2, 1 adds 20015.
        hash = hash * 31 + uint64_t(event.BodyIndexA) * 10007 + uint64_t(event.BodyIndexB);
        ++count;
    });
    state.counters["contacts"] = count;
    state.counters["hash"] = double(hash % 100000);
}

void ContactStepOfABattle(benchmark::State& state) {
    Steps(state, Field(1000, 500, 15, 1.6f));
}
BENCHMARK(ContactStepOfABattle)->Unit(benchmark::kMicrosecond);

void ContactStepOfACrowd(benchmark::State& state) {
    Steps(state, Field(1000, 100, 3, 2.2f));
}
BENCHMARK(ContactStepOfACrowd)->Unit(benchmark::kMicrosecond);

// 1000 looks around in a battle of 1000 units.
void SphereQueries(benchmark::State& state) {
    World world;
    std::vector<Body> bodies = Field(1000, 1, 15, 1);
    const std::vector<Entity> entities = world.Copy(world.Create(), static_cast<int>(bodies.size()));
    // Entities of the world replace the made-up ones from Field, as Find is given the world too.
    for (size_t i = 0; i < bodies.size(); ++i) bodies[i].Entity = entities[i];
    ContactWorld contacts;
    contacts.Step(bodies);
    size_t found = 0;
    for (auto _ : state) {
        // Starts anew so that the counter tells of one round, however many there were.
        found = 0;
        for (int i = 0; i < 1000; ++i) {
            SpatialQuery query = SpatialQuery::Sphere(bodies[i].Centre, bodies[i].Centre, 2);
            query.Choose = SpatialQuery::Choice::All;
            found += Find(world, contacts, query).size();
        }
    }
    state.counters["found"] = double(found);
}
BENCHMARK(SphereQueries)->Unit(benchmark::kMillisecond);
BENCH_BUDGET(2, SphereQueries);

}  // namespace
