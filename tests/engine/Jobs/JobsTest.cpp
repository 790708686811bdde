/*
 * Runs parallel loops, chained jobs and posted calls with one, two and eight workers. Loops return
 * when their items are done, scheduled jobs run in a chain that Wait follows to its end, and
 * posted calls are held back until MainThread::RunPosted. A last test checks when a loop is shared
 * among threads at all.
 */
#include "engine/Jobs/Jobs.h"

#include <set>
#include <thread>

#include "engine/Core/MainThread.h"
#include "tests/Workers.h"

using namespace Engine;

namespace {

class JobsTest : public testing::TestWithParam<int> {
protected:
    // Made for each test anew, with the worker count from the list at the end.
    const Workers m_workers{GetParam()};
};

TEST_P(JobsTest, EachItemIsVisitedOnceAndErrorsReachTheCaller) {
    std::vector<int> visits(1000);
    Jobs::Scratch<int> sums;
    std::atomic<int> total = 0;
    Jobs::For(1000, 64, [&](int i) {
        // No lock is needed, since each item has an element of its own. The total is shared and
        // therefore atomic.
        ++visits[static_cast<size_t>(i)];
        ++sums.Mine();
        // Work within a job stays with its worker.
        Jobs::For(3, 1, [&, worker = Jobs::Worker()](int) { total += worker == Jobs::Worker(); });
    });
    EXPECT_EQ(visits, std::vector<int>(1000, 1));
    EXPECT_EQ(total, 3000);
    EXPECT_FALSE(Jobs::IsInJob());
    EXPECT_THROW(Jobs::For(100, 1,
                           [](int i) {
                               // The exception leaves a worker and is thrown again from For in the
                               // calling thread.
                               if (i == 50) throw std::runtime_error("fault");
                           }),
                 std::runtime_error);
    EXPECT_FALSE(Jobs::IsInJob());
}

TEST_P(JobsTest, ScheduledJobsRunOneAfterTheOther) {
    std::string order;  // without a lock: the chain is one
    Jobs::Job last;
    for (char name = 'a'; name <= 'j'; ++name)
        last = Jobs::Schedule([&order, name] {
            order += name;
            // The letter is added before the throw, and the chain goes on with "d".
            if (name == 'c') throw std::runtime_error("fault of one job");
        });
    // With a single worker the jobs are done as soon as Schedule returns.
    EXPECT_TRUE(last.IsDone() || GetParam() > 1);
    last.Wait();
    EXPECT_TRUE(last.IsDone());
    EXPECT_EQ(order, "abcdefghij");
}
TEST_P(JobsTest, PostedCallsArriveInTheOrderOfTheItems) {
    std::vector<int> arrived, expected;
    Jobs::For(500, 5, [&](int i) {
        // Items run on several threads in no fixed order, yet the calls must arrive as 0, 3, 6 up
        // to 498.
        if (i % 3 == 0) Jobs::Post([&arrived, i] { arrived.push_back(i); });
    });
    for (int i = 0; i < 500; i += 3) expected.push_back(i);
    MainThread::RunPosted();
    EXPECT_EQ(arrived, expected);
}

TEST(JobsSharing, OnlyWhatTakesLongLeavesTheCallingThread) {
    const Workers workers(8);
    const auto threads = [](std::chrono::nanoseconds leastShared) {
        Jobs::SetLeastShared(leastShared);
        std::mutex lock;
        std::set<std::thread::id> seen;
        Jobs::ForBatches(30, [&](int) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            std::lock_guard guard(lock);
            seen.insert(std::this_thread::get_id());
        });
        return seen.size();
    };
    // About 30 milliseconds of work stay far below an hour but exceed the 10 milliseconds of the
    // next call.
    EXPECT_EQ(threads(std::chrono::hours(1)), 1u);
    EXPECT_GT(threads(std::chrono::milliseconds(10)), 1u);
}

INSTANTIATE_TEST_SUITE_P(Workers, JobsTest, testing::Values(1, 2, 8));

}  // namespace
