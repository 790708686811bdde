/*
 * Compares StringConverter's list parsing with a bare from_chars loop. Both walk the same texts,
 * which are made on first use and then kept, and both build a vector of numbers for each text.
 */
#include <charconv>

#include "bench/Bench.h"
#include "game/Basics/Text/StringConverter.h"

using namespace Varnok;

namespace {

// 1 MB of id lists, as the config tables hold them.
const std::vector<std::string>& Lists() {
    static const auto lists = [] {
        std::vector<std::string> made;
        // A fixed start makes the ids the same in every run, with unsigned wraparound as part of
        // the sequence. The first step gives 1015568748, so the first id is 568748.
        uint32_t id = 1;
        for (size_t size = 0; size < 1 << 20; size += made.back().size()) {
            std::string list;
            for (int i = 0; i < 40; ++i) list += std::to_string((id = id * 1664525 + 1013904223) % 1'000'000) + ",";
            list.pop_back();
            made.push_back(std::move(list));
        }
        return made;
    }();
    return lists;
}

void ParseNumberLists(benchmark::State& state) {
    for (auto _ : state)
        for (const std::string& text : Lists()) benchmark::DoNotOptimize(StringConverter::ParseListAny<int32_t>(text));
}
BENCHMARK(ParseNumberLists)->Unit(benchmark::kMillisecond);

void SplitAndNumberByHand(benchmark::State& state) {
    for (auto _ : state) {
        for (const std::string& text : Lists()) {
            std::vector<int32_t> numbers;
            const char* at = text.data();
            const char* const end = at + text.size();
            while (at < end) {
                int32_t number = 0;
                // Steps over the comma. In "12,7" parsing stops at index 2 and goes on at 3; after
                // the 7 the pointer is past the end, which ends the loop.
                at = std::from_chars(at, end, number).ptr + 1;
                numbers.push_back(number);
            }
            benchmark::DoNotOptimize(numbers);
        }
    }
}
BENCHMARK(SplitAndNumberByHand)->Unit(benchmark::kMillisecond);

BENCH_AT_MOST(3, ParseNumberLists, SplitAndNumberByHand);

}  // namespace
