// The event around a new soldier, and the sprint of those who summon or forge. Both begin again every fortnight, with
// another soldier and the other kind.
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SApplyRoleActInfo.h"
#include "game/Tables/Messages/C2SApplySprintInfo.h"
#include "game/Tables/Messages/C2STakeRoleActPointAward.h"
#include "game/Tables/Messages/C2STakeRoleActSignAward.h"
#include "game/Tables/Messages/C2STakeSprintPointAward.h"
#include "game/Tables/Messages/S2CApplyRoleActInfo.h"
#include "game/Tables/Messages/S2CApplySprintInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTakeRoleActPointAward.h"
#include "game/Tables/Messages/S2CTakeRoleActSignAward.h"
#include "game/Tables/Messages/S2CTakeSprintPointAward.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/Periods.h"
#include "server/Ranks.h"
#include "server/Society.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using SoldierEvent = Msg::S2CApplyRoleActInfo;
using Sprint = Msg::S2CApplySprintInfo;
using Kind = ActivityLimitTimeConfig::EActivityType;

Round Now() {
    return RoundAt(TimeStamp(), EventDays);
}

// --- The new soldier. The record lies in the message of the log-in, too.

void FirstEvent(Player&, SoldierEvent& event) {
    event.SetTakeMaxSignDay(0);
    event.SetTakeMaxTaskAwardConfigId(0);
    event.SetCurSoldierActId(static_cast<uint32_t>(SoldierOfEvent()));
    event.SetStartTime(Now().Start);
    event.SetEndTime(Now().End);
    event.SetIsPop(false);
}

SoldierEvent& EventOf(Player& player) {
    return *player.State<Msg::S2CLoginInfo>().RoleActInfo();
}

void ApplyRoleActInfo(Player& player, const Msg::C2SApplyRoleActInfo&, SoldierEvent& reply) {
    reply.MergeFrom(EventOf(player));
}

// Days that were missed are taken along.
void TakeSignAward(Player& player, const Msg::C2STakeRoleActSignAward& request, Msg::S2CTakeRoleActSignAward& reply) {
    SoldierEvent& event = EventOf(player);
    const uint64_t today = Today() - DayOf(event.StartTime()) + 1;
    if (request.Day() <= event.TakeMaxSignDay()) throw Refusal{TakenAlready};
    if (request.Day() > today) throw Refusal{InvalidRequest};
    bool isKnown = false;
    for (const auto& day : DataConfig::Get<SignRewardDataConfig>().values) {
        const auto number = static_cast<uint32_t>(day->days);
        if (static_cast<int32_t>(day->type) != SoldierOfEvent()) continue;
        isKnown = isKnown || number == request.Day();
        if (number > event.TakeMaxSignDay() && number <= request.Day()) Give(player, day->reward, reply.Items());
    }
    if (!isKnown) throw Refusal{InvalidRequest};
    event.SetTakeMaxSignDay(request.Day());
    reply.SetDay(request.Day());
}

void TakePointAward(Player& player, const Msg::C2STakeRoleActPointAward& request,
                    Msg::S2CTakeRoleActPointAward& reply) {
    SoldierEvent& event = EventOf(player);
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(request.TakeAwardConfigId());
    if (step.type != ETaskType::eNewSoldier || step.season != SoldierOfEvent()) throw Refusal{InvalidRequest};
    event.SetTakeMaxTaskAwardConfigId(TakeStepsUpTo(player, request.TakeAwardConfigId(), step.type, step.season,
                                                    event.TakeMaxTaskAwardConfigId(), reply.Items()));
    reply.SetTakeAwardConfigId(request.TakeAwardConfigId());
}

// --- The sprint

constexpr uint32_t LastRound = 4, Summons = 1, Refreshes = 2;

ETaskType Steps() {
    return KindOfSprint() == static_cast<int32_t>(Kind::eCardSummon) ? ETaskType::eCardSummon : ETaskType::eRefresh;
}

void FirstSprint(Sprint& sprint) {
    sprint.SetSprintType(Steps() == ETaskType::eCardSummon ? Summons : Refreshes);
    sprint.SetCurRound(1);
    sprint.SetCurTakeAwardConfigId(0);
    sprint.SetEndTime(Now().End);
}

void FirstSprint(Player&, Sprint& sprint) {
    FirstSprint(sprint);
}

