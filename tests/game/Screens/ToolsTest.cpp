/*
 * Feeds small made-up tables and a made-up account to the helpers behind the screens, and compares
 * names, prices, draws, cooldowns and combat power with numbers worked out by hand. Replace puts
 * rows in place of a config table, and Account() gives the shared account that the helpers read
 * for themselves, so both have to be filled before a helper is called. Some results come back as
 * return values, while the red points of the chests are left in static battle data. The cooldown
 * test also changes a static bonus and starts the entity world, and it puts both back at its end.
 */
#include "engine/Core/Random.h"
#include "engine/Platform/Services.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/Tools/AttributeTools.h"
#include "game/Account/Tools/CombatPower.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Account/Tools/RandomTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/S2CLookAdBefore.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using namespace VK_Base::Data;
using testing::ElementsAre;
using testing::Pair;

namespace {

// Account() hands out a reference to the singleton, not a copy, so what a test writes there is
// what the helpers find.
class ToolsTest : public FormTest {
protected:
    AccountInfo& Account() { return AccountInfo::GetInstance(); }
};

}  // namespace

TEST_F(ToolsTest, NamesThatPlayersCantHave) {
    struct Case {
        const char* Name;
        bool IsRefused;
        int Length;
    };
    // Length is a width, not a count of characters: a Latin letter or an ASCII mark counts one and
    // a Chinese character two. "米拉m" is 2 + 2 + 1 = 5, and "米拉！" is 6 because the full-width mark
    // counts two as well. An empty name is not refused here, so a caller that needs a name has to
    // look at the length too.
    for (const auto& [name, isRefused, length] : {Case{"Mira", false, 4},
                                                  {"米拉m", false, 5},
                                                  {"Mi!ra", true, 5},
                                                  {"米拉！", true, 6},
                                                  {"我卖外挂", true, 8},
                                                  {"who?", false, 5},
                                                  {"", false, 0}}) {
        EXPECT_EQ(VKTools::HaveDetectMaskWord(name), isRefused) << name;
        EXPECT_EQ(VKTools::CharLenght(name), length) << name;
    }
}

TEST_F(ToolsTest, NamesOfChoicesEndWhereTheChoicesEnd) {
    using VK_Base::Occupation;
    EXPECT_EQ(VKTools::GetJobName(Occupation::Special), "全部");
    EXPECT_EQ(VKTools::GetJobName(Occupation::Archer), "弓手");
    // Max is a bound and no occupation, and it gets an empty name instead of an error.
    EXPECT_EQ(VKTools::GetJobName(Occupation::Max), "");
    EXPECT_EQ(VKTools::GetEquipmentPart(EquipmentPart::ClothesEquip), "衣服");
    EXPECT_EQ(VKTools::GetRankNameByRank(Rank::Default), "无");
    EXPECT_EQ(VKTools::GetRankNameByRank(Rank::Champion), "冠军");
    EXPECT_EQ(VKTools::GetJobColor(Occupation::Special), (Engine::Colour{1, 1, 1, 1}));
}

TEST_F(ToolsTest, RewardsAreSortedByKindAndRank) {
    std::vector<int32_t> ids;
    // The order is not that of the ids, since 2 comes before 1, and the list can be shorter than
    // the dictionary: 30001 goes in and doesn't come out.
    for (const auto& one : VKTools::ChangeDicRewardToList({{30001, 1}, {1, 2}, {20003, 1}, {2, 1}, {10002, 1}}))
        ids.push_back(one.id);
    EXPECT_THAT(ids, ElementsAre(10002, 20003, 2, 1));  // diamonds are rarer than copper
}

TEST_F(ToolsTest, APriceThatNamesAnItemTwiceIsAnError) {
    // Each triple is rank:item:count. Epic takes those that begin with 4, which gives 2000 of item
    // 1 and 7 of item 2. Legend meets 6:1:1 and 6:1:2, which name item 1 twice, and throws. The
    // bad pair does no harm to the other ranks of the same row, and a rank without a triple has an
    // empty price.
    Replace("ParamDataConfig", {R"({"id": 111, "param": "3:1:500,4:1:2000,4:2:7,6:1:1,6:1:2"})"});
    EXPECT_EQ(VKTools::GetPriceByRank(Rank::Epic), (SerializationConfigBase::IntMap{{1, 2000}, {2, 7}}));
    EXPECT_TRUE(VKTools::GetPriceByRank(Rank::Myth).empty());
    EXPECT_THROW(VKTools::GetPriceByRank(Rank::Legend), std::runtime_error);
}

