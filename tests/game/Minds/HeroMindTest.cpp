#include "game/Minds/HeroPlayerAIManager.h"
#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "tests/game/Minds/MindFixture.h"

using Trellisk::HeroPlayerAIManager;

namespace {

// Notes that it is used.
class NotedUse final : public Skill::BaseSkill {
    // A distance above 0 in the table makes a skill wait for an enemy. Skills 3 and 4 have 0 and
    // can be used with nobody there.
    bool NeedTarget() const override { return Config<NotedSkill>().distance > 0; }
    bool DoSkill(Skill::Entity, Skill::BlackboardRef, Skill::NodeRef) override {
        SkillTest::Note(std::to_string(SkillConfig()->id));
        return true;
    }
};
ENGINE_REGISTER(NotedUse, Skill::BaseSkill);

class HeroMindTest : public MindTest {
protected:
    void SetUp() override {
        MindTest::SetUp();
        Write("HeroDataConfig", R"([
{"id": 10001, "effectId": 1, "atk": 200, "hp": 1000, "moveSpeed": 4, "summonHeadEffectId": -1},
{"id": 10007, "effectId": 1}
])");
        Write("SkillDataConfig", R"([
{"class": "NotedSkill", "runtime": "NotedUse", "id": 1, "distance": 4, "cd": 1},
{"class": "NotedSkill", "runtime": "NotedUse", "id": 2, "distance": 4, "cd": 3},
{"class": "NotedSkill", "runtime": "NotedUse", "id": 3, "distance": 0, "cd": 0.6, "hasHpCheck": true, "hpCheckLimit": 0.5},
{"class": "NotedSkill", "runtime": "NotedUse", "id": 4, "distance": 0, "cd": 0.6, "talkPic": "Hero", "talkOnce": true},
{"class": "NotedSkill", "runtime": "NotedUse", "id": 14, "distance": 4, "cd": 0.5}
])");
    }
    static Entity Enemy(Engine::Vector3 place) {
        auto order = Order(30001);
        order.bornPos = place;
        const Entity enemy = Monster(order);
        MonsterAI::MonsterAIManager::ClearMonsterAI(enemy);  // it only stands there
        return enemy;
    }
    static void Learn(Entity hero, std::initializer_list<int32_t> skills) {
        for (const int32_t id : skills) SkillConfig::Get(id)->executeSkill(hero, -1);
    }
};

TEST_F(HeroMindTest, HeUsesEachSkillAsSoonAsItIsReadyWhileHeWalks) {
    const Entity hero = Hero();
    Learn(hero, {1, 2, 3});
    // The small push in each frame keeps his position changing, so he counts as walking while he
    // uses his skills.
    const auto during = [&](int milliseconds) {
        Run(milliseconds, [&] { World().Get<Engine::LocalTransform>(hero).Position.x += 0.01f; });
        return Notes();
    };
    EXPECT_EQ(during(800), "") << "there is nobody, and he is well";
    // Skill 3 has a limit of 0.5, and with 1 left of his life he is far below it. Full life
    // afterwards silences it again.
    World().Get<Varnok::HealthComponent>(hero).current = 1;
    EXPECT_EQ(during(500), "3");
    World().Get<Varnok::HealthComponent>(hero).current = Get<Varnok::HealthComponent>(hero).limit();
    Enemy({10, -1, 0});
    EXPECT_EQ(during(1000), "") << "nobody in reach";
    Enemy({3, -1, 0});
    EXPECT_EQ(during(900), "2 1") << "first what he can use least often";
    EXPECT_EQ(during(1200), "1");
    EXPECT_EQ(during(1500), "1 2 1");

    World().Add(hero, Varnok::DizzinessComponent{.duration = 9, .effectPos = {}});
    World().Add<Varnok::DizzyingTag>(hero);
    EXPECT_EQ(during(1500), "") << "he is stunned";
}

TEST_F(HeroMindTest, HisBlowsShowAndHeSpeaksOnceToAnEnemy) {
    const auto speech =
        AI::TriggerBus::AddTrigger(AI::SkillTalk, [](int32_t skill) { Note("says " + std::to_string(skill)); });
    const Entity hero = Hero();
    Learn(hero, {4});
    // A row is added only when it differs from the last one, so "121" means three stretches and
    // not three frames. This works for rows of one digit.
    const auto during = [&](int milliseconds) {  // the rows of his pictures, and what he does
        std::string rows;
        Run(milliseconds, [&] {
            const auto row = static_cast<char>('0' + static_cast<int>(Get<Varnok::AFPropertyRowComponent>(hero).Value));
            if (!rows.ends_with(row)) rows += row;
        });
        return rows + ": " + Notes();
    };
    EXPECT_EQ(during(1400), "1213131: 4 4") << "to nobody he says nothing";
    Enemy({3, -1, 0});
    // The two blows without an enemy didn't use up his one speech. It comes with the first blow
    // that has an enemy near, and the second blow is silent.
    EXPECT_EQ(during(1400), "13131: 4 says 4 4");
    World().Add<VK_Battle::HPZeroTag>(hero);
    EXPECT_EQ(during(1400), "14: 4") << "the blow was under way; he lies as he fell";
    AI::TriggerBus::RemoveTrigger(speech);
}

TEST_F(HeroMindTest, BothHeroesOfAnArenaWalkAndFight) {
    const auto make = [](Engine::Vector3 place, auto create) {
        const Entity hero = create({10001, place});
        Learn(hero, {1});
        return hero;
    };
    const Entity own = make({-6, 0, 0}, VK_Base::SummonManager::CreateArenaSelfPlayer);
    const Entity other = make({6, 0, 0}, VK_Base::SummonManager::CreateArenaEnemyPlayer);
    Run(3000);
    // They begin 12 apart and their skill reaches 4, so both have to come closer before they
    // strike.
    EXPECT_LT(Distance(own, other), 4.2f);
    EXPECT_GT(PlaceOf(own).x, -5);
    EXPECT_LT(PlaceOf(other).x, 5);
    EXPECT_THAT(Notes(), testing::HasSubstr("1"));

    HeroPlayerAIManager::HideAndStopAI(other);
    // Throws away what was noted during the fight, so that only uses after the stop would show.
    Notes();
    HeroPlayerAIManager::StopAllAI();
    Run(1500);
    EXPECT_EQ(Notes(), "");
    HeroPlayerAIManager::RefreshAI();
    // RefreshAI alone would let them act again; clearing right after it must leave no mind and no
    // actor behind.
    AI::UnitMinds::ClearAllAI();
    Run(1500);
    EXPECT_EQ(Notes(), "");
    EXPECT_TRUE(Logic::ActorManager::Instance->ActorList().empty());
}

// A soldier's skill that the hero uses beside his own.
TEST_F(HeroMindTest, HostsOfOneMoreSkillActForHim) {
    const Entity hero = Hero();
    Learn(hero, {2});
    Enemy({3, -1, 0});
    ASSERT_TRUE(AI::AIManager::AddTgSkill(hero, *SkillConfig::Get(1)));
    Run(2500);
    EXPECT_THAT(Notes(), testing::AnyOf("2 1 1 1", "1 2 1 1")) << "neither waits for the other";
    HeroPlayerAIManager::ClearTgAI();
    Run(1500);
    // Skill 1 went with its host. His own skill 2 has a cd of 3 and was first used near the start,
    // so it comes once more within these 1500 ms.
    EXPECT_EQ(Notes(), "2");
}

}  // namespace
