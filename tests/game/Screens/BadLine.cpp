#include "tests/game/Screens/BadLine.h"

#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <random>
#include <thread>

#include "engine/Core/Format.h"
#include "game/Tables/Messages/ID.h"

std::function<bool(uint16_t)> BadLine(std::atomic<int>& next) {
    int delay = 0, lost = 0;
    if (const char* line = std::getenv("LINE")) std::sscanf(line, "%d,%d", &delay, &lost);
    constexpr uint16_t LastOfLogin = 9;  // whoever isn't let in can only try again
    return [&next, delay, lost, random = std::mt19937(std::random_device()())](uint16_t id) mutable {
        const auto below = [&](int end) { return std::uniform_int_distribution(0, end - 1)(random); };
        if (delay > 0) std::this_thread::sleep_for(std::chrono::milliseconds(below(delay + 1)));
        int wanted = id;
        const bool isLost = next.compare_exchange_strong(wanted, -1) || (id > LastOfLogin && below(1000) < lost);
        if (isLost) std::cerr << Engine::Format("the answer to {0} is lost", Msg::ID(id)) << std::endl;
        return isLost;
    };
}
