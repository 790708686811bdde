/*
 * Carries the game from one scene to the next and shows and plays what the state's row in the
 * scene data names. A state with a scene of its own calls LoadOwnScene as it is entered, and the
 * end of the load comes back through LoadFinished to LoadEnded or LoadFailed. Leave raises two
 * counters: m_Visit belongs to one state and makes old loads count for nothing, while s_left is
 * shared and tells OpenForm whether the loading window is still its own. Changes of state and the
 * loading window go through events and triggers.
 */
#include "game/Startup/Scenes/SceneState.h"

#include "engine/Core/MainThread.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Screens/Login/HeroChooseUIForm.h"
#include "game/Tables/Messages/C2SLogMsg.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/LegacyUI/UIManager.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Scenes/Progress/ProgressManager.h"
#include "game/World/Scenes/SceneLoadManager.h"

namespace Varnok {

using VK_UI::VKUIManager, VK_UI::UIScene;

namespace {

// What the state shows and plays; null when there is nothing.
const SceneElementData* Row(SceneStateID id) {
    return SceneDataManager::Instance().GetData(static_cast<int32_t>(id));
}

// How often a state has been left. From then on the loading window is the next one's.
int32_t s_left = 0;

}  // namespace

void SceneStateBase::ChangeTo(SceneStateID id) {
    EventDispatcher::TriggerEvent(Events::SceneEvent::ChangeSceneState, id);
}

void SceneStateBase::OpenLoadingUI(SceneStateID next) {
    ProgressManager::ShowWayTo(next);
    AI::TriggerBus::PostTrigger(LoadingNews::Opened, 1);
}

void SceneStateBase::CloseLoadingUI() {
    AI::TriggerBus::PostTrigger(LoadingNews::Ended);
}

// The old sound stops even when the state has no row; then nothing new begins.
void SceneStateBase::PlaySceneMusic() const {
    AudioManager::Clear();
    if (const SceneElementData* data = Row(ID())) AudioManager::MusicPlay(data->musicWeight);
}

void SceneStateBase::ShowSceneUI() const {
    if (const SceneElementData* data = Row(ID()))
        for (const int32_t element : data->uiElements) UIManager::ShowElement(element);
}

void SceneStateBase::ViewEffect() const {
    const SceneElementData* data = Row(ID());
    if (!data || data->terrainWidth < 1 || data->terrainLength < 1) return;
    // The camera gets its area first and only then moves, slowly if the row gives a time above 0.
    // Input comes on last, after the delay. The delay is cut to whole seconds, so 1.9 would wait
    // 1.
    const auto moveOn = [data] {
        EventDispatcher::TriggerEvent(Events::CameraEvent::Resize, data->terrainWidth, data->terrainLength);
        if (data->asymptoticTime > 0)
            EventDispatcher::TriggerEvent(Events::CameraEvent::Asymptotic, data->asymptoticTime, true);
        else
            EventDispatcher::TriggerEvent(Events::CameraEvent::MoveOn);
        EventDispatcher::TriggerEvent(Events::InputEvent::TickOn);
    };
    AI::Timer::WaitSecond(static_cast<int32_t>(data->triggerDelay), moveOn, true);
}

// Each load takes a number of its own. If m_Visit is 4, this load keeps 5; once Leave has made it
// 6, LoadFinished ignores the end. A second load before the first has ended outdates the first in
// the same way.
void SceneStateBase::LoadOwnScene(bool withProgress) {
    const Engine::Ref<SceneStateBase> self(this);
    SceneLoadManager::RegisterEnd([self, visit = ++m_Visit](bool result) { self->LoadFinished(visit, result); });
    if (withProgress)
        SceneLoadManager::LoadSceneWithProgress(ID(), true);
    else
        SceneLoadManager::LoadScene(ID(), true);
}

void SceneStateBase::Leave() {
    ++m_Visit;
    ++s_left;
    AI::TriggerBus::PostTrigger(LoadingNews::Opened, 1, true);
}

void SceneStateBase::LoadFinished(int32_t visit, bool result) {
    if (visit != m_Visit) return;
    if (result)
        LoadEnded();
    else
        LoadFailed();
}

// The window closes before the change is asked for. The other way round, a change that ran at once
// would post Opened from Leave, and Ended would then take the window from the next state.
void SceneStateBase::LoadFailed() {
    LogManager::FormatError("{0} can't begin; the game goes on with {1}", ID(), WayOut());
    CloseLoadingUI();
    ChangeTo(WayOut());
}

// An exception counts as a form that didn't open: it is logged and the result is false. The window
// closes only if no state has been left since, so with s_left at 3 before the wait and 4 after it,
// it stays. The name is taken by value because the caller's string may change during the wait.
Engine::FreeTask<bool> SceneStateBase::OpenForm(std::string form, UIScene scene) {
    const int32_t left = s_left;
    bool opened = false;
    try {
        const Engine::Task<bool> opening = VKUIManager::Open(form, scene);
        opened = co_await opening;
    } catch (const std::exception& error) {
        LogManager::Except(error, form);
    }
    if (!opened && left == s_left) CloseLoadingUI();
    co_return opened;
}

void SceneStateLogo::Enter() {
    // Not within the change that enters this state.
    if (SceneCommonDataManager::Instance().GetCommonData()) Engine::MainThread::Post(&SceneStateLogo::ChangeSceneState);
}

// The first switch that applies wins: test, then always first, then a real first run. Only the
// last one calls FirstOff, so a run forced by alwaysFirst doesn't use up the real one.
void SceneStateLogo::ChangeSceneState() {
    const SwitchData* switches = SwitchDataManager::Instance().GetCommonData();
    const SceneCommonData* common = SceneCommonDataManager::Instance().GetCommonData();
    if (!common || !switches) return;
    if (switches->alwaysTest) return ChangeTo(SceneStateID::Test);
    if (switches->alwaysFirst) return ChangeTo(common->targetFirst);
    if (!SystemSwitch::FirstGame()) return ChangeTo(common->targetGeneral);
    SystemSwitch::FirstOff();
    ChangeTo(common->targetFirst);
}

void SceneStateLogin::Enter() {
    GameManager::ResetPauseTimeScale();
    // Otherwise the lobby would open the form from before the last battle again after a new login.
    VK_Base::InGamingData::openWhenChageState = false;
    VKUIManager::ClearCache();
    LoadOwnScene();
}

void SceneStateLogin::Exit() {
    Leave();
    VKUIManager::CloseAllUI();
}

void SceneStateLogin::LoadEnded() {
    LOG::log("加载Login 完成: True");
    OpenLoginForm();
}

void SceneStateLogin::LoadFailed() {
    // The form can do without its scene, and there is nowhere else to go.
    LOG::log("加载Login 完成: False");
    CloseLoadingUI();
    OpenLoginForm();
}

Engine::FreeTask<> SceneStateLogin::OpenLoginForm() {
    LOG::log("开始加载登陆UI: True");
    // The task is awaited only after the message has been sent, so the message doesn't wait for
    // the form.
    const Engine::Task<bool> opened = OpenForm("NewLoginUIForm", UIScene::Login);
    Msg::C2SLogMsg message;
    message.SetLogId("login_loading");
    message.SetDeviceId(Engine::Platform::DeviceId());
    Send(message);
    co_await opened;
    LOG::log("完成加载登陆UI");
}

void SceneStateChoose::LoadEnded() {
    OpenForm("HeroChooseUIForm");
}

void SceneStateChoose::Exit() {
    Leave();
    VKUIManager::CloseUI<VK_UI::HeroChooseUIForm>();
}

// No scene is loaded and no form opened through OpenForm, so the state closes the loading window
// itself.
void SceneStateTest::Enter() {
    LogManager::Debug("-----Test Scene Enter-----");
    PlaySceneMusic();
    ShowSceneUI();
    CloseLoadingUI();
}

}  // namespace Varnok
