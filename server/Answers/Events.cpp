// The event around a new soldier, and the sprint of those who summon or forge. Both begin again every fortnight, with
// another soldier and the other kind.
#include "game/Tables/Config/Economy/PassConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/Tasks/ActivityConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SApplyRoleActInfo.h"
#include "game/Tables/Messages/C2SApplySprintInfo.h"
#include "game/Tables/Messages/C2STakeRoleActPointAward.h"
#include "game/Tables/Messages/C2STakeRoleActSignAward.h"
#include "game/Tables/Messages/C2STakeSprintPointAward.h"
#include "game/Tables/Messages/KeptEvent.h"
#include "game/Tables/Messages/KeptUses.h"
#include "game/Tables/Messages/S2CApplyRoleActInfo.h"
#include "game/Tables/Messages/S2CApplySprintInfo.h"
#include "game/Tables/Messages/S2CGetUnlockInfo.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTakeRoleActPointAward.h"
#include "game/Tables/Messages/S2CTakeRoleActSignAward.h"
#include "game/Tables/Messages/S2CTakeSprintPointAward.h"
#include "game/Tables/Messages/SprintPlaces.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Errors.h"
#include "server/Event.h"
#include "server/Gear.h"
#include "server/Mail.h"
#include "server/Ranks.h"
#include "server/Society.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using SoldierEvent = Msg::S2CApplyRoleActInfo;
using Sprint = Msg::S2CApplySprintInfo;
using Kind = ActivityLimitTimeConfig::EActivityType;

// Reads the clock at each call, so whatever asks here moves to the next round by itself, without
// anything being stored.
Round Now() {
    return RoundAt(TimeStamp(), EventDays);
}

// --- The new soldier. The record lies in the message of the log-in, too.

void FirstEvent(Player&, SoldierEvent& event) {
    // The marks hold the highest day and step already taken; 0 means none.
    event.SetTakeMaxSignDay(0);
    event.SetTakeMaxTaskAwardConfigId(0);
    event.SetCurSoldierActId(static_cast<uint32_t>(SoldierOfEvent()));
    event.SetStartTime(Now().Start);
    event.SetEndTime(Now().End);
    event.SetIsPop(false);
}

// The pointer isn't tested. The beginning registered further down provides the record, and the
// exchange of rounds puts another in its place without leaving a gap.
SoldierEvent& EventOf(Player& player) {
    return *player.State<Msg::S2CLoginInfo>().RoleActInfo();
}

void ApplyRoleActInfo(Player& player, const Msg::C2SApplyRoleActInfo&, SoldierEvent& reply) {
    reply.MergeFrom(EventOf(player));
}

// The first one is 1. Before, or with a wrong clock, it's 0.
uint64_t DayOfEvent(const SoldierEvent& event, uint64_t time) {
    // For an event that begins on day 100, day 100 gives 1, day 102 gives 3 and day 99 gives 0.
    // The test comes before the subtraction because the numbers are unsigned.
    const uint64_t first = DayOf(event.StartTime());
    return DayOf(time) < first ? 0 : DayOf(time) - first + 1;
}

// Days that were missed are taken along.
void TakeSignAward(Player& player, const Msg::C2STakeRoleActSignAward& request, Msg::S2CTakeRoleActSignAward& reply) {
    SoldierEvent& event = EventOf(player);
    const uint64_t today = DayOfEvent(event, TimeStamp());
    // Day 0 is refused here as well, since the mark is never below 0.
    if (request.Day() <= event.TakeMaxSignDay()) throw Refusal{TakenAlready};
    if (request.Day() > today) throw Refusal{InvalidRequest};
    bool isKnown = false;
    for (const auto& day : DataConfig::Get<SignRewardDataConfig>().values) {
        const auto number = static_cast<uint32_t>(day->days);
        // The type of a row is the soldier whose event it belongs to.
        if (static_cast<uint32_t>(day->type) != event.CurSoldierActId()) continue;
        isKnown = isKnown || number == request.Day();
        // With a mark of 2 and a request for day 5, the rewards of days 3, 4 and 5 are given.
        if (number > event.TakeMaxSignDay() && number <= request.Day()) Give(player, day->reward, reply.Items());
    }
    // The day asked for must have a row for this soldier, or the mark could be set past the end of
    // his rewards.
    if (!isKnown) throw Refusal{InvalidRequest};
    event.SetTakeMaxSignDay(request.Day());
    reply.SetDay(request.Day());
}

