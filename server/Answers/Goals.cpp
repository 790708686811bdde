// The goals of a player's first fourteen days, with their shop, and those of each month.
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/C2SFourteenShopBuy.h"
#include "game/Tables/Messages/C2SGetFourteenInfo.h"
#include "game/Tables/Messages/C2SGetMonthTaskInfo.h"
#include "game/Tables/Messages/C2STakeFourteenBarReward.h"
#include "game/Tables/Messages/C2STakeFourteenTask.h"
#include "game/Tables/Messages/C2STakeMonthTaskBarReward.h"
#include "game/Tables/Messages/C2STakeMonthTaskReward.h"
#include "game/Tables/Messages/KeptEvents.h"
#include "game/Tables/Messages/S2CFourteenShopBuy.h"
#include "game/Tables/Messages/S2CGetFourteenInfo.h"
#include "game/Tables/Messages/S2CGetMonthTaskInfo.h"
#include "game/Tables/Messages/S2CTakeFourteenBarReward.h"
#include "game/Tables/Messages/S2CTakeFourteenTask.h"
#include "game/Tables/Messages/S2CTakeMonthTaskBarReward.h"
#include "game/Tables/Messages/S2CTakeMonthTaskReward.h"
#include "game/Tables/Messages/TaskInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Event.h"
#include "server/Gear.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using FourteenDays = Msg::S2CGetFourteenInfo;
using MonthGoals = Msg::S2CGetMonthTaskInfo;

// The day as of now. The overload with a time serves to judge an earlier moment, as CollectDays
// does.
uint32_t DayOfPlayer(Player& player) {
    return DayOfPlayer(player, TimeStamp());
}

// A step that is taken once, and kept in a list.
void TakeOnce(Player& player, uint32_t id, ETaskType type, std::vector<uint32_t>& taken, Goods& told,
              bool isLate = false) {
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(id);
    // The fourteen days and the months share one table of steps. Without this check a step of one
    // could be taken through the request of the other, and be noted in the wrong list.
    if (step.type != type) throw Refusal{InvalidRequest};
    if (std::ranges::count(taken, id)) throw Refusal{TakenAlready};
    // Noted afterwards: if TakeStep throws, the step isn't marked as taken.
    TakeStep(player, step, told, isLate);
    taken.push_back(id);
}

// Takes the bar's open steps in one go when an event is collected. CollectSteps asks isTaken which
// ones to pass over, and the ids that it returns are added to the same list, so a second run finds
// them taken. Earnings gather in the caller's sum and aren't given here.
void CollectBar(Player& player, const std::vector<const TaskAwardConfig*>& steps, std::vector<uint32_t>& taken,
                Amounts& earned, bool isLate = false) {
    const auto isTaken = [&taken](uint32_t id) { return std::ranges::count(taken, id) > 0; };
    std::ranges::move(CollectSteps(player, steps, earned, isTaken, isLate), std::back_inserter(taken));
}

// --- The first fourteen days

void Tell(Player& player, FourteenDays& told) {
    // The kept record is merged first. Tasks and day are then worked out afresh and replace what
    // came with it.
    told.MergeFrom(player.State<FourteenDays>());
    told.TaskTakeInfos() = TasksOf(player, TaskList::FourteenDays);
    told.SetDay(DayOfPlayer(player));
}

void GetFourteenInfo(Player& player, const Msg::C2SGetFourteenInfo&, FourteenDays& reply) {
    Tell(player, reply);
}

// Later days can be looked at, but not done.
void TakeFourteenTask(Player& player, const Msg::C2STakeFourteenTask& request, Msg::S2CTakeFourteenTask& reply) {
    // On day 3 a task of day 4 is refused, while those of days 1 to 3 pass.
    if (RowOf<FourteenTaskConfig>(request.ConfigId()).day > static_cast<int32_t>(DayOfPlayer(player)))
        throw Refusal{InvalidRequest};
    TakeTask(player, request.ConfigId(), {TaskList::FourteenDays}, reply.Items());
    reply.SetConfigId(request.ConfigId());
}

// Common to buying with a price and with an advert, so the price is left to the caller. The ware
// must be of today or an earlier day, and is sold once.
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
    // Wares for an advert can't be had through this request. BuySpecialForAdvert gives them.
    if (ware.ifAd) throw Refusal{InvalidRequest};
    // If Pay throws, the ware is neither noted as bought nor given.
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

