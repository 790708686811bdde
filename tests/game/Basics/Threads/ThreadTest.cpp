/*
 * Runs the two ways to get work onto other threads: ThreadController repeats its tasks alongside
 * the frames, and ThreadManager hands pushed jobs to a fixed set of workers through a bounded
 * queue. Counters are atomic because the tasks change them while the test reads them, and Becomes
 * polls them instead of relying on timing.
 */
#include <thread>

#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/Scene/SceneObject.h"
#include "game/Basics/Threads/ThreadController.h"
#include "game/Basics/Threads/ThreadManager.h"

using namespace Varnok;

namespace {

// Asks up to 2000 times, 1 ms apart, so a failure takes about two seconds and a success returns
// early.
template <class F>
bool Becomes(F&& condition) {
    for (int i = 0; i < 2000 && !condition(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return condition();
}

TEST(ThreadControllerTest, TasksRunWithTheFramesUntilTheSceneEnds) {
    EXPECT_EQ(ThreadController::DoTask([] {}), nullptr) << "nobody is there";
    const auto object = Engine::SceneObject::Create("Network");
    object->AddComponent<ThreadController>();
    object->SurviveSceneLoads();
    std::atomic<int> runs = 0, others = 0;
    const auto task = ThreadController::DoTask([&] { ++runs; });
    const auto other = ThreadController::DoTask([&] { ++others; });
    EXPECT_TRUE(Becomes([&] { return runs >= 2; }));
    for (int frame = 0; frame < 5; ++frame) {
        const int before = runs;
        Engine::Frame::Run();
        EXPECT_TRUE(Becomes([&] { return runs > before; }));
    }
    ThreadController::EndTask(task);
    // Read right after EndTask and compared later, so EndTask may not return while a pass of the
    // task can still count.
    const int ended = runs;
    Engine::Scenes::ReplaceWithEmpty();
    const int othersEnded = others;
    Engine::Frame::Run();
    // Gives a task that wrongly lives on the time to show itself.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_EQ(runs, ended);
    EXPECT_EQ(others, othersEnded);
    Engine::Scenes::Reset();
}

TEST(ThreadManagerTest, RunsWhatIsPushedAndRefusesWhatHasNoRoom) {
    ThreadManager::Initialize(2, 4);
    // Has no effect while a manager exists: the jobs below see just the thread numbers 0 and 1.
    ThreadManager::Initialize(8, 100);
    ThreadManager& manager = *ThreadManager::Instance();
    std::atomic<int> begun = 0, done = 0;
    std::atomic<bool> go = false;
    const auto work = [&](int32_t thread) {
        EXPECT_TRUE(thread == 0 || thread == 1);
        ++begun;
        // Holds both workers, so that later pushes stay in the queue.
        go.wait(false);
        ++done;
        // The exception must stay within the job, or the three waiting ones would find no worker.
        throw std::runtime_error("logged");
    };
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(manager.Push(work));
    EXPECT_TRUE(Becomes([&] { return begun == 2; }));
    // A queue made for 4 takes three waiting jobs before it refuses.
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(manager.Push(work));
    EXPECT_FALSE(manager.CanPush());
    EXPECT_FALSE(manager.Push(work));
    // Set before the notification, or woken jobs would see false and wait again. Two held and
    // three queued jobs make five.
    go = true;
    go.notify_all();
    EXPECT_TRUE(Becomes([&] { return done == 5; }));
    ThreadManager::Exit();
    EXPECT_EQ(ThreadManager::Instance(), nullptr);
}

}  // namespace
