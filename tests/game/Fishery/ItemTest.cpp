/*
 * Checks what items do in the water, who may use them, and what the things they send out hit.
 * Items come into play by ItemManager, by a UsageItem event, or as objects built from markup that
 * a test sets up and starts with OnBorrow. Time then goes by with Pass, and the test reads the
 * tags of the fish and the reports of one protocol. A hit has to be reported before the host can
 * let a fish die.
 */
#include "game/Basics/Net/RequestNotices.h"
#include "game/Fishery/Items/ItemElement.h"
#include "game/Fishery/Items/ItemTinyElement.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "tests/game/Fishery/WeaponFixture.h"

using namespace Varnok;
using Engine::Entity, Engine::Vector3;
using testing::HasSubstr, testing::IsEmpty;

namespace {

class FisheryItemTest : public ArmedFishery {
protected:
    // Worth so little that a judged hit kills it.
    FisheryItemTest() { Kind(5, 1); }
    // The server time in it is the moment at which the item ends, not the one at which it begins.
    // Tag 0 is the player.
    static ItemParameter UseFor(float seconds, SeatTag tag = 0) {
        return {.tag = tag,
                .verifyID = 9,
                .serverTime = SynchronizationTimeManager::GetServerTime() + seconds,
                .targetPos = {}};
    }
};

}  // namespace

