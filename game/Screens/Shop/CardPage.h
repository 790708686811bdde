/*
 * Lays out the shop's card page and the item that stands for one card. An item holds the config
 * row it was opened with and has two coroutines, one to buy and one to take. The page refills
 * itself and refreshes its red dots through the overrides of ShopPage. Both reach their widgets by
 * path, so a path here must match the layout.
 */
#pragma once

#include "game/Screens/Shop/ShopPage.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"

namespace VK_UI {

// A privilege card: it brings something at once and each day. Opened with its row.
class ShopCardUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void ShowDots();

private:
    Task<> Buy();
    Task<> Take();
    std::string DaysLeft() const;

    // A plain pointer that doesn't keep the row alive, so the row must outlive the item.
    const RechargeCardConfig* m_card = nullptr;

    Bound<Image> m_Picture{this, "m_Picture"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Text> m_functionText{this, "m_functionText"};
    Bound<SceneObject> m_ActiveCard{this, "m_ActiveCard"};
    // Lies under m_ActiveCard, hence the longer path.
    Bound<Text> m_CardDay{this, "m_ActiveCard/m_CardDay"};
    Bound<SceneObject> m_no_buy_flag{this, "m_no_buy_flag"};
    Bound<Text> m_TodayDiamond{this, "m_TodayDiamond"};
    Bound<Text> m_AllDiamond{this, "m_AllDiamond"};
    Bound<SceneObject> m_get_item{this, "m_get_item"};
    Bound<Button> m_Take{this, "m_Take"};
    Bound<Text> m_Taken{this, "m_Taken"};
    Bound<Image> m_TakeCardRewardRed{this, "m_Take/m_TakeCardRewardRed"};
    Bound<SceneObject> m_discount{this, "m_discount"};
    Bound<Text> m_discountText{this, "m_discount/m_discountText"};
    Bound<Text> m_OrignMoney{this, "m_OrignMoney"};
    Bound<Text> m_FinalPrice{this, "m_FinalPrice"};
    Bound<Text> m_lastFree{this, "m_lastFree"};
    Bound<Button> m_BuyCard{this, "m_BuyCard"};
    Bound<Image> m_BuyCardRed{this, "m_BuyCard/m_BuyCardRed"};
};

class CardPage final : public ShopPage {
public:
    void OnInit(const Value& userdata) override;
    void Fill() override;
    void ShowDots() override;

private:
    Bound<SceneObject> m_Cards{this, "m_Cards"};
    Bound<Button> m_CardSign{this, "m_CardSign"};
    Bound<Image> m_signRed{this, "m_CardSign/m_signRed"};
};

}  // namespace VK_UI
