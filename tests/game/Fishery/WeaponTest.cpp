/*
 * Tries out the weapons as a player meets them, from a press on the water to the dead fish, the
 * gold and the reports to the host. Most tests make a weapon and its targets, press, pass some
 * time and compare. The fixture writes down each paid shot with its time, and TakeShots hands over
 * that record and starts a new one, so tests call it before the span they want to judge. Other
 * tests build a single bullet or turret from XML and do the weapon's part by hand. Shots of other
 * seats come in as events and must leave neither payments nor reports.
 */
#include "engine/App/SpriteRenderer.h"
#include "game/Fishery/Weapons/TouchBullets.h"
#include "game/Fishery/Weapons/WeaponRocker.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Units/PlayerController.h"
#include "tests/game/Fishery/WeaponFixture.h"

using namespace Varnok;
using Engine::Entity, Engine::SceneObject, Engine::Vector3;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;
using WeaponState = PlayerPersonalData::WeaponState;

namespace {

class WeaponTest : public ArmedFishery {
protected:
    WeaponTest() {
        Kind(5, 1);
        EventDispatcher::AddEventListener(FisheryEvents::SelfUnitExpend, [this](int32_t unit) {
            m_shots +=
                Engine::Format("{0}{1}@{2:F1}", m_shots.empty() ? "" : " ", unit, Engine::Time::Game() - m_begin);
        });
    }

    // Which units were fired since the last call, and after how many seconds.
    std::string TakeShots() {
        m_begin = Engine::Time::Game();
        return std::exchange(m_shots, {});
    }

private:
    std::string m_shots;
    double m_begin = 0;
};

}  // namespace

