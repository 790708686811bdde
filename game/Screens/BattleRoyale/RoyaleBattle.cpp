/*
 * Makes the royale battle known to the general battle code. The entry is added while statics are
 * initialised, and from then on the battle reaches the functions here through its callbacks.
 * EnterRoyaleBattle gets its function in the same expression, and only if the entry was accepted.
 */
#include "game/Account/State/RoyaleMatch.h"
#include "game/Basics/Net/KeptRequests.h"
#include "game/Battle/BattleAccount.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Battle/BattleSteps.h"
#include "game/Screens/BattleRoyale/Room/VarnokVSUIForm.h"
#include "game/Screens/Guides/GuideAI.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Messages/C2SChickenQuitBattle.h"

namespace VK_UI {
namespace {

using VK_Base::InGamingData;

// In the order of BattleSteps::ReadyLevel, for the same reason.
void Ready(const MapConfig& map) {
    // The assisting skills come before the player's own, and the AI starts once both are in place.
    BattleSteps::UseSkills(VK_Base::BattleAccount::AssistanceSkills());
    BattleSteps::UseOwnSkills();
    AI::GuideAI::StartVarnok(map);
}

// The others fight on, and without this he would stand among them.
Engine::FreeTask<> Quit() {
    const Msg::C2SChickenQuitBattle request;
    co_await Insist(request);
}

Engine::FreeTask<> Leave() {
    // Not awaited: the player gets to the lobby without waiting for the server.
    Quit();
    RoyaleMatch::Forget();
    // The speed is global and would otherwise still apply after the battle.
    InGamingData::currentTimeScale = 1;
    BattleReport::GoToLobby();
    co_return;
}

// Its monsters come through its screen.
[[maybe_unused]] const bool s_known =
    BattleKind::Add({.Type = MapType::Varnok,
                     .Screen = "VarnokBattleUIform",
                     .Fill = [](const MapConfig&) { Varnok::SoldierManager::Initialize(); },
                     .Ready = &Ready,
                     .HasPause = true,
                     .HasBonuses = true,
                     .BossFell = [](int64_t) { LOG::log("生存战中, BOSS死亡后, 由服务器确认结果, 弹出结果"); },
                     .Result = "VarnokResultUIForm",
                     .LeaveQuestion = "70",
                     .Leave = &Leave,
                     .Back = "VarnokGameUIForm"})
    && EnterRoyaleBattle.Fill(&VarnokVSUIForm::LoadBattlePanel);

}  // namespace
}  // namespace VK_UI
