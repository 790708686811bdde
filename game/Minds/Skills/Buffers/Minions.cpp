/*
 * Brings extra soldiers to the field through SummonManager::CreateSoldier, in two ways. The first
 * skill clones its owner at the start, keeps the clones in a list and follows soldier deaths,
 * either to forget a dead clone or to spend a living one on the owner. The second waits for its
 * owner's death, or acts at once, leaves an effect on the spot and after a delay creates a squad
 * there. For the player's side that squad also replaces suitable soldiers already on the field.
 * Both look for a tag on the owner first, so neither repeats itself on a unit that has been
 * through it.
 */
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/Minds/Soldiers/SoldierAIManager.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Managers/Recruits.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills of soldiers that bring more of them.
namespace AI::SkillAI {
namespace {

using Engine::Vector3;
using Trellisk::SoldierAIManager, Varnok::SoldierManager;
using VK_Base::InGamingData, VK_Base::SummonManager;
using VK_Battle::AttributeDataComponent, VK_Battle::Sender;

// Weaker copies of the unit. They may give their lives for his.
class SummonMonkeyMinionsSkillAI final : public ReactingBuffer, public MinionLeader {
    const SummonMonkeyMinionsSkill& Row() const { return Config<SummonMonkeyMinionsSkill>(); }

    void InitStart(Entity owner) override {
        // CloneMonkeyMinion puts this tag on each clone. A clone that starts the same skill drops
        // it here instead of making clones of its own, which would go on without end.
        if (Manager::HasTag<MonkeyMinionsTag>(owner)) return SkillConfig()->RemoveSkill(owner);
        // The event may be about any soldier. The owner's death is a chance to save him, a clone's
        // death takes it off the list, and other soldiers are ignored.
        Listen(VK_Battle::SoldierDieBefore, [=, this](Entity soldier) {
            if (soldier == owner)
                Save(owner);
            else if (std::ranges::count(monkeyMinionsEntityList, soldier) > 0)
                Dismiss(soldier);
        });
        CloneMonkeyMinion(Row().summonCount, false);
    }
    // Dismiss shortens the list on every call, even for a clone whose unique id can no longer be
    // found, so the loop ends.
    void RemoveBuffer(Entity) override {
        while (!monkeyMinionsEntityList.empty()) Dismiss(monkeyMinionsEntityList.back());
    }

    // Takes copies of the owner's attributes and health, weakens the copies and writes them over
    // those of each new soldier. The owner's own components stay as they are. An owner without a
    // health component gets no clones.
    void CloneMonkeyMinion(int32_t count, bool isNotMass) override {
        const SummonMonkeyMinionsSkill& skill = Row();
        const Entity owner = OwnerEntity();
        auto attributes = AttributeData();
        Varnok::HealthComponent health;
        if (!Manager::QueryComponent(owner, health)) return;
        // The fraction is cut off: an attack of 201 with a baseAtk of 0.5 gives 100.
        attributes.atkValue = Engine::Truncate<int32_t>(skill.baseAtk * static_cast<float>(attributes.atk()));
        VK_Battle::BeginAnew(health, Engine::Truncate<int32_t>(skill.baseHp * static_cast<float>(health.limit())));
        // Raises every call's count by the size of the army: with 45 soldiers and a perCount of
        // 10, four more clones come. The check of perCount also keeps the division from a zero.
        if (skill.extraCloneBySoldierCount && skill.perCount > 0)
            count += SoldierManager::FindSoldierNumber().Sum / skill.perCount;

        // Clones count as monsters only in a duel and only when the owner fights for the opponent.
        const bool isMonster = InGamingData::InDuel() && Manager::HasTag<Varnok::OpponentTag>(owner);
        const auto mind = SoldierAIManager::FindMind(owner);
        const auto clones = SummonManager::CreateSoldier({attributes.id, count, isMonster, Position()},
                                                         mind ? mind->mSoldierConfig->aiResource : "", true,
                                                         isNotMass || InGamingData::InDuel());
        if (!clones) return;
        if (InGamingData::InDuel()) Skill::SkillParts::AddExtraDelaySoldiers(*clones, isMonster);
        for (const Entity clone : *clones) {
            Manager::SetColor(clone, skill.color);
            Manager::SetComponentImmediate(clone, attributes);
            Manager::SetComponentImmediate(clone, health);
            Manager::AddTagImmediate<MonkeyMinionsTag>(clone);
            Manager::AddTagImmediate<Varnok::CloneSoldierTag>(clone);
            // baseScale is added, not multiplied: a scale of 1 with a baseScale of -0.2 becomes
            // 0.8.
            if (Engine::LocalTransform place; Manager::QueryComponent(clone, place)) {
                place.Scale += skill.baseScale;
                Manager::SetComponentImmediate(clone, place);
            }
            monkeyMinionsEntityList.push_back(clone);
        }
    }

