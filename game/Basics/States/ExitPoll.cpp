/*
 * Turns repeated polling of a function into a task: Wait starts a routine that shares a completion
 * with it, and the routine settles that completion once the function returns true, or fails it
 * with what the function threw.
 */
#include "game/Basics/States/ExitPoll.h"

#include "engine/Core/Type.h"
#include "engine/Scene/Routine.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

constexpr double Interval = 0.1;
constexpr int ChecksUntilReport = 100;

Engine::Routine Poll(std::string state, std::function<bool()> hasFinished, Engine::Completion<> finished) {
    try {
        for (int checks = 1;; ++checks) {
            co_yield Engine::Wait::ForSeconds(Interval);
            if (hasFinished()) break;
            // Equality reports once: 100 checks at 0.1 seconds make the 10 seconds that the text
            // names.
            if (checks == ChecksUntilReport)
                LogManager::Error(state + " has not finished its exit after 10 seconds: the next state waits");
        }
    } catch (...) {
        finished.Fail(std::current_exception());
        co_return;
    }
    finished.Settle();
}

}  // namespace

Engine::Task<> ExitPoll::Wait(const Engine::Counted& state, const std::function<bool()>& hasFinished) {
    const Engine::Completion<> finished;
    // The routine gets the name and a copy of the function, so it needs neither the state nor the
    // caller's function object later.
    Engine::Routines::Start(Engine::Routines::Host(), Poll(Engine::ShortName(typeid(state)), hasFinished, finished),
                            "ExitPoll");
    return finished.Wait();
}

void ExitPoll::LogEnd(const Engine::Counted& old, const Engine::Counted& next) {
    LOG::log(" ---> Wait finish exist and enter next " + Engine::ShortName(typeid(old)) + " Exit > Enter "
             + Engine::ShortName(typeid(next)));
}

}  // namespace Varnok