// Chests of a chapter, by the share of its maps that were passed.
TEST_F(ToolsTest, ChestsWaitAsTheChapterIsPassed) {
    Replace("BigmapDataConfig",
            {R"({"id": 1, "box1": {"1": 1}, "box2": {"1": 1}, "box3": {"1": 1}, "box4": {"1": 1}})"});
    Replace("MapDataConfig",
            {R"({"id": 1, "chapter_id": 1})", R"({"id": 2, "chapter_id": 1})", R"({"id": 3, "chapter_id": 1})",
             R"({"id": 4, "chapter_id": 1})", R"({"id": 9001, "chapter_id": 1})"});
    // Three of the four ordinary maps are passed, which earns three chests. Map 9001 has the same
    // chapter_id but must not count, or the share would be 3 of 5 instead of 3 of 4. The 1 among
    // the chests already taken is an index from zero, so it is the second chest that no longer
    // waits, and the fourth is not earned yet.
    Account().accountMapInfos = {{1, 1, 0}, {2, 5, 0}, {3, 1, 0}, {4, 0, 0}, {9001, 0, 0}};
    Account().accountMainLevelChapterInfos = {{1, {1}}};
    VKTools::GetRedPointByMapBoxes();
    EXPECT_THAT(VK_Base::InGamingData::MainLevelBoxesRed.at(1), ElementsAre(true, false, true, false));
}

TEST_F(ToolsTest, WhoMayWearAPiece) {
    Replace("EquipmentDataConfig", {R"({"id": 30001, "equipment": "RingEquip", "profession": "Archer"})"});
    Replace("HeroDataConfig", {R"({"id": 10001, "profession": "Archer"})", R"({"id": 10002, "profession": "Knight"})"});
    EquipmentInfo ring;
    ring.id = 30001;
    // Both heroes have 7 in their lists and only the Knight has 8 as well. Once entry 501 has
    // lifted the limit on the profession, that is why CanEquipmentAndEmpty still turns him away
    // while CanEquipment lets him pass.
    Account().accountHeroInfos = {{10001, {7}, {}, {}, {}}, {10002, {7, 8}, {}, {}, {}}};
    EXPECT_TRUE(VKTools::CanEquipment(ring, 10001));
    EXPECT_TRUE(VKTools::CanEquipmentAndEmpty(ring, 10001));
    EXPECT_FALSE(VKTools::CanEquipment(ring, 10002));
    ring.equipmentEntrys.push_back({501, {}});  // for all
    EXPECT_TRUE(VKTools::CanEquipment(ring, 10002));
    EXPECT_FALSE(VKTools::CanEquipmentAndEmpty(ring, 10002));  // he wears another
    EXPECT_FALSE(VKTools::CanEquipmentAndEmpty(ring, 10003));  // not the player's
}

TEST_F(ToolsTest, TheHeroOfALevelIsAfterwardsOneWhomThePlayerHas) {
    using namespace HeroId;
    // Maren is the gift until the player has her, and then it is Oskar, even if he is owned
    // already, as the last case shows.
    const std::pair<std::vector<int32_t>, int32_t> cases[] = {
        {{}, Maren}, {{Ilva}, Maren}, {{Oskar}, Maren}, {{Maren}, Oskar}, {{Oskar, Maren, Ilva, Dunstan}, Oskar}};
    for (const auto& [owned, gets] : cases) {
        auto& heroes = Account().accountHeroInfos;
        heroes.clear();
        for (const int32_t hero : owned) heroes.emplace_back().id = hero;
        EXPECT_EQ(MainLevelUIFormState::GiftHero(false), gets);
        heroes.emplace_back().id = gets;
        // The flag tells GiftHero that the gift is already in the account. With {} the gift is
        // Maren, and asking with false once she is there would name Oskar, whom the player doesn't
        // have.
        EXPECT_TRUE(FindId(heroes, MainLevelUIFormState::GiftHero(true)));
    }
}

TEST_F(ToolsTest, DrawsByWeightEndAndDontRepeat) {
    VKTools::Weights cards;
    // Only cards 2 and 4 have any weight, yet four are drawn below. The draw has to fill up with
    // cards of weight 0 without repeating one, and without looping for a third weighted card that
    // doesn't exist.
    for (const int32_t weight : {0, 3, 0, 1, 0}) {
        cards.push_back(std::make_shared<DataWight>());
        cards.back()->id = static_cast<int32_t>(cards.size());
        cards.back()->weight = weight;
    }
    const Engine::FixedRandomSeeds seeds(1);
    std::map<int32_t, int> first;
    for (int i = 0; i < 400; ++i) {
        const auto drawn = VKTools::GetRandomItems(cards, 4);
        std::set<int32_t> ids;
        for (const auto& card : drawn) ids.insert(card->id);
        ASSERT_EQ(ids.size(), 4u);
        ASSERT_TRUE(ids.contains(2) && ids.contains(4));
        ++first[drawn.front()->id];
        ASSERT_EQ(VKTools::GetRandomResult({{1, 0}, {2, 5}, {3, 0}}), 2);
        ASSERT_EQ(VKTools::GetRandomList(cards, 2).size(), 2u);
    }
    // Card 2 has 3 of the 4 parts of the weight, so it should come first in about 300 of 400
    // draws, and the bounds leave 40 on either side. The map may hold no other keys than 2 and 4,
    // so a card without weight never leads while a weighted one is left.
    EXPECT_THAT(first, ElementsAre(Pair(2, testing::AllOf(testing::Gt(260), testing::Lt(340))), Pair(4, testing::_)));
}

