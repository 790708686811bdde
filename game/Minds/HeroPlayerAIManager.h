#pragma once

#include "game/Minds/Skills/BaseAIData.h"
#include "game/Tables/Config/Units/HeroConfig.h"

namespace Trellisk {

// Gives heroes their minds: the player's, who uses his skills while the player steers him; both of an arena, who also
// walk; and further ones for him, each to use one more skill. Main thread only.
class HeroPlayerAIManager {
public:
    using Entity = Engine::Entity;

    class HeroAIData final : public Skill::BaseAIData {
    public:
        const HeroConfig* mHeroConfig = nullptr;
    };

    // False when there is no tree for him.
    static bool CreateAI(int32_t id, Entity heroEntity);
    static bool CreateArenaEnemyAI(int32_t id, Entity heroEntity);  // of either side; he gets his skills, too
    static bool CreateAI(int32_t id, Entity heroEntity, int32_t version, int32_t index, bool tgSkill);

    static void RefreshAI();
    static void StopAllAI();
    static void HideAndStopAI(Entity entity);
    static void RestartAI(Entity entity);
    static void ClearAI(Entity entity);
    static void ClearAllAI();
    static void ClearTgAI();  // of those that host one more skill
};

}  // namespace Trellisk
