/*
 * Lets biting fish loose on prey and checks their hunt step by step. A biter first reports the
 * target it has found, then moves within reach, bites, and reports the hits. One kind goes after
 * its target by itself, the other waits until the target is assigned to it. Time is stepped by
 * hand, so every wait can be reckoned from speed, distance and reach.
 */
#include "engine/App/WorldView.h"
#include "engine/Core/Time.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Fish/Bites.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/MovementComponents.h"
#include "tests/game/Fishery/FisheryFixture.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;

namespace {

class BitesTest : public Fishery {
protected:
    BitesTest() {
        SystemGroups::Attach("SwarmGroup");
        const auto camera = Engine::SceneObject::Create("Camera")->AddComponent<Engine::CameraView>();
        camera->Object().SetPosition({0, 0, -100});
        camera->Size = 50;
        Kind(5, 10);
    }
    // What can be bitten.
    static Entity Prey(int32_t id, Vector3 place) {
        // The world matrix is written by hand from the transform, so both agree on the place
        // before the first frame has run.
        const Entity fish = Fish(id, 5, place);
        World().Add<BiteTargetTag>(fish);
        World().Add(fish, Engine::LocalToWorld{World().Get<LocalTransform>(fish).ToMatrix()});
        StatefulUtils::CollisionDest(World(), fish, {CollisionMode::Sphere, 1, 0.5f, {}, {}});
        return fish;
    }
    // Works for both kinds of bite. The tag that starts the hunt is left to the test, which adds
    // it once the prey exists.
    template <class Bite>
    static Entity Biter(int32_t id, const Bite& bite) {
        const Entity fish = Fish(id, 5);
        World().Remove<ClickTag>(fish);
        World().Add(fish, SpeedComponent{.currentMove = 10, .currentTurn = 10});
        World().Add(fish, BoidClassifyComponent{5});
        World().Add(fish, bite);
        return fish;
    }
    // What has been reported meanwhile.
    std::string Pass(float seconds) {
        // Steps of 0.02 seconds, so 3 seconds are 150 frames. The host is ticked last, after frame
        // and timers, so that it can take what both have sent in the same step.
        for (int i = 0; i < seconds * 50; ++i) {
            m_clock.Advance(0.02);
            Frame();
            TimerManager::Tick();
            Host->Tick();
        }
        std::string all;
        for (const std::string& report : Host->TakeReports()) all += report + "\n";
        return all;
    }
    static bool IsHit(Entity fish) { return World().Has<HitTag>(fish); }

    Engine::Time::Manual m_clock;
};

}  // namespace

TEST_F(BitesTest, AFishChasesOthersBitesThemAndLeaves) {
    ChaseBiteComponent bite;
    bite.selfVerifyID = 77;
    bite.playerTag = 0;
    bite.biteInterval = 0.5f;
    bite.biteRangeSqr = 4;
    bite.biteTurnSpeed = 5;
    bite.endRealTime = static_cast<float>(Engine::Time::Real()) + 6;
    const Entity biter = Biter(1, bite), prey = Prey(2, {0, 0, 20});
    World().Add<ChaseBiteTag>(biter);
    EXPECT_THAT(Pass(0.6f), testing::HasSubstr("\"TargetID\":2")) << "others hear whom it hunts";
    EXPECT_FALSE(IsHit(prey));
    EXPECT_THAT(Pass(3), testing::HasSubstr("\"VerifyID\":77,\"HitUniqueIDs\":[2]"));
    EXPECT_TRUE(IsHit(prey));
    // The reach is the root of 4, so the biter halts 2 short of its prey at 20.
    EXPECT_NEAR(World().Get<LocalTransform>(biter).Position.z, 18, 0.3f);
    // Now more than the 6 seconds of its life are over, counted from before the first pass.
    Pass(3);
    EXPECT_FALSE(World().Has<ChaseBiteTag>(biter));
}

TEST_F(BitesTest, ABigMouthWaitsForItsPreyAndSwallowsThoseAroundIt) {
    DevourBiteComponent bite;
    bite.selfVerifyID = 77;
    bite.biteInterval = bite.queryInterval = 0.5f;
    bite.biteRangeSqr = 4;
    bite.biteSendDelay = 0.2f;
    bite.biteLimit = 5;
    bite.biteRadius = 3;
    const Entity biter = Biter(1, bite);
    const Entity prey = Prey(2, {0, 0, 10}), near = Prey(3, {2, 0, 10}), far = Prey(4, {9, 0, 10});
    World().Add<DevourBiteTag>(biter);
    EXPECT_THAT(Pass(0.7f), testing::HasSubstr("\"TargetID\""));
    EXPECT_EQ(World().Get<LocalTransform>(biter).Position, Vector3()) << "it only proposes";

    // Stands for the answer to the proposal. The change to the entity has to be played back before
    // the next frames can act on it.
    ChaseBiteManager::SingleAssignDevourTarget(1, 2);
    EntityCommonManager::Playback();
    // The way of 8 units at speed 10 and the delay of 0.2 make about 1 second. Fish 3 is 2 away
    // from the prey and within the radius of 3, fish 4 is 9 away.
    EXPECT_THAT(Pass(1.5f), testing::HasSubstr("\"TargetIDs\":\"2,3\""));
    EXPECT_TRUE(IsHit(prey) && IsHit(near));
    EXPECT_FALSE(IsHit(far));
}
