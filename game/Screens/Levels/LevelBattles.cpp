/*
 * Describes three kinds of battle as tables of functions and adds them to the known kinds during
 * static initialisation. Story is the pattern, Collect is a changed copy of it, and MiniBattle is
 * written out by itself. When a battle ends, the kind's Report function sends the outcome through
 * AskForRewards, waits, and turns the reply into BattleRewards for the caller.
 */
#include "game/Basics/Net/KeptRequests.h"
#include "game/Battle/BattleAccount.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Screens/Guides/GuideAI.h"
#include "game/Screens/Levels/CollectLevelUIForm.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SResourceBarrierEnd.h"

// The battles of the story, its hidden levels and mini battles among them, and of the resource levels.
namespace VK_UI {
namespace {

using Engine::Task;
using Varnok::LogManager, VK_Base::InGamingData;

// The skills come from the level's row in MapDesDataConfig; a map without such a row is made ready
// without them.
void Ready(const MapConfig& map) {
    BattleSteps::ReadyLevel(map);
    if (const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(map.id))
        BattleSteps::UseSkills(level->skillToHero);
}

void PrepareMiniBattle(const MapConfig& map) {
    InGamingData::TotalLockLevelTask(map.id);
    BattleSteps::PrepareLevel(map);
}

void ReadyMiniBattle(const MapConfig& map) {
    BattleSteps::UseSkills(VK_Base::BattleAccount::AssistanceSkills());
    BattleSteps::CallBorrowedSoldier();
    if (map.guideAIResource.empty())
        LogManager::Error("没有配置小游戏流程AI");
    else
        AI::GuideAI::StartMiniGame(map);
}

// Fixes the moment of the story that is told, so that the function fits the Epilogue slot, which
// takes no choice of its own.
Engine::FreeTask<> TellVictory() {
    return StoryUIForm::PlayLevelStory(EStoryType::eLevelVictory);
}

// What the request tells is that of this battle, whatever happens while the server answers. How it was won may reveal a
// hidden level, which is a request of its own.
template <class Request>
auto AskForRewards(const BattleEnding& ending) {
    const auto request = BattleReport::End<Request>(InGamingData::currentMapId, ending.IsVictory());
    // The report is handed to Insist before OnLevelWin runs, so a request made there follows it.
    // The pending answer is returned without waiting, and a defeat skips OnLevelWin.
    auto asking = Insist(request);
    if (ending.IsVictory()) InGamingData::OnLevelWin();
    return asking;
}

Engine::FreeTask<std::shared_ptr<BattleRewards>> ReportLevel(const BattleEnding& ending) {
    // The ending is a reference and is read only in this call, before the first co_await. Reading
    // it after the wait would depend on the caller still keeping it.
    const auto asking = AskForRewards<Msg::C2SBarrierBattleEnd>(ending);
    const auto reply = co_await asking;
    // Null tells the caller that there was no answer, which differs from an answer that brings no
    // goods.
    if (!reply) co_return nullptr;
    const auto rewards = std::make_shared<BattleRewards>();
    rewards->First = reply->FirstItems();
    rewards->Others = reply->Items();
    co_return rewards;
}

Engine::FreeTask<std::shared_ptr<BattleRewards>> ReportCollectLevel(const BattleEnding& ending) {
    const auto asking = AskForRewards<Msg::C2SResourceBarrierEnd>(ending);
    const auto reply = co_await asking;
    if (!reply) co_return nullptr;
    // The whole reply is kept for the level screen, since the rewards below carry only its items.
    // First stays unfilled for this kind.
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
                           .Report = &ReportLevel,
                           .Epilogue = &TellVictory,
                           .Back = "MainLevelUIForm"};

// Copies Story at compile time and replaces the type, the report and the screen to return to. Any
// other change to Story therefore applies to resource levels as well.
constexpr BattleKind Collect = [] {
    BattleKind kind = Story;
    kind.Type = MapType::Collect;
    kind.Report = &ReportCollectLevel;
    kind.Back = "CollectLevelUIForm";
    return kind;
}();

// Its tree says who has won.
constexpr BattleKind MiniBattle{.Type = MapType::MiniBattle,
                                .Prepare = &PrepareMiniBattle,
                                .Screen = "MiniBattleUIform",
                                .Fill = &BattleSteps::FillLevel,
                                .Ready = &ReadyMiniBattle,
                                .HasPause = true,
                                .Begin = [](const MapConfig&) { BattleSteps::UseSkills({4103401}); },
                                .BossFell = [](int64_t) { AI::TriggerBus::PostTrigger(VK_Battle::BossIsDead, false); },
                                .Report = &ReportLevel,
                                .Epilogue = &TellVictory,
                                .Back = "MainLevelUIForm"};

// The array exists for the calls in its initialiser; its values are not read. The kinds are local
// to this namespace, so a new one has to be added here too.
[[maybe_unused]] const bool s_known[] = {BattleKind::Add(Story), BattleKind::Add(Collect), BattleKind::Add(MiniBattle)};

}  // namespace
}  // namespace VK_UI
