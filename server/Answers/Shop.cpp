// The shop's goods, and the cards that bring something each day.
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/C2SInitShop.h"
#include "game/Tables/Messages/C2SShopBuy.h"
#include "game/Tables/Messages/C2STakeRechargeCardReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CGetAllGiftInfo.h"
#include "game/Tables/Messages/S2CGetFirstRecharge.h"
#include "game/Tables/Messages/S2CGetPassInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CShopBuy.h"
#include "game/Tables/Messages/S2CTakeRechargeCardReward.h"
#include "game/Tables/Messages/ShopItem.h"
#include "game/Tables/Messages/ShopOtherInfo.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/Island.h"
#include "server/NewDay.h"
#include "server/Payments.h"
#include "server/Periods.h"
#include "server/Portraits.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Shop = Msg::S2CInitShop;

void FirstShop(Player& player, Shop& shop) {
    // The other functions here call through OtherInfo() without a null check: BuyForAdvert,
    // PushShop and CardOf all need this object to be in the player's shop state.
    const auto info = std::make_shared<Msg::ShopOtherInfo>();
    info->SetServerOpenTime(player.Role().CreateTime());  // the server opened for him
    info->SetNormDrawNum(0);
    info->SetLookAdTime(0);
    shop.SetOtherInfo(info);
}

void InitShop(Player& player, const Msg::C2SInitShop&, Shop& reply) {
    reply.MergeFrom(player.State<Shop>());
}

// Counts, and throws Refusal beyond the limit.
void CountPurchase(Player& player, const ShopConfig& row, uint32_t count) {
    // A reference into the player's saved shop, so the new count stays there. A good has no entry
    // until it is first bought, and s_limits starts a count again by erasing the entry.
    auto& bought = player.State<Shop>().ShopItems();
    const auto id = static_cast<uint32_t>(row.id);
    auto found = std::ranges::find(bought, id, [](const auto& one) { return one->Id(); });
    if (found == bought.end()) {
        // The iterator is taken anew from insert, since growing the vector may invalidate the old
        // one.
        found = bought.insert(found, std::make_shared<Msg::ShopItem>());
        (*found)->SetId(id);
        (*found)->SetBuyNum(0);
    }
    // Added in 64 bits, because a huge count from the client could wrap in 32 bits and slip under
    // the limit. With a limit of 5 and 4 bought, a count of 2 makes 6 and is refused, while 1
    // makes 5 and passes.
    const uint64_t sum = uint64_t((*found)->BuyNum()) + count;
    // An empty limit means that the good may be bought without end; the count is kept all the
    // same.
    if (!row.limit.empty() && sum > static_cast<uint64_t>(SerializationConfigBase::FirstValue(row.limit)))
        throw Refusal{TakenAlready};
    (*found)->SetBuyNum(static_cast<uint32_t>(sum));
}

void ShopBuy(Player& player, const Msg::C2SShopBuy& request, Msg::S2CShopBuy& reply) {
    const auto& row = RowOf<ShopConfig>(request.Id());
    // Goods marked ifAd are not sold for a price here. A count of zero is refused before it can
    // make an empty entry.
    if (!request.Num() || row.ifAd) throw Refusal{InvalidRequest};
    // Looks only at the first id of the good, before the purchase is counted or paid.
    if (OwnsPortrait(player, static_cast<uint32_t>(row.GetShopItem().first))) throw Refusal{TakenAlready};
    CountPurchase(player, row, request.Num());
    Pay(player, Times(row.price, request.Num()));
    // When the island takes the offer it gets the reply to fill, and Give must not run as well, or
    // the goods would come twice.
    if (Island::Offer(player, Times(row.num, request.Num()), reply)) return;
    Give(player, Times(row.num, request.Num()), reply.AwardInfo());
}

// What a card brings today.
void TakeRechargeCardReward(Player& player, const Msg::C2STakeRechargeCardReward& request,
                            Msg::S2CTakeRechargeCardReward& reply) {
    const auto& row = RowOf<RechargeCardConfig>(request.ConfigId());
    const auto card = CardOf(player, row);
    // A card that ends at this very second is already over. HoldsCard draws the line at the same
    // place.
    if (!card || card->EndTime() <= TimeStamp()) throw Refusal{InvalidRequest};
    if (!IsOver(Period::Day, card->TakeTime())) throw Refusal{TakenAlready};
    // This stamp is what refuses a second taking on the same day. It is set before the card goes
    // into the reply, so the client sees the new time.
    card->SetTakeTime(TimeStamp());
    reply.SetInfo(card);
    Give(player, row.lastItem, reply.Items());
}