TEST_F(FisheryItemTest, TheWhirlpoolFollowsTheFingerAndHitsTheFishInIt) {
    const Entity near = Target(1, {1, 0, 0}), far = Target(2, {12, 0, 0});
    Pass(0.1);
    // One chip pays for one use, so the second call below must not bring a second whirlpool.
    GlobalPlayerData::GetSelf()->currentItem.AddItemChip(201, 1);
    ItemManager::SendItemBehavior(201, 9, -1, {});   // lasts 4 seconds
    ItemManager::SendItemBehavior(201, 10, -1, {});  // one too many
    Pass(1);
    EXPECT_EQ(Engine::SceneObject::FindComponents<ItemElement>().size(), 1);
    EXPECT_TRUE(World().Has<DieTag>(near));
    EXPECT_FALSE(World().Has<DieTag>(far));
    // Moves the whirlpool from the near fish, at 1, to the far one, at 12, which it hasn't reached
    // so far.
    Press({12, 0, 0});
    Pass(1);
    Release();
    EXPECT_TRUE(World().Has<DieTag>(far));
    EXPECT_THAT(Reports(NetProtocol::ItemHit),
                HasSubstr(R"({"ItemID":201,"VerifyID":9,"HitUniqueIDs":[1],"ID":9201})"));
    EXPECT_TRUE(Engine::SceneObject::FindComponent<ItemElement>());
    // With the 2 seconds before, 4.2 have gone by, and the whirlpool lasts 4.
    Pass(2.2);
    EXPECT_FALSE(Engine::SceneObject::FindComponent<ItemElement>()) << "its time is over";

    const Entity late = Target(3, {12, 1, 0});
    // Used by player 101: the fish is marked as hit here too, but the report is left to that
    // player.
    EventDispatcher::TriggerEvent(FisheryEvents::UsageItem, 201, UseFor(1, 101));
    Pass(1);
    EXPECT_TRUE(World().Has<HitTag>(late)) << "everybody sees it";
    EXPECT_EQ(Reports(NetProtocol::ItemHit), "") << "but it is another's";
    EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(FisheryItemTest, HasteMakesTheWeaponOfItsUserFasterForAWhile) {
    // The same weapon twice, once for the player and once for player 101, who mustn't profit from
    // the player's haste.
    const auto mine = Weapon(101), other = Weapon(101, 101);
    EventDispatcher::TriggerEvent(FisheryEvents::UsageItem, 202, UseFor(2));
    Pass(0.5);
    EXPECT_EQ(mine->ShootSpeed(), 2);
    EXPECT_EQ(other->ShootSpeed(), 1);
    EXPECT_EQ(Weapon(101)->ShootSpeed(), 2) << "also one that comes now";
    // 2.5 seconds after its use, the haste of 2 seconds has worn off.
    Pass(2);
    EXPECT_EQ(mine->ShootSpeed(), 1);
}

TEST_F(FisheryItemTest, AnItemCanBeUsedOnlyWhenItHelpsAndIsPaidFor) {
    const auto self = GlobalPlayerData::GetSelf();
    std::string prompt;
    // Catches the text of prompts. The function put in here refers to a local variable, so the old
    // one has to be back before the test ends.
    const auto tips = std::exchange(RequestNotices::ShowText, [&](std::string_view text, float) { prompt = text; });
    // Neighbouring rows lie on both sides of a limit: 9 chips are too few for a weapon item at
    // multiple 10, and 10 are enough. A health of 100 of 100 is full, and 99 isn't. At multiple
    // 100, 1000 gold is too little, and 1001 will do. The repair with no chips and full health
    // asks for chips, so that check comes first. An empty prompt means that the item can't be used
    // and no text tells why.
    const struct {
        ItemBehaviorMode Mode;
        ItemType Type;
        int32_t Chips, Multiple, Gold, HP;
        const char* Prompt;  // none: it can be used
    } cases[] = {
        {ItemBehaviorMode::AttackStatic, ItemType::State, 1, 10, 0, 0, nullptr},
        {ItemBehaviorMode::AttackStatic, ItemType::Weapon, 9, 10, 0, 0, "道具碎片不足"},
        {ItemBehaviorMode::AttackDynamic, ItemType::Weapon, 10, 10, 0, 0, nullptr},
        {ItemBehaviorMode::AttackDynamic, ItemType::Weapon, 10, 0, 0, 0, "道具碎片不足"},
        {ItemBehaviorMode::WeaponRepair, ItemType::State, 1, 1, 0, 100, "血量已满"},
        {ItemBehaviorMode::WeaponRepair, ItemType::State, 0, 1, 0, 100, "道具碎片不足"},
        {ItemBehaviorMode::WeaponRepair, ItemType::State, 1, 1, 0, 99, nullptr},
        {ItemBehaviorMode::LockingFish, ItemType::State, 1, 100, 1000, 0, "金币不足"},
        {ItemBehaviorMode::LockingFish, ItemType::State, 1, 100, 1001, 0, nullptr},
        {ItemBehaviorMode::SummonFish, ItemType::State, 1, 1, 0, 0, ""},
        {ItemBehaviorMode::None, ItemType::State, 1, 1, 0, 0, ""},
    };
    for (const auto& [mode, type, chips, multiple, gold, hp, expected] : cases) {
        ItemBehaviorParameter item;
        item.itemID = 7;
        item.itemType = type;
        // The rows count on this replacing the number of chips: after rows with 10, the one with 0
        // expects to have too few.
        self->currentItem.AddItemChip(7, chips);
        self->currentMultiple = multiple;
        self->currentGold = gold;
        self->currentHP = hp;
        self->limitHP = 100;
        // Otherwise the text of an earlier row could pass for the prompt of this one.
        prompt.clear();
        const ItemBehavior& behavior = ItemBehaviors::Of(mode);
        const bool can = behavior.Condition(item);
        if (!can) behavior.Prompt(item);
        EXPECT_EQ(can ? "can" : prompt, expected ? expected : "can") << Engine::ToText(mode) << " " << chips;
    }
    RequestNotices::ShowText = tips;
}

TEST_F(FisheryItemTest, WhatItemsSendOutHitsOnceAndIsGone) {
    // Each fish lies where its projectile goes: above for Up, to the left for Left, and 5 away for
    // the missile and the curve.
    const struct {
        const char* Kind;
        Vector3 Fish;
    } cases[] = {
        {"<ItemTinyBomb m_Direction='Up'/>", {0, 3, 0}},
        {"<ItemTinyProjectile m_Direction='Left'/>", {-3, 0, 0}},
        {"<ItemTinyStillProjectile/>", {0.5f, 0, 0}},
        {"<ItemTinyMissile m_AlignSpeed='9'/>", {3, 4, 0}},
        {"<ItemTinyCurveProjectile m_EndOffset='0' m_DistanceRange='0,0' m_Distance='6' m_Curvature='0,0'/>",
         {0, 5, 0}},
    };
    int32_t id = 30;
    for (const auto& [kind, place] : cases) {
        SCOPED_TRACE(kind);
        const Entity fish = Target(++id, place);
        // Lets the fish settle in the world before anything looks for it.
        Pass(0.1);
        const auto object =
            Add(Engine::Format("<Object active='false'>{0}<CommonCollisionStorer m_Mode='Sphere'/>"
                               "<ItemTinyCollisionAssistor m_Owner='.' m_Period='0'/></Object>",
                               kind));
        // The object was built inactive, so that all its parts are in place when they come to
        // life.
        object->SetActive(true);
        const auto tiny = object->GetComponent<ItemTinyElement>();
        // Ids, target, place and speed are set before OnBorrow sends it off.
        tiny->SetID(0, 201, id);
        tiny->SetTarget(fish);
        tiny->SetFocusPos(place);
        tiny->SetVelocity(8);
        tiny->OnBorrow();
        // At speed 8 this is enough for 12 units, and no fish is farther away than 5.
        Pass(1.5);
        EXPECT_THAT(Reports(NetProtocol::ItemHit), HasSubstr("\"HitUniqueIDs\":[" + std::to_string(id) + "]"));
        // The reference turns empty when its object is destroyed, so this shows that the
        // projectile is gone after its hit.
        EXPECT_FALSE(object);
        FishManager::Clear();
        Pass(0.1);
    }
}

TEST_F(FisheryItemTest, EachKindOfItemHitsInItsWay) {
    // Hit is a regular expression for the list of ids in the report. The arrows strike three fish
    // in whatever order, the beam ball one for each of its two thunders, and the state changer
    // two.
    const struct {
        const char *Kind, *Hit;
        NetProtocol Report;
    } cases[] = {
        {"<ItemArrowRain/>", "\\[[123],[123],[123]\\]", NetProtocol::ItemHit},
        {"<ItemSummonLineation/>", "\\[2", NetProtocol::ItemHit},  // which the player points at
        {"<ItemBeamBall "
         "m_SendDelay='0'><m_Thunders><Item>A</Item><Item>B</Item></m_Thunders></ItemBeamBall>",
         "\\[[123],[123]\\]", NetProtocol::ItemHit},
        {"<ItemChangeState m_TenthsOfFew='2'/>", "\\[[123],[123]\\]", NetProtocol::StateHit},
    };
    for (const auto& [kind, hit, id] : cases) {
        SCOPED_TRACE(kind);
        // The fish lie at 2.5, 5 and 7.5, all within the sphere of radius 8.
        for (int32_t fish = 1; fish <= 3; ++fish) Target(fish, {2.5f * fish, 0, 0});
        Pass(0.1);
        // Each item gets the trackers A and B, though the thunders of the beam ball alone refer to
        // them, by name.
        const auto object = Add(Engine::Format(
            "<Object active='false'>{0}<CommonCollisionStorer m_Mode='Sphere'><m_Parameter sphereRadius='8'/>"
            "</CommonCollisionStorer><ItemCollisionAssistor m_Owner='.'/><Object name='A'><EntityLineTracker/></Object>"
            "<Object name='B'><EntityLineTracker/></Object></Object>",
            kind));
        object->SetActive(true);
        const auto item = object->GetComponent<ItemElement>();
        item->Use(201, UseFor(1));
        item->OnBorrow();
        // Right on fish 2, which the summoned line has to hit first.
        Press({5, 0, 0});
        // The item ends after 1 second, so its object must be gone by now.
        Pass(1.2);
        Release();
        EXPECT_THAT(Reports(id), testing::ContainsRegex(hit));
        EXPECT_FALSE(object);
        FishManager::Clear();
        Pass(0.1);
    }
}

TEST_F(FisheryItemTest, TorpedoesLeaveTheWeaponAndFindTheirFish) {
    // Not used again below, but the torpedoes start from it, so it has to be there before the item
    // is used.
    const auto weapon = Weapon(101);
    const Entity left = Target(1, {-6, 0, 0}), right = Target(2, {6, 3, 0});
    Pass(0.1);
    EventDispatcher::TriggerEvent(FisheryEvents::UsageItem, 203, UseFor(2));
    // Twice as long as the item lasts, which leaves the torpedoes time to arrive.
    Pass(4);
    EXPECT_TRUE(World().Has<DieTag>(left) && World().Has<DieTag>(right));
    EXPECT_THAT(Errors(), IsEmpty());
}

// Fish swim at depth 0, and items send theirs out before and behind them.
TEST_F(FisheryItemTest, WhatItemsSendOutHitsTheFishThatItMeetsOnTheScreen) {
    int32_t id = 30;
    for (const std::string kind : {"DepthCharge", "Mine", "Dart", "Firework"})
        for (const float depth : {-14.0f, 14.0f}) {
            Target(++id, {0.5f, 0, 0});
            // A second fish 5 units off. The report has to name the first one alone, as the
            // closing bracket in the expected text shows.
            Target(100 + id, {3, 4, 0});
            Pass(0.1);
            Engine::AssetHandle<Engine::SceneObject> handle;
            const auto object = AddressManager::InstantiateSync("Fishery/Items/" + kind + ".xml", handle);
            // The fish at depth 0 is 14 away in depth but 0.5 on the screen, and the latter has to
            // decide.
            object->SetPosition({0, 0, depth});
            const auto tiny = object->GetComponent<ItemTinyElement>();
            tiny->SetID(0, 201, id);
            tiny->SetVelocity(9);
            tiny->OnBorrow();
            // At speed 9 this is a way of 1.8: far enough for the first fish, too short for the
            // second.
            Pass(0.2);
            EXPECT_THAT(Reports(NetProtocol::ItemHit), HasSubstr("\"HitUniqueIDs\":[" + std::to_string(id) + "]"))
                << kind << " at " << depth;
            FishManager::Clear();
            Pass(0.1);
        }
}
