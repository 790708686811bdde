/*
 * Exercises what a battle remembers and what it does with its tables: static battle state, unlock
 * tasks, boss buffs, statistics, dropped items and level triggers. Most tests write small tables,
 * put the needed soldiers into AccountInfo, call the static entry points and then read the world,
 * the log or the static state. UnitTest clears the battle around each test, but hooks and pointers
 * that a test sets itself are put back by that test.
 */
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/HeroState.h"
#include "game/Battle/BattleItems.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/LineupRowInfo.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace VK_Base;
using Engine::Entity;
using testing::ElementsAre;

TEST_F(UnitTest, TheEndOfABattleTakesBackWhatWasItsOwn) {
    // InGamingData gets the addresses of these locals, so they must outlive each call that looks
    // at the map or the challenge.
    MapConfig map;
    map.battleType = EMapBattleType::eBoss;
    BossChallengeConfig challenge;
    challenge.bossid = 30003;
    challenge.level = 6;
    InGamingData::mapConfig = &map;
    InGamingData::mMapType = MapType::Boss;
    EXPECT_FALSE(InGamingData::IsLimitlessBoss(30003));
    // A boss counts as limitless only while a challenge is set, and only if its id is the
    // challenge's bossid.
    InGamingData::mBossChallengeConfig = &challenge;
    EXPECT_TRUE(InGamingData::IsLimitlessBoss(30003));
    EXPECT_FALSE(InGamingData::IsLimitlessBoss(30001));
    EXPECT_TRUE(InGamingData::IsBossBattleBoss(Monster(Order(30003))));

    Soldier(false, 5);
    // The five are counted as one here, but with their full number in GetMaxSoldier().
    EXPECT_EQ(InGamingData::mTotalSoldierCountByOccupation[Occupation::Knight], 1);
    EXPECT_EQ(InGamingData::GetMaxSoldier(), std::pair(20001, 5));
    // The only soldier so far is of rank Rare, and with that rank passed the answer is the pair of
    // zeros that stands for none.
    EXPECT_EQ(InGamingData::GetMinSoldier({Rank::Rare}), std::pair(0, 0));
    // Rates of the same rank multiply and act on soldiers summoned later: the attack becomes 100 x
    // 2 x 1.5 = 300. A critical rate of 7 at 1.5 would be 10.5 and is cut to 10.
    InGamingData::ChangeSoldierSummonAttributeRateByRank(3, {.atkRate = 2});
    InGamingData::ChangeSoldierSummonAttributeRateByRank(3, {.atkRate = 1.5f, .strikesRate = 1.5f});
    const auto& numbers = Get<VK_Battle::AttributeDataComponent>(Soldier());
    EXPECT_EQ(numbers.atk(), 300);
    EXPECT_EQ(numbers.strikes(), 10);

    InGamingData::ClearStatistics();
    EXPECT_FALSE(InGamingData::InBattle() || InGamingData::IsBossMap());
    EXPECT_EQ(InGamingData::mMapType, MapType::MainLevel);
    // The map id is kept, unlike the map type, which falls back to MainLevel.
    EXPECT_EQ(InGamingData::currentMapId, 7);
    EXPECT_TRUE(InGamingData::msTotalSummonSoldier.empty() && InGamingData::currentSoldierSkills.empty());
    EXPECT_TRUE(InGamingData::soldierSummonAttributeRateDict.empty());
    // ClearStatistics() is not relied on for this pointer, which would otherwise lead to a local
    // that is gone.
    InGamingData::mBossChallengeConfig = nullptr;
}

