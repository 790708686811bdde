#pragma once

#include "engine/Core/Enum.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "server/Player.h"

namespace Msg {
class Item;
class TaskInfo;
}  // namespace Msg

namespace Server {

// What tasks ask for, as their tables number it. Whoever answers for a deed says so, once, and it counts for the tasks
// of all tables:
//
//     Count(player, Deed::Summoning, 10);
//     Reach(player, Deed::ArenaRank, rank);
ENGINE_ENUM(Deed, int32_t, Victory = 1, MonsterBeaten = 2, Summoning = 3, DaySignedIn = 4, CityIncome = 5,
            StoryLevel = 6,  // reached, as the next two
            ResourceLevel = 7, BossLevel = 8,
            Paid = 9,         // yuan
            RoyaleRank = 10,  // reached, as the next one
            ArenaRank = 11, GearForged = 12,
            PaymentOf = 13,    // about a tier of money
            VictoryWith = 14)  // about a soldier

void Count(Player& player, Deed deed, uint32_t times = 1, uint32_t about = 0);
// What is reached once stays so, also for tasks that come later.
void Reach(Player& player, Deed deed, uint32_t level);
// A victory in any battle, with the soldiers who were there.
void CountVictory(Player& player, const std::vector<uint32_t>& soldiers);

// Hears of every deed, and once of each new level that is reached: for what isn't a task of the player's own.
class DeedWatch {
public:
    using Watch = void (*)(Player& player, Deed deed, uint32_t times, uint32_t about);
    explicit DeedWatch(Watch watch);
};

// All lists of tasks and what they have brought, for the client.
void PushTasks(Player& player);
void PushGoals(Player& player);
void PushActivities(Player& player);

// --- For those who answer for a list of tasks

// The goals of a month can be taken during the next one, so those of odd and of even months are lists of their own.
enum class TaskList : uint8_t { Day, Week, Achievements, FourteenDays, OddMonth, EvenMonth, Wind, NewSoldier, Sprint };
using Goods = std::vector<std::shared_ptr<Msg::Item>>;  // as the client is told of them
using TaskInfos = std::vector<std::shared_ptr<Msg::TaskInfo>>;

// The progress of those that run now, or whose rewards may still wait.
TaskInfos TasksOf(Player& player, TaskList list);
// Throws Refusal unless the task of one of these lists is done, and its reward still waits.
void TakeTask(Player& player, uint32_t id, std::initializer_list<TaskList> lists, Goods& told);

// The goods of a step on a bar of rewards. Throws Refusal when the player hasn't got its points.
void TakeStep(Player& player, const TaskAwardConfig& step, Goods& told, bool isLate = false);
// Where only the last step is kept: those before it are taken along. Answers the new last one.
uint32_t TakeStepsUpTo(Player& player, uint32_t id, ETaskType type, int32_t season, uint32_t last, Goods& told);
// Before a bar begins anew.
void ForgetPoints(Player& player, ETaskType type, int32_t season = 0);

// The first of his days is 1. The goals of the first fourteen are his alone.
uint32_t DayOfPlayer(Player& player, uint64_t time);

// --- What the player hasn't taken when an event ends: server/Event.h. It is taken then.

// Those that he couldn't take yet are left out by `isOpen`.
void CollectTasks(Player& player, TaskList list, Amounts& earned,
                  const std::function<bool(const TaskRow& task)>& isOpen = {});
// After the tasks, whose points count. Answers the steps that it has taken.
std::vector<uint32_t> CollectSteps(Player& player, const std::vector<const TaskAwardConfig*>& steps, Amounts& earned,
                                   const std::function<bool(uint32_t id)>& isTaken, bool isLate = false);
void ExchangeTasks(Player& player, TaskList list, TaskInfos& old, TaskInfos& next);
void SendEarned(Player& player, const Amounts& earned);
// What a step brings. Who comes after the end of its month gets less at the end of the bar.
Amounts GoodsOf(const TaskAwardConfig& step, bool isLate);

// What the player's talents add to rewards: a number of their entry with that key, by its place.
int32_t TalentNumber(Player& player, float key, size_t index);

// --- Events around one soldier, and around summoning or forging. They come round for ever.
constexpr uint64_t EventDays = 14;
uint64_t RoundOfEvents(Player& player, uint64_t time);  // counted, for server/Event.h
int32_t SoldierOfEvent();
int32_t KindOfSprint();  // an EActivityType
// The price of summoning, forging and training. Other than what shops and the auction take by Pay, it brings points of
// the sprint. What comes back of it has to be used up once more before it counts again.
void UseUp(Player& player, const Amounts& price);
void NoteReturned(Player& player, const Amounts& goods);

// A ware of the first fourteen days' shop that an advert pays for, once.
void BuySpecialForAdvert(Player& player, uint32_t ware, Goods& told);

}  // namespace Server
