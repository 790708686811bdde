/*
 * Turns single rows of the skill table into configs and compares what each class makes of its
 * fields. The table is rewritten for each entry; SkillConfig::Get looks the skill up, and Describe
 * joins the shown texts, the numbers that units go by and the runtime name into one line. The
 * texts and the numbers come from separate methods, so a field can appear in one and not in the
 * other. The last test asks for a runtime that does not exist.
 */
#include "engine/Core/Format.h"
#include "game/Framework/Actors/tComponent.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/Tables/Skills/Definitions/SkillTable.h"
#include "tests/game/Tables/Config/TableFixture.h"

namespace {

class SkillKindTest : public TableTest {
protected:
    SkillKindTest() {
        // The two effects differ in shape so that the size text shows its source: 0.5 is the
        // radius of effect 1, 1.5x2 the collider of effect 2, and 64x32 the width and height both
        // share.
        Write("EffectsDataConfig", R"([
{"id": 1, "colliderInGameType": "Circle", "radius": 0.5, "width": 64, "hight": 32},
{"id": 2, "colliderInGameType": "Cube", "colliderWidth": 1.5, "colliderHight": 2, "width": 64, "hight": 32}
])");
    }
    // The eight texts, what units go by, and the runtime.
    static std::string Describe(const SkillConfig& skill) {
        const auto [damage, speed, range, push, num, attacks, radius, life] = skill.GetSkillShowDetail();
        std::string text;
        for (const auto& part : {damage, speed, range, push, num, attacks, radius, life}) text += part + "|";
        // Runtime is null for kinds that run without one, so it must be tested before it joins a
        // string.
        const char* runtime = skill.Kind().Runtime;
        return text
               + Engine::Format(" reach {0} speed {1} time {2} through {3} below {4} ", skill.AttackDistance(),
                                skill.BulletSpeed(), skill.DuringTime(), skill.Penetration(), skill.StartByHpRate())
               + (runtime ? runtime : "-");
    }
};

