/*
 * Checks skills that leave their effect as tags, component values or records, read back straight
 * after the skill was executed. The tests write a small skill table, execute a row on a soldier or
 * the hero and compare what is stored there. The first also takes each skill away again and
 * repeats the round through a command buffer, where nothing may change before playback.
 */
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/KillGrowth.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

namespace {

using namespace Varnok;
using namespace VK_Battle;

class TagSkillTest : public SkillTest {};

TEST_F(TagSkillTest, MarksComeAndGoWithTheirSkills) {
    Write("SkillDataConfig", R"([
{"class": "DisabaleResistanceSkill", "id": 1, "value": 35},
{"class": "KnockbackResistanceSkill", "id": 2, "value": 35},
{"class": "IgnoreKnockBack", "id": 3},
{"class": "IgnoreKnockBackAndDirection", "id": 4},
{"class": "NegativeStatesResistanceSkill", "id": 5}
])");
    const Entity unit = Soldier();
    // The soldier's own resistances go first, as the expected texts count from 0.
    Manager::RemoveComponentImmediate<DizzinessDefComponent>(unit);
    Manager::RemoveComponentImmediate<KnockbackDefComponent>(unit);
    // Sums up the unit as two numbers and up to three letters. The letter d needs both direction
    // tags, so a skill that sets only one of them fails.
    const auto marks = [&] {
        DizzinessDefComponent stun;
        KnockbackDefComponent push;
        Manager::QueryComponent(unit, stun);
        Manager::QueryComponent(unit, push);
        return Engine::Format("{0} {1} ", stun.def, push.def) + (World().Has<IgnoreKnockbackTag>(unit) ? "p" : "")
               + (World().Has<IgnoreDirectionTag>(unit) && World().Has<IgnoreDirectionTargetTag>(unit) ? "d" : "")
               + (World().Has<NegativeStatesResistanceTag>(unit) ? "n" : "");
    };
    const std::string none = marks();
    // The row's 35 is a percentage and is expected as 0.35. Each round ends with the unit as it
    // began, which the next one relies on.
    for (const auto& [id, has] : std::initializer_list<std::pair<int32_t, const char*>>{
             {1, "0.35 0 "}, {2, "0 0.35 "}, {3, "0 0 p"}, {4, "0 0 pd"}, {5, "0 0 n"}}) {
        const SkillConfig& skill = *SkillConfig::Get(id);
        skill.executeSkill(unit, -1);
        EXPECT_EQ(marks(), has);
        skill.RemoveSkill(unit);
        EXPECT_EQ(marks(), none) << id;
        // With a buffer, when that plays.
        auto& commands = Manager::CmdBuffer();
        // Only records the change, so the marks must still be the old ones until Playback.
        skill.executeSkill(commands, unit, -1);
        EXPECT_EQ(marks(), none) << id;
        Manager::Playback();
        EXPECT_EQ(marks(), has);
        skill.RemoveSkill(commands, unit);
        Manager::Playback();
        EXPECT_EQ(marks(), none) << id;
    }
}

// Nobody is killed here; the test checks that the bonus is stored on the unit with the rank read
// from the row's text.
TEST_F(TagSkillTest, KillsStrengthenTheRankThatTheRowNames) {
    Write("SkillDataConfig", R"([
{"class": "EnhancementAfterKillSkill", "id": 1, "enhancementTarget": "Rank", "enhancementTargetRank": "Epic", "atk": 4}
])");
    const Entity unit = Soldier();
    SkillConfig::Get(1)->executeSkill(unit, -1);
    const auto& bonus = Get<AttributesEnhancementLimitSkillComponent>(unit).enhancementBuffer;
    EXPECT_EQ(bonus.enhancementTargetRank, Rank::Epic);
    EXPECT_EQ(bonus.atk, 4);
}

// The first use gives the jump with the values of row 401, the second shortens its wait by
// flashCDReduce: 9 - 2 = 7. The distance stays 6. Row 1 doesn't mention 401, so that id must not
// be changed here alone.
TEST_F(TagSkillTest, TheHeroLearnsToJumpAndThenSooner) {
    Write("SkillDataConfig", R"([
{"class": "FlashSkill", "id": 401, "cd": 9, "distance": 6},
{"class": "ShadowDanceSkill", "id": 1, "flashCDReduce": 2}
])");
    const Entity hero = Hero();
    for (const float cd : {9.f, 7.f}) {
        SkillConfig::Get(1)->executeSkill(hero, -1);
        EXPECT_EQ(Get<FlashComponent>(hero).cd, cd);
        EXPECT_EQ(Get<FlashComponent>(hero).flashDistrance, 6);
    }
}

TEST_F(TagSkillTest, MoreSoldiersJoin) {
    Write("SkillDataConfig", R"([
{"class": "SummonExtraSoldierSkill", "id": 1, "extraSoldier": {"20001": 2}}
])");
    const Entity hero = Hero();
    const auto soldiers = [] { return World().Count(Engine::All<SoldierTag>()); };
    SkillConfig::Get(1)->executeSkill(hero, -1);
    EXPECT_EQ(PlayerSelfDatabase::soldiers.at(20001)->num, 2);
    EXPECT_EQ(soldiers(), 0) << "they come with the others";
    // On this map the soldiers are expected in the world at once, without a frame in between, and
    // not just in the record.
    VK_Base::InGamingData::mMapType = MapType::Trial;
    SkillConfig::Get(1)->executeSkill(hero, -1);
    // The map type is shared by the whole program, so it is put back before it can reach other
    // tests.
    VK_Base::InGamingData::mMapType = {};
    EXPECT_EQ(soldiers(), 2);
}

}  // namespace
