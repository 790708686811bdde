#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
#include "engine/Core/Points.h"
#include "engine/Ecs/Entity.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/World/Damage/DamageRequests.h"

// What hits, damage and healing pass on to each other. Times are seconds.
namespace VK_Battle {

ENGINE_ENUM(Camp, int32_t, Neutrality = 0, Friend = 1, Enemy = 2)
ENGINE_ENUM(DamageType, int32_t, Strike = 0, Nomal = 1, Heal = 2)
using SkillDamageBuff = SkillConfig::SkillDamageBuff;
using AttackType = SkillConfig::AttackType;

// How well a unit fights. Each number has a base, and a modification that comes and goes during the battle.
struct AttributeDataComponent {
    bool isFriend = false;
    int32_t id = 0;
    Rank rank = Rank::Default;
    float atkFixValue = 0;  // in percent; all others are added
    int32_t atkValue = 0;
    float strikesFixValue = 0;
    int32_t strikesValue = 0;
    float increasedDamageFixValue = 0, increasedDamageValue = 0;
    float strikesDamageFixValue = 0, strikesDamageValue = 0;
    VK_Base::Occupation occupation = VK_Base::Occupation::Null;
    float damageReductionFixValue = 0, damageReductionValue = 0;
    float strikesCounteractFixValue = 0;
    int32_t strikesCounteractValue = 0;
    float ballistiSckillsScale = 0;

