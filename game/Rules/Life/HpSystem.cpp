/*
 * Applies the hits and healing gathered in the units' buffers to their health. Each update first
 * clears the attacks on units with InvincibleCompleteTag, then handles the deaths of those already
 * at zero, then works through hits, and healing last. Reduce sets HPZeroTag after the step that
 * looks for it, so a death is handled in the next update, and healing can't undo it, as its query
 * leaves such units out. Other parts learn of all this by events, by the hooks of LifeParts, and
 * by the buffers that StatisticsSystem empties.
 */
#include "game/Rules/Life/HpSystem.h"

#include "engine/Platform/Services.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Life/DieProcessTrigger.h"
#include "game/Rules/Life/LifeParts.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using AI::TriggerBus;
using Engine::All, Engine::Buffer, Engine::Entity, Engine::LocalTransform, Engine::Query, Engine::World;
using Varnok::HealthComponent, Varnok::RemoveTag, Varnok::GhostTag;
using VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;
using namespace AI::SkillAI;

// A unit that is hit in this frame.
struct Hurt {
    Entity Unit;
    HealthComponent Health;  // as it is after the hits so far
    int32_t Lost = 0;        // by what happens here
    bool IsHit = false;

    bool IsDead() const { return Health.current < 1; }
};

// A unit with IronBastionsComponent loses the same share of its limit by each hit, whatever the
// value of the hit.
int32_t AmountOf(const Hurt& hurt, const HPReductionBuffer& hit) {
    IronBastionsComponent iron;
    return Manager::QueryComponent(hurt.Unit, iron) ? hurt.Health.PartOfLimit(iron.hpReductionPercentage) : hit.value;
}

void PlaySound(int32_t skill) {
    const SkillConfig* row = skill >= 1 ? SkillConfig::Get(skill) : nullptr;
    if (row && row->damageSound >= 1) Varnok::AudioManager::SoundPlay(row->damageSound, false);
}

void TakeLife(Hurt& hurt, const HPReductionBuffer& hit) {
    if (Manager::HasTag<HubrisComponent>(hit.attacker))
        TriggerBus::PostTrigger(OnTriggerHubris, {hurt.Unit, true}, true);
    PlaySound(hit.skill);

    // Never more than is left, and never less than nothing: with 30 left, a hit of 50 takes 30,
    // and a negative value takes 0. The bounds are valid because Reduce calls this only while at
    // least 1 is left.
    const int32_t lost = std::clamp(AmountOf(hurt, hit), 0, hurt.Health.current);
    hurt.Health.current -= lost;
    // Mirrored hits do lower the health, but stay out of the sum that ShowBossHp hands to
    // UpdateBossHp.
    if (!hit.isMirrored) hurt.Lost += lost;
    hurt.IsHit = true;
    // Sent once for a death by hits, since no further hit reaches TakeLife after it.
    if (hurt.IsDead()) TriggerBus::PostTrigger(OnDead, {hurt.Unit}, true);

    if (Manager::HasTag<Varnok::FriendTag>(hit.attacker)) {
        // Holds the life really taken, so that damage beyond the last point doesn't count for the
        // killer. Hits that don't kill are noted as well, with the last field false.
        const KillerBuffer kill{hurt.Unit, lost, hit.skill, hurt.IsDead()};
        // Emptied in each frame, so that it may hold more than others: a storm of missiles loses no kill.
        if (Manager::HasTag<KillerBuffer>(hit.attacker))
            Manager::CmdBuffer().Append(hit.attacker, kill);
        else
            Manager::AddBufferElement(hit.attacker, kill);
    }
    if (Manager::HasTag<Varnok::FriendTag>(hurt.Unit))
        Manager::AddBufferElement(hurt.Unit, StatisticalBuffer{.underDamage = lost});
}

void ShowBeheading(int32_t skill, Engine::Vector3 position) {
    // Skill and position are copied into the callback, which therefore needs nothing from the unit
    // when it runs.
    AITIME::AITimer::ExWaitSecond(0, [skill, position] {
        const SkillConfig* row = SkillConfig::Get(skill);
        const int32_t effect = row ? row->BeheadedDeadEffect() : 0;
        if (effect > 0) VK_Base::SummonManager::CreateEffectEntity(effect, position, false, 1, true);
    });
}

// Whether the hit takes a number into the air.
bool ShowsNumber(const Hurt& hurt, const HPReductionBuffer& hit) {
    // Asking has an effect: the component is removed and the event sent. TakeLife has already
    // lowered the health by now, so only the number is held back.
    if (Manager::HasTag<ResistDamageComponent>(hurt.Unit)) {
        Manager::RemoveComponent<ResistDamageComponent>(hurt.Unit);
        TriggerBus::PostTrigger(OnDamageResist, {hurt.Unit, hit.attacker});
        return false;
    }
    return !hit.ignore;
}

