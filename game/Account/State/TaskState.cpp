/*
 * Keeps the server's latest task, goal and activity messages for the session and tells listeners
 * when they change. Full messages replace what is held, while a progress update is merged into the
 * lists already there. State is stored before its trigger is posted, so listeners read the new
 * values.
 */
#include "game/Account/State/TaskState.h"

#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CGetActivityWind.h"
#include "game/Tables/Messages/S2CGetEightSignInfo.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CGetTaskInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTaskInfoUpdate.h"

namespace VK_UI {
namespace {

using AI::TriggerBus;
using Varnok::Push, Varnok::PushPart;

const Push s_tasks([](const std::shared_ptr<Msg::S2CGetTaskInfo>& message) {
    TaskUIFormState::mTaskData = message;
    TriggerBus::PostTrigger(TasksChanged);
});
const Push s_fourteenDays([](const std::shared_ptr<Msg::S2CGetFourteenInfo>& message) {
    FourteenGoalUIFormState::msFourteenTaskData = message;
    TriggerBus::PostTrigger(FourteenTasksChanged);
});
const Push s_month([](const std::shared_ptr<Msg::S2CGetMonthTaskInfo>& message) {
    MonthGoalUIFormState::mMonthTaskInfo = message;
    // Between storing and posting, so that no listener sees a month beyond the tables.
    MonthGoalUIFormState::MaxSeason();
    TriggerBus::PostTrigger(MonthTasksChanged);
});

// The server doesn't say to which list a task belongs, so all have it.
const Push s_progress([](const std::shared_ptr<Msg::S2CTaskInfoUpdate>& message) {
    // The second argument picks the task list out of the cache, since the message types name it
    // differently.
    const auto merge = [&](auto& cache, auto list) {
        // Progress can come before the full message; an empty one is made then, of whatever type
        // the cache points to.
        if (!cache) cache = std::make_shared<typename std::remove_cvref_t<decltype(cache)>::element_type>();
        auto& held = list(*cache);
        for (const auto& task : message->Tasks()) {
            bool known = false;
            for (const auto& one : held) {
                // The search goes on after a hit, so an id that is held twice is updated in both
                // places.
                if (one->Id() != task->Id()) continue;
                one->SetCount(task->Count());
                one->SetIsTake(task->IsTake());
                known = true;
            }
            // Each list gets its own copy. With a shared object, a later change through one list
            // would show in the others.
            if (!known) held.push_back(task->Clone());
        }
    };
    merge(
        TaskUIFormState::mTaskData, [](auto& cache) -> auto& { return cache.TaskInfos(); });
    merge(
        FourteenGoalUIFormState::msFourteenTaskData, [](auto& cache) -> auto& { return cache.TaskTakeInfos(); });
    merge(
        MonthGoalUIFormState::mMonthTaskInfo, [](auto& cache) -> auto& { return cache.TaskTakeInfos(); });
    // An event that nobody has told of yet has no end.
    if (ActivityUIFormState::mGetActivityWind)
        merge(
            ActivityUIFormState::mGetActivityWind, [](auto& cache) -> auto& { return cache.TaskInfos(); });
    // As the task may belong to any of the lists, listeners of all four are told.
    for (const auto& news : {TasksChanged, MonthTasksChanged, FourteenTasksChanged, ActivitiesChanged})
        TriggerBus::PostTrigger(news);
});

const Push s_eightDays(ActivityUIFormState::mEightSignData, ActivitiesChanged);
const Push s_wind(ActivityUIFormState::mGetActivityWind, ActivitiesChanged);
const Push s_water(ActivityUIFormState::mWaterTreasureData, ActivitiesChanged);
const Push s_coupons(ActivityUIFormState::mEverydayCouponsResultData, ActivitiesChanged);
const PushPart s_newSoldier([](const Msg::S2CLoginInfo& login) {
    NewSoldierUIFormState::msS2CApplyRoleActInfo = login.RoleActInfo();
});

}  // namespace

void MonthGoalUIFormState::MaxSeason() {
    constexpr int32_t Monthly = 4;
    const TaskAwardConfig* last = nullptr;
    for (const auto& row : DataConfig::Get<TaskAwardConfig::Table>().values) {
        // The last monthly row in table order wins, not the one with the highest season, so the
        // table has to be in order of season.
        if (static_cast<int32_t>(row->type) == Monthly) last = &*row;
    }
    // With 12 as the last season, month 14 becomes 12 and month 9 stays. Without monthly rows or a
    // message nothing happens.
    if (last && mMonthTaskInfo && static_cast<int32_t>(mMonthTaskInfo->CurMonth()) > last->season) {
        mMonthTaskInfo->SetCurMonth(static_cast<uint32_t>(last->season));
    }
}

}  // namespace VK_UI
