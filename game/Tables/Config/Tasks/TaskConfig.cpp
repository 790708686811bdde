/*
 * Turns task rows into what screens show: type, progress, target and rewards. A row names a
 * definition in TaskConfig, whose condition decides how the target reads. TaskRow does the common
 * work through GetTaskID and GetTargetCount, which the kinds of rows supply from their own fields.
 * Lock states and team progress come from ThePlayer, so functions that ask it must run on the main
 * thread.
 */
#include "game/Tables/Config/Tasks/TaskConfig.h"

#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(TaskConfig, SerializationConfigBase, des, type)
CONFIG_FIELDS(TextTaskRow, TaskRow, taskid)
CONFIG_FIELDS(AchieveConfig, TextTaskRow, type, des, icon, Award, pre)
CONFIG_FIELDS(DailyTaskConfig, TextTaskRow, type, des, reward, gotoui, lockId)
CONFIG_FIELDS(FourteenTaskConfig, TextTaskRow, day, des, reward, gotoui, lockId)
CONFIG_FIELDS(MonthTaskConfig, TaskRow, month, type, taskid, progress, des, next, gotoui, lockId)
CONFIG_FIELDS(TaskTeamConfig, TextTaskRow, type, taskName, awardActive, award, gotoui, lockId)
CONFIG_FIELDS(TaskAwardConfig, SerializationConfigBase, type, num, award, awardfinish, season, expired, awardText,
              picture, offsetX, offsetY, scale)

CONFIG_TABLE(TaskDataConfig, "任务定义")
CONFIG_TABLE(AchieveDataConfig, "成就")
CONFIG_TABLE(DailyTaskDataConfig, "任务数据")
CONFIG_TABLE(FourteenTaskDataConfig, "十四日任务")
CONFIG_TABLE(MonthTaskDataConfig, "月度目标")
CONFIG_TABLE(TaskTeamDataConfig, "小队任务数据")
CONFIG_TABLE(TaskAwardDataConfig, "任务奖励")

ETaskType TaskType::Get(int32_t taskId) {
    struct Range {
        int32_t End;
        ETaskType Type;
    };
    // Ends are exclusive and must rise, since the first one above the id wins: 150 is not below
    // 100 but below 200, hence a weekly task. Ids below 1 and from 10000 on have no type.
    static constexpr Range ranges[] = {{1, ETaskType::eNone},           {100, ETaskType::eDailyTask},
                                       {200, ETaskType::eWeekTask},     {500, ETaskType::eAchieve},
                                       {1000, ETaskType::eFourteenDay}, {2000, ETaskType::eMontyTask},
                                       {10000, ETaskType::eStarTask}};
    for (const Range& range : ranges)
        if (taskId < range.End) return range.Type;
    return ETaskType::eNone;
}

bool IsTaskUnlocked(int32_t lockId) {
    // Numbers below 1 mean that there is no lock, and the player is not asked.
    return lockId < 1 || ThePlayer->IsUnlocked(lockId);
}

const TaskConfig* TaskRow::GetTask() const {
    return TaskConfig::Get(GetTaskID());
}

bool TaskRow::IsReachedOrNot() const {
    const TaskConfig* task = GetTask();
    // For these conditions the target is the id of a map, so a count out of a target would make no
    // sense to the player. They are shown as 0 or 1 out of 1.
    return task && (task->type == ETaskConditionType::eMapName || task->type == ETaskConditionType::eMapCollect);
}
int32_t TaskRow::GetShowCount(int32_t count) const {
    // The comparison becomes 0 or 1: with target 12, a count of 11 shows 0 and 12 shows 1.
    return IsReachedOrNot() ? count >= GetTargetCount() : count;
}
int32_t TaskRow::GetShowTargetCount() const {
    return IsReachedOrNot() ? 1 : GetTargetCount();
}

