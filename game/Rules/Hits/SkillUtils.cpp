/*
 * Turns a skill's table row and its attacker's attributes into the damage data that an effect
 * carries, and decides whom that effect may hit. CreateSkillBaseData copies the row;
 * CreateSkillDamageData joins the copy with attributes, account bonuses and the bonuses of the
 * friendly side. GetTargetCamp gives the side to fight, which travels in the damage data and is
 * what CanAttackTarget expects as its camp. Bonus rates are percentages that are added up before
 * they are applied.
 */
#include "game/Rules/Hits/SkillUtils.h"

#include "game/Account/Tools/AttributeTools.h"
#include "game/Rules/Support/AISystem.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Collision/Influence.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Engine::Entity;
using Manager = Varnok::EntityCommonManager;

// Having the component is enough; its contents aren't read.
bool KeepsPushes(Entity entity) {
    return Manager::HasTag<KeepOriginalKnockBackComponent>(entity);
}

}  // namespace

std::shared_ptr<const VK_Base::AttributeDetailClass> SkillUtils::AccountDetail(Entity unit, int32_t id) {
    // Soldiers are tested first, so a unit with both tags gets the soldier's detail. The id is
    // looked up among soldiers or heroes depending on the tag, so the same number can mean
    // different rows.
    if (Manager::HasTag<Varnok::SoldierTag>(unit)) return VK_UI::VKTools::GetSoldierAttributeDetail(id);
    if (Manager::HasTag<Varnok::PlayerTag>(unit)) return VK_Base::Data::AccountInfo::GetInstance().FindHeroDetail(id);
    return nullptr;
}

float SkillUtils::DuringTime(Entity unit, float seconds) {
    // Only friends and friendly monsters last longer; for others the time comes back unchanged.
    if (!Manager::HasTag<Varnok::FriendTag>(unit) && !Manager::HasTag<Varnok::FriendMonsterTag>(unit)) return seconds;
    AttributeDataComponent attributes;
    Manager::QueryComponent(unit, attributes);
    // Null for a friend that is neither soldier nor hero; then the side's rate counts alone.
    const auto own = AccountDetail(unit, attributes.id);
    const float rate =
        AI::SkillExtAttributeData::msFriendExtAttribute.mDuringTimeRate + (own ? own->realDuringTimeRate() : 0);
    // The rates are summed, not multiplied: a side rate of 20 and an own rate of 10 turn 5 seconds
    // into 6.5.
    return (rate * 0.01f + 1) * seconds;
}

// Gives a factor, 1 when there are no bonuses: 25 from the side and 25 from the account give 1.5.
// It doesn't check that the unit is a friend; CreateSkillDamageData does that before it calls.
float SkillUtils::PushRate(Entity unit, int32_t id) {
    const auto own = AccountDetail(unit, id);
    const float rate = AI::SkillExtAttributeData::msFriendExtAttribute.mKnockBackForceRate;
    return (rate + (own ? own->realKnockBackForceRate() : 0)) * 0.01f + 1;
}

// The result is a copy, so a runtime or Sender can change its values without touching the table.
// The timer begins at startCd, so the first wait can differ from cd. Designated initialisers must
// keep the order in which the members are declared, so a new field has to go in at its declared
// place.
SkillBaseData SkillUtils::CreateSkillBaseData(const SkillConfig& skill) {
    return {.id = skill.id,
            .effectId = skill.effectId,
            .skillType = skill.skillType,
            .attackType = skill.attackType,
            .cd = skill.cd,
            .damageRate = skill.damageRate,
            .damageRateForPlayer = skill.DamageRateForPlayer(),
            .damageRateForBoss = skill.damageRateForBoss,
            .timer = skill.startCd,
            .startCd = skill.startCd,
            .aniToChange = skill.aniToChanged,
            .attackStartupTime = skill.attackStartupTime,
            .attackRecoveryTime = skill.attackRecoveryTime,
            .canMoveWhenAttack = skill.canMoveWhenAttack,
            .aniToChangedWhenMove = skill.aniToChangedWhenMove,
            .skillDamageBuff = skill.skillDamageBuff,
            .totalTime = skill.totalTime,
            .damageInterval = skill.damageInterval,
            .damageRatePerInterval = skill.damageRatePerInterval,
            .isKnockBack = skill.isKnockBack,
            .knockbackDuringTime = skill.knockbackDuringTime,
            .knockbackMaxForce = skill.knockbackMaxForce,
            .KnockbackType = skill.KnockbackType,
            .canDisable = skill.canDisable,
            .disableTime = skill.disableTime,
            .canSlow = skill.canSlow,
            .slowRate = skill.slowRate,
            .slowTime = skill.slowTime,
            .soundDelay = skill.soundDelay,
            .sound = skill.sound,
            .skillAnimTime = skill.skillAnimTime,
            .beheadedHpRateByPenetration = skill.BeheadedHpRateByPenetration(),
            .headedBaseRate = skill.headedBaseRate};
}

