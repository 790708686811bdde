/*
 * Triggers special behaviours and checks whom they strike and what is reported. A trigger goes
 * through the dispatcher to the behaviours or, for an artifact, to a manager that holds one at a
 * time. Time is then passed in steps chosen around the delays, and the reports are read by
 * protocol. Only strikes of the player himself are reported, so hits of others are seen by the tag
 * on the fish alone.
 */
#include "game/Fishery/Behaviours/ArtifactUI.h"
#include "game/Fishery/Swarms/Swarms.h"
#include "game/World/Entities/FishMarkers.h"
#include "tests/game/Fishery/WeaponFixture.h"

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace {

constexpr int32_t Storm = 31;  // a blast, in the table of special behaviours

// Records in Told when the player's weapon is switched off and on, which is how an artifact shows
// that it has taken over.
class SpecialBehaviorTest : public ArmedFishery {
protected:
    SpecialBehaviorTest() {
        Kind(5, 1);
        SpecialBehaviorSet::Initialize();
        ArtifactManager::Initialize();
        for (const auto event : {Events::WeaponEvent::SelfWeaponOff, Events::WeaponEvent::SelfWeaponOn})
            EventDispatcher::AddEventListener(event, [this, event] { Told.emplace_back(event); });
    }
    ~SpecialBehaviorTest() override {
        ArtifactManager::Exit();
        SpecialBehaviorSet::Exit();
    }
    static void Trigger(int32_t behaviorID, SeatTag tag, Vector3 place = {}) {
        // The ID 77 given here comes back as VerifyID in the hit reports, which ties a report to
        // its trigger.
        EventDispatcher::TriggerEvent(
            FisheryEvents::TriggerSpecial, behaviorID,
            SpecialParameter{.tag = tag, .uniqueID = 77, .serverTime = 1000, .targetData = {0, place}});
    }
    // Carries both target tags, so the same fish can be found by a blast as well as by a counter
    // strike.
    static Entity Special(int32_t uniqueID, Vector3 place) {
        const Entity fish = Target(uniqueID, place);
        World().Add(fish, SpecialTargetTag{});
        World().Add(fish, CounterTargetTag{});
        return fish;
    }
    std::vector<std::string> Told;
};

}  // namespace

TEST_F(SpecialBehaviorTest, ABombStrikesThoseAroundItWhenItsTimeHasCome) {
    const Entity near = Special(1, {1, 0, 0}), far = Special(2, {9, 0, 0});
    Pass(0.1);
    Trigger(Storm, 101);
    Pass(0.5);
    EXPECT_TRUE(World().Has<HitTag>(near));
    EXPECT_EQ(Reports(NetProtocol::SpecialMultiHit), "") << "it is another's";
    // The same blast, now by the player himself. The fish at distance 1 is reported and the one at
    // 9 is out of reach.
    Trigger(Storm, 0);
    Pass(0.5);
    EXPECT_FALSE(World().Has<HitTag>(far));
    EXPECT_EQ(Reports(NetProtocol::SpecialMultiHit),
              R"({"BehaviorID":31,"VerifyID":77,"HitUniqueIDs":[1],"ID":10005})");
}

TEST_F(SpecialBehaviorTest, AnArtifactStrikesTheFishThatThePlayerChooses) {
    // Coming, choosing and going take 1, 3 and 0.5 seconds, 4.5 in all. The waits below are chosen
    // by these numbers.
    Add(R"(<ArtifactDataManager name="Kinds"><m_Artifacts>
      <Item type="StormHammer" behaviorID="31" comeTime="1" chooseTime="3" goTime="0.5" uiPrefab="Fishery/Artifacts/StormHammer"/>
    </m_Artifacts></ArtifactDataManager>)");
    const auto hammer = static_cast<int32_t>(ArtifactType::StormHammer);
    Special(1, {0, 0, 0});
    Special(2, {9, 0, 0});
    Trigger(hammer, 0);
    EXPECT_FALSE(ArtifactManager::IsHeld()) << "there is no place for it";
    EXPECT_THAT(Told, IsEmpty());

    Add(R"(<ArtifactUINode name="Seat" position="0,-8,0"/>)");
    const struct {
        bool Taps;
        const char* Hits;
    } cases[] = {{true, "[2]"}, {false, "[1]"}};  // otherwise it takes what is in the middle
    for (const auto& [taps, hits] : cases) {
        Trigger(hammer, 0);
        // Past the 1 second of coming and well within the 3 of choosing, so the press counts as a
        // choice.
        Pass(1.2);
        if (taps) Press({9, 0, 0});
        Pass(0.1);
        Release();
        // Together with the waits before it this makes 5.8 seconds, more than the 4.5 of a whole
        // round, so the artifact has been let go.
        Pass(4.5);
        EXPECT_FALSE(ArtifactManager::IsHeld());
        EXPECT_THAT(Reports(NetProtocol::SpecialMultiHit), HasSubstr(hits));
    }
    EXPECT_THAT(Told, ElementsAre("WeaponEvent.SelfWeaponOff", "WeaponEvent.SelfWeaponOn", "WeaponEvent.SelfWeaponOff",
                                  "WeaponEvent.SelfWeaponOn"));

    // The second trigger comes while the first is held and must wait for its turn instead of being
    // lost.
    for (int twice = 0; twice < 2; ++twice) Trigger(hammer, 0);
    for (const int32_t fish : {3, 4}) {  // one after the other
        Special(fish, {0, 0, 0});
        // Just longer than one round of 4.5 seconds, so each pass ends after one strike. The
        // brackets in the expected text demand that this fish is the only one hit.
        Pass(4.7);
        EXPECT_THAT(Reports(NetProtocol::SpecialMultiHit), HasSubstr("[" + std::to_string(fish) + "]"));
    }
}

