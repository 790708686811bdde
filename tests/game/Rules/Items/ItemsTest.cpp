/*
 * Puts a hero among things that lie about and checks what he gets from them: experience, life,
 * coins, the contents of chests, levels, and now and then only a bubble or an arrow. The tables
 * and the speeds of flight are fixed in the fixture so that results can be worked out by hand.
 * Functions that would open a window or hand out an item are replaced by ones that note the call.
 * Time then passes in small steps, and a test compares the notes, the hero's components and the
 * things still lying there. The last test plays a long battle and balances what lay there against
 * what he got.
 */
#include "engine/App/WorldView.h"
#include "game/Battle/BattleItems.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Items/ItemParts.h"
#include "game/Rules/Items/ItemPickUp.h"
#include "game/Rules/Items/VarnokItemManager.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Rules/Life/LifeFixture.h"
#include "tests/Workers.h"

using namespace VK_Battle;
using Engine::LocalTransform;
using Engine::Vector2, Engine::Vector3;
using Varnok::PlayerSelfDatabase;
using VK_Base::BattleItemData, VK_Base::InGamingData;

namespace {

// The values are the ids of the item table in SetUp and have to change together with it.
enum Row { Spark = 101, BigSpark = 103, Apple = 110, Magnet = 111, Coin = 113, Clover = 118 };
enum Chest { Wooden = 120, Random = 121, Trouble = 123 };

// A hero among things. He reaches sparks from 5 away, all else from 2.
class ItemTest : public LifeTest {
protected:
    void SetUp() override {
        LifeTest::SetUp();
        Write("EffectsDataConfig", R"([
{"id": 1, "effectStr": "fighter", "width": 2, "hight": 2, "horizontal": 8, "vertical": 3, "colliderInGameType": "Circle",
  "radius": 0.5},
{"id": 2, "effectStr": "thing", "width": 1, "hight": 1, "horizontal": 1, "vertical": 1},
{"id": 84001, "effectStr": "Shadow", "width": 1, "hight": 1, "horizontal": 1, "vertical": 1}
])");
        // In the random chest the entry for item 101 has a last weight of 0 and must never be
        // drawn; the count of sparks in the last test depends on that. The entry "broken" stands
        // beside a usable challenge, which still has to bring its two big sparks.
        Write("ItemInGameDataConfig", R"([
{"id": 101, "itemInGameType": "ExpStone", "effectId": 2, "expNum": 10},
{"id": 103, "itemInGameType": "ExpStone", "effectId": 2, "expNum": 50},
{"id": 110, "itemInGameType": "HealthPots", "effectId": 2, "healthPots": 1},
{"id": 111, "itemInGameType": "Magnet", "effectId": 2},
{"id": 113, "itemInGameType": "CardCoin", "effectId": 2},
{"id": 118, "itemInGameType": "ItemWithLuck", "effectId": 2},
{"id": 120, "itemInGameType": "Chest", "effectId": 2, "chestItemDrop": {"1030": 100, "1100": 100}, "unLockTime": 0.1,
  "unLockRadius": 3},
{"id": 121, "itemInGameType": "RandomChest", "effectId": 2, "randomItemDrop": "113:3:1:0,110:2:1:0,101:9:0:0",
  "randomNumDrop": "1:2:70,0:3:30", "unLockTime": 0.1, "unLockRadius": 3},
{"id": 123, "itemInGameType": "ChallengeChest", "effectId": 2, "challengeInfos": "7:1:103:2:0:0,broken", "unLockTime": 0.1,
  "unLockRadius": 3}
])");
        Write("HeroDataConfig", R"([
{"id": 10001, "profession": "Magician", "effectId": 1, "hp": 1000, "moveSpeed": 4, "pickUpDis": 2}
])");
        Replace(BattleItemData::itemOffsetDis, 1.0f);
        Replace(BattleItemData::itemMoveSpeed, 6.0f);
        Replace(BattleItemData::itemMoveAccelerationSpeed, 30.0f);
        Replace(BattleItemData::itemMoveSpeedUpTime, 0.3f);
        Replace(PlayerSelfDatabase::expPerLevel, Varnok::LevelExperience());
        // The note holds the item's id, so a coin appears as 113 in the expected texts.
        Replace(LifeParts::InvokeSimpleItem, [this](int32_t item, Entity) { Note(std::to_string(item)); });

        m_hero = Hero();
        PlayerSelfDatabase::msHeroConfig = HeroConfig::Get(10001);
        // This is the reach for sparks. The 2 for other things is pickUpDis in the hero's row.
        BattleItemData::itemPickDisalue = 5;
        BattleItemData::treasureOpenEfficiency = 1;
        World().Set(m_hero, LevelComponent{.expRate = 100});
        // A potion heals in percent of the limit, so one is worth 1000000 here. The limit lies far
        // above the life he starts with, so that healing isn't cut off.
        World().Set(m_hero, Varnok::HealthComponent{.current = 1000, .limitValue = 100000000});
        GoTo({0, 0});
    }
    void GoTo(Vector2 place) const { World().Get<LocalTransform>(m_hero).Position = {place, 0}; }
    // The lock is the time in seconds during which nobody may take the thing, and by default there
    // is none. Group 0 means that it belongs to no group.
    static void Put(int32_t item, Vector2 place, float lock = -1, int32_t group = 0, bool jumps = false) {
        VK_Base::SummonManager::CreateItem({.itemID = item, .itemCount = 1, .bornPos = {place, 0}, .groupID = group},
                                           jumps, lock);
    }
    static std::vector<Entity> Things() { return World().Entities(Engine::All<ItemComponent>()); }
    int32_t Experience() const { return Get<LevelComponent>(m_hero).expNum; }

    Entity m_hero;
};

