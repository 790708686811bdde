#pragma once

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/Tables/Skills/Definitions/KnockbackType.h"
#include "game/World/Collision/Influence.h"
#include "game/World/Movement/SpeedComponents.h"

// Whoever wants to hurt a unit appends a request to its buffer.
namespace Varnok {

ENGINE_ENUM(DamageOptions, int32_t, None = 0, Calculate = 1, Knockback = 2, Dizziness = 4, Silence = 8, Bleed = 16,
            Cauterize = 32, ChangeSpeed = 64, Turned = 128, ALL = 255)
ENGINE_FLAGS(DamageOptions)

// What the unit suffers beside the damage. Times are seconds.
struct KnockEventComponent {
    int32_t dynamic = 0;  // not 0: the push comes from where the request arose, not from skillPos
    float duration = 0;
    float force = 0;
    Engine::Vector3 attackerPos, skillPos;
    VK_Battle::KnockbackType type = VK_Battle::KnockbackType::SkillPos;
    int32_t hitEffectID = 0;
};
struct DizzinessEventComponent {
    float duration = 0;
};
struct SilenceEventComponent {
    float duration = 0;
};
struct BleedEventComponent {
    float duration = 0;
};
struct CauterizeEventComponent {
    float duration = 0;
};
struct ChangeSpeedEventComponent {
    SpeedAdjustMode mode{};
    SpeedAdjustValid valid{};
    float rate = 0;
    float duration = 0;
};
struct TurnedEventComponent {
    float duration = 0;
};

// Of the attacker.
struct DamageParamData {
    int32_t baseATK = 0;
    int32_t increase = 0;
    int32_t crit = 0;
    int32_t critDamage = 0;
    float skillDamageRate = 0;
    float skillDamageRateForPlayer = 0;
};

struct DamageResult {
    int32_t uniqueID = 0;    // of the skill
    int32_t classifyID = 0;  // the attacker's occupation
    DamageOptions options = DamageOptions::None;
    Engine::Entity origin{};     // the attacker
    Engine::Vector3 position{};  // where it arose
    DamageParamData paramData{};
    KnockEventComponent knockData{};
    DizzinessEventComponent dizzinessData{};
    SilenceEventComponent silenceData{};
    BleedEventComponent bleedData{};
    CauterizeEventComponent cauterizeData{};
    ChangeSpeedEventComponent changeSpeedData{};
    TurnedEventComponent turnedData{};
};

struct DamageBufElement {
    static constexpr int BufferRoom = 1;
    DamageResult data;
};

// What an effect does to those that it touches.
struct EffectParamComponent {
    InfluenceFlag targetFlag = InfluenceFlag::None;
    int32_t pierce = 1;  // how many more it may hit
    DamageResult damageData;
};
// Whom it has hit: nobody twice.
struct CollisionBufElement {
    static constexpr int BufferRoom = 1;
    Engine::Entity entity;
};

}  // namespace Varnok