    // For good.
    void Dismiss(Entity minion) {
        // Off the list before the soldier is destroyed, so a death event that follows for this
        // clone finds no match in the listener, and Save cannot pick it again.
        std::erase(monkeyMinionsEntityList, minion);
        int32_t id = -1;
        // The clones were created under the owner's soldier id, so his attributes give the right
        // id for them too.
        if (Manager::QueryUniqueID(minion, id)) SoldierManager::DestroySoldier(AttributeData().id, {id, minion}, false);
    }
    // Trades one clone for the owner's life, as often as clones are left. Without extraSkill,
    // without clones or without a health component it changes nothing, and the death takes its
    // course.
    void Save(Entity owner) {
        const SummonMonkeyMinionsSkill& skill = Row();
        Varnok::HealthComponent health;
        if (!skill.extraSkill || monkeyMinionsEntityList.empty() || !Manager::QueryComponent(owner, health)) return;
        Dismiss(monkeyMinionsEntityList.front());
        // Killers and hits recorded up to now belong to the life that has just ended. If they
        // stayed, they could still count against the new one.
        Manager::ClearBufferElement<VK_Battle::KillerBuffer>(owner);
        Manager::ClearBufferElement<VK_Battle::HitBuffer>(owner);
        Manager::RemoveTagImmediate<VK_Battle::HPZeroTag>(owner);
        // The new health is a share of the limit and replaces the old value: a healHp of 0.5 with
        // a limit of 301 gives 150.
        health.current = Engine::Truncate<int32_t>(skill.healHp * static_cast<float>(health.limit()));
        health.fullShow = true;
        Manager::SetComponentImmediate(owner, health);
        if (skill.extraSkillEffectID < 1) return;
        const Vector3 offset = skill.extraSkillEffectOffset;
        Manager::AddComponent(SummonManager::CreateEffectEntity(skill.extraSkillEffectID, Position() + offset, false,
                                                                AttributeData().ballistiSckillsScale, true),
                              VK_Battle::FakeParentComponent{owner, true, offset});
    }
};
ENGINE_REGISTER(SummonMonkeyMinionsSkillAI, SkillBuffer);

// --- Where the unit dies stands its armour. After a while the unit rises again, once, with a squad that takes others
// in.

class ThousandArmorSkillAI final : public ReactingBuffer {
    using Row = ThousandArmorSkill;

    // A unit marked as used gets nothing. Otherwise it falls at once with isTriggerNow, or is
    // marked as ready and falls when its own death is reported.
    void InitStart(Entity owner) override {
        if (Manager::HasTag<ThousandArmorComponent_Used>(owner)) return;
        if (Config<Row>().isTriggerNow) return Fall(owner);
        Manager::AddTag<ThousandArmorComponent_Ready>(owner);
        Listen(VK_Battle::OnTremarkDie, [=, this](Entity unit) {
            if (unit == owner) Fall(owner);
        });
    }

    void Fall(Entity owner) {
        const Row& skill = Config<Row>();
        const Sender by(*this, owner);
        const Vector3 place = by.At;
        // Set before the wait begins and never taken off here, so the skill does nothing if it
        // starts again during the wait or after Rise.
        Manager::AddTagImmediate<ThousandArmorComponent_Used>(owner);
        if (skill.effectId > 0)
            by.Show(skill.effectId, place + skill.effectOffset,
                    VK_Battle::LifeTimeComponent{.lifeTime = skill.lifeTime});
        constexpr int32_t Smoke = 115;
        // The place is captured by value, so the callback does not depend on this call still
        // running.
        if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
            pool->Borrow(Smoke, [place](const auto& smoke) { smoke->SetPosition(place); });
        if (!skill.textKey.empty()) TriggerBus::PostTrigger(SkillTalkActive, {skill.id, skill.textKey});
        skill.DelaySound();
        if (skill.talkSound > 0) Varnok::AudioManager::SoundPlay(skill.talkSound, true);
        // Not with the timers of the buffer: the mind of the unit rests until then, and its skills with it.
        AITIME::AITimer::ExWaitSecond(skill.lifeTime,
                                      [&skill, owner, place, isMonster = Manager::HasTag<Varnok::MonsterTag>(owner)] {
                                          // In duels and mini games the unit stays down and the
                                          // squad comes all the same. Elsewhere the unit must rise
                                          // first, and if it has no health component any more, the
                                          // squad is called off too.
                                          if (!InGamingData::InDuel() && !InGamingData::InMiniGame() && !Rise(owner))
                                              return;
                                          isMonster ? BringEnemies(skill, place) : BringFriends(skill, place);
                                      });
        SoldierAIManager::HideAndStopAI(owner);
    }

