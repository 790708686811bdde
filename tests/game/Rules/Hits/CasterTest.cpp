/*
 * A rule that only writes letters is run through CasterSystem, so that the timing of a skill can
 * be read as a string. Ready gives a unit the skill, and Run advances the world in steps of 0.25 s
 * and returns what the rule noted. The progress of a use is kept in the world and not in the
 * system, as Run makes a new system each time and a use still carries on from one call to the
 * next.
 */
#include "game/Rules/Hits/Casters.h"

#include "game/Minds/Skills/SkillWays.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace VK_Battle;

namespace {

// The rule's functions are static, so they reach the tests through these two variables.
std::string s_notes;
int32_t s_amount = 1;

// One switch gives both kinds: an attack that starts by itself, or a skill that waits to be asked
// and isn't an attack.
template <bool OnlyAsked>
struct NotedCast : CastRule<ExtinctionSkill> {
    static constexpr bool NeedsAsking = OnlyAsked, IsAttack = !OnlyAsked;
    static void Prepare(const Caster<ExtinctionSkill>&) { s_notes += 'p'; }
    static int32_t Amount(const Caster<ExtinctionSkill>&) { return s_amount; }
    static float Interval(const ExtinctionSkill&) { return 0.5f; }
    static void Strike(const Caster<ExtinctionSkill>&) { s_notes += 's'; }
};

class CasterTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        m_skill.cd = 1;
        m_skill.attackStartupTime = 0.5f;
        m_skill.attackRecoveryTime = 0.25f;
        m_skill.hpLimit = 0.5f;
        s_amount = 1;
    }
    // One with the skill, as new.
    Entity Ready(Entity unit) {
        AI::AddCast(m_skill, AI::SkillUnit{unit});
        return unit;
    }
    // What happens in each frame of a quarter of a second: p as it prepares, s for a strike.
    template <class Rule = NotedCast<false>>
    std::string Run(int frames) {
        CasterSystem<Rule> casters;
        s_notes.clear();
        for (; frames > 0; --frames) {
            Varnok::EntityWorldManager::Update(0.25f, 1);
            static_cast<Engine::System&>(casters).Update(World());
            s_notes += '.';
        }
        return s_notes;
    }

    ExtinctionSkill m_skill;
};

TEST_F(CasterTest, AttacksTakeTheirTimeAndComeAgainAfterTheCoolDown) {
    const Entity monster = Ready(Monster(Order(30001)));
    // A dot closes each frame, so it prepares in frame 3 and strikes in frame 5, after a startup
    // of 0.5 s. The second strike falls in frame 11, and the recovery of 0.25 s ends one frame
    // later.
    EXPECT_EQ(Run(11), "..p..s....p..s.");
    EXPECT_TRUE(Get<SkillStateTypeComponent>(monster).isAttacking);
    EXPECT_EQ(Run(1), ".");
    EXPECT_FALSE(Get<SkillStateTypeComponent>(monster).isAttacking);

    s_amount = 3;
    m_skill.attackStartupTime = 0;
    Ready(monster);
    EXPECT_EQ(Run(10), "..ps...s...s..") << "the cool-down is over by then, but a use ends before the next one begins";
    // The notes don't say who acted, so the monster has to go before the hero is tried.
    World().Destroy(monster);
    m_skill.attackStartupTime = 9;
    s_amount = 1;
    Ready(Hero());
    EXPECT_EQ(Run(9), "..ps......ps.") << "the player's hero doesn't stop for it";
}

TEST_F(CasterTest, WhatKeepsAUnitFromAttacking) {
    const Entity monster = Ready(Monster(Order(30001)));
    EXPECT_EQ(Run(3), "..p.");
    World().Add<Varnok::DizzyingTag>(monster);
    EXPECT_EQ(Run(4), "....") << "a stun ends the attack";
    World().Remove<Varnok::DizzyingTag>(monster);
    // The interrupted use isn't resumed: it prepares again and waits the full startup before the
    // strike.
    EXPECT_EQ(Run(4), ".p..s.");

    World().Get<SkillStateTypeComponent>(Ready(monster)).isAttacking = true;
    EXPECT_EQ(Run(8), "........") << "it attacks with another skill";
    World().Get<SkillStateTypeComponent>(monster).isAttacking = false;
    EXPECT_EQ(Run(2), ".p.");

    m_skill.hasHpLimit = true;
    // The use begun just above still marks the unit as attacking, which would keep it silent for
    // the wrong reason.
    World().Get<SkillStateTypeComponent>(Ready(monster)).isAttacking = false;
    auto& health = World().Get<Varnok::HealthComponent>(monster);
    // Half the limit, rounded up: 50 of 100. Exactly half is still too much, and 49 lets it
    // attack.
    health.current = (health.limit() + 1) / 2;
    EXPECT_EQ(Run(8), "........") << "it is too well";
    --health.current;
    EXPECT_EQ(Run(3), "..p.");
}

TEST_F(CasterTest, SomeSkillsWaitUntilTheyAreAskedFor) {
    Ready(Monster(Order(30001)));
    const Entity asked = Ready(Monster(Order(30001)));
    EXPECT_EQ(Run<NotedCast<true>>(8), "........");
    AskCast<ExtinctionSkill>(asked);
    // Only the asked monster acts, and once. It strikes in the frame it prepares, since the
    // startup of 0.5 s isn't waited for here.
    EXPECT_EQ(Run<NotedCast<true>>(8), ".ps.......");
}

}  // namespace
