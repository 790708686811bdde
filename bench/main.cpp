#include <algorithm>
#include <cstdio>
#include <map>
#include <numeric>
#include <random>
#include <string>
#include <vector>

#include "bench/Bench.h"

namespace {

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
        auto numbers = shuffled;
        std::sort(numbers.begin(), numbers.end());
        benchmark::DoNotOptimize(numbers.data());
    }
}
BENCHMARK(Yardstick);

// Keeps the best time of each benchmark: the one that other work on the machine disturbed least.
class Collector : public benchmark::ConsoleReporter {
public:
    void ReportRuns(const std::vector<Run>& runs) override {
        ConsoleReporter::ReportRuns(runs);
        for (const Run& run : runs) {
            if (run.error_occurred || run.run_type != Run::RT_Iteration) continue;
            const double time = run.GetAdjustedRealTime() / benchmark::GetTimeUnitMultiplier(run.time_unit);
            auto [entry, added] = Seconds.try_emplace(run.run_name.function_name, time);
            if (!added) entry->second = std::min(entry->second, time);
        }
    }
    std::map<std::string, double> Seconds;
};

}  // namespace

Bench::Limit::Limit(double most, const char* measured, const char* reference, double items)
    : Most(most), Measured(measured), Reference(reference), Items(items) {
    Limits().push_back(*this);
}

int main(int argc, char** argv) {
    // A filter picks benchmarks; what they are compared with has to run too.
    std::vector<std::string> arguments(argv, argv + argc);
    for (std::string& argument : arguments) {
        const std::string option = "--benchmark_filter=";
        if (!argument.starts_with(option)) continue;
        const std::string wanted = argument.substr(option.size());
        for (const Bench::Limit& limit : Limits())
            if (std::string(limit.Measured).find(wanted) != std::string::npos)
                argument += "|" + std::string(limit.Reference);
    }
    std::vector<char*> pointers;
    for (std::string& argument : arguments) pointers.push_back(argument.data());
    int count = static_cast<int>(pointers.size());
    benchmark::Initialize(&count, pointers.data());

    Collector collector;
    benchmark::RunSpecifiedBenchmarks(&collector);

    bool good = true;
    for (const Bench::Limit& limit : Limits()) {
        const auto measured = collector.Seconds.find(limit.Measured),
                   reference = collector.Seconds.find(limit.Reference);
        if (measured == collector.Seconds.end() || reference == collector.Seconds.end()) continue;
        const double ratio = measured->second / limit.Items / reference->second;
        std::printf("%-40s %9.3f x %-30s limit %7.3f  %s\n", limit.Measured, ratio, limit.Reference, limit.Most,
                    ratio <= limit.Most ? "ok" : "EXCEEDED");
        good = good && ratio <= limit.Most;
    }
    return good ? 0 : 1;
}
