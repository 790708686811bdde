/*
 * Declares the fund page with its two kinds of items: phases to choose from and steps with
 * rewards. The page owns the choice of fund and phase and does the talking to the server. A step
 * gets a callback through Listen and passes the ids to take back to the page, so it needs no
 * knowledge of FundPage.
 */
#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Screens/Shop/Funds.h"
#include "game/Screens/Shop/ShopPage.h"
#include "game/Screens/Widgets/Choice.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Screens/Widgets/Tabs.h"

namespace VK_UI {

// A phase of a fund, opened with its number.
class FundSelectUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

    // Public, as FundPage::ShowDots reads it to find the dot that belongs to the item.
    int32_t mCurrentPhase = 0;
    Bound<Button> Click{this, "m_Click"};
    Bound<SceneObject> liang{this, "m_Click/m_qishu_1_light"};
    Bound<Image> red{this, "m_Click/m_red"};

private:
    Bound<Text> m_huitext{this, "m_Click/m_huitext"};
};

// A step of a fund, with what it brings to everyone and to buyers; opened with its row.
class FundRewardUIItem final : public UIFormBase {
public:
    using Taking = std::function<Task<>(Funds::Steps steps)>;
    void OnInit(const Value& userdata) override;
    void Listen(Taking take);

private:
    void ShowReward(const Ref<SceneObject>& place, bool isPaid);

    const FundConfig* mConfig = nullptr;
    // Empty until Listen; clicks that use it are added there too.
    Taking m_take;
    Bound<Text> m_reward_title{this, "m_reward_title"};
    Bound<SceneObject> m_reward_title_light{this, "m_reward_title_light"};
    Bound<SceneObject> m_free{this, "m_free"};
    Bound<SceneObject> m_paid{this, "m_paid"};
};

class FundPage final : public ShopPage {
public:
    void OnInit(const Value& userdata) override;
    void Fill() override;
    void ShowDots() override;

private:
    FreeTask<> AskForFunds();
    void LoadFundPanel();
    void LoadCurrentPhaseData();
    Task<> Take(Funds::Steps steps);
    Task<> BuyFund();

    // Each row ties a fund to the paths of its tab, of the light that marks it and of its red dot.
    PageTabs<Funds::Type> m_fund{
        this,
        {{Funds::Type::EMain,
          {"m_text_main_line", "m_text_main_line/m_mainline_light", {}, "m_text_main_line/m_MainLeveFundRed"}},
         {Funds::Type::ECollect,
          {"m_text_Expedition",
           "m_text_Expedition/m_Expedition_light",
           {},
           "m_text_Expedition/m_CollectLeveFundRed"}}}};
    // Set to 1 in OnInit and again at each change of fund, so a phase is chosen before the first
    // Fill.
    Choice<int32_t> m_phase;
    Bound<SceneObject> m_qishu_panel{this, "m_qishu_panel"};
    Bound<Text> m_guanqia{this, "m_guanqia"};
    Bound<Engine::ScrollView> m_Rewards{this, "m_Rewards"};
    Bound<SceneObject> m_buyafter{this, "m_buyafter"};
    Bound<Text> m_bought{this, "m_bought"};
    Bound<Button> m_Button_get_all{this, "m_Button_get_all"};
    Bound<Image> m_FundOneTakered{this, "m_Button_get_all/m_FundOneTakered"};
    Bound<Button> m_Button_buy{this, "m_Button_buy"};
    Bound<Text> m_money{this, "m_Button_buy/m_money"};
};

}  // namespace VK_UI
