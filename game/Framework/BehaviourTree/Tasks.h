#pragma once
// In reserve: for graphs whose work runs frame by frame; the game's trees call actions by name.

#include "engine/Scene/SceneObject.h"
#include "game/Framework/BehaviourTree/BehaviourTree.h"

// Pieces of work for graphs.
namespace Trellisk {

class Task;

// A field of a task that is bound or checked before the task runs.
class TaskField {
public:
    explicit TaskField(Task* task);
    virtual std::string Bind(const Engine::Ref<Engine::Component>& agent, const Engine::Ref<Blackboard>& board) = 0;

protected:
    ~TaskField() = default;
};

// A value of its own, or the entry of the blackboard that dataName names.
template <class T>
class BBValue final : public TaskField {
public:
    BBValue(Task* task, const char* field, bool required = false)
        : TaskField(task), m_field(field), m_required(required) {}

    std::string dataName;

    T Get() const { return !dataName.empty() && m_board ? m_board->GetDataValue<T>(dataName) : m_value; }
    void Set(T value) {
        if (dataName.empty())
            m_value = std::move(value);
        else if (m_board)
            m_board->SetDataValue(dataName, std::move(value));
        else
            Engine::Log::Error("BBValue has neither linked data, nor blackboard");
    }
    std::string ToString() const {
        return "'<b>" + (dataName.empty() ? Engine::Value(m_value).Text() : "$" + dataName) + "</b>'";
    }
    std::string Bind(const Engine::Ref<Engine::Component>&, const Engine::Ref<Blackboard>& board) override {
        m_board = board;
        return m_required && Get() == T() ? "A required value is not set! Field: '" + m_field + "'" : std::string();
    }

private:
    const std::string m_field;
    const bool m_required;
    T m_value{};
    Engine::Ref<Blackboard> m_board;
};

// A component of the agent's object.
template <class T>
class FromAgent final : public TaskField {
public:
    explicit FromAgent(Task* task) : TaskField(task) {}
    T* operator->() const { return &*m_component; }
    std::string Bind(const Engine::Ref<Engine::Component>& agent, const Engine::Ref<Blackboard>&) override {
        m_component = agent->Object().template GetComponent<T>();
        return m_component ? std::string() : "the agent has no " + Engine::ShortName(typeid(T));
    }

private:
    Engine::Ref<T> m_component;
};

// Works on an agent, some component of a scene object, and on a blackboard.
class Task : public Engine::Counted {
public:
    Engine::Ref<Engine::Component> agent;
    Engine::Ref<Blackboard> blackboard;
    bool agentIsOverride = false;  // the agent stays the one that was set

    virtual std::string taskName() const { return Engine::ShortName(typeid(*this)); }
    virtual std::string taskInfo() const { return taskName(); }
    // Binds the task for a run. False, with the reason in the log, when it lacks something.
    bool Set(const Engine::Ref<Engine::Component>& newAgent, const Engine::Ref<Blackboard>& newBlackboard);

protected:
    // The agent must be, or have beside it, a component of this class. Null: any.
    virtual const Engine::ClassInfo* agentType() const { return nullptr; }
    // Notices of the agent's object for which the task has registered methods of the same name.
    virtual std::vector<std::string> messages() const { return {}; }
    virtual std::string OnInit() { return {}; }  // what is wrong, if anything

private:
    friend class TaskField;
    bool Initialize();
    std::vector<TaskField*> m_fields;
    Engine::Ref<Engine::Component> m_initialized;  // for this agent
};

// Does something, over one or more frames.
class ActionTask : public Task {
public:
    using Callback = std::function<void(bool)>;

    bool isRunning() const { return m_running; }
    float elapsedTime() const { return m_elapsed; }
    virtual float estimatedLength() const { return m_estimated; }  // that of the last run

    // The callback comes once; with false at once when the task can't run.
    void ExecuteAction(const Engine::Ref<Engine::Component>& newAgent, const Engine::Ref<Blackboard>& newBlackboard,
                       Callback callback = {});
    void EndAction(bool success = true);

protected:
    virtual void OnExecute() {}
    virtual void OnUpdate() {}
    virtual void OnStop() {}

private:
    void UpdateAction();
    Callback m_callback;
    float m_elapsed = 0;
    float m_estimated = 0;
    bool m_running = false;
};

// Answers a question.
class ConditionTask : public Task {
public:
    bool invertCondition = false;
    bool CheckCondition(const Engine::Ref<Engine::Component>& newAgent, const Engine::Ref<Blackboard>& newBlackboard) {
        return Set(newAgent, newBlackboard) && OnCheck() != invertCondition;
    }
    std::string taskInfo() const override { return (invertCondition ? "If <b>!</b> " : "If ") + taskName(); }

protected:
    virtual bool OnCheck() { return true; }
};

// Several actions, one after the other or at once. Ends with the first failure; an empty list fails.
class ActionList : public ActionTask {
public:
    std::vector<Engine::Ref<ActionTask>> actions;
    bool runInParallel = false;
    float estimatedLength() const override;
    std::string taskInfo() const override;

protected:
    void OnExecute() override;
    void OnStop() override;

private:
    void Start(size_t index);
    void OnNestedActionEnd(bool success);
    size_t m_ended = 0;
};

// Several conditions: all must hold, or any.
class ConditionsList : public ConditionTask {
public:
    std::vector<Engine::Ref<ConditionTask>> conditions;
    bool allSuccessRequired = true;
    std::string taskInfo() const override;

protected:
    bool OnCheck() override;
};

namespace Actions {

// Calls a registered method without parameters, of the blackboard's actor or else of the agent's object. It succeeds
// unless the method answers false.
class RunFunction : public ActionTask {
public:
    BBValue<std::string> methodName{this, "methodName"};
    std::string taskInfo() const override { return "Run " + methodName.ToString(); }

protected:
    void OnExecute() override;

private:
    Engine::FreeTask<> Call(Engine::Ref<Engine::Counted> target, const Engine::MethodInfo* method);
};

}  // namespace Actions

namespace BehaviourTree {

// Answers Running until its action has ended, then how.
class BTActionNode : public BTNodeBase {
public:
    Engine::Ref<ActionTask> action;
    int32_t maxOutConnections() const override { return 0; }
    NodeStates OnExecute(const Engine::Ref<Engine::Component>& agent,
                         const Engine::Ref<Blackboard>& blackboard) override;
    void OnReset() override;
};

// Answers as the first node of another tree does.
class BTNestedTreeNode : public BTNodeBase {
public:
    Engine::Ref<BTContainer> nestedTree;
    int32_t maxOutConnections() const override { return 0; }
    NodeStates OnExecute(const Engine::Ref<Engine::Component>& agent,
                         const Engine::Ref<Blackboard>& blackboard) override;
    void OnReset() override;
};

}  // namespace BehaviourTree
}  // namespace Trellisk
