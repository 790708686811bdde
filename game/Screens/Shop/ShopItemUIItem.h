#pragma once

#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Economy/ShopConfig.h"

namespace VK_UI {

// What a good of the shop is, and for what it sells. Some goods change: the server tells of them.
struct Ware {
    explicit Ware(const ShopConfig& row);
    int32_t Item = 0, Count = 0, CostItem = 0, Price = 0;
};

// A good of a shop, opened with its boxed row. What keeps the player from buying lies over it.
class ShopItemUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnDestroy() override;
    void ShowRed(bool bRed);

    static bool CheckBuyFinish(const ShopConfig& config);        // sold out for this player
    static int32_t GetLastCanBuyNum(const ShopConfig& config);   // as the limit says
    static int32_t CostItemCanBuyNum(const ShopConfig& config);  // for what he has
    // A soldier as a good of the trial island's shop.
    static std::shared_ptr<const ShopConfig> SoldierGood(int32_t soldier);

    const ShopConfig& Row() const { return *mShopConfig; }
    Bound<Button> BuyButton{this, "m_buy"};

private:
    void ShowLimit();
    std::string WhyNot() const;  // empty when it can be bought
    bool IsOnSale() const;

    std::shared_ptr<const ShopConfig> mShopConfig;
    bool mbRed = false;

    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Text> m_LimitText{this, "m_LimitText"};
    Bound<SceneObject> m_DiscountImg{this, "m_DiscountImg"};
    Bound<Text> m_DiscountNum{this, "m_DiscountImg/m_DiscountNum"};
    Bound<SceneObject> m_starLv{this, "m_starLv"};
    Bound<Text> m_starLvNum{this, "m_starLv/m_starLvNum"};
    Bound<Image> m_AdIcon{this, "m_buy/m_AdIcon"};
    Bound<Image> m_CostIcon{this, "m_buy/m_CostIcon"};
    Bound<Text> m_Money{this, "m_buy/m_Money"};
    Bound<Image> m_shadow{this, "m_shadow"};
    Bound<Text> m_reason{this, "m_shadow/m_reason"};
    Bound<Image> m_Red{this, "m_Red"};
};

}  // namespace VK_UI
