#pragma once

#include "engine/Core/Task.h"
#include "game/Framework/BehaviourTree/Blackboard.h"

namespace Trellisk::BehaviourTree {
class NewAINode;
}

namespace AI {

// An action component: trees call it by the name of its class. The parameters are values, so that a coroutine keeps
// them.
class IAction {
public:
    // The payload of the event that a check is asked about, or none. A node that is to end later is ended through
    // TryFinish.
    virtual Engine::Task<bool> AIDo(Engine::Ref<Trellisk::Blackboard> blackboard, std::shared_ptr<NiceData> eventData,
                                    Engine::Ref<Trellisk::BehaviourTree::NewAINode> node) = 0;

protected:
    ~IAction() = default;
};

}  // namespace AI

namespace Trellisk::BehaviourTree {

// Finds an action of an actor by name, and remembers it. The name is the class of a component with AI::IAction, or a
// registered method with the same parameters as AIDo; components of the tree's own blackboard are asked first. Methods
// answer a Task<bool> or a bool; anything else counts as true.
class AIRunFunction {
public:
    using Board = Engine::Ref<Blackboard>;
    using Node = Engine::Ref<NewAINode>;

    // No name answers true; an unknown one is logged and answers false, as does a stopped tree.
    Engine::Task<bool> RunFunction(const Engine::Ref<Logic::Actor>& actor, const std::string& name,
                                   const Board& blackboard, const std::shared_ptr<NiceData>& eventData,
                                   const Node& node);
    bool IsFound() const { return static_cast<bool>(mComponent); }
    // Whether any component could have such an action.
    static bool IsKnown(const std::string& name);

private:
    bool Find(const Logic::Actor& actor, const std::string& name, const Board& blackboard);
    Engine::Task<bool> Call(const Board& blackboard, const std::shared_ptr<NiceData>& eventData, const Node& node);

    Engine::Ref<Logic::tComponent> mComponent;
    const Engine::MethodInfo* mRunFunction = nullptr;  // null when the component is the action
    AI::IAction* m_action = nullptr;
};

}  // namespace Trellisk::BehaviourTree