TEST_F(WeaponTest, APlayerWhoPressesOnAFishShootsItAndIsPaid) {
    for (const int32_t id : {101, 102}) {
        SCOPED_TRACE(id);
        const auto weapon = Weapon(id);
        // The fish gets the weapon's number as its own id, so one number fits both fields in the
        // reports below.
        const Entity fish = Target(id, {5, 4, 0}), other = Target(7 + id, {-5, 4, 0});
        Pass(0.1);
        const int64_t gold = Gold(0);
        Press({5, 4, 0});
        Pass(2);
        Release();
        Pass(2);
        EXPECT_TRUE(World().Has<DieTag>(fish));
        EXPECT_FALSE(World().Has<DieTag>(other)) << "nobody aimed at it";
        // Not compared by size, as the shots cost gold and the fish pays some back.
        EXPECT_NE(Gold(0), gold);
        // The reports for the others stay in the fixture's list meanwhile and are fetched next.
        const std::string shots = Reports(NetProtocol::BulletExpend);
        EXPECT_THAT(shots, HasSubstr(Engine::Format("\"HitUniqueIDs\":[{0}]", id)));
        // The others see where the attack goes, and that it ends.
        const std::string seen = Reports(NetProtocol::InformOthers);
        EXPECT_THAT(seen, HasSubstr(Engine::Format("\"unitID\":{0},\"uniqueID\":{0},", id)));
        // The unit -100 marks the end of an attack; it follows when the finger has left.
        EXPECT_THAT(seen, HasSubstr("\"unitID\":-100"));
        weapon->Object().DestroyNow();
        FishManager::Clear();
        Pass(0.1);
    }
    EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(WeaponTest, AnAttackGoesThroughItsUnitsAtTheSpeedOfItsWeapon) {
    const struct {
        const char* Fields;
        std::vector<const char*> Units;
        float Speed, Pressed;
        const char* Shots;
    } cases[] = {
        {"", {"uniqueID='101' total='0.5'"}, 1, 1.2f, "101@0.0 101@0.5 101@1.0"},
        {"", {"uniqueID='101' total='0.5' delay='0.25'"}, 2, 0.6f, "101@0.1 101@0.4 101@0.6"},
        // Those without duration go together with the next one.
        {"",
         {"uniqueID='101'", "uniqueID='102'", "uniqueID='103' total='1'", "uniqueID='102' total='1'"},
         1,
         0.5f,
         "101@0.0 102@0.0 103@0.0 102@0.0"},
        {"", {"uniqueID='101' total='0.2' loop='true'", "uniqueID='102'"}, 1, 0.5f, "101@0.0 101@0.2 101@0.4"},
        // Once begun, it goes on to the last one.
        {"m_Unify='true'", {"uniqueID='101' total='0.5'", "uniqueID='102' total='0.5'"}, 1, 0.1f, "101@0.0 102@0.5"},
        {"", {"uniqueID='101' total='0.5'", "uniqueID='102' total='0.5'"}, 1, 0.1f, "101@0.0"},
        {"", {"uniqueID='77'"}, 1, 0.5f, ""},
    };
    for (const auto& [fields, units, speed, pressed, shots] : cases) {
        std::string all;
        for (const char* unit : units) all += Engine::Format("<Item {0}><bullet><Item/></bullet></Item>", unit);
        const auto weapon =
            Add(Engine::Format("<Object><WeaponController m_Parameters='.'/>"
                               "<WeaponParameters {0}><m_Units>{1}</m_Units></WeaponParameters></Object>",
                               fields, all));
        const auto controller = weapon->GetComponent<WeaponController>();
        controller->Signature(0, false, false);
        controller->ChangeShootSpeed(speed);
        Pass(0.1);
        // Discards what came before and sets the zero of the times to the moment of the press.
        TakeShots();
        Press({});
        Pass(pressed);
        Release();
        // Longer than what is left of any attack above, so shots that come after the release are
        // caught too.
        Pass(1);
        EXPECT_EQ(TakeShots(), shots) << all;
        weapon->DestroyNow();
    }
    EXPECT_THAT(Errors(), ElementsAre("WeaponParameters could not find the unit data: 77"));
}

TEST_F(WeaponTest, AWeaponThatShootsByItselfFollowsThePlayersChoice) {
    const auto weapon = Weapon(101);
    const Entity left = Target(1, {-5, 0, 0}), right = Target(2, {5, 0, 0});
    Pass(0.1);
    // The player picks the right fish before the weapon starts to shoot by itself, and the choice
    // has to outlast the release.
    Press({5, 0, 0});
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfAutoOn);
    Pass(0.1);
    Release();
    Pass(0.9);
    EXPECT_FALSE(World().Has<DieTag>(left));
    EXPECT_TRUE(World().Has<DieTag>(right));
    // With the chosen fish gone, the weapon has to find the remaining one on its own.
    World().Destroy(right);
    Pass(2.5);
    EXPECT_TRUE(World().Has<DieTag>(left)) << "nobody had to press for it";
    const Entity late = Target(3, {0, 0, 0});
    // Automatic shooting is still switched on, so it is the pause that spares this fish.
    EventDispatcher::TriggerEvent(Events::WeaponEvent::PauseOn);
    Pass(1);
    EXPECT_FALSE(World().Has<DieTag>(late));
}

TEST_F(WeaponTest, ATapShootsAtWhatItMeets) {
    const auto weapon = Weapon(101);
    // The second fish is on the other side, so the weapon still points away from it when the tap
    // comes.
    for (const float side : {-8.0f, 8.0f}) {
        const int32_t id = side < 0 ? 1 : 2;
        Target(id, {side, 0, 0});
        Pass(0.1);
        Press({side, 0, 0});
        // Four steps, far less than the weapon needs for a whole attack; the shot must
        // nevertheless go where the tap was.
        Pass(0.05);
        Release();
        Pass(1.5);
        EXPECT_THAT(Reports(NetProtocol::BulletExpend), HasSubstr(Engine::Format("\"HitUniqueIDs\":[{0}]", id)));
    }
}

