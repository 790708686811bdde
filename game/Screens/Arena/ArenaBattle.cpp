/*
 * Registers the arena as a kind of battle: which screen opens, how it is prepared, how its end is
 * reported and where the player goes afterwards. Registration happens through a static
 * initializer, so nothing has to call this code by name.
 */
#include "game/Account/State/ArenaState.h"
#include "game/Account/State/BattleFormData.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Tables/Messages/C2SAreaBattleEnd.h"

namespace VK_UI {
namespace {

// The server says what the fight has brought.
Engine::FreeTask<std::shared_ptr<BattleRewards>> Report(const BattleEnding& ending) {
    Msg::C2SAreaBattleEnd request;
    request.IsVictory() = {ending.IsVictory()};
    const auto reply = co_await Insist(request);
    // Stored even when there is no reply, so the result of an earlier fight can't be mistaken for
    // this one.
    ArenaMainUIFormState::mBattleEnd = reply;
    if (!reply) co_return nullptr;
    const auto rewards = std::make_shared<BattleRewards>();
    rewards->Others = reply->Items();
    co_return rewards;
}

// The constant exists only for the side effect of Add. ScreenData turns the map into the
// ArenaBattleData that the battle screen expects when it opens.
[[maybe_unused]] const bool s_known =
    BattleKind::Add({.Type = MapType::Arena,
                     .Prepare = &BattleSteps::PrepareDuel,
                     .Screen = "ArenaBattleUIform",
                     .ScreenData = [](const MapConfig& map) -> Engine::Value { return ArenaBattleData(map); },
                     .HasPause = true,
                     .MakesUnits = true,
                     .HasBonuses = true,
                     .Report = &Report,
                     .Result = "ArenaResultUIForm",
                     .Back = "ArenaMainUIForm"});

}  // namespace
}  // namespace VK_UI
