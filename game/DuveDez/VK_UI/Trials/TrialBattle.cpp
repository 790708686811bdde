/*
 * Makes the trial map type known to the battle kinds, with functions that prepare and leave a duel
 * and the data for its screen. The entry is added while static objects are initialised, so nothing
 * here has to be called by hand.
 */
#include "game/DuveDez/Config/Maps/MapConfig.h"
#include "game/DuveDez/Msg/C2STrialCampInfoBattleEnd.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_Battle/Items/VarnokItemManager.h"
#include "game/DuveDez/VK_UI/Battle/BattleReport.h"
#include "game/DuveDez/VK_UI/Battle/BattleSteps.h"
#include "game/DuveDez/VK_UI/State/BattleFormData.h"

namespace VK_UI {
namespace {

void Prepare(const MapConfig& map) {
    BattleSteps::PrepareDuel(map);
    Varnok::VarnokItemManager::Initialize(map.levelItemConfigurations);
}

Engine::Task<> Leave() {
    // Leaving counts as a defeat. The lobby opens after the wait for the request has ended, and
    // what came back isn't looked at.
    Msg::C2STrialCampInfoBattleEnd request;
    request.SetIsVictory(false);
    co_await Ask(request, 30);
    BattleReport::GoToLobby();
}

[[maybe_unused]] const bool s_known =
    BattleKind::Add({.Type = MapType::Trial,
                     .Prepare = &Prepare,
                     .Screen = "TrialBattleUIform",
                     .ScreenData = [](const MapConfig& map) -> Engine::Value { return TrialBattleData(map); },
                     .HasPause = true,
                     .MakesUnits = true,
                     .HasBonuses = true,
                     .LeaveQuestion = "Trial_Exit_Tips",
                     .Leave = &Leave,
                     .Back = "TrialMapUIForm"});

}  // namespace
}  // namespace VK_UI
