/*
 * Checks which cards CardDraw offers in a battle, with what weight and in what order. The fixture
 * replaces the tables by a few rows, so that each weight can be reckoned by hand, and sets the
 * shared battle state that the draw reads. One test changes this state step by step and compares
 * all candidates; the other looks at the three cards drawn from them.
 */
#include "game/Screens/Battle/CardDraw.h"

#include "game/Account/State/HeroState.h"
#include "game/Battle/InGamingData.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData;

namespace {

// Of the soldiers, 20001 can come at once, 20002 needs 20001 to have learned something, and 20003
// has weight 0 and is never a candidate. Enhancement 2 needs one learned before it. Skill 11 leads
// to 12, which leads nowhere.
class CardDrawTest : public FormTest {
protected:
    CardDrawTest() {
        Replace("SoldierDataConfig", {R"({"id": 20001, "rank": "Rare", "weight": 80, "selectCardTags": ["Knight"],
                                          "profession": "Knight", "enhancementList": [1, 2]})",
                                      R"({"id": 20002, "rank": "Epic", "weight": 4, "formula": {"20001": 1}})",
                                      R"({"id": 20003, "rank": "Rare", "weight": 0})"});
        Replace("SoldierEnhancementDataConfig",
                {R"({"id": 1, "soldierId": 20001, "weight": 50, "selectCardTags": ["Knight", "Rare"]})",
                 R"({"id": 2, "soldierId": 20001, "weight": 10, "formula": ["20001:1"]})"});
        Replace("SkillDataConfig", {R"({"id": 11, "nextLevelID": 12, "weight": 30})", R"({"id": 12, "weight": 60})"});
        Replace("SoldierWeightDataConfig", {R"({"id": 0})"});
        InGamingData::ClearStatistics();
        // 20001 is in the line-up twice, yet the tests expect a single card for it.
        for (const int32_t id : {20001, 20002, 20003, 20001})
            InGamingData::lineupSoldierConfigs.push_back(SoldierConfig::Get(id));
        PlayerSelfDatabase::level = 0;
    }
    ~CardDrawTest() override {
        // This state is static and outlives the fixture, so what a test has banned or made heavier
        // would change the cards of the next one.
        InGamingData::ClearStatistics();
        InGamingData::weightUpCard.clear();
        InGamingData::mapWeightUpSoldier.clear();
        ForbiddenUIFormState::mBanIDs.clear();
    }
    static void Field(int32_t soldier, int32_t enhanced) {
        // Replaces the soldier's earlier entry, so a later step can raise what he has learned. The
        // limit is 3: with enhanced at 3 he is full.
        PlayerSelfDatabase::soldiers[soldier] = std::make_shared<VK_Base::SoldierInGameData>(
            VK_Base::SoldierInGameData{.num = 4, .isOnly = true, .enhancementTime = enhanced, .enhancementMaxTime = 3});
    }
    static std::string Cards() {
        std::string all;
        // Keeps the order of the candidates, so the tests check that as well.
        for (const auto& card : CardDraw::Candidates())
            all += Engine::Format("{0} {1}: {2}; ", card->type, card->id, card->weight);
        return all;
    }
};

}  // namespace

TEST_F(CardDrawTest, WhatIsOfferedDependsOnTheBattle) {
    // The steps build on each other; nothing is undone unless a step does it. The card of skill 11
    // has the weight of 12, the level it would bring: 60, not 30. A wish of 25 is a percentage: 80
    // becomes 100. The ban of 20001 stays to the end, but doesn't stop the enhancements once he is
    // on the field.
    const struct {
        const char* When;
        std::function<void()> Change;
        const char* Cards;
    } steps[] = {
        {"nobody is there", [] {}, "Soldier 20001: 80; "},
        {"the hero has a skill", [] { PlayerSelfDatabase::skills = {11}; }, "Soldier 20001: 80; PlayerSkill 11: 60; "},
        {"the skill is at its end", [] { PlayerSelfDatabase::skills = {12}; }, "Soldier 20001: 80; "},
        {"the level wants it", [] { InGamingData::mapWeightUpSoldier[20001] = 25; }, "Soldier 20001: 100; "},
        {"it is banned", [] { ForbiddenUIFormState::mBanIDs[20001] = Rank::Rare; }, ""},
        {"it has come", [] { Field(20001, 0); }, "SoldierEnhancement 1: 50; "},
        {"its tags are liked, each cut to a whole number",
         [] {
             // Enhancement 1 has both tags. Ten percent of 50 would be 5 for each, but 58 leaves 4
             // for each, since the shares are cut one by one. Enhancement 2 has no tags and stays
             // at 10 in the next step.
             InGamingData::weightUpCard = {{SelectCardTag::Knight, 10.f}, {SelectCardTag::Rare, 10.f}};
         },
         "SoldierEnhancement 1: 58; "},
        {"it has learned something", [] { Field(20001, 1); },
         "SoldierEnhancement 1: 58; SoldierEnhancement 2: 10; Soldier 20002: 4; "},
        {"half a card more is rounded to the even one",
         [] {
             InGamingData::mapWeightUpSoldier[20002] = 12;
             // Takes the liking of the tags away again, so enhancement 1 falls from 58 back to 50.
             InGamingData::weightUpCard.clear();
         },
         "SoldierEnhancement 1: 50; SoldierEnhancement 2: 10; Soldier 20002: 4; "},
        {"it can't learn more", [] { Field(20001, 3); }, "Soldier 20002: 4; "},
        {"its owner has given it 35 stars",
         [] {
             auto& owned = VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos.emplace_back();
             owned.id = 20002;
             owned.star = 35;
             owned.firstCardFinish = true;
         },
         "Soldier 20002: 5; "},
    };
    for (const auto& [when, change, cards] : steps) {
        change();
        EXPECT_EQ(Cards(), cards) << when;
    }
}

TEST_F(CardDrawTest, ThereAreAlwaysThreeCards) {
    const auto types = [](const LevelCards& first = {}) {
        std::string all;
        for (const auto& card : CardDraw::Draw(first))
            all += Engine::ToText(card->type) + std::to_string(card->id) + " ";
        return all;
    };
    // One candidate gives one card. It isn't repeated; healing fills the other places.
    EXPECT_EQ(types(), "Soldier20001 Healing0 Healing0 ");
    InGamingData::levelUpForceAddSoldier = {0, 20003};  // a promise, kept once
    // The promised soldier comes in spite of his weight of 0, and in place of 20001, not beside
    // him.
    EXPECT_EQ(types(), "Soldier20003 Healing0 Healing0 ");
    EXPECT_EQ(types(), "Soldier20001 Healing0 Healing0 ");
    // What a lesson offers comes first, but nobody whom the player hasn't got.
    auto& soldiers = VK_Base::Data::AccountInfo::GetInstance().accountSoldierAttributeDetails;
    soldiers.push_back(SoldierConfig::Get(20002)->GetSoldierAttributeDetail());
    const auto card = [](int32_t id) { return std::make_shared<LevelCard>(CardType::Soldier, id, 100); };
    // 20003 isn't owned and drops out, though he was named first. 20002 comes without what his
    // formula asks for, and the usual draw fills up behind him.
    EXPECT_EQ(types({card(20003), card(20002)}), "Soldier20002 Soldier20001 Healing0 ");
}
