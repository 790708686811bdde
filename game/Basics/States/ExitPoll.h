#pragma once

#include <functional>

#include "engine/Core/Task.h"

// Waiting for a state whose work goes on after its exit.
namespace Varnok::ExitPoll {

// Asks every 100 ms of game time. A state that takes very long is reported in the log, and waited for all the same.
Engine::Task<> Wait(const Engine::Counted& state, const std::function<bool()>& hasFinished);

void LogEnd(const Engine::Counted& old, const Engine::Counted& next);

}  // namespace Varnok::ExitPoll
