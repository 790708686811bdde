/*
 * Tests skills that reach a unit as a SkillCast component. One test compares what removal leaves
 * before and after the recorded commands are played, another how a share written in a row turns
 * into the number that is used, and the last a skill whose component outlasts its removal. Cast is
 * the common way to look: it returns null when the unit lacks the component.
 */
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Support/Auras.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Records/SkillCast.h"
#include "game/World/Simulation/RemovalTags.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

namespace {

class ComponentSkillTest : public SkillTest {
protected:
    template <class Kind>
    static const VK_Battle::SkillCast<Kind>* Cast(Entity unit) {
        return World().Find<VK_Battle::SkillCast<Kind>>(unit);
    }

    // What is left of a skill and of the effects of its owner and of somebody else, when a buffer takes it away:
    // before the buffer is played, and after.
    template <class Kind, class Effect>
    static std::string Removal(int32_t skill) {
        const Entity owner = Hero(), effects[] = {World().Create(), World().Create()};
        // The first effect belongs to the owner, the second to another unit and must survive.
        World().Add(effects[0], Effect{.fatherEntity = owner});
        World().Add(effects[1], Effect{.fatherEntity = Soldier()});
        const auto left = [&] {
            std::string text = Cast<Kind>(owner) ? "skill" : "-";
            for (const Entity effect : effects) text += World().Has<Varnok::RemoveTag>(effect) ? " -" : " effect";
            return text;
        };
        SkillConfig::Get(skill)->executeSkill(owner, -1);
        // This removal goes through a command buffer, so the state has to be read once before Play
        // and once after it.
        SkillConfig::Get(skill)->RemoveSkill(World().Commands(Engine::Playback::EndSimulation), owner);
        const std::string before = left();
        World().Play(Engine::Playback::EndSimulation);
        return before + " | " + left();
    }
};

TEST_F(ComponentSkillTest, WhatASkillPutAroundItsOwnerGoesWithIt) {
    Write("SkillDataConfig", R"([
{"class": "AttackCircleSkill", "id": 1},
{"class": "HealingCircleSkill", "id": 2},
{"class": "SpiralShieldClone1Skill", "id": 3}
])");
    // The circles are marked for removal at once, the shield only when the buffer is played.
    const char *circle = "skill - effect | - - effect", *shield = "skill effect effect | - - effect";
    // The outer parentheses keep the macro from splitting the template arguments at their comma.
    EXPECT_EQ((Removal<AttackCircleSkill, VK_Base::AttackCircleComponent>(1)), circle);
    EXPECT_EQ((Removal<HealingCircleSkill, VK_Battle::HealingCircleComponent>(2)), circle);
    EXPECT_EQ((Removal<SpiralShieldClone1Skill, VK_Battle::SpiralShieldClone1Component>(3)), shield);
}

// A row that reaches a unit, and the number with which its system works.
TEST_F(ComponentSkillTest, SharesAreWrittenAsSuchOrInPercent) {
    // The type_identity argument lets the call name the skill's class, from which the row gets its
    // class name. Each value gets a new hero, so no earlier component is read.
    const auto number = [this]<class Kind>(std::type_identity<Kind>, const char* field, auto read) {
        std::string text;
        for (const char* value : {"0.5", "1", "50"}) {
            Write("SkillDataConfig", Engine::Format("[\n{{\"class\": \"{0}\", \"id\": 1, \"{1}\": {2}}}\n]",
                                                    Engine::ShortName(typeid(Kind)), field, value));
            const Entity unit = Hero();
            SkillConfig::Get(1)->executeSkill(unit, -1);
            const auto* cast = Cast<Kind>(unit);
            text += cast ? Engine::Format("{0} ", read(*cast->Skill)) : "none ";
        }
        return text;
    };
    const auto speedUp = [](const auto& skill) { return skill.SpeedUp(); };
    const auto health = [](const auto& skill) { return skill.HealthLimit(); };
    // Some skills divide by 100 in each case. The others take 0.5 as a share already but divide 1
    // and 50, so 1 means one percent.
    const char *percent = "0.005 0.01 0.5 ", *either = "0.5 0.01 0.5 ";
    EXPECT_EQ(number(std::type_identity<SpitfireClone1Skill>(), "speedUpRate", speedUp), percent);
    EXPECT_EQ(number(std::type_identity<EnchantRoarSkill>(), "speed", speedUp), percent);
    EXPECT_EQ(number(std::type_identity<AttackCircleSkill>(), "speed", speedUp), either);
    EXPECT_EQ(number(std::type_identity<ExtraRainSkill>(), "healthLimit", health), either);
}

TEST_F(ComponentSkillTest, ABetterCarWaitsForItsCarWhenTheSkillHasGone) {
    Write("SkillDataConfig", R"([
{"class": "GoldenCarLevelUpSkill", "id": 1}
])");
    const Entity hero = Hero();
    SkillConfig::Get(1)->executeSkill(hero, -1);
    SkillConfig::Get(1)->RemoveSkill(hero);
    // The component must still be there, although RemoveSkill has run.
    EXPECT_TRUE(Cast<GoldenCarLevelUpSkill>(hero));
}

}  // namespace
