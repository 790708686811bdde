/*
 * Runs the benchmarks and turns the limits declared beside them into an exit code. Limits enter
 * themselves in a list when they are constructed; main widens the filter by their references, runs
 * the benchmarks with a Collector, and then divides the median of each measured benchmark by that
 * of its reference. A ratio above its limit or a failed benchmark makes the program return 1.
 */
#include <algorithm>
#include <cstdio>
#include <map>
#include <numeric>
#include <random>
#include <string>
#include <vector>

#include "bench/Bench.h"

namespace {

// Built at first use, because limits in other source files register during static initialisation,
// whose order between files is open.
std::vector<Bench::Limit>& Limits() {
    static std::vector<Bench::Limit> limits;
    return limits;
}

// The unit in which budgets are given: it makes figures of different machines comparable.
void Yardstick(benchmark::State& state) {
    std::vector<int32_t> shuffled(20000);
    std::iota(shuffled.begin(), shuffled.end(), 0);
    std::shuffle(shuffled.begin(), shuffled.end(), std::mt19937(1));
    for (auto _ : state) {
        // The copy is part of the timing; without it later rounds would sort what is sorted
        // already.
        auto numbers = shuffled;
        std::sort(numbers.begin(), numbers.end());
        benchmark::DoNotOptimize(numbers.data());
    }
}
BENCHMARK(Yardstick);

// Google Benchmark 1.8 calls it otherwise than earlier ones.
template <class Run>
bool HasFailed(const Run& run) {
    // Only in a template is the branch not taken left uncompiled, and each version of the library
    // has just one of the two fields.
    if constexpr (requires { run.error_occurred; })
        return run.error_occurred;
    else
        return run.skipped;
}

// Keeps the median of each benchmark, and shows nothing else.
class Collector : public benchmark::ConsoleReporter {
public:
    Collector() : ConsoleReporter(OO_None) {}

    struct Figure {
        double Time, Work;  // in seconds
    };
    std::map<std::string, Figure> Figures;
    bool Good = true;  // none has failed

    void ReportRuns(const std::vector<Run>& runs) override {
        std::vector<Run> shown;
        for (const Run& run : runs)
            if (HasFailed(run) || run.repetitions <= 1 || run.aggregate_name == "median") shown.push_back(run);
        ConsoleReporter::ReportRuns(shown);
        for (const Run& run : shown) {
            if (HasFailed(run)) {
                // A failed run leaves no figure here, so it has to reach the exit code by this
                // flag.
                Good = false;
                continue;
            }
            const double unit = benchmark::GetTimeUnitMultiplier(run.time_unit);
            // Times come in the unit of the benchmark: 250 µs / 1e6 = 0.00025 s.
            const double clock = run.GetAdjustedRealTime() / unit, work = run.GetAdjustedCPUTime() / unit;
            const std::string& type = run.run_name.time_type;
            const bool byClock = type.find("real_time") != type.npos || type.find("manual_time") != type.npos;
            Figures[run.run_name.function_name] = {byClock ? clock : work, work};
        }
    }
};

}  // namespace

Bench::Limit::Limit(Kind kind, double most, const char* measured, const char* reference)
    : Of(kind), Most(most), Measured(measured), Reference(reference) {
    Limits().push_back(*this);
}

int main(int argc, char** argv) {
    // A filter picks benchmarks; what they are compared with has to run too.
    std::vector<std::string> arguments(argv, argv + argc);
    for (std::string& argument : arguments) {
        const std::string option = "--benchmark_filter=";
        if (!argument.starts_with(option)) continue;
        // Asking for AskTheFacade becomes AskTheFacade|AskTheWorld, as the filter is a regular
        // expression.
        const std::string wanted = argument.substr(option.size());
        for (const Bench::Limit& limit : Limits())
            if (std::string(limit.Measured).find(wanted) != std::string::npos)
                argument += "|" + std::string(limit.Reference);
    }
    // Put before the caller's options, so that a later one of the same name wins.
    arguments.insert(arguments.begin() + 1, {"--benchmark_repetitions=5", "--benchmark_min_time=0.1"});
    // Taken only now: the appending and inserting above may move the characters.
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    int count = static_cast<int>(pointers.size());
    benchmark::Initialize(&count, pointers.data());

    Collector collector;
    benchmark::RunSpecifiedBenchmarks(&collector);

    bool good = collector.Good;
    for (const Bench::Limit& limit : Limits()) {
        const auto measured = collector.Figures.find(limit.Measured),
                   reference = collector.Figures.find(limit.Reference);
        // A filter may have left out either side.
        if (measured == collector.Figures.end() || reference == collector.Figures.end()) continue;
        const bool isWork = limit.Of == Bench::Limit::Work;
        const double ratio =
            isWork ? measured->second.Work / reference->second.Work : measured->second.Time / reference->second.Time;
        std::printf("%-30s %-10s %9.3f x %-30s limit %7.3f  %s\n", limit.Measured, isWork ? "processor" : "", ratio,
                    limit.Reference, limit.Most, ratio <= limit.Most ? "ok" : "EXCEEDED");
        good = good && ratio <= limit.Most;
    }
    return good ? 0 : 1;
}
