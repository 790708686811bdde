/*
 * Tests skills that act when their button is pressed. A test writes skill rows, gives a skill to a
 * unit and presses the button that it brings, then reads the seconds of rest and what has changed
 * in the world, such as attributes, buffers and new entities. GiveAndPress also plays back the
 * recorded commands before the test looks. Bonuses, map type and buttons are static, so what one
 * test sets there would reach the next unless it is put back.
 */
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Rules/Motion/Flights.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

// Leads two clones, of which one has fallen.
class NotedLeader : public AI::SkillBuffer, public AI::SkillAI::MinionLeader {
    void InitStart(Entity) override {}
    // The count goes into the notes, where the last test reads it as "clones 2".
    void CloneMonkeyMinion(int32_t count, bool) override { SkillTest::Note("clones " + std::to_string(count)); }
};
// The row of NotedSkill in the last test names this class as its runtime.
ENGINE_REGISTER(NotedLeader, AI::SkillBuffer);

namespace {

using namespace Varnok;
using namespace VK_Battle;
using AI::SkillButtons, VK_Base::InGamingData, VK_Base::Occupation;

class ActiveSkillTest : public SkillTest {
protected:
    // The bonuses and the map type outlive the fixture, so they are reset here even for tests that
    // end early.
    void TearDown() override {
        AI::SkillExtAttributeData::InitClear();
        InGamingData::mMapType = {};
        SkillTest::TearDown();
    }
    static void Give(int32_t skill, Entity unit) { SkillConfig::Get(skill)->executeSkill(unit, -1); }
    // The seconds that the button rests then; -1 without one.
    static float Press(int32_t skill) {
        // Looks for the button by the id of its skill. Pressing yields a function, and calling
        // that one uses the skill and returns the rest.
        for (const auto& button : SkillButtons::All())
            if (button.Skill->id == skill) return SkillButtons::Press(button.Use)();
        return -1;
    }
    static float GiveAndPress(int32_t skill, Entity unit) {
        Give(skill, unit);
        const float rest = Press(skill);
        Manager::Playback();
        return rest;
    }
    static AttributeDataComponent& Attributes(Entity unit) { return World().Get<AttributeDataComponent>(unit); }
};

TEST_F(ActiveSkillTest, ButtonsFollowTheirSkills) {
    Write("SkillDataConfig", R"([
{"class": "ShadowDestructionSkill", "id": 1, "cd": 10},
{"class": "ShadowDestructionSkill", "id": 2, "cd": 10},
{"class": "ArrowRainSkill", "id": 3, "cd": 10},
{"class": "GoldenCarSkill", "id": 4, "cd": 10}
])");
    const Entity hero = Hero();
    AI::SkillExtAttributeData::msFriendExtAttribute.mCDRate = 20;
    // Gives the four skills, presses each and takes them away again. The check for an empty button
    // list makes sure that the next kind of map starts without leftovers.
    const auto rests = [&] {
        for (const int32_t id : {1, 2, 3, 4}) Give(id, hero);
        std::string text;
        for (const int32_t id : {1, 2, 3, 4}) text += Engine::ToText(Press(id)) + " ";
        for (const int32_t id : {1, 2, 3, 4}) SkillConfig::Get(id)->RemoveSkill(hero);
        EXPECT_TRUE(SkillButtons::All().empty());
        return text;
    };
    // Skills 1 and 2 are of one class, so the first has lost its button. The rate of 20 turns the
    // rest of the second from 10 into 12, while the other two keep their 10.
    EXPECT_EQ(rests(), "-1 12 10 10 ") << "of two levels the newer one stays";
    InGamingData::mMapType = MapType::Trial;
    EXPECT_EQ(rests(), "-1 12 10 -1 ");
    InGamingData::mMapType = MapType::Arena;
    EXPECT_EQ(rests(), "-1 -1 -1 -1 ");
}

