/*
 * Lets units storm forward with a damaging effect attached to them, and lets a unit borrow a skill
 * from another kind on its side. A rush finds its direction, tags the unit, starts the run and
 * leaves the end to a timer, which may first send the unit back. Normal ends and early clearing
 * meet in one finishing step that undoes the tags once and then closes the attack node. The
 * player's hero gets speed and damage, while his crowd agent is left alone. Borrowing gathers the
 * usable skills of one kind and adds a random one to the owner.
 */
#include "engine/Core/Random.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Support/Roars.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/Tables/Skills/Definitions/PlainSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Damage/StatusTags.h"
#include "game/World/Effects/EntityEffectPool.h"
#include "game/World/Entities/AnimFrameManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace AI::SkillAI {
namespace {

using Engine::Entity, Engine::Vector2, Engine::Vector3;
using Skill::Aim, Skill::BlackboardRef, Skill::NodeRef;
using Manager = Varnok::EntityCommonManager;

bool IsKnightsOath() {
    return Manager::HasTag<OathOfKnightTag>(Varnok::PlayerSelfDatabase::entity);
}

// The unit storms straight on, and hurts whom it runs into. The player's hero is only faster: he is steered.
class RushSkillAI final : public Skill::BaseSkill {
    const RushSkill& Row() const { return Config<RushSkill>(); }
    bool IsHero() const { return OwnerEntity() == Varnok::PlayerSelfDatabase::entity; }
    // Whoever sends the unit says where to.
    bool IsSent() const {
        // A missing blackboard also counts as being sent.
        const auto data = GetAIBlackboard();
        return !data || data->GetDataValue<bool>("IS_NEED_DIR");
    }

