#pragma once

#include <memory>

#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Msg {
class HundredItemInfos;
class S2CApplyRoleActInfo;
class S2CApplyWaterTreasure;
class S2CGetActivityWind;
class S2CGetEightSignInfo;
class S2CGetEverydayCouponsInfo;
class S2CGetFourteenInfo;
class S2CGetMonthTaskInfo;
class S2CGetTaskInfo;
}  // namespace Msg

// What the task, goal and activity screens know even while they are closed: the server's last messages.
namespace VK_UI {

// What the player has done, or taken for it. When he comes back from where a task is done, too.
inline constexpr AI::Event<> TasksChanged{"UpdateTask"};
inline constexpr AI::Event<> FourteenTasksChanged{"UpdateFourteenTask"};
inline constexpr AI::Event<> MonthTasksChanged{"UpdateMonthTask"};
// What waits for him among the activities, and in the events of single soldiers or weeks.
inline constexpr AI::Event<> ActivitiesChanged{"UpdateActivityRed"};
inline constexpr AI::Event<> EventsChanged{"UPDATA_ACTSUMMON_RED"};

struct TaskUIFormState {
    static inline std::shared_ptr<Msg::S2CGetTaskInfo>& mTaskData = PerSession();
};

struct FourteenGoalUIFormState {
    static inline std::shared_ptr<Msg::S2CGetFourteenInfo>& msFourteenTaskData = PerSession();
};

struct MonthGoalUIFormState {
    static inline std::shared_ptr<Msg::S2CGetMonthTaskInfo>& mMonthTaskInfo = PerSession();

    static void MaxSeason();  // the month isn't beyond the last one that the tables know
};

struct HundredCardUIFormState {
    static inline std::shared_ptr<Msg::HundredItemInfos>& mItemInfos = PerSession();  // the draw that it shows
};

struct ActivityUIFormState {
    static inline std::shared_ptr<Msg::S2CGetEightSignInfo>& mEightSignData = PerSession();
    static inline std::shared_ptr<Msg::S2CGetEverydayCouponsInfo>& mEverydayCouponsResultData = PerSession();
    static inline std::shared_ptr<Msg::S2CGetActivityWind>& mGetActivityWind = PerSession();
    static inline std::shared_ptr<Msg::S2CApplyWaterTreasure>& mWaterTreasureData = PerSession();
};

struct NewSoldierUIFormState {
    static inline std::shared_ptr<Msg::S2CApplyRoleActInfo>& msS2CApplyRoleActInfo = PerSession();
};

}  // namespace VK_UI
