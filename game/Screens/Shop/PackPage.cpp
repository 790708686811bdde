/*
 * Shows gift packs on two sub-pages, daily ones and those of an event, from the bags in
 * GiftCityUIFormState. OpenGiftPage does the drawing for Fill, for both tabs and for the Bought
 * event, so expired bags are dropped each time. Opening the event's sub-page also marks it as
 * seen, which updates the dots and tells the server. An item looks up the pack of its bag and
 * leaves the payment to PayTool.
 */
#include "game/Screens/Shop/PackPage.h"

#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Gifts/PackTime.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Shop/ShopReds.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Messages/C2STriggerGiftRed.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CTriggerGiftRed.h"

namespace VK_UI {

using Bag = std::shared_ptr<Msg::GiftBagInfo>;

ENGINE_REGISTER(ShopGiftUIItem, UIFormBase);
ENGINE_REGISTER(PackPage, UIFormBase);

namespace {

const RechargeAllConfig* GoodOf(const PackageConfig& pack) {
    return RechargeAllConfig::Find(RechargeAllConfig::coinType::ePackage, pack.id);
}
// In yuan, for sorting; 0 if the pack isn't found among the goods for money.
int32_t CostOf(const PackageConfig& pack) {
    const auto* good = GoodOf(pack);
    return good ? MoneyConfig::GetCNY(good->money) : 0;
}

}  // namespace

void PackPage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_NormalGift, [this] { OpenGiftPage(GiftType::eday); });
    AddClick(m_ActivityGift, [this] { OpenGiftPage(GiftType::eActivite); });
    Hear(Bought, [this] {
        // A hidden page skips the work, as Fill draws it anew from the same state.
        if (Object().IsActive()) OpenGiftPage(mGurrentGiftType);
    });
}

void PackPage::Fill() {
    OpenGiftPage(mGurrentGiftType);
}

void PackPage::ShowDots() {
    SetShow(m_NormalGiftRed, RedDots::RedTree(RedDots::FreePackRed).NeedRed());
    SetShow(m_ActivityGiftRed, RedDots::RedTree(RedDots::GiftRed).NeedRed());
}

void PackPage::OpenGiftPage(GiftType type) {
    mGurrentGiftType = type;
    const bool isDaily = type == GiftType::eday;
    SetShow(m_ActivityGift, !GiftCityUIFormState::mActivtyBags.empty());
    SetShow(m_ChooseNormalGift, isDaily);
    SetShow(m_ChooseActivityGift, !isDaily);
    // A copy, so that dropping and sorting bags below leaves the shared lists as they are.
    std::vector<Bag> bags = isDaily ? GiftCityUIFormState::mDayBags : GiftCityUIFormState::mActivtyBags;
    // An end time of 0 means no end. A bag goes once its end has passed, not in the very second of
    // it.
    std::erase_if(bags, [](const Bag& bag) { return bag->EndTime() && ServerTime::SecondsUntil(bag->EndTime()) < 0; });
    // The best first, then the cheapest; what is sold out comes last of its kind.
    if (isDaily)
        std::ranges::stable_sort(bags, {}, [](const Bag& bag) {
            const auto* pack = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()));
            // The negated show puts high values first: 5 comes before 3. Being sold out only
            // decides between packs with equal show and equal cost, so a sold-out pack can still
            // stand above a dearer one.
            return std::tuple(-pack->show, CostOf(*pack), pack->GetLimitText(0).IsReached);
        });
    FillItems<ShopGiftUIItem>(m_Gifts, bags);
    if (!isDaily) SeeActivity(GiftCityUIFormState::EventKey());
}

// The server remembers that he has seen this event's packs.
Engine::FreeTask<> PackPage::SeeActivity(std::string info) {
    auto& seen = GiftCityUIFormState::mRedKey;
    // Each key is reported once; without an event there is no key and nothing to report.
    if (info.empty() || std::ranges::count(seen, info)) co_return;
    // Noted before the request is sent, so that opening the sub-page again meanwhile sends
    // nothing, and ShowDots already counts the event as seen.
    seen.push_back(info);
    ShowDots();
    Msg::C2STriggerGiftRed request;
    request.RedKey() = {info};
    const auto reply = co_await Ask(request);
}

void ShopGiftUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const Bag bag = userdata.AsOr<Bag>({});
    m_pack = bag ? DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId())) : nullptr;
    // Without a bag or a pack the item stays blank and gets no click, so Buy can rely on m_pack.
    if (!m_pack) return;
    SetText(m_ItemName, m_pack->Names());
    SetSprite(m_GiftImg, "ItemIcon/" + m_pack->icon);
    SetShow(m_DIscount, m_pack->show > 0);
    SetText(m_DIscountText, Engine::Format(Language("Pack_Worth"), m_pack->show));
    const auto limit = m_pack->GetLimitText(0);
    SetText(m_limittext, limit.Text);
    SetShow(m_Buyend, limit.IsReached);
    SetText(m_Price, PayTool::PriceText(GoodOf(*m_pack)));
    ShowTimeLeft(*this, m_time, *bag);
    AddClick(m_Db, [this] { return Buy(); });
}

Engine::Task<> ShopGiftUIItem::Buy() {
    GiftDiscountData offer;
    offer.mPackageConfig = m_pack;
    offer.mMaxBuyCount = GiftCityUIFormState::LeftOf(*m_pack);
    const auto buying = PayTool::Offer(offer);
    // The result isn't needed here: PackPage redraws its items when it hears Bought.
    co_await buying;
}

}  // namespace VK_UI
