/*
 * Declares the screen on which the player sweeps a level, with its counters, price buttons, reward
 * list and a tip that leads to the shop. The day's sweep record comes from LevelSweepUIFormState,
 * while the level and the collected awards belong to the form.
 */
#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Account/State/LevelState.h"
#include "game/Screens/UIFormBase.h"

namespace Msg {
class MopUPAward;
}  // namespace Msg

class MapDesConfig;

namespace VK_UI {

// The rewards of a level that the player has won before, without a battle. Opened with its MapDesConfig.
class LevelSweepUIForm final : public UIFormBase, public LevelSweepUIFormState {
public:
    void OnInit(const Value& userdata) override;

private:
    // Does nothing to the counts unless the server replies; the number it then stores is the
    // reply's total and not num added to the old one.
    Task<> Sweep(int32_t num);
    FreeTask<> AddSweepReward(std::vector<std::shared_ptr<Msg::MopUPAward>> awards);
    // Needs mapDesConfig, whose id it compares with the record's.
    void UpdateSweep();

    // Stays null when the form is opened without a row, and then no sweep can be started.
    const MapDesConfig* mapDesConfig = nullptr;
    // Each sweep appends to it, and the whole of it is drawn again.
    std::vector<std::shared_ptr<Msg::MopUPAward>> m_awards;  // since it was opened

    // Shown without the card. The counters and m_add_times are its children, so they vanish with
    // it when m_have_Privilege_Card is shown instead.
    Bound<SceneObject> m_no_Privilege_Card{this, "title_diban/times_diban/m_no_Privilege_Card"};
    Bound<Text> m_rest_times_have{this, "title_diban/times_diban/m_no_Privilege_Card/m_rest_times_have"};
    Bound<Text> m_total_times{this, "title_diban/times_diban/m_no_Privilege_Card/m_total_times"};
    Bound<Button> m_add_times{this, "title_diban/times_diban/m_no_Privilege_Card/m_add_times"};
    Bound<SceneObject> m_have_Privilege_Card{this, "title_diban/times_diban/m_have_Privilege_Card"};
    Bound<Text> m_guanqia{this, "conten_diban/level_diban/m_guanqia"};
    Bound<SceneObject> m_cangetreward{this, "conten_diban/m_cangetreward/Viewport/Content"};
    Bound<Engine::ScrollView> m_sweeplist{this, "conten_diban/get_Rewards_diban/m_sweeplist"};
    Bound<Button> m_Button_1{this, "m_Button_1"};
    Bound<Button> m_Button_5{this, "m_Button_5"};
    Bound<Text> m_PriceOf1{this, "m_Button_1/m_Price"};
    Bound<Text> m_PriceOf5{this, "m_Button_5/m_Price"};
    Bound<Button> m_close{this, "m_close"};
    Bound<SceneObject> m_Tip{this, "m_Tip"};
    Bound<Button> m_shutTip{this, "m_Tip/m_shutTip"};
    Bound<Button> m_NChangeTip{this, "m_Tip/TipsFrame/m_NChangeTip"};
    Bound<Button> m_YChangeTip{this, "m_Tip/TipsFrame/m_YChangeTip"};
    Bound<Button> m_closeTip{this, "m_Tip/TipsFrame/m_closeTip"};
};

}  // namespace VK_UI
