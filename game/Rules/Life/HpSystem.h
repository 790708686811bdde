#pragma once

#include "engine/Scene/SceneObject.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/World/Records/LifeMarks.h"

namespace AI::SkillAI {

struct HubrisNiceData {
    Engine::Entity target;
    bool isHaveCD = false;
};
struct ResistDamageData {
    Engine::Entity entity, attacker;
};

}  // namespace AI::SkillAI

struct HealingToDamageData {
    Engine::Entity entity;
    float healingValue = 0;
};

// What HpSystem tells of hits and healing, beside the events of LifeMarks.h.
namespace VK_Battle {

inline constexpr AI::Event<Engine::Entity> OnHurt{"ON_HURT"};              // who is hit
inline constexpr AI::Event<Engine::Entity> StrikeDamage{"STRIKE_DAMAGE"};  // who has struck hard
inline constexpr AI::Event<AI::SkillAI::HubrisNiceData> OnTriggerHubris{"ON_TRIGGER_HUBRIS"};
inline constexpr AI::Event<AI::SkillAI::ResistDamageData> OnDamageResist{"ON_DAMAGE_RESIST"};
inline constexpr AI::Event<HealingToDamageData> OnHealingToDamage{"ON_HEALING_TO_DAMAGE"};

class HPAssistor {
public:
    // Under it stand the numbers of some skills.
    static Engine::Ref<Engine::SceneObject> GetMount();
    static void Clear() { ms_Mount = {}; }

private:
    static inline Engine::Ref<Engine::SceneObject> ms_Mount;
};

}  // namespace VK_Battle
