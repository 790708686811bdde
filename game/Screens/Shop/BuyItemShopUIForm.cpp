/*
 * Sells one good of a shop, at once if it is free, otherwise through a window where the player
 * picks a count. Buy opens the window with an Order and waits for its Bought. Confirm purchases or
 * plays the advert and settles Bought with the count. Closing the window settles it with 0, unless
 * a purchase is under way; then Confirm has to do it, or Buy would wait for ever.
 */
#include "game/Screens/Shop/BuyItemShopUIForm.h"

#include "game/Account/State/ShopState.h"
#include "game/Account/State/TrialRun.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Common/RewardUIForm.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Shop/ShopItemUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SShopBuy.h"
#include "game/Tables/Messages/C2STrialInnerShopBuy.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CShopBuy.h"
#include "game/Tables/Messages/S2CTrialInnerShopBuy.h"
#include "game/Tables/Messages/ShopOtherInfo.h"

namespace VK_UI {

ENGINE_REGISTER(BuyItemShopUIForm, UIFormBase);

namespace {

// A key; every kind of reward has such a text.
std::string DescriptionOf(const VKTools::RewardFacts& good) {
    // Row points to a common base, so the cast holds only if the type passed in matches good.Is.
    // The type_identity argument merely carries that type into the lambda.
    const auto des = [&good](auto type) { return static_cast<const typename decltype(type)::type*>(good.Row)->des; };
    using Kind = VKTools::RewardFacts::Kind;
    switch (good.Is) {
        case Kind::Item: return des(std::type_identity<ItemConfig>());
        case Kind::Hero: return des(std::type_identity<HeroConfig>());
        case Kind::Soldier: return des(std::type_identity<SoldierConfig>());
        case Kind::Head: return des(std::type_identity<HeadConfig>());
        case Kind::Title: return des(std::type_identity<TitleConfig>());
        case Kind::Frame: return des(std::type_identity<FrameConfig>());
        default: return {};
    }
}

}  // namespace

Engine::Task<int32_t> BuyItemShopUIForm::Buy(Good good) {
    // An advert good may have no price either, but it still needs the window, so ifAd is checked
    // first.
    if (!good->ifAd && Ware(*good).Price < 1) {
        const auto taking = Purchase(std::move(good), 1);
        const bool isTaken = co_await taking;
        // The bool becomes the count: 1 when bought, 0 when not.
        co_return isTaken;
    }
    Order order;
    order.Row = std::move(good);
    const auto opening = VKUIManager::Open<BuyItemShopUIForm>(UIScene::OutSide, order);
    const bool isOpen = co_await opening;
    // Without a window nobody would settle Bought, and the wait below would not end.
    if (!isOpen) co_return 0;
    const auto buying = order.Bought.Wait();
    co_return co_await buying;
}

void BuyItemShopUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_shadow, [this] { Close(); });
    const auto* order = userdata.TryGet<Order>();
    if (!order) return;
    m_order = *order;
    const ShopConfig& row = *m_order.Row;
    // The smaller of the two limits, but at least 1, because canBuy is a divisor below and the
    // window shows a price for one piece even if none can be had. Limits of 5 and 3 give 3; 5 and
    // 0 give 1.
    canBuy = std::max(1, std::min(ShopItemUIItem::GetLastCanBuyNum(row), ShopItemUIItem::CostItemCanBuyNum(row)));
    const int32_t good = Ware(row).Item;
    if (good == ItemId::ChoiceOfSoldiers || good == ItemId::ChoiceOfLuck) canBuy = 1;  // he chooses before the next
    SetShow(m_buyNum, canBuy > 1);
    SetText(m_OwnNum, std::to_string(canBuy));
    // Puts the slider at one piece, which matches the initial nowBuyNum. The handler is added only
    // afterwards, so this call doesn't reach it.
    m_UseSlider->SetValue(1.0f / static_cast<float>(canBuy));
    m_UseSlider->Changed.Add([this](float value) {
        // The small addition makes up for float rounding: a product of 2.9999 counts as 3 instead
        // of being cut to 2. With canBuy 10, a value of 0.35 gives 3, and 0 is raised to 1.
        nowBuyNum = std::max(1, static_cast<int32_t>(static_cast<float>(canBuy) * value + 0.001f));
        ShowPrice();
    });
    ClickOnceSeen(*this, {m_buy}, [this] { return Confirm(); });
    ShowGood();
    ShowPrice();
}

