/*
 * Drives the screen of a mini battle: it starts the clock and the stage display, refreshes the
 * team's attributes and records a defeat. There are two ways to lose here, a clock that runs out
 * in OnUpdate and the hero's death. Both first ask InGamingData::IsDecided, so that a battle
 * already settled keeps its result.
 */
#include "game/Screens/Battle/MiniBattleUIform.h"

#include "engine/Files/Preferences.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/Battle/RunItems.h"

namespace VK_UI {

using VK_Base::InGamingData;

ENGINE_REGISTER(MiniBattleUIform, UIFormBase);

void MiniBattleUIform::OnInit(const Value& userdata) {
    AddClick(m_Setting, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle); });
    AddClick(m_Vibrate, [this] { ChangeVibrateShow(); });
    SetShow(m_VibrateHide, InGamingData::CloseGameVibrate);
    Every(1, Clock::Game, [this] { LoadAttributeEnhancementArea(); });
    // The timer first fires after a second; this call fills the list at once.
    LoadAttributeEnhancementArea();
    UIFormBase::OnInit(userdata);
}

void MiniBattleUIform::StartMap(const MapConfig& map, float seconds) {
    m_Clock->Start(seconds);
    m_Stage->LevelNodeInit(map.LevelNodeConfigurations);
}

void MiniBattleUIform::OnUpdate() {
    if (InGamingData::IsDecided() || !m_Clock->IsOver()) return;
    // The state is set before the news goes out, so whoever hears it already finds the battle
    // lost.
    InGamingData::msBattleState = EBattleState::eFail;
    AI::TriggerBus::PostTrigger(BattleNews::TimeIsOver, true);
}

void MiniBattleUIform::ChangeVibrateShow() {
    InGamingData::CloseGameVibrate = !InGamingData::CloseGameVibrate;
    // Saved under the same key that PlayerMessAreaUIGroup uses, so both screens share one setting.
    Engine::Preferences::Current().SetInt("GameVibrate", InGamingData::CloseGameVibrate);
    SetShow(m_VibrateHide, InGamingData::CloseGameVibrate);
}

void MiniBattleUIform::LoadAttributeEnhancementArea() {
    FillItems<AttributeUIItemMono>(m_Attributes, AttributeUIItemMono::WholeTeam());
}

void MiniBattleUIform::OnHeroDie(Entity) {
    if (InGamingData::IsDecided()) return;
    InGamingData::msBattleState = EBattleState::eFail;
    // Unlike the clock, which only posts news, this ends the battle directly.
    BattleKind::End({GameEndMode::HeroDead});
}

void MiniBattleUIform::ShowBossHp(Entity boss, int32_t id) {
    // The boss is handed over through shared state rather than by a call to the stage panel.
    StageAreaUIGroupState::mLastBoss = boss;
    StageAreaUIGroupState::mBossID = id;
}

}  // namespace VK_UI
