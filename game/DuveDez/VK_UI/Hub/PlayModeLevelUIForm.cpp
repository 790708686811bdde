/*
 * Lists the play modes, opens the one that is tapped, and shows the player's coins and diamonds.
 * Goods and red dots are drawn once on opening and again with each trigger.
 */
#include "game/DuveDez/VK_UI/Hub/PlayModeLevelUIForm.h"

#include "game/DuveDez/VK_UI/Tools/AccountTools.h"
#include "game/DuveDez/VK_UI/Tools/ControlTools.h"

namespace VK_UI {

// ShowRed and ShowJJCRed are two names for the same method, so callers by either name must keep
// working.
ENGINE_REGISTER(PlayModeLevelUIForm, UIFormBase)
    .Method("ShowRed", &PlayModeLevelUIForm::ShowRed)
    .Method("ShowJJCRed", &PlayModeLevelUIForm::ShowRed)
    .Method("UpdateTrialRed", &PlayModeLevelUIForm::UpdateTrialRed)
    .Method("GoJJC", &PlayModeLevelUIForm::GoJJC)
    .Method("GoSLD", &PlayModeLevelUIForm::GoSLD);

void PlayModeLevelUIForm::OnInit(const Value& userdata) {
    m_modes.Listen([this](const HubEntry& mode) {
        SetShow(m_PlayModGuide, false);
        VKUIManager::Open(mode.Form, UIScene::OutSide);
    });
    m_modes.ShowLocks(false);
    m_modes.PointAt(TaughtMode(), m_PlayModGuide);
    const auto showGoods = [this] {
        SetText(m_CoinNum, std::to_string(VKTools::GetCoinNum()));
        SetText(m_DiamondNum, std::to_string(VKTools::GetDiamondNum()));
    };
    // The trigger comes only with a change, so the first numbers have to be set by hand.
    showGoods();
    AppendTrigger("ITEM_CHANGED", showGoods);
    AppendTrigger("UPDATE_TRIAL_RED", [this] { ShowRed(); });
    ShowRed();
    VKTools::AddListener(m_return, [this] {
        PostTrigger("UpdatePlayModRed");
        Close();
    });
    UIFormBase::OnInit(userdata);
}

// Doesn't draw by itself: the trigger set in OnInit answers with ShowRed and ignores the value
// sent along.
void PlayModeLevelUIForm::UpdateTrialRed() {
    PostTrigger("UPDATE_TRIAL_RED", true);
}

}  // namespace VK_UI
