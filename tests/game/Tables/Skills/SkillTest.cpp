/*
 * Follows skills from the table through a unit's mind: being added, used once, interrupted, cooled
 * down and taken away. The small runtimes at the top are registered under the names that the rows
 * give and write a note at their steps, so the tests compare order and time as text. executeSkill
 * gives a unit a skill of its own, while RunOnceSkill lends one that the unit lacks and takes it
 * back afterwards. The bonuses of a side are static and outlive a test, so whoever sets them has
 * to clear them.
 */
#include "game/Minds/Skills/SkillWays.h"
#include "game/Tables/Skills/Definitions/PlainSkills.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

// Runtime points into the string of the config, so a SkillKind from here is good only while its
// NotedSkill lives.
SKILL(NotedSkill, SkillConfig, runtime, amount, distance, penetration, beheads, runCount, lifeTime, fireInterval) {
    return {.Runtime = runtime.c_str(),
            .AttackDistance = distance,
            .Penetration = penetration,
            .RunCount = runCount,
            .BeheadedHpRateByPenetration = beheads};
}

// Notes the time of each attack, which comes some frames late: each step of a tree takes one.
class NotedShots : public Skill::BaseSkill {
    std::string AIResourceName() const override { return "skill_ai_common_amount"; }
    bool NeedTarget() const override { return false; }
    int32_t GetAmount() const override { return Config<NotedSkill>().amount; }
    void OnSkillReady(Skill::Entity, Skill::BlackboardRef data) override {
        // FIRE_TIME is in milliseconds: an interval of 0.2 s becomes 200. COUNT starts at 0 when a
        // use begins, and DoSkill raises it by one per attack.
        data->SetDataValue("COUNT", 0);
        data->SetDataValue("FIRE_TIME", Config<NotedSkill>().fireInterval * 1000);
        SkillTest::Note("ready");
    }
    bool DoSkill(Skill::Entity, Skill::BlackboardRef data, Skill::NodeRef) override {
        data->SetDataValue("COUNT", data->Item("COUNT").Int() + 1);
        SkillTest::Note(std::to_string(SkillTest::s_time / 100 * 100));
        return true;
    }
    bool OnSkillFinish(Skill::BlackboardRef) override { return SkillTest::Note("end"), true; }
};
ENGINE_REGISTER(NotedShots, Skill::BaseSkill);

// Attacks who is nearest.
class NotedStrike : public Skill::BaseSkill {
    bool DoSkill(Skill::Entity, Skill::BlackboardRef, Skill::NodeRef) override {
        SkillTest::Note("strike " + std::to_string(GetTarget().Index));
        return true;
    }
};
ENGINE_REGISTER(NotedStrike, Skill::BaseSkill);

class NotedBuffer : public AI::SkillBuffer {
    void InitStart(Entity) override { SkillTest::Note("+"); }
    void RemoveBuffer(Entity) override { SkillTest::Note("-"); }
    // Counted in milliseconds; 0, the default, means the buffer lasts until it is removed.
    int32_t LifeTime() const override { return Config<NotedSkill>().lifeTime; }
};
ENGINE_REGISTER(NotedBuffer, AI::SkillBuffer);

class NotedRescue : public AI::SkillAI::HpTriggerSkillAI {
    bool NeedTarget() const override { return false; }
    bool DoSkill(Skill::Entity, Skill::BlackboardRef, Skill::NodeRef) override {
        return SkillTest::Note("rescue"), true;
    }
};
ENGINE_REGISTER(NotedRescue, AI::SkillAI::HpTriggerSkillAI);

