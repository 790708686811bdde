#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Economy/ShopConfig.h"

namespace VK_UI {

// --- The shop of the fourteen days
inline constexpr AI::Event<> SpecialWareBought{"BUY_SENMI_FINISH"};
std::vector<const SpecialShopConfig*> WaresOf(int32_t day);
bool IsBought(const SpecialShopConfig& ware);
bool IsWorthALook(const SpecialShopConfig& ware);  // for nothing, or for an advert that he hasn't noticed yet

// A ware, opened with its row.
class SpecialShopItemUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnDestroy() override;

private:
    Task<> Buy(const SpecialShopConfig& ware);

    int32_t m_newAdvert = 0;  // the ware whose dot has called him to an advert
    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<SceneObject> m_Coin{this, "m_Coin"};
    Bound<Text> m_Money{this, "m_Money"};
    Bound<Text> m_OriginMoney{this, "m_OriginMoney"};
    Bound<SceneObject> m_DiscountImg{this, "m_DiscountImg"};
    Bound<Text> m_DiscountNum{this, "m_DiscountImg/m_DiscountNum"};
    Bound<SceneObject> m_AdIcon{this, "m_AdIcon"};
    Bound<SceneObject> m_Red{this, "m_Red"};
    Bound<Button> m_buy{this, "m_buy"};
    Bound<SceneObject> m_shadow{this, "m_shadow"};
    Bound<SceneObject> m_Dayshadow{this, "m_Dayshadow"};
};

// Asks before a ware is bought; opened with its row.
class WareDialog : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    virtual void OnBought(const SpecialShopConfig&) {}
    Task<> Buy(const SpecialShopConfig& ware);

    Bound<Button> m_shadow{this, "m_shadow"};
    Bound<Button> m_close{this, "m_ItemDes/m_close"};
    Bound<Text> m_ItemName{this, "m_ItemDes/m_ItemName"};
    Bound<SceneObject> m_Icon{this, "m_ItemDes/m_Icon"};
    Bound<Text> m_Destext{this, "m_ItemDes/m_Destext"};
    Bound<Text> m_Num{this, "m_ItemDes/m_Num"};
    Bound<SceneObject> m_price{this, "m_ItemDes/m_price"};
    Bound<SceneObject> m_free{this, "m_ItemDes/m_free"};
    Bound<Button> m_buy{this, "m_ItemDes/m_buy"};
};
class SpecialItemShopUIForm final : public WareDialog {  // in the shop of the fourteen days
    void OnBought(const SpecialShopConfig& ware) override;
};
class ItemBuyUIForm final : public WareDialog {};  // anywhere else; it stays open

}  // namespace VK_UI