void ShowBossHp(const Hurt& hurt) {
    const bool royale = InGamingData::InVarnok();
    VK_Base::FinalBossComponent boss;
    Varnok::ClassifyComponent kind;
    const bool isFinal = Manager::QueryComponent(hurt.Unit, boss);
    const bool hasBar = royale && Manager::HasTag<ShowUIHPTag>(hurt.Unit) && Manager::QueryComponent(hurt.Unit, kind);
    // Outside InVarnok only a final boss is shown, under boss.id. Inside it, a unit needs
    // ShowUIHPTag and its classifyID is passed on; a final boss without that tag has no bar there,
    // but still reports what he lost.
    if (hasBar || (isFinal && !royale))
        VK_Base::BattleParts::ShowBossHp(hurt.Unit, hasBar ? kind.classifyID : boss.id, hurt.Health);
    if (royale && (hasBar || isFinal)) LifeParts::UpdateBossHp(hurt.Unit, hurt.Lost);
}

void ShowHurt(World& world, Entity unit) {
    if (unit == Varnok::PlayerSelfDatabase::entity) {
        LifeParts::HeroUnderAttack();
        if (!InGamingData::CloseGameVibrate) Engine::Services::Call({Engine::Service::Device, "Vibrate"});
        return;
    }
    auto* flash = world.Find<MonsterUnderAttackComponent>(unit);
    const float time = InGamingData::monsterUnderAttackColorTime;
    // A flash must have run out and rested before the next begins: with a time of 0.2 and a wait
    // of 0.3, hits before the timer reaches 0.5 change nothing. Without this, quick hits would
    // start it over again and again.
    const bool isRested = flash && flash->timer >= flash->time + InGamingData::monsterUnderAttackColorWaitTime;
    if (isRested && time > 0.001f && world.Has<Varnok::MonsterTag>(unit))
        *flash = {.time = time, .scrColor = flash->scrColor};
}

void Reduce(World& world, Entity unit) {
    Hurt hurt{unit, world.Get<HealthComponent>(unit)};
    if (hurt.IsDead()) {  // by something else than a hit
        TriggerBus::PostTrigger(OnDead, {unit}, true);
        return world.Add<HPZeroTag>(unit);
    }
    const Engine::Vector3 position = world.Get<LocalTransform>(unit).Position;
    const bool isOwn = unit == Varnok::PlayerSelfDatabase::entity;
    // Size, buffer and hit are read afresh in each turn, and the hit is copied, because listeners
    // of the events below may change the world and move the buffer. A hit they add to this unit is
    // still handled in this loop.
    for (int i = 0; i < world.Buffer<HPReductionBuffer>(unit).Size(); ++i) {
        const HPReductionBuffer hit = world.Buffer<HPReductionBuffer>(unit)[i];
        if (!hurt.IsDead()) TakeLife(hurt, hit);
        if (hit.bBeheaded) ShowBeheading(hit.skill, position);
        if (hit.damageType == DamageType::Strike) TriggerBus::PostTrigger(StrikeDamage, hit.attacker);
        TriggerBus::PostTrigger(OnHurt, unit);
        // This also skips the break below: if the killing hit shows no number, the later ones
        // still send their events, without taking life, until one that shows a number ends the
        // loop.
        if (!ShowsNumber(hurt, hit)) continue;
        if (hit.value >= 1) LifeParts::ShowWord(position, hit.damageType, hit.value, isOwn);
        if (hurt.IsDead()) break;
    }
    if (hurt.IsHit) {
        // Looked up again, since a listener may have removed the component. Only current is
        // written, so that other fields changed meanwhile keep their new values.
        if (auto* health = world.Find<HealthComponent>(unit)) health->current = hurt.Health.current;
        if (hurt.IsDead()) world.Add<HPZeroTag>(unit);
        ShowBossHp(hurt);
        ShowHurt(world, unit);
    }
    // Also drops the hits that were left over when the loop ended early.
    world.Buffer<HPReductionBuffer>(unit).Clear();
}

