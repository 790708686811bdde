#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <string>

#include "bench/Bench.h"

namespace {

// The seconds from the start of the program until it has written that line; 0 when it ends before.
double SecondsUntil(const std::string& line) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tovenkar";
    int pipe[2];
    if (pipe2(pipe, O_CLOEXEC) != 0) return 0;
    const auto start = std::chrono::steady_clock::now();
    const pid_t game = fork();
    if (game == 0) {
        dup2(pipe[1], STDERR_FILENO);
        execl(program.c_str(), "tovenkar", "--headless", "--silent", "--frames", "3000", nullptr);
        _exit(1);
    }
    close(pipe[1]);
    std::string said;
    char part[4096];
    for (ssize_t count = 1; count > 0 && said.find(line) == said.npos;)
        if ((count = read(pipe[0], part, sizeof part)) > 0) said.append(part, static_cast<size_t>(count));
    const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    close(pipe[0]);
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    return said.find(line) == said.npos ? 0 : taken.count();
}

void StartToLogin(benchmark::State& state) {
    for ([[maybe_unused]] auto _ : state) {
        const double seconds = SecondsUntil("加载Login 完成: True");
        if (seconds == 0) return state.SkipWithError("the game didn't get to the login scene");
        state.SetIterationTime(seconds);
    }
}
BENCHMARK(StartToLogin)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

// Much of the start waits for frames, and for the player to read the health notice: 1.5 s that no machine shortens.
void LongestStart(benchmark::State& state) {
    for ([[maybe_unused]] auto _ : state) state.SetIterationTime(3.5);
}
BENCHMARK(LongestStart)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCH_AT_MOST(1, StartToLogin, LongestStart);

}  // namespace