TEST_F(ItemTest, WhatIsInReachComesToTheHeroOnce) {
    const struct {
        const char* Name;
        int32_t Item;
        float Distance, Lock;
        int32_t Experience, Potions;
        const char* Gives;
    } cases[] = {
        {"a spark flies to him", Spark, 4.9f, -1, 10, 0, ""},
        {"one too far away", Spark, 5.1f, -1, 0, 0, ""},
        {"a potion", Apple, 1.9f, -1, 0, 1, ""},
        {"a potion that only a spark would reach", Apple, 2.1f, -1, 0, 0, ""},
        {"a coin is his at once", Coin, 1.9f, -1, 0, 0, "113"},
        {"nobody may take it yet", Coin, 1, 3, 0, 0, ""},
        {"nobody could take it at first", Coin, 1, 0.5f, 0, 0, "113"},
    };
    for (const auto& one : cases) {
        // The cases share one hero, so only the difference that each one makes is compared.
        const int32_t life = Life(m_hero), experience = Experience();
        Put(one.Item, {one.Distance, 0}, one.Lock);
        // Two seconds are longer than the lock of 0.5 and shorter than the one of 3, which is what
        // separates the last two cases.
        Pass(2);
        EXPECT_EQ(Experience() - experience, one.Experience) << one.Name;
        EXPECT_EQ(Life(m_hero) - life, one.Potions * 1000000) << one.Name;
        std::string notes = Notes();
        if (one.Potions) notes.clear();  // the number that flew up
        EXPECT_EQ(notes, one.Gives) << one.Name;
        // What was given must be gone, and what wasn't must still lie there, so nothing can vanish
        // unnoticed.
        const bool isTaken = one.Experience || one.Potions || *one.Gives;
        EXPECT_EQ(Things().size(), isTaken ? 0u : 1u) << one.Name;
        World().DestroyAll(Engine::All<ItemComponent>());
    }
}

TEST_F(ItemTest, OfAGroupHeGetsOne) {
    // One of group 7, one of group 8 and both things without a group make four. The other members
    // of a group disappear with the one that is taken, even the one 50 away.
    for (const int32_t group : {7, 7, 8, 0, 0}) Put(Clover, {1, 0}, -1, group);
    Put(Clover, {50, 0}, -1, 7);
    Pass(0.2);
    EXPECT_EQ(Notes(), "118, 118, 118, 118");
    EXPECT_EQ(Things().size(), 0u);
}

TEST_F(ItemTest, AMagnetPullsAllSparksAndThievesTakeWhatLiesAbout) {
    // These sparks are out of reach and locked for 100 s as well. The magnet has to overcome both,
    // while the potion beside them stays where it is.
    for (int i = 0; i < 3; ++i) Put(Spark, {30, i}, 100);
    Put(Apple, {30, 0});
    Pass(1);
    EXPECT_EQ(Experience(), 0);
    Put(Magnet, {1, 0});
    Pass(2);
    EXPECT_EQ(Experience(), 30);

    // A thief's patience runs from the moment he is created, so the current game time goes in with
    // it.
    const auto thief = [](float patience) {
        World().Add(World().Create(), AI::SkillAI::ItemThiefComponent{ItemInGameType::HealthPots, patience,
                                                                      static_cast<float>(Engine::Time::Game())});
    };
    thief(5);
    thief(2);
    // The less patient thief decides: after 1.9 s the potion still lies there, after 2.1 s it is
    // gone.
    Pass(1.9);
    EXPECT_EQ(Things().size(), 1u);
    Pass(0.2);
    EXPECT_EQ(Things().size(), 0u);
}

