#pragma once

#include "game/Account/Data/AccountRecords.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"

// What further victories on a level of the story bring: its first two bonuses are skills in its battles, the third is
// goods, which the player takes.
namespace VK_UI::LevelBonus {

// Victories until a bonus, 1 to 3; none when the level has no such bonus.
inline std::optional<int32_t> Needed(const MapDesConfig& level, int32_t bonus) {
    const auto& map = bonus == 1 ? level.reward1 : bonus == 2 ? level.reward2 : level.reward3;
    if (map.empty()) return {};
    return map.EntryAt(0).first;
}
inline bool IsReached(const MapDesConfig& level, int32_t bonus, int32_t victories) {
    const auto needed = Needed(level, bonus);
    return needed && victories >= *needed;
}

inline bool IsTaken(const VK_Base::Data::MapInfo& record) {
    return record.adoptBarrierTakeNum > 2;
}
inline bool IsWaiting(const VK_Base::Data::MapInfo& record) {
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(record.id, false);
    return level && !IsTaken(record) && !level->rewardParam3.empty() && IsReached(*level, 3, record.adoptNum);
}

}  // namespace VK_UI::LevelBonus
