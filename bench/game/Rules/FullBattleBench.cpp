#include <cstdio>
#include <filesystem>

#include "bench/Bench.h"

namespace {

// A minute of a whole battle, its screen and a player included, with 1,000 monsters and 500 shots on one core. It needs
// a process of its own; PaintBattle tells what its picture costs.
struct Frames {
    double Mean = 0, Slowest = 0;  // milliseconds

    static const Frames& Measured() {
        static const Frames frames = [] {
            Frames measured;
            const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "levels";
            FILE* const told = popen((program.string() + " --speed 4").c_str(), "r");
            if (!told) return measured;
            if (std::fscanf(told, "%lf %lf", &measured.Mean, &measured.Slowest) != 2) measured = {};
            pclose(told);
            return measured;
        }();
        return frames;
    }
};

void Report(benchmark::State& state, double milliseconds) {
    for ([[maybe_unused]] auto _ : state) {
        if (milliseconds == 0) return state.SkipWithError("the battle wasn't played");
        state.SetIterationTime(milliseconds / 1000);
    }
}

void FullBattleFrame(benchmark::State& state) {
    Report(state, Frames::Measured().Mean);
}
BENCHMARK(FullBattleFrame)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(4, FullBattleFrame);

void SlowestFullBattleFrame(benchmark::State& state) {
    Report(state, Frames::Measured().Slowest);
}
BENCHMARK(SlowestFullBattleFrame)->UseManualTime()->Iterations(1)->Unit(benchmark::kMicrosecond);
BENCH_BUDGET(12, SlowestFullBattleFrame);

}  // namespace
