/*
 * Declares the pass screen, its level rows and the two panels in which levels and cards are sold.
 * PassUIForm holds the panels and hides or shows them; each reads the progress afresh from Pass
 * whenever it is shown. A bought card is announced by Bought, on which PassUIForm repaints itself
 * and its rows. Each Bound field is tied to a control by the path in its initializer, so a control
 * renamed in the layout needs the same change here.
 */
#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "game/Account/State/ShopState.h"
#include "game/Screens/Pass/PassProgress.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/ItemWidgets.h"

class RechargeAllConfig;

namespace VK_UI {

// A level of the pass with its two rewards, opened with its row.
class PassUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Show();              // again after each change
    ClickAction mTakeReward;  // of all levels up to this one

private:
    // taken is the highest level claimed in that row of rewards; isOpen tells whether the goods
    // may be claimed at all.
    void ShowRewards(const Ref<SceneObject>& place, const Goods& goods, bool isOpen, uint32_t taken);

    // A row of the table, not owned; null until OnInit has found it, and Show needs it.
    const PassConfig* mLevel = nullptr;
    Bound<Text> m_level{this, "m_level"};
    Bound<SceneObject> m_Item{this, "m_Item"};
    Bound<SceneObject> m_SeniorItem{this, "m_SeniorItem"};
    Bound<Image> m_lock{this, "m_lock"};
    Bound<Image> m_Black{this, "m_Black"};
};

// Sells levels for diamonds.
class PassLevelPanel final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // Opens the panel and also repaints it; count is a wish, cut to the levels still to be had.
    void ShowBuyLv(int32_t count);

private:
    Goods GetBuyLv(int32_t min, int32_t max) const;
    Task<> BuyLv();

    // Levels offered now: at least 1 once the panel has been shown, and the most that BuyLv asks
    // for.
    int32_t mCount = 0;
    Bound<Text> m_countmoney{this, "m_countmoney"};
    Bound<Text> m_coinSpeed{this, "m_ConfirmButton/m_coinSpeed"};
    Bound<Button> m_Minus{this, "m_Minus"};
    Bound<Button> m_Plus{this, "m_Plus"};
    Bound<Button> m_ConfirmButton{this, "m_ConfirmButton"};
    Bound<Button> m_close{this, "m_close"};
    Bound<Button> m_shut{this, "m_shut"};  // beside it
    Bound<Engine::ScrollView> m_BuyRewardItems{this, "m_BuyRewardItems"};
};

// The cards of the season: a high one, and a luxury one, which costs less for holders of the first.
class PassCardPanel final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void UpPass();

private:
    // index is a place in m_cards: 0 is the high card, the others count as luxury.
    Task<> BuyCard(size_t index);

    // Cards of this season in the order high, luxury, upgrade, which UpPass and BuyCard rely on.
    // UpPass refills it.
    std::vector<const RechargeAllConfig*> m_cards;
    Bound<Button> m_closeCards{this, "m_closeCards"};
    Bound<Button> m_shut{this, "m_shut"};  // beside it
    Bound<SceneObject> m_hightreward{this, "m_hightreward"};
    Bound<SceneObject> m_exreward{this, "m_exreward"};
    Bound<Button> m_seniorBuy{this, "m_seniorBuy"};
    Bound<Text> m_seniorPrice{this, "m_seniorBuy/m_seniorPrice"};
    Bound<Text> m_hasseniorBuy{this, "m_hasseniorBuy"};
    Bound<Button> m_exBuy{this, "m_exBuy"};
    Bound<Text> m_exPrice{this, "m_exBuy/m_exPrice"};
    Bound<Text> m_exBuyadter{this, "m_exBuyadter"};
    Bound<Text> m_exTooMuch{this, "m_exTooMuch"};
};

// The battle pass of the season.
class PassUIForm final : public UIFormBase, public PassUIFormState {
public:
    void OnInit(const Value& userdata) override;
    void UpdatePanel();
    // Public because PassLevelPanel calls it after a purchase.
    void CloseLevels() { SetShow(&m_BuyPanel->Object(), false); }

private:
    FreeTask<> Load();
    FreeTask<bool> ShowLevels(const Ref<SceneObject>& list, std::vector<const PassConfig*> levels);
    void ShowSeason();
    Task<> OneTake(int32_t Lv);
    Task<> TakeWeek();
    FreeTask<> PlayAnimation();
    void SlideShow();

    // Starts at 0, which SlideShow's range of 10 and up can't contain, so its first number always
    // fills the row.
    int32_t mImportShowId = 0;  // the level that shows as the next large one

    Bound<Button> m_return{this, "m_return"};
    Panel<ItemPurse> m_Coin{this, "m_Coin"};
    Panel<ItemPurse> m_Diamond{this, "m_Diamond"};
    Bound<Image> m_character{this, "m_character"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Image> m_Ocpimg{this, "m_Ocpimg"};
    Bound<Text> m_Ocptext{this, "m_Ocptext"};
    Bound<Button> m_detailBtn{this, "m_detailBtn"};
    Bound<Text> m_timeText{this, "m_timeText"};
    Bound<Text> m_TimeLeft{this, "m_TimeLeft"};
    // Kept so that ShowSeason can stop it before starting the next.
    Ref<AI::Timer> m_clock;
    Bound<Text> m_Level{this, "m_Level"};
    Bound<Text> m_ExpText{this, "m_ExpText"};
    Bound<Engine::Slider> m_Slider{this, "m_Slider"};
    Bound<Text> m_LimitText{this, "m_LimitText"};
    Bound<Text> m_bufftext{this, "m_bufftext"};
    Bound<Button> m_desbuy{this, "m_desbuy"};
    Bound<SceneObject> m_levelDes{this, "m_levelDes"};
    Bound<Text> m_levelWords{this, "m_levelDes/m_levelWords"};
    Bound<Button> m_clossdes{this, "m_levelDes/m_clossdes"};
    Bound<Text> m_Lock{this, "m_Lock"};
    Bound<Engine::ScrollView> m_PassRewardScrollView{this, "m_PassRewardScrollView"};
    Bound<SceneObject> m_lastImage{this, "m_lastImage"};
    Bound<Button> m_getAll{this, "m_getAll"};
    Bound<Image> m_getAllRed{this, "m_getAll/m_getAllRed"};
    Bound<Button> m_WeekReward{this, "m_WeekReward"};
    Bound<Button> m_buylv{this, "m_buylv"};
    Bound<Button> m_Lvup{this, "m_Lvup"};
    Bound<Button> m_Shop{this, "m_Shop"};
    Panel<PassLevelPanel> m_BuyPanel{this, "m_BuyPanel"};
    Panel<PassCardPanel> m_LvupPanel{this, "m_LvupPanel"};

    Bound<SceneObject> m_StartPanel{this, "m_StartPanel"};
    Bound<Image> m_CharacterImg{this, "m_StartPanel/m_CharacterImg"};
    Bound<SceneObject> m_startShowitem{this, "m_StartPanel/m_startShowitem"};
    Bound<Button> m_open{this, "m_StartPanel/m_open"};
};

}  // namespace VK_UI
