/*
 * Tests skills that work as long as a unit has them, and what remains when they are taken away.
 * Row writes the one skill under test with id 1, Give and Take hand it out and remove it, and Pass
 * lets time go by so that the effects show up in the numbers. BufferTest uses a prepared group of
 * units, while the tests on BufferLifeTest make their own and let minds stop, restart and change.
 * Other tests post triggers, such as a wound or a new level, and look at the answer.
 */
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/DamagesSystem.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Minds/MindFixture.h"

namespace {

using namespace AI::SkillAI;
using namespace VK_Battle;
using AI::SkillExtAttributeData, AI::TriggerBus, VK_Base::InGamingData;
using Varnok::HealthComponent, Varnok::SpeedComponent;

// A hero who has lost more than half of his life and can have more than he came with, four soldiers, of whom the first
// is fast and well protected, and a monster.
class BufferTest : public SkillTest {
protected:
    void SetUp() override {
        SkillTest::SetUp();
        auto& account = VK_Base::Data::AccountInfo::GetInstance();
        account.accountSoldierAttributeDetails = {SoldierConfig::Get(20001)->GetSoldierAttributeDetail()};
        hero = Hero();
        soldier = Soldier(false, 4);
        monster = Monster(Order(30001));
        for (const Entity unit : {hero, soldier, monster}) Mind(unit);
        // The units settle first, and their numbers are set afterwards.
        Pass(40);
        // The 50 is in percent: it raises the limit to 1500, of which the hero's 500 are a third.
        // The tests on healing and on low life rest on this.
        World().Get<HealthComponent>(hero).limitFixValue = 50;
        World().Get<HealthComponent>(hero).current = 500;
        World().Get<SpeedComponent>(soldier).accelRate = 1;
        Numbers(soldier).damageReductionFixValue = 10;
        // Static, and therefore cleared in TearDown. The 20 is the reach from which the cases on
        // mDistanceRate start.
        SkillExtAttributeData::msFriendExtAttribute = {.mDistanceRate = 20, .mBulletAmount = 2};
    }
    void TearDown() override {
        SkillTest::TearDown();
        SkillExtAttributeData::InitClear();
    }
    static AttributeDataComponent& Numbers(Entity unit) { return World().Get<AttributeDataComponent>(unit); }
    static int32_t Life(Entity unit) { return Get<HealthComponent>(unit).current; }
    // Two decimals are enough for the expected texts and hide the small errors of float sums.
    static std::string Rounded(double value) { return Engine::ToText(std::round(value * 100) / 100); }
    // The skill with the fields, instead of the one before.
    void Row(const std::string& fields) { Write("SkillDataConfig", "[\n{" + fields + ", \"id\": 1}\n]"); }
    static void Give(Entity unit) { SkillConfig::Get(1)->executeSkill(unit, -1); }
    static void Take(Entity unit) { SkillConfig::Get(1)->RemoveSkill(unit); }

