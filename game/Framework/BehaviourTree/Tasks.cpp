/*
 * Runs work for graph nodes. Task::Set binds a task to an agent and a blackboard; ExecuteAction
 * then starts it, and UpdateDriver calls it each frame until EndAction stops it and passes the
 * result to the callback. An action may end within its own OnExecute, so the code goes by
 * m_running after each step that could end it. ActionList runs other actions through the same
 * calls, and BTActionNode turns the callback into a node state.
 */
#include "game/Framework/BehaviourTree/Tasks.h"

#include "engine/Core/Time.h"
#include "game/Framework/BehaviourTree/AgentUtilities.h"
#include "game/Framework/LOG.h"

namespace Trellisk {

// Keeps a bare pointer, so the field must live as long as its task. Fields are bound in the order
// in which they are declared.
TaskField::TaskField(Task* task) {
    task->m_fields.push_back(this);
}

bool Task::Set(const Engine::Ref<Engine::Component>& newAgent, const Engine::Ref<Blackboard>& newBlackboard) {
    blackboard = newBlackboard;
    if (!agentIsOverride) agent = newAgent;
    // For the object of the last successful Initialize, only the fields are bound anew, as the
    // blackboard may be another. OnInit and Listen are not repeated, and agent becomes the
    // component found then.
    if (m_initialized && agent && &agent->Object() == &m_initialized->Object()) {
        agent = m_initialized;
        for (TaskField* field : m_fields) field->Bind(agent, blackboard);
        return true;
    }
    m_initialized = Initialize() ? agent : Engine::Ref<Engine::Component>();
    return static_cast<bool>(m_initialized);
}

bool Task::Initialize() {
    const auto fail = [this](const std::string& problem) {
        Engine::Log::Error("<b>Task Init:</b> " + problem + ". Task '" + taskName() + "'");
        return false;
    };
    // The given agent only leads to its object: the first component there that is of the wanted
    // class takes its place.
    if (const Engine::ClassInfo* type = agentType(); agent && type) {
        const auto& all = agent->Object().Components();
        const auto fitting = std::find_if(all.begin(), all.end(), [&](const auto& component) {
            const Engine::ClassInfo* own = Engine::Classes::Of(*component);
            return own && own->IsA(*type);
        });
        agent = fitting == all.end() ? Engine::Ref<Engine::Component>() : *fitting;
    }
    if (!agent) return fail("the agent is missing, or lacks the component that the task needs");
    for (const std::string& message : messages())
        agent->Object().GetOrAddComponent<AgentUtilities>()->Listen(this, message);
    for (TaskField* field : m_fields)
        if (const std::string problem = field->Bind(agent, blackboard); !problem.empty()) return fail(problem);
    const std::string problem = OnInit();
    return problem.empty() || fail(problem);
}

// ---- Actions

void ActionTask::ExecuteAction(const Engine::Ref<Engine::Component>& newAgent,
                               const Engine::Ref<Blackboard>& newBlackboard, Callback callback) {
    if (m_running) return;
    if (!Set(newAgent, newBlackboard)) {
        if (callback) callback(false);
        return;
    }
    m_callback = std::move(callback);
    m_running = true;
    OnExecute();
    // OnExecute may have ended the action already. Adding the call then would leave it in the
    // driver, since EndAction has removed it before.
    if (m_running) UpdateDriver::AddMethod({this, &ActionTask::UpdateAction});
}

void ActionTask::UpdateAction() {
    m_elapsed += Engine::Time::Delta();
    OnUpdate();
}

void ActionTask::EndAction(bool success) {
    // Clearing the flag first makes further calls return here, also those that OnStop or the
    // callback cause.
    if (!std::exchange(m_running, false)) return;
    // The delegate or the callback may hold the last reference to this action.
    const Engine::Ref<ActionTask> keep = this;
    UpdateDriver::RemoveMethod({this, &ActionTask::UpdateAction});
    // After three frames of 0.5 s, m_estimated is 1.5 and m_elapsed is 0 again for the next run.
    m_estimated = std::exchange(m_elapsed, 0.f);
    OnStop();
    // The member is emptied before the call, so that the callback can start this action again with
    // a new one.
    if (const auto callback = std::exchange(m_callback, nullptr)) callback(success);
}

float ActionList::estimatedLength() const {
    float sum = 0;
    for (const auto& action : actions) sum += action->estimatedLength();
    return sum;
}

std::string ActionList::taskInfo() const {
    std::string text;
    for (const auto& action : actions)
        text += (text.empty() ? "" : "\n") + std::string(action->isRunning() ? "► " : "") + action->taskInfo();
    return text.empty() ? "No Actions" : text;
}

void ActionList::OnExecute() {
    m_ended = 0;
    if (actions.empty()) return EndAction(false);
    const size_t count = runInParallel ? actions.size() : 1;
    // An action can fail within Start, which ends the list. If the second of three parallel
    // actions does so, the third is not started.
    for (size_t i = 0; i < count && isRunning(); ++i) Start(i);
}

void ActionList::Start(size_t index) {
    actions[index]->ExecuteAction(
        agent, blackboard, [self = Engine::Ref<ActionList>(this)](bool success) { self->OnNestedActionEnd(success); });
}

void ActionList::OnNestedActionEnd(bool success) {
    // OnStop ends the actions that still run, and their callbacks arrive here when the list has
    // ended already.
    if (!isRunning()) return;
    if (!success) return EndAction(false);
    // In sequence, the count of ended actions is also the index of the next: after the first of
    // three it is 1, and actions[1] starts; at 3 the list succeeds.
    if (++m_ended == actions.size()) return EndAction(true);
    if (!runInParallel) Start(m_ended);
}

void ActionList::OnStop() {
    for (const auto& action : actions) action->EndAction(false);
}

// ---- Conditions

bool ConditionsList::OnCheck() {
    // Stays true for an empty list, which therefore holds in both modes. When any one suffices,
    // reaching the end of a filled list means that each failed, so this is false.
    bool all = true;
    for (const auto& condition : conditions) {
        const bool holds = condition->CheckCondition(agent, blackboard);
        if (holds && !allSuccessRequired) return true;
        all &= holds;
    }
    return all;
}

std::string ConditionsList::taskInfo() const {
    std::string text;
    if (conditions.size() > 1) text = allSuccessRequired ? "<b>(ALL True)</b>" : "<b>(ANY True)</b>";
    for (const auto& condition : conditions) text += (text.empty() ? "" : "\n") + condition->taskInfo();
    return text.empty() ? "No Conditions" : text;
}

// ---- Calls by name

void Actions::RunFunction::OnExecute() {
    const std::string name = methodName.Get();
    const auto call = [&](const auto& components) {
        for (const auto& component : components) {
            const Engine::ClassInfo* type = Engine::Classes::Of(*component);
            const Engine::MethodInfo* method = type ? type->FindMethod(name) : nullptr;
            // A method of that name with parameters doesn't end the search; a later component may
            // have a fitting one.
            if (!method || !method->Parameters.empty()) continue;
            Call(Engine::Ref<Engine::Counted>(component.Get()), method);
            return true;
        }
        return false;
    };
    if (blackboard && blackboard->Owner && call(blackboard->Owner->Components())) return;
    const auto beside = agent->Object().Components();
    if (call(std::vector<Engine::Ref<Engine::Component>>(beside.begin(), beside.end()))) return;
    LOG::logError("不存在 组件实现的 方法函数 : " + name);
    EndAction(false);
}

Engine::FreeTask<> Actions::RunFunction::Call(Engine::Ref<Engine::Counted> target, const Engine::MethodInfo* method) {
    // Stays false when the call or the awaited task throws, so that the action ends as failed.
    bool result = false;
    try {
        const Engine::Value value = method->Call(*target, {});
        result = value.AsOr<bool>(true);
        if (const auto* later = value.TryGet<Engine::Task<bool>>()) {
            const Engine::Task<bool> answer = *later;
            result = co_await answer;
        }
    } catch (...) {
        LOG::logError("XXX  执行  " + method->Name + " 异常:\r\n" + LOG::ErrorText());
    }
    EndAction(result);
}

// ---- Nodes

namespace BehaviourTree {

ENGINE_REGISTER(BTActionNode, BTNodeBase);
ENGINE_REGISTER(BTNestedTreeNode, BTNodeBase);

NodeStates BTActionNode::OnExecute(const Engine::Ref<Engine::Component>& agent,
                                   const Engine::Ref<Blackboard>& blackboard) {
    if (!action) return NodeStates::Success;
    // Starts the action only from Resting; later calls just report how it stands.
    if (nodeState != NodeStates::Resting) return nodeState;
    // Set before the start, because the callback may come within ExecuteAction and its result must
    // not be overwritten.
    nodeState = NodeStates::Running;
    action->ExecuteAction(agent, blackboard, [self = Engine::Ref<BTActionNode>(this)](bool success) {
        self->nodeState = success ? NodeStates::Success : NodeStates::Failure;
    });
    return nodeState;
}

void BTActionNode::OnReset() {
    // If the action still runs, this calls the lambda above, which sets nodeState to Failure
    // before EndAction returns.
    if (action) action->EndAction(false);
}

NodeStates BTNestedTreeNode::OnExecute(const Engine::Ref<Engine::Component>& agent,
                                       const Engine::Ref<Blackboard>& blackboard) {
    return nestedTree && nestedTree->primeNode() ? nestedTree->primeNode()->Execute(agent, blackboard)
                                                 : NodeStates::Success;
}

void BTNestedTreeNode::OnReset() {
    // The qualified name calls the version of NodeBase, recursively by default, even where the
    // node's class overrides it.
    if (nestedTree && nestedTree->primeNode()) nestedTree->primeNode()->NodeBase::ResetNode();
}

}  // namespace BehaviourTree
}  // namespace Trellisk
