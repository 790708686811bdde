/*
 * Leads a trial battle from the opening of its screen to the result. OnInit creates the armies and
 * sets two timers on the game clock: the armies settle after half a second, and the fight begins
 * after two. From then on deaths, the fall of the hero and the end of the time all lead to
 * BattleEnd, which accepts only the first of them. The outcome lies in InGamingData, where the
 * other methods look before they act.
 */
#include "game/Screens/Trials/TrialBattleUIform.h"

#include "game/Battle/InGamingData.h"
#include "game/Rules/Managers/BattleTimerManger.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Records/LifeMarks.h"

namespace VK_UI {

using VK_Base::InGamingData;

ENGINE_REGISTER(TrialBattleUIform, UIFormBase);

void TrialBattleUIform::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_Setting, [] { VKUIManager::Open("BattleStopUIform", UIScene::Battle); });
    const auto* field = userdata.TryGet<TrialBattleData>();
    // Without a field there are no armies and no timers; only the settings button works.
    if (!field) return;
    m_Clock->Start(field->gameTime);
    if (const auto camera = Varnok::CameraManager::MainCamera()) {
        const auto least = static_cast<float>(field->minCameraSize), most = static_cast<float>(field->maxCameraSize);
        // Added before the range and the value are set, so that the starting size can reach the
        // camera the same way as later moves of the slider.
        m_fovSlider->Changed.Add([camera](float size) { camera->Size = size; });
        m_fovSlider->SetRange(least, most);
        m_fovSlider->SetValue(Armies::SizeFor(*camera, (least + most) / 2));
    }
    m_armies.Create(*field);
    const auto& boss = m_armies.TheBoss();
    LevelNodeConfiguration end;
    end.levelNodeType = LevelNodeType::Null;
    end.time = field->gameTime;
    // The stage gets a single node without a type, placed at the end of the game time.
    m_Stage->LevelNodeInit({end});
    if (boss.Id) ShowBossHp(boss.Who, boss.Id);
    Hear(VK_Battle::OnHpZero, [this](const VK_Battle::DeadEventData& death) {
        if (!InGamingData::IsDecided()) CheckAliveCount(death.mTarget);
    });
    After(0.5, Clock::Game, [this] { m_armies.Settle(); });
    After(2, Clock::Game, [this] { Begin(); });
}

void TrialBattleUIform::Begin() {
    InGamingData::msBattleState = EBattleState::eStarted;
    Varnok::BattleTimerManger::StartBattle();
    m_armies.Start();
}

void TrialBattleUIform::OnUpdate() {
    if (!InGamingData::IsDecided() && m_Clock->IsOver()) BattleEnd(GameEndMode::TimeOut);
}

void TrialBattleUIform::OnClose(const Value& userdata) {
    m_armies.Clear();
    // These fields are static and outlive the screen, so the next battle would still find this
    // boss.
    StageAreaUIGroupState::mLastBoss = {};
    UIFormBase::OnClose(userdata);
}

void TrialBattleUIform::ShowBossHp(Entity boss, int32_t id) {
    StageAreaUIGroupState::mLastBoss = boss;
    StageAreaUIGroupState::mBossID = id;
}

void TrialBattleUIform::CheckAliveCount(Entity dead) {
    m_armies.Remove(dead);
    // The own side is asked first: if the last units of both sides are gone, the battle is lost.
    if (!m_armies.HasOwn())
        BattleEnd(GameEndMode::HeroDead);
    else if (!m_armies.HasEnemies())
        BattleEnd(GameEndMode::Victory);
}

void TrialBattleUIform::OnHeroDie(Entity) {
    BattleEnd(GameEndMode::HeroDead);
}

void TrialBattleUIform::BattleEnd(GameEndMode state) {
    // While the last blow is still being shown, another death or the clock may call again; the
    // first result stands.
    if (InGamingData::IsDecided()) return;
    const bool isVictory = state == GameEndMode::Victory;
    // Set before Decide, so that whatever Decide sets off finds the battle decided already.
    InGamingData::msBattleState = isVictory ? EBattleState::eWin : EBattleState::eFail;
    BattleKind::Decide({state});
    if (state == GameEndMode::TimeOut)
        BattleKind::End({state});
    else  // the last blow is seen
        After(0.8, Clock::Game, [state] { BattleKind::End({state}); });
}

}  // namespace VK_UI