TEST_F(UnitTest, DeedsRevealHiddenLevelsAndAreAskedForOnce) {
    // Each unlock string is one task: its kind comes first, then its arguments. 106 wants all the
    // listed items, a repeated one as often as it is listed. 108 wants a monster on a map, 107 a
    // choice in a story, 109 a win within a time and 110 a win with a share of life left. The
    // strings for map 8 and with a missing argument are there to give no request.
    Write("MapDesDataConfig", R"([
{"id": 1, "unlock": ["106:5", "106:5:5:6"]},
{"id": 2, "unlock": ["106:1"]},
{"id": 3, "unlock": ["108:7:300", "108:8:300"]},
{"id": 4, "unlock": ["107:20:2", "108:7"]},
{"id": 5, "unlock": ["109:7:60", "110:7:100"]}
])");
    InGamingData::TotalLockLevelTask(7);
    EXPECT_THAT(Log(), testing::Contains(testing::HasSubstr("4 task 108:7 config error")));
    // Takes the last character of each request in the log as the level, so the levels in this test
    // must have one digit.
    const auto asked = [&] {
        std::string levels;
        for (const std::string& line : Log())
            if (line.find("发送解锁 : ") != std::string::npos) levels += line.back();
        return levels;
    };
    const auto clock = BattleParts::BattleTime;
    // The deeds build on each other and must stay in this order. Item 6 has already been picked up
    // when the first 5 completes the short task, and the second 5 completes 5:5:6 while the short
    // task asks again, hence "11". A win at 60 still meets the limit of 60. The last deed keeps
    // that clock and adds a hero with full life, so both tasks of level 5 ask.
    struct {
        const char* Name;
        std::function<void()> Deed;
        const char* Levels;
    } const deeds[] = {
        {"one of two", [] { InGamingData::OnPickUpItem(6); }, ""},
        {"an item for both tasks", [] { InGamingData::OnPickUpItem(5); }, "1"},
        {"the last one, and again what got no answer", [] { InGamingData::OnPickUpItem(5); }, "11"},
        {"while the server thinks",
         [] {
             // Plays the part of a request under way: a task marked as asked stays silent until
             // the mark is gone.
             for (const auto& task : InGamingData::msTaskList) task->isAsked = task->mUnlockLevel == 1;
             InGamingData::OnPickUpItem(5);
         },
         ""},
        {"another monster", [] { InGamingData::OnMonsterDie(301); }, ""},
        {"the monster", [] { InGamingData::OnMonsterDie(300); }, "3"},
        {"another choice", [] { InGamingData::OnStoryChoosed(20, 1); }, ""},
        {"the choice", [] { InGamingData::OnStoryChoosed(20, 2); }, "4"},
        {"won too late", [] { BattleParts::BattleTime = [] { return 61.0f; }, InGamingData::OnLevelWin(); }, ""},
        {"won in time, without a hero",
         [] { BattleParts::BattleTime = [] { return 60.0f; }, InGamingData::OnLevelWin(); }, "5"},
        {"with all his life", [] { Hero(), InGamingData::OnLevelWin(); }, "55"},
    };
    for (const auto& [name, deed, levels] : deeds) {
        // Empties the log, so that only the lines of this deed are counted.
        Log();
        deed();
        EXPECT_EQ(asked(), levels) << name;
    }
    BattleParts::BattleTime = clock;
}

TEST_F(UnitTest, BossBuffersReachThoseThatTheyAreFor) {
    BossBuffConfig buffer;
    // An attribute entry holds an id, a value and a target. Target 4 reaches the soldier alone, 5
    // soldier and hero, 11 again the soldier, and 15000 neither of them. The soldier thus gets 30
    // + 5 + 7 = 42 flat and 1.5%, the hero only the 5. Target 99 and attribute 9 are there for the
    // error log.
    buffer.attribute = {{2, 1.5f, 4}, {1, 30, 4}, {1, 5, 5}, {1, 7, 11}, {1, 9, 15000}, {1, 9, 99}, {9, 1, 0}};
    buffer.damage = {{1, 10}, {2, 20}, {3, 30}};
    auto& account = Data::AccountInfo::GetInstance();
    // The buffs are written into the details that the account holds, so these must be in place
    // before ApplyBossBuffers().
    account.accountSoldierAttributeDetails = {SoldierConfig::Get(20001)->GetSoldierAttributeDetail()};
    account.accountHeroAttributeDetails = {HeroConfig::Get(10001)->GetHeroAttributeDetail()};
    InGamingData::mBossBuffConfigList = {&buffer};
    InGamingData::ApplyBossBuffers();
    EXPECT_THAT(Log(),
                testing::IsSupersetOf({testing::HasSubstr("目标配置错误: 99"), testing::HasSubstr("无效的攻击类型 : 3"),
                                       testing::HasSubstr("存在未处理的属性修改: 9")}));
    // One number checks both totals: 10 x 100 + 20. The entry of type 3 goes into neither.
    EXPECT_EQ(InGamingData::mTotalJinZanDamageRate * 100 + InGamingData::mTotalYanZanDamageRate, 1020);
    const auto& soldier = *account.accountSoldierAttributeDetails[0];
    EXPECT_EQ(soldier.realAtk(), static_cast<int32_t>(42 + 1.015f * 100));
    EXPECT_EQ(account.accountHeroAttributeDetails[0]->realAtk(), 205);
    // The list holds the address of a local and must not keep it after the test.
    InGamingData::mBossBuffConfigList.clear();
}