TEST_F(ItemTest, ThingsThatJumpLandBesideObstaclesAndFastOnesArrive) {
    Varnok::EntityWorldManager::m_MainRectObstacles = {{.Min = {35, -1}, .Max = {45, 1}, .Markers = {}}};
    Put(Spark, {40, 20}, -1, 0, true);
    const Entity item = Things().at(0);
    // Replaces the random jump by a known one. It starts at x = 38, rises to a height of 2 at x =
    // 40, which takes 2 / 8 = 0.25 s, and would come down at x = 42, inside the obstacle.
    World().Set(item, ItemDropMoveComponent{.moveSpeed = 8, .a = -0.5f, .position = {38, 0}});
    Pass(0.24);
    EXPECT_NEAR(Get<LocalTransform>(item).Position.x, 40, 0.2);
    EXPECT_NEAR(Get<LocalTransform>(item).Position.y, 2, 0.1);
    Pass(0.4);
    EXPECT_FALSE(World().Has<ItemDropMoveComponent>(item));
    // The thing ends up outside the obstacle, whose edges are at 1 and −1. Which side it is put on
    // is left open.
    EXPECT_NEAR(std::abs(Get<LocalTransform>(item).Position.y), 2.1, 0.01);
    Varnok::EntityWorldManager::m_MainRectObstacles.clear();

    // With this acceleration a single step can be longer than the way that is left, and the spark
    // must still arrive instead of flying past the hero.
    BattleItemData::itemMoveAccelerationSpeed = 1000;
    // He stands too far away to attract the spark himself, so its flight is started by hand.
    World().Add<ItemMoveTag>(item);
    Pass(1);
    EXPECT_EQ(Experience(), 10);
}

TEST_F(ItemTest, ExperienceBecomesLevels) {
    const struct {
        const char* Name;
        // Entry i is what level i needs to reach the next one. A gain can pay for several: 65 − 10
        // − 20 − 30 leaves 5 at level 3. After the last entry its value goes on counting, 10 + 20
        // + 20 + 20 = 70. An entry of 0 ends the climb, since it would otherwise never stop.
        std::vector<int32_t> Needed;
        // In percent. The fraction is dropped for each gain: 3 at 150 % is 4, and two of them make
        // 8 and not 9.
        float Rate;
        std::vector<int32_t> Gains;
        MapType Map;
        const char* Levels;  // and what is left, what is still to be offered, and how often cards can be drawn anew
    } cases[] = {
        {"exactly enough", {10, 20}, 100, {10}, MapType::MainLevel, "1: 0 left, 1 owed, 0 refreshes, offered"},
        {"three at once", {10, 20, 30}, 100, {65}, MapType::MainLevel, "3: 5 left, 3 owed, 2 refreshes, offered"},
        {"each gain is cut down by itself", {10}, 150, {3, 3}, MapType::MainLevel, "0: 8 left, 0 owed, 0 refreshes"},
        {"after the last row", {10, 20}, 100, {70}, MapType::MainLevel, "4: 0 left, 4 owed, 4 refreshes, offered"},
        {"a row that needs nothing",
         {10, 0},
         100,
         {70},
         MapType::MainLevel,
         "1: 60 left, 1 owed, 0 refreshes, offered"},
        {"nobody chooses in an arena", {10}, 100, {10}, MapType::Arena, "1: 0 left, 1 owed, 0 refreshes"},
    };
    std::string offered;
    Replace(ItemParts::OfferCards, [&] { offered = ", offered"; });
    std::vector<int32_t> heard;
    const auto trigger = AI::TriggerBus::AddTrigger(OnHeroLevelUp, [&](int32_t level) { heard.push_back(level); });
    for (const auto& one : cases) {
        // Table, counters and notes are static or shared, so each case starts by setting them
        // anew.
        PlayerSelfDatabase::expPerLevel = {};
        for (size_t i = 0; i < one.Needed.size(); ++i) PlayerSelfDatabase::expPerLevel.Slot(i) = one.Needed[i];
        World().Set(m_hero, LevelComponent{.expRate = one.Rate});
        InGamingData::mMapType = one.Map;
        BattleItemData::refreshTime = BattleItemData::lastRefreshLevel = 0;
        // Two refreshes are added for each two levels: 3 levels bring 2 and 4 levels bring 4.
        BattleItemData::refreshTimeAddWhenLevelUp = BattleItemData::refreshLevelStep = 2;
        PlayerSelfDatabase::level = PlayerSelfDatabase::upgradeLevel = 0;
        offered.clear();
        heard.clear();
        for (const int32_t gain : one.Gains) World().Buffer<ExpAddBuffer>(m_hero).Add({gain});
        Pass(0.1);
        const auto& level = Get<LevelComponent>(m_hero);
        EXPECT_EQ(
            Engine::Format("{0}: {1} left, {2} owed, {3} refreshes{4}", level.level, level.expNum,
                           int32_t(PlayerSelfDatabase::upgradeLevel), int32_t(BattleItemData::refreshTime), offered),
            one.Levels)
            << one.Name;
        // Each level is announced by itself and in order, even when one gain brings several.
        for (int32_t i = 0; i < level.level; ++i) EXPECT_EQ(heard.at(i), i + 1) << one.Name;
    }
    AI::TriggerBus::RemoveTrigger(trigger);
}

