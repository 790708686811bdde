/*
 * Times a frame of the battle's controls while their texts have to change. The benchmark sets up
 * by hand what a battle would provide: a started state, a hero with a level, three skills and
 * running cool-downs. It then reads three texts before and after the timed loop, to prove that the
 * frames had something to update. Nearly everything it touches is static, hence the long clean-up.
 */
#include "bench/Bench.h"
#include "engine/Core/Time.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/MainRoot.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Screens/Battle/BattleUIform.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

using namespace Engine;
using namespace VK_UI;
using Varnok::BattleTimerManger, Varnok::EntityWorldManager, Varnok::PlayerSelfDatabase;
using VK_Base::InGamingData;

namespace {

// Without the battle itself: clock, level bar and three cool-downs change in each frame.
void AFrameOfTheBattleControls(benchmark::State& state) {
    const Ref<SceneObject> root = SceneObject::Create("UIRoot");
    root->AddComponent<Canvas>();
    SceneObject::Create("MainRoot")->AddComponent<MainRoot>();
    EntityWorldManager::Initialize();
    Time::Manual clock;
    const MapConfig& map = *MapConfig::Get(1);
    InGamingData::mapConfig = &map;
    InGamingData::msBattleState = EBattleState::eStarted;
    const Entity hero = PlayerSelfDatabase::entity = EntityWorldManager::World().Create();
    EntityWorldManager::World().Add(hero, VK_Battle::LevelComponent());
    // A level costs a billion points, far more than one point a frame adds up to, so the bar moves
    // without a level being gained.
    for (int32_t i = 0; i < 40; ++i) PlayerSelfDatabase::expPerLevel.Slot(i) = 1'000'000'000;
    const auto& skills = DataConfig::Get<SkillDataConfig>().values;
    for (size_t i = 0; i < 3; ++i) AI::SkillButtons::Add(*skills[i], [] { return 9999; });
    VKUIManager::Open<BattleUIform>(UIScene::Battle);
    // Opening takes some frames, so the form is fetched after them and tested before use.
    for (int i = 0; i < 10; ++i) Frame::Run();
    const auto form = VKUIManager::Get<BattleUIform>();
    if (!form) return state.SkipWithError("the form doesn't open");
    form->StartMap(map, 9999);
    for (const auto& button : form->Object().GetComponentsInChildren<BattleUIformSkillItem>())
        button->StartColdDown(9999);
    BattleTimerManger::Join();
    BattleTimerManger::StartBattle();
    // The texts are found by the names of their nodes, so renaming a node in the form breaks this.
    const auto shown = [&] {
        std::vector<std::string> all;
        for (const char* text : {"m_GameTimeNow", "m_Level", "m_SkillColdDown"})
            all.push_back(form->Object().FindAnywhere(text)->GetComponent<Text>()->GetText());
        return all;
    };
    const auto before = shown();
    for (auto _ : state) {
        clock.Advance(1 / 60.0);
        // The point is written straight into the hero's component, since no monsters are there to
        // give any.
        ++EntityWorldManager::World().Get<VK_Battle::LevelComponent>(hero).expNum;
        Frame::Run();
        benchmark::DoNotOptimize(Canvas::OnScreen()->Items().data());
    }
    const auto after = shown();
    // A text that stayed the same would mean that the frames were timed without its work.
    for (size_t i = 0; i < before.size(); ++i)
        if (before[i] == after[i]) state.SkipWithError("something stands still");
    // The form goes before the timers and data it shows, and the hero's entity is forgotten before
    // the world that holds it ends.
    VKUIManager::CloseAllUI();
    BattleTimerManger::StopAll();
    BattleTimerManger::Leave();
    InGamingData::ClearStatistics();
    PlayerSelfDatabase::ResetEntity();
    EntityWorldManager::Exit();
    Scenes::Reset();
}
BENCHMARK(AFrameOfTheBattleControls);
BENCH_BUDGET(0.5, AFrameOfTheBattleControls);

}  // namespace
