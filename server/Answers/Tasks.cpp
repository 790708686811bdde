// All tasks: what counts for them, and their rewards. What has a screen of its own around them is answered for
// elsewhere.
#include "server/Tasks.h"

#include <set>

#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Messages/C2SGetTaskInfo.h"
#include "game/Tables/Messages/C2STakeTaskActivationReward.h"
#include "game/Tables/Messages/C2STakeTaskCountReward.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetEverydayCouponsInfo.h"
#include "game/Tables/Messages/S2CGetResourceBarrierInfo.h"
#include "game/Tables/Messages/S2CGetTaskInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTakeTaskActivationReward.h"
#include "game/Tables/Messages/S2CTakeTaskCountReward.h"
#include "game/Tables/Messages/S2CTaskInfoUpdate.h"
#include "game/Tables/Messages/TaskInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/Periods.h"
#include "server/Soldiers.h"

namespace Server {
namespace {

using Progress = Msg::S2CGetTaskInfo;    // of the tasks of all lists: their ids differ
using Reached = Msg::S2CTaskInfoUpdate;  // how far he has ever come, by deed
using IntMap = Amounts;

// One shape for the rows of several tables. It only refers to the row and its reward, so it may be
// used no longer than the tables live.
struct Task {
    TaskList List;
    const TaskRow& Row;
    const IntMap& Reward;
    int32_t Only = 0;   // it runs only in this month, for this soldier, or in this kind of sprint
    int32_t About = 0;  // only deeds with this soldier count
    // The row's task id is the number of the deed that it waits for; the task itself is known by
    // `Row.id`.
    Deed Asks() const { return static_cast<Deed>(Row.GetTaskID()); }
};

// Visits each row of the tables, whether it runs now or not, so callers check that with Runs or
// IsUnderWay. The visit can't be stopped early.
template <class F>
void EachTask(F&& call) {
    // Days and weeks share a table; whatever isn't marked as a week's task counts as a day's.
    for (const auto& row : DataConfig::Get<DailyTaskDataConfig>().values)
        call(Task{row->type == ETaskType::eWeekTask ? TaskList::Week : TaskList::Day, *row, row->reward});
    for (const auto& row : DataConfig::Get<AchieveDataConfig>().values)
        call(Task{TaskList::Achievements, *row, row->Award});
    for (const auto& row : DataConfig::Get<FourteenTaskDataConfig>().values)
        call(Task{TaskList::FourteenDays, *row, row->reward});
    // Here the reward is in `progress`. A row of month 3 goes to OddMonth with Only = 3, so that
    // the lists of two neighbouring months stay apart.
    for (const auto& row : DataConfig::Get<MonthTaskDataConfig>().values)
        call(Task{row->month % 2 ? TaskList::OddMonth : TaskList::EvenMonth, *row, row->progress, row->month});
    for (const auto& row : DataConfig::Get<ActivityWindDataConfig>().values)
        call(Task{TaskList::Wind, *row, row->reward});
    for (const auto& row : DataConfig::Get<ActivityLimitTimeDataConfig>().values) {
        // Both kinds of event share a table, and Only means something else for each: the soldier
        // of the event here, the activity type below.
        if (row->activitytype == ActivityLimitTimeConfig::EActivityType::eNewSoldier)
            call(Task{TaskList::NewSoldier, *row, row->reward, row->soldier, row->tasksoldierid});
        else
            call(Task{TaskList::Sprint, *row, row->reward, static_cast<int32_t>(row->activitytype)});
    }
}

// Goes through all tables for each call and keeps the first match; empty if no row has the id. It
// is filled by emplace, since a Task holds references and can't be assigned.
std::optional<Task> FindTask(uint32_t id) {
    std::optional<Task> found;
    EachTask([&](const Task& task) {
        if (!found && task.Row.id == static_cast<int32_t>(id)) found.emplace(task);
    });
    return found;
}

// Tells whether a task takes progress now. Month, soldier and sprint tasks compare their Only with
// what is on today; days, weeks, achievements and Wind run at any time.
bool Runs(Player& player, const Task& task) {
    switch (task.List) {
        case TaskList::FourteenDays: return DayOfPlayer(player, TimeStamp()) <= Limits::FirstDays;
        case TaskList::OddMonth:
        case TaskList::EvenMonth: return task.Only == static_cast<int32_t>(MonthAt(TimeStamp()).OfTheYear);
        case TaskList::NewSoldier: return task.Only == SoldierOfEvent();
        case TaskList::Sprint: return task.Only == KindOfSprint();
        default: return true;
    }
}

auto FindRecord(TaskInfos& records, uint32_t id) {
    return std::ranges::find(records, id, [](const auto& one) { return one->Id(); });
}

// `firstCount` matters only for a record that is made here; one that exists stays as it is. The
// shared pointer remains good when the list grows later.
std::shared_ptr<Msg::TaskInfo> RecordOf(TaskInfos& records, uint32_t id, uint32_t firstCount = 0) {
    if (const auto found = FindRecord(records, id); found != records.end()) return *found;
    auto added = std::make_shared<Msg::TaskInfo>();
    added->SetId(id);
    added->SetCount(firstCount);
    added->SetIsTake(false);
    return records.emplace_back(std::move(added));
}

// Also when nobody has asked for it before, as long as it runs.
bool IsUnderWay(Player& player, const Task& task) {
    auto& known = player.State<Progress>().TaskInfos();
    // A task that has ended stays under way while its record is there, so its reward can still be
    // taken.
    return Runs(player, task) || FindRecord(known, static_cast<uint32_t>(task.Row.id)) != known.end();
}

// Two kinds of records meet here: Reached goes by deed, Progress by task. A task seen for the
// first time starts from what was reached: if level 12 is noted and the task asks for 10, it is
// done at once. Calling this makes both records if they are missing.
std::shared_ptr<Msg::TaskInfo> ProgressOf(Player& player, const Task& task) {
    const auto reached = RecordOf(player.State<Reached>().Tasks(), static_cast<uint32_t>(task.Asks()));
    return RecordOf(player.State<Progress>().TaskInfos(), static_cast<uint32_t>(task.Row.id), reached->Count());
}

// Those who have played before there were tasks have come somewhere.
void FirstReached(Player& player, Reached& reached) {
    const std::pair<Deed, uint32_t> levels[] = {
        {Deed::StoryLevel, player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId()},
        {Deed::ResourceLevel, player.State<Msg::S2CGetResourceBarrierInfo>().MaxConfigId()}};
    for (const auto& [deed, level] : levels) RecordOf(reached.Tasks(), static_cast<uint32_t>(deed), level);
}

// A static within a function exists from its first use. Watches register from static objects in
// other source files, whose order of construction isn't fixed, so a plain global might not be
// there yet.
std::vector<DeedWatch::Watch>& Watches() {
    static std::vector<DeedWatch::Watch> all;
    return all;
}

// `change` gets the progress of each task that the deed counts for.
template <class F>
void Do(Player& player, Deed deed, uint32_t about, F&& change) {
    Msg::S2CTaskInfoUpdate told;
    EachTask([&](const Task& task) {
        if (task.Asks() != deed || !Runs(player, task)) return;
        // A task with About 0 counts the deed with whichever soldier; one with About 7 counts it
        // only if `about` is 7.
        if (task.About && about != static_cast<uint32_t>(task.About)) return;
        const auto progress = ProgressOf(player, task);
        change(*progress);
        // The record itself is shared, not copied, and all changed ones go out in a single message
        // after the loop.
        told.Tasks().push_back(progress);
    });
    if (!told.Tasks().empty()) player.Push(told);
}

// Watches hear of a deed even if no task here counted it.
void TellWatches(Player& player, Deed deed, uint32_t times = 1, uint32_t about = 0) {
    for (const auto watch : Watches()) watch(player, deed, times, about);
}

// What talents add to the last step of a day or a week.
Amounts BonusAt(Player& player, const TaskAwardConfig& step) {
    // These are the keys by which TalentNumber finds an entry, and 2 is the place of the bonus in
    // it: numbers 15, 1, 20 would add 20 to the last daily step.
    constexpr float Daily = 15, Weekly = 8;
    const int32_t more = TalentNumber(player, step.type == ETaskType::eDailyTask ? Daily : Weekly, 2);
    // The last step is recognised by its address, so `step` has to be the table's own row and not
    // a copy.
    if (more <= 0 || &step != TaskAwardConfig::Find(step.type).back()) return {};
    // The bonus is more of the first item in the step's own award.
    return {{SerializationConfigBase::FirstKey(step.award), more}};
}

// Tasks come before steps, because their rewards may hold the very points that open further steps.
// Steps up to `last` have been taken by the player himself and are passed over.
void CollectPeriod(Player& player, TaskList list, ETaskType type, uint32_t last, Amounts& earned) {
    CollectTasks(player, list, earned);
    for (const uint32_t id :
         CollectSteps(player, TaskAwardConfig::Find(type), earned, [last](uint32_t step) { return step <= last; }))
        AddGoods(earned, BonusAt(player, RowOf<TaskAwardConfig>(id)));
}

// Whatever was done but not taken is sent by mail before the records go. Collecting has to come
// first, since it reads the progress, the last taken steps and the points that are cleared below.
void RenewTasks(Player& player, uint64_t last) {
    const bool week = IsOver(Period::Week, last);
    auto& tasks = player.State<Progress>();
    Amounts earned;
    CollectPeriod(player, TaskList::Day, ETaskType::eDailyTask, tasks.TakeDailyId(), earned);
    if (week) CollectPeriod(player, TaskList::Week, ETaskType::eWeekTask, tasks.TakeWeeklyId(), earned);
    SendEarned(player, earned);
    // Weekly records stay until the week is over, and those of other lists stay as long as their
    // task has a row.
    std::erase_if(tasks.TaskInfos(), [&](const auto& progress) {
        const auto task = FindTask(progress->Id());
        return !task || task->List == TaskList::Day || (week && task->List == TaskList::Week);
    });
    tasks.SetTakeDailyId(0);
    // Points left over would open steps of the new day at once.
    ForgetPoints(player, ETaskType::eDailyTask);
    if (week) {
        tasks.SetTakeWeeklyId(0);
        ForgetPoints(player, ETaskType::eWeekTask);
    }
    player.State<Msg::S2CGetEverydayCouponsInfo>().SetPotentialRefreshNum(0);
    // Counted last, so that it goes into fresh records. Any earlier, and the daily ones would be
    // erased with it.
    Count(player, Deed::DaySignedIn);
}

// --- Rewards

uint32_t TakeActivity(Player& player, uint32_t id, Goods& told) {
    // Takes the step asked for and all before it that are still open. Only the highest id taken is
    // kept, one for days and one for weeks.
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(id);
    const bool isDaily = step.type == ETaskType::eDailyTask;
    if (!isDaily && step.type != ETaskType::eWeekTask) throw Refusal{InvalidRequest};
    auto& tasks = player.State<Progress>();
    const uint32_t last = isDaily ? tasks.TakeDailyId() : tasks.TakeWeeklyId();
    const uint32_t taken = TakeStepsUpTo(player, id, step.type, step.season, last, told);
    isDaily ? tasks.SetTakeDailyId(taken) : tasks.SetTakeWeeklyId(taken);
    // Only the step asked for can bring the bonus, as BonusAt gives nothing for steps before the
    // last.
    Give(player, BonusAt(player, step), told);
    return taken;
}

// Some are done before anything is counted for them: whoever has come far enough before.
Progress& AllProgress(Player& player) {
    EachTask([&](const Task& task) {
        if (Runs(player, task)) ProgressOf(player, task);
    });
    return player.State<Progress>();
}

void GetTaskInfo(Player& player, const Msg::C2SGetTaskInfo&, Progress& reply) {
    reply.MergeFrom(AllProgress(player));
}

void TakeTaskActivationReward(Player& player, const Msg::C2STakeTaskActivationReward& request,
                              Msg::S2CTakeTaskActivationReward& reply) {
    reply.SetId(TakeActivity(player, request.Id(), reply.Items()));
}

void TakeTaskCountReward(Player& player, const Msg::C2STakeTaskCountReward& request,
                         Msg::S2CTakeTaskCountReward& reply) {
    // Tasks go before steps, so that points from their rewards count for the steps in the same
    // request. Tasks of lists not named here are refused, and so is an id that comes twice, as the
    // first time marks it as taken.
    for (const uint32_t id : request.Id())
        TakeTask(player, id,
                 {TaskList::Day, TaskList::Week, TaskList::Achievements, TaskList::NewSoldier, TaskList::Sprint},
                 reply.Items());
    reply.Id() = request.Id();
    for (const uint32_t id : request.ActiveId()) reply.ActiveId().push_back(TakeActivity(player, id, reply.Items()));
}

const Beginning s_reached(FirstReached);
const NewDay s_tasksDay(RenewTasks);
const Answer s_tasksAnswers[] = {Answer(GetTaskInfo, Look), Answer(TakeTaskActivationReward),
                                 Answer(TakeTaskCountReward)};

}  // namespace

DeedWatch::DeedWatch(Watch watch) {
    Watches().push_back(watch);
}

// For deeds that add up; `about` is the soldier concerned, or 0. Unlike Reach it leaves Reached
// alone, so a task that starts later doesn't get what was counted before.
void Count(Player& player, Deed deed, uint32_t times, uint32_t about) {
    Do(player, deed, about, [times](Msg::TaskInfo& progress) { progress.SetCount(progress.Count() + times); });
    TellWatches(player, deed, times, about);
}

// For deeds measured by how far one has come: a lower level never takes anything back. After 10, a
// call with 8 changes no count and one with 12 sets 12.
void Reach(Player& player, Deed deed, uint32_t level) {
    const auto reached = RecordOf(player.State<Reached>().Tasks(), static_cast<uint32_t>(deed));
    // Has to be asked before the record is raised. Watches hear only of a new height, not of a
    // level played again.
    const bool isNew = reached->Count() < level;
    reached->SetCount(std::max(reached->Count(), level));
    // Reached is raised already, so a task record made in here starts at the new level, and the
    // maximum leaves it there.
    Do(player, deed, 0, [level](Msg::TaskInfo& progress) { progress.SetCount(std::max(progress.Count(), level)); });
    if (isNew) TellWatches(player, deed);
}

void CountVictory(Player& player, const std::vector<uint32_t>& soldiers) {
    constexpr uint32_t beaten = 300;  // about; the client doesn't say
    SoldiersHaveWon(player, soldiers);
    Count(player, Deed::Victory);
    Count(player, Deed::MonsterBeaten, beaten);
    // The set makes a soldier who is listed twice count once for the same victory.
    for (const uint32_t soldier : std::set(soldiers.begin(), soldiers.end()))
        Count(player, Deed::VictoryWith, 1, soldier);
}

void PushTasks(Player& player) {
    player.Push(AllProgress(player));
    PushGoals(player);
    PushActivities(player);
}

// Running tasks get their record here if they have none; ended ones appear only if they have one.
TaskInfos TasksOf(Player& player, TaskList list) {
    TaskInfos found;
    EachTask([&](const Task& task) {
        if (task.List == list && IsUnderWay(player, task)) found.push_back(ProgressOf(player, task));
    });
    return found;
}

// `lists` names what the caller is responsible for, so a task from another list is refused even if
// it is done.
void TakeTask(Player& player, uint32_t id, std::initializer_list<TaskList> lists, Goods& told) {
    const auto task = FindTask(id);
    if (!task || std::ranges::count(lists, task->List) == 0 || !IsUnderWay(player, *task))
        throw Refusal{InvalidRequest};
    const auto progress = ProgressOf(player, *task);
    if (progress->IsTake()) throw Refusal{TakenAlready};
    if (progress->Count() < static_cast<uint32_t>(task->Row.GetTargetCount())) throw Refusal{NotEnough};
    // Progress is the shared record, so this marks it as taken for good, and the update below
    // shows the client the same.
    progress->SetIsTake(true);
    Give(player, task->Reward, told);
    Msg::S2CTaskInfoUpdate update;
    update.Tasks().push_back(progress);
    player.Push(update);
}

// The points are only looked at, not used up: whoever has 40 can take both a step at 20 and one at
// 40.
void TakeStep(Player& player, const TaskAwardConfig& step, Goods& told, bool isLate) {
    if (player.ItemCount(static_cast<uint32_t>(step.GetNeedItemID())) < static_cast<uint32_t>(step.GetTargetCount()))
        throw Refusal{NotEnough};
    Give(player, GoodsOf(step, isLate), told);
}

// The late award replaces the usual one only if the row has any; `awardfinish` is added either
// way.
Amounts GoodsOf(const TaskAwardConfig& step, bool isLate) {
    Amounts goods = isLate && !step.expired.empty() ? step.expired : step.award;
    AddGoods(goods, step.awardfinish);
    return goods;
}

// Marks finished tasks as taken but gives nothing to the player: the goods pile up in `earned` for
// the caller to send. Without `isOpen`, all tasks of the list are considered.
void CollectTasks(Player& player, TaskList list, Amounts& earned, const std::function<bool(const TaskRow&)>& isOpen) {
    for (const auto& progress : player.State<Progress>().TaskInfos()) {
        const auto task = FindTask(progress->Id());
        if (!task || task->List != list || progress->IsTake() || (isOpen && !isOpen(task->Row))) continue;
        if (static_cast<int32_t>(progress->Count()) < task->Row.GetTargetCount()) continue;
        progress->SetIsTake(true);
        AddGoods(earned, task->Reward);
    }
}

// Returns the ids of the steps collected just now, without those that `isTaken` knew. As in
// CollectTasks, the goods go to `earned`.
std::vector<uint32_t> CollectSteps(Player& player, const std::vector<const TaskAwardConfig*>& steps, Amounts& earned,
                                   const std::function<bool(uint32_t)>& isTaken, bool isLate) {
    std::vector<uint32_t> taken;
    for (const auto* step : steps) {
        const int32_t points = step->GetNeedItemID();
        // Points among the goods go to the player first, since steps are judged by what he has: 30
        // held and 15 earned open a step at 40. This is repeated for each step, because the award
        // of one may bring points for the next.
        if (const int32_t* more = earned.Find(points)) player.ChangeItem(static_cast<uint32_t>(points), *more);
        // Otherwise the points would be handed over again at the next step, and sent by mail
        // besides.
        earned.Remove(points);
        const auto id = static_cast<uint32_t>(step->id);
        if (isTaken(id)
            || static_cast<int32_t>(player.ItemCount(static_cast<uint32_t>(points))) < step->GetTargetCount())
            continue;
        AddGoods(earned, GoodsOf(*step, isLate));
        taken.push_back(id);
    }
    return taken;
}

// Swaps the records of one list: the present ones are added to `old`, and those in `next` take
// their place and leave it empty. Records without a row stay where they are.
void ExchangeTasks(Player& player, TaskList list, TaskInfos& old, TaskInfos& next) {
    auto& known = player.State<Progress>().TaskInfos();
    std::erase_if(known, [&](const auto& progress) {
        const auto task = FindTask(progress->Id());
        if (!task || task->List != list) return false;
        old.push_back(progress);
        return true;
    });
    // Only after the old ones are out, or the new ones of the same list would be swept into `old`
    // too.
    std::ranges::move(next, std::back_inserter(known));
    next.clear();
}

void SendEarned(Player& player, const Amounts& earned) {
    if (!earned.empty()) SendMail(player, LetterId::Earned, earned);
}

// Takes the open steps up to `id` and returns it as the new last one. With `last` 2 and `id` 5
// these are 3, 4 and 5. The id isn't looked up here, so it must belong to the given type and
// season.
uint32_t TakeStepsUpTo(Player& player, uint32_t id, ETaskType type, int32_t season, uint32_t last, Goods& told) {
    if (id <= last) throw Refusal{TakenAlready};
    for (const auto* step : TaskAwardConfig::FindMonth(type, season)) {
        const auto one = static_cast<uint32_t>(step->id);
        if (one > last && one <= id) TakeStep(player, *step, told);
    }
    return id;
}

// The day of creation is day 1: created on day 100, it is day 4 on day 103. The minimum keeps the
// unsigned difference from wrapping if `time` lies before the creation, which gives 1.
uint32_t DayOfPlayer(Player& player, uint64_t time) {
    const uint64_t today = DayOf(time);
    return static_cast<uint32_t>(today - std::min(DayOf(player.Role().CreateTime()), today)) + 1;
}

// Entries don't add up: the last active talent with a fitting entry decides. Without one it is 0.
int32_t TalentNumber(Player& player, float key, size_t index) {
    int32_t number = 0;
    for (const uint32_t id : player.State<Msg::S2CLoginInfo>().ActTalentIds()) {
        const auto* talent = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(id), false);
        if (!talent) continue;
        for (const std::string& text : talent->talent) {
            const std::vector<float> entry = DataConfig::ParseFloat(text);
            // The check of the size comes first, as it also keeps `entry[0]` from being read in an
            // empty entry.
            if (index < entry.size() && entry[0] == key) number = static_cast<int32_t>(entry[index]);
        }
    }
    return number;
}

void ForgetPoints(Player& player, ETaskType type, int32_t season) {
    for (const auto* step : TaskAwardConfig::FindMonth(type, season)) {
        const auto points = static_cast<uint32_t>(step->GetNeedItemID());
        // Several steps may ask for the same points; after the first they are gone and the rest do
        // nothing. The count is widened before the minus, as an unsigned one would wrap to a huge
        // positive number.
        if (const uint32_t count = player.ItemCount(points)) player.ChangeItem(points, -int64_t(count));
    }
}

}  // namespace Server
