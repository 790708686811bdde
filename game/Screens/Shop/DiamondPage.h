#pragma once

#include "game/Screens/Shop/ShopPage.h"

class RechargeConfig;

namespace VK_UI {

// Diamonds for money; opened with their row.
class ShopRechargeUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    // Minors may spend only so much, each time and in a month; the player is told.
    static bool CanBuy(const RechargeConfig& config);

private:
    Task<> Buy();

    const RechargeConfig* m_recharge = nullptr;
    Bound<Button> m_Db{this, "m_Db"};
    Bound<Text> m_ItemName{this, "m_Db/m_ItemName"};
    Bound<Image> m_DiamondImg{this, "m_Db/m_DiamondImg"};
    Bound<SceneObject> m_ext{this, "m_Db/m_ext"};
    Bound<Text> m_num{this, "m_Db/m_ext/m_num"};
    Bound<Text> m_Price{this, "m_Db/m_Price"};
};

class DiamondPage final : public ShopPage {
public:
    void OnInit(const Value& userdata) override;
    void Fill() override;

private:
    Bound<SceneObject> m_DiamondContent{this, "m_DiamondContent"};
    Bound<Button> m_policy{this, "m_policy"};
};

}  // namespace VK_UI
