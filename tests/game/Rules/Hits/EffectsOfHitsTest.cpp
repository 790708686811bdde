/*
 * Checks what stays on a unit after a hit: statuses and the effects that show them, damage
 * requests that have to wait, the figures of a skill's damage, lifetimes, and hits on the parts of
 * a large monster. The fixture adds the battle systems and one monster. A test then fills the
 * buffers or components of an entity, runs frames so that the systems work them off, and reads
 * what is left. Visible effects need one step more, because they come only when the trigger bus is
 * processed after the frame.
 */
#include "game/Rules/Hits/AddEffectTrigger.h"
#include "game/Rules/Hits/DamageSystem.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Collision/Influence.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace VK_Battle;
using namespace Varnok;
using Engine::Vector3;

namespace {

class EffectsOfHitsTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        Write("ParamDataConfig", R"([
{"id": 6, "param": "2"},
{"id": 7, "param": "0"}
])");
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        m_monster = Monster(Order(30001));
        Frame();
    }
    // Takes the last entity that carries skill damage data and isn't marked for removal, or a null
    // entity if there is none. An effect that an earlier step left alive would be found as well.
    static Entity Effect() {
        const auto effects = World().Entities(Engine::All<SkillDamageDataComponent>().None<Varnok::RemoveTag>());
        return effects.empty() ? Entity() : effects.back();
    }
    Entity m_monster;
};

TEST_F(EffectsOfHitsTest, EachStatusReachesWhoIsntImmune) {
    // Status names the option, the immunity tag, the tag and the event of one status, so that one
    // body serves the seven calls below.
    const auto check = [&]<class Status>(Status) {
        SCOPED_TRACE(static_cast<int>(Status::Option));
        // The immune pass comes first. Nothing here removes the event, so a duration of 2 from the
        // other pass could still be there when 0 is expected.
        for (const bool immune : {true, false}) {
            if (immune) World().Add<typename Status::Ignore>(m_monster);
            World().Remove<typename Status::Tag>(m_monster);
            for (const float duration : {1.0f, 2.0f}) {
                DamageResult request{.options = Status::Option};
                // The body doesn't know which field belongs to Status, so the same duration goes
                // into each of them, and options says which one is meant.
                request.knockData.duration = request.dizzinessData.duration = request.silenceData.duration = duration;
                request.bleedData.duration = request.cauterizeData.duration = duration;
                request.changeSpeedData.duration = request.turnedData.duration = duration;
                World().Buffer<DamageBufElement>(m_monster).Add({request});
            }
            Frame();
            EXPECT_EQ(World().Has<typename Status::Tag>(m_monster), !immune);
            const auto* event = World().Find<typename Status::Event>(m_monster);
            // Requests for 1 s and 2 s lie in the buffer together; a result of 2 and not 3 shows
            // that they don't add up.
            EXPECT_EQ(event ? event->duration : 0, immune ? 0 : 2);  // the last one counts
            // This holds for the immune monster too: a refused request isn't kept until the
            // immunity ends.
            EXPECT_EQ(World().Buffer<DamageBufElement>(m_monster).Size(), 0);
            World().Remove<typename Status::Ignore>(m_monster);
        }
    };
    check(KnockbackStatus());
    check(DizzinessStatus());
    check(SilenceStatus());
    check(BleedStatus());
    check(CauterizeStatus());
    check(ChangeSpeedStatus());
    check(TurnedStatus());
}

TEST_F(EffectsOfHitsTest, RequestsWaitInAPauseAndForWhoIgnoresDamage) {
    ElementDamageManager::Damage(
        m_monster, {.options = DamageOptions::Calculate, .paramData = {.baseATK = 9, .skillDamageRate = 1}});
    Frame();
    EntityWorldManager::Update(0, 0);
    World().Add<IgnoreDamageTag>(m_monster);
    Frame();
    // Neither the update with zeros nor the frame with the tag has made an attack of the request.
    // The first frame without the tag brings exactly one, still with its value of 9, so the
    // request was held back and not dropped.
    EXPECT_EQ(World().Buffer<AttackBuffer>(m_monster).Size(), 0);
    World().Remove<IgnoreDamageTag>(m_monster);
    Frame();
    ASSERT_EQ(World().Buffer<AttackBuffer>(m_monster).Size(), 1);
    EXPECT_EQ(World().Buffer<AttackBuffer>(m_monster)[0].attackerAtk, 9);
}

