#pragma once

#include "engine/Core/Format.h"
#include "game/Rules/Managers/MonsterManager.h"

namespace Varnok {

// Announces bosses, and lets them come when the warning is over. Main thread only.
class MonsterBossManager {
public:
    using Entity = Engine::Entity;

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

    // Somebody is dying; the death itself is up to the caller. False when he wasn't one of the bosses: what a row of
    // monsters brings isn't, however strong, and a boss may be any kind of monster.
    static bool BossDie(Entity boss);
    static bool ExistBoss() { return !ms_Living.empty(); }
    static int32_t BossCount() { return static_cast<int32_t>(ms_Living.size()); }
    static const Engine::Query& QueryDesc();  // the living ones of the kind Boss

private:
    static void Announce(const BossElement& element);
    static void Born(const BossElement& element, Engine::Vector3 place, int32_t bindID);

    static inline std::vector<Entity>& ms_Living = PerBattle();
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
