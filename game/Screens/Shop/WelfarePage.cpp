/*
 * Shows the welfare goods and how the player stands with the wishes that adverts earn. Fill draws
 * the goods and asks for the wishes; an advert seen asks for them again. The replies go into
 * mWaterTreasureData, which the red dot for wishes reads too.
 */
#include "game/Screens/Shop/WelfarePage.h"

#include "game/Account/State/TaskState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Shop/GoodsPage.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/C2SApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"

namespace VK_UI {

ENGINE_REGISTER(WelfarePage, UIFormBase);

void WelfarePage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_GotoWish, [] { VKTools::OpenUIAndClickButton("ActivityUIForm", "Water", 300); });
    Hear(VKTools::AdvertSeen, [this] { AskForWishes(); });
}

void WelfarePage::Fill() {
    GoodsList::Show(*this, m_AdContent, EShopItemType::eWelfare);
    AskForWishes();
}

// Watched adverts earn wishes, three a day.
Engine::FreeTask<> WelfarePage::AskForWishes() {
    // What is known already shows at once, before the server is asked.
    ShowWishes();
    // An advert can be seen while another page shows, so a hidden page stops here.
    if (!Object().IsActive() || !VKTools::IsLockPanel(FunctionId::WaterTreasure)) co_return;
    const auto spring = co_await Msg::Ask<Msg::C2SApplyWaterTreasure>();
    // The data is shared, so it is kept even if the page is gone by now; the page's own widgets
    // need the check below.
    if (spring) ActivityUIFormState::mWaterTreasureData = spring;
    if (IsAlive()) ShowWishes();
}

void WelfarePage::ShowWishes() {
    const auto& spring = ActivityUIFormState::mWaterTreasureData;
    // The button goes once AdvertisementWishNum reaches WishesADay.
    SetShow(m_GotoWish, VKTools::IsLockPanel(FunctionId::WaterTreasure) && spring
                            && spring->AdvertisementWishNum() < Limits::WishesADay);
    if (spring) SetText(m_AdNum, Engine::Format(Language("Shop_Wishes"), spring->NeedLookAdvertisementNum()));
}

void WelfarePage::ShowDots() {
    SetShow(m_WishRed, RedDots::RedTree(RedDots::WaterGoRed).NeedRed());
    GoodsList::ShowDots(m_AdContent);
}

}  // namespace VK_UI