void TakePointAward(Player& player, const Msg::C2STakeRoleActPointAward& request,
                    Msg::S2CTakeRoleActPointAward& reply) {
    SoldierEvent& event = EventOf(player);
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(request.TakeAwardConfigId());
    // The season of a step is the soldier here. A step of another soldier's event is refused, even
    // if its points would be enough.
    if (step.type != ETaskType::eNewSoldier || step.season != SoldierOfEvent()) throw Refusal{InvalidRequest};
    event.SetTakeMaxTaskAwardConfigId(TakeStepsUpTo(player, request.TakeAwardConfigId(), step.type, step.season,
                                                    event.TakeMaxTaskAwardConfigId(), reply.Items()));
    reply.SetTakeAwardConfigId(request.TakeAwardConfigId());
}

// Gathers what the player earned in a round and didn't take. The goods are added to `earned` for
// the caller to hand out, and the marks are moved on so that they don't count twice.
void CollectSoldier(Player& player, const Msg::KeptEvent& kept, Amounts& earned) {
    SoldierEvent& event = EventOf(player);
    // The presents are for whoever could see them.
    const bool isOpen = std::ranges::count(player.State<Msg::S2CGetUnlockInfo>().UnlockIds(), FunctionId::NewSoldier);
    // Counts up to when he was last seen, not up to now, so days after his last visit bring
    // nothing. If the function wasn't open, 0 leaves out all the days.
    const auto last = isOpen ? static_cast<uint32_t>(DayOfEvent(event, kept.Seen())) : 0;
    for (const auto& day : DataConfig::Get<SignRewardDataConfig>().values) {
        const auto number = static_cast<uint32_t>(day->days);
        if (static_cast<uint32_t>(day->type) == event.CurSoldierActId() && number > event.TakeMaxSignDay()
            && number <= last)
            AddGoods(earned, day->reward);
    }
    // The maximum keeps the mark from going back when `last` is 0 or behind what he took himself.
    event.SetTakeMaxSignDay(std::max(event.TakeMaxSignDay(), last));
    // Tasks come before steps: CollectSteps gets the same `earned`, with the goods of the tasks
    // already in it.
    CollectTasks(player, TaskList::NewSoldier, earned);
    const auto steps = CollectSteps(
        player, TaskAwardConfig::FindMonth(ETaskType::eNewSoldier, static_cast<int32_t>(event.CurSoldierActId())),
        earned, [&event](uint32_t id) { return id <= event.TakeMaxTaskAwardConfigId(); });
    // The last id becomes the mark, and the test above treats all ids up to it as taken. This
    // relies on the steps coming in rising order.
    if (!steps.empty()) event.SetTakeMaxTaskAwardConfigId(steps.back());
}

const Event s_newSoldier({
    .Name = "NewSoldier",
    .Tasks = TaskList::NewSoldier,
    .Points = [] { return PointsOf(TaskAwardConfig::Find(ETaskType::eNewSoldier)); },
    .Number = RoundOfEvents,
    .Collect = CollectSoldier,
    .Exchange =
        [](Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
            // The running record lives in the log-in message and moves to `old`. A record kept for
            // the coming round is taken up again; otherwise a fresh one is made. `next` is then
            // emptied, so that the running record isn't held in two places.
            auto& login = player.State<Msg::S2CLoginInfo>();
            auto event = next.Soldier();
            if (!event) FirstEvent(player, *(event = std::make_shared<SoldierEvent>()));
            old.SetSoldier(login.RoleActInfo());
            login.SetRoleActInfo(event);
            next.SetSoldier(nullptr);
        },
});

