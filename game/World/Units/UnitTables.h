#pragma once

#include "game/Basics/Containers/JsonManagers.h"

// The tables behind the managers of units.
namespace Varnok {

// Marches of enemies; row 0 counts.
struct EnemyCommonData {
    int32_t id = 0, minMarch = 0, maxMarch = 0, marchLimit = 0;
    float marchDelay = 0, marchInterval = 0, minLive = 0, maxLive = 0, minRadius = 0, maxRadius = 0, marchZ = 0;
    std::vector<int32_t> enemyIDs;
    ENGINE_RECORD(EnemyCommonData, id, minMarch, maxMarch, marchLimit, marchDelay, marchInterval, minLive, maxLive,
                  minRadius, maxRadius, marchZ, enemyIDs)
};
class EnemyCommonDataManager : public JsonAddressManager<EnemyCommonDataManager, EnemyCommonData> {
public:
    using Data = EnemyCommonData;

protected:
    std::string DataFilename() const override { return "EnemyCommon"; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

// What the player's levels and fame take; row 0 counts.
struct PlayerLevelData {
    int32_t maxLevel = 1, maxExp = 0, maxPopular = 0;
    std::vector<int32_t> popularity, upgradeExp;
};
class PlayerDataManager : public JsonAddressManager<PlayerDataManager, PlayerLevelData> {
public:
    using Data = PlayerLevelData;
    static constexpr const char* mc_Filename = "Player";

    // Of the level before this one, and of this one. -1, after a line in the log, for a level that there isn't.
    int32_t GetBeforeExp(int32_t level) const;
    int32_t GetUpgradeExp(int32_t level, int32_t& before) const;
    // The level that so much leads to, from 1.
    int32_t GetExpLevel(int32_t exp) const;
    int32_t GetPopularLevel(int32_t popular) const;

protected:
    std::string DataFilename() const override { return mc_Filename; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

// How far the places where units appear move away as the camera sees more.
struct SpawnData {
    int32_t spawnID = 0;
    Engine::OrderedMap<int32_t, Engine::Vector2> offset;  // by the size of the camera
};
class SpawnDataManager : public JsonAddressManager<SpawnDataManager, SpawnData> {
public:
    using Data = SpawnData;
    static constexpr const char* mc_Filename = "SpawnNode";
    // That of the first size beyond the given one, or zero.
    Engine::Vector2 GetOffset(int32_t spawnID, float oSize) const;

protected:
    std::string DataFilename() const override { return mc_Filename; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

// How much a class of units is worth as a target, for each way of looking. By the id of the class.
class TargetFindData {
public:
    explicit TargetFindData(int32_t targetID = 0) : m_ID(targetID) {}
    // The first priority of a mode counts.
    void Add(int32_t mode, int32_t priority) { m_PriorityMap.Add(mode, priority); }
    // By mode, from 0; -1 and a line in the log for a mode that is missing in between.
    std::vector<int32_t> Get() const;

private:
    int32_t m_ID;
    Engine::OrderedMap<int32_t, int32_t> m_PriorityMap;
};
class TargetFindDataManager : public JsonAddressManager<TargetFindDataManager, TargetFindData> {
public:
    using Data = TargetFindData;

protected:
    std::string DataFilename() const override { return "TargetFindMode"; }
    void AddData(int32_t id, const Engine::Json& row) override;
    // The table is kept by class, so its rows can't repeat each other.
    bool Holds(int32_t) const override { return false; }
};

}  // namespace Varnok
