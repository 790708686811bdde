#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

// What stands on the ground or circles a unit, and hurts or heals whoever it touches.
namespace VK_Battle {

struct NextStage;  // Rules/Areas/Stages.h

// Strikes at once, `penetration` units.
struct ShieldBashComponet {
    bool isDamaged = false;
    int32_t penetration = 0;
    bool isAddCriticalByTargetState = false;  // against who is stunned, slowed or burning
    float addCritical = 0;
};
struct MonkeyKingBarComponet {
    bool isDamaged = false;
    int32_t penetration = 0;
};
struct MagicalCircleComponet {
    bool isDamaged = false;
    int32_t penetration = 0;
};

// Hurts each unit once, or again and again.
struct TrampleComponent {
    bool isDot = false;
    float dotDamageRate = 0, damageInterval = 0, damageTimer = 0;
};

// Stars hurt whoever is where they fall, in the moment in which they fall.
struct StarFallComponent {
    bool isDamaged = false;
};
struct StarFallClone1Component {
    bool isDamaged = false;
};
struct StarFallClone2Component {
    bool isDamaged = false;
};
struct StarFallTripleComponent {
    bool isDamaged = false;
};
struct StarFallTripleWarningComponent {
    float lifeTime = 0, effectLifeTime = 0, timer = 0;
    int32_t effectID = 0;
    float ballistiSckillsScale = 0;
    Engine::Vector3 effectOffset{};
    float Time() const { return lifeTime; }
    void End(const NextStage& next) const;
};

// Bodies that circle a unit, `fatherEntity`, whose skill made them.
struct SpiralShieldComponent {
    Engine::Entity fatherEntity{};
};
struct SpiralShieldClone1Component {
    Engine::Entity fatherEntity{};
};
struct SpiralShieldClone2Component {
    Engine::Entity fatherEntity{};
};
struct SunBallComponent {
    Engine::Entity fatherEntity{};
};
struct EnchantBulletComponent {
    Engine::Entity fatherEntity{};
};
struct SpiralHealingComponent {  // heals friends
    Engine::Entity fatherEntity{};
};

// Flies to a friend and heals him.
struct HealingSpellComponent {
    Engine::Entity targetEntity{};
    float offset = 0;  // how near is there
};
// The same, but height counts, and nobody has the credit for it.
struct HealingSpellNoneStartupComponent : HealingSpellComponent {};
// Heals one friend, and hurts the enemies around him.
struct BaptismComponent {
    Engine::Entity targetEntity{};
    float offset = 0, healingRate = 0;
    bool isDone = false;
};
// Heals its owner's side again and again, in percent of his attack.
struct HolySpearBaptismComponent {
    Engine::Entity fatherEntity{};
    int32_t atkOfFatherEntity = 0;
    float playerRecoverRate = 0, guardianRecoverRate = 0;
    float interval = 0, timer = 0;
};

}  // namespace VK_Battle
