#pragma once

#include <memory>

#include "game/Tables/Config/Economy/PassConfig.h"

namespace Msg {
class PassInfo;
}  // namespace Msg

// How far the player is in this season's pass. Nothing keeps his level: it follows from his experience.
namespace VK_UI::Pass {

using Levels = std::vector<const PassConfig*>;

const std::shared_ptr<Msg::PassInfo>& Info();  // null until the server has told
Levels AllLevels();
bool HasCard();  // which opens the second row of rewards

struct Progress {
    int32_t Level = 0, Top = 0;
    int32_t Experience = 0, PerLevel = 0;  // within the level
    float Share() const {
        return Level >= Top || PerLevel < 1 ? 1 : static_cast<float>(Experience) / static_cast<float>(PerLevel);
    }
};
Progress Now();

bool HasRewards();     // of levels
bool HasWeekReward();  // once between two Mondays

}  // namespace VK_UI::Pass
