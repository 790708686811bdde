// The rules of single tables, on rows made up for them.
#include <thread>

#include "engine/Core/MainThread.h"
#include "engine/Core/Random.h"
#include "game/Account/Data/AttributeDetail.h"
#include "game/Basics/Text/RowImport.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "tests/game/Tables/Config/TableFixture.h"
#include "tests/Misuse.h"

using testing::ElementsAre;

namespace {
// 0 for none, so that cases can be compared as numbers.
template <class Row>
int32_t IdOf(const Row* row) {
    return row ? row->id : 0;
}
// Unlike IdOf, this dereferences without a check, so the list must hold no null.
template <class Row>
std::vector<int32_t> IdsOf(const std::vector<const Row*>& rows) {
    std::vector<int32_t> ids;
    for (const Row* row : rows) ids.push_back(row->id);
    return ids;
}
}  // namespace

TEST_F(TableTest, MapsComeFromTheTableOfTheBattleUnderWay) {
    // Each table gets a row with the same id, titled with the table's own name, so the title found
    // tells which file answered.
    for (const char* table : {"MapDataConfig", "CollectMapDataConfig", "VarnokMapDataConfig", "ArenaMapDataConfig",
                              "TrialBattleMapDataConfig"})
        Write(table, std::string(R"({"id": 5, "title": ")") + table + "\"}");
    for (const char* table : {"MapDesDataConfig", "VarnokMapDesDataConfig", "MapCollectDataConfig"}) {
        std::string rows;
        // These ids lie on both sides of 10000 and 30000, the bounds between which descriptions
        // come from the collect table. The rows are written one after the other, without an
        // enclosing list.
        for (const int id : {9999, 10000, 29999, 30000})
            rows += R"({"id": )" + std::to_string(id) + R"(, "title": ")" + table + "\"}\n";
        Write(table, rows);
    }
    const struct {
        MapType Battle;
        const char* Map;
        // Tables expected for the four ids 9999, 10000, 29999 and 30000, in that order. Varnok is
        // the exception that uses one table for the whole range.
        std::vector<std::string> Descriptions;
    } cases[] = {
        {MapType::MainLevel, "MapDataConfig", {"MapDes", "MapCollect", "MapCollect", "MapDes"}},
        {MapType::Boss, "CollectMapDataConfig", {"MapDes", "MapCollect", "MapCollect", "MapDes"}},
        {MapType::Varnok, "VarnokMapDataConfig", {"VarnokMapDes", "VarnokMapDes", "VarnokMapDes", "VarnokMapDes"}},
        {MapType::MiniBattle, "MapDataConfig", {"MapDes", "MapCollect", "MapCollect", "MapDes"}},
        {MapType::Arena, "ArenaMapDataConfig", {"MapDes", "MapCollect", "MapCollect", "MapDes"}},
        {MapType::Trial, "TrialBattleMapDataConfig", {"MapDes", "MapCollect", "MapCollect", "MapDes"}},
    };
    for (const auto& [battle, map, descriptions] : cases) {
        // The battle is looked up anew at each call, so changing it is enough to switch tables;
        // nothing has to be reloaded.
        ThePlayer->BattleMap = battle;
        EXPECT_EQ(MapConfig::Get(5)->title, map);
        std::vector<std::string> found;
        for (const int id : {9999, 10000, 29999, 30000}) {
            const std::string table = DataConfig::GetConfig<MapDesConfig>(id)->title;
            // Cuts the title down to the part before DataConfig, so "MapDesDataConfig" becomes
            // "MapDes".
            found.push_back(table.substr(0, table.find("DataConfig")));
        }
        EXPECT_EQ(found, descriptions) << Engine::ToText(battle);
    }
    // The server asks on a thread of its own, for others, who may be in no battle.
    Engine::MainThread::RunPosted();
    // The join is inside the lambda, so the lookup on the other thread has run before the lambda
    // returns.
    ExpectMisuse([] { std::thread([] { MapConfig::Get(5); }).join(); });
}