TEST_F(UnitTest, TheResultNamesTheBest) {
    using Statistics = Data::StatisticalData;
    Write("ParamDataConfig", R"([
{"id": 12, "param": "2"},
{"id": 13, "param": "1"},
{"id": 14, "param": "0.01"},
{"id": 187, "param": "2,3,2"}
])");
    Data::AccountInfo::GetInstance().accountSoldierAttributeDetails = {
        SoldierConfig::Get(20001)->GetSoldierAttributeDetail()};
    Statistics::AddArriveTimeStatistics(20001);
    Statistics::AddControlStatistics(20001, 3);
    Statistics::AddSlowDownStatistics(20001, 1.5f);
    Statistics::AddKillerStatistics(Occupation::Knight, 20001, 11, 500, false, {});
    Statistics::AddKillerStatistics(Occupation::Archer, 20002, 12, 500, true, {});
    Statistics::AddHealStatistics(20002, 900);
    // A negative amount is ignored, so the healing stays at 900.
    Statistics::AddHealStatistics(20002, -1);
    const auto rows = Statistics::GetStatisticsDetails();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0]->controlScore, 75);
    EXPECT_EQ(rows[1]->damage, 500);  // it never arrived, and counts all the same
    EXPECT_EQ(rows[1]->heal, 900);
    EXPECT_TRUE(rows[0]->isHighestDamage && !rows[1]->isHighestDamage);  // of equal ones the first
    EXPECT_TRUE(rows[1]->isMvp && rows[1]->isHighestKillNum);

    // This one grows with its kills, and heals with each from then on.
    const Entity angel = Soldier();
    World().Add(angel, AI::SkillAI::FallenAngelComponent{.owner = angel,
                                                         .killOneGear = 10,
                                                         .killTwoGear = 20,
                                                         .killThreeGear = 30,
                                                         .evolvedHealMaxHp = 0.1f,
                                                         .DevilBaptismCount = 8,
                                                         .addAtkPer = 5});
    // The count starts at 8 and the first gear is at 10, so the second kill lifts it to level 1.
    // The second and third kills then heal 0.1 x 1000 = 100 each, which makes two entries, while
    // all three add 5 attack.
    for (int kill = 0; kill < 3; ++kill) Statistics::AddKillerStatistics(Occupation::Knight, 23017, 11, 1, true, angel);
    Manager::Playback();
    EXPECT_EQ(Get<AI::SkillAI::FallenAngelComponent>(angel).evolveLevel, 1);
    EXPECT_EQ(Get<VK_Battle::AttributeDataComponent>(angel).atkFixValue, 15);
    ASSERT_EQ(World().Buffer<VK_Battle::HPRestoredBuffer>(angel).Size(), 2);
    EXPECT_EQ(World().Buffer<VK_Battle::HPRestoredBuffer>(angel)[0].value, 100);
}

