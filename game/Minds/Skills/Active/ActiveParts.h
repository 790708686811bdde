#pragma once

#include <vector>

#include "engine/Ecs/Entity.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

// What active skills leave for those who act on them.
namespace AI {

inline constexpr Event<float> OnMass{"ON_MASS"};  // soldiers gather at the hero, and wait so many seconds

namespace SkillAI {

// The runtime of a unit that fights beside its clones is one of these, too.
struct MinionLeader {
    std::vector<Engine::Entity> monkeyMinionsEntityList;
    virtual void CloneMonkeyMinion(int32_t count, bool isNotMass) = 0;  // they join the list

protected:
    ~MinionLeader() = default;
};

}  // namespace SkillAI
}  // namespace AI

namespace Skill {

// Where the player has sent the skill of a unit.
struct PyroblastTargetTag {
    Engine::Vector3 targetPos{};
};

}  // namespace Skill

namespace VK_Battle {

// A hero who can jump; FlashTag: he does it now.
struct FlashComponent {
    int32_t id = 0;
    SkillConfig::SkillType skillType{};
    float cd = 0, flashDistrance = 0;
};
struct FlashTag {};

}  // namespace VK_Battle
