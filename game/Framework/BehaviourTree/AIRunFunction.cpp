/*
 * Resolves an action name to something callable on an actor and runs it as a Task<bool>.
 * RunFunction searches through Find only when it holds no living component of that actor;
 * otherwise it goes straight to Call. Find leaves either m_action or mRunFunction for Call,
 * together with the component that it belongs to.
 */
#include "game/Framework/BehaviourTree/AIRunFunction.h"

#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Framework/LOG.h"

namespace Trellisk::BehaviourTree {

namespace {

const Engine::MethodInfo* FindMethod(const Engine::ClassInfo* type, const std::string& name) {
    static const std::vector<const Engine::Type*> parameters = {&Engine::TypeOf<Engine::Ref<Blackboard>>(),
                                                                &Engine::TypeOf<std::shared_ptr<NiceData>>(),
                                                                &Engine::TypeOf<Engine::Ref<NewAINode>>()};
    const Engine::MethodInfo* method = type ? type->FindMethod(name) : nullptr;
    // Types are compared by address, so number, order and exact type must match. A method with the
    // right name but other parameters counts as absent.
    return method && method->Parameters == parameters ? method : nullptr;
}

bool IsKnownBelow(const Engine::ClassInfo& type, const std::string& name) {
    if (type.Name() == name || FindMethod(&type, name)) return true;
    const auto subclasses = type.Subclasses();
    return std::any_of(subclasses.begin(), subclasses.end(), [&](const auto* sub) { return IsKnownBelow(*sub, name); });
}

}  // namespace

bool AIRunFunction::IsKnown(const std::string& name) {
    return IsKnownBelow(*Engine::Classes::Find(typeid(Logic::tComponent)), name);
}

Engine::Task<bool> AIRunFunction::RunFunction(const Engine::Ref<Logic::Actor>& actor, const std::string& name,
                                              const Board& blackboard, const std::shared_ptr<NiceData>& eventData,
                                              const Node& node) {
    if (blackboard->mbStoped) return Engine::Task<bool>::From(false);
    // The name is not compared with that of the last search, so one AIRunFunction serves one name.
    // A component that was removed tests false and is searched for anew.
    if (!mComponent || mComponent->Owner() != actor) {
        mComponent = nullptr;
        if (name.empty()) return Engine::Task<bool>::From(true);
        if (!actor || !Find(*actor, name, blackboard)) {
            LOG::logError("Not found " + name + "(Blackboard, NiceData, NewAINode) of Actor "
                          + (actor.Get() ? actor->mID.dump() : "none"));
            return Engine::Task<bool>::From(false);
        }
    }
    // What an action throws before it returns its task becomes a failed task, so the caller meets
    // it like a failure inside a coroutine.
    try {
        return Call(blackboard, eventData, node);
    } catch (...) {
        Engine::Completion<bool> failed;
        failed.Fail(std::current_exception());
        return failed.Wait();
    }
}

bool AIRunFunction::Find(const Logic::Actor& actor, const std::string& name, const Board& blackboard) {
    mRunFunction = nullptr;
    const auto component = actor.GetComponent(name);
    // A class that bears the name but is no IAction leaves m_action null, and the name is then
    // tried as a method. Null also tells Call to use mRunFunction.
    m_action = dynamic_cast<AI::IAction*>(component.Get());
    if (m_action) {
        mComponent = component;
        return true;
    }
    // If two components register the name, the one with the tree's blackboard wins even when it
    // stands later in the list.
    for (const bool ownOnly : {true, false}) {
        for (const auto& candidate : actor.Components()) {
            if (ownOnly && candidate->GetAIBlackboard() != blackboard) continue;
            mRunFunction = FindMethod(candidate->Class(), name);
            if (!mRunFunction) continue;
            mComponent = candidate;
            return true;
        }
    }
    return false;
}

Engine::Task<bool> AIRunFunction::Call(const Board& blackboard, const std::shared_ptr<NiceData>& eventData,
                                       const Node& node) {
    const auto keep = mComponent;  // the action may end its own actor
    if (m_action) return m_action->AIDo(blackboard, eventData, node);
    const Engine::Value arguments[] = {blackboard, eventData, node};
    const Engine::Value result = mRunFunction->Call(*keep, arguments);
    if (const auto* later = result.TryGet<Engine::Task<bool>>()) return *later;
    return Engine::Task<bool>::From(result.AsOr<bool>(true));
}

}  // namespace Trellisk::BehaviourTree
