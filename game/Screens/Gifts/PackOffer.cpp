/*
 * Shows one gift pack and sells it. PackOffer::OnInit fills what the windows share and ends with
 * ShowPack, where each adds its own picture or settles whether the buy button shows. Buy waits for
 * the payment and then calls Bought, which closes the city and soldier windows but does nothing in
 * GiftDesUIForm.
 */
#include "game/Screens/Gifts/PackOffer.h"

#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/ShopState.h"
#include "game/Screens/Gifts/PackTime.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/GiftBagInfo.h"

namespace VK_UI {

ENGINE_REGISTER(GiftCityUIForm, UIFormBase);
ENGINE_REGISTER(GiftSoldierUIForm, UIFormBase);
ENGINE_REGISTER(GiftDesUIForm, UIFormBase);

void PackOffer::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_shut}, [this] { Close(); });  // beside it
    AddClick(m_close, [this] { Close(); });
    const auto bag = userdata.AsOr<std::shared_ptr<Msg::GiftBagInfo>>({});
    const auto* pack = bag ? DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId())) : nullptr;
    // Both ways to close are attached before this, so a window without a valid pack can still be
    // left.
    if (!pack) return;
    SetText(m_name, pack->Names());
    SetText(m_Discount, Engine::Format(Language("Pack_Worth"), pack->show));
    ShowTimeLeft(*this, m_time, *bag, [this] { Close(); });
    ShowGoods(m_ItemPanel, pack->itemId);
    SetText(m_price, PayTool::PriceText(RechargeAllConfig::Find(RechargeAllConfig::coinType::ePackage, pack->id)));
    AddClick(m_buy, [this, pack] { return Buy(pack); });
    ShowPack(*pack);
}

Engine::Task<> PackOffer::Buy(const PackageConfig* pack) {
    // The offer is a local of the coroutine, so it stays alive while the payment is awaited.
    GiftDiscountData offer;
    offer.mPackageConfig = pack;
    const auto buying = PayTool::Offer(offer);
    const bool isBought = co_await buying;
    // The payment may outlast the window. When nothing was bought, the window stays open for
    // another try.
    if (isBought && IsAlive()) Bought();
}

void GiftCityUIForm::ShowPack(const PackageConfig& pack) {
    SetSprite(m_titleImage, "ItemIcon/" + pack.icon);
}

void GiftSoldierUIForm::ShowPack(const PackageConfig& pack) {
    const auto* soldier = SoldierConfig::Get(pack.soldier);
    if (soldier) SetSprite(m_Soldier, "CharacterPic/" + soldier->picture);
    // The placing comes from the pack and not from the soldier, so it is done even when no soldier
    // row is found.
    VKTools::SetOffset(&m_Soldier->Object(), pack.offsetX, pack.offsetY, pack.scale);
}

void GiftDesUIForm::ShowPack(const PackageConfig&) {
    SetShow(m_buy, !VKUIManager::IsOpen("ActivityUIForm"));  // which sells its packs itself
}

void WelcomeNewSoldiers(bool withPacks) {
    // Asked before TakeNew, so a call away from the hub leaves the new packs untaken.
    if (!VKUIManager::IsOpen("MainUIForm")) return;
    if (withPacks)
        for (const auto& pack : GiftCityUIFormState::TakeNew(GiftCityUIFormState::mShowSoldierNewBag))
            VKUIManager::Open<GiftSoldierUIForm>(UIScene::OutSide, pack);
    if (VK_Base::RookieGuideData::mGetNewSoldierConfig) VKUIManager::Open("DeployNewSoldierUIForm", UIScene::OutSide);
}

}  // namespace VK_UI
