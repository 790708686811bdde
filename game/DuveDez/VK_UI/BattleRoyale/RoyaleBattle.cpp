#include "game/BaseHot/LOG.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/Config/Maps/BossChallengeConfig.h"
#include "game/DuveDez/Config/Maps/MapConfig.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Msg/C2SChickenQuitBattle.h"
#include "game/DuveDez/Msg/ChickBattleRoom.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/VK_Base/BattleAccount.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Battle/Managers/SoldierManager.h"
#include "game/DuveDez/VK_UI/Battle/BattleReport.h"
#include "game/DuveDez/VK_UI/Battle/BattleSteps.h"
#include "game/DuveDez/VK_UI/Guides/GuideAI.h"
#include "game/DuveDez/VK_UI/Levels/LevelStart.h"
#include "game/DuveDez/VK_UI/State/RoyaleMatch.h"

namespace VK_UI {
namespace {

using VK_Base::InGamingData;

void Ready(const MapConfig& map) {
    BattleSteps::UseOwnSkills();
    BattleSteps::UseSkills(VK_Base::BattleAccount::AssistanceSkills());
    AI::GuideAI::StartVarnok(map);
}

// With what weighs on everybody in this match.
void Enter() {
    const auto& room = RoyaleMatch::Room;
    const auto* place = room ? MapVarnokConfig::Get(static_cast<int32_t>(room->MapId())) : nullptr;
    const auto* map = place ? DataConfig::Get<VarnokMapDesDataConfig>().Find(place->mapID) : nullptr;
    if (!map) return;
    InGamingData::mAttributeAffectList.clear();
    auto& bonuses = InGamingData::mBossBuffConfigList;
    bonuses.clear();
    for (const uint32_t id : room->BuffId())
        if (const auto* bonus = BossBuffConfig::Get(static_cast<int32_t>(id))) bonuses.push_back(bonus);
    InGamingData::mMonsterAddLevel = static_cast<int32_t>(room->BossLv());
    EnterBattle(*map, MapType::Varnok);
}

Engine::Task<> Leave() {
    Msg::Send(Msg::C2SChickenQuitBattle());
    RoyaleMatch::Forget();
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
    && EnterRoyaleBattle.Fill(&Enter);

}  // namespace
}  // namespace VK_UI