// What they had for him on his last day in the game. Days without him bring nothing.
const NewDay s_cards([](Player& player, uint64_t last) {
    Amounts earned;
    for (const auto& row : DataConfig::Get<RechargeCardDataConfig>().values) {
        const auto card = CardOf(player, *row);
        // Passes over cards that had run out by his last time in the game, and those whose reward
        // for that day he had already taken by hand.
        if (!card || card->EndTime() <= last || !HasGoneOn(DayOf(card->TakeTime()), DayOf(last))) continue;
        // Stamped with his last time and not with the present, so that today's reward can still be
        // taken through TakeRechargeCardReward.
        card->SetTakeTime(last);
        AddGoods(earned, row->lastItem);
    }
    // The goods of all cards are summed first and sent together.
    SendEarned(player, earned);
});

// Limits by day, week and month begin anew. The adverts of a good count by themselves.
const NewDay s_limits([](Player& player, uint64_t last) {
    // The period is the key of the limit and the allowed number is its value, which CountPurchase
    // reads. Entries of goods that are no longer in the table go as well.
    std::erase_if(player.State<Shop>().ShopItems(), [last](const auto& bought) {
        const auto* row = DataConfig::Get<ShopDataConfig>().Find(static_cast<int32_t>(bought->Id()), false);
        return !row || IsOver(Period(SerializationConfigBase::FirstKey(row->limit)), last);
    });
    // The views of an advert are kept as an item under the advert's own id, so taking away the
    // whole count sets it back to zero. The cast comes before the minus, as negating an unsigned 3
    // would give 4294967293.
    for (const auto& advert : DataConfig::Get<AdvertisementDataConfig>().values)
        if (const uint32_t seen = player.ItemCount(static_cast<uint32_t>(advert->advertisementID)))
            player.ChangeItem(static_cast<uint32_t>(advert->advertisementID), -int64_t(seen));
    if (const uint32_t paid = player.ItemCount(ItemId::PaidThisMonth); paid && IsOver(Period::Month, last))
        player.ChangeItem(ItemId::PaidThisMonth, -int64_t(paid));
});

const Beginning s_shop(FirstShop);
const Answer s_shopAnswers[] = {Answer(InitShop, Look), Answer(ShopBuy), Answer(TakeRechargeCardReward)};

}  // namespace

void BuyForAdvert(Player& player, uint32_t good, std::vector<std::shared_ptr<Msg::Item>>& told) {
    const auto& row = RowOf<ShopConfig>(good);
    // Uses the same counter as ShopBuy, so the limit of the row holds here too. It throws before
    // the time is stamped or anything is given.
    CountPurchase(player, row, 1);
    player.State<Shop>().OtherInfo()->SetLookAdTime(TimeStamp());
    Give(player, row.num, told);
}

void PushShop(Player& player) {
    // Cards that were only looked at once stood here, too.
    std::erase_if(player.State<Shop>().OtherInfo()->RechargeCardInfo(),
                  [](const auto& card) { return !card->EndTime(); });
    // Pushed after the erasing above, so that the client gets only cards with an end time.
    player.PushState<Shop>();
    player.PushState<Msg::S2CGetAllGiftInfo>();
    player.PushState<Msg::S2CGetPassInfo>();
    player.PushState<Msg::S2CApplyRechargeSign>();
    PushFirstRecharge(player);
}

// Gives null when the player has no such card. Otherwise the pointer shares the saved record, so a
// caller that sets the take time changes the player's state.
std::shared_ptr<Msg::RechargeCardInfo> CardOf(Player& player, const RechargeCardConfig& card) {
    const auto& cards = player.State<Shop>().OtherInfo()->RechargeCardInfo();
    const auto found =
        std::ranges::find(cards, static_cast<uint32_t>(card.id), [](const auto& one) { return one->ConfigId(); });
    return found == cards.end() ? nullptr : *found;
}

bool HoldsCard(Player& player, ERechargeCardType type) {
    // Several rows may have the same type, and one running card among them is enough.
    return std::ranges::any_of(DataConfig::Get<RechargeCardDataConfig>().values, [&](const auto& row) {
        const auto card = row->type == type ? CardOf(player, *row) : nullptr;
        return card && card->EndTime() > TimeStamp();
    });
}

}  // namespace Server
