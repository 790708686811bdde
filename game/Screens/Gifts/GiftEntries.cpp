/*
 * Fills a list in the hub with an entry for each pack of mCityBags that IsNew accepts, and fills
 * it again whenever GiftsChanged or Bought is heard. Each entry gets its bag as userdata, looks up
 * the pack's config and hands the same bag on to the window it opens.
 */
#include "game/Screens/Gifts/GiftEntries.h"

#include "game/Account/State/AccountNews.h"
#include "game/Account/State/ShopState.h"
#include "game/Screens/Gifts/PackTime.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Messages/GiftBagInfo.h"

namespace VK_UI {

using Bag = std::shared_ptr<Msg::GiftBagInfo>;

ENGINE_REGISTER(GiftMainUIItem, UIFormBase);
ENGINE_REGISTER(GiftEntries, UIFormBase);

void GiftMainUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const Bag bag = userdata.AsOr<Bag>({});
    const auto* pack = bag ? DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId())) : nullptr;
    // Without a bag or a config row no click is attached, so a press does nothing.
    if (!pack) return;
    SetText(m_name, pack->Names());
    SetSprite(m_icon, "ItemIcon/" + pack->IconMain);
    ShowTimeLeft(*this, m_time, *bag, [this] { SetShow(&Object(), false); });
    const bool isForSoldier = pack->type == PackageConfig::PackType::Esoldier;
    AddClick(mButton, [bag, form = isForSoldier ? "GiftSoldierUIForm" : "GiftCityUIForm"] {
        VKUIManager::Open(form, UIScene::OutSide, bag);
    });
}

void GiftEntries::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const auto& news : {GiftsChanged, Bought}) Hear(news, [this] { ShowGift(); });
    ShowGift();
}

void GiftEntries::ShowGift() {
    // A copy, so that the filter leaves the shared list whole.
    std::vector<Bag> bags = GiftCityUIFormState::mCityBags;
    std::erase_if(bags, [](const Bag& bag) { return !GiftCityUIFormState::IsNew(*bag); });
    FillItems<GiftMainUIItem>(m_GiftList, bags);
}

}  // namespace VK_UI
