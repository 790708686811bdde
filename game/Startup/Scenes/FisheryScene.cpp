#include "engine/App/Application.h"
#include "engine/App/WorldView.h"
#include "engine/Ecs/Baking.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Settings/SystemParameter.h"
#include "game/Fishery/Fish/FishPerformManager.h"
#include "game/Fishery/FisheryAttackInfoManager.h"
#include "game/Fishery/Match/ArenaManager.h"
#include "game/Fishery/Match/HostedMatch.h"
#include "game/Fishery/UI/FisheryPanels.h"
#include "game/Startup/StartupSteps.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Entities/Ground.h"
#include "game/World/LegacyUI/Guides/GuideInfoManager.h"
#include "game/World/LegacyUI/UILayerManager.h"
#include "game/World/LegacyUI/UIManager.h"
#include "game/World/LegacyUI/UIMessages.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

constexpr int32_t ShowsAttacks = 3;  // the system parameter for those who test hits
constexpr int32_t WaterMusic = 1;    // of the scene's list

// One match after the other at the water of its object: the scene "Fishery". It brings all services that a match needs,
// since the game itself doesn't run.
class FisheryScene final : public UIListener {
    void Awake() override {
        VK_UI::UISetting::LoadLanguage();
        ShowNetworkTips();
        EventDispatcher::Initialize();
        AddressManager::Initialize();
        AddressCacheManager::Initialize();
        ElementCommonManager::Initialize();
        EntityWorldManager::Initialize();
        Entity2DCreator::Initialize();
        m_show = Object().GetComponentInChildren<FishPerformManager>();
        for (const auto classify : {SystemGroupManager::Classify::Core, SystemGroupManager::Classify::Battle})
            SystemGroupManager::AddSystem(classify);
        LayGround({48, 28}, "Fishery/Water.png");
    }

    void Start() override {
        SeatGuests();
        EffectPoolManager::Initialize();
        UIManager::Initialize();
        UILayerManager::RebuildRoot({});
        Engine::Bake(EntityWorldManager::World(), *Object().Find("Kinds"));
        GlobalCoreData::currentScene = 1;
        m_match.emplace(1);
        EventDispatcher::TriggerEvent(Events::AudioEvent::PlayMusic, WaterMusic);
        ListenTo(Events::ArenaEvent::MatchBegin, [this] { BeginShow(0); });
        ListenTo(Events::ArenaEvent::MatchEnd, [this] { m_show->PauseOn(); });
        ListenTo(Events::ArenaEvent::PrepareBegin, [this] { BeginShow(1); });
        ListenTo(Events::ArenaEvent::PrepareEnd, [this] { m_show->PauseOn(); });
        if (SystemParameter::GetParameter(ShowsAttacks, false)) {
            FisheryAttackInfoManager::Initialize();
            FisheryAttackInfoManager::On();
            UIManager::ShowElement(FisheryPanel::AttackInfo);
        }

        GuideInfoManager::Initialize();
        UIManager::ShowElement(FisheryPanel::Arena);  // for the guide, who points at it
        GuideInfoManager::ContinueGuide(GuideInfoManager::First);
        if (GuideInfoManager::IsGuiding())
            ListenTo(Events::GuideEvent::GuideEnded, {this, &FisheryScene::BeginMatches});
        else
            BeginMatches();
    }

    // At the edges of the screen, whatever its shape. The scene has their places for one of 16 to 9.
    void SeatGuests() {
        const auto camera = Engine::CameraView::Main();
        if (!camera) return;
        const Engine::Vector2 screen(Engine::Application::ScreenSize());
        const float wider = camera->Size * (screen.x / screen.y - 16.0f / 9);
        for (const auto& [name, way] :
             {std::pair("Left", -wider), {"LeftArtifact", -wider}, {"Right", wider}, {"RightArtifact", wider}}) {
            const auto place = Object().Find(name);
            place->SetPosition(place->Position() + Engine::Vector3(way, 0, 0));
        }
    }

    // As soon as the player has learned how to play.
    void BeginMatches() {
        UIManager::HideElement(FisheryPanel::Arena);  // each match brings it
        Object().AddComponent<ArenaInitializer>();
    }

    // Of the fish of a match, or of those between two.
    void BeginShow(int32_t area) {
        m_show->ChangeArea(area);
        m_show->Initialize();
        m_show->PauseOff();
    }

    void Update() override {
        StartupSteps::Tick();
        m_match->Update();
    }

    void ReleaseReferences() override {
        UIListener::ReleaseReferences();
        m_show = nullptr;
    }
    void OnDestroy() override {
        UIListener::OnDestroy();
        GuideInfoManager::Exit();
        FisheryAttackInfoManager::Exit();
        m_match.reset();
        EntityWorldManager::Exit();
        Entity2DCreator::Exit();
        ElementCommonManager::Exit();
        StartupSteps::StopTicking();
    }

    std::optional<HostedMatch> m_match;
    Engine::Ref<FishPerformManager> m_show;
};
ENGINE_REGISTER(FisheryScene, Engine::Component);

}  // namespace
}  // namespace Varnok
