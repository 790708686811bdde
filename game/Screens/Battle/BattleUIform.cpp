/*
 * Runs the end of a battle on the field: time over, the hero's death, and the offer to come back.
 * When the hero dies with a return left, the game is paused and the player either watches an
 * advert, which leads to Return, or declines, which leads to GiveUp. Every defeat and every time
 * over goes through EndBattle, which sets the state and hands mode and damage to BattleKind. The
 * pause is held under one key, and both ways out must release it.
 */
#include "game/Screens/Battle/BattleUIform.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Battle/InGamingData.h"
#include "game/Rules/Life/DeadTrigger.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Battle/BattleReport.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_UI {

using Varnok::GameManager, Varnok::PlayerMaker, Varnok::PlayerSelfDatabase;
using VK_Base::Data::AccountInfo, VK_Base::InGamingData;
using Manager = Varnok::EntityCommonManager;

ENGINE_REGISTER(BattleUIform, UIFormBase);

static constexpr const char* RebornPause = "PlayerRebornOrNot";

void BattleUIform::OnInit(const Value& userdata) {
    FieldForm::OnInit(userdata);
    // Map ids below 2 start without the luck form.
    if (InGamingData::currentMapId >= 2)
        VKUIManager::Open("LevelLuckNewUIForm", UIScene::Battle, InGamingData::startLuckConfigs);
}

// Lost, unless the battle is one against a boss, where counts what he has lost.
void BattleUIform::EndBattle(GameEndMode mode) {
    // The first end counts; a time over after the hero's death must not overwrite the state.
    if (InGamingData::IsDecided()) return;
    const auto damage = BattleKind::Current().CountsDamage ? BattleReport::BossDamage() : std::nullopt;
    // Time over wins only where damage counts and a value was found. If the hero dies in the same
    // battle it is a fail, but the damage is still handed on.
    InGamingData::msBattleState = damage && mode == GameEndMode::TimeOut ? EBattleState::eWin : EBattleState::eFail;
    BattleKind::End({mode, damage});
}

// --- The hero's death

void BattleUIform::OnHeroDie(Entity player) {
    // With rebornTimes 1 the first death brings the offer and leaves 0, so the next one ends the
    // battle. The return is spent when offered, not when accepted.
    if (InGamingData::rebornTimes >= 1 && !InGamingData::IsDecided()) {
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
    // The parameter holds an item id and an amount, split by a colon. Owning 3 where 1 is needed
    // shows "3/1"; with fewer than two numbers the text is left as it is.
    if (cost.size() > 1) SetText(m_ADCardNum, Engine::Format("{0}/{1}", AccountInfo::GetItemCount(cost[0]), cost[1]));
    GameManager::SetGamePause(true, RebornPause);
    SetShow(m_RebornTips, true);
    // A tap that was meant for the fight neither loses it nor pays.
    ClickOnceSeen(*this, {m_ReBorn}, [this] { return WatchAdvert(); });
    ClickOnceSeen(*this, {m_CancelReborn}, [this] { GiveUp(); });
}

Engine::Task<> BattleUIform::WatchAdvert() {
    const AdvertisementConfig* advert = AdvertisementConfig::Find(ADShopType::FuHuo, 0);
    if (!advert) co_return ShowTips("没有配置复活广告", 2, true);
    // The player may tap again after an advert he broke off, so the earlier listener goes first
    // and Return is not registered twice.
    StopHearing(VKTools::AdvertSeen);
    Hear(VKTools::AdvertSeen, [this] { Return(); });
    const auto watching = VKTools::SeeAdvertising(*advert);
    co_await watching;
    // Reached with the tips still open when the advert brought no return; then the way to decline
    // is set up again.
    if (IsAlive() && m_RebornTips->IsActive()) ClickOnceSeen(*this, {m_CancelReborn}, [this] { GiveUp(); });
}

void BattleUIform::Return() {
    StopHearing(VKTools::AdvertSeen);
    // The message may come after the player has given up, and must not revive him then.
    if (!m_RebornTips->IsActive()) return;
    SetShow(m_RebornTips, false);
    PlayerMaker::msDead = false;
    GameManager::SetGamePause(false, RebornPause);
    const Entity hero = PlayerSelfDatabase::entity;
    // Taken off at once and not later, so the hero no longer carries the tag when ComeBack runs.
    Manager::RemoveTagImmediate<VK_Battle::PlayerIgnoreDeathTag>(hero);
    VK_Battle::DeadTrigger::ComeBack(hero, 100, ItemId::Resurrection);
}

void BattleUIform::GiveUp() {
    SetShow(m_RebornTips, false);
    // The key must be the one used for the pause, and the game is released before the battle ends.
    GameManager::SetGamePause(false, RebornPause);
    EndBattle(GameEndMode::HeroDead);
}

}  // namespace VK_UI
