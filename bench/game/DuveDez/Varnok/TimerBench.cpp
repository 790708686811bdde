#include "bench/Bench.h"
#include "game/DuveDez/Varnok/Containers/ListPool.h"
#include "game/DuveDez/Varnok/Timers/TimerManager.h"

using namespace Varnok;

namespace {

// --- A frame in which nothing is due costs the same, however many timers wait.

void TickWithWaiting(benchmark::State& state, uint32_t timers) {
    TimerCommonController clock;
    int calls = 0;
    for (uint32_t i = 0; i < timers; ++i) clock.AddTimer(1000000 + i * 7919 % 100000, [&] { ++calls; });
    for (auto _ : state) clock.Tick();
    if (calls) state.SkipWithError("a timer came too early");
}
void TickWith10Waiting(benchmark::State& state) {
    TickWithWaiting(state, 10);
}
BENCHMARK(TickWith10Waiting);
void TickWith100000Waiting(benchmark::State& state) {
    TickWithWaiting(state, 100000);
}
BENCHMARK(TickWith100000Waiting);
BENCH_AT_MOST(1.3, TickWith100000Waiting, TickWith10Waiting);

// --- A pooled list is cheaper than a new one, for a handful of hits.

constexpr int Hits = 12;

void BorrowList(benchmark::State& state) {
    for (auto _ : state) {
        const auto hits = ListPool<int>::Borrow();
        for (int i = 0; i < Hits; ++i) hits->push_back(i);
        benchmark::DoNotOptimize(hits->data());
    }
}
BENCHMARK(BorrowList);
void NewList(benchmark::State& state) {
    for (auto _ : state) {
        std::vector<int> hits;
        for (int i = 0; i < Hits; ++i) hits.push_back(i);
        benchmark::DoNotOptimize(hits.data());
    }
}
BENCHMARK(NewList);
BENCH_AT_MOST(1, BorrowList, NewList);

}  // namespace
