/*
 * Runs registered behaviours by name. Both managers look theirs up through Find, which logs a
 * failure, and hand back what they found.
 */
#include "game/DuveDez/Varnok/Behaviors/Behavior.h"

#include "game/DotsBase/LogManager.h"

namespace Varnok {
namespace {

template <class B>
Engine::Ref<B> Find(const std::string& runner, const std::string& name) {
    if (name.empty()) {
        LogManager::Error(runner + " trigger a null name behavior!");
        return {};
    }
    auto found = BehaviorFactory<B>::Instance().GetBehavior(name);
    if (!found) LogManager::Error(runner + " trigger an unregistered behavior: " + name);
    return found;
}

}  // namespace

BehaviorBase::BehaviorBase(std::string name) : m_Name(std::move(name)) {
    // This only logs. The object is still made, but Find turns an empty name away before it looks.
    if (m_Name.empty()) LogManager::Error("Behavior of a null name!");
}

Engine::Ref<Behavior<>> BehaviorManager::Trigger(const std::string& name) {
    auto found = Find<Behavior<>>("BehaviorManager", name);
    if (found) found->Trigger();
    return found;
}

Engine::Ref<BehaviorLua> BehaviorLuaManager::Trigger(const std::string& name, std::span<const Engine::Value> args) {
    auto found = Find<BehaviorLua>("BehaviorLua", name);
    if (!found) return {};
    // Nothing runs here, yet the behaviour is still returned, so a result doesn't prove that it
    // ran.
    if (args.size() > 8) {
        LogManager::Error("BehaviorLua trigger parameters of the largest only 8");
    } else {
        // The behaviour may write to its arguments, and the caller's are const.
        std::vector<Engine::Value> copies(args.begin(), args.end());
        found->Trigger(copies);
    }
    return found;
}

}  // namespace Varnok