    std::string AIResourceName() const override { return "skill_ai_common_amount"; }
    bool NeedTarget() const override { return IsHero() || !IsSent(); }
    // More than one only when it has lost enough life.
    int32_t GetAmount() const override {
        // With an hpRate of 0.5 and a limit of 1000, a unit with 501 rushes once and one with 500
        // rushes rushCount times. A rate of 0 or less, or unreadable health, also gives rushCount,
        // but at least 1.
        Varnok::HealthComponent health;
        const float rate = Row().hpRate;
        const bool isHealthy = rate > 0 && Manager::QueryComponent(OwnerEntity(), health)
                               && static_cast<float>(health.current) > rate * static_cast<float>(health.limit());
        return isHealthy ? 1 : std::max(Row().rushCount, 1);
    }
    // Both amounts must agree, so this one answers with the number that depends on life.
    int32_t AttackAmount() const override { return GetAmount(); }
    // The rush keeps its own count, set to 0 when the skill gets ready, and ignores the
    // blackboard.
    int32_t GetAttackCount(const BlackboardRef&) const override { return mTotalAttackCount; }
    void OnSkillReady(Entity owner, BlackboardRef) override {
        mTotalAttackCount = 0;
        // Notes whether the unit resisted knockback before the rush, so that the end doesn't take
        // away a tag that came from elsewhere.
        mbHasIgnoreKnockbackTag = Manager::HasTag<Varnok::IgnoreKnockbackTag>(owner);
    }
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        BaseSkill::OnAttackBegin(owner, data);
        // Written after the base has run, so that this value is the one that stays.
        data->SetDataValue("RECOVERY_TIME", 0);
    }
    void FinishAINode(Entity, BlackboardRef, NodeRef) override {}  // it ends with the run

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        ++mTotalAttackCount;
        const Skill::Sender by(*this, owner);
        // The hero gets a zero direction, which still counts as having a way; other units may have
        // none.
        const auto way = IsHero() ? std::optional(Vector2(0)) : Way(owner);
        if (!by || !way) {
            // FinishAINode does nothing in this class, so a rush that can't start has to close its
            // node here.
            TryFinishAttackNode(true);
            return true;
        }
        // A duration of 0.01 or less counts as not set, and the recovery time of the row takes its
        // place.
        const float seconds = DuringTime() > 0.01f ? DuringTime() : Row().attackRecoveryTime;
        const bool isBack = Row().rushBack && DuringTime() >= Row().limitTime && !IsHero();
        if (IsKnightsOath()) Manager::AddTag<VK_Battle::InvincibleTag>(owner);
        Manager::AddTag<Varnok::IgnoreDirectionTargetTag>(owner);
        Manager::AddTag<Varnok::IgnoreKnockbackTag>(owner);
        // From here on RushFinish has tags to undo; without this mark it would leave them on the
        // unit.
        m_isRushing = true;
        Run(by, *way, seconds);
        // The starting place is stored now, because the way back is worked out from where the run
        // really ended.
        Wait(mTimer, seconds, [self = Engine::Ref(this), owner, isBack, seconds, start = by.At] {
            if (!isBack) return self->RushFinish();
            // The owner may be gone by the end of the first run, so the sender is built anew and
            // checked.
            const Skill::Sender home(*self, owner);
            if (!home) return self->RushFinish();
            self->Run(home, VK_Battle::Unit(Vector2(start - home.At)), seconds);
            // The way back uses the same timer member, so Clear stops whichever of the two runs is
            // under way.
            Wait(self->mTimer, seconds, [self] { self->RushFinish(); });
        });
        return true;
    }

    // None when there is no way to go.
    std::optional<Vector2> Way(Entity owner) const {
        // A unit that is sent uses the stored direction as it is, and has no way without that
        // component. Otherwise the direction points from the unit to its target, or to the hero if
        // the row says so, with length 1.
        Varnok::RushDirectionComponent sent;
        if (IsSent())
            return Manager::QueryComponent(owner, sent) ? std::optional(Vector2(sent.direction)) : std::nullopt;
        const auto from = Aim::At(owner);
        const auto to = Aim::At(Row().isAlwaysAimHero ? Varnok::PlayerSelfDatabase::entity : GetTarget());
        return from && to ? std::optional(VK_Battle::Unit(Vector2(*to - *from))) : std::nullopt;
    }

    // Called once for each leg, so running back gives the speed, the effect and the damage anew
    // for the same time.
    void Run(const Skill::Sender& by, Vector2 way, float seconds) const {
        const RushSkill& skill = Row();
        if (!IsHero() && skill.skillAnimID > 0 && skill.skillAnimTime > 0)
            Varnok::AnimFrameManager::ChangeRow(by.Owner, skill.skillAnimID, skill.skillAnimTime);
        if (skill.speedMultiple > 0)
            Manager::AddBufferElement(by.Owner, VK_Battle::Faster(skill.speedMultiple, seconds));
        // If the query finds nothing, the default flags decide who counts as an opponent.
        Varnok::InfluenceComponent side;
        Manager::QueryComponent(by.Owner, side);
        // A pierce below 1 in the row means practically no limit.
        constexpr int32_t All = 10000;
        // effectID wins when it is set; otherwise effectId is used. The effect hangs on the unit,
        // so its position is an offset.
        const Varnok::EntityEffectPool::BorrowParameter storm{
            .targetFlag = Varnok::InfluenceUtils::Opponent(side.flags),
            .effectID = skill.effectID > 0 ? skill.effectID : skill.effectId,
            .pierce = skill.pierce < 1 ? All : skill.pierce,
            .duration = seconds,
            .scale = by.Scale,
            .position = Vector3(skill.effectXY, 0),
            .parent = by.Owner,
            .damageData = Damage(by)};
        // The components are added through the given command list, and the effect learns whose run
        // it belongs to and how long that lasts.
        Varnok::EntityEffectPool::BorrowEffect(storm, [owner = by.Owner, seconds](auto& commands, Entity effect) {
            commands.template Add<Varnok::IgnoreFlipTag>(effect);
            commands.Add(effect, VK_Battle::RushEffectComponent{.duringTime = seconds, .fatherEntity = owner});
        });
        // Other units are driven through their crowd agent. Its extSpeed is passed on, because
        // assigning moveData replaces the whole value.
        if (const auto agent = Varnok::OrcaUtils::FindAgent(by.Owner); agent && !IsHero()) {
            agent->movable = true;
            agent->moveData = {Varnok::EMoveState::eRush, way, agent->moveData.extSpeed};
        }
    }

    Varnok::DamageResult Damage(const Skill::Sender& by) const {
        const RushSkill& skill = Row();
        RushIncreasedComponent more;
        // Stays 0 unless the owner has an increase meant for exactly this skill. With an increase
        // of 20, 3 knights and 5 for each, the sum below is 20 + 3 * 5 = 35.
        int32_t knights = 0;
        if (Manager::QueryComponent(by.Owner, more) && more.skillID == skill.id)
            knights =
                Varnok::SoldierManager::GetTargetOccSoldiersCount(static_cast<int32_t>(VK_Base::Occupation::Knight));
        using Varnok::DamageOptions;
        return {.uniqueID = skill.id,
                .classifyID = static_cast<int32_t>(by.Attributes.occupation),
                .options = DamageOptions::Calculate | DamageOptions::Knockback,
                .origin = by.Owner,
                .position = by.At,
                .paramData = {.baseATK = by.Attributes.atk(),
                              .increase = Engine::Truncate<int32_t>(by.Attributes.increasedDamage())
                                          + knights * more.rushDamageAdd,
                              .crit = by.Attributes.strikes(),
                              .critDamage = Engine::Truncate<int32_t>(by.Attributes.strikesDamage()),
                              .skillDamageRate = skill.damageRate,
                              .skillDamageRateForPlayer = skill.DamageRateForPlayer()},
                .knockData = {.dynamic = 1,
                              .duration = skill.knockDuration,
                              .force = skill.knockForce,
                              .attackerPos = {},
                              .skillPos = Vector3(skill.effectXY, 0),
                              .hitEffectID = skill.hitEffectID}};
    }

    // May be called more than once: the exchange lets the clean-up run a single time for each
    // rush, and only while the owner exists. Closing the node lies outside that condition, so the
    // attack also ends when the owner is gone.
    void RushFinish() {
        const Entity owner = OwnerEntity();
        if (std::exchange(m_isRushing, false) && Manager::ExistEntity(owner)) {
            if (const auto agent = Varnok::OrcaUtils::FindAgent(owner); agent && !IsHero()) {
                agent->moveData = {Varnok::EMoveState::eNormal, {}, agent->moveData.extSpeed};
                agent->movable = true;
            }
            Manager::RemoveTag<Varnok::IgnoreDirectionTargetTag>(owner);
            // Knockback works again only if the unit could be pushed before the rush.
            if (!mbHasIgnoreKnockbackTag) Manager::RemoveTag<Varnok::IgnoreKnockbackTag>(owner);
            // Comes after the agent was set to normal, because coming home gives it a new state
            // that would otherwise be overwritten.
            if (IsKnightsOath()) ComeHome(owner);
        }
        TryFinishAttackNode(true);
    }
    // Knights who keep an oath appear at their hero's side again.
    void ComeHome(Entity owner) const {
        // The tag is removed before the check for soldiers, so other units lose it too, though
        // they aren't moved.
        Manager::RemoveTag<VK_Battle::InvincibleTag>(owner);
        if (!OwnerIsSoldier()) return;
        VK_Base::SummonManager::AddSoldierBornEffect(AttributeData().id, owner);
        const auto hero = Aim::At(Varnok::PlayerSelfDatabase::entity);
        if (const auto agent = Varnok::OrcaUtils::FindAgent(owner); agent && hero)
            agent->moveData = {Varnok::EMoveState::eSetPosition, Vector2(*hero), agent->moveData.extSpeed};
    }
    void Clear() override {
        // The timer stops first, so its callback can't start a way back once the rush has been
        // cleaned up.
        if (mTimer) mTimer->Stop();
        RushFinish();
        BaseSkill::Clear();
    }

    int32_t mTotalAttackCount = 0;
    Engine::Ref<AI::Timer> mTimer;
    bool mbHasIgnoreKnockbackTag = false, m_isRushing = false;
};
ENGINE_REGISTER(RushSkillAI, Skill::BaseSkill);

