#include "engine/Ecs/World.h"

using namespace Engine;

namespace {
struct Speed {
    float Value = 0;
};
struct Hero {};
struct Hits {
    static constexpr int BufferRoom = 2;
    int Damage = 0;
};
}  // namespace

TEST(World, Smoke) {
    World world;
    const Entity e = world.Create();
    world.Add(e, Speed{3});
    world.Add<Hero>(e);
    world.AddBuffer<Hits>(e).Add({4});
    int seen = 0;
    world.Each(All<Speed, Hero, Hits>(), [&](Entity entity, Speed& speed, Buffer<Hits> hits, Place place) {
        EXPECT_EQ(entity, e);
        EXPECT_EQ(speed.Value, 3);
        EXPECT_EQ(hits[0].Damage, 4);
        seen += 1 + place.Index;
    });
    world.EachParallel(All<Speed>(), [&](const Speed& speed) { seen += static_cast<int>(speed.Value); });
    EXPECT_EQ(seen, 4);
    EXPECT_EQ(world.Copy(e, 70).size(), 70u);
    EXPECT_EQ((world.Snapshot<Speed, Hero>().size()), 71u);
}
