/*
 * Pushes, stuns and changes of speed are handed to one monster as events, and the tests watch what
 * the battle systems make of them. A test calls Suffer to put an event and its tag on the monster,
 * then Pass to let the systems run, and reads the outcome from the monster's tags and components,
 * from its buffer of speed requests or from its avoidance agent. Defences are components holding
 * the share that is taken off, so 0.25 leaves three quarters and 1 leaves nothing.
 */
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Damage/StatusComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Effects/EffectRequests.h"
#include "game/World/Entities/Identity.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace Varnok;
using Engine::Vector3;
using VK_Battle::KnockbackType;

namespace {

// A monster that suffers what the damage hands out; its avoidance agent notes the forces.
class StatusTest : public UnitTest {
protected:
    void SetUp() override {
        UnitTest::SetUp();
        SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
        m_monster = Monster(Order(30001));
        Frame();
        // The same number 7 is given to the agent registered below. It ties the two together, and
        // the push test looks the force up by it.
        World().Add(m_monster, UniqueIDComponent{7});
        World().Add(m_monster, OrcaAgentComponent{.influence = InfluenceMode::Opponent});
        World().Add<OrcaAgentTag>(m_monster);
        OrcaOpponentController::Initialize();
        OrcaUtils::RegisterAgent({.influence = InfluenceMode::Opponent, .uniqueID = 7});
    }
    void TearDown() override {
        OrcaOpponentController::Exit();
        UnitTest::TearDown();
    }

    // A request has two parts, the event with its numbers and the tag that marks it as waiting.
    // Nothing happens before the next frame, so a Pass has to follow.
    template <class Status>
    void Suffer(const typename Status::Event& event) {
        World().Add(m_monster, event);
        World().Add<typename Status::Tag>(m_monster);
    }
    static KnockEventComponent Knock(float duration, float force, KnockbackType type = KnockbackType::AttackPos,
                                     Vector3 attacker = {}, Vector3 skill = {}) {
        return {0, duration, force, attacker, skill, type, 0};
    }
    static void Pass(float seconds) { EntityWorldManager::Update(seconds, 1); }
    // What the speed was asked to become since the last question: "DecelRate Time 1 1.5".
    std::string Speeds() {
        std::string text;
        const auto requests = World().Buffer<SpeedAdjustBufElement>(m_monster);
        for (const auto& one : requests)
            text += Engine::Format("{0} {1} {2} {3}", one.adjustMode, one.adjustValid, one.adjustValue, one.duration);
        // The handle is const, the buffer behind it is not. Emptying it keeps requests that were
        // already reported out of the next answer.
        requests.Clear();
        return text;
    }