TEST_F(ToolsTest, SkillsComeBackSoonerByTheBonusesOfBattleAndUnit) {
    AI::SkillExtAttributeData::msFriendExtAttribute.mCDRate = -20;
    Varnok::EntityWorldManager::Initialize();
    auto& world = Varnok::EntityWorldManager::World();
    const auto soldier = std::make_shared<VK_Base::SoldierAttributeDetail>();
    soldier->id = 20001;
    soldier->StarAttribute->mSkillCDRate = -30;
    soldier->InitClear();
    Account().accountSoldierAttributeDetails = {soldier};
    // The bonuses are percentages that are added before they are applied: 10 s less 20 + 30
    // percent is 5 s, where one after the other would give 5.6 s. A unit without a friendly tag
    // gets just the 20 percent of the battle, hence 8 s.
    const std::pair<Engine::ComponentTypes, float> sides[] = {
        {Engine::TypesOf<Varnok::FriendTag>(), 5}, {Engine::TypesOf<Varnok::FriendMonsterTag>(), 5}, {{}, 8}};
    for (const auto& [tags, seconds] : sides) {
        const Engine::Entity unit = world.Create();
        VK_Battle::AttributeDataComponent attributes;
        attributes.id = 20001;
        world.Add(unit, attributes);
        world.Add(unit, tags);
        EXPECT_FLOAT_EQ(VKTools::CDTime(unit, 10), seconds);
    }
    // The world and the bonus are static and would reach into later tests. The checks above are
    // EXPECT and not ASSERT, so a failed one still gets here.
    Varnok::EntityWorldManager::Exit();
    AI::SkillExtAttributeData::InitClear();
}

TEST_F(ToolsTest, CombatPowerCountsWhatIsWorthSomething) {
    Replace("AttributeDataConfig", {R"({"id": 1, "pt": 10})", R"({"id": 12, "pt": 4})"});
    Replace("ParamDataConfig",
            {R"({"id": 291, "param": "2"})", R"({"id": 293, "param": "3"})", R"({"id": 297, "param": "1"})"});
    Replace("SoldierDataConfig", {R"({"id": 20001, "rank": "Rare"})", R"({"id": 20002, "rank": "Limit"})"});
    Replace("SkillDataConfig", {R"({"id": 7, "level": 2})"});
    // Takes the detail as auto, because heroes and soldiers have different types but the same
    // fields to fill.
    const auto unit = [](auto detail, int32_t id) {
        detail->id = id;
        detail->atk = 5;
        detail->hpRecover = 0.5f;
        detail->InitClear();
        return detail;
    };
    Account().accountHeroAttributeDetails = {unit(std::make_shared<VK_Base::HeroAttributeDetail>(), 19999)};
    Account().accountSoldierAttributeDetails = {unit(std::make_shared<VK_Base::SoldierAttributeDetail>(), 20001),
                                                unit(std::make_shared<VK_Base::SoldierAttributeDetail>(), 20002)};
    // An attack of 5 at 10 points and a recovery of 0.5 at 4 points make 52. The Rare soldier
    // counts double, 104, and the Limit one once. Ids without a detail in the account are worth 0
    // and no error.
    const std::pair<int32_t, float> powers[] = {{-1, 0},      {0, 0},      {10001, 0}, {19999, 52},
                                                {20001, 104}, {20002, 52}, {20003, 0}};
    for (const auto& [id, power] : powers) EXPECT_FLOAT_EQ(VKTools::GetOnePoint(id), power) << id;
    // A soldier who stands there twice counts twice: 52 + 104 + 104 = 260. What has been learned
    // then makes three times as much of the sum, 780.
    EXPECT_FLOAT_EQ(VKTools::LineupPower({{19999, 20001, 20001}}, {}), 260);
    EXPECT_FLOAT_EQ(VKTools::LineupPower({{19999, 20001, 20001}}, {{7, 8}}), 780);
}
