/*
 * Starts the game's services when the driver awakes, and again once the player accepts the
 * agreement. Initialize runs the startup steps in order and adds the GameInitializer only after
 * the services are loaded, and only in local mode. The file also holds the panel shown when the
 * network can't be reached.
 */
#include "game/DuveDez/Varnok/Startup/Driver.h"

#include "engine/Assets/Assets.h"
#include "engine/Files/Preferences.h"
#include "engine/Platform/Platform.h"
#include "game/DotsBase/LogManager.h"
#include "game/DuveDez/Varnok/Settings/DataManagers.h"
#include "game/DuveDez/Varnok/Settings/LocalCacheManager.h"
#include "game/DuveDez/Varnok/Settings/SystemConfig.h"
#include "game/DuveDez/Varnok/Settings/SystemSwitch.h"
#include "game/DuveDez/Varnok/Startup/GameInitializer.h"
#include "game/DuveDez/Varnok/Timers/TimerManager.h"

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
    // Set before Initialize, so that code run from there can already find the driver.
    ms_Instance = this;
    if (const auto agreement = Engine::SceneObject::FindActive("AgreementInitializer")) {
        agreement->GetOrAddComponent<AgreementInitializer>();
        agreement->SetActive(false);
    }
    Initialize();
}

void Driver::Initialize() {
    // Nothing further is started when Begin says no. OnAcceptClick calls Initialize again, so this
    // must bear a second run.
    if (!StartupSteps::Begin(Object())) return;
    StartupSteps::AddNetwork(Object());
    StartupSteps::LoadServices(this, [this] {
        if (!SystemSwitch::LocalMode()) return;
        LocalCacheManager::CacheServerInfoFile();
        Object().GetOrAddComponent<GameInitializer>();
    });
}

void Driver::NotReachableNetwork(std::function<void()> click) {
    LogManager::Error("-----Game Not Reachable Network!-----");
    const auto root = Engine::SceneObject::FindActive("UIRoot");
    // Without a UIRoot this yields the empty root itself, so the one check below covers both a
    // missing root and a missing panel.
    const auto panel = root ? Engine::Assets::InstantiateNow("UI/LocalMessagePanel.xml", root.Get()) : root;
    if (!panel) return;
    panel->FindAnywhere("Message")->GetComponent<Engine::Text>()->SetText(LanguageDataManager::Word(101));
    const auto button = panel->FindAnywhere("Confirm");
    button->GetComponentInChildren<Engine::Text>()->SetText(LanguageDataManager::Word(111));
    button->GetComponent<Engine::Button>()->Clicked.Add([panel, click = std::move(click)] {
        // The panel goes first, so the action may open a new one. An empty action just closes it.
        panel->Destroy();
        if (click) click();
    });
}

void AgreementInitializer::Awake() {
    if (m_AcceptButton) m_AcceptButton->Clicked.Add([this] { OnAcceptClick(); });
    if (m_RejectButton) m_RejectButton->Clicked.Add([this] { OnRejectClick(); });
}

void AgreementInitializer::OnAcceptClick() {
    auto& preferences = Engine::Preferences::Current();
    // The answer is written out before Initialize runs again, so the startup steps already find
    // it.
    preferences.SetText(SystemConfig::PRIVACY_AGREEMENT, "Accept");
    preferences.Flush();
    Object().SetActive(false);
    if (const auto driver = Driver::Instance()) driver->Initialize();
}

}  // namespace Varnok