// The first one, and all days after it the second.
uint64_t FourteenDaysOrLater(Player& player, uint64_t time) {
    // The last of the first days still counts as 1.
    return DayOfPlayer(player, time) <= Limits::FirstDays ? 1 : 2;
}

void CollectDays(Player& player, const Msg::KeptEvent& days, Amounts& earned) {
    // What counts is the day on which the event was last seen, not today. Seen on day 5 and
    // collected on day 16, it yields tasks of days 1 to 5 and none of the later ones.
    const auto last = static_cast<int32_t>(DayOfPlayer(player, days.Seen()));
    // The cast holds because this list is made of FourteenTaskConfig rows. Rows of another type in
    // it would be read wrongly.
    CollectTasks(player, TaskList::FourteenDays, earned,
                 [last](const TaskRow& task) { return static_cast<const FourteenTaskConfig&>(task).day <= last; });
    CollectBar(player, TaskAwardConfig::Find(ETaskType::eFourteenDay), player.State<FourteenDays>().BarRewardIds(),
               earned);
}

const Event s_fourteenDays({
    .Name = "FourteenDays",
    .Tasks = TaskList::FourteenDays,
    .Points = [] { return PointsOf(TaskAwardConfig::Find(ETaskType::eFourteenDay)); },
    .Number = FourteenDaysOrLater,
    .Collect = CollectDays,
    .Exchange =
        [](Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
            // The player's record holds the steps of one run at a time. With {1, 2} taken and
            // nothing in the next, the old event gets {1, 2} and the record becomes empty.
            old.Taken() = std::exchange(player.State<FourteenDays>().BarRewardIds(), std::move(next.Taken()));
        },
});

// Whoever has played before their end was noticed has them still.
void FirstEvents(Player&, Msg::KeptEvents& events) {
    const auto& days = events.Running().emplace_back(std::make_shared<Msg::KeptEvent>());
    // Name and number must match s_fourteenDays and the first result of FourteenDaysOrLater, or
    // this entry wouldn't stand for that event.
    days->SetName("FourteenDays");
    days->SetNumber(1);
    days->SetSeen(TimeStamp());
}

// --- The month. Tables have twelve.

int32_t ThisMonth() {
    return static_cast<int32_t>(MonthAt(TimeStamp()).OfTheYear);
}

// A month's goals stay for one more, on a page that leads back. January has none.
template <bool IsOdd>
struct Months {
    // Months go by odd and even, so that two neighbours fall to different events and can run side
    // by side.
    static bool Has(int32_t month) { return (month % 2 != 0) == IsOdd; }
    // Steps of all six months of this half, not of the current one alone. The list is a copy of
    // pointers, so erasing from it leaves the table as it is.
    static std::vector<const TaskAwardConfig*> Steps() {
        auto steps = TaskAwardConfig::Find(ETaskType::eMontyTask);
        std::erase_if(steps, [](const auto* step) { return !Has(step->season); });
        return steps;
    }
    // Gives the number of the month whose goals this half shows. In April the even half shows
    // April, and the odd half still shows March. In January the even half goes forward to February
    // instead, since December doesn't stay.
    static uint64_t Number(Player&, uint64_t time) {
        const Month month = MonthAt(time);
        if (Has(static_cast<int32_t>(month.OfTheYear))) return month.Number;
        return month.OfTheYear == 1 ? month.Number + 1 : month.Number - 1;
    }
    static void Collect(Player& player, const Msg::KeptEvent& event, Amounts& earned) {
        // Turns the number back into a month of the year: 24 gives 1 and 25 gives 2. It relies on
        // Januaries having numbers that divide by twelve.
        const auto month = static_cast<int32_t>(event.Number() % 12) + 1;
        CollectTasks(player, List, earned);
        // The bar takes the steps of the event's own month, and takes them as late.
        CollectBar(player, TaskAwardConfig::FindMonth(ETaskType::eMontyTask, month),
                   player.State<MonthGoals>().BarRewardIds(), earned, true);
    }
    static void Exchange(Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
        auto& taken = player.State<MonthGoals>().BarRewardIds();
        // Both halves share one list of taken steps. Partition moves the other half's ids to the
        // front and returns the rest, so `others` holds the ids of this half. For the odd half,
        // steps of months {3, 4, 3} become 4 in front and the two of 3 in `others`. The order
        // within the list may change.
        const auto others =
            std::ranges::partition(taken, [](uint32_t id) { return !Has(RowOf<TaskAwardConfig>(id).season); });
        // Copied before the erase below, which ends these iterators.
        old.Taken().assign(others.begin(), others.end());
        taken.erase(others.begin(), others.end());
        // The next event's ids join those of the other half, and its own list is left empty.
        std::ranges::move(std::exchange(next.Taken(), {}), std::back_inserter(taken));
    }
    static constexpr TaskList List = IsOdd ? TaskList::OddMonth : TaskList::EvenMonth;
    static constexpr Event::Rules Rules{
        .Name = IsOdd ? "OddMonth" : "EvenMonth",
        .Tasks = List,
        .Points = [] { return PointsOf(Steps()); },
        .Number = Number,
        .Collect = Collect,
        .Exchange = Exchange,
    };
};
const Event s_months[] = {Event(Months<true>::Rules), Event(Months<false>::Rules)};