void BuyItemShopUIForm::ShowGood() {
    const Ware ware(*m_order.Row);
    const VKTools::RewardFacts facts = VKTools::FactsOf(ware.Item);
    if (!facts.Row) return;
    SetSprite(m_Icon, facts.Picture);
    m_Rare->SetSprite(VKTools::GetRankByItemRank(facts.Quality));
    SetText(m_ItemName, facts.Row->Names() + (ware.Count > 1 ? " x" + std::to_string(ware.Count) : ""));
    SetLanguage(m_Destext, DescriptionOf(facts));
    SetText(m_Num, std::to_string(VKTools::GetItemNum(ware.Item)));
    if (ware.CostItem > 0) SetSprite(m_Item, VKTools::FactsOf(ware.CostItem).Picture);
}

void BuyItemShopUIForm::ShowPrice() {
    const Ware ware(*m_order.Row);
    // Widened before the multiplication, so a high price times a large count can't overflow 32
    // bits.
    const int64_t total = int64_t(ware.Price) * nowBuyNum;
    SetText(m_UseNum, std::to_string(nowBuyNum));
    SetShow(m_Item, total > 0 && !m_order.Row->ifAd);
    SetText(m_Des, m_order.Row->ifAd ? Language("Shop_Watch") : total < 1 ? Language("免费") : std::to_string(total));
}

Engine::Task<> BuyItemShopUIForm::Confirm() {
    const int32_t count = nowBuyNum;  // the slider may move on
    m_isBuying = true;
    const auto buying = m_order.Row->ifAd ? WatchAdvert() : Purchase(m_order.Row, count);
    const bool isBought = co_await buying;
    m_isBuying = false;
    // If the purchase fails while the window is open, Bought stays unsettled and the player can
    // try again. This must come before the Close below: m_isBuying is false by now, so OnClosing
    // would report 0 first.
    if (isBought || IsClosing() || !IsAlive()) Finish(isBought ? count : 0);
    // He may have closed this one meanwhile, and opened it again.
    const auto window = VKUIManager::Get<BuyItemShopUIForm>();
    if (isBought && window && window->m_order.Row == m_order.Row) window->Close();
}

Engine::Task<bool> BuyItemShopUIForm::Purchase(Good good, int32_t count) {
    const ShopConfig& row = *good;
    // Read before the request, to tell below whether the count has moved by itself. With 2 before
    // and 3 bought, a count still at 2 gets the 3 added here, while one already at 5 is left
    // alone.
    const int32_t before = ShopUIFormState::GetNowBuyNum(row.id);
    const int32_t item = Ware(row).Item;
    // Soldiers go by a request of their own, which names the item; the other goods are named by
    // their shop row.
    if (IdRanges::Soldiers.Has(item)) {
        Msg::C2STrialInnerShopBuy request;
        request.SetId(static_cast<uint32_t>(item));
        request.SetNum(static_cast<uint32_t>(count));
        const auto reply = co_await Spend(request);
        if (!reply) co_return false;
        const std::vector<RewardUIForm::RewardDetail> soldier = {{.id = item, .num = 1}};
        VKUIManager::Open<RewardUIForm>(UIScene::OutSide, soldier);
    } else {
        Msg::C2SShopBuy request;
        request.SetId(static_cast<uint32_t>(row.id));
        request.SetNum(static_cast<uint32_t>(count));
        request.SetIsCostTicket(false);
        const auto reply = co_await Spend(request);
        // Without a reply nothing is counted or shown, and the caller gets false.
        if (!reply) co_return false;
        // On the trial island, some goods are a choice.
        if (!reply->SelectSoldier().empty() || !reply->SelectFate().empty())
            AI::TriggerBus::PostTrigger(IslandChoiceBought, {reply->SelectSoldier(), reply->SelectFate()});
        else
            VKTools::ShowRewardItems(reply->AwardInfo());
    }
    // After an outage the server has told of the new count already.
    if (ShopUIFormState::GetNowBuyNum(row.id) == before) ShopUIFormState::CountPurchase(row.id, count);
    co_return true;
}

// The server books it once the advert was watched.
Engine::Task<bool> BuyItemShopUIForm::WatchAdvert() {
    const auto* advert = AdvertisementConfig::Find(ADShopType::FuLiShop, m_order.Row->id);
    if (!advert) {
        LOG::logError("未找到广告配置: " + std::to_string(m_order.Row->id));
        // Confirm treats this like a failed purchase and leaves the window open.
        co_return false;
    }
    const auto seeing = VKTools::SeeAdvertising(*advert);
    const bool isSeen = co_await seeing;
    const auto& shop = ShopUIFormState::mShopData;
    // No purchase reply comes this way, so the time is noted in the local shop data, if that is
    // loaded, and only for eWelfare rows.
    if (isSeen && shop && m_order.Row->type == EShopItemType::eWelfare)
        shop->OtherInfo()->SetLookAdTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)));
    co_return isSeen;
}

}  // namespace VK_UI
