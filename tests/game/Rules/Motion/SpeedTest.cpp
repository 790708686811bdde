/*
 * Checks how a unit's current speed is made from its base and from requests that speed it up, slow
 * it down or add a fixed amount. Requests enter a buffer, are taken over by the battle systems and
 * then count for good or until their time is up. Further tests cover the gradual rate of blocked
 * units, speeds drawn from a range for templates and their copies, and the handing of speeds to
 * the avoidance.
 */
#include "game/Rules/Motion/ElementSpeedManager.h"
#include "game/Rules/Motion/SpeedSetup.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::SceneObject;
using testing::FloatNear, testing::Pointwise;

namespace {

class SpeedTest : public Battle {
protected:
    SpeedTest() { SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle); }

    // Gives the unit the buffer that takes new requests together with those for the accepted ones,
    // sorted by kind.
    static Entity Unit(const SpeedComponent& speed) {
        const Entity unit =
            World().Create(Engine::TypesOf<SpeedAdjustBufElement, SpeedAccelBufElement, SpeedDecelBufElement,
                                           SpeedFixMoveBufElement, SpeedFixTurnBufElement>());
        World().Add(unit, speed);
        return unit;
    }
    static const SpeedComponent& Speed(Entity unit) { return World().Get<SpeedComponent>(unit); }
};

