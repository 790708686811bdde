/*
 * Units with a HateComponent draw enemies to themselves: within a radius and up to a limit they
 * become the target of those that are free to turn. The fixture lines up haters and enemies along
 * x, and a frame of the battle systems then writes both sides of the bond, the enemy's
 * TargetComponent and the hater's TargetBufElement buffer, which the tests compare. One test is
 * about who is taken, the other about who is let go, which depends on time and so needs Update
 * with seconds of its own.
 */
#include "game/World/Entities/Identity.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace Varnok;

namespace {

class HateTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    }

    static Entity At(float x, const Engine::ComponentTypes& types) {
        const Entity unit = World().Create(types);
        Put(unit, x);
        return unit;
    }
    static void Put(Entity unit, float x) {
        World().Add<Engine::LocalTransform>(unit);
        World().Get<Engine::LocalTransform>(unit).Position = {x, 0, x * 9};  // depth is no distance
        World().Add(unit, Engine::LocalToWorld{World().Get<Engine::LocalTransform>(unit).ToMatrix()});
    }
    static Entity Hater(float x, int32_t limit) {
        const Entity hater =
            At(x, Engine::TypesOf<BaseTag, HateTag, UniqueIDComponent, TargetComponent, TargetBufElement>());
        World().Add(hater, HateComponent{.limit = limit, .interval = 1, .radius = 2, .radiusSq = 4});
        return hater;
    }
    static Entity Enemy(float x, Entity target = {}) {
        const Entity enemy = At(x, Engine::TypesOf<BaseTag, HateTargetTag, UniqueIDComponent>());
        World().Add(enemy, TargetComponent{target});
        return enemy;
    }
    static Entity TargetOf(Entity enemy) { return Get<TargetComponent>(enemy).entity; }
};

TEST_F(HateTest, TakesWhoIsFreeAndNearUntilItHasEnough) {
    const Entity player = At(50, Engine::TypesOf<BaseTag>()), other = At(50, Engine::TypesOf<BaseTag>());
    Globle::SetPlayerEntity(player);
    // With a radius of 2, an enemy at 2.5 is out of reach and one at exactly 2 is not. The first
    // hater fills its limit of 2 with onTheEdge and chasing, so last is left to the second, and a
    // limit of 0 takes nobody. An enemy that is after the player can be drawn away, one that is
    // after another unit can't.
    const Entity first = Hater(0, 2), second = Hater(0, 9), none = Hater(0, 0);
    const Entity far = Enemy(2.5f), busy = Enemy(1, other), onTheEdge = Enemy(2), chasing = Enemy(-1, player);
    const Entity last = Enemy(0), stubborn = Enemy(0);
    World().Add<IgnoreHateTag>(stubborn);
    Frame();
    Frame();  // nobody is taken twice

    const std::pair<Entity, Entity> targets[] = {{far, {}},        {busy, other},  {onTheEdge, first},
                                                 {chasing, first}, {last, second}, {stubborn, {}}};
    for (size_t i = 0; i < std::size(targets); ++i) EXPECT_EQ(TargetOf(targets[i].first), targets[i].second) << i;
    EXPECT_EQ(World().Buffer<TargetBufElement>(first).Size(), 2);
    EXPECT_EQ(World().Buffer<TargetBufElement>(second).Size(), 1);
    EXPECT_EQ(World().Buffer<TargetBufElement>(none).Size(), 0);
}

TEST_F(HateTest, LetsGoOfWhoIsFarAwayOnceInAWhile) {
    const Entity hater = Hater(0, 9), other = At(50, Engine::TypesOf<BaseTag>());
    const Entity stays = Enemy(1), leaves = Enemy(1), turnsAway = Enemy(1), dies = Enemy(1);
    Frame();
    Put(leaves, 3);
    Put(turnsAway, 3);
    World().Set(turnsAway, TargetComponent{other});
    World().Destroy(dies);
    World().Get<HateComponent>(hater).time = 0;

    // Three frames of 0.3 make 0.9, less than the interval of 1, so nobody is released yet; the
    // fourth makes 1.2. Then leaves loses its target, turnsAway keeps the one it has chosen
    // meanwhile, the destroyed enemy drops out of the buffer, and time starts again at 0.
    for (int frame = 0; frame < 3; ++frame) EntityWorldManager::Update(0.3f, 0);
    EXPECT_EQ(TargetOf(leaves), hater);
    EntityWorldManager::Update(0.3f, 0);
    EXPECT_EQ(TargetOf(leaves), Entity());
    EXPECT_EQ(TargetOf(turnsAway), other);
    EXPECT_EQ(World().Buffer<TargetBufElement>(hater).Size(), 1);
    EXPECT_EQ(World().Buffer<TargetBufElement>(hater)[0].entity, stays);
    EXPECT_EQ(Get<HateComponent>(hater).time, 0);
}

}  // namespace