    int32_t atk() const { return Engine::Points((atkFixValue * 0.01f + 1) * static_cast<float>(atkValue)); }
    int32_t strikes() const { return Whole(strikesFixValue + static_cast<float>(strikesValue)); }
    float increasedDamage() const { return increasedDamageValue + increasedDamageFixValue; }
    float strikesDamage() const { return strikesDamageValue + strikesDamageFixValue; }
    float damageReduction() const { return std::trunc(damageReductionValue + damageReductionFixValue); }
    int32_t strikesCounteract() const {
        return Whole(strikesCounteractFixValue + static_cast<float>(strikesCounteractValue));
    }

private:
    static int32_t Whole(float value) { return Engine::Truncate<int32_t>(value); }
};

// The same of a monster as it was made; its attack and its life are those that bonuses in percent count from.
struct OriginalAttributeDataComponent {
    bool isFriend = false;
    int32_t id = 0;
    Rank rank = Rank::Default;
    int32_t atk = 0, strikes = 0;
    float increasedDamage = 0, strikesDamage = 0;
    VK_Base::Occupation occupation = VK_Base::Occupation::Null;
    float damageReduction = 0;
    int32_t strikesCounteract = 0;
    float ballistiSckillsScale = 0;
    int32_t hp = 0;
    float moveSpeed = 0;
};

// What an effect does to those that it hits.
struct SkillDamageDataComponent {
    Engine::Entity attacker{};
    Engine::Entity attackEffect{};  // the effect itself, or null
    int32_t skill = 0;
    AttackType attackType{};
    int32_t attackerAtk = 0, attackerStrikes = 0;
    float attackerIncreasedDamage = 0, attackerStrikesDamage = 0;
    float attackerSkillDamageRate = 0;
    float attackerSkillDamageRateForPlayer = 0;
    float attackerSkillDamageRateForBoss = 0;  // 0 or less: the others apply
    VK_Base::Occupation attackerOccupation = VK_Base::Occupation::Null;
    Camp targetCamp = Camp::Neutrality;
    SkillDamageBuff skillDamageBuff = SkillDamageBuff::None;
    float totalTime = 0, damageInterval = 0;  // of that buff
    int32_t damagePerInterval = 0;
    bool isKnockBack = false;
    float knockbackDuringTime = 0, knockbackMaxForce = 0;
    VK_Battle::KnockbackType KnockbackType{};
    Engine::Vector3 attackerPos{};
    bool canDisable = false;
    float disableTime = 0;
    bool canSlow = false;
    float slowRate = 0, slowTime = 0;
    float beheadedHpRate = 0;  // who has no more than this left, in percent, dies of the hit
};

// On a unit: hits, then attacks, then life to take or to give; each is worked off a frame later.
struct HitBuffer {
    static constexpr int BufferRoom = 2;
    SkillDamageDataComponent skillDamageDataComponent;
    Engine::Vector3 pos{};
};
// On an effect: whom it has hit, since it hits nobody twice.
struct AttackedTargetBuffer {
    static constexpr int BufferRoom = 8;
    Engine::Entity attackedEntity;
};
struct AttackBuffer {
    static constexpr int BufferRoom = 4;
    Engine::Entity attacker, attackEffect;
    int32_t skill = 0;
    int32_t attackerAtk = 0, attackerStrikes = 0;
    float attackerIncreasedDamage = 0, attackerStrikesDamage = 0;
    float attackerSkillDamageRate = 0, attackerSkillDamageRateForPlayer = 0;
    float attackerBossDamageRate = 0;
    VK_Base::Occupation attackerOccupation = VK_Base::Occupation::Null;
    float beheadedHpRate = 0;
};
struct HPReductionBuffer {
    static constexpr int BufferRoom = 4;
    Engine::Entity attacker{};
    int32_t skill = 0;
    int32_t value = 0;
    DamageType damageType = DamageType::Strike;
    bool ignore = false;  // without a number
    bool bBeheaded = false;
    bool isMirrored = false;  // somebody else's, in the same fight on another machine
};
struct HPRestoredBuffer {
    static constexpr int BufferRoom = 4;
    int32_t value = 0;
    bool ignore = false;  // without a number
    Engine::Entity healer{};
};

struct HPZeroTag {};
struct InvincibleTag {};
// It lasts until all of them have ended.
struct invincibleBuffer {
    static constexpr int BufferRoom = 1;
    float time = 0, timer = 0;
    bool isEnd = false;
};

// Fire that a hit lays on the unit, and fires that burn.
struct AddElementBuffer {
    static constexpr int BufferRoom = 1;
    SkillDamageBuff skillDamageBuff = SkillDamageBuff::None;
    int32_t skill = 0;
    Engine::Entity entity{};  // the attacker
    float totalTime = 0, intervalTime = 0;
    int32_t damage = 0;
};
struct BurnDamageBuffer {
    static constexpr int BufferRoom = 1;
    Engine::Entity attacker{};
    int32_t skill = 0, damage = 0;
    float damageInterval = 0, totalTime = 0, damageIntervalTimer = 0, timer = 0;
    bool isComplete = false;
};

// For the result of the battle.
struct KillerBuffer {
    static constexpr int BufferRoom = 4;
    Engine::Entity target{};
    int32_t damage = 0, skill = 0;
    bool isKilled = false;
};
struct StatisticalBuffer {
    static constexpr int BufferRoom = 4;
    int32_t underDamage = 0, heal = 0;
    float disAbleControl = 0, slowTime = 0;
};

struct LifeTimeComponent {
    float lifeTime = 0, timer = 0;
    bool addComponent = false;  // afterwards it can be picked up, instead of being gone
    Engine::Entity owner{};     // goes earlier with it
};
struct UnderAttackEffectComponent {
    int32_t underAttackEffect = 0;
    Engine::Vector3 offset{};
};
// The flash of a monster that was hit.
struct MonsterUnderAttackComponent {
    float time = 0, timer = 0;
    bool isComponleted = false, isChanged = false;
    Engine::Vector4 scrColor{};  // its own, for the end
};
struct SkillStateTypeComponent {
    bool isAttacking = false;
};
struct ShowUIHPTag {};
struct OverTurnWithParentComponent {
    bool cover = false;
};
// An arrow at the border of the picture shows where it is.
struct PromptArrowComponent {
    Engine::Entity entity{};
    int32_t effectId = 0, arrowId = 0;
    bool isSummoned = false;
};

}  // namespace VK_Battle
