#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Battle/BattleAccount.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Screens/Guides/GuideAI.h"
#include "game/Screens/Levels/CollectLevelUIForm.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SResourceBarrierEnd.h"

// The battles of the story, its hidden levels and mini battles among them, and of the resource levels.
namespace VK_UI {
namespace {

using Engine::Task;
using Varnok::LogManager, Varnok::NetworkBytesMessageManager;

void Ready(const MapConfig& map) {
    BattleSteps::ReadyLevel(map);
    if (const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map.id))
        BattleSteps::UseSkills(level->skillToHero);
}

void ReadyMiniBattle(const MapConfig& map) {
    BattleSteps::UseSkills(VK_Base::BattleAccount::AssistanceSkills());
    BattleSteps::CallBorrowedSoldier();
    if (map.guideAIResource.empty())
        LogManager::Error("没有配置小游戏流程AI");
    else
        AI::GuideAI::StartMiniGame(map);
}

Task<bool> Close(const BattleEnding& ending) {
    const bool victory = ending.IsVictory();
    if (victory) {
        const Task<> story = BattleSteps::TellVictory();
        co_await story;
    }
    co_return true;
}

// What the requests tell is that of this battle, whatever happens while the server answers. Both are asked at once, so
// that the server hears of the victory before anything that the hub asks.
Engine::FreeTask<std::shared_ptr<BattleRewards>> ReportLevel(int32_t map, bool victory) {
    const auto request = BattleReport::End<Msg::C2SBarrierBattleEnd>(map, victory);
    BattleReport::ActivateFates();
    const auto reply = co_await Ask(request, NetworkBytesMessageManager::UntilAnswered);
    if (!reply) co_return nullptr;
    const auto rewards = std::make_shared<BattleRewards>();
    rewards->First = reply->FirstItems();
    rewards->Others = reply->Items();
    co_return rewards;
}

Engine::FreeTask<std::shared_ptr<BattleRewards>> ReportCollectLevel(int32_t map, bool victory) {
    const auto request = BattleReport::End<Msg::C2SResourceBarrierEnd>(map, victory);
    BattleReport::ActivateFates();
    const auto reply = co_await Ask(request, NetworkBytesMessageManager::UntilAnswered);
    if (!reply) co_return nullptr;
    CollectLevelUIForm::mBarrierEndToUI = reply;
    const auto rewards = std::make_shared<BattleRewards>();
    rewards->Others = reply->Items();
    co_return rewards;
}

constexpr BattleKind Story{.Story = &BattleSteps::TellBegin,
                           .Prepare = &BattleSteps::PrepareLevel,
                           .Fill = &BattleSteps::FillLevel,
                           .Ready = &Ready,
                           .Begin = &AI::GuideAI::StartAI,
                           .Close = &Close,
                           .Report = &ReportLevel,
                           .Back = "MainLevelUIForm"};

constexpr BattleKind Collect = [] {
    BattleKind kind = Story;
    kind.Type = MapType::Collect;
    kind.Report = &ReportCollectLevel;
    kind.Back = "CollectLevelUIForm";
    return kind;
}();

// Its tree says who has won.
constexpr BattleKind MiniBattle{.Type = MapType::MiniBattle,
                                .Prepare = &BattleSteps::PrepareLevel,
                                .Screen = "MiniBattleUIform",
                                .Fill = &BattleSteps::FillLevel,
                                .Ready = &ReadyMiniBattle,
                                .HasPause = true,
                                .Begin = [](const MapConfig&) { BattleSteps::UseSkills({4103401}); },
                                .BossFell = [](int64_t) { AI::TriggerBus::PostTrigger(VK_Battle::BossIsDead, false); },
                                .Close = &Close,
                                .Report = &ReportLevel,
                                .Back = "MainLevelUIForm"};

[[maybe_unused]] const bool s_known[] = {BattleKind::Add(Story), BattleKind::Add(Collect), BattleKind::Add(MiniBattle)};

}  // namespace
}  // namespace VK_UI
