/*
 * Measures scene objects and frames at a size of 10,000. One benchmark creates named children
 * under a root, finds each by name and destroys them all within the timed loop. The other two
 * build their scene first and time nothing but frames, with pending tasks and timers in one and
 * updating components in the other. Both of these run under a manual clock and reset the scenes at
 * the end, so the next benchmark doesn't inherit their objects.
 */
#include "bench/Bench.h"
#include "engine/Core/Task.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"

using namespace Engine;

namespace {

constexpr int Count = 10000;

class Ticker : public Component {
public:
    // DoNotOptimize keeps the increment alive, so an update has an effect that the compiler can't
    // drop.
    void Update() override { benchmark::DoNotOptimize(++Ticks); }
    void Tick() {}
    int Ticks = 0;
};
ENGINE_REGISTER(Ticker, Component).Method("Tick", &Ticker::Tick);

void CreateFindDestroyObjects(benchmark::State& state) {
    for (auto _ : state) {
        const Ref<SceneObject> root = SceneObject::Create("root");
        for (int i = 0; i < Count; ++i) SceneObject::Create("object " + std::to_string(i), root.Get());
        int found = 0;
        for (int i = 0; i < Count; ++i)
            found += static_cast<bool>(SceneObject::FindActive("object " + std::to_string(i)));
        if (found != Count) state.SkipWithError("objects are missing");
        // The loop below walks a copy with references of its own, so destroying a child can't
        // disturb the list being walked.
        const std::vector<Ref<SceneObject>> children(root->Children().begin(), root->Children().end());
        for (const auto& child : children) child->Destroy();
        SceneObject::DestroyMarked();
        if (root->ChildCount()) state.SkipWithError("objects are left");
        root->DestroyNow();
    }
}
BENCHMARK(CreateFindDestroyObjects);
BENCH_BUDGET(20, CreateFindDestroyObjects);

// A frame in which everything waits.
void WaitingTasksAndTimers(benchmark::State& state) {
    const Time::Manual clock;
    const Ref<Ticker> host = SceneObject::Create("host")->AddComponent<Ticker>();
    // Holds the tasks through the timed loop.
    std::vector<Task<>> delays;
    for (int i = 0; i < Count; ++i) {
        delays.push_back(Tasks::Delay(1000000 + i));
        host->Invoke("Tick", 1000 + i);
    }
    for (auto _ : state) Frame::Run();
    Scenes::Reset();
}
BENCHMARK(WaitingTasksAndTimers);
BENCH_BUDGET(0.1, WaitingTasksAndTimers);

void UpdateComponents(benchmark::State& state) {
    const Time::Manual clock;
    for (int i = 0; i < Count; ++i) SceneObject::Create("object")->AddComponent<Ticker>();
    for (auto _ : state) Frame::Run();
    Scenes::Reset();
}
BENCHMARK(UpdateComponents);

}  // namespace