TEST_F(ItemTest, SomeHeroesLearnAndRecoverByThemselves) {
    // High enough that the 21 points don't become a level and stay readable as experience.
    PlayerSelfDatabase::expPerLevel.Slot(0) = 1000;
    World().Add(m_hero, AutoAddExpComponent{7, 0});
    World().Add(m_hero, AutoAddHpComponent{0.02f, 0});
    Pass(3.2);
    EXPECT_EQ(Experience(), 21);
    // Three full seconds count, the rest of 0.2 s doesn't. Each heals 0.02 of the limit of
    // 100000000.
    EXPECT_EQ(Life(m_hero), 1000 + 3 * 2000000);
}

TEST_F(ItemTest, ALevelBringsItsThingsInWaves) {
    const auto row = [](float start, float duration, float interval, int32_t count) {
        LevelItemConfiguration row;
        row.startTime = start;
        row.durationTime = duration;
        row.intervalTime = interval;
        // Equal bounds leave nothing to chance.
        row.countRange = {count, count};
        row.bornMode = Spawn::SpawnMode::AbsolutePosition;
        // Out of the hero's reach, so that he takes nothing before it is counted.
        row.absolutePosition = {50, 50, 0};
        row.ItemInGameId = Clover;
        return row;
    };
    const struct {
        const char* Name;
        LevelItemConfiguration Row;
        // Starting at 2 with 10 s to fill, an interval of 3 makes four waves: 2, 5, 8 and 11. Each
        // gets 11 / 4 = 2 and the last also the 3 left over. With 3 things the share would be 0,
        // so they come together in the first wave.
        const char* Arrivals;
    } cases[] = {{"the last wave takes the rest", row(2, 10, 3, 11), "2: 2, 5: 2, 8: 2, 11: 5 of group 50"},
                 {"too few to share", row(2, 10, 3, 3), "2: 3"},
                 {"all at once", row(2, 10, 0, 3), "2: 3 of group 50"},
                 {"none", row(2, 10, 3, 0), ""}};
    using Varnok::BattleTimerManger, Varnok::VarnokItemManager;
    BattleTimerManger::StartBattle();
    BattleTimerManger::Join();
    for (const auto& one : cases) {
        BattleTimerManger::ResetBattleTime();
        VarnokItemManager::Initialize({one.Row});
        std::string arrivals;
        for (int second = 1; second <= 15; ++second) {  // what came in the last one
            const auto things = Things();
            if (!things.empty()) {
                // The count is made before this round's second passes, so at the start of round 4
                // only 3 s are over, and what lies there came between 2 and 3. Hence the − 2.
                arrivals += Engine::Format("{0}{1}: {2}", arrivals.empty() ? "" : ", ", second - 2, things.size());
                if (const int32_t group = Get<ItemGroupComponent>(things[0]).group)
                    arrivals += Engine::Format(" of group {0}", group);
            }
            // What has been counted is removed, or it would be counted again in the next round.
            World().Destroy(things);
            Pass(1);
        }
        EXPECT_EQ(arrivals, one.Arrivals) << one.Name;
    }
    VarnokItemManager::Initialize({row(1, 10, 3, 11)});
    Pass(1.5);
    EXPECT_EQ(Things().size(), 2u);
    // Leaving takes away the two things that lie there, and the waves still due don't come.
    VarnokItemManager::Exit();
    Pass(10);
    EXPECT_EQ(Things().size(), 0u);
    BattleTimerManger::StopAll();
    BattleTimerManger::Leave();
}

