// The tasks of the day and of the week.
#include "server/Tasks.h"

#include "game/DuveDez/Config/Tasks/TaskConfig.h"
#include "game/DuveDez/Msg/ActivityTimeInfo.h"
#include "game/DuveDez/Msg/C2STakeTaskCountReward.h"
#include "game/DuveDez/Msg/S2CGetEverydayCouponsInfo.h"
#include "game/DuveDez/Msg/S2CGetTaskInfo.h"
#include "game/DuveDez/Msg/S2CTakeTaskCountReward.h"
#include "game/DuveDez/Msg/TaskInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Soldiers.h"

namespace Server {
namespace {

using Tasks = Msg::S2CGetTaskInfo;
using Seen = Msg::ActivityTimeInfo;  // StartTime is when the tasks were looked at last

uint64_t WeekOf(uint64_t day) {
    constexpr uint64_t monday = 4;  // the first one of all days
    return (day + 7 - monday) / 7;
}

// A new day brings new tasks, a new week also those of the week.
Tasks& Current(Player& player) {
    auto& tasks = player.State<Tasks>();
    auto& seen = player.State<Seen>();
    const uint64_t last = DayOf(seen.StartTime());
    if (last == Today()) return tasks;
    seen.SetStartTime(TimeStamp());
    const bool isNewWeek = WeekOf(last) != WeekOf(Today());
    player.State<Msg::S2CGetEverydayCouponsInfo>().SetPotentialRefreshNum(0);
    tasks.SetTakeDailyId(0);
    if (isNewWeek) tasks.SetTakeWeeklyId(0);
    std::erase_if(tasks.TaskInfos(), [&](const auto& progress) {
        const auto* row = DataConfig::Get<DailyTaskDataConfig>().Find(static_cast<int32_t>(progress->Id()), false);
        return !row || isNewWeek || row->type != ETaskType::eWeekTask;
    });
    return tasks;
}

Msg::TaskInfo& ProgressOf(Tasks& tasks, uint32_t id) {
    const auto found = std::ranges::find_if(tasks.TaskInfos(), [id](const auto& one) { return one->Id() == id; });
    if (found != tasks.TaskInfos().end()) return **found;
    const auto& added = tasks.TaskInfos().emplace_back(std::make_shared<Msg::TaskInfo>());
    added->SetId(id);
    added->SetCount(0);
    added->SetIsTake(false);
    return *added;
}

void TakeTaskCountReward(Player& player, const Msg::C2STakeTaskCountReward& request,
                         Msg::S2CTakeTaskCountReward& reply) {
    for (const uint32_t id : request.Id()) {
        const auto* row = DataConfig::Get<DailyTaskDataConfig>().Find(static_cast<int32_t>(id), false);
        if (!row) throw Refusal{InvalidRequest};
        Msg::TaskInfo& progress = ProgressOf(Current(player), id);
        if (progress.IsTake()) throw Refusal{TakenAlready};
        if (progress.Count() < static_cast<uint32_t>(row->GetTargetCount())) throw Refusal{NotEnough};
        progress.SetIsTake(true);
        Give(player, row->reward, reply.Items());
    }
    reply.Id() = request.Id();
}

const Answer s_takeTaskCountReward(TakeTaskCountReward);

}  // namespace

void Count(Player& player, Deed deed, uint32_t times) {
    for (const auto& row : DataConfig::Get<DailyTaskDataConfig>().values) {
        if (row->GetTaskID() != static_cast<int32_t>(deed)) continue;
        Msg::TaskInfo& progress = ProgressOf(Current(player), static_cast<uint32_t>(row->id));
        progress.SetCount(progress.Count() + times);
    }
    PushTasks(player);
}

void CountVictory(Player& player, const std::vector<uint32_t>& soldiers) {
    constexpr uint32_t beaten = 300;  // about; the client doesn't say
    SoldiersHaveWon(player, soldiers);
    Count(player, Deed::Victory);
    Count(player, Deed::MonsterBeaten, beaten);
}

void PushTasks(Player& player) {
    player.Push(Current(player));
    player.PushState<Msg::S2CGetEverydayCouponsInfo>();  // how many potentials he has refreshed since midnight
}

}  // namespace Server