TEST_F(SpecialBehaviorTest, AChargedFishStrikesItsNeighbours) {
    Add(R"(<Object name="Eel"><IdentifyStorer m_Tag="0" m_UniqueID="50"/>
      <ScatterElectric m_Storer="." m_ColliderRadius="3" m_SendHitDelay="300"/></Object>)");
    // The eel strikes within a radius of 3, so fish 1 is inside and fish 2 outside.
    Special(1, {1, 0, 0});
    Special(2, {9, 0, 0});
    Pass(0.1);
    // Nobody here has the number 51, so this blast must do nothing. Only the next one, with 9 as
    // its VerifyID, may show up in the reports.
    EventDispatcher::TriggerEvent(Events::EnergyEvent::Blast, 51, 8);
    EventDispatcher::TriggerEvent(Events::EnergyEvent::Blast, 50, 9);
    Pass(0.1);
    EXPECT_EQ(Reports(NetProtocol::CounterBehaviorEffect),
              R"({"BehaviorID":100,"SelfUniqueID":50,"HitUniqueIDs":"1","ID":11007})");
    // The effect is reported at once but the hits only after the delay of 300 milliseconds. They
    // are not there after 0.1 seconds and have come after 0.5.
    EXPECT_EQ(Reports(NetProtocol::SpecialMultiHit), "");
    Pass(0.4);
    EXPECT_EQ(Reports(NetProtocol::SpecialMultiHit),
              R"({"BehaviorID":100,"VerifyID":9,"HitUniqueIDs":[1],"ID":10005})");
}

TEST_F(SpecialBehaviorTest, ASwarmFliesToItsTargetAndBites) {
    SystemGroups::Attach("SwarmGroup");
    // Only a pattern for the swarm: it is stored under number 6, and the classifyID below asks for
    // it.
    const Entity biter = World().Create(Engine::TypesOf<Engine::Prototype, Engine::LocalTransform>());
    World().Add(biter, SpeedComponent{.currentMove = 10, .currentTurn = 10});
    World().Add(biter, SwarmBattleComponent{.attackInterval = 0.5f, .attackRangeSqr = 4, .attackTurnSpeed = 10});
    EntityConvertCacheManager::AddEntity(6, biter);
    World().Add<SwarmBattleTargetTag>(Special(1, {0, 0, 0}));
    // The members are numbered on from the first ID: 500 to 502, then 503 and 504. Each bite
    // carries the number of its biter, although both groups were given the verifyID 500.
    for (const auto& [id, count] : {std::pair(500, 3), {503, 2}})  // the prototype serves again
        FishManager::CreateEffectBoid({.tag = 0,
                                       .classifyID = 6,
                                       .uniqueID = id,
                                       .verifyID = 500,
                                       .count = count,
                                       .radius = 1,
                                       .liveTime = 8,
                                       .initialPos = {0, 20, 0}});
    // From 20 units away to a reach of 2, at speed 10, the flight takes about 1.8 seconds, so no
    // bite can have come yet.
    Pass(1.5);
    EXPECT_EQ(Reports(NetProtocol::CommonHit), "") << "they are on their way";
    Pass(3);
    const std::string bites = Reports(NetProtocol::CommonHit);
    for (const char* id : {"500", "502", "503", "504"})
        EXPECT_THAT(bites, HasSubstr(std::string(R"("ClassifyID":6,"VerifyID":)") + id));
    EXPECT_THAT(Errors(), IsEmpty());
}
