/*
 * Checks how bonuses reach units during a battle and leave them again: by attribute, for a limited
 * time, for a whole side, through a skill for one profession, and by growth with time or levels.
 * The tests share one pattern. They let the units settle, keep Of as the state at birth, apply
 * something, let time pass and compare the text of Changes. An empty text means that everything is
 * back where it was.
 */
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/TagSkills.h"
#include "tests/game/Rules/Bonuses/BonusFixture.h"

using namespace VK_Battle;
using VK_Base::InGamingData;

namespace {

TEST_F(BonusTest, WhatAnAttributeGivesToThoseOnTheFieldIsTakenBack) {
    // Bonuses of 50 for a soldier with 1000 life: shares of life give +500, while sizes, speed and
    // effects count in hundredths, so 50 is +0.5. The ids in the last row must leave a soldier on
    // the field as he is.
    const struct {
        std::vector<int32_t> Ids;
        const char* Changes;
    } cases[] = {
        {{2}, "attack +50"},
        {{4}, "limit +500, life +500"},
        {{5}, "damage +50"},
        {{6}, "protection +50"},
        {{7}, "strikes +50"},
        {{8}, "calm +50"},
        {{10}, "speed +0.5"},
        {{11}, "strike damage +50"},
        {{25}, "healing +50"},
        {{26}, "size +0.5"},
        {{109}, "effects +0.5"},
        // These count for units to come, or for whoever asks the account.
        {{1, 3, 12, 13, 15, 18, 19, 20, 21, 22, 23, 24, 102, 104, 105, 107, 111, 113, 115, 310, 311}, ""},
    };
    Hero();
    const Entity soldier = Soldier();
    VK_Base::Data::AccountInfo::GetInstance().accountSoldierAttributeDetails = {
        SoldierConfig::Get(20001)->GetSoldierAttributeDetail()};
    Pass(40);
    // One state serves for all ids. Since each bonus is taken back and checked, the next id starts
    // from the same numbers.
    const auto born = Of(soldier);
    for (const auto& [ids, changes] : cases)
        for (const int32_t id : ids) {
            // Target 4 means all soldiers.
            const std::vector<AttributeBonus> bonus = {{id, 50, 4}};
            // The flag tells whether the bonus is given, false, or taken back, true.
            VK_UI::VKTools::ApplyLuckConfigAttributeConfig(bonus, false);
            Pass(40);
            EXPECT_EQ(Changes(born, Of(soldier)), changes) << id;
            VK_UI::VKTools::ApplyLuckConfigAttributeConfig(bonus, true);
            Pass(40);
            EXPECT_EQ(Changes(born, Of(soldier)), "") << id;
        }
}

// As the first soldiers have them, in the battle and on their page.
TEST_F(BonusTest, AFifthMoreOfAFewPointsIsAFifth) {
    // The account holds the same detail object, so an attack written to it below is what the page
    // computes with.
    const auto detail = SoldierConfig::Get(20001)->GetSoldierAttributeDetail();
    VK_Base::Data::AccountInfo::GetInstance().accountSoldierAttributeDetails = {detail};
    const Entity soldier = Soldier();
    std::string fights, shown;
    // The cards add up to 20, 40 and 60 percent and don't multiply. Fractions are cut off: 13
    // becomes 15.6, 18.2 and 20.8, so 15, 18 and 20. Whole results must not slip below through
    // float errors: 15 with a fifth more is 18, not 17.
    for (int card = 0; card < 3; ++card) {
        VK_UI::VKTools::ApplyLuckConfigAttributeConfig({{2, 20, 4}}, false);
        auto& numbers = World().Get<AttributeDataComponent>(soldier);
        for (const int32_t attack : {10, 13, 15}) {
            // Battle and page start from the same base, so both texts have to be equal.
            numbers.atkValue = detail->atk = attack;
            fights += std::to_string(numbers.atk()) + " ";
            shown += std::to_string(detail->realAtk()) + " ";
        }
    }
    EXPECT_EQ(fights, "12 15 18 14 18 21 16 20 24 ");
    EXPECT_EQ(shown, fights);
}

TEST_F(BonusTest, BonusesForATimeAddUpAndEndEachForItself) {
    const Entity soldier = Soldier();
    const auto born = Of(soldier);
    const auto times = World().Buffer<LimitedTimeEnhancementBuffer>(soldier);
    // Its time is over before it counts once: no frame shows the 100. The next is seen in three
    // frames and the last in five, at first together as 10 + 5 = 15.
    times.Add({.time = 0, .atk = 100});
    times.Add({.time = 0.05f, .atk = 10, .strikesCounteract = 2});
    times.Add({.time = 0.09f, .atk = 5});
    std::string attack;
    for (int frame = 0; frame < 7; ++frame) {
        Frame();
        attack += Changes(born, Of(soldier)) + ";";
    }
    EXPECT_EQ(attack, "attack +15, calm +2;attack +15, calm +2;attack +15, calm +2;attack +5;attack +5;;;");
    // A bonus which has ended must leave the buffer too, not just stop counting.
    EXPECT_TRUE(times.IsEmpty());
}

// Each side has a hero, a soldier who was there and one who comes later.
TEST_F(BonusTest, ASideGetsItsBonusesOnceWhoeverComesWhen) {
    InGamingData::msBattleState = EBattleState::eStarted;
    // Indexed by isEnemy: the own hero first, then the other side's.
    const Entity heroes[] = {Hero(), VK_Base::SummonManager::CreateArenaEnemyPlayer({10001, {9, 0, 0}})};
    // Three reaches are mixed: this one is for the whole side, the next for its knights, the last
    // for all friends. The first and last both give attack, 10 + 5, so a missed one shows in the
    // sum.
    const AttributesEnhancementBuffer all{.entity = {}, .atk = 10, .maxHp = 10, .ballisticSize = 50};
    const AttributeLimitEnhancementBuffer knights{.entity = {},
                                                  .enhancementTarget = KillEnhancementType::Occupation,
                                                  .enhancementTargetOccupation = VK_Base::Occupation::Knight,
                                                  .strikes = 3};
    const AttributeLimitEnhancementBuffer everybody{
        .entity = {}, .enhancementTarget = KillEnhancementType::AllFriend, .atk = 5};
    for (const bool isEnemy : {false, true}) {
        // The soldier of the other side is the control: nothing may change on him.
        const Entity first = Soldier(isEnemy), other = Soldier(!isEnemy), hero = heroes[isEnemy];
        Pass(20);
        const auto born = Of(first), otherBorn = Of(other), heroBorn = Of(hero);
        // Works on copies, so the same bonus can be given with 1 and taken back with -1. It comes
        // back as a second entry with opposite sign, not by removing the first.
        const auto give = [&](float times) {
            auto bonus = all;
            auto some = knights;
            auto each = everybody;
            bonus.atk *= times;
            bonus.maxHp *= times;
            bonus.ballisticSize *= static_cast<int32_t>(times);
            some.strikes *= times;
            each.atk *= times;
            World().Buffer<AttributesEnhancementBuffer>(hero).Add(bonus);
            World().Buffer<AttributeLimitEnhancementBuffer>(hero).Add(some);
            World().Buffer<AttributeLimitEnhancementBuffer>(hero).Add(each);
            Pass(60);
        };
        give(1);
        // He comes when the bonus is already in force and has to get it once, and lose it with the
        // others below.
        const Entity late = Soldier(isEnemy);
        Pass(20);
        EXPECT_EQ(Changes(born, Of(first)), "attack +15, strikes +3, effects +0.5, limit +100, life +100");
        EXPECT_EQ(Changes(born, Of(late)), "attack +15, strikes +3, effects +0.5, limit +100, life +110");
        // No strikes for him, as that bonus names knights. The soldiers have it.
        EXPECT_EQ(Changes(heroBorn, Of(hero)), "attack +15, effects +0.5, limit +100, life +100");
        EXPECT_EQ(Changes(otherBorn, Of(other)), "") << "of the other side";
        give(-1);
        EXPECT_EQ(Changes(born, Of(first)), "");
        EXPECT_EQ(Changes(born, Of(late)), "");
    }
}

TEST_F(BonusTest, ASkillForAllSwordsmenIsCalledByTheHero) {
    // Makes kind 20001 a swordsman, so that the bonus below finds him by profession. The tables
    // are written before anybody is created from them.
    Write("SoldierDataConfig", R"([
{"id": 20001, "profession": "Swordsman", "rank": "Rare", "effectId": 1, "ai": [3, 4, 5], "hp": 1000, "sp": 2}
])");
    Write("SkillDataConfig", R"([
{"class": "AddTimeLimitSkillToSoliderWithNoneAISkill", "id": 1000},
{"class": "BladeWorldSkill", "id": 2052, "effectId": 2, "amount": 2, "angle": 30, "fireInterval": 0.2, "speed": 1,
  "distance": 50, "penetration": 9}
])");
    const Entity hero = Hero();
    Mind(hero);
    Soldier(false, 2);
    Pass(20);
    // Hangs on the hero and carries a skill instead of numbers. The soldiers are those whom the
    // target names.
    World().Buffer<AttributeLimitEnhancementBuffer>(hero).Add(
        {.entity = hero,
         .enhancementTarget = KillEnhancementType::Occupation,
         .enhancementTargetOccupation = VK_Base::Occupation::Swordsman,
         .skillId = 2052});
    std::string blades;
    for (int i = 0; i < 3; ++i) {
        Pass(160);
        // Counts blades in flight, not shots. At speed 1 they need long for a distance of 50, so
        // earlier blades are still there in later counts.
        blades += Engine::Format("{0} ", World().Count(Engine::All<BladeWorldComponent>()));
    }
    EXPECT_EQ(blades, "2 6 6 ") << "at once, and two after the interval";
}

