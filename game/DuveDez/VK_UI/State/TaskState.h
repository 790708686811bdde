#pragma once

#include <memory>

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_Base/Data/SessionState.h"

// What the task, goal and activity screens know even while they are closed: the server's last messages.
namespace VK_UI {

struct TaskUIFormState {
    static inline std::shared_ptr<Msg::S2CGetTaskInfo> mTaskData;
    static inline const VK_Base::SessionState Session{mTaskData};
};

struct FourteenGoalUIFormState {
    static inline std::shared_ptr<Msg::S2CGetFourteenInfo> msFourteenTaskData;
    static inline const VK_Base::SessionState Session{msFourteenTaskData};
};

struct MonthGoalUIFormState {
    static inline std::shared_ptr<Msg::S2CGetMonthTaskInfo> mMonthTaskInfo;
    static inline const VK_Base::SessionState Session{mMonthTaskInfo};

    static void MaxSeason();  // the month isn't beyond the last one that the tables know
};

struct ActivityUIFormState {
    static inline std::shared_ptr<Msg::S2CGetEightSignInfo> mEightSignData;
    static inline std::shared_ptr<Msg::S2CGetEverydayCouponsInfo> mEverydayCouponsResultData;
    static inline std::shared_ptr<Msg::S2CGetActivityWind> mGetActivityWind;
    static inline std::shared_ptr<Msg::S2CApplyWaterTreasure> mWaterTreasureData;
    static inline const VK_Base::SessionState Session{mEightSignData, mEverydayCouponsResultData, mGetActivityWind,
                                                      mWaterTreasureData};
};

struct NewSoldierUIFormState {
    static inline std::shared_ptr<Msg::S2CApplyRoleActInfo> msS2CApplyRoleActInfo;
    static inline const VK_Base::SessionState Session{msS2CApplyRoleActInfo};
};

}  // namespace VK_UI
