/*
 * Runs coroutines on one thread and records what happens in a story or a list of numbers.
 * Completion is the hand-operated end: a task waits on it, and Settle resumes the waiting chain
 * before it returns. The rest covers errors, delays driven by RunDue, the order of AsyncLock, and
 * the release of tasks that would wait for ever.
 */
#include "engine/Core/Task.h"

#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "tests/LogLines.h"

using namespace Engine;

namespace {

struct Form : Counted {
    Form(std::vector<std::string>& story) : Story(story) {}
    ~Form() override { Story.push_back("freed"); }
    void Close() { MarkDestroyed(); }

    Task<int> Load(Completion<int> source) {
        Story.push_back("begin");
        const Task<int> wait = source.Wait();
        const int number = co_await wait;
        // Runs after the wait, when the form may be closed and without outside holders; reading it
        // is valid because the running task keeps it.
        Story.push_back(IsAlive() ? "alive" : "closed");
        co_return number * 2;
    }
    FreeTask<> Show(Completion<int> source) {
        const Task<int> load = Load(source);
        const int number = co_await load;
        Story.push_back(std::to_string(number));
    }
    std::vector<std::string>& Story;
};

FreeTask<int> Fail() {
    throw std::runtime_error("no such hero");
    // Never reached, but it makes the function a coroutine, so the throw is kept in the task and
    // does not fly out of the call.
    co_return 0;
}
Task<std::string> Catch() {
    const Task<int> failing = Fail();
    std::string text = "nothing";
    try {
        co_await failing;
    } catch (const std::exception& error) {
        text = error.what();
    }
    co_return text;
}
FreeTask<> Queue(AsyncLock& lock, int id, Completion<> work, std::vector<int>& order) {
    const Task<AsyncLock::Guard> turn = lock.Enter();
    // The guard lives to the end of the coroutine, and its release lets the next task in.
    const AsyncLock::Guard guard = co_await turn;
    order.push_back(id);
    const Task<> wait = work.Wait();
    co_await wait;
    order.push_back(-id);
}

}  // namespace

TEST(Task, OutlivesItsObjectsHoldersAndGoesOnWithinTheSettlingCall) {
    std::vector<std::string> story;
    Completion<int> source;
    auto form = Make<Form>(story);
    // The returned task is dropped; Show goes on without a holder.
    form->Show(source);
    EXPECT_THAT(story, testing::ElementsAre("begin"));

    form->Close();
    form = nullptr;
    // Everything happens inside this call: Load sees the closed form and returns 21 * 2, Show
    // writes 42, and the last reference goes. A second Settle is refused.
    EXPECT_TRUE(source.Settle(21));
    EXPECT_FALSE(source.Settle(5));
    EXPECT_THAT(story, testing::ElementsAre("begin", "closed", "42", "freed"));
    EXPECT_EQ(Tasks::WaitingCount(), 0u);
}

TEST(Task, ErrorsReachTheAwaiterOrTheLog) {
    EXPECT_EQ(Catch().Result(), "no such hero");

    LogLines logged;
    // Nobody awaits this task, so its error goes to the log. In Catch the error reached an
    // awaiter.
    Fail();
    EXPECT_THAT(logged.Take(), testing::ElementsAre("task: no such hero"));
}

TEST(Task, DelaysFollowRealTimeInAPauseAndResumeOncePerFrame) {
    Time::Manual clock;
    // A scale of 0 stops game time, yet the delays must still run out. They are in milliseconds,
    // while Advance takes seconds.
    Time::SetScale(0);
    const Task<> late = Tasks::Delay(30), soon = Tasks::Delay(10), next = Tasks::Delay(0);
    Tasks::RunDue();
    EXPECT_TRUE(next.IsDone());
    EXPECT_FALSE(soon.IsDone());
    clock.Advance(0.011);
    Tasks::RunDue();
    EXPECT_TRUE(soon.IsDone());
    EXPECT_FALSE(late.IsDone());
    clock.Advance(0.02);
    Tasks::RunDue();
    EXPECT_TRUE(late.IsDone());
}

TEST(Task, TheLockLetsTasksThroughInTheOrderOfAsking) {
    AsyncLock lock;
    std::vector<int> order;
    Completion<> work[3];
    for (int i = 0; i < 3; ++i) Queue(lock, i + 1, work[i], order);
    // Task 2 does not hold the lock yet, so nothing moves. Once task 1 ends, task 2 finds its work
    // done and runs straight through, and task 3 enters and waits.
    work[1].Settle();
    EXPECT_THAT(order, testing::ElementsAre(1));
    work[0].Settle();
    EXPECT_THAT(order, testing::ElementsAre(1, -1, 2, -2, 3));
    work[2].Settle();
    // The lock is free and work[0] long settled, so task 4 finishes within the call.
    Queue(lock, 4, work[0], order);
    EXPECT_THAT(order, testing::ElementsAre(1, -1, 2, -2, 3, -3, 4, -4));
}

TEST(Task, WhoeverIsFreedWhileHeWaitsLeavesTheLockToOthers) {
    AsyncLock lock;
    std::vector<int> order;
    {
        const Task<AsyncLock::Guard> held = lock.Enter();
        // This task queues behind the held guard and is freed there by ReleaseWaiting. When the
        // block ends, the lock must not be handed to it, or task 2 would never enter.
        Queue(lock, 1, {}, order);
        Tasks::ReleaseWaiting();
    }
    Queue(lock, 2, {}, order);
    EXPECT_THAT(order, testing::ElementsAre(2));
    // Task 2 still waits for work that no one can settle.
    Tasks::ReleaseWaiting();
}

TEST(Task, WhatWaitsForEverIsFreedAtTheEnd) {
    std::vector<std::string> story;
    const Completion<int> source;
    // The only outside reference dies with this statement, and the waiting tasks keep the form.
    // Two of them wait: Show for Load, and Load for the source.
    Make<Form>(story)->Show(source);
    EXPECT_EQ(Tasks::WaitingCount(), 2u);
    Tasks::ReleaseWaiting();
    EXPECT_EQ(Tasks::WaitingCount(), 0u);
    source.Settle(1);  // too late
    EXPECT_THAT(story, testing::ElementsAre("begin", "freed"));
}
