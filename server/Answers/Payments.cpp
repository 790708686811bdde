// What the player buys for money, and what he gets for it.
#include "server/Payments.h"

#include "engine/Core/Numbers.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/C2SSaveClientInfo.h"
#include "game/Tables/Messages/ClientSaveInfo.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/S2CApplyFundInfo.h"
#include "game/Tables/Messages/S2CGetAllGiftInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CLookAdEnd.h"
#include "game/Tables/Messages/S2CRecharge.h"
#include "game/Tables/Messages/S2CRechargeAfter.h"
#include "game/Tables/Messages/ShopOtherInfo.h"
#include "game/Tables/Messages/WeChatInfo.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/Periods.h"
#include "server/Society.h"
#include "server/Tasks.h"
#include "server/Teams.h"

namespace Server {
namespace {

using coinType = RechargeAllConfig::coinType;
using Orders = Msg::C2SSaveClientInfo;  // the open ones: their number, and the row

constexpr size_t MostOrders = 16;      // of one good, and of all adverts
// The prefix tells which table an order's value belongs to. The same row number can stand for an
// advert and for a good, so both OrdersFor and SettleOrder look at it.
const std::string Advert = "advert-";  // the numbers of its orders

// --- What each kind of good brings

void DeliverDiamonds(Player& player, const RechargeAllConfig& good, Msg::S2CRechargeAfter& told) {
    const auto& row = RowOf<RechargeConfig>(static_cast<uint32_t>(good.searchId));
    auto& bought = player.State<Msg::S2CInitShop>().OtherInfo()->RechargeConfigId();
    Amounts goods = row.reward;
    // The extra goods of the first purchase come once for each row. The row is noted here, and a
    // later purchase finds it and brings the plain reward alone.
    if (!std::ranges::count(bought, static_cast<uint32_t>(row.id))) {
        bought.push_back(static_cast<uint32_t>(row.id));
        AddGoods(goods, row.first);
    }
    Give(player, goods, told.Items());
}

void DeliverCard(Player& player, const RechargeAllConfig& good, Msg::S2CRechargeAfter& told, bool isPaid) {
    // The record of a card is made at its first delivery and prolonged by later ones. `FreeNum`
    // isn't raised here: Recharge does that when the card was had for free.
    const auto& row = RowOf<RechargeCardConfig>(static_cast<uint32_t>(good.searchId));
    auto card = CardOf(player, row);
    if (!card) {
        card = player.State<Msg::S2CInitShop>().OtherInfo()->RechargeCardInfo().emplace_back(
            std::make_shared<Msg::RechargeCardInfo>());
        card->SetConfigId(static_cast<uint32_t>(row.id));
        card->SetEndTime(0);
        card->SetFreeNum(0);
        card->SetTakeTime(0);
        card->SetBuyNum(0);
    }
    // Read before the end is set anew, because a card that lasts for ever must stay so, even if it
    // is paid for again.
    const bool isForEver = card->EndTime() == Limits::ForEver;
    if (isForEver && !isPaid) throw Refusal{TakenAlready};
    // Days that are left aren't lost: with 10 days to go and a row of 30, the card ends in 40
    // days. One that has run out starts from now. A negative number of days means for ever, and is
    // sorted out before the cast that would make it huge.
    card->SetEndTime(isForEver || row.day < 0
                         ? Limits::ForEver
                         : std::max(card->EndTime(), TimeStamp()) + static_cast<uint64_t>(row.day) * ADay);
    card->SetBuyNum(card->BuyNum() + 1);
    // Recharge counts the free use through this pointer, so the reply has to hold the kept record.
    told.SetCardInfo(card);
    AddSignChances(player, 1);
    Give(player, row.giftItem, told.Items());
}

void DeliverPack(Player& player, const RechargeAllConfig& good, Msg::S2CRechargeAfter& told, bool isPaid) {
    const auto& row = RowOf<PackageConfig>(static_cast<uint32_t>(good.searchId));
    Msg::GiftBagInfo& bag = BagOf(player, row);
    // Zero or less means that the pack may be bought without limit.
    const int32_t most = SerializationConfigBase::FirstValue(row.limit);
    // An end of 0 means that the offer doesn't run out. This test and the next one are for those
    // who haven't paid yet. A paid pack is delivered even when the offer ended or was used up in
    // the meantime.
    if (!isPaid && bag.EndTime() && bag.EndTime() <= TimeStamp()) throw Refusal{InvalidRequest};
    if (!isPaid && most > 0 && bag.BuyNum() >= static_cast<uint32_t>(most)) throw Refusal{TakenAlready};
    bag.SetBuyNum(bag.BuyNum() + 1);
    bag.SetBuyTime(TimeStamp());
    Give(player, row.itemId, told.Items());
    player.PushState<Msg::S2CGetAllGiftInfo>();
    TellTeam(player, ChatNotice::Bought, {std::to_string(good.id)});
}

// One phase of a fund after the other.
void DeliverFund(Player& player, const RechargeAllConfig& good, Msg::S2CRechargeAfter&) {
    const auto& funds = player.State<Msg::S2CLoginInfo>().FundInfo();
    const bool isMain = good.searchId == static_cast<int32_t>(FundConfig::FundType::EMain);
    // The kept number is that of the phases bought, so after 2 the next is 3. The main fund and
    // the collecting one are counted apart.
    const uint32_t next = 1 + (isMain ? funds->BuyMainFundNum() : funds->BuyCollectFundNum());
    // A phase without rows doesn't exist, which means that the last one has been bought.
    if (FundConfig::GetTypeConfig(FundConfig::FundType(good.searchId), static_cast<int32_t>(next)).empty())
        throw Refusal{TakenAlready};
    isMain ? funds->SetBuyMainFundNum(next) : funds->SetBuyCollectFundNum(next);
}

// --- Orders

bool IsFree(Player& player, const RechargeAllConfig& good) {
    // Cards have a number of free uses, counted in the player's record. The other goods are free
    // or not by their row alone. A card the player has no record of counts as unused, and with 0
    // free uses in the row it isn't free at all.
    if (good.type != coinType::eRechargeCard) return good.IsFree();
    const auto& row = RowOf<RechargeCardConfig>(static_cast<uint32_t>(good.searchId));
    const auto card = CardOf(player, row);
    return (card ? card->FreeNum() : 0) < static_cast<uint32_t>(row.free);
}

// The keys come in the order in which the orders were opened, so the last is the newest. Both
// OrderFor and OpenOrder rely on that when they take `back()`.
std::vector<std::string> OrdersFor(Player& player, int32_t id, bool isAdvert) {
    std::vector<std::string> open;
    for (const auto& order : player.State<Orders>().Infos())
        if (order->Key().starts_with(Advert) == isAdvert && order->Value() == std::to_string(id))
            open.push_back(order->Key());
    return open;
}

// Whoever can't have it must not pay for it. Open orders count, too: when they bring all that he may have, he gets the
// last of them once more, which is paid once. So does who leaves very many open: none is forgotten.
std::string OrderFor(Player& player, const RechargeAllConfig& good) {
    const auto open = OrdersFor(player, good.id, false);
    Msg::S2CRechargeAfter tried;
    // This call stands outside the `try`: a refusal goes on to the caller, and no order is opened
    // for a good that can't be had.
    Deliver(player, good, tried);
    bool mayHaveMore = true;
    try {
        for (size_t i = 0; i < open.size(); ++i) Deliver(player, good, tried);
    } catch (const Refusal&) {
        mayHaveMore = false;
    }
    player.Others().Undo();  // his team has heard of it
    // `open` can't be empty when its last is taken: `mayHaveMore` turns false only inside the
    // loop, which needs an open order, and the other way here is having 16 or more of them.
    return mayHaveMore && open.size() < MostOrders ? OpenOrder(player, good) : open.back();
}

void Recharge(Player& player, const Msg::C2SRecharge& request, Msg::S2CRecharge& reply) {
    const auto& good = RowOf<RechargeAllConfig>(request.ConfigId());
    reply.SetConfigId(request.ConfigId());
    const bool isFree = IsFree(player, good);
    // What is free or has its price in `param` is settled at once and gets no order. The rest ends
    // with an order number in the reply, and the goods come when SettleOrder is called with it.
    if (isFree || !good.param.empty()) {
        Pay(player, good.param);
        Msg::S2CRechargeAfter told;
        Deliver(player, good, told);
        // `CardInfo` is set by DeliverCard alone, so for other goods there is no free use to
        // count.
        if (isFree && told.CardInfo()) told.CardInfo()->SetFreeNum(told.CardInfo()->FreeNum() + 1);
        reply.Items() = told.Items();
        reply.SetCardInfo(told.CardInfo());
        return;
    }
    constexpr uint32_t AliPay = 1, WeChat = 2;
    const std::string order = OrderFor(player, good);
    // Any type but WeChat's is treated as AliPay. Both carry the same kind of order number, one as
    // the order string and the other as the prepay id.
    reply.SetSDKType(request.SDKType() == WeChat ? WeChat : AliPay);
    if (reply.SDKType() == AliPay) return reply.SetOrderStr(order);
    const auto info = std::make_shared<Msg::WeChatInfo>();
    info->SetPrePayId(order);
    info->SetNonceStr("");
    info->SetTimeStamp(std::to_string(TimeStamp()));
    info->SetSign("");
    reply.SetWeChatInfo(info);
}

const Answer s_recharge(Recharge);

}  // namespace

// Sends a good to the function for its type. `isPaid` is passed on where a limit, an end or an
// earlier purchase would otherwise refuse the delivery.
void Deliver(Player& player, const RechargeAllConfig& good, Msg::S2CRechargeAfter& told, bool isPaid) {
    told.SetConfigId(static_cast<uint32_t>(good.id));
    switch (good.type) {
        case coinType::eRecharge: return DeliverDiamonds(player, good, told);
        case coinType::eRechargeCard: return DeliverCard(player, good, told, isPaid);
        case coinType::ePassSeason: return DeliverPassCard(player, good, isPaid, told.Items());
        case coinType::ePackage: return DeliverPack(player, good, told, isPaid);
        case coinType::eItemPack: return DeliverFund(player, good, told);
    }
    // Each case above returns, so only a type that has none gets here.
    throw Refusal{InvalidRequest};
}

std::string OpenOrder(Player& player, const SerializationConfigBase& what, bool isOnce) {
    auto& orders = player.State<Orders>().Infos();
    // The row's own type decides whether this is an advert, so callers needn't say it.
    const bool isAdvert = dynamic_cast<const AdvertisementConfig*>(&what) != nullptr;
    // With `isOnce` an order that is still open for the same row is given again, and no second one
    // is made.
    if (const auto open = OrdersFor(player, what.id, isAdvert); isOnce && !open.empty()) return open.back();
    const auto adverts = [](const auto& one) { return one->Key().starts_with(Advert); };
    // At 16 open adverts the oldest makes room for the new one. The orders for goods aren't
    // counted here and none of them is dropped.
    if (isAdvert && std::ranges::count_if(orders, adverts) >= ptrdiff_t(MostOrders))
        orders.erase(std::ranges::find_if(orders, adverts));
    const auto& order = orders.emplace_back(std::make_shared<Msg::ClientSaveInfo>());
    order->SetKey((isAdvert ? Advert : "") + RandomText(24));
    order->SetValue(std::to_string(what.id));
    return order->Key();
}

// Turns an open order into what was ordered. `number` is read again after the order is erased, so
// it mustn't point into the order's own key.
void SettleOrder(Player& player, std::string_view number) {
    auto& orders = player.State<Orders>().Infos();
    const auto order = std::ranges::find(orders, number, [](const auto& one) { return one->Key(); });
    if (order == orders.end()) throw Refusal{InvalidRequest};
    // The row number has to be read first, as the iterator is no longer valid after the erasure.
    const auto row = Engine::ParseOr0<uint32_t>((*order)->Value());
    // The order goes before anything is delivered, so the same number is refused when it comes
    // again.
    orders.erase(order);
    if (number.starts_with(Advert)) {
        Msg::S2CLookAdEnd told;
        EndAdvert(player, RowOf<AdvertisementConfig>(row), told);
        return player.Announce(told);
    }
    const auto& good = RowOf<RechargeAllConfig>(row);
    // A good without a sum in yuan leaves the payment counts alone and is just delivered.
    if (const int32_t yuan = MoneyConfig::GetCNY(good.moneydiscount)) {
        for (const int32_t sum : {ItemId::PaidSoFar, ItemId::PaidThisMonth})
            player.ChangeItem(static_cast<uint32_t>(sum), yuan);
        // The two deeds count differently: a payment of 30 yuan is `Paid` 30 times, but
        // `PaymentOf` once, with the row of the sum beside it.
        Count(player, Deed::Paid, static_cast<uint32_t>(yuan));
        Count(player, Deed::PaymentOf, 1, static_cast<uint32_t>(good.moneydiscount));
        PushFirstRecharge(player);
    }
    Msg::S2CRechargeAfter told;
    Deliver(player, good, told, true);
    player.Announce(told);
}

}  // namespace Server