TEST_F(TableTest, StepRewardsFollowEachOther) {
    Write("MapCollectDataConfig", R"([
{"id": 10001},
{"id": 10002, "steprewardnew": {"2": 5}},
{"id": 10003},
{"id": 10004, "steprewardnew": {"2": 9}}
])");
    // The search continues after a row that has a reward itself. From any other id tried here, 0
    // or 10003, it gives the first rewarded row, so 10003 leads back to 10002 and not on to 10004.
    // Only the first entry spells out std::pair, because the element type is deduced from it.
    for (const auto& [id, next] : {std::pair(0, 10002), {10002, 10004}, {10004, 0}, {10003, 10002}})
        EXPECT_EQ(IdOf(MapCollectConfig::NextReward(id)), next) << id;
}

// The first number of a taskid picks a row of TaskDataConfig, and the type of that row decides how
// the number after it is put in words. "2:12" is thus an eMapName task, whose 12 is looked up in
// MapDesDataConfig.
TEST_F(TableTest, TasksPutTheirTargetInWords) {
    Write("TaskDataConfig", R"([
{"id": 1, "type": "eNum"},
{"id": 2, "type": "eMapName"},
{"id": 3, "type": "eBoss"},
{"id": 4, "type": "eVarnok"},
{"id": 5, "type": "eArena"},
{"id": 6, "type": "eRecharge"}
])");
    Write("MapDesDataConfig", R"({"id": 12, "Name": "Ford"})");
    Write("MoneyDataConfig", R"({"id": 3, "CNY": 30})");
    Write("TextDataConfig", R"({"id": 1, "Name": "BossChanllengeConfig_LevelText_3", "chinese": "hard"})");
    const auto daily = [](const char* taskid) {
        DailyTaskConfig task;
        task.taskid = taskid;
        return task;
    };
    const auto fourteen = [](const char* taskid) {
        FourteenTaskConfig task;
        task.taskid = taskid;
        return task.GetTargetString();
    };
    EXPECT_EQ(daily("1:40").GetTargetString(), "40");
    EXPECT_EQ(daily("2:12").GetTargetString(), "Ford");
    // A map without a description still gives a readable text that names the missing id.
    EXPECT_EQ(daily("2:13").GetTargetString(), "未配置:13");
    EXPECT_EQ(daily("3:3").GetTargetString(), "3");
    // An empty taskid counts as target 0 instead of failing.
    EXPECT_EQ(daily("").GetTargetString(), "0");
    // The same boss target reads differently by kind of task: the daily one shows the number 3,
    // this one the text whose name ends in that number. Without such a text, as for 8, the result
    // is empty.
    EXPECT_EQ(fourteen("3:3"), "hard");
    EXPECT_EQ(fourteen("3:8"), "");
    EXPECT_EQ(fourteen("5:7"), "7");
    MonthTaskConfig month;
    // Here the task is a map from task row to target, not a text. Row 4 is of type eVarnok, and no
    // description exists for 9.
    month.taskid = {{4, 9}};
    EXPECT_EQ(month.GetTargetString(), "未配置:9");
    TaskTeamConfig team;
    team.taskid = "6:3:20";
    // The 3 is the id of a MoneyDataConfig row, so the text is its CNY price of 30.
    EXPECT_EQ(team.GetTargetString(), "30");
    EXPECT_EQ(team.GetTargetCount(), 3);
    team.type = 1;
    // The type of the team task picks the number that is the count: the second of "6:3:20" by
    // default, the third for type 1.
    EXPECT_EQ(team.GetTargetCount(), 20);
    EXPECT_EQ(team.GetAchievePercent(), 0);

    // Maps are reached or not.
    EXPECT_EQ(daily("2:12").GetShowTargetCount(), 1);
    // Progress on a map task is a map id, not an amount. 11 falls short of map 12 and shows 0 of
    // 1, while the number task below shows the 11 as it is.
    EXPECT_EQ(daily("2:12").GetShowCount(11), 0);
    EXPECT_EQ(daily("2:12").GetShowCount(12), 1);
    EXPECT_EQ(daily("1:40").GetShowCount(11), 11);
}

