/*
 * Turns rows of JSON into the tables for enemies, players, spawn places and target finding, and
 * answers questions on them. The AddData methods fill the tables, so they have to run before the
 * getters can find anything. Levels count from 1, while the lists behind them count from 0.
 * Lookups of a level that fail log an error and give -1.
 */
#include "game/World/Units/UnitTables.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::vector<int32_t> ReadList(const Engine::Json& row, std::string_view key) {
    return StringConverter::ParseListAny<int32_t>(JsonExtension::Get<std::string>(row, key));
}

// The place of the first entry above the value, from 1.
int32_t FindLevel(const std::vector<int32_t>* limits, int32_t value, const char* what) {
    if (limits) {
        // The comparison is strict, so a value equal to a limit is already in the next level. With
        // limits 100, 300, 600, a value of 99 gives 1, 100 gives 2, and 600 finds nothing. The
        // list has to ascend for this to hold.
        const auto found = std::find_if(limits->begin(), limits->end(), [&](int32_t limit) { return limit > value; });
        if (found != limits->end()) return static_cast<int32_t>(found - limits->begin()) + 1;
    }
    LogManager::FormatError("PlayerDataManager can't find {0} level: {1}", what, value);
    return -1;
}

}  // namespace

void EnemyCommonDataManager::AddData(int32_t id, const Engine::Json& row) {
    Data data = Read(id, row);
    // Entries of 0 or below are dropped and the rest keep their order: 5, 0, 7 becomes 5, 7.
    std::erase_if(data.enemyIDs, [](int32_t enemy) { return enemy < 1; });
    Add(id, std::move(data));
}

// --- Players

void PlayerDataManager::AddData(int32_t id, const Engine::Json& row) {
    Data data;
    data.popularity = ReadList(row, "popularity");
    data.upgradeExp = ReadList(row, "upgradeExp");
    data.maxLevel = std::max(static_cast<int32_t>(data.upgradeExp.size()), 1);
    // The last entry counts as the maximum, which again needs an ascending list. An empty one has
    // no back(), so the default stays.
    if (!data.upgradeExp.empty()) data.maxExp = data.upgradeExp.back();
    if (!data.popularity.empty()) data.maxPopular = data.popularity.back();
    LogManager::FormatDebug("PlayerDataManager add the data( {0} ) finish: ML={1} ME={2} MP={3}", id, data.maxLevel,
                            data.maxExp, data.maxPopular);
    // Moved only here, since the log line above still reads the data.
    m_Datas.Add(id, std::move(data));
}

int32_t PlayerDataManager::GetBeforeExp(int32_t level) const {
    const Data* data = GetCommonData();
    // Raising the level to 1 first keeps the unsigned subtraction from wrapping. With 100, 300,
    // 600, level 3 gives 300, the end of level 2, and level 1 gives 0.
    const auto before = static_cast<size_t>(std::max(level, 1)) - 1;
    return data && before > 0 && before <= data->upgradeExp.size() ? data->upgradeExp[before - 1] : 0;
}

int32_t PlayerDataManager::GetUpgradeExp(int32_t level, int32_t& before) const {
    const Data* data = GetCommonData();
    if (level > 0 && data && static_cast<size_t>(level) <= data->upgradeExp.size()) {
        // With the same list, level 2 sets before to 100 and returns 300, the two ends of that
        // level.
        before = GetBeforeExp(level);
        return data->upgradeExp[static_cast<size_t>(level) - 1];
    }
    before = 0;
    LogManager::FormatError("PlayerDataManager can't find upgrade exp: {0}", level);
    return -1;
}

int32_t PlayerDataManager::GetExpLevel(int32_t exp) const {
    return FindLevel(GetCommonData() ? &GetCommonData()->upgradeExp : nullptr, exp, "exp");
}
int32_t PlayerDataManager::GetPopularLevel(int32_t popular) const {
    return FindLevel(GetCommonData() ? &GetCommonData()->popularity : nullptr, popular, "popular");
}

// --- Places and targets

void SpawnDataManager::AddData(int32_t id, const Engine::Json& row) {
    const auto offset = JsonExtension::Get<std::string>(row, "offset");
    Add(id, {id, StringConverter::ParseMapAny<int32_t, Engine::Vector2>(offset, ':', ';')});
}

Engine::Vector2 SpawnDataManager::GetOffset(int32_t spawnID, float oSize) const {
    const Data* data = GetData(spawnID);
    if (!data) return {};
    const auto size = Engine::RoundEven<int32_t>(oSize);
    // The first key above the rounded size wins: with keys 2 and 5, a size of 2.2 takes the offset
    // of 5. From 5 upwards no key is left and the offset is zero.
    for (const auto& [key, offset] : data->offset)
        if (key > size) return offset;
    return {};
}

std::vector<int32_t> TargetFindData::Get() const {
    std::vector<int32_t> priorities;
    // The size of the map is taken as the number of modes, so they have to run from 0 without
    // gaps. With modes 0 and 2 the loop asks for 0 and 1, puts -1 for the missing 1 and never
    // reaches 2.
    for (int32_t mode = 0; mode < static_cast<int32_t>(m_PriorityMap.size()); ++mode) {
        const int32_t* priority = m_PriorityMap.Find(mode);
        if (!priority) LogManager::FormatError("TargetFindDataManager the data {0} is not continuous: {1}", m_ID, mode);
        priorities.push_back(priority ? *priority : -1);
    }
    return priorities;
}

void TargetFindDataManager::AddData(int32_t id, const Engine::Json& row) {
    const auto target = JsonExtension::Get<int32_t>(row, "targetID"),
               mode = JsonExtension::Get<int32_t>(row, "findMode"),
               priority = JsonExtension::Get<int32_t>(row, "priority");
    // The key is the targetID, not the id of the row, which serves only for the log.
    m_Datas.Add(target, Data(target));
    m_Datas[target].Add(mode, priority);
    LogAdded(id);
}

}  // namespace Varnok