TEST_F(ActiveSkillTest, EachHolyLightTakesBackWhatItGave) {
    Write("SkillDataConfig", R"([
{"class": "HolyLightGuideSkill", "id": 1, "effectId": 2, "skillKeepTime": 2.9, "increasedDamage": 10,
  "damageReduction": 5}
])");
    const Entity hero = Hero(), soldier = Soldier(), fallen = Soldier();
    // With a reduction there beforehand, the end of a light must take away its own 5 and leave
    // these 3.
    Attributes(soldier).damageReductionFixValue = 3;
    // The starting values are captured when the lambda is made, so it has to stand before the
    // first light. It reports the soldier's damage and reduction, then the damage of the one who
    // falls.
    const auto gains = [&, damage = Attributes(soldier).increasedDamage(), less = Attributes(soldier).damageReduction(),
                        fresh = Attributes(fallen).increasedDamage()] {
        return Engine::Format("{0} {1} {2}", Attributes(soldier).increasedDamage() - damage,
                              Attributes(soldier).damageReduction() - less,
                              Attributes(fallen).increasedDamage() - fresh);
    };
    Give(1, hero);
    Press(1);
    EXPECT_EQ(gains(), "10 5 10");
    Pass(1000);
    VK_Base::SummonManager::RefreshSoldierData(20001, fallen);
    EXPECT_EQ(gains(), "10 5 0") << "who comes back to life starts anew";
    // The second light starts a second after the first. The soldier now has both, the other one
    // only this one, because his numbers were renewed in between.
    Press(1);
    EXPECT_EQ(gains(), "20 10 10");
    // The lights have to end by themselves even when the one who cast them no longer exists.
    World().Destroy(hero);
    Pass(1100);
    // At 2.1 seconds the first light is over, as its 2.9 seconds count as 2. It takes nothing from
    // the one who was renewed, who keeps the 10 of the second light.
    EXPECT_EQ(gains(), "10 5 10") << "whole seconds after the first one";
    Pass(1000);
    EXPECT_EQ(gains(), "0 0 0");
}

TEST_F(ActiveSkillTest, ASkillIsLentToWhomItIsMeantFor) {
    const Entity hero = Hero();
    Soldier();
    // Each text completes the open row below: the kind of target and, where needed, the field that
    // narrows it. A rest of 0 means that nobody fitted and the skill wasn't used up.
    for (const auto& [target, rest] : std::initializer_list<std::pair<const char*, float>>{
             {R"("AllFriend")", 4},
             {R"("Soldier", "enhancementTargetSoldierId": 20001)", 4},
             {R"("Soldier", "enhancementTargetSoldierId": 20002)", 0},
             {R"("Occupation", "enhancementTargetOccupation": "Magician")", 4},  // the hero
             {R"("Occupation", "enhancementTargetOccupation": "Archer")", 0},
             {R"("Rank", "enhancementTargetRank": "Rare")", 4}}) {
        Write("SkillDataConfig", std::string(R"([
{"class": "AddTimeLimitSkillToSoldierSkill", "id": 1, "cd": 4, "skillId": 7, "enhancementTarget": )")
                                     + target + "}\n]");
        InGamingData::ClearStatistics();
        PlayerSelfDatabase::entity = hero;
        // Emptied for each round, so that the size below is this round's loan alone: 1 if somebody
        // fitted, otherwise 0.
        World().Buffer<AttributeLimitEnhancementBuffer>(hero).Clear();
        EXPECT_EQ(GiveAndPress(1, hero), rest) << target;
        EXPECT_EQ(World().Buffer<AttributeLimitEnhancementBuffer>(hero).Size(), rest > 0) << target;
    }
}

TEST_F(ActiveSkillTest, ABaptismTakesAPartOfEachLife) {
    Write("SkillDataConfig", R"([
{"class": "DevilBaptismSkill", "id": 1, "deductHpRate": 15, "addCount": 3}
])");
    const Entity hero = Hero(), strong = Soldier(), weak = Soldier(), angel = Soldier();
    World().Get<HealthComponent>(strong) = {.current = 1000, .limitValue = 1000};
    World().Get<HealthComponent>(weak) = {.current = 333, .limitValue = 333};
    AI::SkillAI::FallenAngelComponent grows;
    grows.addAtkPer = 4;
    World().Add(angel, grows);
    const float before = Attributes(angel).atkFixValue;
    Manager::Playback();
    // Whatever was waiting in these buffers would be added to the sums below.
    for (const Entity unit : {strong, weak, angel}) Manager::ClearBufferElement<HPReductionBuffer>(unit);
    GiveAndPress(1, angel);
    const auto lost = [](Entity unit) {
        int32_t sum = 0;
        for (const auto& part : World().Buffer<HPReductionBuffer>(unit)) sum += part.value;
        return sum;
    };
    EXPECT_EQ(lost(strong), 150);
    // 15 percent of 333 is 49.95, and the fraction is dropped.
    EXPECT_EQ(lost(weak), 49);
    EXPECT_EQ(lost(angel) + lost(hero), 0);
    // The angel gets what the two others lost, 150 + 49. The count of 6 is 3 for each of them, and
    // the attack of 8 is 4 for each.
    EXPECT_EQ(World().Buffer<HPRestoredBuffer>(angel)[0].value, 199);
    EXPECT_EQ(Get<AI::SkillAI::FallenAngelComponent>(angel).DevilBaptismCount, 6);
    EXPECT_EQ(Attributes(angel).atkFixValue - before, 8);
}