std::string TaskRow::GetTargetString() const {
    const int32_t target = GetTargetCount();
    const TaskConfig* task = GetTask();
    const Conditions worded = Worded();
    // Two things lead to the plain number: a missing definition, and a condition that this kind of
    // row does not list in Worded. A case added below therefore has no effect until a row lists it
    // too.
    if (!task || std::find(worded.begin(), worded.end(), task->type) == worded.end()) return std::to_string(target);

    const auto name = [](const SerializationConfigBase* row, int32_t id) {
        // A missing row shows up on screen as "not configured" with its id, instead of failing.
        return row ? row->Names() : "未配置:" + std::to_string(id);
    };
    switch (task->type) {
        case ETaskConditionType::eMapName: return name(DataConfig::GetConfig<MapDesConfig>(target), target);
        case ETaskConditionType::eMapCollect: return name(MapCollectConfig::Get(target), target);
        case ETaskConditionType::eBoss: return BossChallengeConfig::GetLevel(target);
        case ETaskConditionType::eVarnok: return name(DataConfig::GetConfig<RankVarnokConfig>(target), target);
        case ETaskConditionType::eArena: {
            const RankArenaConfig* rank = RankArenaConfig::Get(target);
            return rank ? rank->Names() : std::to_string(target);
        }
        case ETaskConditionType::eRecharge: {
            // The amount comes from the tier, not from the target, because team tasks may keep the
            // two apart.
            const int32_t tier = MoneyTier();
            const MoneyConfig* money = MoneyConfig::Get(tier);
            return money ? std::to_string(money->CNY) : name(nullptr, tier);
        }
        default: return std::to_string(target);
    }
}

namespace {
// 0 for a number that is missing.
int32_t NumberAt(const std::string& taskid, size_t index) {
    // The text is parsed on each call, so every question about a task or its target costs a parse.
    const std::vector<int32_t> numbers = DataConfig::ParseInt(taskid);
    return index < numbers.size() ? numbers[index] : 0;
}
}  // namespace

int32_t TextTaskRow::GetTaskID() const {
    return NumberAt(taskid, 0);
}
int32_t TextTaskRow::GetTargetCount() const {
    return NumberAt(taskid, 1);
}

ETaskType DailyTaskConfig::GetTaskType(int32_t dailyConfigID) {
    // Achievements are recognised by id alone; the table of daily tasks is consulted only for the
    // rest.
    if (IsAchieve(dailyConfigID)) return ETaskType::eAchieve;
    const DailyTaskConfig* task = Get(dailyConfigID);
    return task ? task->type : ETaskType::eNone;
}

std::vector<const MonthTaskConfig*> MonthTaskConfig::GetMonthConfigs(int32_t month) {
    return DataConfig::Get<MonthTaskDataConfig>().All([month](const auto& row) { return row.month == month; });
}
std::vector<const MonthTaskConfig*> MonthTaskConfig::GetMonthTypeConfigs(int32_t month, MonthType type) {
    return DataConfig::Get<MonthTaskDataConfig>().All(
        [&](const auto& row) { return row.month == month && row.type == static_cast<int32_t>(type); });
}

int32_t TaskTeamConfig::GetTargetCount() const {
    // Type 1 has a money tier between definition and target: 9, 3, 20 means definition 9, tier 3,
    // target 20. Other types hold the target in second place, so 9, 20 has the same target.
    return NumberAt(taskid, type == 1 ? 2 : 1);
}
int32_t TaskTeamConfig::MoneyTier() const {
    return NumberAt(taskid, 1);
}
float TaskTeamConfig::GetAchievePercent() const {
    const int32_t target = GetTargetCount();
    // A target of 0, as from a text with too few numbers, gives 0 instead of a division by zero.
    // The result is a fraction and not capped: 30 of 20 gives 1.5.
    return target ? static_cast<float>(ThePlayer->TeamTaskCount(id)) / static_cast<float>(target) : 0;
}

std::vector<const TaskAwardConfig*> TaskAwardConfig::Find(ETaskType type) {
    return DataConfig::Get<TaskAwardDataConfig>().All([type](const auto& row) { return row.type == type; });
}
std::vector<const TaskAwardConfig*> TaskAwardConfig::FindMonth(ETaskType type, int32_t month) {
    return DataConfig::Get<TaskAwardDataConfig>().All(
        [&](const auto& row) { return row.type == type && row.season == month; });
}
