#include "game/Account/State/ArenaState.h"
#include "game/Account/State/BattleFormData.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"

namespace VK_UI {
namespace {

Engine::FreeTask<> Report(bool isVictory) {
    Msg::C2SAreaBattleEnd request;
    request.IsVictory() = {isVictory};
    ArenaMainUIFormState::mBattleEnd = co_await Ask(request, Varnok::NetworkBytesMessageManager::UntilAnswered);
}

// The server says what the fight has brought.
Engine::Task<bool> Close(const BattleEnding& ending) {
    const Engine::Task<bool> reporting = BattleReport::EndsSoon(Report(ending.IsVictory()));
    const bool isAnswered = co_await reporting;
    co_return (isAnswered && ArenaMainUIFormState::mBattleEnd);
}

Engine::FreeTask<> Leave() {
    Msg::C2SAreaBattleEnd request;
    request.IsVictory() = {false};
    Post(request);
    BattleReport::GoToLobby();
    co_return;
}

[[maybe_unused]] const bool s_known =
    BattleKind::Add({.Type = MapType::Arena,
                     .Prepare = &BattleSteps::PrepareDuel,
                     .Screen = "ArenaBattleUIform",
                     .ScreenData = [](const MapConfig& map) -> Engine::Value { return ArenaBattleData(map); },
                     .HasPause = true,
                     .MakesUnits = true,
                     .HasBonuses = true,
                     .Close = &Close,
                     .Result = "ArenaResultUIForm",
                     .Leave = &Leave,
                     .Back = "ArenaMainUIForm"});

}  // namespace
}  // namespace VK_UI
