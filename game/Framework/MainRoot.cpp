/*
 * Ties the actor framework to the engine's component callbacks. Awake prepares what the later
 * steps rely on: the log, the ActorManager and the two objects that hold behaviour trees. Start
 * then initialises the MainManager, which Update and LateUpdate drive, and OnDestroy takes both
 * managers down again.
 */
#include "game/Framework/MainRoot.h"

#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Files/Folders.h"
#include "engine/Scene/SceneObject.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/Actors/MainManager.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/LOG.h"

ENGINE_REGISTER(MainRoot, Engine::Component);

void MainRoot::Awake() {
    const std::string folder = Engine::Files::PersistentFolder().string();
    Engine::Log::Info(folder);
    Engine::Time::SetScale(1);
    LOG::Init(folder);
    Logic::ActorManager::Instance = std::make_unique<Logic::ActorManager>();
    // A child that the object already has is reused with what it contains; otherwise an empty one
    // is made under this object.
    const auto child = [this](const std::string& name) {
        const auto object = Object().Find(name);
        return object ? object : Engine::SceneObject::Create(name, &Object());
    };
    AI::ActorAIComponent::msAIRootObject = child("RunAI");
    AI::ActorAIComponent::msAIResourceRoot = child("AI");
    // Templates are copied, never run in place.
    AI::ActorAIComponent::msAIResourceRoot->SetActive(false);
}

void MainRoot::Start() {
    Object().SurviveSceneLoads();
    Logic::MainManager::Init();
}

void MainRoot::Update() {
    if (!std::exchange(mbUpdate, true)) LOG::log("MainRoot 首次Update ...");
    Logic::MainManager::Instance->Process();
}

void MainRoot::LateUpdate() {
    Logic::MainManager::Instance->LateUpdate();
}

void MainRoot::OnApplicationQuit() {
    Trellisk::Blackboard::SaveAll();
}

void MainRoot::OnDestroy() {
    // Clear runs while Instance is still set, so code it calls can still look actors up through
    // it. After the reset, lookups must expect null.
    if (Logic::ActorManager::Instance) Logic::ActorManager::Instance->Clear();
    Logic::ActorManager::Instance.reset();
    Logic::MainManager::Reset();
    AI::ActorAIComponent::msAIRootObject = nullptr;
    AI::ActorAIComponent::msAIResourceRoot = nullptr;
}