// Growth looks at the clock of the battle, so the time before the skill was taken counts as well.
TEST_F(BonusTest, SkillsGrowWithTheTimeOfTheBattleAndWithLevels) {
    Write("SkillDataConfig", R"([
{"class": "GrowthHealthSkill", "id": 1, "growRate": 0.05, "interval": 10},
{"class": "InfiniteGrowthSkill", "id": 2, "atk": 4}
])");
    const Entity hero = Hero(), soldier = Soldier();
    Pass(20);
    auto& clock = *Varnok::BattleTimerManger::Instance;
    Varnok::BattleTimerManger::ResetBattleTime();
    Varnok::BattleTimerManger::StartBattle();
    const auto born = Of(soldier), heroBorn = Of(hero);
    std::string life;
    // One turn is a second: 50 times 20 milliseconds. The battle clock is moved by hand beside
    // Pass.
    for (int second = 1; second <= 45; ++second) {
        for (int i = 0; i < 50; ++i) {
            Pass(20);
            clock.Process();
        }
        // Taken at 35 seconds, it catches up at once: three full intervals of 10 with 0.05 each
        // are 15 percent of 1000 life, so 150 at second 36. At second 41 there are four, so 200.
        if (second == 35) SkillConfig::Get(1)->executeSkill(soldier, -1);
        if (second % 5 == 1) life += Changes(born, Of(soldier)) + ";";
    }
    EXPECT_EQ(life, ";;;;;;;limit +150, life +150;limit +200, life +200;");
    Varnok::BattleTimerManger::StopAll();

    SkillConfig::Get(2)->executeSkill(hero, -1);
    // The tag carries the number of growths: 2 times an atk of 4 gives 8, for the hero and his
    // soldier. It has to be gone after use, or it would be paid again.
    World().Add(hero, InfiniteGrowTag{2});
    Pass(60);
    EXPECT_EQ(Changes(heroBorn, Of(hero)), "attack +8");
    EXPECT_EQ(Changes(born, Of(soldier)), "attack +8, limit +200, life +200");
    EXPECT_FALSE(World().Has<InfiniteGrowTag>(hero));
}

}  // namespace
