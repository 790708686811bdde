/*
 * Two skills that put copies of soldiers on the field. The first hides its owner and lets one
 * clone fight in its place; a timer, the clone's death or Clear ends that, and each of these ways
 * goes through FinishClone, which finishes the attack node. mCloneSoldier says whether a clone is
 * out, and Dismiss empties it, so the clone is given back once. The second skill makes its copies
 * in a single step and keeps no hold on them.
 */
#include "engine/Core/Random.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Minds/Skills/Special/Special.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/HpSkills.h"
#include "game/Tables/Skills/Definitions/MeleeSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/UnitComponents.h"

// Copies of soldiers.
namespace AI::SkillAI {
namespace {

using namespace Skill;
using AITIME::AITimer;
using Engine::Vector2, Engine::Vector3;
using Varnok::HealthComponent, VK_Base::SummonManager, VK_Battle::AttributeDataComponent;
using Manager = Varnok::EntityCommonManager;

struct LokiCloneComponent {
    Entity owner{};  // in whose place it fights
};

void Tint(Entity unit, const Engine::Colour& colour) {
    Manager::SetColor(unit, {colour.r, colour.g, colour.b, 1});
}

// The unit hides, and one of the strongest kind of its side fights in its place, with its life and its strength. Then
// it comes back, as well as the other one is; when that one falls, so does it.
class CloneSoldierAndRunSkillAI final : public BaseSkill {
    const CloneSoldierAndRunSkillConfig& Row() const { return Config<CloneSoldierAndRunSkillConfig>(); }
    bool NeedTarget() const override { return false; }
    void FinishAINode(Entity, BlackboardRef, NodeRef) override {}  // when the unit is back

    // Life, attributes and place are read from the owner before it is hidden and are then written
    // onto the clone. So the clone has the look of the chosen kind but the owner's numbers.
    // Without these components, or without a kind to choose, it returns false before anything has
    // changed.
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        AttributeDataComponent attributes;
        HealthComponent health;
        Engine::LocalTransform place;
        const int32_t kind =
            Manager::QueryComponent(owner, attributes, health, place) ? Strongest(owner, attributes) : 0;
        if (kind == 0) return false;

        const bool isMonster = Manager::HasTag<Varnok::MonsterTag>(owner);
        const SoldierConfig* row = OwnerIsSoldier() ? SoldierConfig::Get(attributes.id) : nullptr;
        Manager::HideActor(owner, true);
        // The clone thinks with the owner's own AI resource if the owner is a soldier with a table
        // row; otherwise the name passed on is empty.
        const auto made =
            SummonManager::CreateSoldier({kind, 1, isMonster, place.Position}, row ? row->aiResource : "", true, true);
        mCloneSoldier = made && !made->empty() ? made->front() : Entity();
        Manager::AddTagImmediate<Varnok::CloneSoldierTag>(mCloneSoldier);
        Manager::AddComponentImmediate(mCloneSoldier, LokiCloneComponent{owner});
        if (isMonster) Manager::AddTag<Varnok::MonsterTag>(mCloneSoldier);
        Manager::SetComponentImmediate(mCloneSoldier, health);
        Manager::SetComponentImmediate(mCloneSoldier, place);
        Manager::SetComponent(mCloneSoldier, attributes);
        Tint(mCloneSoldier, Row().mChangeColor);
        Puff(owner, Row().effectId, place.Position, Row().changeEffectTime);

        // The event comes for each death, hence the comparison. The subscription lasts until
        // FinishClone closes it.
        m_falls.Open(VK_Battle::OnHpZero, [this](const VK_Battle::DeadEventData& death) {
            if (death.mTarget == mCloneSoldier) Fall();
        });
        AITimer::Stop(mWaitFinishTimer);
        // The timer holds a reference to the skill, so the skill still exists when it runs out. An
        // earlier timer is stopped first, or it would end the new clone too soon.
        mWaitFinishTimer =
            AITimer::ExWaitSecond(Row().cloneSoldierLifeTime, [self = Engine::Ref(this)] { self->FinishClone(); });
        return true;
    }

    // The kind of any of the others who have the highest rank there is beside that of the owner's own kind; 0 without.
    static int32_t Strongest(Entity owner, const AttributeDataComponent& own) {
        using Varnok::CloneSoldierTag, Varnok::RemoveTag;
        static const Engine::Query
            Friends = Engine::All<AttributeDataComponent, Varnok::SoldierTag>().None<RemoveTag, CloneSoldierTag>(),
            Monsters =
                Engine::All<AttributeDataComponent, Varnok::SoldierMonsterTag>().None<RemoveTag, CloneSoldierTag>();
        const auto& world = Varnok::EntityWorldManager::World();
        const auto units = world.Entities(Manager::HasTag<Varnok::MonsterTag>(owner) ? Monsters : Friends);
        // Two passes: the first finds the highest rank among other kinds, the second gathers units
        // of that rank. If the owner is of kind 5 and there are a 7 of rank 1 and an 8 of rank 2,
        // best is 2 and the result 8. A second unit of kind 5 doesn't raise best, but is gathered
        // if its rank equals it.
        Rank best = Rank::Common;
        for (const Entity unit : units)
            if (const auto& data = world.Get<AttributeDataComponent>(unit); data.id != own.id)
                best = std::max(best, data.rank);
        std::vector<int32_t> kinds;
        for (const Entity unit : units)
            if (const auto& data = world.Get<AttributeDataComponent>(unit); unit != owner && data.rank == best)
                kinds.push_back(data.id);
        // Each unit has its own entry, so numbers count: three of kind 7 and one of kind 8 give 7
        // three times out of four.
        return kinds.empty() ? 0 : kinds[static_cast<size_t>(Engine::SharedRandom().Int(int32_t(kinds.size())))];
    }
    void Puff(Entity owner, int32_t effect, Vector3 place, float seconds) const {
        Sender by(*this, owner);
        by.Scale = 1;
        if (effect > 0) by.Show(effect, place, VK_Battle::LifeTimeComponent{.lifeTime = seconds});
    }