// What his place has brought, everybody finds in his mail. The sprint that is kept for all tells which one they ran.
uint64_t EndSprint(Society& all) {
    constexpr uint32_t Letter = 10;
    Sprint& sprint = all.Common<Sprint>();
    if (const uint64_t end = Believed(sprint.EndTime(), EventDays * ADay); end > TimeStamp()) return end;
    const auto kind = static_cast<RankRewardActivityConfig::EActivityRankType>(sprint.SprintType());
    for (int32_t place = 1; Player * player : SprintRanking(all)) {
        const auto* reward = DataConfig::Get<RankRewardActivityDataConfig>().First(
            [=](const auto& row) { return row.type == kind && row.rankup <= place && place <= row.rankdown; });
        if (reward && !player->IsInvented()) SendMail(*player, Letter, reward->reward, {std::to_string(place)});
        ++place;
    }
    FirstSprint(sprint);
    return sprint.EndTime();
}

void ApplySprintInfo(Player& player, const Msg::C2SApplySprintInfo&, Sprint& reply) {
    reply.MergeFrom(player.State<Sprint>());
}

void TakeSprintPointAward(Player& player, const Msg::C2STakeSprintPointAward& request,
                          Msg::S2CTakeSprintPointAward& reply) {
    auto& sprint = player.State<Sprint>();
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(request.TaskAwardConfigId());
    if (step.type != Steps() || step.season != static_cast<int32_t>(sprint.CurRound())) throw Refusal{InvalidRequest};
    sprint.SetCurTakeAwardConfigId(TakeStepsUpTo(player, request.TaskAwardConfigId(), step.type, step.season,
                                                 sprint.CurTakeAwardConfigId(), reply.Items()));
    if (!step.awardfinish.empty()) sprint.SetCurRound(std::min(sprint.CurRound() + 1, LastRound));
    reply.TaskAwardConfigIds() = {request.TaskAwardConfigId()};
}

void RenewEvents(Player& player, uint64_t last) {
    if (!IsRoundOver(last, EventDays)) return;
    EndSprint(player.Others());  // while his points are there
    const auto end = [&player](TaskList list, std::vector<const TaskAwardConfig*> steps, uint32_t taken) {
        std::erase_if(steps, [taken](const auto* step) { return static_cast<uint32_t>(step->id) <= taken; });
        EndTasks(player, list, steps);
    };
    auto& event = EventOf(player);
    auto& sprint = player.State<Sprint>();
    end(TaskList::NewSoldier,
        TaskAwardConfig::FindMonth(ETaskType::eNewSoldier, static_cast<int32_t>(event.CurSoldierActId())),
        event.TakeMaxTaskAwardConfigId());
    end(TaskList::Sprint,
        TaskAwardConfig::Find(sprint.SprintType() == Summons ? ETaskType::eCardSummon : ETaskType::eRefresh),
        sprint.CurTakeAwardConfigId());
    FirstEvent(player, event);
    FirstSprint(sprint);
    for (const auto& row : DataConfig::Get<TaskAwardDataConfig>().values)
        if (row->type == ETaskType::eNewSoldier || row->type == ETaskType::eCardSummon
            || row->type == ETaskType::eRefresh)
            ForgetPoints(player, row->type, row->season);
}

const Beginning s_event(&Msg::S2CLoginInfo::RoleActInfo, &Msg::S2CLoginInfo::SetRoleActInfo, FirstEvent);
const Beginning s_sprint(FirstSprint);
const NewDay s_eventsDay(RenewEvents);
const Due s_end(EndSprint);
const Answer s_eventsAnswers[] = {Answer(ApplyRoleActInfo, Look), Answer(TakeSignAward), Answer(TakePointAward),
                                  Answer(ApplySprintInfo, Look), Answer(TakeSprintPointAward)};

}  // namespace

int32_t SoldierOfEvent() {
    using Soldier = VK_UI::ENewSoldierType;
    constexpr Soldier soldiers[] = {Soldier::eTianZao, Soldier::eYaSheWang, Soldier::eABaoLuo};
    return static_cast<int32_t>(soldiers[Now().Number % std::size(soldiers)]);
}

int32_t KindOfSprint() {
    return static_cast<int32_t>(Now().Number % 2 ? Kind::eRefresh : Kind::eCardSummon);
}

void CountSpent(Player& player, uint32_t item, uint32_t count) {
    constexpr int32_t SummonPoints = 322, RefreshPoints = 302;  // parameters: item, how many, -, points
    const bool summons = Steps() == ETaskType::eCardSummon;
    for (const std::string& text :
         ParamConfig::NewGetList(summons ? SummonPoints : RefreshPoints).value_or(std::vector<std::string>())) {
        const std::vector<int32_t> source = DataConfig::ParseInt(text);
        if (source.size() < 4 || source[0] != static_cast<int32_t>(item) || source[1] < 1) continue;
        const auto* step = TaskAwardConfig::Find(Steps()).front();
        const int64_t points = int64_t(count) / source[1] * source[3];
        if (points > 0) player.ChangeItem(static_cast<uint32_t>(step->GetNeedItemID()), points);
    }
}

}  // namespace Server