TEST_F(ItemTest, PeopleSpeakOnceEachTimeHeComesNear) {
    Replace(VK_Base::BattleParts::ShowBubble,
            [this](const VK_Base::BattleParts::Bubble& bubble) { Note(std::to_string(bubble.info)); });
    const Entity npc = World().Create(Engine::TypesOf<LocalTransform>());
    World().Add(npc, InGameNpcComponent{.activeRadius = 3, .npcInfo = 42});
    // 3 and 2 belong to one visit and give one bubble, 3.1 is outside the radius, and 1 is a new
    // visit.
    for (const float distance : {3.0f, 2.0f, 3.1f, 1.0f}) {
        GoTo({distance, 0});
        Pass(0.1);
    }
    EXPECT_EQ(Notes(), "42, 42");
}

TEST_F(ItemTest, AnArrowShowsWhatIsOutOfView) {
    const auto camera = Engine::SceneObject::Create("Camera");
    camera->AddComponent<Engine::CameraView>()->Size = 10;
    Replace(ItemParts::ShowArrow, [this](const PromptArrowComponent& arrow) { Note(std::to_string(arrow.effectId)); });
    const Entity chest = World().Create(Engine::TypesOf<LocalTransform>());
    World().Add(chest, PromptArrowComponent{.entity = chest, .effectId = 42});
    // Moves the chest, not the camera, and returns only what was noted since the last look.
    const auto look = [&](float x) {
        World().Get<LocalTransform>(chest).Position = {x, 0, 0};
        Pass(0.1);
        return Notes();
    };
    EXPECT_EQ(look(5), "");
    EXPECT_EQ(look(100), "42");
    // As long as this is set no second arrow is made, so the test clears it before it looks for
    // the next one.
    World().Get<PromptArrowComponent>(chest).isSummoned = false;  // the arrow has gone
    EXPECT_EQ(look(5), "");
    EXPECT_EQ(look(-100), "42");
}

TEST_F(ItemTest, SomeThingsActOnWhoeverStepsOnThem) {
    for (const float distance : {0.5f, 1.0f, 1.1f}) {
        const Entity item = World().Create(Engine::TypesOf<LocalTransform, ItemComponent>());
        // The height of 50 must not matter; only the distance in the plane does.
        World().Get<LocalTransform>(item).Position = {distance, 0, 50};
        World().Add(item, AddParentAttributeItemComponent{3});
    }
    BattleItemData::refreshTime = 1;
    Pass(0.1);
    // The two things within 1.0 add 3 each to the 1 that was there. The one at 1.1 stays.
    EXPECT_EQ(BattleItemData::refreshTime, 7);
    EXPECT_EQ(Things().size(), 1u);
}

