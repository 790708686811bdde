#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Core/ClockShift.h"
#include "engine/Core/Date.h"
#include "tests/ProjectRoot.h"

std::string ProjectRoot() {
    return PROJECT_ROOT;
}

// Whatever the machine's clock shows, and wherever it stands, tests begin on a Wednesday in the middle of a month and
// of a season, at ten in the morning on the server's wall. The processes that a test starts go on from there.
static void BeginTheDay() {
    constexpr const char* Ahead = "TESTS_CLOCK_AHEAD";
    const Engine::DateTime start(2026, 11, 11, 2);
    setenv(Ahead, std::to_string(start.UnixSeconds() - Engine::UtcSeconds()).c_str(), false);
    Engine::SetClockAhead(std::stoll(std::getenv(Ahead)));
    setenv("TZ", "UTC", true);
}

int main(int argc, char** argv) {
    BeginTheDay();
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