// --- The sprint

constexpr uint32_t Summons = 1, Refreshes = 2;

ETaskType Steps() {
    return KindOfSprint() == static_cast<int32_t>(Kind::eCardSummon) ? ETaskType::eCardSummon : ETaskType::eRefresh;
}

// Round 7 is odd and so is for refreshes, round 8 for summons; KindOfSprint and CollectSprint
// share out the rounds by the same rule. The end is where the next round begins: with 14 days to a
// round, round 7 ends at day 112.
void FirstSprint(Sprint& sprint, uint64_t round = Now().Number) {
    sprint.SetSprintType(round % 2 ? Refreshes : Summons);
    sprint.SetCurRound(1);
    sprint.SetCurTakeAwardConfigId(0);
    sprint.SetEndTime(MidnightBefore((round + 1) * EventDays));
}

// The form that a Beginning takes, with the player in front. It starts the sprint of the present
// round.
void FirstSprint(Player&, Sprint& sprint) {
    FirstSprint(sprint);
}

// What his place has brought, everybody finds in his mail, once. The sprint that is kept for all tells which one they
// ran. One that lies ahead was begun by a wrong clock.
uint64_t EndSprint(Society& all) {
    Sprint& sprint = all.Common<Sprint>();
    // A sprint that ends later than the present round can't be the running one. It falls through
    // to the new start below, unpaid, because its end isn't reached.
    if (TimeStamp() < sprint.EndTime() && sprint.EndTime() <= Now().End) return sprint.EndTime();
    if (sprint.EndTime() <= TimeStamp() && all.Common<Msg::SprintPlaces>().Paid() != sprint.EndTime()) {
        const auto kind = static_cast<RankRewardActivityConfig::EActivityRankType>(sprint.SprintType());
        // Tasks that are done count, whether their points are taken or not.
        for (Player* player : all.Everybody()) {
            // All players' tasks are turned into goods before the ranking is asked for, since the
            // points among them can change anybody's place. `told` is needed by Give alone and is
            // thrown away.
            Amounts earned;
            Goods told;
            CollectTasks(*player, TaskList::Sprint, earned);
            Give(*player, earned, told);
        }
        for (const auto& [player, place] : SprintRanking(all)) {
            const auto* reward =
                DataConfig::Get<RankRewardActivityDataConfig>().First([&, at = place](const auto& row) {
                    // A row covers a span of places with both ends included: rankup 4 and rankdown
                    // 10 cover place 7. A place in no span gets no mail.
                    return row.type == kind && row.rankup <= at && at <= row.rankdown;
                });
            Msg::KeptEvent* own = Event::Running(*player, "Sprint");
            // Invented players hold their places in the ranking but get no letter. HasEnded is
            // kept with the player's own event, so a second run doesn't send him another.
            if (reward && !player->IsInvented() && !(own && own->HasEnded())) {
                SendMail(*player, LetterId::PlaceInSprint, reward->reward, {std::to_string(place)});
                if (own) own->SetHasEnded(true);
            }
        }
    }
    FirstSprint(sprint);
    return sprint.EndTime();
}

void ApplySprintInfo(Player& player, const Msg::C2SApplySprintInfo&, Sprint& reply) {
    reply.MergeFrom(player.State<Sprint>());
}

// The last step of a round leads to the next one.
void NoteStep(Sprint& sprint, const TaskAwardConfig& step) {
    sprint.SetCurTakeAwardConfigId(static_cast<uint32_t>(step.id));
    if (!step.awardfinish.empty()) sprint.SetCurRound(std::min(sprint.CurRound() + 1, Limits::SprintRounds));
}

