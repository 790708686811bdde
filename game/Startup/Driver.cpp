/*
 * Brings the game up from a scene object: Awake records the instance, puts the agreement panel
 * away and calls Initialize, which adds the network and loads the services. The callback of that
 * loading adds GameInitializer in local mode. Accepting the agreement stores the answer and enters
 * Initialize again, so StartupSteps::Begin decides on each entry whether the steps run.
 */
#include "game/Startup/Driver.h"

#include "engine/Files/Preferences.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Settings/LocalCacheManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Startup/GameInitializer.h"
#include "game/World/LegacyUI/LocalRegistries.h"
#include "game/World/LegacyUI/UIMessages.h"
#include "game/World/Scenes/Progress/ProgressAssistant.h"

namespace Varnok {

ENGINE_REGISTER(Driver, StartupDriver);
ENGINE_REGISTER(AgreementInitializer, Engine::Component);

void Driver::Invoke(Engine::Delegate<void()> action) {
    TimerManager::AddTimer(0, std::move(action));
}

void Driver::Exit() {
    Engine::Platform::Quit();
}

void Driver::Awake() {
    StartupDriver::Awake();
    ms_Instance = this;
    if (const auto agreement = Engine::SceneObject::FindActive("AgreementInitializer")) {
        // The component goes on while the object is still active; after SetActive(false),
        // FindActive is no longer the way to reach it.
        agreement->GetOrAddComponent<AgreementInitializer>();
        agreement->SetActive(false);
    }
    Initialize();
}

void Driver::Initialize() {
    if (!StartupSteps::Begin(Object())) return;
    StartupSteps::AddNetwork(Object());
    StartupSteps::LoadServices(this, [this] {
        // Outside local mode the start-up stops here with the services loaded and no
        // GameInitializer added.
        if (!SystemSwitch::LocalMode()) return;
        LocalCacheManager::CacheServerInfoFile();
        GameInitializer::AddTo(Object());
    });
}

void Driver::FindProgressAssistant() {
    if (const auto assistant = Engine::SceneObject::FindActive("LoadingAssistant"))
        assistant->GetOrAddComponent<ProgressAssistant>();
}

void Driver::NotReachableNetwork(Engine::Action<> click) {
    LogManager::Error("-----Game Not Reachable Network!-----");
    UIAssistant::ResourcesLoad<UILocalMessagePanel>(
        UIAssistant::UIType::Node, [click = std::move(click)](UILocalMessagePanel& panel) {
            // Both callbacks get a copy of the same action, so confirming and closing have the
            // same effect.
            panel.SetConfirmCallback(click);
            panel.SetCloseCallback(click);  // nothing else goes on without the network
            panel.Show(UILocalMessagePanel::ShowMode::One, LocalLanguages::GetContent(101),
                       {LocalLanguages::GetContent(111)});
        });
}

void AgreementInitializer::Awake() {
    if (m_AcceptButton) m_AcceptButton->Clicked.Add([this] { OnAcceptClick(); });
    if (m_RejectButton) m_RejectButton->Clicked.Add([this] { OnRejectClick(); });
}

void AgreementInitializer::OnAcceptClick() {
    auto& preferences = Engine::Preferences::Current();
    preferences.SetText(SystemConfig::PRIVACY_AGREEMENT, "Accept");
    // Flushed before Initialize, so the answer is handed over for storage before the start-up goes
    // on.
    preferences.Flush();
    Object().SetActive(false);
    if (const auto driver = Driver::Instance()) driver->Initialize();
}

}  // namespace Varnok