namespace {

using AI::AIManager;

TEST_F(SkillTest, AUseGoesThroughItsPhasesAndSkillsThatAreLentGoAgain) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedShots", "amount": 3, "fireInterval": 0.2, "attackStartupTime": 0.1,
  "attackRecoveryTime": 0.3, "cd": 2},
{"class": "NotedSkill", "id": 2, "runtime": "NoSuchThing"}
])");
    const Entity hero = Hero();
    const auto& shots = *SkillConfig::Get(1);
    EXPECT_FALSE(AIManager::AddSkill(hero, shots)) << "it has no mind";
    const auto mind = Mind(hero);
    Pass(20);

    bool ended = false;
    const auto use = [&] { return AIManager::RunOnceSkill(hero, 1, [&](auto&, bool done) { ended = done; }); };
    s_time = 0;
    ASSERT_TRUE(use());
    // The startup of 0.1 s puts the first attack at 100. Two intervals of 0.2 s would lead to 300
    // and 500, but the frames lost between the steps add up and carry the third over into 600.
    Pass(2000);
    EXPECT_EQ(Notes(), "ready 100 300 600 end end") << "the last end is that of the skill itself";
    EXPECT_TRUE(ended);
    EXPECT_EQ(mind->mSkillList.size(), 0u);

    // What the unit has of its own stays.
    shots.executeSkill(hero, -1);
    shots.executeSkill(hero, -1);
    ASSERT_EQ(mind->mSkillList.size(), 1u);
    const auto skill = mind->mSkillList.at(1);
    Pass(20);
    ASSERT_TRUE(use());
    EXPECT_TRUE(skill->forceToRun);
    Pass(1000);
    // The cooldown of 2 s still runs after 1 s and is over after 2.1 s. Counted from the end of
    // the attacks, it would last longer than the test waits.
    EXPECT_FALSE(skill->IsCDFinish()) << "it runs from the start of the use";
    Pass(1100);
    EXPECT_TRUE(skill->IsCDFinish());
    EXPECT_FALSE(skill->forceToRun);
    EXPECT_EQ(mind->mSkillList.at(1), skill);
    EXPECT_FALSE(mind->mCurrentUseSkill);

    EXPECT_FALSE(AIManager::AddSkill(hero, *SkillConfig::Get(2)));
    shots.RemoveSkill(hero);
    EXPECT_EQ(mind->mSkillList.size(), 0u);
    Pass(20);
    EXPECT_FALSE(skill) << "its runtime has ended";
    // The flag starts as true, so the check below proves that the callback is called, with false,
    // for an unknown id.
    ended = true;
    EXPECT_FALSE(AIManager::RunOnceSkill(hero, 99, [&](auto&, bool done) { ended = done; }));
    EXPECT_FALSE(ended);
}

TEST_F(SkillTest, AnInterruptedSkillEndsAndALentOneGoes) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedShots", "fireInterval": 0.2, "amount": 9},
{"class": "NotedSkill", "id": 2, "runtime": "NotedShots", "fireInterval": 0.2, "amount": 9}
])");
    const Entity hero = Hero();
    const auto mind = Mind(hero);
    SkillConfig::Get(1)->executeSkill(hero, -1);
    Pass(20);
    s_time = 0;
    AIManager::RunOnceSkill(hero, 1);
    Pass(100);
    bool ended = false;
    AIManager::RunOnceSkill(hero, 2, [&](auto&, bool done) { ended = done; });
    // No frame lies between the second use and this check, so the first skill ends inside
    // RunOnceSkill. Being the hero's own, it stays in the list beside the lent one.
    EXPECT_EQ(Notes(), "ready 0 end");
    EXPECT_FALSE(mind->mSkillList.at(1)->forceToRun);
    EXPECT_EQ(mind->mSkillList.size(), 2u);
    Pass(100);
    Notes();
    AIManager::RunOnceSkill(hero, 1);
    EXPECT_EQ(Notes(), "end");
    EXPECT_TRUE(ended);
    EXPECT_EQ(mind->mSkillList.Keys(), std::vector<int32_t>{1});
    EXPECT_EQ(mind->mCurrentUseSkill, mind->mSkillList.at(1));
}

TEST_F(SkillTest, TheNearestEnemyBecomesTheTarget) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedStrike"}
])");
    const Entity hero = Hero();
    Mind(hero);
    Pass(20);
    AIManager::RunOnceSkill(hero, 1);
    Pass(2100);
    EXPECT_EQ(Notes(), "") << "there is nobody";

    auto order = Order(30001);
    // The nearest is made second, so taking simply the first or the last monster made would not
    // pass by luck.
    for (const float x : {9.0f, 4.0f, 6.0f}) {
        order.bornPos = {x, -1, 0};
        Monster(order);
    }
    Pass(40);
    Entity nearest;
    World().Each(Engine::All<Varnok::MonsterTag, Engine::LocalTransform>(),
                 [&](Entity monster, const Engine::LocalTransform& place) {
                     if (place.Position.x == 4) nearest = monster;
                 });
    AIManager::RunOnceSkill(hero, 1);
    Pass(200);
    EXPECT_EQ(Notes(), "strike " + std::to_string(nearest.Index));
}

