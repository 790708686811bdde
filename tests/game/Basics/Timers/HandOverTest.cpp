/*
 * Sends 500 numbered items from parallel jobs through four hand-over paths, lets the main thread
 * receive them, and compares the order of arrival with that of a run with one worker. The sending
 * lambdas run on the workers, but the handlers that fill the shared list run in Receive, so the
 * list needs no lock.
 */
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "tests/Workers.h"

// What jobs hand to the main thread arrives in the order of their items, or battles wouldn't repeat.
TEST(HandOver, JobsReachTheMainThreadAlikeForAnyNumberOfWorkers) {
    // Static, so the lambdas reach it without a capture.
    static std::vector<int> arrived;
    const auto note = [](int item) { return [item] { arrived.push_back(item); }; };
    const auto trigger = AI::TriggerBus::AddTrigger<int32_t>("ITEM", [](int32_t item) { arrived.push_back(item); });
    const struct {
        const char* Name;
        std::function<void(int item)> Send;
        std::function<void()> Receive;
    } ways[] = {
        {"trigger", [](int item) { AI::TriggerBus::PostTrigger("ITEM", item); }, AI::TriggerBus::Process},
        {"timer", [&](int item) { AI::Timer::WaitMainThread(0, note(item)); },
         [] { AI::RealityTimeManager::Instance->Process(); }},
        {"battle timer", [&](int item) { AITIME::AITimer::WaitMainThread(0, note(item)); },
         [] { AITIME::AITimeManager::Instance->Process(); }},
        {"frame timer",
         [&](int item) {
             Varnok::TimerManager::AddFrameTimer(0, note(item));
             // A timer added and removed within the same job must neither run, which would leave a
             // -1 in the list, nor disturb the order of the others.
             Varnok::TimerManager::RemoveFrameTimer(Varnok::TimerManager::AddFrameTimer(0, note(-1)));
         },
         Varnok::TimerManager::FrameTick},
    };
    for (const auto& way : ways) {
        std::vector<int> expected;
        // One worker comes first and sets the expected order. Eight are tried three times, since a
        // race may not show at once.
        for (const int workers : {1, 8, 8, 8}) {
            const Workers team(workers);
            Varnok::TimerManager::Clear();
            Engine::Jobs::For(500, 5, way.Send);
            way.Receive();
            // Leaves the list empty for the next run.
            const std::vector<int> order = std::exchange(arrived, {});
            if (workers == 1) expected = order;
            EXPECT_EQ(order.size(), 500u) << way.Name;
            EXPECT_EQ(order, expected) << way.Name;
        }
    }
    AI::TriggerBus::RemoveTrigger(trigger);
    Varnok::TimerManager::Clear();
}
