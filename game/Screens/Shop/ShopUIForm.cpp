/*
 * Runs the shop's screen from opening to closing. Load waits for the server's data, picks a page,
 * fills the tabs and then shows the page; the tutorial, when due, starts last. After that, news
 * drives the screen in three strengths: Reload asks the server again, UpdateAll refills the chosen
 * page, and UpdateRed renews the dots and the purse. They share mNowChoosedShop, which names the
 * page they work on, and m_tabs, which leads from it to the panel.
 */
#include "game/Screens/Shop/ShopUIForm.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/GuideNews.h"
#include "game/Account/State/PoolState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SApplyRechargeSign.h"
#include "game/Tables/Messages/C2SInitShop.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CInitShop.h"

namespace VK_UI {

using namespace RedDots;
using VK_Base::RookieGuideData;

ENGINE_REGISTER(ShopUIForm, UIFormBase);
ENGINE_REGISTER(ShopChooseItem, UIFormBase);

void ShopChooseItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    mType = userdata.AsOr<EShopType>(EShopType::eNone);
}

void ShopUIForm::OnInit(const Value& userdata) {
    // Filled before news and clicks are wired, as Chosen() looks its page up here and takes for
    // granted that it finds one.
    m_tabs = {{EShopType::eTeQuan, 145, m_SpecialPanel.Get()},    {EShopType::eDiamond, 146, m_DiamondPanel.Get()},
              {EShopType::eLimit, 147, m_GiftPanel.Get()},        {EShopType::eWelfare, 148, m_AdPanel.Get()},
              {EShopType::eResource, 150, m_ExchangePanel.Get()}, {EShopType::eFund, 149, m_FundPanel.Get()}};
    // While the pages are hidden UpdateAll passes them over, so the Reload inside Load fills
    // nothing before a page is chosen.
    for (const Tab& tab : m_tabs) SetShow(&tab.Page->Object(), false);
    AddClick(m_return, [this] {
        AI::TriggerBus::PostTrigger(TasksChanged);
        Close();
    });
    m_Diamond->Show(ItemId::GoldDiamonds);
    m_ADcard->Show(ItemId::AdvertCard);
    Hear(Bought, [this] { Reload(); });
    Hear(NewDayBegins, [this] { Reload(); });
    Hear(GuideNews::DiscountSeen, [this] { GuideNext(); });
    Hear(VKTools::AdvertSeen, [this] { UpdateAll(); });
    Hear(CardBought, [this] {
        if (m_shopGuide03->IsActive()) EndGuide();
        UpdateAll();
    });
    for (const auto& news : {ShopDuesChanged, GiftsChanged, ActivitiesChanged}) Hear(news, [this] { UpdateRed(); });
    UIFormBase::OnInit(userdata);
    Load(userdata);
}

Engine::FreeTask<> ShopUIForm::Load(Value userdata) {
    const auto loading = Reload();
    co_await loading;
    // Reload may have closed the form for want of data, or the player may have left while it
    // waited.
    if (!IsAlive() || !mShopData) co_return;
    // The default comes first, so that an action or "Recharge" in userdata can overrule it.
    SetDefaultOpenPage();
    if (const auto* action = userdata.TryGet<EOpenShopAction>()) Follow(*action);
    if (userdata.AsOr<std::string>("") == "Recharge") mNowChoosedShop = EShopType::eDiamond;
    const auto filling = FillTabs();
    co_await filling;
    if (!IsAlive()) co_return;
    // Comes after the tabs are filled, as it marks the chosen one among those that exist.
    SelectShop(mNowChoosedShop);
    if (RookieGuideData::mShopGuide) Guide();
}

// What was known stays when the server doesn't answer.
Engine::FreeTask<> ShopUIForm::Reload() {
    const auto shop = co_await Msg::Ask<Msg::C2SInitShop>();
    if (shop) mShopData = shop;
    const auto sign = co_await Msg::Ask<Msg::C2SApplyRechargeSign>();
    if (sign) RechargeSignUIFormState::mRechargeSignData = sign;
    if (!IsAlive()) co_return;
    // With data from an earlier reply the shop stays open even if this request failed; with none
    // at all it closes.
    mShopData ? UpdateAll() : Close();
}

// The first page on which something waits.
void ShopUIForm::SetDefaultOpenPage() {
    mNowChoosedShop = EShopType::eTeQuan;
    m_ExchangePanel->Choose(PoolUIFormState::LimitPoolLock() ? EShopItemType::eExchange : EShopItemType::eActivity);
    // The order of m_tabs decides: if something waits on both eLimit and eFund, eLimit opens,
    // since it stands earlier.
    const auto tab =
        std::ranges::find_if(m_tabs, [](const Tab& one) { return RedTree(ShopPageRed, one.Type).NeedRed(); });
    if (tab == m_tabs.end()) return;
    mNowChoosedShop = tab->Type;
    if (tab->Type != EShopType::eResource) return;
    for (const EShopItemType type : ResourcePagesWithDots)
        if (RedTree(ResourceShopPage, type).NeedRed()) m_ExchangePanel->Choose(type);
}

