#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Economy/ShopConfig.h"

namespace VK_UI {

// Sells a good of a shop: how many, and for what. Some are paid by watching an advert.
//
//     const auto buying = BuyItemShopUIForm::Buy(row);
//     const int32_t count = co_await buying;
//     if (!count || !IsAlive()) co_return;
class BuyItemShopUIForm final : public UIFormBase {
public:
    using Good = std::shared_ptr<const ShopConfig>;
    // How many the player has bought; 0 when he closes the window. Goods and bought count have changed by then.
    // What is free he gets at once.
    static Task<int32_t> Buy(Good good);

    void OnInit(const Value& userdata) override;
    void OnClosing() override {
        if (!m_isBuying) Finish(0);
    }

private:
    struct Order {
        Good Row;
        Engine::Completion<int32_t> Bought;
    };
    void ShowGood();
    void ShowPrice();
    Task<> Confirm();
    static Task<bool> Purchase(Good good, int32_t count);
    Task<bool> WatchAdvert();
    void Finish(int32_t count) { m_order.Bought.Settle(count); }

    Order m_order;
    int32_t nowBuyNum = 1, canBuy = 1;
    bool m_isBuying = false;  // the answer tells how that ends, also when he has closed the window

    Bound<Button> m_shadow{this, "m_shadow"};
    Bound<Image> m_Rare{this, "m_Rare"};
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Text> m_ItemName{this, "m_ItemName"};
    Bound<Text> m_Destext{this, "m_Destext"};
    Bound<Text> m_Num{this, "m_Num"};
    Bound<SceneObject> m_buyNum{this, "m_buyNum"};
    Bound<Engine::Slider> m_UseSlider{this, "m_buyNum/m_UseSlider"};
    Bound<Text> m_UseNum{this, "m_buyNum/m_UseNum"};
    Bound<Text> m_OwnNum{this, "m_buyNum/m_OwnNum"};
    Bound<Image> m_Item{this, "m_buy/m_Item"};
    Bound<Text> m_Des{this, "m_buy/m_Des"};
    Bound<Button> m_buy{this, "m_buy"};
};

}  // namespace VK_UI
