#pragma once

#include <map>

#include "game/Framework/BehaviourTree/BehaviourTree.h"

namespace AI {

// Runs one behaviour tree for its actor: a copy of a template, with a blackboard of its own. It starts in the frame
// after it was made, and goes with its actor.
//
//     auto ai = ActorAIComponent::RunAI(actor, "hero_ai", data, [](auto& component, bool succeeded) { ... });
//
// Templates are the files content/Trees/NAME.xml: docs/trees.md.
class ActorAIComponent : public Logic::tComponent {
public:
    using AIFinishCall = Trellisk::Blackboard::AIFinishCall;
    using SceneObject = Engine::Ref<Engine::SceneObject>;

    static SceneObject msAIResourceRoot;  // parent of the templates
    static SceneObject msAIRootObject;    // parent of the trees that run

    Engine::Ref<Trellisk::BehaviourTree::BTContainer> mBTAI;
    Engine::Ref<Engine::Component> mAgent;
    Engine::Ref<Trellisk::Blackboard> mBlackboard;
    AIDataRef mAIData;
    Engine::Ref<ActorAIComponent> mParentAI;  // of the tree that runs this one as a part of it

    const Engine::Ref<Trellisk::Blackboard>& AIBlackboard() const { return mBlackboard; }
    const AIDataRef& AIData() const { return mAIData; }

    // The template, or null when there is none or when its file has mistakes, which the log names.
    static SceneObject LoadAI(const std::string& aiResourceName);
    // Null when there is no such tree. The callback comes once, when the tree ends by itself. `extInfo` names the
    // running tree in the log, in place of the actor. Without `bStartRun` it waits for Restart.
    static Engine::Ref<ActorAIComponent> RunAI(const Engine::Ref<Logic::Actor>& owner,
                                               const std::string& aiResourceName, const AIDataRef& aiData,
                                               AIFinishCall finishCall, const std::string& extInfo = {},
                                               bool bStartRun = true);
    static Engine::Ref<ActorAIComponent> RunAI(const Engine::Ref<Logic::Actor>& owner, const SceneObject& aiObject,
                                               const AIDataRef& aiData, AIFinishCall finishCall,
                                               const std::string& extInfo = {}, bool bStartRun = true);
    // Answers for messages that no method of the actor answers, by the number of the message's name.
    using IProcessMsg =
        std::function<Engine::Task<std::shared_ptr<NiceData>>(std::shared_ptr<NiceData> packetData, UnitID sender)>;
    std::map<int32_t, IProcessMsg> mProcessMsgList;
    // Asks the first tree of the actor; null when it has no answer.
    static Engine::Task<std::shared_ptr<NiceData>> OnRequest(Engine::Ref<Logic::Actor> actor, int32_t msgNameIndex,
                                                             std::shared_ptr<NiceData> packetData, UnitID sender);
    // Tells every tree of the actor; false when none wants to know.
    static Engine::Task<bool> OnNotify(Engine::Ref<Logic::Actor> actor, int32_t msgNameIndex,
                                       std::shared_ptr<NiceData> packetData, UnitID sender);

    static void CloseAI(const Engine::Ref<Logic::Actor>& actor);

    void Start() override;
    void Stop();
    // From the start; without a callback the old one stays.
    void Restart(AIFinishCall finishCall = {});
    // Stops, and leaves its actor.
    void SeparateActor();
    void OnDestroy() override;

private:
    void StartTree();
    bool mbStartRun = true;
};

}  // namespace AI
