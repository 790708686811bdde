/*
 * Checks how a unit's numbers come about: base values, the records of several sources and a record
 * given by the battle are combined when the getters are read. Values enter a record by numeric id,
 * through AddAttribute or AddBattleAttribute, and the id decides the field and the scale. The
 * first test is one running story, in which later steps build on what the hero already holds. The
 * last one covers the factor between two occupations, which comes from static rates.
 */
#include "game/Account/Data/AttributeDetail.h"

#include "game/Battle/BattleRates.h"
#include "game/Battle/InGamingData.h"
#include "game/World/Records/DamageDataRate.h"

using VK_Base::AttributeDetailClass;
using VK_Base::HeroAttributeDetail;
using VK_Base::SoldierAttributeDetail;
using VK_Base::Data::ExtraAttribute;

namespace {

// AddAttribute answers false for an id that it does not take, so a wrong id in a test shows up
// here at once.
std::shared_ptr<ExtraAttribute> Record(int32_t id, float value) {
    auto record = std::make_shared<ExtraAttribute>();
    EXPECT_TRUE(AddAttribute(*record, id, value));
    return record;
}

TEST(AttributeDetail, TotalsFollowFromBaseSourcesAndBattle) {
    HeroAttributeDetail hero;
    hero.atk = 100;
    hero.hp = 111;
    hero.criticalRate = 5;
    hero.moveSpeed = 4;
    hero.autoReviveInterval = 10;
    // Id 1 is a flat addition and id 2 a percentage. The 20 goes onto the base of 100 first, then
    // the 10 and 5 of two sources act together as 15%.
    AddAttribute(*hero.TalentAttribute, 1, 20);
    AddAttribute(*hero.TalentAttribute, 2, 10);
    AddAttribute(*hero.TalentAttribute, 4, 9);
    AddAttribute(*hero.EquipmentAttribute, 2, 5);
    // Fractions are summed over the sources before they are cut: 3.7 + 2.6 = 6.3 counts as 6,
    // while cutting each by itself would leave 5.
    AddAttribute(*hero.StarAttribute, 7, 3.7f);
    AddAttribute(*hero.RelicAttribute, 7, 2.6f);
    AddAttribute(*hero.MainCityAttribute, 10, 25);
    AddAttribute(*hero.MainCityAttribute, 21, 25);
    EXPECT_EQ(hero.battleInitAtk(), 138);  // 1.15 x 120
    EXPECT_EQ(hero.realAtk(), 138);
    EXPECT_EQ(hero.battleInitHp(), 120);  // of 120.99
    EXPECT_EQ(hero.realCriticalRateNo(), 6);
    EXPECT_EQ(hero.realCriticalRate(), 11);
    EXPECT_EQ(hero.realMoveSpeed(), 5);
    EXPECT_EQ(hero.realAutoReviveInterval(), 8);

    const auto battle = Record(1, 10);
    AddAttribute(*battle, 2, 50);
    // Giving the same record again does not count it twice, and null leaves it in force.
    hero.OnInitBossMap(battle);
    hero.OnInitBossMap(battle);
    hero.OnInitBossMap(nullptr);
    EXPECT_EQ(hero.realAtk(), 217);  // 10 + 1.5 x 138
    EXPECT_EQ(hero.battleInitAtk(), 138);

    // On the trial island only stars and potentials count, and what the battle gives.
    VK_Base::InGamingData::mMapType = MapType::Trial;
    // InitClear() is what looks at the map type, so the type can be put back before the values are
    // read. The critical rate keeps only the star's 3.7, cut to 3, which makes 5 + 3 = 8. The
    // battle's record survives the call: 10 + 1.5 x 100 = 160.
    hero.InitClear();
    VK_Base::InGamingData::mMapType = MapType::MainLevel;
    EXPECT_EQ(hero.battleInitAtk(), 100);
    EXPECT_EQ(hero.realCriticalRate(), 8);
    EXPECT_EQ(hero.realAtk(), 160);
}

TEST(AttributeDetail, SoldiersListTheSkillsOfAllSources) {
    SoldierAttributeDetail soldier;
    soldier.battleSkill = {101};
    soldier.PotentialAttribute->battleSkill = {101, 205};
    // The lists are joined with the soldier's own skills first, and a skill that two sources give
    // stays in twice.
    EXPECT_EQ(soldier.realBattleSkill(), (std::vector<int32_t>{101, 101, 205}));
}

TEST(AttributeDetail, BattlesCountSomeValuesDifferently) {
    struct Case {
        int32_t Id;
        float Outside, Battle;
        float (*Read)(const ExtraAttribute& record);
    };
    // A battle passes a whole number and a fraction, here 2 and 2.999, and the id decides which
    // one counts: id 2 takes 2.999 / 100, but id 15 takes 2 / 100. Outside, id 22 is rounded to 3
    // while id 102 is cut to 2.
    const Case cases[] = {
        {1, 2.999f, 2, [](const ExtraAttribute& r) { return r.atk; }},
        {2, 0.02999f, 0.02999f, [](const ExtraAttribute& r) { return r.percentAtk; }},
        {15, 2.999f, 0.02f, [](const ExtraAttribute& r) { return r.expRate; }},
        {22, 3, 2, [](const ExtraAttribute& r) { return float(r.enhancementMaxTime); }},
        {102, 2, 2, [](const ExtraAttribute& r) { return float(r.mBulletAmount); }},
        {26, 2.999f, 2, [](const ExtraAttribute& r) { return r.percentBodyScale; }},
    };
    for (const Case& one : cases) {
        ExtraAttribute outside, battle;
        EXPECT_TRUE(AddAttribute(outside, one.Id, 2.999f));
        EXPECT_TRUE(AddBattleAttribute(battle, one.Id, 2, 2.999f));
        EXPECT_FLOAT_EQ(one.Read(outside), one.Outside) << one.Id;
        EXPECT_FLOAT_EQ(one.Read(battle), one.Battle) << one.Id;
    }
    ExtraAttribute record;
    EXPECT_FALSE(AddAttribute(record, 310, 1));
    EXPECT_FALSE(AddBattleAttribute(record, 308, 1, 1));
    EXPECT_FALSE(AddAttribute(record, 9, 1));
}

TEST(DamageDataRate, OccupationsCounterEachOtherInTwoRings) {
    using enum VK_Base::Occupation;
    VK_Base::DamageDataRate::jobDamageIncreased = 1.5f;
    VK_Base::DamageDataRate::jobDamagereduce = 0.5f;
    // Where neither side counters the other the factor is exactly 1, also for Null and for an
    // occupation against itself.
    const std::tuple<VK_Base::Occupation, VK_Base::Occupation, float> cases[] = {
        {Knight, Warrior, 1.5f}, {Warrior, Knight, 0.5f},     {Spearman, Knight, 1.5f}, {Knight, Archer, 1},
        {Knight, Magician, 1},   {Magician, Swordsman, 1.5f}, {Null, Warrior, 1},       {Special, Special, 1},
    };
    for (const auto& [attacker, defender, factor] : cases) {
        EXPECT_EQ(VK_Base::DamageDataRate::JobCounterDamage(attacker, defender), factor) << Engine::ToText(attacker);
    }
}

}  // namespace
