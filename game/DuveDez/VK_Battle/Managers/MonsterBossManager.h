#pragma once

#include "engine/Core/Format.h"
#include "game/DuveDez/VK_Battle/Managers/MonsterManager.h"

namespace Varnok {

// Announces bosses, and lets them come when the warning is over. Main thread only.
class MonsterBossManager {
public:
    struct BossElement {
        const LevelBossConfiguration* configuration = nullptr;
        int32_t id = 0, count = 0;
        float time = 0;  // of the battle
        bool isFinalBoss = false;

        bool IsValid() const { return id >= 1 && count > 0; }
        std::string Log() const { return Engine::Format("boss( {0}-{1} ) time( {2} )", id, count, time); }
    };

    static void AddBoss(const BossElement& element);
    static void Exit();  // those who are still to come never do

    // A boss is dying; the death itself is up to the caller.
    static void BossDie();
    static bool ExistBoss() { return ms_CurrentBoss > 0; }
    static int32_t BossCount() { return ms_CurrentBoss; }
    static const Engine::Query& QueryDesc();

private:
    static void Announce(const BossElement& element);
    static void Born(const BossElement& element, Engine::Vector3 place, int32_t bindID);

    static inline int32_t& ms_CurrentBoss = PerBattle();
};

// Those whose death ends the level, living ones and those to come: InGamingData::totalBossNum. A level can always be
// won: who doesn't come isn't counted.
class FinalBosses {
public:
    static void Await(int32_t count);
    // Those who shouldn't come now stay away. False when they have to come, since nobody else could end the level.
    static bool Drop(int32_t count);
};

}  // namespace Varnok