TEST_F(SpeedTest, ASpeedIsMadeOfWhatWasAskedForAndStillHolds) {
    using enum SpeedAdjustMode;
    using enum SpeedAdjustValid;
    // The speed is (base * (1 + speed-ups) + fix) * (1 - slow-down). In the second row, (3 * 1.5 +
    // 1) * 0.5 = 2.75; without the fix it is 2.25, and without the timed speed-up 3 * 1.2 * 0.5 =
    // 1.8. Each factor is held at zero by itself: with a fix of -5 and a slow-down of 1.5, (3 - 5)
    // * (1 - 1.5) would otherwise give a forward speed of 1.
    const struct {
        const char* Name;
        std::vector<SpeedAdjustBufElement> Requests;
        std::vector<float> Move, Turn;  // in frames of 0.1 s; the bases are 3 and 1
    } cases[] = {
        {"nothing", {}, {3}, {1}},
        {"all together",
         {{AccelRate, Permanent, 0.2f},
          {AccelRate, Time, 0.3f, 0.25f},
          {DecelRate, Time, 0.5f, 9},
          {DecelRate, Time, 0.4f, 9},
          {MoveFix, Time, 1, 0.15f}},
         {2.75f, 2.25f, 1.8f, 1.8f},
         {0.75f, 0.75f, 0.6f, 0.6f}},
        {"for good: speed-ups add up, the strongest slow-down and the last fix count",
         {{AccelRate, Permanent, 0.1f},
          {AccelRate, Permanent, 0.4f},
          {DecelRate, Permanent, 0.5f},
          {DecelRate, Permanent, 0.2f},
          {MoveFix, Permanent, 9},
          {MoveFix, Permanent, 0.5f},
          {TurnFix, Permanent, 2}},
         {2.5f, 2.5f},
         {1.75f, 1.75f}},
        {"a slow-down for good beats those for a time",
         {{DecelRate, Permanent, 0.7f}, {DecelRate, Time, 0.6f, 9}},
         {0.9f},
         {0.3f}},
        {"never backwards", {{DecelRate, Time, 1.5f, 0.15f}}, {0, 3}, {0, 1}},
        {"nor forwards when both pull back", {{DecelRate, Time, 1.5f, 9}, {MoveFix, Time, -5, 9}}, {0}, {0}},
        {"a fix against the movement", {{MoveFix, Time, -5, 0.15f}, {TurnFix, Time, 1, 0.15f}}, {0, 3}, {2, 1}},
        {"over before the first frame ends", {{AccelRate, Time, 1, 0.1f}}, {3}, {1}},
        {"no requests at all",
         {{AccelRate, Time, 1, 0}, {AccelRate, Permanent, -1}, {DecelRate, Time, -1, 9}, {DecelRate, Permanent, NAN}},
         {3},
         {1}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        const Entity unit = Unit({.baseMove = 3, .baseTurn = 1});
        for (const auto& request : one.Requests) ElementSpeedManager::AdjustSpeed(unit, request);
        // The times don't start to run in this frame: a fix for 0.15 s still counts in the next
        // one, where 0.05 s are left, and is over in the one after.
        Frame(0.1f);  // then they are there
        std::vector<float> move, turn;
        // One list sets the number of frames for both, so a case needs as many turn speeds as move
        // speeds.
        while (move.size() < one.Move.size()) {
            Frame(0.1f);
            move.push_back(Speed(unit).currentMove);
            turn.push_back(Speed(unit).currentTurn);
        }
        EXPECT_THAT(move, Pointwise(FloatNear(1e-5f), one.Move));
        EXPECT_THAT(turn, Pointwise(FloatNear(1e-5f), one.Turn));
        // Refused requests, such as negative or NaN rates, must leave the buffer too.
        EXPECT_TRUE(World().Buffer<SpeedAdjustBufElement>(unit).IsEmpty());
    }
}

TEST_F(SpeedTest, RequestsWaitInAPauseAndWithTheDead) {
    // The ghost starts at 7, a speed that its base of 3 and the request can't produce, so an
    // unwanted update would show.
    const Entity unit = Unit({.baseMove = 3}), ghost = Unit({.currentMove = 7, .baseMove = 3});
    World().Add<GhostTag>(ghost);
    for (const Entity one : {unit, ghost})
        World().Buffer<SpeedAdjustBufElement>(one).Add({SpeedAdjustMode::AccelRate, SpeedAdjustValid::Time, 1, 0.25f});
    Frame(0);
    EXPECT_EQ(Speed(unit).currentMove, 0);
    Frame(0.1f);
    Frame(0);
    EXPECT_EQ(Speed(unit).currentMove, 6);
    EXPECT_EQ(Speed(ghost).currentMove, 7);
    World().Remove<GhostTag>(ghost);
    // The ghost's request was kept and doubles the base as soon as the tag is gone.
    Frame(0.1f);
    EXPECT_EQ(Speed(ghost).currentMove, 6);
}

// The rate closes a share of the gap to its goal with each call. Blocked, the share is 10 * 0.05 =
// 0.5 of the way to 2: 1, 1.5, 1.75. Free again, it goes back by 1 * 0.05 of the way to 1, to
// 1.7125, which makes 3.425 at a speed of 2. A very long frame must stop at 1 and not shoot past
// it.
TEST_F(SpeedTest, WhoeverIsBlockedSpeedsUpBitByBit) {
    SpeedComponent speed{
        .currentMove = 2, .currentRate = 1, .obstacleRate = 2, .obstacleAccel = 10, .obstacleDecel = 1};
    EXPECT_FLOAT_EQ(speed.MoveSpeed(true, 0.05f), 3);
    EXPECT_FLOAT_EQ(speed.MoveSpeed(true, 0.05f), 3.5f);
    EXPECT_FLOAT_EQ(speed.MoveSpeed(false, 0.05f), 3.425f);
    EXPECT_FLOAT_EQ(speed.MoveSpeed(false, 100), 2) << "never below 1";
}

TEST_F(SpeedTest, SpeedsAreDrawnForATemplateOrForEachOfItsEntities) {
    const auto object = SceneObject::CreateParked("Fish");
    const auto ranges = object->AddComponent<SpeedAuthoring>();
    // The bounds may stand in either order, and equal bounds leave a single value.
    ranges->moveSpeedRange = {4, 2};
    ranges->turnSpeedRange = {5, 5};
    for (const auto mode : {SpeedConvertMode::Once, SpeedConvertMode::Twice}) {
        ranges->convertMode = mode;
        const Entity prototype = Engine::Bake(World(), *object, true);
        std::set<float> speeds;
        for (int i = 0; i < 20; ++i) {
            const Entity fish = Engine::Instantiate(World(), prototype);
            // A copy's own draw takes place in a frame, after which its range component is gone.
            Frame(0.02f);
            const SpeedComponent& speed = Speed(fish);
            EXPECT_EQ(speed.currentMove, Speed(prototype).currentMove) << "drawn with the template";
            EXPECT_TRUE(speed.baseMove >= 2 && speed.baseMove <= 4 && speed.baseTurn == 5) << speed.baseMove;
            EXPECT_FALSE(World().Has<SpeedRangeComponent>(fish));
            speeds.insert(speed.baseMove);
        }
        // Copies share one speed in the first mode and draw their own in the second. Asking for
        // more than 10 different values out of 20 leaves room for draws that coincide.
        EXPECT_EQ(speeds.size() > 10, mode == SpeedConvertMode::Twice);
    }
}

TEST_F(SpeedTest, TheAvoidanceLearnsHowFastItsAgentsGo) {
    OrcaFriendController::Initialize();
    // Entity and agent are two separate things that meet through the id and the influence, so both
    // must be given the same ones.
    const auto agent = [](int32_t id, float speed) {
        const Entity unit = Unit({.baseMove = speed});
        World().Add<OrcaAgentTag>(unit);
        World().Add(unit, OrcaAgentComponent{false, InfluenceMode::Friend});
        World().Add(unit, UniqueIDComponent{id});
        OrcaUtils::RegisterAgent({.influence = InfluenceMode::Friend, .uniqueID = id});
        return unit;
    };
    agent(1, 3);
    // A ghost's speed isn't passed on, so its agent must not end up with 4.
    World().Add<GhostTag>(agent(2, 4));
    Frame(0);
    Frame(0.02f);
    const auto speed = [](int32_t id) { return OrcaUtils::FindAgent(id, InfluenceMode::Friend)->maxSpeed; };
    EXPECT_EQ(speed(1), 3);
    EXPECT_NE(speed(2), 4);
    // Undoes the Initialize above, so that its agents don't stay for other tests.
    OrcaFriendController::Exit();
}

}  // namespace