// The cluster laser leaps over, and the flame goes past whom the player aims at.
TEST_F(WeaponTest, SomeWeaponsReachMoreThanTheirTarget) {
    const struct {
        int32_t Weapon;
        // The second fish stands 4 beside the aim for the laser, and 9 behind it on the same line
        // for the flame.
        Vector3 Aim, Other;
    } cases[] = {{105, {0, 2, 0}, {4, 2, 0}}, {106, {0, -6, 0}, {0, 3, 0}}};
    int32_t id = 0;
    for (const auto& [kind, aim, other] : cases) {
        const auto weapon = Weapon(kind);
        Target(++id, aim);
        const Entity further = Target(++id, other);
        Pass(0.1);
        Press(aim);
        bool isHit = false;
        // Looks after every few steps and stops at the first sight of the tag, since it need not
        // stay on the fish until the end.
        for (int moment = 0; moment < 50 && !isHit; ++moment) {
            Pass(0.05);
            isHit = World().Has<HitTag>(further);
        }
        EXPECT_TRUE(isHit) << kind;
        Release();
        weapon->Object().DestroyNow();
        FishManager::Clear();
        Pass(0.1);
    }
}

// It comes back like that after an artifact, and shoots at once.
TEST_F(WeaponTest, WhatATurretShootsWhileItGrowsGrowsNoFurther) {
    const auto weapon = Weapon(102);
    // The turret shoots at a tenth of its size, as it does while it grows.
    weapon->Object().SetLocalScale(Vector3(0.1f));
    Press({5, 4, 0});
    Pass(0.2);
    const auto bolts = SceneObject::FindComponents<WeaponBulletElement>();
    // Stops the test here if there is no bolt, as the next lines use the first one.
    ASSERT_EQ(bolts.size(), 1u);
    weapon->Object().SetLocalScale(Vector3(1));
    // The bolt must have its full size, neither a tenth of it nor ten times as much once the
    // turret has grown.
    EXPECT_NEAR(bolts[0]->Object().Scale().x, 1, 0.01f);
    Release();
}

TEST_F(WeaponTest, TheBladeFindsItsTargetAlone) {
    const auto weapon = Weapon(107);
    const Entity fish = Target(1, {5, 2, 0});
    // There is no press at all in this test, so the aim has to come from the blade's own search.
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfAutoOn);
    Pass(4);
    EXPECT_TRUE(World().Has<DieTag>(fish));
}

TEST_F(WeaponTest, WithoutAnAimTheBladeStrikesTheFirstFishAheadThatCanBeHit) {
    const auto weapon = Weapon(107);
    // Without an id this one cannot be hit. It is the nearest to the seat at y -10, so a search by
    // distance alone would choose it.
    World().Remove<UniqueIDComponent>(Target(1, {0, -5, 0}));  // only to be looked at
    const Entity first = Target(2, {0, 0, 0}), further = Target(3, {0, 5, 0});
    // Shooting by a button gives no point on the water, which is why the blade has to choose for
    // itself.
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfManualOn);
    Pass(1.2);
    EXPECT_TRUE(World().Has<DieTag>(first));
    EXPECT_FALSE(World().Has<DieTag>(further));
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfManualOff);
}

TEST_F(WeaponTest, TheBladesOfOthersDontCareForThePlayersFinger) {
    const auto weapon = Weapon(107, 101);
    Target(1, {-5, 4, 0});
    Pass(0.1);
    Press({5, 4, 0});
    // Another seat attacks fish 1 on the left while the player's finger is on the right.
    EventDispatcher::TriggerEvent(FisheryEvents::SyncAttackUnit, SeatTag(101), {{119, 1, {-5, 4, 0}}});
    Pass(0.2);
    // Ends the player's press while the other's blade is out. A blade that listened to this finger
    // would be gone below, or would stand at x 5.
    Release();
    Pass(0.4);
    const auto blades = SceneObject::FindComponents<WeaponLineation>();
    ASSERT_EQ(blades.size(), 1u) << "the finger has ended it";
    EXPECT_NEAR(blades[0]->Object().Position().x, -5, 0.1f);
}

