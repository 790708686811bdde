#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"

#include <map>
#include <set>

namespace Varnok {
namespace {

std::set<std::string>& Asked() {
    static std::set<std::string> asked;
    return asked;
}
std::map<std::string, Hook<>>& All() {
    static std::map<std::string, Hook<>> all;
    return all;
}

}  // namespace

Hook<>& BattleSteps::Step(const char* name) {
    return All().try_emplace(name, name).first->second;
}

Engine::Task<> BattleSteps::Wait(const char* name) {
    Asked().insert(name);
    return Step(name)();
}

std::vector<std::string> BattleSteps::NeverAsked() {
    std::vector<std::string> names;
    for (const auto& [name, step] : All())
        if (step.IsFilled() && !Asked().contains(name)) names.push_back(name);
    return names;
}

}  // namespace Varnok