TEST_F(SkillTest, ABufferUndoesOnceWhatItDid) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedBuffer"},
{"class": "NotedSkill", "id": 2, "runtime": "NotedBuffer", "lifeTime": 500},
{"class": "AffectFriendBufferSkill", "id": 3, "mDistance": 20, "mPenetration": 2}
])");
    const Entity hero = Hero();
    const auto mind = Mind(hero);
    Pass(20);
    // The notes before the bar come from the time the buffer runs, those after it from its
    // removal. Removed before its first frame it never starts, so there is nothing to undo. With a
    // life of 500 ms, removal at 400 brings the minus, but after 1000 the buffer has undone itself
    // and removal adds nothing.
    const auto during = [&](int32_t skill, int milliseconds) {
        SkillConfig::Get(skill)->executeSkill(hero, -1);
        Pass(milliseconds);
        std::string notes = Notes();
        SkillConfig::Get(skill)->RemoveSkill(hero);
        Pass(100);
        return notes + "|" + Notes();
    };
    EXPECT_EQ(during(1, 0), "|");
    EXPECT_EQ(during(1, 1000), "+|-");
    EXPECT_EQ(during(2, 400), "+|-");
    EXPECT_EQ(during(2, 1000), "+ -|");

    const AI::SkillExtAttribute& side = AI::SkillExtAttributeData::msFriendExtAttribute;
    SkillConfig::Get(3)->executeSkill(hero, -1);
    Pass(100);
    EXPECT_EQ(side.mDistanceRate, 20);
    // Stopping the mind has to undo the bonuses too, since they sit in static data that the whole
    // side shares.
    mind->StopAI();
    Pass(100);
    EXPECT_EQ(side.mDistanceRate, 0);
    EXPECT_EQ(side.mPenetration, 0);
}

TEST_F(SkillTest, BonusesAreForThePlayersSide) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedShots", "penetration": 1},
{"class": "NotedSkill", "id": 2, "runtime": "NotedShots", "penetration": 1, "beheads": 3}
])");
    const Entity hero = Hero(), monster = Monster(Order(30001));
    AI::SkillExtAttribute& side = AI::SkillExtAttributeData::msFriendExtAttribute;
    side.mDistanceRate = 20;
    side.mPenetration = 2;
    side.mBulletAmount = 1;
    // For the hero the distance is 5 * 1.2 = 6, the penetration 1 + 2 = 3 and the amount 1 + 1 =
    // 2. The skill with beheads keeps its penetration of 1 in spite of the bonus. The monster gets
    // the bare numbers.
    for (const auto& [unit, numbers] : {std::pair(hero, "6 3 2 1"), std::pair(monster, "5 1 1 1")}) {
        const auto mind = Mind(unit);
        for (const int32_t id : {1, 2}) SkillConfig::Get(id)->executeSkill(unit, -1);
        const auto &skill = *mind->mSkillList.at(1), &beheading = *mind->mSkillList.at(2);
        EXPECT_EQ(Engine::Format("{0} {1} {2} {3}", skill.AttackDistance(), skill.Penetration(), skill.AttackAmount(),
                                 beheading.Penetration()),
                  numbers);
    }
    side = {};
}

TEST_F(SkillTest, ASharedCoolDownIsThatOfTheSide) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedShots", "isSharedCD": true, "cd": 1}
])");
    const Entity units[] = {Hero(), Soldier(), Monster(Order(30001))};
    std::vector<Engine::Ref<Skill::BaseSkill>> skills;
    for (const Entity unit : units) {
        const auto mind = Mind(unit);
        SkillConfig::Get(1)->executeSkill(unit, -1);
        skills.push_back(mind->mSkillList.at(1));
    }
    const auto ready = [&] {
        std::string text;
        for (const auto& skill : skills) text += skill->IsCDFinish() ? "1" : "0";
        return text;
    };
    EXPECT_EQ(ready(), "111");
    skills[0]->StartCD();
    // The hero's cooldown also holds back the soldier, who is on his side, though the soldier's
    // own skill started none; the monster stays ready.
    EXPECT_EQ(ready(), "001");
    Pass(1040);
    EXPECT_EQ(ready(), "111");
}