void TakeSprintPointAward(Player& player, const Msg::C2STakeSprintPointAward& request,
                          Msg::S2CTakeSprintPointAward& reply) {
    auto& sprint = player.State<Sprint>();
    const TaskAwardConfig& step = RowOf<TaskAwardConfig>(request.TaskAwardConfigId());
    // The step must be of the kind that runs now and of the round the player is in, so he can't
    // reach ahead into a later round.
    if (step.type != Steps() || step.season != static_cast<int32_t>(sprint.CurRound())) throw Refusal{InvalidRequest};
    TakeStepsUpTo(player, request.TaskAwardConfigId(), step.type, step.season, sprint.CurTakeAwardConfigId(),
                  reply.Items());
    // Comes after TakeStepsUpTo, which needs the old mark to know which steps are still to be
    // given.
    NoteStep(sprint, step);
    reply.TaskAwardConfigIds() = {request.TaskAwardConfigId()};
}

void CollectSprint(Player& player, const Msg::KeptEvent& kept, Amounts& earned) {
    EndSprint(player.Others());  // while his points are there
    auto& sprint = player.State<Sprint>();
    CollectTasks(player, TaskList::Sprint, earned);
    // The kind follows from the number of the round that is being closed, not from the clock,
    // which may already be in the next one. The list is complete before the loop begins, so moving
    // the mark inside doesn't change which steps are collected. Each step goes through NoteStep,
    // so that CurRound rises at each end of a round.
    for (const uint32_t id :
         CollectSteps(player, TaskAwardConfig::Find(kept.Number() % 2 ? ETaskType::eRefresh : ETaskType::eCardSummon),
                      earned, [&sprint](uint32_t one) { return one <= sprint.CurTakeAwardConfigId(); }))
        NoteStep(sprint, RowOf<TaskAwardConfig>(id));
}

const Event s_sprintEvent({
    .Name = "Sprint",
    .Tasks = TaskList::Sprint,
    .Points =
        [] {
            // One event serves both kinds in turn, so it has to name the points of both.
            auto points = PointsOf(TaskAwardConfig::Find(ETaskType::eCardSummon));
            std::ranges::move(PointsOf(TaskAwardConfig::Find(ETaskType::eRefresh)), std::back_inserter(points));
            return points;
        },
    .Number = RoundOfEvents,
    .Collect = CollectSprint,
    .Exchange =
        [](Player& player, Msg::KeptEvent& old, Msg::KeptEvent& next) {
            auto& sprint = player.State<Sprint>();
            // Two numbers are all that is kept of a sprint: the round and the mark, in this order.
            // They must be saved before FirstSprint resets them.
            old.Taken() = {sprint.CurRound(), sprint.CurTakeAwardConfigId()};
            FirstSprint(sprint, next.Number());
            // If the coming round was already begun once, its two numbers are put back over the
            // fresh start. The exchange empties the kept list, and a list of another length is
            // ignored.
            if (const auto taken = std::exchange(next.Taken(), {}); taken.size() == 2) {
                sprint.SetCurRound(taken[0]);
                sprint.SetCurTakeAwardConfigId(taken[1]);
            }
        },
});

// How much of a good brings how many points in the sprint that runs.
struct Source {
    int64_t Count = 0, Points = 0;
};
// Without a matching entry the Count is 0, which tells CountUse that this good brings no points
// now.
Source SourceOf(int32_t item) {
    const int32_t sources = Steps() == ETaskType::eCardSummon ? ParamId::SummonPoints : ParamId::RefreshPoints;
    for (const std::string& text : ParamConfig::NewGetList(sources).value_or(std::vector<std::string>())) {
        const std::vector<int32_t> source = DataConfig::ParseInt(text);
        // An entry needs at least four numbers: the first is the item, the second how many of it
        // are needed, the fourth the points for them. The third isn't used here. A count of 0 is
        // passed over, since CountUse divides by it.
        if (source.size() >= 4 && source[0] == item && source[1] > 0) return {source[1], source[3]};
    }
    return {};
}

