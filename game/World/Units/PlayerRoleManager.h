#pragma once
// In reserve: for the heroes in UIChoose.h.

#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"

namespace Varnok {

// The heroes among whom a new player chooses.
struct PlayerRoleManager {
    // The address of his picture; empty without such a hero.
    static std::string ConvertRoleImageName(int32_t roleID) {
        const HeroConfig* hero = HeroConfig::Get(roleID);
        const EffectConfig* effect = hero ? EffectConfig::Get(hero->effectId) : nullptr;
        return effect ? effect->effect() : std::string();
    }
};

}  // namespace Varnok