// The unit does once what another kind of its side can do.
class RunSoldierSkillAI final : public Skill::BaseSkill {
    using Skills = std::vector<const ::SkillConfig*>;

    // Gathers table rows, not running skills. Passive and triggered ones are left out, as they
    // aren't cast by themselves, and a unit without AI data lends nothing.
    static Skills Lendable(Entity unit) {
        Skills skills;
        if (const auto mind = AIManager::FindAIData(unit, false))
            for (const auto& [id, skill] : mind->mSkillList)
                if (!skill->IsPassiveTriggering() && !skill->IsTriggerSkill()) skills.push_back(skill->SkillConfig());
        return skills;
    }

    // One pass over the units keeps the lists of the leading kind, then one skill is drawn. It
    // always reports success, even when nobody can lend anything.
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const int32_t own = AttributeData().id;
        const auto most = Config<RunSoldierSkillConfig>().targetSoldierMaxRank;
        const auto& world = Varnok::EntityWorldManager::World();
        // The queries are static, so they are built on the first use and shared by all skills of
        // this class.
        static const Engine::Query Units =
            Engine::All<VK_Battle::AttributeDataComponent>().None<Varnok::RemoveTag, Varnok::GhostTag>();
        static const Engine::Query Soldiers = Units.All<Varnok::SoldierTag>(),
                                   Enemies = Units.All<Varnok::SoldierMonsterTag>();
        // The skills of the best kind that there is.
        std::vector<Skills> lenders;
        int32_t kind = 0;
        Rank best = {};
        for (const Entity unit : world.Entities(Manager::HasTag<Varnok::MonsterTag>(owner) ? Enemies : Soldiers)) {
            const int32_t id = world.Get<VK_Battle::AttributeDataComponent>(unit).id;
            const auto* row = DataConfig::GetConfig<SoldierConfig>(id);
            // Passes over the owner's own kind, kinds without a row, ranks above the allowed one
            // and ranks below the best found so far.
            if (id == own || !row || row->rank > most || row->rank < best) continue;
            Skills skills = Lendable(unit);
            // Checked before the best rank is raised, so a high kind with nothing to lend doesn't
            // push out a lower one that has something.
            if (skills.empty()) continue;
            // The list holds one kind at a time. A higher rank replaces it, and so does another
            // kind of equal rank, so among equals the one met last stays.
            if (id != kind) lenders.clear();
            kind = id;
            best = row->rank;
            lenders.push_back(std::move(skills));
        }
        if (lenders.empty()) return true;
        // Returns a reference into the list, so nothing is copied. The list mustn't be empty,
        // which the checks above ensure for both uses.
        const auto any = [](const auto& list) -> const auto& {
            return list[static_cast<size_t>(Engine::SharedRandom().Int(static_cast<int32_t>(list.size())))];
        };
        // Draws a unit first and then one of its skills, so a skill's chance depends on how many
        // its unit has: with lists of 1 and 4 skills, the single one has a chance of 1 in 2 and
        // each of the others 1 in 8.
        AIManager::AddSkill(owner, *any(any(lenders)), true, true);
        return true;
    }
};
ENGINE_REGISTER(RunSoldierSkillAI, Skill::BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