// Monsters fall and leave things, chests open several at a time, and the hero runs from one thing to the next. All that
// ever lay there is counted, and all that he got.
TEST_F(ItemTest, OfALongBattleNothingIsLostOrGivenTwice) {
    constexpr int32_t FirstLevel = 10;
    // Level i costs 10 × (i + 1), so reaching level L takes 10 × L × (L + 1) / 2 in all, which the
    // sum at the end relies on.
    for (int32_t i = 0; i < 40; ++i) PlayerSelfDatabase::expPerLevel.Slot(i) = FirstLevel * (i + 1);
    std::map<int32_t, int32_t> lay, got;
    Replace(ItemParts::OfferCards, [] {});
    Replace(LifeParts::InvokeSimpleItem, [&](int32_t item, Entity) { ++got[item]; });
    Replace(ItemParts::ShowDraw, [&](const ChestRandomUIData& data) {
        ++got[Random];
        // The reward is accepted at once, as if the player had closed the window; without this the
        // contents would never lie there.
        data.Take();
    });
    Replace(ItemParts::OfferChallenge, [&](const ChallengeUIData& data) {
        ++got[Trouble];
        data.reward.Take();
    });
    // Magnets are counted through the trigger, because the replaced function above doesn't report
    // them.
    const auto trigger = AI::TriggerBus::AddTrigger(OnItemGet, [&](int32_t item) { got[Magnet] += item == Magnet; });

    // The battle is played with one worker and with eight, and the sums must hold for both.
    for (const int workers : {1, 8}) {
        const Workers several(workers);
        Engine::SharedRandom() = Engine::Random(5);
        lay.clear();
        got.clear();
        World().Set(m_hero, LevelComponent{.expRate = 100});
        // A potion is worth 10000 with this limit. The 88 of a battle heal 880000, which stays
        // below it, so none is lost to the cap.
        World().Set(m_hero, Varnok::HealthComponent{.current = 1000, .limitValue = 1000000});
        PlayerSelfDatabase::level = PlayerSelfDatabase::upgradeLevel = 0;
        GoTo({0, 0});

        // An index can be used again after a thing is gone, so only index and version together
        // tell whether it was counted.
        std::set<std::pair<int32_t, int32_t>> known;
        const auto place = [] {
            Engine::Random& random = Engine::SharedRandom();
            // Drawn in a statement of its own, because C++ doesn't fix the order in which
            // arguments are evaluated, and x and y could change places.
            const float x = random.Float(-15, 15);
            return Vector2(x, random.Float(-8, 8));
        };
        int32_t frame = 0;
        // Things are added for 2000 frames, and then the hero goes on until nothing is left. The
        // limit of 20000 ends the loop if something can't be taken, and the sums below then fail.
        for (size_t lying = 1; (frame < 2000 || lying) && frame < 20000; ++frame) {
            if (frame < 2000 && frame % 50 == 0) {
                for (int i = 0; i < 6; ++i) {
                    const Entity monster = Monster(Order(30001));
                    World().Get<LocalTransform>(monster).Position = {place(), 0};
                    // One monster in six leaves a potion and five leave sparks, which makes 40
                    // potions and 200 sparks in 40 waves.
                    World().Buffer<MonsterDropBuffer>(monster).Add({i ? Spark : Apple, 1});
                    Hit(monster, {1000000}, m_hero);
                }
                Put(Coin, place());
                if (frame % 400 == 0) Put(Magnet, place());
                const Vector2 corner = place();
                // This is true in 8 of the waves, so there are 16 chests of each kind. They share
                // one place so that several open together.
                if (frame % 250 == 0)
                    for (const int32_t chest : {Wooden, Wooden, Random, Random, Trouble, Trouble}) Put(chest, corner);
            }
            const auto things = Things();
            lying = things.size();
            for (const Entity thing : things)
                if (known.insert({thing.Index, thing.Version}).second) ++lay[Get<ItemComponent>(thing).id];
            if (lying) {
                const Vector2 at(Get<LocalTransform>(m_hero).Position);
                const Vector2 way = Vector2(Get<LocalTransform>(things[0]).Position) - at;
                // The hero goes at most 0.2 in a frame. If he is nearer he stands still, which
                // also avoids dividing by a length of zero.
                if (glm::length(way) > 0.2f) GoTo(at + way * (0.2f / glm::length(way)));
            }
            Pass();
        }
        const auto& level = Get<LevelComponent>(m_hero);
        // What is left plus the price of his levels must equal what the sparks were worth: 200 ×
        // 10 + 48 × 50 = 4400, which is level 29 with 50 left.
        EXPECT_EQ(level.expNum + FirstLevel * level.level * (level.level + 1) / 2,
                  lay[Spark] * 10 + lay[BigSpark] * 50);
        EXPECT_EQ(PlayerSelfDatabase::upgradeLevel, level.level);
        EXPECT_EQ(Life(m_hero), 1000 + 10000 * lay[Apple]);
        // Only these kinds are counted when he gets them; sparks and potions are checked through
        // experience and life above.
        for (const int32_t kind : {int(Coin), int(Magnet), int(Random), int(Trouble)})
            EXPECT_EQ(got[kind], lay[kind]) << kind;
        // Each wooden chest holds a big spark and an apple, each random one three coins and two apples, and two big
        // sparks come with each challenge.
        EXPECT_EQ(lay[Wooden], 16);
        EXPECT_EQ(lay[BigSpark], 16 + 2 * 16);
        EXPECT_EQ(lay[Coin], 40 + 3 * 16);
        EXPECT_EQ(lay[Apple], 40 + 16 + 2 * 16);
        EXPECT_EQ(lay[Spark], 5 * 40);
    }
    AI::TriggerBus::RemoveTrigger(trigger);
}

}  // namespace
