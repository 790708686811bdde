/*
 * Runs the question windows of the trial island and remembers for a day when the player doesn't
 * want to be asked. A tick stores today's date as a number under the window's key; Ask compares it
 * later and either starts the action directly or opens the window. The action then starts from
 * Confirm, or from OnClose when the window only informs.
 */
#include "game/Screens/Trials/TrialTips.h"

#include "engine/Core/Date.h"
#include "engine/Files/Preferences.h"

namespace VK_UI {

ENGINE_REGISTER(TrialTipsUIForm, UIFormBase);
ENGINE_REGISTER(TrialSoldierCheckTipsUIForm, UIFormBase);
ENGINE_REGISTER(TrialTips2UIForm, UIFormBase);

using Engine::Preferences;

// The whole date, so that the same day of another month is a new one.
static int32_t Date() {
    // 5 March 2024 gives 20240000 + 300 + 5 = 20240305. Local time, so a stored tick stops
    // counting at the player's own midnight.
    const auto now = Engine::DateTime::LocalNow();
    return now.Year() * 10000 + now.Month() * 100 + now.Day();
}

bool TrialTips::IsSilenced(const char* key) {
    return Preferences::Current().GetInt(key) == Date();
}

void TrialTips::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // With other userdata mData keeps what it had, at first an empty text and both flags off.
    if (const auto* data = userdata.TryGet<TrialTipsData>()) mData = *data;
    SetText(m_tipstext, mData.mTipsText);
    SetShow(m_NChangeTip, !mData.mbOnlyShowInfo);
    SetShow(m_YChangeTip, !mData.mbOnlyShowInfo);
    SetShow(m_today, mData.mbNeedTodaySelect);
    SetShow(m_select_flag, false);
    AddClick(m_YChangeTip, [this] { return Confirm(); });
    AddClick(m_NChangeTip, [this] { Close(); });
    AddClick(m_closeTip, [this] { Close(); });
    AddClick(m_today, [this] {
        const bool isOn = !m_select_flag->IsActiveSelf();
        SetShow(m_select_flag, isOn);
        // Stored with the tap itself, so the tick counts even if the player then declines.
        isOn ? Preferences::Current().SetInt(m_key, Date()) : Preferences::Current().Delete(m_key);
        Preferences::Current().Flush();
    });
}

Engine::Task<> TrialTips::Confirm() {
    Close();
    return mData.mConfirmRun();
}

void TrialTips::OnClose(const Value& userdata) {
    UIFormBase::OnClose(userdata);
    // Confirm's button is hidden in this mode, so the action doesn't run a second time from there.
    if (mData.mbOnlyShowInfo) const FreeTask<> running = mData.mConfirmRun();
}

Engine::Task<> TrialTipsUIForm::Ask(const TrialTipsData& question) {
    // A question that doesn't offer the tick is asked even if today's date is stored. The key is
    // shared, so a tick in one question silences the others that come through here with the tick
    // on offer.
    if (question.mbNeedTodaySelect && IsSilenced(Today)) return question.mConfirmRun();
    return VKUIManager::Open<TrialTipsUIForm>(UIScene::OutSide, question);
}

}  // namespace VK_UI
