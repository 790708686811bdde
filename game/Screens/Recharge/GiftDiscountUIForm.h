/*
 * Declares a window that owns a copy of one offer and binds the scene objects it may show. A
 * single layout serves all kinds of offers: OnInit switches the groups for cards, diamonds and the
 * pass on or off, and the Show methods fill them. Whoever opened the window waits for Decide to
 * run the offer's callback.
 */
#pragma once

#include "engine/UI/ScrollView.h"
#include "game/Screens/Recharge/GiftDiscountData.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The purchase window: everything for real money passes through it. PayTool::Offer opens it with a GiftDiscountData.
class GiftDiscountUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // However the window closes, the waiting caller gets an answer; without this, PayTool::Offer
    // would wait on after the player has left.
    void OnClosing() override { Decide(false); }

private:
    void Decide(bool buys);
    void ShowCard(const RechargeCardConfig& card);
    void ShowRecharge(const RechargeConfig& recharge);
    void ShowPackage(const PackageConfig& pack);
    void ShowPass();
    void ShowPrice(const RechargeAllConfig& good);
    void ShowPicture(const std::string& icon);

    // A copy, so the window doesn't depend on the caller's offer. Decide empties its mAfter, which
    // marks the decision as made.
    GiftDiscountData m_offer;

    Bound<Button> m_guan_bi{this, "m_guan_bi"};
    Bound<Text> m_gift_title{this, "m_gift_title"};
    Bound<Text> m_ItemName{this, "m_ItemName"};
    Bound<Image> m_GiftImg{this, "m_GiftImg"};
    Bound<Image> m_DIscount{this, "m_DIscount"};
    // Names with a slash are paths: hiding m_DIscount hides this text as well, and renaming the
    // parent in the scene breaks both.
    Bound<Text> m_DIscountText{this, "m_DIscount/m_DIscountText"};
    Bound<SceneObject> m_limitpanel{this, "m_limitpanel"};
    Bound<Text> m_limittext{this, "m_limitpanel/m_limittext"};
    Bound<Text> m_count{this, "m_limitpanel/m_count"};
    Bound<Text> m_gift_reward_title{this, "m_gift_reward_title"};
    Bound<Engine::ScrollView> m_allRewad{this, "m_allRewad"};

    // A card
    Bound<SceneObject> m_month_card{this, "m_month_card"};
    Bound<Text> m_cardText{this, "m_month_card/m_cardText"};
    Bound<Text> m_RechargCard_hastime{this, "m_month_card/m_RechargCard_hastime"};
    Bound<Text> m_Cardtext_time{this, "m_month_card/m_Cardtext_time"};
    Bound<Text> m_cardnumber{this, "m_month_card/m_cardnumber"};

    // Diamonds
    Bound<SceneObject> m_zuanshi_buy{this, "m_zuanshi_buy"};
    Bound<Text> m_zuanshiBasenumber1{this, "m_zuanshi_buy/m_zuanshiBasenumber1"};
    Bound<SceneObject> m_first_double{this, "m_zuanshi_buy/m_first_double"};
    Bound<Text> m_zuanshiextra_number{this, "m_zuanshi_buy/m_first_double/m_zuanshiextra_number"};

    // A card of the pass
    Bound<Text> m_PassCardUptext{this, "m_PassCardUptext"};

    Bound<Text> m_price_before{this, "m_price_before"};
    Bound<Text> m_price_after{this, "m_price_after"};
    Bound<Text> m_price_free{this, "m_price_free"};
    Bound<Button> m_Button_buy{this, "m_Button_buy"};
    Bound<Image> m_red{this, "m_Button_buy/m_red"};
};

}  // namespace VK_UI
