/*
 * Sums up measured time by name and prints the costliest names as averages over the counted
 * frames. Spans feed Add, CountFrame supplies the divisor and Table reads both; the sums are never
 * reset and have no lock.
 */
#include "engine/Core/Timing.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <vector>

namespace Engine {
namespace {

struct Sum {
    std::chrono::steady_clock::duration All{}, Longest{};
};
// The transparent comparison lets Add look up a string_view without building a string.
std::map<std::string, Sum, std::less<>> s_sums;
int64_t s_frames = 0;

double Milliseconds(std::chrono::steady_clock::duration time) {
    return std::chrono::duration<double, std::milli>(time).count();
}

}  // namespace

void Timing::Add(std::string_view what, std::chrono::steady_clock::duration time) {
    auto found = s_sums.find(what);
    if (found == s_sums.end()) found = s_sums.emplace(what, Sum()).first;
    found->second.All += time;
    found->second.Longest = std::max(found->second.Longest, time);
}

void Timing::CountFrame() {
    ++s_frames;
}

std::string Timing::Table() {
    constexpr size_t Most = 40;
    // The names are views of the map's keys, which stay in place while the table is made.
    std::vector<std::pair<std::string_view, Sum>> sums(s_sums.begin(), s_sums.end());
    std::ranges::sort(sums, [](const auto& a, const auto& b) { return a.second.All > b.second.All; });
    sums.resize(std::min(sums.size(), Most));
    std::string table = "  ms a frame   at most  in " + std::to_string(s_frames) + " frames\n";
    for (const auto& [what, sum] : sums) {
        char line[200];
        // The max keeps the average defined before the first counted frame.
        std::snprintf(line, sizeof line, "%12.3f %9.2f  %.*s\n",
                      Milliseconds(sum.All) / double(std::max<int64_t>(s_frames, 1)), Milliseconds(sum.Longest),
                      static_cast<int>(what.size()), what.data());
        table += line;
    }
    return table;
}

}  // namespace Engine