    // The one who fought goes.
    Entity Dismiss() {
        // Emptied before anything else, so a second call finds no clone and does nothing. The
        // caller gets the entity, since FinishClone still reads life and place from it.
        const Entity clone = std::exchange(mCloneSoldier, {});
        if (clone.IsNull()) return clone;
        // The two sides keep their soldiers' AI in different places, so each has to be cleared by
        // its own function.
        if (Manager::HasTag<Varnok::FriendTag>(clone))
            Trellisk::SoldierAIManager::ClearAI(clone);
        else
            VK_Battle::LifeParts::ClearSoldierMonsterAI(clone);
        Manager::AddTag<Varnok::RemoveTag>(clone);
        return clone;
    }
    // Brings the owner back with the clone's present life and at the clone's present place. When
    // no clone is out, the timer and the subscription are still ended and the node is still
    // finished, but the owner is left as it is; Fall and Clear count on that.
    void FinishClone() {
        AITimer::Stop(mWaitFinishTimer);
        m_falls.Close();
        const Entity owner = OwnerEntity(), clone = Dismiss();
        if (!clone.IsNull()) {
            Reveal(owner);
            HealthComponent health;
            if (Manager::QueryComponent(clone, health)) Manager::SetComponent(owner, health);
            if (const auto place = Aim::At(clone)) {
                Put(owner, *place);
                Puff(owner, Row().restoreEffect, *place, Row().restoreEffectTime);
            }
        }
        TryFinishAttackNode(true);
    }
    // Dismiss has to come before FinishClone: with the clone already given up, FinishClone skips
    // copying its life, and the zero written here stays. The owner reappears where it hid, as it
    // isn't moved.
    void Fall() {
        const Entity owner = OwnerEntity();
        Dismiss();
        Reveal(owner);
        HealthComponent health;
        if (Manager::QueryComponent(owner, health)) {
            health.current = 0;
            Manager::SetComponent(owner, health);
        }
        FinishClone();
    }
    void Clear() override {
        // Ends a running exchange before the base class clears, so that the owner doesn't stay
        // hidden.
        FinishClone();
        BaseSkill::Clear();
    }

    Entity mCloneSoldier;
    Engine::Ref<AITimer> mWaitFinishTimer;
    Subscription m_falls;
};
ENGINE_REGISTER(CloneSoldierAndRunSkillAI, BaseSkill);

// A monster copies the player's soldiers, up to a rank. They stand around it, ring after ring.
class CloneSoldierSkillAI final : public HpTriggerSkillAI {
    bool NeedTarget() const override { return false; }
    float AttackDistance() const override { return 9999999; }

    bool DoSkill(Entity, BlackboardRef, NodeRef) override {
        static const Engine::Query Soldiers =
            Engine::All<AttributeDataComponent, Varnok::SoldierTag>().None<Varnok::RemoveTag>();
        const auto& skill = Config<CloneSoldierSkillConfig>();
        const auto& world = Varnok::EntityWorldManager::World();
        const Vector3 centre = Position();
        int32_t count = 0;
        for (const Entity soldier : world.Entities(Soldiers)) {
            const auto data = world.Get<AttributeDataComponent>(soldier);
            // Those above the rank are passed over before count rises, so they leave no gap in the
            // rings.
            if (data.rank > skill.soldierRank) continue;
            constexpr float Apart = 3;
            const Vector3 place(Vector2(centre) + Apart * Vector2(RingStep(count++)), 0);
            const auto made = SummonManager::CreateSoldier({data.id, 1, true, place}, "", false, false);
            // If no soldier could be made, the list is empty and the place stays free.
            for (const Entity clone : made.value_or(SummonManager::Entities())) {
                Tint(clone, skill.soldierColor);
                Put(clone, place);
            }
        }
        return true;
    }
    // Squares around the centre, each from its lower left corner, with the clock.
    static Engine::Vector2Int RingStep(int32_t index) {
        // Ring r has 8r places, so indices 0 to 7 lie on ring 1 and 8 to 23 on ring 2. Each side
        // covers 2r of them, with step from -r to r - 1, which leaves its last corner to the next
        // side. Index 9 becomes 1 on ring 2: side 0, step -1, place {-2, -1}, which is {-6, -3}
        // from the centre once multiplied by Apart. The centre itself isn't used.
        int32_t ring = 1;
        for (; index >= 8 * ring; ++ring) index -= 8 * ring;
        const int32_t side = index / (2 * ring), step = index % (2 * ring) - ring;
        switch (side) {
            case 0: return {-ring, step};
            case 1: return {step, ring};
            case 2: return {ring, -step};
            default: return {-step, -ring};
        }
    }
};
ENGINE_REGISTER(CloneSoldierSkillAI, HpTriggerSkillAI);

}  // namespace
}  // namespace AI::SkillAI
