/*
 * Drives the state machines of fish through queued requests and checks which state and which tags
 * they end up with. A test puts fish into the water, gives them the component that a state works
 * on, queues a change or a revert, and then calls After, which moves the clock and works the queue
 * off. A request therefore shows nothing until the next After. Most requests carry the moment at
 * which the state ends, in server time, as In computes it.
 */
#include "engine/Core/Time.h"
#include "game/Basics/States/InstanceStateMachine.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Fish/Bites.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Fish/FishStates.h"
#include "game/Rules/States/Freeze.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "tests/game/Fishery/FisheryFixture.h"

using namespace Varnok;
using Engine::Entity;

namespace {

class FishStatesTest : public Fishery {
protected:
    FishStatesTest() {
        Kind(5, 1000000);
        FishStateSet::Initialize();
    }
    // Runs before the destructor of Fishery, so states and timers are gone before the fish and the
    // events are taken down.
    ~FishStatesTest() override {
        FishStateSet::Exit();
        ElementStateManager::Exit();
        TimerManager::Clear();
    }
    // The clock moves first, so that timers and the frame see the new time. The queue follows, and
    // the last frame, of no length, runs the world once more on what the state changes did,
    // without using up time.
    void After(double seconds) {
        m_clock.Advance(seconds);
        TimerManager::Tick();
        Frame(static_cast<float>(seconds));
        ElementStateManager::Tick();
        Frame(0);
    }
    static float In(float seconds) { return SynchronizationTimeManager::GetServerTime() + seconds; }
    static std::string State(int32_t id) {
        return ElementCommonManager::GetElement(id)->GetMachine()->GetCurrentStateName();
    }

private:
    Engine::Time::Manual m_clock;
};

}  // namespace

TEST_F(FishStatesTest, AFrozenFishStandsStillForItsTime) {
    const Entity fish = Fish(1, 5), immune = Fish(2, 5);
    World().Add(fish, SimpleFreezeComponent{});
    World().Add<IgnoreFreezeTag>(immune);
    // Fish 2 ignores the freeze, and no fish here has the ids 0 and -3. Fish 1 must be frozen all
    // the same.
    ElementStateManager::AddChangeStateQueue({{1, 2, 0, -3}}, "FishStates.Freeze", {In(2.5f)});
    After(0);
    EXPECT_EQ(State(1), "FishStates.Freeze");
    EXPECT_TRUE(World().Has<IgnoreMoveTag>(fish) && World().Has<FreezeTag>(fish));
    EXPECT_EQ(State(2), "Default");
    // The freeze ends at 2.5 seconds: it still holds at 2.4 and is over at 2.6.
    After(2.4);
    EXPECT_TRUE(World().Has<IgnoreMoveTag>(fish));
    After(0.2);
    EXPECT_FALSE(World().Has<IgnoreMoveTag>(fish));
    EXPECT_EQ(State(1), "Default");
}

TEST_F(FishStatesTest, PoisonHitsAgainAndAgainForWhoeverPoisoned) {
    const Engine::SystemRow poisoning[] = {Engine::SystemRow::Of<PoisoningSystem>("CommonLogicGroup")};
    EntityWorldManager::Systems().Attach(poisoning);
    for (const int32_t id : {1, 2}) {
        World().Add(Fish(id, 5), PoisoningComponent{.intervalTime = 1});
        ElementStateManager::AddChangeStateQueue(id, "FishStates.Poisoning",
                                                 {In(3.3f), id - 1, 70});  // 0 is the player
    }
    After(0);
    // Six steps of 0.5 make 3 seconds, with a hit each second. The 3 reports are those for the
    // player's victim; if the hits of poisoner 1 were reported too, there would be 6.
    for (int step = 0; step < 6; ++step) After(0.5);
    Host->Tick();
    EXPECT_THAT(Host->TakeReports(), testing::SizeIs(3));
    EXPECT_EQ(State(1) + State(2), "FishStates.PoisoningFishStates.Poisoning");
    // Now 3.5 seconds have gone by, more than the 3.3 of the poison.
    After(0.5);
    EXPECT_EQ(State(1) + State(2), "DefaultDefault");
}

TEST_F(FishStatesTest, ATargetIsANumberOrItsText) {
    const Entity hunter = Fish(1, 5), first = Fish(2, 5), second = Fish(3, 5);
    World().Add(hunter, ChaseBiteComponent{});
    const auto target = [&] { return World().Get<ChaseBiteComponent>(hunter).target; };
    ElementStateManager::AddChangeStateQueue(1, "FishStates.ChaseBite", {In(5), 0, 70, 2});
    After(0);
    EXPECT_EQ(target(), first);
    EXPECT_FALSE(World().Has<ClickTag>(hunter));
    // A state can be named by its number or by its text. This takes the hunter out of the chase,
    // so that the next request enters it anew with another target.
    ElementStateManager::AddRevertStateQueue(1, int32_t(FishStateID::ChaseBite));
    ElementStateManager::AddRevertStateQueue(1, "FishStates.Hit");  // it isn't in that state
    After(0);
    ElementStateManager::AddChangeStateQueue(1, "FishStates.ChaseBite", {In(5), 0, 70, std::string("3")});
    After(0);
    EXPECT_EQ(target(), second);
}

TEST_F(FishStatesTest, ARequestThatFailsDoesntStopTheOthers) {
    World().Add(Fish(1, 5), PoisoningComponent{});
    Fish(2, 5);
    // The text stands where the end time belongs, so this request fails. The one queued behind it
    // must still be carried out.
    ElementStateManager::AddChangeStateQueue(1, "FishStates.Poisoning", {std::string("soon"), 0, 70});
    ElementStateManager::AddChangeStateQueue(2, 99);
    After(0);
    After(0);
    EXPECT_EQ(State(2), "FishStates.Move");
    EXPECT_EQ(FishStateConverter::Convert("FishStates.Die"), 13);
    // The prefix counts: without it the name isn't found as state 13 but gives 1.
    EXPECT_EQ(FishStateConverter::Convert("Die"), 1);
}
