#include <cstdio>
#include <filesystem>

#include "bench/Bench.h"
#include "engine/Core/Format.h"

namespace {

// A minute of a whole battle, its screen and a player included, with 1,000 monsters and 500 shots on one core, or with
// those of the first level alone. It needs a process of its own; PaintBattle tells what its picture costs.
struct Frames {
    double Mean = 0, Slowest = 0;  // milliseconds of processor time, on all cores together

    Frames(int monsters, int workers) {
        const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "levels";
        const std::string order =
            Engine::Format("{0} --speed 4 --monsters {1} --workers {2}", program.string(), monsters, workers);
        FILE* const told = popen(order.c_str(), "r");
        if (!told) return;
        if (std::fscanf(told, "%lf %lf", &Mean, &Slowest) != 2) Mean = Slowest = 0;
        pclose(told);
    }
};

const Frames& Crowded() {
    static const Frames frames(1000, 1);
    return frames;
}

void Report(benchmark::State& state, double milliseconds) {
    for ([[maybe_unused]] auto _ : state) {
        if (milliseconds == 0) return state.SkipWithError("the battle wasn't played");
        state.SetIterationTime(milliseconds / 1000);
    }
}

#define BENCHMARK_FRAMES(function) BENCHMARK(function)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond)

void FullBattleFrame(benchmark::State& state) {
    Report(state, Crowded().Mean);
}
BENCHMARK_FRAMES(FullBattleFrame);
BENCH_BUDGET(4, FullBattleFrame);

void SlowestFullBattleFrame(benchmark::State& state) {
    Report(state, Crowded().Slowest);
}
BENCHMARK_FRAMES(SlowestFullBattleFrame);
BENCH_BUDGET(12, SlowestFullBattleFrame);

// More cores may make it faster, but not warm the phone.
void FullBattleFrameOnEightCores(benchmark::State& state) {
    static const Frames frames(1000, 8);
    Report(state, frames.Mean);
}
BENCHMARK_FRAMES(FullBattleFrameOnEightCores);
BENCH_AT_MOST(1.3, FullBattleFrameOnEightCores, FullBattleFrame);

void StoryBattleFrame(benchmark::State& state) {
    static const Frames frames(0, 1);
    Report(state, frames.Mean);
}
BENCHMARK_FRAMES(StoryBattleFrame);

void StoryBattleFrameOnEightCores(benchmark::State& state) {
    static const Frames frames(0, 8);
    Report(state, frames.Mean);
}
BENCHMARK_FRAMES(StoryBattleFrameOnEightCores);
BENCH_AT_MOST(1.3, StoryBattleFrameOnEightCores, StoryBattleFrame);

}  // namespace
