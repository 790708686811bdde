/*
 * Times how long many tweens and skeleton animations take to advance, without drawing them. The
 * tween benchmarks set a manual clock forward, open a frame with Time::BeginFrame and then call
 * Tweens::Advance, so a simulated step has the same length on a slow and a fast machine. Skeleton
 * players are simply given a sixtieth of a second.
 */
#include "bench/Bench.h"
#include "engine/Animation/SkeletonPlayer.h"
#include "engine/Core/Time.h"
#include "engine/Tween/Tween.h"

using namespace Engine;

namespace {

struct Node : Counted {
    Vector3 Position;
};

// One frame of 5,000 moves, each on an object of its own.
void MovingTweens(benchmark::State& state) {
    Time::Manual clock;
    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < 5000; ++i) {
        nodes.push_back(Make<Node>());
        // Endless moves keep the number at 5,000 however many frames are run. The callback holds a
        // bare pointer, which the Ref in nodes keeps valid.
        Tweens::Start(nodes.back(), Vector3(), Vector3(1), 1, TweenClock::Real,
                      [node = nodes.back().Get()](Vector3 v) { node->Position = v; },
                      {.Passes = TweenOptions::Endless, .Loop = TweenLoop::BackAndForth});
    }
    for (auto _ : state) {
        clock.Advance(1.0 / 60);
        Time::BeginFrame();
        Tweens::Advance();
    }
    // The tweens live outside this function, so they are cleared while the nodes still exist.
    Tweens::Clear();
}
BENCHMARK(MovingTweens);
BENCH_BUDGET(0.3, MovingTweens);

// One fixed step in which 200 objects get a new move of a second, while the 50 before it run on.
void RestartedTweens(benchmark::State& state) {
    Time::Manual clock;
    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < 200; ++i) nodes.push_back(Make<Node>());
    const auto step = [&] {
        for (const auto& node : nodes)
            Tweens::Start(node, node->Position, Vector3(1), 1, TweenClock::Real,
                          [node = node.Get()](Vector3 v) { node->Position = v; });
        clock.Advance(Time::FixedStep);
        Time::BeginFrame();
        Tweens::Advance();
    };
    // Brings the load to its steady level of about 200 * 50 = 10,000 moves before the timing
    // starts.
    for (int i = 0; i < 100; ++i) step();
    for (auto _ : state) step();
    Tweens::Clear();
}
BENCHMARK(RestartedTweens);
BENCH_BUDGET(1, RestartedTweens);

// One frame of 500 walking figures.
void WalkingSkeletons(benchmark::State& state) {
    std::vector<std::unique_ptr<SkeletonPlayer>> players;
    for (int i = 0; i < 500; ++i) {
        players.push_back(std::make_unique<SkeletonPlayer>("CharacterSpine/" + std::to_string(i % 20)));
        players.back()->Play(0, "move", true);
        // Starts are 0.01 s apart, from 0 to 4.99 s, so the figures are not all in the same pose.
        players.back()->Advance(i * 0.01f);
    }
    for (auto _ : state)
        for (const auto& player : players) player->Advance(1.0f / 60);
}
BENCHMARK(WalkingSkeletons);
BENCH_BUDGET(0.3, WalkingSkeletons);

}  // namespace