TEST_F(SkillKindTest, ARowIsWhatItsKindMakesOfIt) {
    // In the ArcherShotSkill row the texts are damage 1.5, speed 12, range 7, push 6, number 3,
    // attacks 2 and size 1.5x2, with no life. BladeWorldSkill shows the whole screen as its range
    // yet keeps a reach of 7, and its speed of 12 turns up nowhere. The first PyroblastSkill takes
    // its range of 4 from the skill it runs; the second names itself and has to come back with
    // empty texts instead of running in circles.
    const std::pair<const char*, const char*> rows[] = {
        {R"({"id": 1, "damageRate": 2, "totalTime": 3})", "|||||||| reach 0 speed 1 time 3 through 0 below 1 -"},
        {R"({"class": "ArcherShotSkill", "id": 1, "effectId": 2, "damageRate": 1.5, "knockbackMaxForce": 6, "amount": 3,
             "speed": 12, "penetration": 2, "distance": 7})",
         "1.5|12|7|6|3|2|1.5x2|| reach 7 speed 12 time 0 through 2 below 1 Skill::ArcherShotSkillAI"},
        {R"({"class": "BladeWorldSkill", "id": 1, "effectId": 2, "amount": 3, "speed": 12, "distance": 7})",
         "0||全屏|0|||64x32|| reach 7 speed 1 time 0 through 0 below 1 Skill::BladeWorldSkillAI"},
        {R"({"class": "KendoSkill", "id": 1, "effectId": 1, "jqEffectId": 2, "zjAmount": 3, "amount": 5,
             "zjPenetration": 1, "jqPenetration": 2})",
         "0|0|0|0|3/5|1/2|0.5/1.5x2|| reach 0 speed 0 time 0 through 0 below 1 AI::SkillAI::KendoSkillAI"},
        {R"({"class": "ShurikenSkill", "id": 1, "warningEffectId": 1})",
         "0|0|0|0|0|0||| reach 0 speed 0 time 0 through 0 below 1 Skill::WarningShurikenSkillAI"},
        {R"({"class": "UpgradeBuffSkill", "id": 1, "duringTime": 4, "totalTime": 3})",
         "|||||||| reach 0 speed 1 time 4 through 0 below 1 AI::SkillAI::UpgradeBuffSkillAI"},
        {R"({"class": "YataMirrorSkill", "id": 1, "effectId": 1, "attackEffectId": 2, "dis": 5})",
         "0|0|5|0||0|64x32|| reach 5 speed 0 time 0 through 0 below 1 AI::SkillAI::YataMirrorSkillAI"},
        {R"({"class": "ImmortalRuneSkill", "id": 1, "effectId": 2, "amount": 3, "speed": 90, "distance": 2.5,
             "duringTime": 4, "hpLimit": 0.3})",
         "0|90|2.5|0|3||1.5x2|4| reach 2.5 speed 90 time 4 through 0 below 1.1 -"},
        {R"({"class": "PyroblastSkill", "id": 1, "runSkillId": 2},
{"class": "FlashSkill", "id": 2, "distance": 4})",
         "||4|||||| reach 0 speed 1 time 0 through 0 below 1 -"},
        {R"({"class": "PyroblastSkill", "id": 1, "runSkillId": 1})",
         "|||||||| reach 0 speed 1 time 0 through 0 below 1 -"},
        {R"({"class": "ChaoticSkill", "id": 1, "effectId": 2, "lifeTime": 5, "hasHpLimit": true, "hpLimit": 0.3})",
         "0|||0|||64x32|5| reach 0 speed 1 time 0 through 0 below 0.3 Skill::ChaoticSkillAI"},
        {R"({"class": "WolfBiteSkill", "id": 1, "effectId": 1, "damageRate": 2, "speed": 3, "hpLimit": 0.5})",
         "2|3|||||0.5|| reach 0 speed 1 time 0 through 0 below 0.5 Skill::WolfBiteSkillAI"},
        {R"({"class": "GungnirAutoSkill", "id": 1, "effectId": 2, "amount": 3, "speed": 12, "penetration": 2, "distance": 7})",
         "0|12|7|0|3|2|1.5x2|| reach 7 speed 1 time 0 through 0 below 1 -"},
        {R"({"class": "KrakenHandSkill", "id": 1, "effectId": 2, "dis": 4, "hpLimit": 0.5})",
         "0||4|0|1||64x32|| reach 0 speed 1 time 0 through 0 below 1.1 Skill::KrakenHandSkillAI"},
        {R"({"class": "ExtinctionSkill", "id": 1, "effectId": 1, "speed": 3, "knockbackMaxForce": 6, "hpLimit": 0.5})",
         "0|3|||||0.5|| reach 0 speed 1 time 0 through 0 below 0.5 Skill::ExtinctionSkillAI"},
        {R"({"class": "FireRainSkill", "id": 1, "effectId": 2, "amount": 3, "penetration": 2, "skillArea": "4.5,3",
             "isStone": true, "isCompleteImmediately": true, "hpLimit": 0.5, "totalTime": 3, "boomTime": 2})",
         "0||4.5x3|0|3|2|1.5x2|| reach 0 speed 1 time 3 through 0 below 1 AI::SkillAI::StoneDropSkillAI"},
        {R"({"class": "StarFallTripleSkill", "id": 1, "effectId": 1, "dis": 4, "amount": 3, "hasHpLimit": true})",
         "0||4|0|3||0.5|| reach 0 speed 1 time 0 through 0 below 0 Skill::StarFallTripleBaseSkillAI"},
        {R"({"class": "AssassinDomainSkill", "id": 1, "effectId": 1, "boomEffectId": 2, "attackDis": 4, "penetrate": 2})",
         "0|||0||2|64x32|| reach 4 speed 1 time 0 through 2 below 1 AI::SkillAI::AssassinDomainSkillAI"},
        {R"({"class": "SpitfireSkill", "id": 1, "effectId": 2, "skillType": "special", "lifeTime": 2})",
         "0||0|0|||1.5x2|2| reach 0 speed 1 time 2 through 0 below 1 AI::SkillAI::SpitfireSkillBufferAI"},
        {R"({"class": "RushSkill", "id": 1, "rushTime": 2})",
         "0||10|0||||2| reach 10 speed 1 time 2 through 0 below 1 AI::SkillAI::RushSkillAI"},
    };
    // Health limits differ by class: a limit of 0.5 is passed on by WolfBiteSkill, becomes 1.1 for
    // KrakenHandSkill, and counts for nothing in FireRainSkill, which stays at 1. With hasHpLimit
    // and no limit in the row, StarFallTripleSkill gives 0.
    for (const auto& [row, description] : rows) {
        Write("SkillDataConfig", std::string("[\n") + row + "\n]");
        const SkillConfig* skill = SkillConfig::Get(1);
        // The next line dereferences the pointer, so a missing skill ends the test here and prints
        // its row.
        ASSERT_TRUE(skill) << row;
        EXPECT_EQ(Describe(*skill), description);
    }
}

TEST_F(SkillKindTest, ARuntimeThatIsMissingIsNamedOnce) {
    struct Unbuilt : SkillConfig {
        SkillKind Kind() const override { return {.Runtime = "Skill::Unbuilt"}; }
    };
    Log();
    // Two separate objects fail in turn and one line is logged, so the memory of what was reported
    // has to live outside the config.
    EXPECT_FALSE(Unbuilt().CreateSkill());
    EXPECT_FALSE(Unbuilt().CreateSkill());
    EXPECT_EQ(Log().size(), 1u);
}

}  // namespace
