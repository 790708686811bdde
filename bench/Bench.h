#pragma once

#include <benchmark/benchmark.h>

// Benchmarks are Google Benchmark functions. A figure that must hold is stated beside them, against something measured
// in the same run, so that it means the same on every machine:
//     BENCHMARK(WalkComponents);
//     BENCHMARK(WalkArrays);
//     BENCH_AT_MOST(1.5, WalkComponents, WalkArrays);
//     BENCH_BUDGET(0.1, WaitingTimers);   // in yardsticks: sorting 20,000 shuffled integers is 1
// The run ends with a table of these figures, and fails when one is exceeded.
namespace Bench {
struct Limit {
    Limit(double most, const char* measured, const char* reference, double items = 1);
    double Most;
    const char* Measured;
    const char* Reference;
    double Items;  // the measured time is divided by this before it is compared
};
}  // namespace Bench

#define BENCH_AT_MOST(most, measured, reference) static const Bench::Limit limit_##measured(most, #measured, #reference)
#define BENCH_BUDGET(most, measured) static const Bench::Limit limit_##measured(most, #measured, "Yardstick")
