#pragma once

#include "game/Minds/UnitMinds.h"

class SoldierConfig;

namespace AI {

// The minds of soldiers that fight for the monsters: those of the other player, and copies that monsters conjure. They
// have neither hero nor formation. Main thread only.
class SoldierMonsterAI {
public:
    using Entity = Engine::Entity;

    class SoldierMonsterAIData final : public Skill::BaseAIData {
    public:
        const SoldierConfig* mSoldierConfig = nullptr;
    };

    static bool CreateMonsterAI(int32_t id, Entity monster);
    static void ClearAI(Entity monster);
    static void ClearAllAI() { s_minds.ClearAll(); }
    static void StopAllAI() { s_minds.StopAll(); }
    static void RefreshAI() { s_minds.RefreshAll(); }

private:
    static MindList s_minds;
};

}  // namespace AI
