/*
 * Gives an actor its own running copy of a behaviour tree and passes messages to it. LoadAI finds
 * the original; RunAI copies its nodes and blackboard onto a new scene object and adds the
 * component to the actor, whose Start hook begins the tree in the next frame. OnRequest and
 * OnNotify pick handlers from mProcessMsgList by message number. OnDestroy stops the copy and
 * destroys its scene object; mBTAI and mBlackboard are null from then on, which Start, Stop and
 * Restart check first.
 */
#include "game/Framework/BehaviourTree/ActorAIComponent.h"

#include "engine/Scene/SceneObject.h"
#include "game/Framework/BehaviourTree/NewAINode.h"
#include "game/Framework/BehaviourTree/TreeFile.h"
#include "game/Framework/LOG.h"

namespace AI {

ENGINE_REGISTER(ActorAIComponent, Logic::tComponent);

using Trellisk::Blackboard;
using Trellisk::BehaviourTree::BehaviourTreeOwner;
using Trellisk::BehaviourTree::NewAINode;

Engine::Ref<Engine::SceneObject> ActorAIComponent::msAIResourceRoot;
Engine::Ref<Engine::SceneObject> ActorAIComponent::msAIRootObject;

Engine::Ref<Engine::SceneObject> ActorAIComponent::LoadAI(const std::string& aiResourceName) {
    // A tree that already exists below msAIResourceRoot is taken as it is; LoadTree is asked only
    // when there is none.
    SceneObject tree = msAIResourceRoot ? msAIResourceRoot->Find(aiResourceName) : SceneObject();
    if (!tree) tree = Trellisk::LoadTree(aiResourceName, msAIResourceRoot.Get());
    if (!tree) {
        LOG::logWarn("AI资源不存在: " + aiResourceName);
        return {};
    }
    if (tree->GetComponent<BehaviourTreeOwner>()) return tree;
    LOG::logError("AI : " + aiResourceName + " 没有创建 BehaviourTreeOwner");
    return {};
}

Engine::Ref<ActorAIComponent> ActorAIComponent::RunAI(const Engine::Ref<Logic::Actor>& owner,
                                                      const std::string& aiResourceName, const AIDataRef& aiData,
                                                      AIFinishCall finishCall, const std::string& extInfo,
                                                      bool bStartRun) {
    const SceneObject tree = LoadAI(aiResourceName);
    if (tree) return RunAI(owner, tree, aiData, std::move(finishCall), extInfo, bStartRun);
    LOG::logError("AI资源不存在: " + aiResourceName + ", 或 没有创建 BehaviourTreeOwner");
    return {};
}

// The owner must not be null, since it is used unchecked. The original is only copied from, so
// several actors can run the same tree with separate state.
Engine::Ref<ActorAIComponent> ActorAIComponent::RunAI(const Engine::Ref<Logic::Actor>& owner,
                                                      const SceneObject& aiObject, const AIDataRef& aiData,
                                                      AIFinishCall finishCall, const std::string& extInfo,
                                                      bool bStartRun) {
    if (!aiObject) {
        LOG::logError("AI资源为空");
        return {};
    }
    const auto original = aiObject->GetComponent<BehaviourTreeOwner>();
    const auto originalData = aiObject->GetComponent<Blackboard>();
    if (!original || !original->BT || !originalData) {
        LOG::logError(aiObject->Name() + " 没有创建 BehaviourTreeOwner");
        return {};
    }
    // Without extInfo, actor 7 of type 1003 with the tree Patrol gives "[t: 1003, id: 7] >
    // Patrol"; with extInfo Boss it is "Boss > Patrol".
    const auto object =
        Engine::SceneObject::Create((extInfo.empty() ? owner->mID.dump() : extInfo) + " > " + aiObject->Name(),
                                    msAIRootObject ? msAIRootObject.Get() : nullptr);
    object->SetActive(false);
    const auto treeOwner = object->AddComponent<BehaviourTreeOwner>();
    const auto component = Engine::Make<ActorAIComponent>();
    component->mAgent = treeOwner;
    component->mBTAI = treeOwner->BT;
    component->mBTAI->CopyNodes(*original->BT);
    // No Blackboard is added here: adding the BehaviourTreeOwner has to bring one along, as it
    // does the BT used above, because both are dereferenced without a check.
    component->mBlackboard = object->GetComponent<Blackboard>();
    component->mBlackboard->CopyFrom(*originalData);
    // Loads after the copy, so that the original's values do not overwrite what was saved.
    if (component->mBlackboard->doLoadSave) component->mBlackboard->Load();
    component->mBlackboard->Owner = owner;
    component->mBlackboard->mAIComponent = component;
    component->mBlackboard->mFinishAction = std::move(finishCall);
    component->mAIData = aiData;
    component->mbStartRun = bStartRun;
    // Comes last because the actor calls Awake at once, when every field must be set. Start
    // follows in the next frame, so the caller can still work with the returned component before
    // the tree runs.
    owner->AddComponent(component);
    return component;
}

void ActorAIComponent::CloseAI(const Engine::Ref<Logic::Actor>& actor) {
    actor->RemoveComponent<ActorAIComponent>();
}

Engine::Task<std::shared_ptr<NiceData>> ActorAIComponent::OnRequest(Engine::Ref<Logic::Actor> actor,
                                                                    int32_t msgNameIndex,
                                                                    std::shared_ptr<NiceData> packetData,
                                                                    UnitID sender) {
    const auto ai = actor->GetComponent<ActorAIComponent>();
    // Without a component the iterator is a mere placeholder; the test of ai below comes first and
    // keeps it from being compared.
    const auto process = ai ? ai->mProcessMsgList.find(msgNameIndex) : std::map<int32_t, IProcessMsg>::iterator();
    if (!ai || process == ai->mProcessMsgList.end()) {
        LOG::logError(ai ? Engine::Format("没有 {0} 处理节点", msgNameIndex)
                         : actor->mID.dump() + " No exist ActorAIComponent");
        co_return nullptr;
    }
    const auto answer = process->second(std::move(packetData), sender);
    const std::shared_ptr<NiceData> reply = co_await answer;
    // A missing reply is logged but still passed on, so the caller has to expect null here as well
    // as for an unhandled message.
    if (!reply) LOG::logError(Engine::Format("处理请求消息 {0}, 必须返回 NiceData", msgNameIndex));
    co_return reply;
}

Engine::Task<bool> ActorAIComponent::OnNotify(Engine::Ref<Logic::Actor> actor, int32_t msgNameIndex,
                                              std::shared_ptr<NiceData> packetData, UnitID sender) {
    bool handled = false;
    for (const auto& ai : actor->GetComponents<ActorAIComponent>()) {
        const auto process = ai->mProcessMsgList.find(msgNameIndex);
        if (process == ai->mProcessMsgList.end()) continue;
        // The packet is not moved, unlike in OnRequest, because every component with a handler
        // gets the same one. They run in turn: the next handler starts when the task of this one
        // has ended.
        const auto answer = process->second(packetData, sender);
        co_await answer;
        handled = true;
    }
    if (!handled) LOG::log(Engine::Format("没有 {0} 处理节点", msgNameIndex));
    co_return handled;
}

void ActorAIComponent::Start() {
    if (!mBlackboard || !mBTAI) return LOG::logError("AI未加载成功, 或者已经释放");
    mBlackboard->Owner = mActor;
    // A component made with bStartRun false stays idle until Restart, and one stopped before its
    // first frame does not start at all.
    if (!mbStartRun || mBlackboard->mbStoped) return;
    if (const auto first = Engine::Cast<NewAINode>(mBTAI->primeNode())) first->Reset(nullptr);
    StartTree();
}

void ActorAIComponent::StartTree() {
    mBlackboard->Reset();
    mBTAI->StartAI(mAIData, mAgent, mBlackboard);
}

void ActorAIComponent::Stop() {
    // The test of mbStoped makes a second Stop do nothing.
    if (!mBlackboard || !mBTAI || mBlackboard->mbStoped) return;
    mBTAI->Stop();
    mBlackboard->Stop();
}

void ActorAIComponent::Restart(AIFinishCall finishCall) {
    if (!mBlackboard || !mBTAI) return;
    // An empty finishCall keeps the earlier one.
    if (finishCall) mBlackboard->mFinishAction = std::move(finishCall);
    // Stops the tree directly, without the test in Stop, so a tree that has already been stopped
    // can be restarted too.
    mBTAI->Stop();
    mBTAI->ResetNode();
    mbStartRun = false;  // a start that is still due would be a second one
    StartTree();
}

void ActorAIComponent::SeparateActor() {
    if (!mActor) return;
    // The tree stops while the component still has its actor, which Separate is then asked to let
    // go.
    Stop();
    mActor->Separate(this);
}

void ActorAIComponent::OnDestroy() {
    // Both members are emptied before anything stops, so a call to Stop or Restart that comes back
    // from the stopping tree returns at once. The local references serve the rest of the shutdown.
    const auto tree = std::exchange(mBTAI, nullptr);
    const auto blackboard = std::exchange(mBlackboard, nullptr);
    if (tree) tree->Stop();
    if (!blackboard) return;
    blackboard->Stop();
    mParentAI = nullptr;
    // Within the call, so that whatever comes late finds the nodes gone.
    blackboard->Object().DestroyNow();
}

}  // namespace AI
