#pragma once

#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "server/Player.h"

namespace Msg {
class GiftBagInfo;
class Item;
class RechargeCardInfo;
class S2CLookAdEnd;
class S2CRechargeAfter;
}  // namespace Msg

namespace Server {

// No payment or advert service is behind this server. The game shows windows in their place, which tell what was done
// by the number of the order. Throws Refusal for an order that isn't open: each is delivered once.
// For a good for money, or an advert. With `isOnce`, who has an open one gets that again.
std::string OpenOrder(Player& player, const SerializationConfigBase& what, bool isOnce = false);
void SettleOrder(Player& player, std::string_view order);

// Gives what a good for money brings, and counts the purchase. Throws Refusal when the player may not have it again, or
// when its offer has ended; but what is paid for is delivered.
void Deliver(Player& player, const RechargeAllConfig& good, Msg::S2CRechargeAfter& told, bool isPaid = false);
// The same for a card of the pass. One that comes after its season brings its goods and the rewards by letter.
void DeliverPassCard(Player& player, const RechargeAllConfig& card, bool isPaid,
                     std::vector<std::shared_ptr<Msg::Item>>& told);

// Null for a card that he never had. Whoever has one may look at it long after its end.
std::shared_ptr<Msg::RechargeCardInfo> CardOf(Player& player, const RechargeCardConfig& card);
bool HoldsCard(Player& player, ERechargeCardType type);

// A pack that has been offered to the player, with what he has bought in this day, week or month. Throws Refusal for
// others.
Msg::GiftBagInfo& BagOf(Player& player, const PackageConfig& pack);
// What an advert brings.
void EndAdvert(Player& player, const AdvertisementConfig& advert, Msg::S2CLookAdEnd& told);
void BuyForAdvert(Player& player, uint32_t good, std::vector<std::shared_ptr<Msg::Item>>& told);

void AddSignChances(Player& player, uint32_t count);  // for the sign-in of those who hold cards
void PushFirstRecharge(Player& player);               // what the first payments bring, unless it is over

// All that the hub needs to know of the shop, at a log-in.
void PushShop(Player& player);
// Offers the packs that have come within his reach, and tells him. For answers that raise the city or bring soldiers.
void OfferPacks(Player& player);

}  // namespace Server
