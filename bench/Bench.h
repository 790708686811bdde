#pragma once

#include <benchmark/benchmark.h>

// Benchmarks are Google Benchmark functions. A figure that must hold is stated beside them, against something measured
// in the same run, so that it means the same on every machine:
//     BENCHMARK(WalkComponents);
//     BENCHMARK(WalkArrays);
//     BENCH_AT_MOST(1.5, WalkComponents, WalkArrays);
//     BENCH_BUDGET(0.1, WaitingTimers);   // in yardsticks: sorting 20,000 shuffled integers is 1
// What counts is the processor time of all threads, which other programs hardly disturb; with ->UseRealTime() it is the
// time on the clock, for what waits or is shared out over several cores. That must not cost the battery too much:
//     BENCH_WORK_AT_MOST(1.2, SharedFrame, Frame);   // processor time in any case
// Each benchmark runs several times, and its median counts. The run ends with a table of the figures, and fails when
// one is exceeded.
namespace Bench {
struct Limit {
    enum Kind { Time, Work };
    Limit(Kind kind, double most, const char* measured, const char* reference);
    Kind Of;
    double Most;
    const char* Measured;
    const char* Reference;
};
}  // namespace Bench

#undef BENCHMARK
#define BENCHMARK(function)                                                          \
    [[maybe_unused]] static benchmark::internal::Benchmark* const bench_##function = \
        benchmark::RegisterBenchmark(#function, &function)->MeasureProcessCPUTime()

#define BENCH_AT_MOST(most, measured, reference) \
    static const Bench::Limit limit_##measured(Bench::Limit::Time, most, #measured, #reference)
#define BENCH_WORK_AT_MOST(most, measured, reference) \
    static const Bench::Limit work_##measured(Bench::Limit::Work, most, #measured, #reference)
#define BENCH_BUDGET(most, measured) BENCH_AT_MOST(most, measured, Yardstick)