    // Static so that the lambdas in the table of cases can read them without a capture, as only
    // such lambdas turn into plain function pointers.
    static inline Entity hero, soldier, monster;
};

using BufferLifeTest = MindTest;

// What there is before the unit has the skill, while it has it, afterwards, and when it has got it again.
TEST_F(BufferTest, ABufferLeavesNothingBehindButWhatIsForGood) {
    // Expected holds four values: before the skill, with it, after it was taken and after it was
    // given again. "0 9 0 9" leaves nothing behind, "0 10 10 20" stays and adds up.
    struct Case {
        const char* Fields;
        const Entity& Owner;
        double (*Value)();
        const char* Expected;
    };
    const auto side = [] { return double(SkillExtAttributeData::msFriendExtAttribute.mDistanceRate); };
    const auto attack = [] { return double(Numbers(soldier).atkFixValue); };
    // The cases share one world and run in this order, so one that leaves something for good must
    // come after those that expect to start without it: the case with "2:10:5" leaves attack
    // behind, and the attack cases before it start at 0. Some numbers come from the fixture: the
    // hero's life of 33 percent is below 40 and gives 30 attack, half of the soldier's reduction
    // of 10 gives 5 damage, and with four soldiers, 21 is 10 for each of the first two and 1 for a
    // single further one.
    const Case cases[] = {
        // Numbers
        {R"("class": "AddFriendMaxAttributeBufferConfig", "addValue": 5)", soldier, side, "20 25 20 25"},
        {R"("class": "AntiInjuryArmorSkill", "extraReduce": 7)", soldier,
         [] { return double(Numbers(soldier).damageReductionFixValue); }, "10 17 10 17"},
        {R"("class": "AffectAttributeBufferConfig", "strikes": 9)", monster,
         [] { return double(Numbers(monster).strikesFixValue); }, "0 9 0 9"},
        {R"("class": "FateByHpBuffConfig", "type": "down", "hpLim": [40, 70], "atk": [30, 10])", hero, attack,
         "0 30 0 30"},
        {R"("class": "BitterPerseveranceSkill", "summonHp": 70, "minHp": 60, "addSkillRange": 0.5)", soldier,
         [] { return double(Numbers(soldier).ballistiSckillsScale); }, "1 1.5 1 1.5"},
        {R"("class": "UseSkillToRestoreSkill", "occupationsList": ["Knight"], "restoreRate": 5)", soldier,
         [] { return double(InGamingData::soldierUseSkillRestoreHpDict.size()); }, "0 1 0 1"},
        // Numbers that follow others
        {R"("class": "ExtraSpeedToAtkSkill", "speedToAtkRate": 10)", soldier, attack, "0 20 0 20"},
        {R"("class": "ExtraSpeedToAtkSkill", "speedToAtkRate": 10, "isApplyWholeTeam": true)", soldier,
         [] { return double(Numbers(hero).atkFixValue); }, "0 20 0 20"},
        {R"("class": "ReduceChangeToIncreaseDamageSkill", "conversion": 0.5)", soldier,
         [] { return double(Numbers(soldier).increasedDamageFixValue); }, "0 5 0 5"},
        {R"("class": "GodBodySkill", "atkAdd": 40)", hero, [] { return double(Numbers(hero).atkFixValue); },
         "0 20 0 20"},
        {R"("class": "SoldierCountBufferConfig", "eachSoldierAffectList": {"2": 10}, "useSecondAffectOverCount": 2,
             "secondEachSoldierAffectList": {"2": 1}, "maxCount": 1)",
         hero, attack, "0 21 0 21"},
        {R"("class": "LuckNewSoldierBornBufferConfig", "atkRate": 5)", hero, attack, "0 5 0 5"},
        {R"("class": "HeroLuckKnightSkill", "speedAdd": 50)", hero,
         [] { return double(World().Get<SpeedComponent>(hero).fixMove); }, "0 2 0 2"},
        {R"("class": "DeductHpPerSecondSkill", "increasedDamage": 8)", soldier,
         [] { return double(Numbers(hero).increasedDamageFixValue); }, "0 8 0 8"},
        // Components
        {R"("class": "RemoteBallisticAbsorptionSkill", "rate": 50)", soldier,
         [] { return double(World().Has<RemoteBallisticAbsorptionComponent>(soldier)); }, "0 1 0 1"},
        {R"("class": "GodSonSkill")", soldier, [] { return double(World().Has<GodSonComponent>(hero)); }, "0 1 0 1"},
        // For good
        {R"("class": "ForbiddenTreatmentSkill")", soldier,
         [] { return double(World().Has<ForbiddenTreatmentTag>(soldier)); }, "0 1 1 1"},
        {R"("class": "ResurrectionPointReturnSkill", "probability": 3)", soldier,
         [] { return double(InGamingData::resurrectionPointReturn.first); }, "0 3 3 6"},
        {R"("class": "EnhanceAttributesBySpecifyTypeSkill", "attributes": ["2:10:5"])", soldier, attack, "0 10 10 20"},
        // Gone at once, so that it acts each time
        {R"("class": "ArrayingProbabilityIncreaseSkill", "addRate": 2)", soldier,
         [] { return double(InGamingData::ArrayingProbabilityIncreaseRateBySkill); }, "0 2 2 4"},
    };
    for (const Case& test : cases) {
        Row(test.Fields);
        std::string values;
        const auto note = [&] { values += (values.empty() ? "" : " ") + Rounded(test.Value()); };
        note();
        Give(test.Owner);
        Pass(600);
        note();
        // Some skills leave the list as soon as they have acted, and then there is nothing to
        // take.
        if (AI::AIManager::FindAIData(test.Owner)->mSkillList.Find(1)) Take(test.Owner);
        Pass(100);
        note();
        Give(test.Owner);
        Pass(600);
        note();
        // Taken once more, so that the next row with id 1 meets a unit without the skill.
        if (AI::AIManager::FindAIData(test.Owner)->mSkillList.Find(1)) Take(test.Owner);
        Pass(100);
        EXPECT_EQ(values, test.Expected) << test.Fields;
    }
}

