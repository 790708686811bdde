/*
 * Describes the Varnok battle to BattleKind: its screens, and what runs when it is filled, made
 * ready, begun and left. Ready hands out the skills and starts the guide for the map, and Leave
 * takes the player back to the lobby. The death of a boss decides nothing here and is only logged,
 * as the result comes from the server. EnterRoyaleBattle is filled in the same expression, and
 * only if Add has returned true.
 */
#include "game/BaseHot/LOG.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/Config/Maps/MapConfig.h"
#include "game/DuveDez/Msg/C2SChickenQuitBattle.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_Base/BattleAccount.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierManager.h"
#include "game/DuveDez/VK_UI/Battle/BattleReport.h"
#include "game/DuveDez/VK_UI/Battle/BattleSteps.h"
#include "game/DuveDez/VK_UI/BattleRoyale/Room/VarnokVSUIForm.h"
#include "game/DuveDez/VK_UI/Guides/GuideAI.h"
#include "game/DuveDez/VK_UI/State/RoyaleMatch.h"

namespace VK_UI {
namespace {

using VK_Base::InGamingData;

void Ready(const MapConfig& map) {
    BattleSteps::UseOwnSkills();
    BattleSteps::UseSkills(VK_Base::BattleAccount::AssistanceSkills());
    AI::GuideAI::StartVarnok(map);
}

Engine::Task<> Leave() {
    // Sent without waiting for an answer; the way to the lobby does not depend on it.
    Msg::Send(Msg::C2SChickenQuitBattle());
    RoyaleMatch::Forget();
    // The scale lives in InGamingData, not in this battle, so it is put back before the lobby
    // opens.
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
                     .Begin = [](const MapConfig& map) { AI::TriggerBus::PostTrigger("varnok_battle_start", map.id); },
                     .HasBonuses = true,
                     .BossFell = [](int64_t) { LOG::log("生存战中, BOSS死亡后, 由服务器确认结果, 弹出结果"); },
                     .Result = "VarnokResultUIForm",
                     .LeaveQuestion = "70",
                     .Leave = &Leave,
                     .Back = "VarnokGameUIForm"})
    && EnterRoyaleBattle.Fill(&VarnokVSUIForm::LoadBattlePanel);

}  // namespace
}  // namespace VK_UI
