/*
 * Ties the shop's six pages, its row of tabs and its tutorial into one form. The pages are panels
 * with a common base, so the form can fill whichever is chosen through m_tabs without knowing its
 * kind, and each tab carries the type by which it is matched to its page.
 */
#pragma once

#include "game/Account/State/ShopState.h"
#include "game/Screens/Shop/CardPage.h"
#include "game/Screens/Shop/DiamondPage.h"
#include "game/Screens/Shop/FundPage.h"
#include "game/Screens/Shop/GoodsPage.h"
#include "game/Screens/Shop/PackPage.h"
#include "game/Screens/Shop/WelfarePage.h"
#include "game/Screens/Widgets/ItemWidgets.h"

namespace VK_UI {

// The shop. It is opened with nothing, an EOpenShopAction, or "Recharge" for the diamonds.
class ShopUIForm final : public UIFormBase, public ShopUIFormState {
public:
    void OnInit(const Value& userdata) override;

    // The type must be one that m_tabs holds; eNone isn't, and Chosen() would have nothing to
    // return.
    void SelectShop(EShopType type);
    void UpdateRed();
    void GuideNext();  // the second step of the shop's part of the tutorial
    void EndGuide();

private:
    // Takes its argument by value, as the coroutine goes on after OnInit has returned and its
    // reference may be gone.
    FreeTask<> Load(Value userdata);
    void SetDefaultOpenPage();
    void Follow(EOpenShopAction action);
    // Load awaits it; the handlers of news let it run on its own.
    FreeTask<> Reload();
    Task<> FillTabs();
    void UpdateAll();
    void Guide();

    struct Tab {
        EShopType Type;
        int32_t Title;  // its text
        Ref<ShopPage> Page;
    };
    const Tab& Chosen() const { return *std::ranges::find(m_tabs, mNowChoosedShop, &Tab::Type); }

    std::vector<Tab> m_tabs;  // in the order in which they show
    EShopType mNowChoosedShop = EShopType::eTeQuan;

    Bound<Button> m_return{this, "m_return"};
    Bound<SceneObject> m_ItemList{this, "m_ItemList"};
    Panel<ItemPurse> m_Coin{this, "m_Coin"};  // what the page's goods cost
    // This purse and the next get their item once, in OnInit, while m_Coin follows the page.
    Panel<ItemPurse> m_Diamond{this, "m_Diamond"};
    Panel<ItemPurse> m_ADcard{this, "m_ADcard"};

    Panel<CardPage> m_SpecialPanel{this, "m_SpecialPanel"};
    Panel<DiamondPage> m_DiamondPanel{this, "m_DiamondPanel"};
    Panel<PackPage> m_GiftPanel{this, "m_GiftPanel"};
    Panel<WelfarePage> m_AdPanel{this, "m_AdPanel"};
    Panel<GoodsPage> m_ExchangePanel{this, "m_ExchangePanel"};
    Panel<FundPage> m_FundPanel{this, "m_FundPanel"};

    // The three steps lie below this object, so hiding it hides whichever of them is showing.
    Bound<SceneObject> m_ShopFormGuide{this, "m_ShopFormGuide"};
    Bound<SceneObject> m_stepGuide01{this, "m_ShopFormGuide/m_stepGuide01"};
    Bound<SceneObject> m_shopGuide02{this, "m_ShopFormGuide/m_shopGuide02"};
    Bound<SceneObject> m_shopGuide03{this, "m_ShopFormGuide/m_shopGuide03"};
    Bound<Button> m_NextGuideButton{this, "m_ShopFormGuide/m_stepGuide01/m_NextGuideButton"};
    Bound<Button> m_getGuideReward{this, "m_ShopFormGuide/m_shopGuide02/m_getGuideReward"};
    Bound<Button> m_EndGuide{this, "m_ShopFormGuide/m_shopGuide03/m_EndGuide"};
};

// A tab of the shop, opened with its EShopType.
class ShopChooseItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void Choose(bool bChoosed) { SetShow(m_Choose, bChoosed); }
    void ShowRed(bool bRed) { SetShow(m_Red, bRed); }

    // SelectShop and UpdateRed match a tab to its page by this.
    EShopType mType = EShopType::eNone;
    Bound<Button> ClickButton{this, "m_Click"};
    Bound<Text> m_title{this, "m_Click/m_title"};

private:
    Bound<SceneObject> m_Choose{this, "m_Click/m_Choose"};
    Bound<SceneObject> m_Red{this, "m_Click/m_Red"};
};

}  // namespace VK_UI