// Death takes along what ends with the skill, and neither a new life nor a new mind brings a second time what stays.
TEST_F(BufferLifeTest, ASoldierThatComesBackHasTheSameAsBefore) {
    using Trellisk::SoldierAIManager;
    Write("SkillDataConfig", R"([
{"class": "AntiInjuryArmorSkill", "id": 1, "extraReduce": 7},
{"class": "EnhanceAttributesBySpecifyTypeSkill", "id": 2, "attributes": ["2:10:5"]}
])");
    Hero();
    const Entity soldier = Soldier(), other = Soldier();
    Run(100);
    std::string numbers;
    // Notes the protection of the soldier who has the skills and the attack of another one, who
    // profits from the second skill without having it.
    const auto note = [&] {
        Run(1500);
        numbers += Engine::Format("{0} {1:F0}, ", Get<AttributeDataComponent>(soldier).damageReductionFixValue,
                                  Get<AttributeDataComponent>(other).atkFixValue);
    };
    for (const int32_t id : {1, 2}) SkillConfig::Get(id)->executeSkill(soldier, -1);
    note();
    SoldierAIManager::HideAndStopAI(soldier);
    note();
    SoldierAIManager::RestartAI(soldier);
    note();
    SoldierAIManager::ChangeAIResource(soldier, SoldierAIManager::SoldierAIResourceType::soldier_ai, false);
    note();
    // Hiding ends the protection but not the attack. Restarting and changing the mind bring the 7
    // back, and the attack stays at 10 instead of growing to 20.
    EXPECT_EQ(numbers, "7 10, 0 10, 7 10, 7 10, ");
}

// A mind that stops for a while takes its buffers along, and brings them back.
TEST_F(BufferLifeTest, WhoIsDizzyOfHisOwnSkillKeepsTheOthers) {
    Write("SkillDataConfig", R"([
{"class": "AntiInjuryArmorSkill", "id": 1, "extraReduce": 7},
{"class": "BlinkShurikenSkill", "id": 2, "dizzyTime": 1}
])");
    const Entity hero = Hero();
    Mind(hero);
    Run(100);
    for (const int32_t id : {1, 2}) SkillConfig::Get(id)->executeSkill(hero, -1);
    Run(100);
    // The hero makes himself dizzy for a second. After 300 milliseconds his protection is gone,
    // and after 1800 it is back.
    AI::AIManager::RunOnceSkill(hero, 2);
    std::string protection;
    for (const int milliseconds : {300, 1500}) {
        Run(milliseconds);
        protection += Engine::ToText(Get<AttributeDataComponent>(hero).damageReductionFixValue) + " ";
    }
    EXPECT_EQ(protection, "0 7 ");
}

TEST_F(BufferTest, AttackAndReachConvertOnlyWhatOthersHaveGiven) {
    Row(R"("class": "RangeAndAtkConversionSkill", "rangeConversion": 10, "atkConversion": 2)");
    // A reference to the shared bonus, so it shows what the skill adds and also lets the test add
    // to it.
    float& reach = SkillExtAttributeData::msFriendExtAttribute.mDistanceRate;
    std::string numbers;
    const auto note = [&] {
        Pass(1000);
        numbers += Rounded(reach) + " " + Rounded(Numbers(soldier).atkFixValue) + ", ";
    };
    Give(soldier);
    note();
    Numbers(soldier).atkFixValue += 50;  // of 100 points
    note();
    reach += 3;
    note();
    Take(soldier);
    note();
    // The 20 from before the skill bring no attack. Then 50 attack give 5 reach (10 percent), and
    // 3 more reach give 6 attack (2 each). The converted 5 and 6 aren't converted again, which
    // would let both grow without end, and they go with the skill: 28 - 5 and 56 - 6.
    EXPECT_EQ(numbers, "20 0, 25 50, 28 56, 23 50, ");
}

TEST_F(BufferTest, AWoundHealsOnceInACoolDown) {
    Row(R"("class": "InjuredHealingSkill", "healing": 5, "cd": 2)");
    Give(hero);
    Pass(100);
    // Returns the life that the hero gains, whoever was hurt. A wound of the soldier must bring
    // him nothing.
    const auto hurt = [&](Entity unit) {
        const int32_t before = Life(hero);
        TriggerBus::PostTrigger(OnHurt, unit, true);
        Pass(100);
        return Life(hero) - before;
    };
    EXPECT_EQ(hurt(soldier), 0);
    // 5 percent of the limit of 1500.
    EXPECT_EQ(hurt(hero), 75);
    EXPECT_EQ(hurt(hero), 0);
    Pass(2000);
    EXPECT_EQ(hurt(hero), 75);
    // The cool-down has to be over here, or the 0 below would not show that the skill is gone.
    Pass(2000);
    Take(hero);
    EXPECT_EQ(hurt(hero), 0);
}

