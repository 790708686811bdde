/*
 * Runs the start-up as a behaviour tree. Initializer creates an actor, gives it DriverAI and
 * starts the tree, whose actions call the DriverAI methods by their registered names. Actions that
 * wait keep their node and finish it from a callback: Initialize through a trigger posted when the
 * services are loaded, the two notice steps when a fade or timer ends.
 */
#include "game/Startup/Initializer.h"

#include "engine/Tween/Tween.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/Text.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Settings/LocalCacheManager.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Framework/BehaviourTree/ActorAIComponent.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Screens/UIRoot.h"
#include "game/Startup/GameInitializer.h"
#include "game/World/LegacyUI/UILayerManager.h"

namespace Varnok {
namespace {

constexpr float FadeSeconds = 0.7f;
constexpr const char* StartTree = "InitGameAI";

// Carries no values; it is there because RunAI is given a data object.
class InitGameAIData final : public Engine::Counted, public AI::IAIData {};

}  // namespace

ENGINE_REGISTER(Initializer, StartupDriver);
ENGINE_REGISTER(WaitJianKangZongGaoClose, Engine::Component);

void Initializer::Start() {
    LOG::log("===> 创建InitAI");
    UILayerManager::RebuildRoot({});
    const auto actor = Logic::ActorManager::Instance->CreateCommonActor(-1, 0);
    const auto steps = actor->AddComponent<AI::DriverAI>();
    // Set before RunAI, because DriverAI::Initialize loads the services on it.
    steps->Host = this;
    const std::string description = Engine::Format("[{0}:{1}] 初始游戏流程", actor->id(), actor->type());
    const AI::AIDataRef data = Engine::Make<InitGameAIData>();
    if (!AI::ActorAIComponent::RunAI(actor, StartTree, data, {}, description)) {
        LOG::logError("初始游戏流程: 创建失败");
        // Without its tree the actor has no use, so it goes, and the progress isn't moved.
        actor->Destory();
        return;
    }
    LOG::log("===> 完成创建InitAI");
    StartupSteps::Progress(5);
}

// The notice needs a Text on or below its object, as the result is used without a test.
Engine::Ref<Engine::CanvasGroup> WaitJianKangZongGaoClose::Words() {
    return Object().GetComponentInChildren<Engine::Text>(true)->Object().GetOrAddComponent<Engine::CanvasGroup>();
}

void WaitJianKangZongGaoClose::Awake() {
    ms_Instance = this;
    Words()->SetAlpha(0);
}

void WaitJianKangZongGaoClose::Fade(float alpha, Engine::Action<> finished) {
    // Fading in touches only the words, so the ground covers the screen from the start. Fading out
    // takes the group of the whole object, ground and words together.
    const auto group = alpha > 0 ? Words() : Object().GetOrAddComponent<Engine::CanvasGroup>();
    Engine::Tweens::Finish(group, false);
    // Starts from the alpha the group has now, so a fade that replaces another doesn't jump.
    Engine::Tweens::Start(group, group->Alpha(), alpha, FadeSeconds, Engine::TweenClock::Real,
                          [group](float value) { group->SetAlpha(value); }, {.OnComplete = std::move(finished)});
}

}  // namespace Varnok

namespace AI {

using Varnok::StartupSteps;
using Varnok::WaitJianKangZongGaoClose;

// The strings are the names by which the tree finds its actions; renaming one means changing the
// tree too.
ENGINE_REGISTER(DriverAI, Logic::tComponent)
    .Method("Initialize", &DriverAI::Initialize)
    .Method("InitNet", &DriverAI::InitNet)
    .Method("InitGame", &DriverAI::InitGame)
    .Method("WaitShowJianKang", &DriverAI::WaitShowJianKang)
    .Method("JianKangShowFinish", &DriverAI::JianKangShowFinish)
    .Method("OnInitGameFinish", &DriverAI::OnInitGameFinish)
    .Method("AllInitFinish", &DriverAI::AllInitFinish);

// An active object named "Driver" must be in the scene, since the result is dereferenced directly.
Engine::SceneObject& DriverAI::Driver() {
    return *Engine::SceneObject::FindActive("Driver");
}

void DriverAI::Initialize(Board, Event, Node node) {
    static constexpr AI::Event<bool> ServicesAreThere{"_CONTINUE_NEXT_"};
    // Listens before the loading starts, so the trigger isn't missed even if LoadServices calls
    // back at once.
    TriggerBus::AddTrigger(
        ServicesAreThere, [node](bool result) { node->TryFinish(result); }, true);
    if (!StartupSteps::Begin(Driver())) return;
    StartupSteps::Progress(2);
    StartupSteps::LoadServices(Host, [] {
        StartupSteps::Progress(10);
        TriggerBus::PostTrigger(ServicesAreThere, true);
    });
}

void DriverAI::InitNet(Board, Event, Node) {
    StartupSteps::AddNetwork(Driver());
    StartupSteps::Progress(5);
}

void DriverAI::InitGame(Board, Event, Node) {
    StartupSteps::AddPurchases(Driver());
    StartupSteps::Progress(5);
    // The server info is cached before GameInitializer is added, the same order as in
    // Varnok::Driver.
    Varnok::LocalCacheManager::CacheServerInfoFile();
    Varnok::GameInitializer::AddTo(Driver());
}

void DriverAI::WaitShowJianKang(Board, Event, Node node) {
    TriggerBus::PostTrigger(LoadingNews::Opened, StartupSteps::Total);
    const auto finish = [node] { node->TryFinish(true); };
    if (const auto notice = WaitJianKangZongGaoClose::Instance())
        notice->Fade(1, finish);
    else
        Timer::WaitSecond(0, finish, true);
}

void DriverAI::JianKangShowFinish(Board, Event, Node node) {
    const auto notice = WaitJianKangZongGaoClose::Instance();
    const auto finish = [node, notice] {
        // The notice is destroyed only after its fade, and before the node lets the tree continue.
        if (notice) notice->Object().Destroy();
        node->TryFinish(true);
    };
    if (notice)
        notice->Fade(0, finish);
    else
        Timer::WaitSecond(0, finish, true);
}

void DriverAI::OnInitGameFinish(Board, Event, Node) {
    LOG::log("游戏初始完成");
}

void DriverAI::AllInitFinish(Board, Event, Node) {
    // The UIRoot is added before the event that asks for the first scene state, so it exists when
    // listeners respond.
    VK_UI::VKUIManager::AddUIComponment<VK_UI::UIRoot>(Varnok::UILayerManager::Root());
    Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState, StartupSteps::FirstState);
}

}  // namespace AI
