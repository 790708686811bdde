/*
 * Plays area skills, read from rows of SkillDataConfig, against two monsters and counts how often
 * each is hurt in three seconds of simulated time. Hurt writes the row, places the units, starts
 * the skill in one of three ways, drives the frames by hand and divides the lost life by the
 * smallest loss it has seen. Each row runs once with 50 and once with 200 frames a second, so a
 * result which depends on the frame rate shows up. A second fixture checks that a unit rises
 * during its fire rain and comes down again.
 */
#include "game/Minds/Skills/SkillWays.h"
#include "game/Rules/Hits/Casters.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/Definitions/SkillTable.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Minds/MindFixture.h"

// The same dashes, which a mind sends.
struct WolfMindSkill : WolfDashSkill {
    SKILL_KIND
};
// Rows with this class name take the fields of WolfDashSkill, but name another runtime, so the
// table below can start the same dash through AIManager instead of executeSkill.
SKILL(WolfMindSkill, WolfDashSkill) {
    return {.Runtime = "Skill::WolfDashSkillAI"};
}

namespace {

using Engine::Vector3;

// The hero uses a skill on two monsters, who stand where the middle of the view would be, or near him.
class AreaTest : public SkillTest {
protected:
    // How often each of them is hurt in three seconds: "2 2".
    std::string Hurt(const std::string& row, bool hasMind, int framesPerStep) {
        // The table holds just this one row, with id 1, and has to be written before
        // SkillConfig::Get(1) is asked for it.
        Write("SkillDataConfig", "[\n" + row + "\n]");
        const Entity hero = Hero();
        // He stands four to the left of the monsters, so a row with an offset of 4 lands between
        // them: -4 + 4 = 0. The row with a warningOffset of 40 lands at 36 and misses both.
        World().Get<Engine::LocalTransform>(hero).Position = {-4, 0, 0};
        const Entity targets[] = {Enemy({0, 0.8f, 0}), Enemy({0, -0.8f, 0})};
        if (hasMind) Mind(hero);
        Frame();
        World().Get<Varnok::TargetComponent>(hero).entity = targets[0];
        // With a mind the skill runs through AIManager. Without one, the two kinds which need a
        // cast are tried first, and a Cast of the wrong kind returns false without touching the
        // hero, so all others fall through to executeSkill.
        if (hasMind)
            AI::AIManager::RunOnceSkill(hero, 1);
        else if (!Cast<GhostHandSkill>(hero) && !Cast<ShootingSunSkill>(hero))
            SkillConfig::Get(1)->executeSkill(hero, -1);

        int lost[2] = {};
        const auto life = [&](int i) { return Get<Varnok::HealthComponent>(targets[i]).current; };
        int before[] = {life(0), life(1)};
        // 150 steps of 0.02 seconds make three seconds. With four frames per step these are 600
        // frames of 0.005 seconds.
        for (int frame = 0; frame < 150 * framesPerStep; ++frame) {
            const float delta = 0.02f / static_cast<float>(framesPerStep);
            // The clock moves first, so that posted work, due tasks and the managers after it run
            // in the time of the new frame.
            m_clock.Advance(delta);
            Engine::Time::BeginFrame();
            Engine::MainThread::RunPosted();
            Engine::Tasks::RunDue();
            Logic::MainManager::Instance->Process();
            // The flag is true on the first frame of each step, with four frames per step on
            // frames 0, 4 and 8, so such steps stay 0.02 seconds apart at either frame rate.
            Varnok::EntityWorldManager::Update(delta, frame % framesPerStep == 0);
            Logic::MainManager::Instance->LateUpdate();
            for (const int i : {0, 1}) {
                // The exchange stores the new life and hands back the old, so the loss is that of
                // this frame alone. Healing makes it negative: it lowers the sum, but doesn't
                // count as the price of a hit.
                const int now = life(i), loss = std::exchange(before[i], now) - now;
                // Zero means that nobody was hurt yet. If two hits of 100 fall in one frame and a
                // third in another, the losses are 200 and 100, the smaller one stays, and 300 /
                // 100 gives three hits.
                if (loss > 0) m_hit = m_hit ? std::min(m_hit, loss) : loss;
                lost[i] += loss;
            }
        }
        // The next row uses the same world, so its count would be wrong if these units still stood
        // there.
        for (const Entity unit : {hero, targets[0], targets[1]}) World().Destroy(unit);
        Frame();
        // If nobody was ever hurt, m_hit is still 0, and the 1 keeps the division below legal: the
        // answer is then "0 0".
        const int hit = std::max(m_hit, 1);
        return Engine::Format("{0} {1}", lost[0] / hit, lost[1] / hit);
    }
    // These come by other ways.
    template <class Kind>
    static bool Cast(Entity hero) {
        // The kind of the loaded row decides, not its name: the cast gives null for a skill of any
        // other class, and the caller goes on with the next way.
        const auto* skill = dynamic_cast<const Kind*>(SkillConfig::Get(1));
        if (!skill) return false;
        AI::AddCast(*skill, AI::SkillUnit{hero});
        VK_Battle::AskCast<Kind>(hero);
        return true;
    }
    static Entity Enemy(Vector3 place) {
        auto order = Order(30001);
        order.bornPos = place;
        // Much life, so that a monster outlives its hits and each of them still takes something
        // off.
        order.parameter.hpRate = 10000;
        const Entity enemy = Monster(order);
        // Set once more after the creation, so that the distances in the rows hold whatever
        // Monster does with bornPos.
        World().Get<Engine::LocalTransform>(enemy).Position = place;
        return enemy;
    }

private:
    // It isn't reset between calls of Hurt, so the smallest loss is taken over the whole table.
    // Rows therefore have to cost the same life per hit, and they share a damageRate of 1.
    int m_hit = 0;  // what one costs: several may come in a frame
};

TEST_F(AreaTest, WhomTheSkillsHurtAndHowOften) {
    // The text breaks off after the key "penetration", so whatever is appended has to begin with
    // its value. The dash below breaks off after "amount" in the same way.
    const std::string fall = R"("effectId": 2, "boomEffectId": 2, "earlyWarringEffectId": 83002, "effectFlyTime": 0.2,
        "fireRainEarlyWariingTime": 0.2, "boomTime": 1, "penetration": )";
    const std::string dash = R"("effectId": 2, "earlyWarringEffectId": 83002, "fireRainEarlyWariingTime": 0.2,
        "effectFlyTime": 0.1, "boomTime": 2, "speed": 10, "amount": )";
    // Hits names the upper monster first. Neighbouring rows differ in what they test: one fire
    // ball with penetration 2 gives "1 1", two with penetration 1 both spend themselves on the
    // first monster, "2 0". The magical circle with atkDis 6 reaches monsters about 4.1 away, the
    // one with 3 doesn't.
    const struct {
        const char* Kind;
        std::string Row;
        bool HasMind;
        const char* Hits;
    } cases[] = {
        {"FireRainSkill", fall + R"(2, "amount": 1, "offset": "4,0", "needFlying": true, "offsetYDis": 6)", true,
         "1 1"},
        {"FireRainSkill", fall + R"(1, "amount": 2, "offset": "4,0")", true, "2 0"},
        {"FireRainSkill", fall + R"(2, "amount": 1, "offset": "4,0", "hasDot": true, "dotDamageInterval": 0.4,
            "dotDamageRate": 1)",
         true, "4 4"},
        {"FireRainSkill", fall + R"(2, "amount": 1)", true, "0 0"},
        {"SurtrFireSkill", R"("effectId": 2, "earlyWarningEffectId": 83002, "attackStartupTime": 0.5, "amount": 1,
            "speed": 10, "distance": 9, "penetration": 2)",
         true, "1 1"},
        {"ShurikenSkill", R"("effectId": 2, "warningEffectId": 83002, "attackStartupTime": 0.5, "amount": 1,
            "speed": 10, "distance": 9, "penetration": 2, "amountOneSide": 1, "bulletDis": 4)",
         true, "1 1"},
        {"KendoSkill", R"("jqEffectId": 2, "checkDis": 1, "amount": 1, "speed": 10, "distance": 9, "jqPenetration": 2)",
         true, "1 1"},
        {"KrakenHandSkill", R"("effectId": 2, "isSpawnedInCamera": true, "lifeTime": 1, "attackStartupTime": 0.5,
            "hasWarning": true, "warningEffectID": 83002)",
         true, "1 1"},
        {"WitchcraftSkill", R"("effectId": 2, "isSpawnedInCamera": true, "lifeTime": 1)", false, "1 1"},
        {"MagicalCircleSkill", R"("effectId": 2, "atkDis": 6, "aniTime": 1, "penetration": 1)", false, "1 0"},
        {"MagicalCircleSkill", R"("effectId": 2, "atkDis": 3, "aniTime": 1, "penetration": 1)", false, "0 0"},
        {"StarFallClone1Skill", R"("effectId": 2, "amount": 1, "wave": 2, "interval": 0.3, "dis": 4, "lifeTime": 0.2)",
         false, "2 2"},
        {"WolfDashSkill", dash + R"(2, "fireInterval": 0.1, "skillArea": "2,0")", false, "2 2"},
        {"WolfMindSkill", dash + R"(2, "fireInterval": 0.1, "warningOffset": 4)", true, "2 2"},
        {"WolfMindSkill", dash + R"(2, "warningOffset": 40)", true, "0 0"},  // too far away
        {"WolfMindSkill", dash + R"(1, "addAmount": 2, "healthLimit": 2, "warningOffset": 4)", true, "3 3"},
        {"WolfBiteSkill", R"("topEffectID": 2, "bottomEffectID": 2, "inactiveTime": 0.1, "speed": 1, "lifeTime": 1,
            "hpLimit": 2)",
         true, "2 2"},
        {"ExtinctionSkill", R"("leftEffectID": 2, "groundEffectID": 83002, "effectDis": 5, "speed": 10,
            "inactiveTime": 0.1, "lifeTime": 1)",
         false, "2 2"},
        {"ForestRainSkill", R"("damageOnceEffectId": 2, "effectId": 2, "lifeTime": 1, "firstDamageRate": 1,
            "dotInterval": 0.4, "healingInterval": 1, "offsetForPlayer": "4,0,0")",
         true, "4 4"},
        {"GhostHandSkill", R"("effectId": 2, "startEffectID": 83002, "transEffectID": 83002, "speed": 1, "upTime": 0.3,
            "downTime": 0.3)",
         false, "1 1"},
        {"ShootingSunSkill", R"("effectId": 83002, "groundCrackId": 2, "meteoriteShowTime": 0.2, "meteoriteOffset": 5,
            "meteoriteFlyTime": 0.2, "groundCrackTime": 1)",
         false, "1 1"},
    };
    for (const auto& one : cases)
        for (const int framesPerStep : {1, 4}) {
            SCOPED_TRACE(Engine::Format("{0} {1}, frames: {2}", one.Kind, one.Row, framesPerStep));
            // Doubled braces come out as single ones, which gives one JSON object. The cd of 9 is
            // longer than the three seconds watched, so a mind has no second use of the skill to
            // spoil the count.
            const std::string row =
                Engine::Format(R"({{"class": "{0}", "id": 1, "damageRate": 1, "cd": 9, {1}}})", one.Kind, one.Row);
            EXPECT_EQ(Hurt(row, one.HasMind, framesPerStep), one.Hits);
        }
}