TEST_F(TableTest, IdsTellTheKindByTheirRange) {
    // The ids sit on the edges of the ranges, where an off-by-one would show: 9999 is still an
    // item and 10000 already a hero. Negative ids count as items, and 30000 falls into a gap that
    // belongs to no kind.
    for (const auto& [id, type] : {std::pair(-1, EItemType::eItem),
                                   {9999, EItemType::eItem},
                                   {10000, EItemType::eHero},
                                   {29999, EItemType::eSolider},
                                   {30000, EItemType::eNone},
                                   {89999, EItemType::eRelic},
                                   {99999, EItemType::eNone},
                                   {100000, EItemType::eHead},
                                   {119999, EItemType::eTitle},
                                   {120000, EItemType::eFrame},
                                   {130000, EItemType::eNone}})
        EXPECT_EQ(ItemConfig::GetItemType(id), type) << id;
    // Task ids have ranges of their own, unrelated to those of items. 99 is the last daily task
    // and 100 the first weekly one; 0 and 10000 lie outside at either end.
    for (const auto& [id, type] : {std::pair(0, ETaskType::eNone),
                                   {99, ETaskType::eDailyTask},
                                   {100, ETaskType::eWeekTask},
                                   {499, ETaskType::eAchieve},
                                   {500, ETaskType::eFourteenDay},
                                   {1999, ETaskType::eMontyTask},
                                   {9999, ETaskType::eStarTask},
                                   {10000, ETaskType::eNone}})
        EXPECT_EQ(TaskType::Get(id), type) << id;
}

TEST_F(TableTest, PricesAndLimitsInWords) {
    Write("MoneyDataConfig", R"([
{"id": 1, "CNY": 45, "USD": 0.99}
])");
    // Halving drops the fraction: 45 gives 22, not 22.5. The sign also differs from the full-width
    // one that PriceText puts before its yuan prices.
    EXPECT_EQ(MoneyConfig::GetCNYStringHalf(1), "¥22");
    EXPECT_EQ(MoneyConfig::GetUSDString(1), "$0.99");
    // A missing row gives a price of zero rather than an error.
    EXPECT_EQ(MoneyConfig::GetUSDString(2), "$0.00");

    Write("RechargeAllDataConfig", R"([
{"id": 1, "type": "ePackage", "searchId": 11, "money": 1},
{"id": 2, "type": "ePackage", "searchId": 12, "money": 9},
{"id": 3, "type": "ePackage", "searchId": 13, "param": {"2": 60}},
{"id": 4, "type": "ePackage", "searchId": 14}
])");
    // The player owns 59 of item 2, one less than the 60 that package 13 costs.
    ThePlayer->ItemCount = [](int32_t item) { return int64_t(item == 2 ? 59 : 0); };
    PackageConfig package;
    // Packs the three results into one string, so that a case fits on a line. It changes the id of
    // the shared package, which keeps the last one asked for.
    const auto price = [&](int32_t id, bool rmb) {
        package.id = id;
        const auto [text, inDiamonds, canBuy] = package.PriceText(rmb);
        return text + (inDiamonds ? " diamonds" : "") + (canBuy ? "" : ", too many");
    };
    // The package id is matched with searchId, not with the row's id: 11 leads to recharge row 1,
    // whose money 1 is the price row with 45 CNY.
    EXPECT_EQ(price(11, true), "￥45");
    EXPECT_EQ(price(11, false), "$0.99");
    // Gaps in the tables remain visible in the price: a missing money row is named, and a package
    // without a recharge row gets a text of its own. Row 14 exists but has no price, so its text
    // is empty.
    EXPECT_EQ(price(12, true), "无Money配置9");
    EXPECT_EQ(price(13, true), "60 diamonds, too many");
    EXPECT_EQ(price(14, true), "");
    EXPECT_EQ(price(15, true), "无价格配置");

    package.limit = {{PackageConfig::ELimitBuy::eWeek, 2}};
    ThePlayer->PackagesBought = [](int32_t id) { return id == 16 ? std::optional(2) : std::nullopt; };
    // The package still has id 15 from the last price, for which PackagesBought has no count. The
    // 1 passed in is used instead, giving 1 of 2.
    EXPECT_EQ(package.GetLimitText(1).Text, "124(1/2)");
    EXPECT_FALSE(package.GetLimitText(1).IsReached);
    package.id = 16;
    // For package 16 the known count of 2 goes before the 1 passed in, so the limit is reached.
    EXPECT_TRUE(package.GetLimitText(1).IsReached);
    package.limit = {{PackageConfig::ELimitBuy::eNone, 2}};
    EXPECT_EQ(package.GetLimitText(1).Text, "");

    RechargeCardConfig card;
    card.day = 30;
    card.giftItem = {{2, 300}};
    card.lastItem = {{5, 1}};
    // Only item 2 counts as diamonds, so the daily item 5 adds nothing.
    EXPECT_EQ(card.AllGetDiamond(), 300);
    card.lastItem[2] = 100;
    // The daily items count once for each day: 300 + 30 * 100 = 3300.
    EXPECT_EQ(card.AllGetDiamond(), 3300);
}