// Follow makes the choice; the page comes to show when Load calls SelectShop.
void ShopUIForm::Follow(EOpenShopAction action) {
    const auto goods = [this](EShopItemType type) {
        mNowChoosedShop = EShopType::eResource;
        m_ExchangePanel->Choose(type);
    };
    switch (action) {
        case EOpenShopAction::eNone: return;
        case EOpenShopAction::eOpenSoliderShop: return goods(EShopItemType::eSoldierExchange);
        case EOpenShopAction::eOpenActiveShop: return goods(EShopItemType::eActivity);
        case EOpenShopAction::eOpenmNormal: return goods(EShopItemType::eExchange);
        case EOpenShopAction::eOpenJingJi: return goods(EShopItemType::eJingJiChang);
        case EOpenShopAction::eOpenRechargeCard: mNowChoosedShop = EShopType::eTeQuan;
    }
}

// Other screens find the tabs by their names: "button5" has the goods.
Engine::Task<> ShopUIForm::FillTabs() {
    std::vector<EShopType> types;
    // The diamond tab is left out while ShopHasDiamonds is 0.
    for (const Tab& tab : m_tabs)
        if (tab.Type != EShopType::eDiamond || ParamConfig::GetInt(ParamId::ShopHasDiamonds)) types.push_back(tab.Type);
    const auto filling = FillItems<ShopChooseItem>(m_ItemList, types, [this](ShopChooseItem& tab, EShopType type) {
        SetText(tab.m_title, Language(std::ranges::find(m_tabs, type, &Tab::Type)->Title));
        // The name carries the type's number, not the place in the row. eResource is 5, so its tab
        // is "button5" even when the diamond tab is missing and it stands fourth.
        tab.ClickButton->Object().SetName("button" + std::to_string(static_cast<int32_t>(type)));
        AddClick(tab.ClickButton, [this, type] { SelectShop(type); });
    });
    co_await filling;
}

void ShopUIForm::SelectShop(EShopType type) {
    mNowChoosedShop = type;
    for (const auto& tab : m_ItemList->GetComponentsInChildren<ShopChooseItem>()) tab->Choose(tab->mType == type);
    std::vector<Ref<SceneObject>> pages;
    for (const Tab& tab : m_tabs) pages.emplace_back(&tab.Page->Object());
    TurnTo(&Chosen().Page->Object(), std::move(pages));
    // UpdateAll skips a page that isn't active, so the turn to the new one comes first.
    UpdateAll();
}

void ShopUIForm::UpdateAll() {
    const Ref<ShopPage>& page = Chosen().Page;
    if (!page->Object().IsActive()) return;
    page->Fill();
    UpdateRed();
}

void ShopUIForm::UpdateRed() {
    // News can come before the first reply, when there is no data for the dots yet.
    if (!mShopData) return;
    for (const auto& tab : m_ItemList->GetComponentsInChildren<ShopChooseItem>())
        tab->ShowRed(RedTree(ShopPageRed, tab->mType).NeedRed());
    Chosen().Page->ShowDots();
    m_Coin->Show(Chosen().Page->Currency());  // each list of goods has its own
}

// --- The shop's part of the tutorial

void ShopUIForm::Guide() {
    SelectShop(EShopType::eTeQuan);
    SetShow(m_ShopFormGuide, true);
    SetShow(m_stepGuide01, true);
    // The second step follows when DiscountSeen is heard, which calls GuideNext.
    AddClick(m_NextGuideButton, [this] {
        SetShow(m_stepGuide01, false);
        VKUIManager::Open("DiscountFiveUIForm", UIScene::OutSide);
    });
}

void ShopUIForm::GuideNext() {
    SetShow(m_shopGuide02, true);
    AddClick(m_getGuideReward, [this] {
        SetShow(m_shopGuide02, false);
        SetShow(m_shopGuide03, true);
    });
    AddClick(m_EndGuide, [this] { EndGuide(); });
    // The tutorial can end by this news, by the button or by a card bought; a second call of
    // EndGuide finds nothing left to change.
    Hear(ShopDuesChanged, [this] { EndGuide(); });  // he has it now
}

void ShopUIForm::EndGuide() {
    // Cleared so that the next opening of the shop doesn't start the tutorial again.
    RookieGuideData::mShopGuide = false;
    SetShow(m_ShopFormGuide, false);
}

}  // namespace VK_UI