    // Health is filled and the marks of death are removed before the mind restarts, so the mind
    // begins with a living unit. On false nothing has been changed.
    static bool Rise(Entity owner) {
        Varnok::HealthComponent health;
        if (!Manager::QueryComponent(owner, health)) return false;
        health.current = health.limit();
        Manager::SetComponentImmediate(owner, health);
        Manager::RemoveTagImmediate<VK_Battle::HPZeroTag>(owner);
        Manager::RemoveTagImmediate<VK_Battle::ProcessDieTag>(owner);
        Manager::RemoveTagImmediate<Varnok::GhostTag>(owner);
        SoldierAIManager::RestartAI(owner, true);
        return true;
    }

    static std::vector<Entity> Bring(const Row& skill, Vector3 place, int32_t count, bool isMonster) {
        const auto soldiers = SummonManager::CreateSoldier({skill.soliderId, count, isMonster, place}, "", false, true);
        if (soldiers && InGamingData::InDuel()) Skill::SkillParts::AddExtraDelaySoldiers(*soldiers, isMonster);
        // Callers can loop over the result without a check, since a failed creation gives an empty
        // list.
        return soldiers.value_or(std::vector<Entity>());
    }
    static void BringEnemies(const Row& skill, Vector3 place) {
        for (const Entity soldier : Bring(skill, place, skill.count, true))
            if (InGamingData::mapConfig) Manager::SetColor(soldier, InGamingData::mapConfig->arenaEnemyColor);
    }
    // Each recruit adds one to the squad: a count of 3 and 4 recruits make 7. The recruits are
    // dissolved before the squad is created, and the search for them comes first, so the new
    // soldiers are never taken for recruits.
    static void BringFriends(const Row& skill, Vector3 place) {
        const std::vector<Entity> recruits = Recruits(skill);
        const int32_t count = skill.count + static_cast<int32_t>(recruits.size());
        for (const Entity soldier : recruits) Dissolve(soldier);
        for (const Entity soldier : Bring(skill, place, count, false))
            Manager::AddComponentImmediate(soldier, Varnok::FreeReviveTag{});
        VK_Base::Data::StatisticalData::AddArriveTimeStatistics(skill.soliderId);
        SoldierManager::GetGroup(skill.soliderId).CountIncrease(count);
        Varnok::Recruits::Book(skill.soliderId, count);
        // The bonus goes to the player's entity rather than to the soldiers of the squad, and
        // names no unit as its source.
        Manager::AddBufferElement(
            Varnok::PlayerSelfDatabase::entity,
            VK_Battle::AttributesEnhancementBuffer{
                .entity = {}, .increasedDamage = skill.increasedDamage, .damageReduction = skill.damageReduction});
    }

    // Soldiers who put on such an armour, too.
    static std::vector<Entity> Recruits(const Row& skill) {
        static const Engine::Query Soldiers =
            Engine::All<Varnok::FriendTag, Varnok::SoldierTag, AttributeDataComponent>()
                .None<Varnok::RemoveTag, VK_Battle::HPZeroTag, Varnok::GhostTag>();
        const auto& world = Varnok::EntityWorldManager::World();
        std::vector<Entity> recruits = world.Entities(Soldiers);
        std::erase_if(recruits, [&](Entity unit) {
            const auto& soldier = world.Get<AttributeDataComponent>(unit);
            // A soldier stays in the list only if his id is not among the armoured ones and both
            // his occupation and his rank are wanted. An empty targetOccupation or targetType
            // therefore recruits nobody.
            return std::ranges::count(SoldierId::Armoured, soldier.id) > 0
                   || std::ranges::count(skill.targetOccupation, soldier.occupation) == 0
                   || std::ranges::count(skill.targetType, soldier.rank) == 0;
        });
        return recruits;
    }
    // Nobody of its kind is left.
    static void Dissolve(Entity soldier) {
        AttributeDataComponent attributes;
        Manager::QueryComponent(soldier, attributes);
        // Skills, group and database entry go by soldier id, while this runs once per recruit. For
        // the second recruit of a kind these steps find nothing more to take away. Entries without
        // a soldier are kept.
        std::erase_if(InGamingData::currentSoldierSkills,
                      [&](const auto& known) { return known.soldier && known.soldier->id == attributes.id; });
        SoldierAIManager::ClearAI(soldier);
        Manager::AddTag<Varnok::RemoveTag>(soldier);
        SoldierManager::GetGroup(attributes.id).Clear();
        Varnok::PlayerSelfDatabase::soldiers.erase(attributes.id);
    }
};
ENGINE_REGISTER(ThousandArmorSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
