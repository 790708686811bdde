/*
 * Logs an empty name but still builds the behaviour, though FindBehavior refuses empty names, so
 * no trigger by name can reach it.
 */
#include "game/Basics/Behaviors/Behavior.h"

namespace Varnok {

BehaviorBase::BehaviorBase(std::string name) : TBehaviorBase(std::move(name)) {
    if (Name().empty()) LogManager::Error("Behavior of a null name!");
}

Engine::Ref<BehaviorLua> BehaviorLuaManager::Trigger(const std::string& name, ArgumentList args) {
    const auto found = FindBehavior<BehaviorLua>("BehaviorLua", name);
    if (found && CheckCount(args, "BehaviorLua trigger")) found->Trigger(args);
    return found;
}

}  // namespace Varnok
