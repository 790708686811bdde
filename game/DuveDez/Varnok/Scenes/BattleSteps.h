#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "game/DuveDez/Varnok/Events/Hook.h"

namespace Varnok {

// The steps by which a battle is set up, started and taken down. SceneStateVarnok holds their order; who owns a step
// brings it by name, once, in his own .cpp file:
//     static const bool s_joined = BattleSteps::Bring("SoldierManager.Exit", &SoldierManager::Exit);
// What the battle is about stands in InGamingData. A step that takes time returns a Task. One that nobody has brought,
// or that fails, leaves a line in the log and holds nothing up.
class BattleSteps {
public:
    using Names = std::initializer_list<const char*>;

    template <class F>
    static bool Bring(const char* name, F function) {
        Hook<>& step = Step(name);
        if (step.IsFilled()) NoteMistake(std::string(name) + " is brought twice");
        return step.Fill(std::move(function));
    }
    static void Run(Names names) {
        for (const char* name : names) Wait(name);
    }
    static Engine::Task<> Wait(const char* name);

    // Steps that were brought twice, or that no battle has asked for: misspelt ones, once all kinds of battles have
    // run.
    static std::vector<std::string> Mistakes();

    static Hook<>& Step(const char* name);

private:
    static void NoteMistake(std::string mistake);
};

}  // namespace Varnok
