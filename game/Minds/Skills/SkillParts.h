#pragma once

#include "game/Battle/BattleParts.h"
#include "game/Framework/Actors/UnitID.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Records/SkillBaseData.h"

namespace Skill {

// What skills ask of parts beside them. Each part sets its own once, from its own .cpp file.
struct SkillParts {
    // Gives a hero one more actor, with the mind of a hero who only uses skills.
    static inline VK_Base::Answer<bool(Engine::Entity hero, UnitID id)> HostSkills;
    static inline Varnok::Hook<Engine::Entity> ClearMonsterAI{"ClearMonsterAI"};
    // More soldiers for a side of an arena or a trial: its screen lets them wait for the start.
    static inline Varnok::Hook<const std::vector<Engine::Entity>&, bool> AddExtraDelaySoldiers{"AddExtraDelaySoldiers"};
    // Soldiers may use all their skills at any time.
    static inline bool& msCDIsZero = PerBattle();
};

}  // namespace Skill
