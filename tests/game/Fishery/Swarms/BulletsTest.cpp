/*
 * Checks what bullets do to fish, from plain distance hits to contacts reported by the collision
 * world, and how a black hole moves things. The helpers build entities by hand with just the
 * components that a test needs, and Frame lets the systems of the swarm group work on them.
 * Results are read from the components afterwards: health, the vanish mark, the collision mode or
 * a velocity.
 */
#include "game/Fishery/Swarms/Bullets.h"

#include "engine/Ecs/Transforms.h"
#include "game/Fishery/Swarms/Blackhole.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

class BulletsTest : public Battle {
protected:
    BulletsTest() { SystemGroups::Attach("SwarmGroup"); }
    static Entity At(Vector3 place) {
        const Entity entity = World().Create();
        const LocalTransform at{place, 1, {}};
        World().Add(entity, at);
        // The matrix is filled in here as well, so that a system reading it finds the right place
        // in the very first frame.
        World().Add(entity, Engine::LocalToWorld{at.ToMatrix()});
        return entity;
    }
    static Entity Bullet(Vector3 place, int32_t id, int32_t pierce) {
        const Entity bullet = At(place);
        World().Add<BulletTag>(bullet);
        World().Add(bullet, BulletComponent{.identify = id, .pierce = pierce, .power = 10});
        return bullet;
    }
    static Entity Fish(Vector3 place, int32_t id) {
        const Entity fish = At(place);
        World().Add<FishTag>(fish);
        World().Add(fish, UniqueIDComponent{id});
        return fish;
    }
};

}  // namespace

TEST_F(BulletsTest, AFishLosesThePowerOfEachBulletThatReachesIt) {
    std::vector<Entity> fish;
    for (const float x : {0.0f, 1.0f, 5.0f}) {
        fish.push_back(Fish({x, 0, 0}, 1));
        World().Add(fish.back(), CollisionComponent{1});
        World().Add(fish.back(), HealthComponent{.current = 100});
    }
    // Both bullets lie on the first fish, with the second in reach and the third, at 5, out of it.
    // The bullet with a pierce of 1 has one hit to give, the other three.
    for (const int32_t pierce : {1, 3}) World().Add(Bullet({0, 0, 0}, 1, pierce), CollisionComponent{1});
    const auto health = [&] {
        std::vector<int32_t> left;
        for (const Entity each : fish) left.push_back(World().Get<HealthComponent>(each).current);
        return left;
    };
    Frame();
    // The first fish is hit by both, 100 - 2 * 10 = 80, and the second by the one that still had
    // hits left.
    EXPECT_THAT(health(), testing::ElementsAre(80, 90, 100)) << "two in one frame count both";
    Frame();
    Frame();
    // The last of the three hits goes to the first fish again, so pierce counts hits and not
    // different fish. Four hits in all were given, 1 + 3, and the third frame adds none.
    EXPECT_THAT(health(), testing::ElementsAre(70, 90, 100)) << "spent ones do nothing";
}

TEST_F(BulletsTest, TouchesAreLeftForWhoeverReportsThem) {
    const Entity mail = World().Create(Engine::TypesOf<SynchronizationTag>());
    World().AddBuffer<HitIdentifyBufElement>(mail);
    const Entity bullet = Bullet({0, 0, 0}, 7, 1), fish = Fish({0.5f, 0, 0}, 20);
    StatefulUtils::CollisionSrc(World(), bullet, {CollisionMode::Sphere, 1, 1, {}, {}});
    StatefulUtils::CollisionDest(World(), fish, {CollisionMode::Sphere, 1, 1, {}, {}});
    for (int i = 0; i < 4; ++i) Frame();
    const auto hits = World().Buffer<HitIdentifyBufElement>(mail);
    ASSERT_EQ(hits.Size(), 1);
    // Packs both ids into one number: bullet 7 and fish 20 give 7 * 100 + 20 = 720.
    EXPECT_EQ(hits[0].srcID * 100 + hits[0].destID, 720);
    EXPECT_TRUE(World().Get<BulletComponent>(bullet).vanish);
}

TEST_F(BulletsTest, OneFromATemplateForgetsItsHitOnlyWhenItsEffectsShow) {
    for (const bool shows : {false, true}) {
        const auto object = Engine::SceneObject::Create("Bullet");
        const auto authoring = object->AddComponent<BulletAuthoring>();
        authoring->showEffect = shows;
        authoring->pierce = 4;
        const Entity bullet = Engine::Bake(World(), *object);
        EXPECT_EQ(World().Get<BulletComponent>(bullet).pierce, 4);
        // Set by hand as if the bullet had just hit something, so the frame shows whether the mark
        // is cleared.
        World().Get<BulletCollisionComponent>(bullet).collisionMode = 1;
        Frame();
        EXPECT_EQ(World().Get<BulletCollisionComponent>(bullet).collisionMode, shows ? 0 : 1);
    }
}

TEST_F(BulletsTest, ABlackHoleDrawsInWhatIsNearAndPushesAwayWhatIsFar) {
    // Returns the velocity along x after one frame, with the hole at the origin: negative is
    // towards it. The square of the maximum has to be given too, as nothing here derives it.
    const auto pulled = [](float x, float max) {
        const Entity entity = At({x, 0, 0});
        World().Add<BlackholeTag>(entity);
        World().Add(
            entity,
            BlackholeComponent{
                .attractionFactor = 10, .attractionRadius = 20, .attractionMax = max, .attractionMaxSqr = max * max});
        Frame();
        return World().Get<BlackholeComponent>(entity).velocity.x;
    };
    // The values fit 10 * (1 - distance / 20): 7.5 inwards at 5, and 5 outwards at 30, beyond the
    // radius. With a maximum of 3 the 7.5 is cut to 3, its direction kept.
    EXPECT_FLOAT_EQ(pulled(5, 100), -7.5f);
    EXPECT_FLOAT_EQ(pulled(30, 100), 5);
    EXPECT_FLOAT_EQ(pulled(5, 3), -3);
    EXPECT_FLOAT_EQ(pulled(1, 100), 0) << "it has arrived";
}