TEST_F(TableTest, FundsAreInThePhaseOfTheNextMap) {
    Write("FundDataConfig", R"([
{"id": 1, "Type": "EMain", "Condition": 100, "Phase": 1},
{"id": 2, "Type": "EMain", "Condition": 150, "Phase": 2},
{"id": 3, "Type": "ECollect", "Condition": 10010, "Phase": 4},
{"id": 4, "Type": "EMain", "Condition": 300, "Phase": 3}
])");
    // Static, because the lambda below captures nothing and could not read an ordinary local
    // variable.
    static int32_t map;
    ThePlayer->MainMap = ThePlayer->CollectMap = [] { return map; };
    map = 120;
    // Map 120 is past the condition 100 and short of 150, so the row with 150 gives the phase.
    // Rows of the other type are passed over.
    EXPECT_EQ(FundConfig::GetMainMaxPhase(), 2);
    map = 400;
    // Beyond the last condition, 300, the phase stays that of the last row.
    EXPECT_EQ(FundConfig::GetMainMaxPhase(), 3);
    map = 10005;
    EXPECT_EQ(FundConfig::GetCollectMaxPhase(), 4);
    map = 10011;
    EXPECT_EQ(FundConfig::GetCollectMaxPhase(), 4);
}

TEST_F(TableTest, PlacesBandsAndBonds) {
    Write("AwardArenaDataConfig", R"([
{"id": 1, "rank": {"3": 1}},
{"id": 2, "rank": {"10": 4}, "sameaward": {"7": 1}},
{"id": 3, "rank": {"50": 11}, "sameaward": {"7": 1}},
{"id": 4, "rank": {"90": 51}}
])");
    // The key of rank is the last place of a band and its value the first, so {"10": 4} covers
    // places 4 to 10. Place 91 is behind the last band and finds no row.
    for (const auto& [place, row] : {std::pair(1, 1), {3, 1}, {4, 2}, {50, 3}, {91, 0}})
        EXPECT_EQ(IdOf(AwardArenaConfig::GetConfigByRank(place)), row) << place;
    // A row is listed if its sameaward has not occurred before. Row 3 repeats that of row 2, and
    // row 4 has none, just like row 1.
    EXPECT_THAT(IdsOf(AwardArenaConfig::GetAwardArenaConfigs()), ElementsAre(1, 2));

    Write("RankVarnokDataConfig", R"([
{"id": 1, "rankStart": 0, "rankEnd": 100},
{"id": 2, "rankStart": 100, "rankEnd": 300}
])");
    // A band includes its start but not its end, so a score of 100 belongs to row 2 alone, and 300
    // to none.
    for (const auto& [score, row] : {std::pair(99, 1), {100, 2}, {300, 0}})
        EXPECT_EQ(IdOf(RankVarnokConfig::GetRankByCount(score)), row) << score;

    Write("BondArenaDataConfig", R"([
{"id": 10, "activation": "5:2"},
{"id": 11, "activation": "5:4"},
{"id": 12, "activation": "5:6"},
{"id": 22, "activation": "5:1"}
])");
    // Asked twice: a search leaves the table as it is.
    for (int time = 0; time < 2; ++time)
        for (const auto& [count, row] : {std::pair(1, 0), {2, 10}, {5, 11}, {9, 12}})
            EXPECT_EQ(IdOf(BondArenaConfig::GetBondByNum(5, count)), row) << count;
    EXPECT_EQ(BondArenaConfig::GetBondActivation(27), std::nullopt);
}