TEST_F(WeaponTest, TheBladeComesWithEachPress) {
    const auto weapon = Weapon(107);
    const auto blade = [] { return !Engine::SceneObject::FindComponents<WeaponLineation>().empty(); };
    // Long presses are followed by short ones with just two steps between them, so a new blade has
    // to come even while the last is hardly over.
    for (const float seconds : {0.7f, 0.7f, 0.35f, 0.35f, 0.35f}) {
        Press({5, 2, 0});
        Pass(seconds);
        EXPECT_TRUE(blade()) << seconds;
        Release();
        Pass(0.03);
    }
    Pass(1);
    EXPECT_FALSE(blade());
}

TEST_F(WeaponTest, TheBladeGoesWithTheFingerThatAimsWhileAnotherHoldsTheButton) {
    const auto weapon = Weapon(107);
    const Entity fish = Target(1, {5, 4, 0});
    const auto blades = [] { return Engine::SceneObject::FindComponents<WeaponLineation>(); };
    Engine::Input& player = Engine::Application::Player();
    // The button is pressed without telling the water, as if the finger were on a control in the
    // corner.
    player.MovePointer({50, 50});
    player.Press(Engine::PointerButton::Left);
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfManualOn);
    PressWithSecond({5, 4, 0});
    Pass(0.9);
    // Exactly one blade: the button and the aiming finger belong to the same attack. It has to be
    // where the second finger is, not at the corner.
    ASSERT_EQ(blades().size(), 1u);
    EXPECT_NEAR(blades()[0]->Object().Position().x, 5, 0.1f);
    EXPECT_NEAR(blades()[0]->Object().Position().y, 4, 0.1f);

    TakeShots();
    // The button is still held, so the shots go on without an aim, and the blade must stay to be
    // seen.
    ReleaseSecond();
    Pass(0.4);
    EXPECT_NE(TakeShots(), "");
    EXPECT_EQ(blades().size(), 1u) << "a shot is paid that nobody sees";
    PressWithSecond({5, 4, 0});
    Pass(4);
    EXPECT_TRUE(World().Has<DieTag>(fish));
    ReleaseSecond();
    // The event ends the shooting here, although the left button of the pointer is still down.
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfManualOff);
    Pass(1);
    EXPECT_TRUE(blades().empty());
}

TEST_F(WeaponTest, WhoeverHasNoGoldHitsNothing) {
    const auto weapon = Weapon(101);
    const Entity fish = Target(1, {0, 2, 0});
    // Emptied after the weapon is made and before it shoots, so the very first shot cannot be
    // paid.
    GlobalPlayerData::GetSelf()->currentGold = 0;
    int lacks = 0;
    EventDispatcher::AddEventListener(FisheryEvents::LackUnitExpend, [&](int32_t) { ++lacks; });
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfAutoOn);
    Pass(2);
    // The missing gold has to be announced, so that the game can tell the player why nothing
    // happens.
    EXPECT_GT(lacks, 0);
    EXPECT_EQ(TakeShots(), "");
    // Nor does a game that reports its shots all the same.
    WeaponCacheManager::AddCache(101, 7);
    for (int i = 0; i < 50; ++i) WeaponManager::SendHit({101, 7, {1}});
    Pass(1.5);
    EXPECT_FALSE(World().Has<DieTag>(fish));
    EXPECT_EQ(Gold(0), 0);
}

