#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"

struct ChaoticSkill;
struct DisloyalSkill;

// Bosses mark units of the other side: it hurts them, and something starts from them when its warning is over.
namespace VK_Battle {

struct NextStage;

// Lies on a unit as long as it lasts, and hurts it once.
struct UnitMark {
    Engine::Entity targetEntity{};
    float lifeTime = 0, timer = 0;
    bool isDamaged = false;
};
struct ChaoticComponent : UnitMark {};
struct DisloyalComponent : UnitMark {};  // the unit has gone dark until then

// Bursts.
struct ChaoticWarningComponent {
    const ChaoticSkill* Skill = nullptr;
    float timer = 0;
    float Time() const;
    void End(const NextStage& next) const;
};
// Becomes a shot.
struct DisloyalWarningComponent {
    const DisloyalSkill* Skill = nullptr;
    Engine::Vector3 direction{};
    float timer = 0;
    float Time() const;
    void End(const NextStage& next) const;
};

}  // namespace VK_Battle