// Several payments are added up before they are turned into points.
void CountUse(Player& player, int32_t item, int64_t count) {
    auto& uses = player.State<Msg::KeptUses>().Uses();
    const auto id = static_cast<uint32_t>(item);
    const auto known = std::ranges::find(uses, id, [](const auto& use) { return use->Item(); });
    int64_t rest = count + (known == uses.end() ? 0 : (*known)->Rest());
    const Source source = SourceOf(item);
    if (!source.Count) {
        // A good that brings nothing in this sprint saves nothing up for a later one, but a debt
        // from returned goods stays.
        rest = std::min<int64_t>(rest, 0);
    } else if (rest >= source.Count) {
        // Takes the first step without a test, so each kind of sprint needs at least one step in
        // the table. It names the item in which the points are counted.
        const auto* step = TaskAwardConfig::Find(Steps()).front();
        // The division must come first: 22 / 10 * 5 is 10, while 22 * 5 / 10 would pay 11 and
        // count the rest twice.
        player.ChangeItem(static_cast<uint32_t>(step->GetNeedItemID()), rest / source.Count * source.Points);
        rest %= source.Count;
    }
    // The old entry goes and a new one is added if something is left, so an item has at most one
    // entry and none with 0. `known` can't be used after this.
    if (known != uses.end()) uses.erase(known);
    if (!rest) return;
    const auto& use = uses.emplace_back(std::make_shared<Msg::KeptUse>());
    use->SetItem(id);
    // The rest may be negative: returning 3 with a rest of 2 keeps -1, which later payments must
    // make up first. Points already given aren't taken back.
    use->SetRest(rest);
}

const Beginning s_event(&Msg::S2CLoginInfo::RoleActInfo, &Msg::S2CLoginInfo::SetRoleActInfo, FirstEvent);
const Beginning s_sprint(FirstSprint);
// Who has never looked at it runs, too.
const NewDay s_sprintDay([](Player& player, uint64_t) { player.State<Sprint>(); });
// The returned end of the sprint is the time at which EndSprint is due again.
const Due s_end(EndSprint);
const Answer s_eventsAnswers[] = {Answer(ApplyRoleActInfo, Look), Answer(TakeSignAward), Answer(TakePointAward),
                                  Answer(ApplySprintInfo, Look), Answer(TakeSprintPointAward)};

}  // namespace

// The player isn't needed, but both events take this function as their Number, which passes one.
uint64_t RoundOfEvents(Player&, uint64_t time) {
    return RoundAt(time, EventDays).Number;
}

int32_t SoldierOfEvent() {
    using Soldier = VK_UI::ENewSoldierType;
    constexpr Soldier soldiers[] = {Soldier::eTianZao, Soldier::eYaSheWang, Soldier::eABaoLuo};
    // The soldiers take turns by the number of the round: 6 gives the first, 7 the second, 8 the
    // third, 9 the first again. Adding or moving one changes whose event the present round is,
    // while kept records still bear the old soldier.
    return static_cast<int32_t>(soldiers[Now().Number % std::size(soldiers)]);
}

int32_t KindOfSprint() {
    // Must agree with FirstSprint about odd and even, or the steps offered wouldn't fit the type
    // that the client is told.
    return static_cast<int32_t>(Now().Number % 2 ? Kind::eRefresh : Kind::eCardSummon);
}

void UseUp(Player& player, const Amounts& price) {
    // Pay comes first, so that a price that is refused by an exception isn't counted towards the
    // sprint.
    Pay(player, price);
    for (const auto& [item, count] : price) CountUse(player, item, count);
}

void NoteReturned(Player& player, const Amounts& goods) {
    // The counterpart of UseUp: returned goods are taken off the rest, so spending and getting
    // back the same thing doesn't bring points again and again.
    for (const auto& [item, count] : goods) CountUse(player, item, -int64_t(count));
}

}  // namespace Server