SkillDamageDataComponent SkillUtils::CreateSkillDamageData(const AttributeDataComponent& attributes,
                                                           const SkillBaseData& baseData, Entity attacker,
                                                           Entity effect, Camp targetCamp,
                                                           Engine::Vector3 attackerPos) {
    const AI::SkillExtAttribute& side = AI::SkillExtAttributeData::msFriendExtAttribute;
    const auto own = AccountDetail(attacker, attributes.id);

    // The table's force stands unless the attacker is a friend and neither it nor the effect
    // carries the component that keeps pushes as they are. One of the two is enough to switch the
    // bonus off.
    float force = baseData.knockbackMaxForce;
    if (Manager::HasTag<Varnok::FriendTag>(attacker) && !KeepsPushes(attacker) && !KeepsPushes(effect))
        force *= PushRate(attacker, attributes.id);
    float beheaded = baseData.headedBaseRate;
    // Penetration adds to the base only for skills with a positive rate: base 0.1, penetration 2
    // from the side and 3 from the account, at 0.02 each, make 0.2.
    if (baseData.beheadedHpRateByPenetration > 0)
        beheaded += static_cast<float>((side.mPenetration + (own ? own->realPenetration() : 0))
                                       * baseData.beheadedHpRateByPenetration);

    // Attack, strikes and the rest are read here, at the moment of creation. An effect already
    // under way therefore keeps these numbers when the attacker's attributes change later.
    return {.attacker = attacker,
            .attackEffect = effect,
            .skill = baseData.id,
            .attackType = baseData.attackType,
            .attackerAtk = attributes.atk(),
            .attackerStrikes = attributes.strikes(),
            .attackerIncreasedDamage = attributes.increasedDamage(),
            .attackerStrikesDamage = attributes.strikesDamage(),
            .attackerSkillDamageRate = baseData.damageRate,
            .attackerSkillDamageRateForPlayer = baseData.damageRateForPlayer,
            .attackerSkillDamageRateForBoss = baseData.damageRateForBoss,
            .attackerOccupation = attributes.occupation,
            .targetCamp = Manager::HasTag<Varnok::FriendMonsterTag>(attacker) ? Camp::Enemy : targetCamp,
            .skillDamageBuff = baseData.skillDamageBuff,
            .totalTime = baseData.totalTime,
            .damageInterval = baseData.damageInterval,
            .damagePerInterval =
                Engine::Truncate<int32_t>(baseData.damageRatePerInterval * static_cast<float>(attributes.atk())),
            .isKnockBack = baseData.isKnockBack,
            .knockbackDuringTime = baseData.knockbackDuringTime,
            .knockbackMaxForce = force,
            .KnockbackType = baseData.KnockbackType,
            .attackerPos = attackerPos,
            .canDisable = baseData.canDisable,
            .disableTime = baseData.disableTime,
            .canSlow = baseData.canSlow,
            .slowRate = baseData.slowRate,
            .slowTime = baseData.slowTime,
            .beheadedHpRate = beheaded};
}

// The component is only queued, so the entity may not have it until the commands are played back.
// The returned copy lets the caller use the values right away. The entity that carries the data
// and the effect named in it can be different ones.
SkillDamageDataComponent SkillUtils::AddSkillDamageData(Engine::CommandBuffer& commands, Entity entity,
                                                        const AttributeDataComponent& attributes,
                                                        const SkillBaseData& baseData, Entity attacker, Entity effect,
                                                        Camp targetCamp, Engine::Vector3 attackerPos) {
    const auto data = CreateSkillDamageData(attributes, baseData, attacker, effect, targetCamp, attackerPos);
    commands.Add(entity, data);
    return data;
}

Camp SkillUtils::GetTargetCamp(Entity entity) {
    Varnok::InfluenceComponent side;
    Manager::QueryComponent(entity, side);
    // Compares the whole value, so anything other than exactly one of these two flags is neutral.
    // CanAttackTarget refuses every target for the neutral camp, so an effect with that camp
    // passes its test for nobody.
    switch (side.flags) {
        case Varnok::InfluenceFlag::Friend: return Camp::Enemy;
        case Varnok::InfluenceFlag::Opponent: return Camp::Friend;
        default: return Camp::Neutrality;
    }
}

// Searches the list from the front, so the cost grows with the number of units already hit. An
// empty list holds nobody, which is why CanAttackTarget can take one by default.
bool SkillUtils::IsListed(const Engine::Buffer<AttackedTargetBuffer>& attacked, Entity target) {
    return std::ranges::find(attacked, target, &AttackedTargetBuffer::attackedEntity) != attacked.end();
}

bool SkillUtils::CanAttackTarget(const Engine::World& world, Camp targetCamp, Entity target,
                                 const Engine::Buffer<AttackedTargetBuffer>& attacked) {
    // A unit hit before or with no health left is refused whatever its side. Nothing is written
    // here: a caller that wants one hit per unit must add the target to the list itself.
    if (IsListed(attacked, target) || world.Has<HPZeroTag>(target)) return false;
    switch (targetCamp) {
        case Camp::Friend: return world.Matches(AI::AISystem::m_FriendLocalTransformQuery, target);
        case Camp::Enemy: return world.Matches(AI::AISystem::m_EnemyLocalTransformQuery, target);
        default: return false;
    }
}

}  // namespace VK_Battle
