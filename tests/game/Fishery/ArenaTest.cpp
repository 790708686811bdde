/*
 * Drives the arena through its states with a clock that moves only when told to, and checks its
 * tasks and item slots directly. Listeners write down the name of each event, and After hands over
 * those that came during its step. The times are chosen in pairs, one just before a limit and one
 * just past it.
 */
#include "engine/Core/Time.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "tests/game/Fishery/FisheryFixture.h"

using namespace Varnok;
using testing::ElementsAre;

namespace {

class ArenaTest : public Fishery {
protected:
    ArenaTest() {
        ArenaStateSet::Initialize();
        for (const auto event :
             {Events::ArenaEvent::PrepareBegin, Events::ArenaEvent::PrepareEnd, Events::WeaponEvent::SelfWeaponOff,
              Events::WeaponEvent::SelfWeaponOn, Events::ArenaEvent::MatchBegin, Events::ArenaEvent::MatchEnd})
            EventDispatcher::AddEventListener(event, [this, event] { m_told.emplace_back(event); });
    }
    ~ArenaTest() override {
        ArenaManager::Exit();
        ArenaStateSet::Exit();
        TimerManager::Clear();
    }
    // The whole time passes in one step. Timers tick before the arena does, and the list is
    // emptied as it is returned.
    std::vector<std::string> After(double seconds) {
        m_clock.Advance(seconds);
        TimerManager::Tick();
        ArenaManager::Tick();
        return std::exchange(m_told, {});
    }

private:
    Engine::Time::Manual m_clock;
    std::vector<std::string> m_told;
};

}  // namespace

TEST_F(ArenaTest, AMatchIsPreparedCountedDownPlayedAndCleared) {
    Kind(5, 1);
    ArenaManager::Initialize();
    EXPECT_THAT(After(100), ElementsAre("ArenaEvent.PrepareBegin"));  // it takes as long as the player wants
    ArenaManager::ChangeState(ArenaStateID::Ready);
    // 2.9 seconds are still countdown; with the next 0.2 it is 3.1, past the limit of 3, and the
    // match begins.
    EXPECT_THAT(After(2.9), ElementsAre("ArenaEvent.PrepareEnd", "WeaponEvent.SelfWeaponOff"));
    EXPECT_THAT(After(0.2), ElementsAre("WeaponEvent.SelfWeaponOn", "ArenaEvent.MatchBegin"));

    Fish(1, 5);
    After(50);
    ArenaManager::SetMatchTime(40);  // the server gives 30 seconds more
    // The new time counts from the call, whatever has been played: nothing at 39.9, the end at
    // 40.1.
    EXPECT_THAT(After(39.9), ElementsAre());
    EXPECT_THAT(After(0.2), ElementsAre("ArenaEvent.MatchEnd", "WeaponEvent.SelfWeaponOff"));
    EXPECT_EQ(ArenaManager::CurrentState(), ArenaStateID::PreClear);
    // Clearing waits 5 seconds: at 4.9 the fish is still there, at 5.1 it may go.
    After(4.9);
    EXPECT_EQ(World().Count(FishManager::FishDesc()), 1);
    After(0.2);
    for (int frame = 0; frame < 3; ++frame) Frame();
    EXPECT_EQ(ArenaManager::CurrentState(), ArenaStateID::Clearing);
    EXPECT_EQ(World().Count(FishManager::FishDesc()), 0);
}

TEST_F(ArenaTest, TheBossIsDueWhenAllTasksAreDone) {
    ArenaManager::TaskData& task = ArenaManager::GetTaskData();
    // Without any tasks the boss isn't due; an empty list doesn't count as done.
    EXPECT_FALSE(task.BossBehavior());
    task.AddEntry({.id = 1, .total = 3});
    task.AddEntry({.id = 2, .total = 1});
    task.AccumulationCompleteNumber(1, 2);
    // Numbers stop at the total: 5 of 1 becomes 1/1, and below 2 + 2 of 3 becomes 3/3.
    task.SetCompleteNumber(2, 5);
    EXPECT_FALSE(task.BossBehavior());
    task.AccumulationCompleteNumber(1, 2);
    std::string numbers;
    task.ForEachEntries(
        [&](int32_t index, const auto& entry) { numbers += std::to_string(index) + ":" + entry.GetNumber() + " "; });
    EXPECT_EQ(numbers, "0:3/3 1:1/1 ");
    EXPECT_TRUE(task.BossBehavior());
}

TEST_F(ArenaTest, ThreeItemsFindTheirSlots) {
    ArenaManager::Data& data = ArenaManager::GetData();
    data.ResetSlot(1);  // it is empty, and stays so
    for (const int32_t item : {7, 8, 9}) EXPECT_TRUE(data.SetSlotItem(item));
    // The three slots are full, so a fourth item is refused.
    EXPECT_FALSE(data.SetSlotItem(10));
    data.ResetSlot(1);
    int32_t slot;
    EXPECT_TRUE(data.FindIdleSlot(slot));
    EXPECT_EQ(slot, 1);
    // Two of the three slots are still taken.
    EXPECT_EQ(data.GetSlotPlaceholder(), 2);
    // Slots run from 0 to 2; an index beyond them gives -1 and an error in the log.
    EXPECT_EQ(data.GetSlotItem(3), -1);
    EXPECT_THAT(Errors(), testing::Contains("ArenaManager get item slot index out of bounds: 3"));
}
