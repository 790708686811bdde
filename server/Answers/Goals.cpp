// The goals of a player's first fourteen days, with their shop, and those of each month.
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Messages/C2SFourteenShopBuy.h"
#include "game/Tables/Messages/C2SGetFourteenInfo.h"
#include "game/Tables/Messages/C2SGetMonthTaskInfo.h"
#include "game/Tables/Messages/C2STakeFourteenBarReward.h"
#include "game/Tables/Messages/C2STakeFourteenTask.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/C2STakeMonthTaskReward.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CFourteenShopBuy.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CTakeFourteenBarReward.h"
#include "game/Tables/Messages/S2CTakeFourteenTask.h"
#include "game/Tables/Messages/S2CTakeMonthTaskBarReward.h"
#include "game/Tables/Messages/S2CTakeMonthTaskReward.h"
#include "game/Tables/Messages/TaskInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Periods.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using FourteenDays = Msg::S2CGetFourteenInfo;
using MonthGoals = Msg::S2CGetMonthTaskInfo;

uint32_t DayOfPlayer(Player& player) {
    return static_cast<uint32_t>(Today() - std::min(DayOf(player.Role().CreateTime()), Today())) + 1;
}

// A step that is taken once, and kept in a list.
void TakeOnce(Player& player, uint32_t id, ETaskType type, std::vector<uint32_t>& taken, Goods& told,
              bool isLate = false) {
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(id);
    if (step.type != type) throw Refusal{InvalidRequest};
    if (std::ranges::count(taken, id)) throw Refusal{TakenAlready};
    TakeStep(player, step, told, isLate);
    taken.push_back(id);
}

// --- The first fourteen days

void Tell(Player& player, FourteenDays& told) {
    told.MergeFrom(player.State<FourteenDays>());
    told.TaskTakeInfos() = TasksOf(player, TaskList::FourteenDays);
    told.SetDay(DayOfPlayer(player));
}

void GetFourteenInfo(Player& player, const Msg::C2SGetFourteenInfo&, FourteenDays& reply) {
    Tell(player, reply);
}

// Later days can be looked at, but not done.
void TakeFourteenTask(Player& player, const Msg::C2STakeFourteenTask& request, Msg::S2CTakeFourteenTask& reply) {
    if (RowOf<FourteenTaskConfig>(request.ConfigId()).day > static_cast<int32_t>(DayOfPlayer(player)))
        throw Refusal{InvalidRequest};
    TakeTask(player, request.ConfigId(), {TaskList::FourteenDays}, reply.Items());
    reply.SetConfigId(request.ConfigId());
}

void Buy(Player& player, const SpecialShopConfig& ware, Goods& told) {
    if (ware.day > static_cast<int32_t>(DayOfPlayer(player))) throw Refusal{InvalidRequest};
    auto& bought = player.State<FourteenDays>().ShopBuyIds();
    const auto id = static_cast<uint32_t>(ware.id);
    if (std::ranges::count(bought, id)) throw Refusal{TakenAlready};
    bought.push_back(id);
    Give(player, ware.num, told);
}

void FourteenShopBuy(Player& player, const Msg::C2SFourteenShopBuy& request, Msg::S2CFourteenShopBuy& reply) {
    const SpecialShopConfig& ware = RowOf<SpecialShopConfig>(request.ConfigId());
    if (ware.ifAd) throw Refusal{InvalidRequest};
    Pay(player, ware.price);
    Buy(player, ware, reply.Items());
    reply.SetConfigId(request.ConfigId());
}

void TakeFourteenBarReward(Player& player, const Msg::C2STakeFourteenBarReward& request,
                           Msg::S2CTakeFourteenBarReward& reply) {
    TakeOnce(player, request.ConfigId(), ETaskType::eFourteenDay, player.State<FourteenDays>().BarRewardIds(),
             reply.Items());
    reply.SetConfigId(request.ConfigId());
}

// --- The month. Tables have twelve.

int32_t ThisMonth() {
    return static_cast<int32_t>(MonthAt(TimeStamp()).OfTheYear);
}

// A month's goals stay for one more, on a page that leads back. January has none.
void BeginMonth(Player& player, uint64_t last) {
    if (!IsOver(Period::Month, last)) return;
    const Month now = MonthAt(TimeStamp()), before = MonthAt(last);
    const auto month = static_cast<int32_t>(before.OfTheYear);
    const int32_t kept = now.Number == before.Number + 1 && now.OfTheYear > 1 ? month : 0;
    auto& taken = player.State<MonthGoals>().BarRewardIds();
    for (const int32_t old : {month - 1, month}) {
        if (old < 1 || old == kept) continue;
        auto steps = TaskAwardConfig::FindMonth(ETaskType::eMontyTask, old);
        std::erase_if(steps, [&](const auto* step) { return std::erase(taken, static_cast<uint32_t>(step->id)) > 0; });
        EndTasks(player, TaskList::Month, steps, old);
        ForgetPoints(player, ETaskType::eMontyTask, old);
    }
}

void Tell(Player& player, MonthGoals& told) {
    told.MergeFrom(player.State<MonthGoals>());
    told.TaskTakeInfos() = TasksOf(player, TaskList::Month);
    told.SetCurMonth(static_cast<uint32_t>(ThisMonth()));
    told.SetEndTime(MonthAt(TimeStamp()).End);
}

void GetMonthTaskInfo(Player& player, const Msg::C2SGetMonthTaskInfo&, MonthGoals& reply) {
    Tell(player, reply);
}

void TakeMonthTaskReward(Player& player, const Msg::C2STakeMonthTaskReward& request,
                         Msg::S2CTakeMonthTaskReward& reply) {
    for (const uint32_t id : request.ConfigId()) TakeTask(player, id, {TaskList::Month}, reply.Items());
    reply.ConfigId() = request.ConfigId();
}

void TakeMonthTaskBarReward(Player& player, const Msg::C2STakeMonthTaskBarReward& request,
                            Msg::S2CTakeMonthTaskBarReward& reply) {
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(request.ConfigId());
    if (step.season > ThisMonth() || step.season + 1 < ThisMonth()) throw Refusal{InvalidRequest};
    TakeOnce(player, request.ConfigId(), ETaskType::eMontyTask, player.State<MonthGoals>().BarRewardIds(),
             reply.Items(), step.season != ThisMonth());
    reply.SetConfigId(request.ConfigId());
}

const NewDay s_month(BeginMonth);
const Answer s_goalsAnswers[] = {Answer(GetFourteenInfo, Look),  Answer(TakeFourteenTask),
                                 Answer(FourteenShopBuy),        Answer(TakeFourteenBarReward),
                                 Answer(GetMonthTaskInfo, Look), Answer(TakeMonthTaskReward),
                                 Answer(TakeMonthTaskBarReward)};

}  // namespace

void BuySpecialForAdvert(Player& player, uint32_t ware, Goods& told) {
    Buy(player, RowOf<SpecialShopConfig>(ware), told);
}

void PushGoals(Player& player) {
    FourteenDays days;
    Tell(player, days);
    player.Push(days);
    MonthGoals month;
    Tell(player, month);
    player.Push(month);
}

}  // namespace Server