void Heal(World& world, Entity unit) {
    auto& health = world.Get<HealthComponent>(unit);
    const auto heals = world.Buffer<HPRestoredBuffer>(unit);
    const Engine::Vector3 position = world.Get<LocalTransform>(unit).Position;
    // The tag is checked before each heal. Those it forbids are lost, not postponed, as the buffer
    // is emptied in any case.
    for (int i = 0; i < heals.Size() && !world.Has<ForbiddenTreatmentTag>(unit); ++i) {
        const HPRestoredBuffer& heal = heals[i];
        const int32_t limit = health.limit();
        // The unit's own bonus is a percentage: heal 25 makes 12 of a value of 10. At 95 of 100
        // the health then ends at 100; the number shows 12, while the healer is credited with the
        // 5 that really came back. The sum is made in 64 bits, so that it can't overflow before it
        // is cut to the limit.
        const auto amount = Engine::Truncate<int32_t>((health.heal * 0.01f + 1) * static_cast<float>(heal.value));
        const auto healed = static_cast<int32_t>(std::min(int64_t(health.current) + amount, int64_t(limit)));
        if (!heal.ignore && heal.value >= 1 && health.current != limit && amount >= 1)
            LifeParts::ShowWord(position, DamageType::Heal, amount, false);
        if (healed > health.current && !heal.healer.IsNull() && world.Has<Varnok::FriendTag>(unit))
            Manager::AddBufferElement(heal.healer, StatisticalBuffer{.heal = healed - health.current});
        if (health.current < limit) TriggerBus::PostTrigger(OnHealingToDamage, {unit, static_cast<float>(amount)});
        health.current = healed;
    }
    heals.Clear();
}

// The one place where hits and healing change the life of units. Who has none left gets HPZeroTag, and in the next
// frame DeadTrigger decides what that means.
class HpSystem final : public Engine::System {
    const Query m_vulnerable = All<InvincibleCompleteTag, AttackBuffer>().None<HPZeroTag, RemoveTag>();
    const Query m_standing =
        All<Varnok::OrcaAgentTag, Varnok::IgnoreMoveTag, Varnok::UniqueIDComponent, Varnok::OrcaAgentComponent>()
            .None<RemoveTag>();
    // ProcessDieTag among the excluded ones lets each death through just once, until ComeBack
    // takes the tag off again.
    const Query m_dead = All<HPZeroTag>().None<RemoveTag, GhostTag, Varnok::DieTag, Varnok::DeadTag, ProcessDieTag>();
    const Query m_hit = All<UnderAttackEffectComponent, LocalTransform, HealthComponent, HPReductionBuffer>()
                            .None<RemoveTag, GhostTag, HPZeroTag>();
    const Query m_healed = All<LocalTransform, HPRestoredBuffer, HealthComponent>().None<HPZeroTag>();

    AI::TriggerRef m_dying;
    std::vector<Entity> m_units;

    void Create(World&) override { m_dying = TriggerBus::AddTrigger(DoDie, &DieProcessTrigger::Trigger); }
    void Destroy(World&) override { TriggerBus::RemoveTrigger(m_dying); }

    void Update(World& world) override {
        world.Visit(m_vulnerable, [&](Entity unit) {
            world.Buffer<AttackBuffer>(unit).Clear();
            Manager::RemoveTag<InvincibleCompleteTag, InvincibleTag>(unit);
        });
        world.Each(m_standing, [](const Varnok::UniqueIDComponent& id, const Varnok::OrcaAgentComponent& agent) {
            Varnok::OrcaUtils::ChangeMovable(id.identify, agent.influence, false);
        });
        world.Visit(m_dead, [&](Entity unit) {
            // Set before TriggerDead, because ComeBack removes it from a hero who returns. Set
            // afterwards, it would stay on him and his next death would go unnoticed.
            world.Add<ProcessDieTag>(unit);
            Engine::Guarded("a death", [&] { DeadTrigger::TriggerDead(unit); });
            TriggerBus::PostTrigger(OnHpZero, {unit}, true);
        });

        // Listeners may change the world, so that the units are noted first.
        world.Each(m_hit, [&](Entity unit, const HealthComponent& health, Buffer<HPReductionBuffer> hits) {
            if (!hits.IsEmpty() || health.current < 1) m_units.push_back(unit);
        });
        ForNoted(world, m_hit, Reduce);
        world.Each(m_healed, [&](Entity unit, Buffer<HPRestoredBuffer> heals) {
            if (!heals.IsEmpty()) m_units.push_back(unit);
        });
        ForNoted(world, m_healed, Heal);
    }

    void ForNoted(World& world, const Query& query, void (*change)(World&, Entity)) {
        // Each unit is tested again, because the change of an earlier one may have tagged or
        // removed it since it was noted. The list is shared by hits and healing, so it must be
        // empty before the next pass fills it.
        for (const Entity unit : m_units)
            if (world.Matches(query, unit)) change(world, unit);
        m_units.clear();
    }
};
VARNOK_SYSTEM(HpSystem);

}  // namespace

Engine::Ref<Engine::SceneObject> HPAssistor::GetMount() {
    // Kept once found. While the root is missing the result is null, and the next call searches
    // again.
    if (!ms_Mount)
        if (const auto root = Engine::SceneObject::FindActive("DamageUIRoot")) ms_Mount = root->Find("DamageText");
    return ms_Mount;
}

}  // namespace VK_Battle