void Tell(Player& player, MonthGoals& told) {
    told.MergeFrom(player.State<MonthGoals>());
    // The client gets one list for both halves, the odd months' tasks before the even ones'.
    told.TaskTakeInfos() = TasksOf(player, TaskList::OddMonth);
    std::ranges::move(TasksOf(player, TaskList::EvenMonth), std::back_inserter(told.TaskTakeInfos()));
    told.SetCurMonth(static_cast<uint32_t>(ThisMonth()));
    // The end of the current calendar month, though its goals can be taken for longer.
    told.SetEndTime(MonthAt(TimeStamp()).End);
}

void GetMonthTaskInfo(Player& player, const Msg::C2SGetMonthTaskInfo&, MonthGoals& reply) {
    Tell(player, reply);
}

void TakeMonthTaskReward(Player& player, const Msg::C2STakeMonthTaskReward& request,
                         Msg::S2CTakeMonthTaskReward& reply) {
    // A task may belong to this month or the one before, so both lists are allowed.
    for (const uint32_t id : request.ConfigId())
        TakeTask(player, id, {TaskList::OddMonth, TaskList::EvenMonth}, reply.Items());
    reply.ConfigId() = request.ConfigId();
}

void TakeMonthTaskBarReward(Player& player, const Msg::C2STakeMonthTaskBarReward& request,
                            Msg::S2CTakeMonthTaskBarReward& reply) {
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(request.ConfigId());
    // This month and the one before pass: in March seasons 3 and 2 do, while 4 > 3 and 1 + 1 < 3
    // are refused. In January season 12 is greater than 1, so December is refused as well.
    if (step.season > ThisMonth() || step.season + 1 < ThisMonth()) throw Refusal{InvalidRequest};
    // A step of the month before is taken as late.
    TakeOnce(player, request.ConfigId(), ETaskType::eMontyTask, player.State<MonthGoals>().BarRewardIds(),
             reply.Items(), step.season != ThisMonth());
    reply.SetConfigId(request.ConfigId());
}

const Beginning s_events(FirstEvents);
const Answer s_goalsAnswers[] = {Answer(GetFourteenInfo, Look),  Answer(TakeFourteenTask),
                                 Answer(FourteenShopBuy),        Answer(TakeFourteenBarReward),
                                 Answer(GetMonthTaskInfo, Look), Answer(TakeMonthTaskReward),
                                 Answer(TakeMonthTaskBarReward)};

}  // namespace

// The way for wares that are seen for an advert: the same checks of day and of being sold once,
// but no price.
void BuySpecialForAdvert(Player& player, uint32_t ware, Goods& told) {
    Buy(player, RowOf<SpecialShopConfig>(ware), told);
}

// Both messages are filled by the same Tell functions as the answers, so a push and a request show
// the same.
void PushGoals(Player& player) {
    FourteenDays days;
    Tell(player, days);
    player.Push(days);
    MonthGoals month;
    Tell(player, month);
    player.Push(month);
}

}  // namespace Server
