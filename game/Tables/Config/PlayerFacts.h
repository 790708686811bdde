#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/Core/Enum.h"
#include "game/Framework/Data/Lifetime.h"

// The kind of the battle under way.
ENGINE_ENUM(MapType, int32_t, MainLevel = 0, Collect = 1, Boss = 2, Varnok = 3, MiniBattle = 4, Arena = 5, Trial = 6)

class MapConfig;

// What the tables, the account and the battle world ask about the player and his battle, though others decide it. Each
// function is set by whoever knows the answer; until then the player owns nothing and is in no battle.
struct PlayerFacts {
    static inline uint64_t& RoleId = PerSession();  // as each frame to the server names it
    int32_t Language = 0;                           // of the texts: 0 Chinese, 1 English

    static inline MapType& BattleMap = PerBattle();
    static inline const MapConfig*& Map = PerBattle();     // set while a battle runs
    static inline int32_t& MonsterAddLevel = PerBattle();  // of the monsters in a wave of the battle royale
    static inline float& BattleSpeed = PerSession(1);      // as the player has chosen it

    // The account
    int32_t (*SoldierStar)(int32_t soldierId) = [](int32_t) { return 0; };  // 0 when not owned
    int64_t (*ItemCount)(int32_t itemId) = [](int32_t) { return int64_t(0); };
    bool (*IsUnlocked)(int32_t functionId) = [](int32_t) { return false; };
    int32_t (*MainMap)() = [] { return 0; };     // where the player stands in the story
    int32_t (*CollectMap)() = [] { return 0; };  // and in the collect levels
    // As the server last told: how often a gift pack was bought, how far a team task is.
    std::optional<int32_t> (*PackagesBought)(int32_t packageId) = [](int32_t) { return std::optional<int32_t>(); };
    int32_t (*TeamTaskCount)(int32_t taskId) = [](int32_t) { return 0; };

    // The battle
    int32_t (*HeroId)() = [] { return 0; };
    std::vector<int32_t> (*FieldedSoldiers)() = [] { return std::vector<int32_t>(); };
    int32_t (*BorrowedSoldier)() = [] { return 0; };  // 0 or below for none
};

// Main thread only, which it checks: the game's own server runs in the same process, and answers others, too.
class PlayerFactsOfMainThread {
public:
    PlayerFacts& operator*();
    PlayerFacts* operator->() { return &**this; }

private:
    PlayerFacts m_facts;
};
inline PlayerFactsOfMainThread ThePlayer;