TEST_F(WeaponTest, ShotsOfOthersAreRepeatedOneAfterTheOtherAndNotReported) {
    const auto weapon = Weapon(101, 101);
    const Entity fish = Target(1, {0, 12, 0});
    Pass(0.1);
    // Empties the record, so that whatever is in it at the end comes from the repeated shots.
    TakeShots();
    const AttackUnitElement shot{101, 1, {0, 12, 0}};
    // Two shots arrive in one message, followed by the end mark, and have to be played one by one.
    EventDispatcher::TriggerEvent(FisheryEvents::SyncAttackUnit, SeatTag(101), {shot, shot, {-100, 0, {}}});
    const auto bullets = [] { return SceneObject::FindComponents<WeaponBulletElement>().size(); };
    Pass(0.1);
    EXPECT_EQ(bullets(), 1);
    Pass(0.25);
    // The second has started within 0.35 seconds while the first is still flying.
    EXPECT_EQ(bullets(), 2);
    Pass(1.5);
    EXPECT_EQ(bullets(), 0);
    EXPECT_TRUE(World().Has<HitTag>(fish));
    // Repeated shots are for show: no bill, no word to others, no cost. The three texts are joined
    // so that one comparison covers them.
    EXPECT_EQ(Reports(NetProtocol::BulletExpend) + Reports(NetProtocol::InformOthers) + TakeShots(), "");

    // Lightning stays between two shots, and until nothing more has come for two seconds.
    const auto other = Weapon(102, 102);
    // No end mark is sent here. After 0.7 seconds the lightning must still be there, and the same
    // one be used again; after 2.1 the two seconds are over and it is gone.
    for (const double wait : {0.7, 0.7, 2.1}) {
        EventDispatcher::TriggerEvent(FisheryEvents::SyncAttackUnit, SeatTag(102), {{102, 0, {0, 5, 0}}});
        Pass(wait);
        EXPECT_EQ(bullets(), wait < 1 ? 1 : 0);
    }
}

TEST_F(WeaponTest, EachKindOfBulletHitsAFishAndReportsIt) {
    // The bullet starts at y -5 and flies upwards. Those that fly straight get the fish ahead, and
    // those that steer get one beside the path.
    const Vector3 ahead{0, 5, 0}, aside{4, 4, 0};
    const struct {
        const char* Kind;
        Vector3 Fish;
    } cases[] = {
        {"<WeaponBullet/>", ahead},
        {"<WeaponProjectile/>", ahead},
        {"<WeaponAcceleratedBullet m_Acceleration='50' m_MinVelocity='5'/>", ahead},
        {"<WeaponPopupBullet/>", ahead},
        {"<WeaponTrailing/>", ahead},
        {"<WeaponPopupFrisbee/>", ahead},
        {"<WeaponGuideBullet m_AlignSpeed='9'/>", aside},
        {"<WeaponMissile m_AlignSpeed='9' m_MissileType='Predictive'/>", aside},
        {"<WeaponHoverMissile m_HoverTime='0.2' m_AlignSpeed='9'/>", aside},
        {"<WeaponLaser/>", ahead},
        {"<WeaponBeam/>", ahead},
        {"<WeaponLightning/>", ahead},
        {"<WeaponBeamBall><m_Thunders><Item>Line</Item></m_Thunders></WeaponBeamBall>", ahead},
        {"<WeaponLineation/>", aside},  // where the player presses
    };
    int32_t id = 10;
    for (const auto& [kind, place] : cases) {
        SCOPED_TRACE(kind);
        const Entity fish = Target(++id, place);
        Pass(0.1);
        // Every kind is tried with the finger on the place aside, though just the last one needs
        // it; the others must reach their fish regardless.
        Press(aside);
        // The turn by -90 degrees about x makes the object's forward direction point up the
        // screen. The child named Line serves the beam ball, which refers to it by name.
        const auto object = Add(Engine::Format(
            "<Object active='false' position='0,-5,0' angles='-90,0,0'>{0}<CommonCollisionStorer/>"
            "<BulletCollisionAssistor m_Owner='.'/><Object name='Line'><EntityLineTracker/></Object></Object>",
            kind));
        object->SetActive(true);
        const auto bullet = object->GetComponent<WeaponBulletElement>();
        // From here on the test does what a weapon does for a new bullet: owner, target and speed
        // are set first, and OnBorrow starts it.
        bullet->Signature(0, 101, id, false);
        bullet->m_Target = {false, id, fish, place};
        // At 20 a second the 10 to the fish ahead take half a second, well within the one that
        // follows.
        bullet->InitVelocity(20);
        bullet->Refresh();
        bullet->OnBorrow();
        Pass(1);
        // Some bullets have vanished with their hit already, and then there is nothing left to
        // end.
        if (object) bullet->ForceRevert();
        Release();
        // Sends the collected hits now instead of at the next regular time; the steps after it let
        // the host take them.
        WeaponCacheManager::ImmediateSendCaches();
        Pass(0.1);
        EXPECT_THAT(Reports(NetProtocol::BulletExpend), HasSubstr("\"HitUniqueIDs\":[" + std::to_string(id) + "]"));
        EXPECT_TRUE(World().Has<DieTag>(fish));
        FishManager::Clear();
    }
}

