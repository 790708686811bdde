/*
 * Checks by ratios that timers stay cheap when many of them wait, and that pooled lists beat new
 * ones. The timer benchmarks come in pairs that run the same routine with few and with many
 * timers; each limit compares the two of a pair, so no absolute time matters.
 */
#include "bench/Bench.h"
#include "game/Basics/Containers/ListPool.h"
#include "game/Basics/Timers/TimerManager.h"

using namespace Varnok;

namespace {

// --- A frame in which nothing is due costs the same, however many timers wait.

void TickWithWaiting(benchmark::State& state, uint32_t timers) {
    TimerCommonController clock;
    int calls = 0;
    // 7919 and 100000 share no factor, so up to 100000 delays all differ and come in mixed order:
    // timer 13 gets 1000000 + 2947.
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

// --- A timer is found by its id at once.

void AddAndRemoveAmong(benchmark::State& state, uint32_t timers) {
    TimerCommonController clock;
    std::vector<uint32_t> ids;
    for (uint32_t i = 0; i < timers; ++i) ids.push_back(clock.AddTimer(1000 + i * 7919 % 100000, [] {}));
    size_t next = 0;
    for (auto _ : state) {
        clock.RemoveTimer(ids[next]);
        // The old id still stands in its slot and scatters the new delay; the number of waiting
        // timers stays the same.
        ids[next] = clock.AddTimer(1000 + ids[next] * 7919 % 100000, [] {});
        next = (next + 1) % ids.size();
    }
}
void AddAndRemoveAmong100(benchmark::State& state) {
    AddAndRemoveAmong(state, 100);
}
BENCHMARK(AddAndRemoveAmong100);
void AddAndRemoveAmong10000(benchmark::State& state) {
    AddAndRemoveAmong(state, 10000);
}
BENCHMARK(AddAndRemoveAmong10000);
// A hundred times the timers may cost four times as much, which leaves no room for a search
// through all.
BENCH_AT_MOST(4, AddAndRemoveAmong10000, AddAndRemoveAmong100);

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