TEST_F(TableTest, AuctionsNameTheirGoodsInTexts) {
    Write("AuctionDataConfig", R"([
{"id": 1, "item": "1:30:1", "rank": 4},
{"id": 2, "item": "5", "rank": 4, "playerItem": 1},
{"id": 3, "item": "1:40:1", "rank": 4, "playerItem": 1, "add": "3:20,4:30"}
])");
    // Row 1 names item 30 but lacks playerItem, so it is not offered to players.
    EXPECT_EQ(IdOf(AuctionConfig::FindDataByType(30)), 0);
    EXPECT_EQ(IdOf(AuctionConfig::FindDataByType(40)), 3);
    // A Rank picks another overload, which searches by rank instead of by item. Row 1 has the rank
    // too, but is again left out for want of playerItem.
    EXPECT_EQ(IdOf(AuctionConfig::FindDataByType(Rank::Epic)), 2);
    // Items without such a row drop out, while the others keep their amounts.
    EXPECT_EQ(AuctionConfig::GetCanSellItem({{30, 1}, {40, 2}}), (SerializationConfigBase::IntMap{{40, 2}}));
    // A copy, because rows of the table are const and add is changed below.
    AuctionConfig row = *AuctionConfig::FindDataByType(40);
    // Key and value come from the first pair of "3:20,4:30". A text without a colon is a key
    // alone.
    EXPECT_EQ(row.GetMapKey(), 3);
    EXPECT_EQ(row.GetMapValue(), 20);
    row.add = "50";
    EXPECT_EQ(row.GetMapKey(), 50);
}

TEST_F(TableTest, StonesRaiseMythicLevels) {
    Write("EquipmentMythDataConfig", R"([
{"id": 1, "spend": {"7": 10}},
{"id": 2, "spend": {"7": 20}},
{"id": 3, "spend": {"7": 30}, "baseatt": ["3:2:1.5:4"]}
])");
    // Adds up the spending of the rows below the level: level 3 takes 10 + 20 = 30. Past the last
    // row the sum stays at 60.
    for (const auto& [level, stones] : {std::pair(1, 0), {3, 30}, {9, 60}})
        EXPECT_EQ(EquipmentMythConfig::StoneNum(level), stones) << level;
    // Pays level by level from level 1 while the stones last. 25 stones pay the 10 of row 1, and
    // the 15 left don't cover the next 20, so level 2 is reached. With 60 or more, the level ends
    // one above the last row.
    for (const auto& [stones, level] : {std::pair(9, 1), {25, 2}, {30, 3}, {100, 4}})
        EXPECT_EQ(EquipmentMythConfig::CanGetLevel(1, stones), level) << stones;
    EXPECT_THAT(DataConfig::GetConfig<EquipmentMythConfig>(3)->baseatt, ElementsAre(SlotBonus{3, 2, 1.5f, 4}));
}

TEST_F(TableTest, SoldiersAndHeroesGiveTheirAttributes) {
    Write("SoldierDataConfig", R"([
{"id": 20001, "rank": "Epic", "hp": 80},
{"id": 20002, "rank": "Epic"},
{"id": 20003, "rank": "Rare"}
])");
    Write("StarDataConfig", R"([
{"id": 1, "soldier": 20001, "level": 0, "battleSkill": [0, 7]},
{"id": 2, "soldier": 20001, "level": 50, "battleSkill": [8]},
{"id": 3, "soldier": 20002, "level": 1, "attribute_all": ["2:15"]}
])");
    const SoldierConfig& soldier = *SoldierConfig::Get(20001);
    EXPECT_EQ(soldier.GetSoldierAttributeDetail()->hp, 80);
    // Skills come from the star row of level 0, without its zeros. The monster's version takes the
    // row of level 50 instead.
    EXPECT_THAT(soldier.GetSoldierAttributeDetail()->battleSkill, ElementsAre(7));
    EXPECT_THAT(soldier.GetMonsterSoldierAttributeDetail()->battleSkill, ElementsAre(8));
    // The only star row of this soldier has level 1, so there is none of level 0 to take skills
    // from.
    EXPECT_THAT(SoldierConfig::Get(20002)->GetSoldierAttributeDetail()->battleSkill, ElementsAre());
    EXPECT_THAT(Log(), ElementsAre(testing::HasSubstr("StarDataConfig.json:4: attribute_all[0]")));

    HeroConfig hero;
    hero.skill = {{5, "a"}, {-1, "a"}, {7, "b"}};
    // Neither the negative id nor the skill with the other text gets through.
    EXPECT_THAT(hero.GetHeroAttributeDetail()->skill, ElementsAre(5));

    // The weight of a card depends on who fights, and on the hero of this battle.
    Write("SoldierWeightDataConfig",
          R"({"id": 1, "SRweight": ["0:3:10", "2:5:5"], "SRweightTiangong": ["0:9:1"], "Rweight": ["0:0:4"]})");
    static std::vector<int32_t> soldiers;
    static int32_t heroId, borrowed;
    soldiers = {20001, 20002};
    ThePlayer->FieldedSoldiers = [] { return soldiers; };
    ThePlayer->HeroId = [] { return heroId; };
    ThePlayer->BorrowedSoldier = [] { return borrowed; };
    const SoldierWeightConfig& weight = *SoldierWeightConfig::Get(1);
    // A weight reads as lowest count, highest count, weight. Two Epic soldiers are fielded, and 2
    // lies both in 0 to 3 and in 2 to 5, so 10 and 5 are added.
    EXPECT_EQ(weight.TotalConfigWeight(Rank::Epic), 15);
    EXPECT_EQ(weight.TotalConfigWeight(Rank::Myth), 0);
    heroId = 10007;
    // With this hero the Tiangong list replaces the usual one instead of adding to it.
    EXPECT_EQ(weight.TotalConfigWeight(Rank::Epic), 1);
    heroId = 10001, borrowed = 20003;
    // The one Rare range runs from 0 to 0, so a weight of 4 means that the borrowed Rare soldier
    // was not counted.
    EXPECT_EQ(weight.TotalConfigWeight(Rank::Rare), 4);
    EXPECT_THAT(Log(), ElementsAre("不可能为0数量"));
}