TEST_F(WeaponTest, ABulletThatPiercesHitsOneFishAfterTheOther) {
    // Five fish in a row at y 6 to 30. At 60 a second the bullet would pass them all in half a
    // second, so it is the limit of its unit and not the time that stops it after three.
    for (int32_t id = 1; id <= 5; ++id) Target(id, {0, id * 6, 0});
    Pass(0.1);
    const auto object =
        Add("<Object angles='-90,0,0'><WeaponProjectile/><CommonCollisionStorer/><BulletCollisionAssistor "
            "m_Owner='.'/></Object>");
    const auto bullet = object->GetComponent<WeaponBulletElement>();
    bullet->Signature(0, 103, 9, false);
    bullet->InitVelocity(60);
    bullet->Refresh();
    bullet->OnBorrow();
    Pass(1.5);
    EXPECT_THAT(Reports(NetProtocol::BulletExpend), HasSubstr("\"HitUniqueIDs\":[1,2,3]"));
    EXPECT_FALSE(object) << "the third was the last";
}

TEST_F(WeaponTest, ATurretTurnsToItsTargetWithinItsLimits) {
    // The limits are named after the axis of the turn: m_VerticalLimit, 45 here, bounds turning
    // sideways, and m_HorizontalLimit, 30 here, bounds tilting up and down, as the expected angles
    // show.
    const auto turret =
        Add("<Object><WeaponTurret m_VerticalMount='Base/Barrel' m_HorizontalMount='Base' m_VerticalLimit='-45,45' "
            "m_HorizontalLimit='-30,30'/><Object name='Base'><Object name='Barrel'/></Object></Object>");
    const auto barrel = turret->Find("Base/Barrel");
    const struct {
        Vector3 Target;
        float Up, Sideways;  // in degrees
    } cases[] = {{{0, 0, 9}, 0, 0},  {{0, 9, 9}, 30, 0},      {{9, 0, 9}, 0, 45},
                 {{9, 0, 1}, 0, 45}, {{-1, 0, 9}, 0, -6.34f}, {{0, -1, 9}, -6.34f, 0}};
    for (const auto& [target, up, sideways] : cases) {
        turret->GetComponent<WeaponTurret>()->SetMomentTarget(target);
        turret->GetComponent<WeaponTurret>()->SetMomentTarget(target);  // the barrel comes first, so it lags behind
        const Vector3 way = barrel->Forward();
        // The forward direction has length 1, so its y is the sine of the tilt.
        EXPECT_NEAR(std::asin(way.y) * Engine::RadiansToDegrees, up, 0.1f) << Engine::ToText(target);
        EXPECT_NEAR(std::atan2(way.x, way.z) * Engine::RadiansToDegrees, sideways, 0.1f) << Engine::ToText(target);
    }
}