TEST_F(UnitTest, ItemsAreWhatTheirRowSays) {
    using namespace VK_Battle;
    using Engine::TypesOf;
    Write("ItemDataConfig", R"([
{"id": 5, "itemInGamingID": 121, "rank": "Epic"}
])");
    Write("ItemInGameDataConfig", R"([
{"id": 101, "itemInGameType": "ExpStone", "effectId": 2, "expNum": 9},
{"id": 102, "itemInGameType": "Chest", "effectId": 2, "chestItemDrop": {"1010": 100, "1020": -1}},
{"id": 103, "itemInGameType": "SkillChest", "effectId": 2, "getSkill": {"10001": "11;12"}, "levelUpSkill": {"1": "11/14;x"}},
{"id": 104, "itemInGameType": "Npc", "effectId": 2, "activeRadius": 3},
{"id": 105, "itemInGameType": "ItemSummonSoldier", "effectId": 2, "param1": 3},
{"id": 121, "itemInGameType": "OutSideItem", "effectId": 2}
])");
    Data::AccountInfo::GetInstance().accountSoldierAttributeDetails = {
        SoldierConfig::Get(20001)->GetSoldierAttributeDetail()};
    const auto lineUp = std::make_shared<Msg::LineupBaseInfo>();
    // The line-up also names 20009, whom the account does not have.
    for (const uint32_t soldier : {20001, 20009}) {
        lineUp->SoldierIds().push_back(std::make_shared<Msg::LineupRowInfo>());
        lineUp->SoldierIds().back()->SoldierIds() = {soldier};
    }
    VK_UI::LineUpNewUIFormState::mLineupBaseInfo = {lineUp};
    VK_UI::LineUpNewUIFormState::mCurrentID = 1;
    const struct {
        int32_t Item, Count, Made;
        Engine::ComponentTypes Has;
    } cases[] = {
        {101, 3, 3, TypesOf<ExpStoneComponent, ItemMoveComponment, ItemDropMoveComponent>()},
        {102, 1, 1, TypesOf<TreasureChestComponent, MonsterDropBuffer>()},
        {103, 1, 1, TypesOf<TreasureChestComponent, SkillChestDropBuffer>()},
        {104, 1, 1, TypesOf<InGameNpcComponent>()},
        {105, 1, 1, TypesOf<ItemSoldierComponent, ItemGroupComponent>()},
        {5, 1000, 1, TypesOf<LifeTimeComponent, ItemMoveComponment>()},
        {99, 1, 0, {}},
    };
    // Static, so that the lambda below can write to it without a capture.
    static int32_t named;
    const auto usual = BattleParts::ShowDrop;
    BattleParts::ShowDrop.Fill([](const BattleParts::DropGlow& drop) { named = drop.id; });
    for (const auto& test : cases) {
        // The last argument comes back as the lockTime of a moving item. The count makes separate
        // entities for ExpStone, three for 3, but a single one for item 5, whatever its 1000.
        SummonManager::CreateItem({.itemID = test.Item, .itemCount = test.Count}, true, 2);
        Manager::Playback();
        const auto items = World().Entities(Engine::All<ItemComponent>());
        // Stops before items[0] is touched if nothing was made; the unknown item 99 makes nothing
        // and lists no components.
        ASSERT_EQ(items.size(), static_cast<size_t>(test.Made)) << test.Item;
        for (const auto type : test.Has) EXPECT_TRUE(World().Has(items[0], type)) << test.Item << type.Info().Name();
        if (test.Item == 101) {
            EXPECT_EQ(Get<ItemMoveComponment>(items[0]).lockTime, 2);
        }
        if (test.Item == 102) {
            // The drop with -1 is left out, and the key 1010 comes out as item 101.
            ASSERT_EQ(World().Buffer<MonsterDropBuffer>(items[0]).Size(), 1);
            EXPECT_EQ(World().Buffer<MonsterDropBuffer>(items[0])[0].id, 101);
        }
        if (test.Item == 103) {
            EXPECT_EQ(World().Buffer<SkillChestDropBuffer>(items[0]).Size(), 3);
        }
        if (test.Item == 105) {
            EXPECT_EQ(Get<ItemSoldierComponent>(items[0]).count, 3);
        }
        // The next case counts the items in the world, so none may be left over.
        World().DestroyAll(Engine::All<ItemComponent>());
    }
    // Item 5 was the last to be shown, and under the in-game id of its row, 121, instead of its
    // own.
    EXPECT_EQ(named, 121);
    BattleParts::ShowDrop = usual;
}

TEST_F(UnitTest, CardsOfLuckWaitForTheirMoment) {
    Write("ItemInGameDataConfig", R"([
{"id": 101, "itemInGameType": "ExpStone", "effectId": 2}
])");
    // The trigger waits for level 5 and then gives two of item 101. A jump from 4 to 6 sets it off
    // although 5 itself is never reported, and level 7 adds nothing more, so it works once.
    AI::TriggerBus::AppendTrigger(Engine::Make<AddItemByGetLevelTrigger>(5, 101, 2));
    for (const int32_t level : {4, 6, 7}) {
        const auto hero = std::make_shared<HeroLevelUpData>();
        hero->level = level;
        AI::TriggerBus::PostEvent("ON_HERO_LEVELUP_InThread", hero);
        EXPECT_EQ(World().Count(Engine::All<VK_Battle::ItemComponent>()), level < 5 ? 0 : 2);
    }
}