TEST_F(BufferTest, ANewLevelProlongsItsJoy) {
    Row(R"("class": "UpgradeBuffSkill", "buffList": ["2:20:5"], "duringTime": 1)");
    Give(hero);
    Pass(100);
    std::string attack;
    const auto note = [&] { attack += Rounded(Numbers(soldier).atkFixValue) + " "; };
    // The second level comes 700 milliseconds after the first. At 1400 the first second would be
    // over, so the 20 there show that the time began anew, and that the bonus isn't doubled.
    for (int level = 1; level <= 2; ++level) {
        TriggerBus::PostTrigger(OnHeroLevelUp, level, true);
        Pass(700);
        note();
    }
    // Now 1100 milliseconds have passed since the second level, and the bonus has ended.
    Pass(400);
    note();
    TriggerBus::PostTrigger(OnHeroLevelUp, 3, true);
    note();
    // Taken right after the third level, so the bonus must go with the skill and not wait for its
    // second to end.
    Take(hero);
    note();
    EXPECT_EQ(attack, "20 20 0 20 0 ");
}

TEST_F(BufferTest, AnArmourStrikesBackForItsOwnUnitAndWearsOut) {
    Row(R"("class": "AntiInjuryArmorSkill", "effectId": 2, "damageRate": 0.05, "extraReduce": 7, "useCount": 2)");
    Give(soldier);
    Give(hero);
    Pass(100);
    const auto strike = [&] {
        const int32_t before = Life(monster);
        // The hero is struck and the monster strikes. The soldier wears the same armour, and his
        // count must stay at 2.
        TriggerBus::PostTrigger(ReflectDamage, {hero, monster}, true);
        Pass(200);
        return Life(monster) < before;
    };
    EXPECT_TRUE(strike());
    EXPECT_EQ(Get<AntiInjuryComponent>(hero).useCount, 1);
    EXPECT_EQ(Get<AntiInjuryComponent>(soldier).useCount, 2);
    EXPECT_TRUE(strike());
    // The second strike uses up the last count, and the protection of 7 goes with the armour.
    EXPECT_FALSE(World().Has<AntiInjuryComponent>(hero));
    EXPECT_EQ(Numbers(hero).damageReductionFixValue, 0);
    EXPECT_FALSE(strike());
}

TEST_F(BufferTest, VenomLiesWhereItsUnitHasWalkedAndBladesGoWithIt) {
    // Leaves out bodies that are already marked for removal but still exist.
    const auto bodies = [] { return World().Count(Engine::All<TrampleComponent>().None<Varnok::RemoveTag>()); };
    Row(R"("class": "AlchemyVenomSkill", "effectId": 2, "lifeTime": 9, "interval": 1, "needMoveDis": 2)");
    Give(hero);
    Pass(500);
    EXPECT_EQ(bodies(), 1);
    // Walks 7 units in small steps, which at one pool for each 2 units adds three to the first.
    for (int step = 0; step < 70; ++step) {
        World().Get<Engine::LocalTransform>(hero).Position.x += 0.1f;
        Pass(20);
    }
    EXPECT_EQ(bodies(), 4);
    Take(hero);
    // Pools that lie there outlast the skill, but not their own 9 seconds.
    Pass(9000);
    EXPECT_EQ(bodies(), 0);

    Row(R"("class": "BladeArraySkill", "effectId": 2, "damageRate": 1, "skillDamageInterval": 0.5)");
    Give(hero);
    Pass(500);
    EXPECT_EQ(bodies(), 1);
    Take(hero);
    // Unlike the venom, the blades vanish with the skill.
    Pass(100);
    EXPECT_EQ(bodies(), 0);
}

TEST_F(BufferTest, AMarkedMonsterComesOverOnce) {
    Row(R"("class": "AffectAttributeBufferConfig", "isChangeToFriend": true, "hpByAttackRate": 500)");
    Give(monster);
    Pass(100);
    // Deals far more than the monster's life and tells whether it still lives. Existence is asked
    // first, as a dead monster may already be gone.
    const auto kill = [&] {
        Manager::AddBufferElement(monster, HPReductionBuffer{.value = 100000});
        Pass(200);
        return World().Exists(monster) && !World().Has<Varnok::DieTag>(monster) && Life(monster) > 0;
    };
    EXPECT_TRUE(kill());
    EXPECT_TRUE(World().Has<Varnok::FriendMonsterTag>(monster));
    // A rate of 500 percent makes its new life five times its attack.
    EXPECT_EQ(Life(monster), 5 * Numbers(monster).atk());
    EXPECT_FALSE(kill());
}

}  // namespace