TEST_F(WeaponTest, AControllerShootsInTheWayThatItHasChosen) {
    const Entity fish = Target(1, {0, 4, 0});
    const auto shooter =
        Add("<Object><PlayerController><m_Parameters><Item>Idle</Item><Item>Gun</Item></m_Parameters>"
            "<m_Sockets><Item>Muzzle</Item></m_Sockets></PlayerController><Object name='Muzzle'/>"
            "<Object name='Idle'><ShootParameters/></Object><Object name='Gun'><ShootParameters><m_Units>"
            "<Item uniqueID='101' delay='0.2' total='0.5'><bullet><Item bulletID='101' "
            "initialVelocity='20'/></bullet></Item>"
            "</m_Units></ShootParameters></Object></Object>");
    // The first set of parameters has no units, so half a second passes without a shot.
    Pass(0.5);
    EXPECT_FALSE(World().Has<HitTag>(fish));
    shooter->GetComponent<PlayerController>()->ChangeParameter(1);
    // No press is needed. The shot comes after its delay of 0.2 and has 0.3 seconds left at 20 a
    // second, enough for 6 where 4 are needed.
    Pass(0.5);
    EXPECT_TRUE(World().Has<HitTag>(fish));
    EXPECT_EQ(Reports(NetProtocol::BulletExpend), "") << "it shoots for nobody";
}

TEST_F(WeaponTest, WhatBurnsAndWhatGrowsGoesOut) {
    const std::string fire = "<Object><WeaponFlamethrower m_DelayTime='500' m_Light='.'/><SpriteRenderer/></Object>";
    const auto flame = Add(fire), foreign = Add(fire),
               wave = Add(
                   "<Object><WeaponPulsewave m_FadeOutSpeed='9' m_ScaleSpeed='9' m_ScaleSize='3,3,3'/><SpriteRenderer/>"
                   "</Object>");
    for (const auto& object : {flame, foreign, wave}) object->GetComponent<WeaponBulletElement>()->OnBorrow();
    // Just this flame is signed for the player's seat; the foreign one stays without an owner,
    // which is what the last check relies on.
    flame->GetComponent<WeaponBulletElement>()->Signature(0, 119, 1, false);
    Press({});
    Pass(0.2);
    EXPECT_GT(flame->GetComponent<Engine::SpriteRenderer>()->Colour.a, 0.4f);
    Pass(1);
    // The wave fades out completely while it grows towards 3; it has no need of a press.
    EXPECT_EQ(wave->GetComponent<Engine::SpriteRenderer>()->Colour.a, 0);
    EXPECT_GT(wave->LocalScale().x, 2.5f);
    EXPECT_TRUE(flame);
    Release();
    // 0.3 seconds after the release the flame is still going out, and the new press has to bring
    // it back to full strength. The 0.6 seconds after the last release are enough to end it.
    Pass(0.3);
    Press({});  // before it has gone out
    Pass(0.6);
    EXPECT_TRUE(flame);
    EXPECT_GT(flame->GetComponent<Engine::SpriteRenderer>()->Colour.a, 0.4f);
    Release();
    Pass(0.6);
    EXPECT_FALSE(flame);
    EXPECT_TRUE(foreign) << "the player's finger is not its shooter's";
}