TEST_F(SkillTest, ARescueWaitsUntilHealthIsLowAndEndsAfterItsUses) {
    Write("SkillDataConfig", R"([
{"class": "NotedSkill", "id": 1, "runtime": "NotedRescue", "hpCheckLimit": 0.3, "startCd": 0.5, "cd": 0.4, "runCount": 2}
])");
    const Entity hero = Hero();
    const auto mind = Mind(hero);
    auto& health = World().Get<Varnok::HealthComponent>(hero);
    health.limitValue = 1000;
    // The limit is 0.3 * 1000 = 300. At 301 nothing happens even when the startCd of 0.5 s is long
    // over; exactly 300 is low enough.
    health.current = 301;
    SkillConfig::Get(1)->executeSkill(hero, -1);
    const auto skill = mind->mSkillList.at(1);
    Pass(1000);
    EXPECT_FALSE(skill->IsPriorityRun());
    World().Get<Varnok::HealthComponent>(hero).current = 300;
    Pass(240);
    for (int use = 0; use < 2; ++use) {
        EXPECT_TRUE(skill->IsPriorityRun());
        ASSERT_EQ(mind->mSkillList.size(), 1u);
        AIManager::RunOnceSkill(hero, 1);
        Pass(100);
        EXPECT_EQ(Notes(), "rescue");
        EXPECT_FALSE(skill->IsPriorityRun());
        if (use == 0) skill->mAIComponent->Stop();  // as when another skill comes between
        // Longer than the cooldown of 0.4 s, so the rescue is ready for its second use; after that
        // one runCount is used up and the skill leaves the list.
        Pass(600);
    }
    EXPECT_EQ(mind->mSkillList.size(), 0u);
}

TEST_F(SkillTest, ARescueThatMeetsNobodyIsReadyAgain) {
    Write("SkillDataConfig", R"([
{"class": "WolfBiteSkill", "id": 1, "hpLimit": 1.1, "cd": 99}
])");
    const Entity hero = Hero();
    const auto mind = Mind(hero);
    SkillConfig::Get(1)->executeSkill(hero, -1);
    Pass(300);
    AIManager::RunOnceSkill(hero, 1);
    Pass(100);
    EXPECT_FALSE(mind->mSkillList.at(1)->IsPriorityRun());
    // The limit of 1.1 lies above full health, so health does not hold the skill back. A use that
    // met nobody must not cost the 99 s of cooldown: it is ready again within about 2.5 s.
    Pass(2400);
    EXPECT_TRUE(mind->mSkillList.at(1)->IsPriorityRun());
}

TEST_F(SkillTest, SomeSkillsActAtOnceOrByAComponent) {
    struct Lamp {
        float Light = 0;
    };
    // Registers how a RunSoldierSkillConfig becomes a component: an attackDistance of 7 turns into
    // a Light of 7. A static local is built once per process, when control first comes by.
    static const AI::SkillComponent<RunSoldierSkillConfig> s_lamp(
        [](const RunSoldierSkillConfig& skill) { return Lamp{skill.attackDistance}; });
    Write("SkillDataConfig", R"([
{"class": "MiracleMagicSkill", "id": 1, "miracleMagicBaseRate": 2, "miracleMagicUperRate": 5},
{"class": "AddSkillToHero", "id": 2, "skillId": 3},
{"class": "RunSoldierSkillConfig", "id": 3, "attackDistance": 7}
])");
    const Entity hero = Hero(), soldier = Soldier();
    VK_Base::InGamingData::miracleMagicRate = 1;
    SkillConfig::Get(1)->executeSkill(soldier, -1);
    EXPECT_EQ(VK_Base::InGamingData::miracleMagicUperRate, 5);
    EXPECT_EQ(VK_Base::InGamingData::miracleMagicRate, 1);

    SkillConfig::Get(2)->executeSkill(soldier, -1);
    EXPECT_EQ(Get<Lamp>(hero).Light, 7);
    auto& commands = World().Commands(Engine::Playback::EndSimulation);
    // Removal is only recorded in the command buffer; the component stays until Play runs it.
    SkillConfig::Get(3)->RemoveSkill(commands, hero);
    EXPECT_TRUE(World().Has<Lamp>(hero));
    World().Play(Engine::Playback::EndSimulation);
    EXPECT_FALSE(World().Has<Lamp>(hero));
}

}  // namespace
