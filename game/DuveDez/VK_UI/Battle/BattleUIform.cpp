/*
 * Decides how a battle on this screen ends, and offers the hero a return after his death.
 * OnHeroDie either spends one of rebornTimes, pauses the game and shows the offer, or ends the
 * battle as lost. From the offer, WatchAdvert leads to Return once the advert is finished, and
 * GiveUp ends the battle. The pause is set and lifted under the one key RebornPause, so both ways
 * out must lift it.
 */
#include "game/DuveDez/VK_UI/Battle/BattleUIform.h"

#include "game/DuveDez/Config/Economy/ShopConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Skill/LifeModifiers.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"
#include "game/DuveDez/Varnok/Scenes/GameManager.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_Battle/Life/DeadTrigger.h"
#include "game/DuveDez/VK_Battle/Managers/PlayerMaker.h"
#include "game/DuveDez/VK_UI/Battle/BattleKind.h"
#include "game/DuveDez/VK_UI/Battle/BattleReport.h"
#include "game/DuveDez/VK_UI/Tools/RewardTools.h"

namespace VK_UI {

using Varnok::GameManager, Varnok::PlayerMaker, Varnok::PlayerSelfDatabase;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;

ENGINE_REGISTER(BattleUIform, UIFormBase);

static constexpr const char* RebornPause = "PlayerRebornOrNot";

void BattleUIform::OnInit(const Value& userdata) {
    AddClick(m_ReBorn, [this] { WatchAdvert(); });
    AddClick(m_CancelReborn, [this] { GiveUp(); });
    FieldForm::OnInit(userdata);
    if (InGamingData::currentMapId >= 2)
        VKUIManager::Open("LevelLuckNewUIForm", UIScene::Battle, InGamingData::startLuckConfigs);
}

// Lost, unless the battle is one against a boss, where counts what he has lost.
void BattleUIform::EndBattle(GameEndMode mode) {
    // The first decision stands; a later death or time-out changes nothing.
    if (IsDecided()) return;
    const auto damage = BattleKind::Current().CountsDamage ? BattleReport::BossDamage() : std::nullopt;
    // Only running out of time with a known damage is a win. The hero's death is a failure even
    // then, though the damage is still passed on.
    InGamingData::msBattleState = damage && mode == GameEndMode::TimeOut ? EBattleState::eWin : EBattleState::eFail;
    BattleKind::End({mode, damage});
}

// --- The hero's death

void BattleUIform::OnHeroDie(Entity player) {
    if (InGamingData::rebornTimes >= 1) {
        // Spent when the offer appears, so giving up does not bring it back.
        --InGamingData::rebornTimes;
        PlayerRebornOrNot();
        Manager::AddTag<VK_Battle::PlayerIgnoreDeathTag>(player);
        return;
    }
    EndBattle(GameEndMode::HeroDead);
    Manager::AddTag<Varnok::PlayerTag>(player);
}

void BattleUIform::PlayerRebornOrNot() {
    const std::vector<int32_t> cost = DataConfig::ParseIntList(ParamConfig::Get(ParamId::ReturnCost), ':');
    // The cost reads as item and count: with "5:2" and three of item 5 owned, the text is "3/2".
    if (cost.size() > 1) SetText(m_ADCardNum, Engine::Format("{0}/{1}", AccountInfo::GetItemCount(cost[0]), cost[1]));
    GameManager::SetGamePause(true, RebornPause);
    SetShow(m_RebornTips, true);
}

void BattleUIform::WatchAdvert() {
    const AdvertisementConfig* advert = AdvertisementConfig::Find(ADShopType::FuHuo, 0);
    if (!advert) return ShowTips("没有配置复活广告", 2, true);
    // Another tap replaces the handler instead of adding a second one.
    RemoveTrigger("LOOK_AD_FINISH");
    AppendTrigger("LOOK_AD_FINISH", [this] { Return(); });
    VKTools::SeeAdvertising(*advert);
}

void BattleUIform::Return() {
    RemoveTrigger("LOOK_AD_FINISH");
    // The advert may finish after the player has given up. The closed offer shows this, and nobody
    // is revived.
    if (!m_RebornTips->IsActive()) return;
    SetShow(m_RebornTips, false);
    PlayerMaker::msDead = false;
    GameManager::SetGamePause(false, RebornPause);
    const Entity hero = PlayerSelfDatabase::entity;
    Manager::RemoveTagImmediate<VK_Battle::PlayerIgnoreDeathTag>(hero);
    VK_Battle::DeadTrigger::ComeBack(hero, 100, ItemId::Resurrection);
}

void BattleUIform::GiveUp() {
    SetShow(m_RebornTips, false);
    GameManager::SetGamePause(false, RebornPause);
    EndBattle(GameEndMode::HeroDead);
}

}  // namespace VK_UI