TEST_F(WeaponTest, TheStickAimsAndMeanwhilePressesShootNothing) {
    const auto weapon = Weapon(101);
    Target(1, {6, 0, 0});
    Pass(0.1);
    std::vector<bool> fish;
    EventDispatcher::AddEventListener(FisheryEvents::RefreshWeaponSight,
                                      [&](const SightRefreshData& sight) { fish.push_back(sight.isFish); });
    const auto aim = [](Vector3 place) {
        WeaponRockerManager::UpdateScreenPosition(Engine::CameraView::Main()->Current().WorldToScreen(place));
    };
    WeaponRockerManager::On();
    aim({-6, 0, 0});
    aim({6, 0, 0});
    // One entry for each movement of the stick: nothing at the left, the fish at the right.
    EXPECT_THAT(fish, ElementsAre(false, true));
    const Vector3 way = weapon->FindSocket(0)->Forward();
    // The seat is at y -10 and the aim at {6, 0}, so the direction goes 6 aside for 10 up, which
    // is 0.6.
    EXPECT_NEAR(way.x / way.y, 0.6f, 0.02f);
    Press({});
    Pass(1);
    EXPECT_EQ(TakeShots(), "");
    WeaponRockerManager::Off();
    Pass(0.1);
    // The finger was down all the time, so its press takes effect as soon as the stick is let go.
    EXPECT_NE(TakeShots(), "");
    WeaponRockerManager::On();
    // Lifted while the stick is in use. The weapon has to notice it nevertheless, or it would go
    // on shooting afterwards.
    Release();
    Pass(1);
    WeaponRockerManager::Off();
    TakeShots();
    Pass(1);
    EXPECT_EQ(TakeShots(), "") << "the finger has left while the stick was held";
}

TEST_F(WeaponTest, WhatAButtonShootsGoesWhereTheWeaponPointsAlready) {
    const auto weapon = Weapon(101);
    Press({5, 4, 0});
    Pass(0.5);
    Release();
    // Time for the attack to end, so that the direction read below is at rest.
    Pass(2);
    TakeShots();
    const Vector3 aim = weapon->FindSocket(0)->Forward();
    Engine::Input& player = Engine::Application::Player();
    player.MovePointer({50, 50});
    player.Press(Engine::PointerButton::Left);  // but not on the water
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfManualOn);
    Pass(1);
    EXPECT_NE(TakeShots(), "");
    // Compared exactly, since the weapon must not turn at all: neither the corner nor a fish may
    // become its aim.
    EXPECT_EQ(weapon->FindSocket(0)->Forward(), aim);

    // Meanwhile another finger aims. The shots go on when it leaves.
    PressWithSecond({9, 4, 0});
    Pass(1);
    EXPECT_GT(weapon->FindSocket(0)->Forward().x, aim.x);
    ReleaseSecond();
    Pass(1);
    // Drops the shots around the moment when the finger left; those of the next second show that
    // the button still works.
    TakeShots();
    Pass(1);
    EXPECT_NE(TakeShots(), "");
    // The shooting has to stop by this event, as the pointer's button is never released. The
    // second after it lets a begun attack finish before the record is emptied.
    EventDispatcher::TriggerEvent(Events::WeaponEvent::SelfManualOff);
    Pass(1);
    TakeShots();
    Pass(1);
    EXPECT_EQ(TakeShots(), "");
}

TEST_F(WeaponTest, WeaponsRestDuringAFightAndWhenTheirSeatIsTold) {
    // Two weapons for the player's seat, one of them a clone, and one for another seat.
    const auto mine = Weapon(101), clone = Weapon(101, 0, true), other = Weapon(101, 101);
    for (const char* seat : {"Bottom", "Left", "Right"})
        Add(Engine::Format("<Object><WeaponUIListener m_Direction='{0}'/></Object>", seat));
    Pass(0.1);
    const auto on = [&] { return std::tuple(mine->IsOn(), clone->IsOn(), other->IsOn()); };
    EventDispatcher::TriggerEvent(Events::FightEvent::FightBegin);
    EXPECT_EQ(on(), std::tuple(false, false, false));
    EventDispatcher::TriggerEvent(Events::FightEvent::FightEnd);
    // The end of the fight has to wake the weapons of every seat, as its beginning had put them to
    // rest.
    EXPECT_EQ(on(), std::tuple(true, true, true));
    EventDispatcher::TriggerEvent(FisheryEvents::WeaponOff, SeatTag(100));  // the player's real number
    // The player's weapons were made with the tag 0 but have to answer to 100 as well, the clone
    // included. The other seat is not concerned.
    EXPECT_EQ(on(), std::tuple(false, false, true));
}