TEST_F(EffectsOfHitsTest, StatusesShowOnTheUnit) {
    // The monster is immune, and yet the stun effect is expected below: showing it doesn't depend
    // on the status taking hold.
    World().Add<IgnoreDizzinessTag>(m_monster);
    World().Buffer<DamageBufElement>(m_monster).Add({{.options = DamageOptions::Dizziness, .dizzinessData = {0.05f}}});
    Frame();
    EXPECT_TRUE(Effect().IsNull());  // jobs make no effects
    AI::TriggerBus::Process();
    const Entity stun = Effect();
    ASSERT_FALSE(stun.IsNull());
    EXPECT_EQ(Get<Engine::Parent>(stun).Value, m_monster);
    EXPECT_EQ(Get<Engine::LocalTransform>(stun).Scale, 1);  // the row names none
    for (int i = 0; i < 6; ++i) Frame();
    EXPECT_FALSE(World().Exists(stun));

    // Unlike the stun, which is parented to the monster, the push effect starts at the position
    // given in the result, hence x = 3.
    DamageResult blow{.options = DamageOptions::Knockback, .position = {3, 0, 0}};
    blow.knockData.dynamic = 1;
    blow.knockData.hitEffectID = 2;
    World().Buffer<DamageBufElement>(m_monster).Add({blow});
    Frame();
    AI::TriggerBus::Process();
    const Entity push = Effect();
    ASSERT_FALSE(push.IsNull());
    EXPECT_EQ(Get<Engine::LocalTransform>(push).Position.x, 3);
    Frame();
    EXPECT_EQ(Get<FakeParentComponent>(push).parentEntity, m_monster);
    // Effect() would find the push again and spoil the check for null below.
    World().Destroy(push);

    // The result is dropped on purpose: messages from before must not count towards the single one
    // expected at the end.
    Log();
    AddEffectTrigger::AddBufferEffect(m_monster, DamageOptions::Cauterize, 1);
    AI::TriggerBus::Process();
    EXPECT_TRUE(Effect().IsNull());
    EXPECT_EQ(Log().size(), 1u);  // the table has no effect for burns
}

TEST_F(EffectsOfHitsTest, ASkillsDamageComesFromItsRowItsUserAndHisSide) {
    const Entity soldier = Soldier(), hero = Hero(), effect = World().Create();
    const auto detail = std::make_shared<VK_Base::SoldierAttributeDetail>();
    detail->id = 20001;
    detail->TalentAttribute->mPenetration = 3;
    detail->TalentAttribute->mKnockBackForceRate = 10;
    detail->InitClear();
    VK_Base::Data::AccountInfo::GetInstance().accountSoldierAttributeDetails = {detail};
    // With no details of his own, the hero has only the bonus of his side.
    VK_Base::Data::AccountInfo::GetInstance().accountHeroAttributeDetails.clear();
    AI::SkillExtAttributeData::msFriendExtAttribute = {.mKnockBackForceRate = 10, .mPenetration = 1};

    SkillConfig row;
    row.damageRate = 2;
    row.damageRatePerInterval = 0.5f;
    row.knockbackMaxForce = 5;
    SkillBaseData skill = SkillUtils::CreateSkillBaseData(row);
    EXPECT_EQ(skill.damageRateForPlayer, 2);
    skill.headedBaseRate = 5;
    skill.beheadedHpRateByPenetration = 2;

    const struct {
        const char* Name;
        Entity Attacker;
        int32_t Id;
        // Beheads is 5 + 2 × penetration: the soldier's own 3 and 1 from his side give 13, the 1
        // alone gives 7. Force is 5 raised by percentages: 10 of his own and 10 from his side give
        // 6, the side alone 5.5. The monster gets its side's penetration but not its force.
        float Beheads, Force;
        // The last case marks the effect that the cases share, and nothing takes the mark off, so
        // it has to stay last.
        std::function<void()> Prepare = {};
    } cases[] = {
        {"a soldier", soldier, 20001, 13, 6},
        {"a hero whom the account doesn't know", hero, 10001, 7, 5.5f},
        {"a monster", m_monster, 30001, 7, 5},
        {"an effect without bonus", soldier, 20001, 13, 5,
         [&] { World().Add<KeepOriginalKnockBackComponent>(effect); }},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        if (one.Prepare) one.Prepare();
        const auto damage = SkillUtils::CreateSkillDamageData({.id = one.Id, .atkValue = 301}, skill, one.Attacker,
                                                              effect, Camp::Friend, {});
        EXPECT_EQ(damage.beheadedHpRate, one.Beheads);
        EXPECT_FLOAT_EQ(damage.knockbackMaxForce, one.Force);
        // 301 × 0.5 is 150.5, and the fraction is dropped.
        EXPECT_EQ(damage.damagePerInterval, 150);
        EXPECT_EQ(damage.targetCamp, Camp::Friend);
    }
    // With this tag the camp that the caller passes is overruled: Friend goes in, Enemy comes out.
    World().Add<FriendMonsterTag>(m_monster);
    EXPECT_EQ(SkillUtils::CreateSkillDamageData({}, skill, m_monster, effect, Camp::Friend, {}).targetCamp,
              Camp::Enemy);
    // These attributes are static and would otherwise reach into later tests.
    AI::SkillExtAttributeData::InitClear();

    EXPECT_EQ(SkillUtils::GetTargetCamp(soldier), Camp::Enemy);
    EXPECT_EQ(SkillUtils::GetTargetCamp(m_monster), Camp::Friend);
    World().Set(m_monster, InfluenceComponent{InfluenceFlag::ALL});
    EXPECT_EQ(SkillUtils::GetTargetCamp(m_monster), Camp::Neutrality);
}