TEST_F(TableTest, DropsFollowTheirWeights) {
    // With fixed seeds each run draws the same numbers, so the tolerances below cannot fail by
    // chance.
    const Engine::FixedRandomSeeds seeds(1);
    constexpr int draws = 20000;
    LevelMonsterConfiguration group;
    group.monsterDrop = {{{1, 30}, {2, 20}}, {{3, 100}}};
    std::map<int32_t, int> drops;
    for (int i = 0; i < draws; ++i)
        for (const int32_t item : group.GetMonsterDrop()) ++drops[item];
    // The shares fit a draw from 0 to 100, both included, which makes 101 values. Item 1 with 30
    // takes the 31 values 0 to 30, item 2 the next 20, and the rest give nothing. The second list
    // is drawn for separately, and its 100 covers the whole range.
    EXPECT_NEAR(drops[1], draws * 31 / 101, draws / 50);
    EXPECT_NEAR(drops[2], draws * 20 / 101, draws / 50);
    EXPECT_EQ(drops[3], draws);

    ItemInGameConfig chest;
    chest.chestItemDrop = {{10015, 100}, {10016, 100}, {20, -1}};
    // The long ids lose their last digit, so 10015 and 10016 both become 1001. The item with a
    // chance of -1 is not given.
    EXPECT_THAT(chest.GetTreasureResult(), ElementsAre(1001, 1001));
    chest.chestItemDrop = {{5, 1}, {6, 3}};
    int sixes = 0;
    for (int i = 0; i < draws; ++i) sixes += chest.GetSingleItemTreasureResult() == 6;
    // Here the numbers are relative weights: 3 out of 1 + 3 makes three quarters.
    EXPECT_NEAR(sixes, draws * 3 / 4, draws / 50);
}

TEST_F(TableTest, CopiedCameraMovesStartAnew) {
    CameraConfiguration move;
    move.cameraFinalSize = 12;
    move.isUsed = true;
    // The copy takes over the settings but not the mark of use, so a move that has been used can
    // serve as a template for a fresh one.
    const CameraConfiguration copy = move;
    EXPECT_EQ(copy.cameraFinalSize, 12);
    EXPECT_FALSE(copy.isUsed);
}

TEST(RowImport, ReadsExportedRows) {
    SoulSealConfig row;
    // Exported rows may hold values as text: the rank by name, the map in brackets, and the number
    // 3 in quotes. A key the row has no field for is passed over.
    ImportRow(Engine::Json::Parse(R"({"id": 7, "rank": "Epic", "item": "[220:5,1:30]", "star": "3", "other": 1})"),
              row);
    EXPECT_EQ(row.id, 7);
    EXPECT_EQ(row.rank, Rank::Epic);
    EXPECT_EQ(row.item, (SerializationConfigBase::IntMap{{220, 5}, {1, 30}}));
    EXPECT_EQ(row.star, 3);
    EXPECT_EQ(row.GetJsonName(), "soulsealconfig_tbsoulsealconfig");
}