    Entity m_monster;
};

TEST_F(StatusTest, APushFadesAndTakesNoOtherMeanwhile) {
    World().Add(m_monster, KnockbackDefComponent{0.25f});
    Suffer<KnockbackStatus>(Knock(0.5f, 8, KnockbackType::AttackPos, {-100, 0, 0}));
    Pass(0.1f);
    // The defence of 0.25 turns the force of 8 into 6, and over half a second it falls evenly to
    // nothing: 6 * 0.1 / 0.5 = 1.2 a frame. The attacker is far to the left, so the push goes
    // along positive x. Had one of the stronger pushes asked for in between been taken, the force
    // would jump; they are used up all the same, as no KnockbackTag is left at the end.
    for (const float force : {6.0f, 4.8f, 3.6f, 2.4f, 1.2f, 0.0f}) {
        Suffer<KnockbackStatus>(Knock(9, 99));
        Pass(0.1f);
        EXPECT_NEAR(OrcaUtils::FindAgent(7, InfluenceMode::Opponent)->externalForce.x, force, 0.00001f);
    }
    EXPECT_FALSE(World().Has<KnockedTag>(m_monster));
    EXPECT_FALSE(World().Has<KnockbackTag>(m_monster));
}

TEST_F(StatusTest, WhereAPushGoes) {
    PlayerSelfDatabase::entity = World().Create(Engine::TypesOf<Engine::LocalTransform, Engine::LocalToWorld>());
    World().Get<Engine::LocalTransform>(PlayerSelfDatabase::entity).Position = {0, -5, 3};
    World().Get<Engine::LocalTransform>(m_monster).Position = {0, 0, 50};
    Pass(0.1f);
    // The skill is to the left of the unit, the attacker above it, the hero below.
    const struct {
        KnockbackType Type;
        Vector3 Direction;
    } cases[] = {
        {KnockbackType::SkillPos, {1, 0, 0}},
        {KnockbackType::AttackPos, {0, -1, 0}},
        {KnockbackType::BackToAttacker, {0, 1, 0}},
        {KnockbackType::BackToSkill, {-1, 0, 0}},
        {KnockbackType::PerpendicularToSkill, {0, -1, 0}},
        {KnockbackType::PerpendicularToAttacker, {-1, 0, 0}},
        {KnockbackType::BackToHero, {0, -1, 0}},
        {KnockbackType(7), {}},
    };
    // Depth doesn't count: the unit is at z 50, everybody else at 3, and the directions still have
    // no z. From the skill at x -2 to the unit at 0 is {1, 0, 0}, and the "BackTo" kinds point the
    // other way, towards the place named. The perpendicular ones are a quarter turn clockwise, {x,
    // y} to {y, -x}, so {1, 0} becomes {0, -1}. An unknown type gives no direction.
    for (const auto& [type, direction] : cases) {
        SCOPED_TRACE(Engine::Format("{0}", type));
        // A unit that is still being pushed takes no other push, so the mark of the last case has
        // to go first.
        World().Remove<KnockedTag>(m_monster);
        Suffer<KnockbackStatus>(Knock(1, 1, type, {0, 4, 3}, {-2, 0, 3}));
        Pass(0.1f);
        EXPECT_EQ(Get<KnockbackComponent>(m_monster).direction, direction);
    }
}

TEST_F(StatusTest, AStunHoldsTheUnitAndCountsFromTheLastOne) {
    World().Add(m_monster, DizzinessDefComponent{0.5f});
    Suffer<DizzinessStatus>({3});
    // Half of the 3 seconds is left by the defence. A stun is asked for as a slowdown by the whole
    // speed, 1, for those 1.5 seconds. The frame that starts it doesn't count, so the tag outlasts
    // three more and goes in the fourth.
    Pass(0.5f);
    EXPECT_EQ(Speeds(), "DecelRate Time 1 1.5");
    for (int frame = 0; frame < 4; ++frame) {
        EXPECT_TRUE(World().Has<DizzyingTag>(m_monster));
        Pass(0.5f);
    }
    EXPECT_FALSE(World().Has<DizzyingTag>(m_monster));

    // After the defence these are 4.5 and 0.5 seconds. The shorter stun replaces what is left of
    // the longer one, so the tag is gone two frames after it began.
    for (const float duration : {9.0f, 1.0f}) {
        Suffer<DizzinessStatus>({duration});
        Pass(0.5f);
    }
    Pass(0.5f);
    EXPECT_TRUE(World().Has<DizzyingTag>(m_monster));
    Pass(0.5f);
    EXPECT_FALSE(World().Has<DizzyingTag>(m_monster));
}

TEST_F(StatusTest, ADefenceOfOneMakesImmuneAndItsLossDoesNot) {
    // The immune round comes first, so that the second one starts with defences that have been
    // taken away, not with a unit that never had them. The casts to void give both branches of the
    // conditional the same type.
    for (const bool immune : {true, false}) {
        immune ? World().Add(m_monster, KnockbackDefComponent{1})
               : void(World().Remove<KnockbackDefComponent>(m_monster));
        immune ? World().Add(m_monster, DizzinessDefComponent{1})
               : void(World().Remove<DizzinessDefComponent>(m_monster));
        Suffer<KnockbackStatus>(Knock(1, 1));
        Suffer<DizzinessStatus>({1});
        Pass(0.1f);
        EXPECT_EQ(World().Has<KnockedTag>(m_monster), !immune);
        EXPECT_EQ(World().Has<DizzyingTag>(m_monster), !immune);
        // The request is used up even when the unit is immune; otherwise it would strike as soon
        // as the defence is gone.
        EXPECT_FALSE(World().Has<DizzinessTag>(m_monster));
    }
}

TEST_F(StatusTest, AChangeOfSpeedIsHandedOn) {
    World().AddBuffer<EffectSimpleBufElement>(m_monster);
    World().Get<ChangeSpeedComponent>(m_monster).decelEffectID = 5;
    const struct {
        ChangeSpeedEventComponent Event;
        const char* Request;
        int Effects;
    } cases[] = {
        {{SpeedAdjustMode::DecelRate, SpeedAdjustValid::Time, 0.25f, 2}, "DecelRate Time 0.25 2", 1},
        {{SpeedAdjustMode::AccelRate, SpeedAdjustValid::Permanent, 0.5f, 0}, "AccelRate Permanent 0.5 0", 0},
        {{SpeedAdjustMode::MoveFix, SpeedAdjustValid::Time, 1, 3}, "", 0},
        {{SpeedAdjustMode::DecelRate, SpeedAdjustValid::Time, 0, 3}, "", 0},
    };
    // Only the first two cases reach the speed buffer: MoveFix isn't handed on, and neither is a
    // change by 0. The slowdown also asks for an effect, since decelEffectID is set above.
    for (const auto& [event, request, effects] : cases) {
        Suffer<ChangeSpeedStatus>(event);
        Pass(0.1f);
        EXPECT_EQ(Speeds(), request);
        EXPECT_EQ(World().Buffer<EffectSimpleBufElement>(m_monster).Size(), effects);
        World().Buffer<EffectSimpleBufElement>(m_monster).Clear();
        EXPECT_FALSE(World().Has<ChangeSpeedTag>(m_monster));
    }
}

}  // namespace