TEST_F(EffectsOfHitsTest, WhatLivesForATimeEndsWithItOrWithItsOwner) {
    const Entity ghost = World().Create(Engine::TypesOf<GhostTag>());
    const struct {
        const char* Name;
        LifeTimeComponent Life;
        // The end comes in the update after the time is used up: 1 / 0.25 + 1 = 5, and 0.25 / 0.25
        // + 1 = 2. An owner who is only a ghost ends it in the first update, whatever time is
        // left.
        int Frames;  // of a quarter of a second
        bool IsItem = false;
    } cases[] = {
        {"no time", {}, 1},
        {"a second", {.lifeTime = 1}, 5},
        {"a ghost's", {.lifeTime = 1, .owner = ghost}, 1},
        {"then an item", {.lifeTime = 0.25f, .addComponent = true}, 2, true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        const Entity thing = World().Create();
        World().Add(thing, one.Life);
        const auto ended = [&] { return World().Has<Varnok::RemoveTag>(thing) || World().Has<ItemComponent>(thing); };
        int frames = 0;
        // The limit of 9 turns a thing that never ends into a failed comparison instead of an
        // endless loop.
        for (; frames < 9 && !ended(); ++frames) EntityWorldManager::Update(0.25f, 1);
        EXPECT_EQ(frames, one.Frames);
        EXPECT_EQ(World().Has<ItemComponent>(thing), one.IsItem);
    }
}

TEST_F(EffectsOfHitsTest, SkillsForATimeAreTakenBack) {
    const auto skills = World().Buffer<RemoveComponentWhenTimeBuffer>(m_monster);
    skills.Add({.skillId = 999});  // without a row
    skills.Add({.skillId = 11, .lifeTime = 0.5f});
    skills.Add({.skillId = 12, .lifeTime = 1});
    // The entry without a time is taken in the first update, the one with 0.5 s in the third. Both
    // stay in the list, only marked.
    for (const int taken : {1, 1, 2, 2}) {
        EntityWorldManager::Update(0.25f, 1);
        EXPECT_EQ(std::ranges::count(skills, true, &RemoveComponentWhenTimeBuffer::isRemoved), taken);
    }
    // The fifth update takes the skill with 1 s, and now that none is waiting the whole list is
    // emptied.
    EntityWorldManager::Update(0.25f, 1);
    EXPECT_EQ(skills.Size(), 0);
}

TEST_F(EffectsOfHitsTest, ALargeMonsterIsHitOnItsParts) {
    // Part 2 of the first row has no bone name and gets no entity, so both rows make one part. The
    // figure has no bone called tail, which makes row 2 the case of a part that can't be placed.
    Write("MonsterDataConfig", R"([
{"id": 1, "hitParts": {"1": "head", "2": ""}},
{"id": 2, "hitParts": {"1": "tail"}}
])");
    for (const int32_t row : {1, 2}) {
        const bool hasBone = row == 1;
        const int32_t view = VK_Base::SpineInBattleManager::CreateSpineObject("ogre", row, 1, {4, 0, 0}, true, 0, {});
        World().Add(m_monster, HitPartFollowComponent{row, view});
        Frame();
        const auto figure = VK_Base::SpineInBattleManager::FindSpine(view);
        ASSERT_EQ(figure->mHitPartEntity.size(), 1u);
        const Entity part = figure->mHitPartEntity[0];
        figure->Update();
        Frame();
        EXPECT_EQ(World().Has<OpponentTag>(part), hasBone);
        EXPECT_EQ(World().Has<OpponentTag>(m_monster), !hasBone);  // it can always be hit somewhere
        EXPECT_EQ(Get<Engine::LocalTransform>(part).Position.x > 3, hasBone);

        // What lands on the part has to move to the monster within one frame, with its position
        // kept, and must not also become an attack on the part.
        World().Buffer<HitBuffer>(part).Add({{.attackerAtk = 5}, {1, 2, 3}});
        World().Buffer<DamageBufElement>(part).Add({{.options = DamageOptions::Silence}});
        Frame();
        const auto hits = World().Buffer<HitBuffer>(m_monster);
        ASSERT_EQ(hits.Size(), 1);
        EXPECT_EQ(hits[0].pos, Vector3(1, 2, 3));
        EXPECT_EQ(World().Buffer<DamageBufElement>(m_monster).Size(), 1);
        EXPECT_EQ(World().Buffer<AttackBuffer>(part).Size(), 0);
        Frame();
        EXPECT_EQ(World().Buffer<AttackBuffer>(m_monster).Size(), 1);
        // The first row took this tag from the monster; the second expects it to be there. The
        // frame after it also works off the attack, so that the next row again counts one.
        World().Add<OpponentTag>(m_monster);
        Frame();
    }
    VK_Base::SpineInBattleManager::Clear();
}

}  // namespace