class AreaMindTest : public MindTest {};

// The unit may climb at speed 20 for 0.4 seconds, about 8 in all, so a height above 5 shows a real
// flight. IgnoreKnockbackTag has to be there while it is up and gone once it has landed.
TEST_F(AreaMindTest, AUnitFliesAwayWhileItRainsFire) {
    Write("SkillDataConfig", R"([
{"class": "FireRainSkill", "id": 1, "effectId": 2, "boomEffectId": 2, "earlyWarringEffectId": 83002, "amount": 2,
  "fireInterval": 0.1, "flySecondTime": 0.4, "flySpeed": 20, "flyBackSecondTime": 0.2, "flyBackSpeed": 20}
])");
    Hero();
    const Entity unit = Soldier();
    Mind(unit);
    Run(100);
    const auto height = [&] { return PlaceOf(unit).y; };
    // Taken after the first Run, when the unit has come to rest, as the landing is compared with
    // it.
    const float ground = height();
    ASSERT_TRUE(AI::AIManager::RunOnceSkill(unit, 1));
    Run(500);
    EXPECT_GT(height(), 5);
    EXPECT_TRUE(Manager::HasTag<Varnok::IgnoreKnockbackTag>(unit));
    Run(1500);
    EXPECT_NEAR(height(), ground, 0.5f);
    EXPECT_FALSE(Manager::HasTag<Varnok::IgnoreKnockbackTag>(unit));
}

}  // namespace
