/*
 * Keeps one hook per step name, along with the names that battles have asked for and the mistakes
 * noted. Steps are brought by static initializers in other files, in no fixed order, so each
 * container lives in a function and is built at first use.
 */
#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"

#include <map>
#include <set>

namespace Varnok {
namespace {

std::set<std::string>& Asked() {
    static std::set<std::string> asked;
    return asked;
}
std::vector<std::string>& Noted() {
    static std::vector<std::string> mistakes;
    return mistakes;
}
std::map<std::string, Hook<>>& All() {
    static std::map<std::string, Hook<>> all;
    return all;
}

}  // namespace

Hook<>& BattleSteps::Step(const char* name) {
    // Makes an empty hook at the first mention, whether by Bring or Wait; later calls get the same
    // one.
    return All().try_emplace(name, name).first->second;
}

Engine::Task<> BattleSteps::Wait(const char* name) {
    Asked().insert(name);
    return Step(name)();
}

void BattleSteps::NoteMistake(std::string mistake) {
    Noted().push_back(std::move(mistake));
}

std::vector<std::string> BattleSteps::Mistakes() {
    std::vector<std::string> mistakes = Noted();
    for (const auto& [name, step] : All())
        if (step.IsFilled() && !Asked().contains(name)) mistakes.push_back("no battle asks for " + name);
    return mistakes;
}

}  // namespace Varnok
