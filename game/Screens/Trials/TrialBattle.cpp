/*
 * Makes the trial island known to BattleKind as a kind of battle, by an entry that is added while
 * static objects are initialised. Nothing here is called by name from outside; control comes in
 * through the functions stored in that entry and through TrialBaseHero. Prepare runs on the map,
 * ScreenData makes the value that the screen is opened with, and Report tells the server the
 * result and brings back the rewards.
 */
#include "game/Account/State/BattleFormData.h"
#include "game/Account/State/TrialRun.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Battle/BattleParts.h"
#include "game/Rules/Items/VarnokItemManager.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/TrialConfig.h"
#include "game/Tables/Messages/C2STrialCampInfoBattleEnd.h"

// A battle on the trial island, as a kind of battle.
namespace VK_UI {
namespace {

void Prepare(const MapConfig& map) {
    BattleSteps::PrepareDuel(map);
    Varnok::VarnokItemManager::Initialize(map.levelItemConfigurations);
}

Engine::FreeTask<std::shared_ptr<BattleRewards>> Report(const BattleEnding& ending) {
    // Stored before the request, so the result is known even if no reply comes.
    const bool victory = TrialRun::msLastWin = ending.IsVictory();
    // Read before the wait, because mAttacked is shared and may be another camp when the reply
    // arrives.
    const bool isGreatCamp = TrialRun::mAttacked && TrialRun::mAttacked->isBossCamp;
    Msg::C2STrialCampInfoBattleEnd request;
    request.SetIsVictory(victory);
    const auto reply = co_await Insist(request);
    if (!reply) co_return nullptr;
    auto rewards = std::make_shared<BattleRewards>();
    rewards->Others = reply->Items();
    if (victory && isGreatCamp) rewards->News = "TrialsuccessUIForm";
    co_return rewards;
}

// What the hero of a run has, whoever he is: the difficulty says it.
VK_Base::BattleParts::TrialHero GetTrialBaseHeroAtt() {
    const auto* segment = DataConfig::Get<TrialSegmentDataConfig>().Find(TrialRun::Difficulty(), false);
    const auto* level = segment ? DataConfig::Get<TrialEnemyLevelDataConfig>().Find(segment->level) : nullptr;
    // A missing row in either table gives a TrialHero with its default values.
    if (!level) return {};
    return {level->atk, level->hp, level->damageRate, level->defentrate, level->criticalRate, level->resistCrit};
}

// The value itself is never read. The order of such initialisers between files isn't fixed, so
// BattleKind::Add must not depend on other static objects being ready.
[[maybe_unused]] const bool s_known = [] {
    VK_Base::BattleParts::TrialBaseHero = &GetTrialBaseHeroAtt;
    return BattleKind::Add({.Type = MapType::Trial,
                            .Prepare = &Prepare,
                            .Screen = "TrialBattleUIform",
                            .ScreenData = [](const MapConfig& map) -> Engine::Value { return TrialBattleData(map); },
                            .HasPause = true,
                            .MakesUnits = true,
                            .HasBonuses = true,
                            .Report = &Report,
                            .LeaveQuestion = "Trial_Exit_Tips",
                            .Back = "TrialMapUIForm"});
}();

}  // namespace
}  // namespace VK_UI