TEST_F(ActiveSkillTest, FearlessSoldiersComeBack) {
    Write("SkillDataConfig", R"([
{"class": "KingFearlessSkill", "id": 1, "targetSoldiers": [20001], "invincibleTime": 3}
])");
    EventDispatcher::Initialize();
    SoldierManager::Initialize();
    const Entity hero = Hero(), soldier = Soldier();
    const EntityElement element{Get<UniqueIDComponent>(soldier).identify, soldier};
    auto& group = SoldierManager::GetGroup(20001);
    // The soldier is counted, registered and removed again, which puts him among the ghosts of his
    // group. The skill finds him there, so the test stops if that list isn't right.
    group.CountIncrease(1);
    SoldierManager::RegisterSoldier(20001, element);
    SoldierManager::RemoveSoldier(20001, element);
    World().Add<GhostTag>(soldier);
    ASSERT_EQ(group.Ghosts.size(), 1u);
    GiveAndPress(1, hero);
    EXPECT_FALSE(World().Has<GhostTag>(soldier));
    EXPECT_EQ(group.Alive(), 1);
    EXPECT_TRUE(group.Ghosts.empty()) << "nobody can bring him back twice";
    EXPECT_TRUE(World().Has<InvincibleTag>(soldier));
    SoldierManager::Exit();
    EventDispatcher::Exit();
}

TEST_F(ActiveSkillTest, RunesCircleTheHeroOneMoreForEachWarrior) {
    Write("SkillDataConfig", R"([
{"class": "ImmortalRuneSkill", "id": 1, "effectId": 2, "amount": 2, "distance": 3, "duringTime": 4}
])");
    const Entity hero = Hero(), ghost = Soldier();
    for (const Entity soldier : {Soldier(), ghost}) Attributes(soldier).occupation = Occupation::Warrior;
    Soldier();
    World().Add<GhostTag>(ghost);
    GiveAndPress(1, hero);
    std::string angles;
    World().Each(Engine::All<VK2DMoveComponent, SpiralShieldComponent, SkillDamageDataComponent>(),
                 [&](const VK2DMoveComponent& way) {
                     EXPECT_EQ(way.parentEntity, hero);
                     EXPECT_EQ(way.moveType, MoveType::AroundEntity);
                     angles += Engine::ToText(way.currentAngle) + " ";
                 });
    // Two runes from the row and one for each of the two warriors, the fallen one included, make
    // four, which stand 360 / 4 = 90 degrees apart.
    EXPECT_EQ(angles, "90 180 270 360 ");
    EXPECT_EQ(World().Buffer<LimitedTimeEnhancementBuffer>(hero)[0].time, 4);
}

TEST_F(ActiveSkillTest, PushesMakeAPlaceHurtMore) {
    Write("SkillDataConfig", R"([
{"class": "YasakaniNoMagatamaSkill", "id": 1, "effectId": 2, "damageRate": 1.5, "knockForce2DamageRate": 2,
  "knockbackMaxForce": 6, "isKnockBack": true, "lifeTime": 4}
])");
    const auto before = SkillButtons::ChoosePoint;
    // Answers at once with a fixed point instead of waiting for the player. The function is
    // static, so the former one is put back after the press.
    SkillButtons::ChoosePoint.Fill([](const std::function<void(Engine::Vector3)>& chosen) { chosen({7, 0, 0}); });
    AI::SkillExtAttributeData::msFriendExtAttribute.mKnockBackForceRate = 50;
    GiveAndPress(1, Hero());
    SkillButtons::ChoosePoint = before;
    int count = 0;
    World().Each(
        Engine::All<TrampleComponent, SkillDamageDataComponent, Engine::LocalTransform>(),
        [&](const TrampleComponent& place, const SkillDamageDataComponent& hit, const Engine::LocalTransform& at) {
            ++count;
            // The row's 1.5 plus 2 times the 50 percent of additional force gives 2.5.
            EXPECT_EQ(place.dotDamageRate, 2.5f);
            EXPECT_EQ(hit.knockbackMaxForce, 6) << "the bonus counts once";
            EXPECT_EQ(at.Position.x, 7);
        });
    // Without a matching entity the checks above would not run at all, and the test would pass
    // unnoticed.
    EXPECT_EQ(count, 1);
}

TEST_F(ActiveSkillTest, TheMonkeyKingActsForTheHero) {
    Write("SkillDataConfig", R"([
{"class": "HavocInHeavenSkill", "id": 1, "cd": 5, "extraSkill": true, "count": 2},
{"class": "NotedSkill", "id": 2, "runtime": "NotedLeader"}
])");
    const Entity hero = Hero(), king = Soldier();
    EXPECT_EQ(GiveAndPress(1, hero), 5) << "without him the hero does it";
    Attributes(king).id = SoldierId::MonkeyKing;
    Mind(king);
    Give(2, king);
    // The button is still the hero's from the first press, but now the king's mind has a leader of
    // clones, which gets the row's count of 2.
    EXPECT_EQ(Press(1), 5);
    EXPECT_EQ(Notes(), "clones 2");
    World().Add<GhostTag>(king);
    EXPECT_EQ(Press(1), 0) << "he has fallen, and has no clones";
}

}  // namespace
