// Adverts. The game shows a window in place of one, and tells when it has ended; a card settles it at once.
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SLookAdBefore.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CLookAdEnd.h"
#include "server/Answer.h"
#include "server/City.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/NewDay.h"
#include "server/Payments.h"
#include "server/Tasks.h"

namespace Server {
namespace {

// Read from the table at the first call and kept from then on. Without such an entry it is empty,
// which HasCard treats as having no card.
const Amounts& Price() {
    static const auto price = ParamConfig::NewGetMap(ParamId::ReturnCost).value_or(Amounts());
    return price;
}

// So that he can return from two of his first defeats.
void FirstCards(Player&, Msg::S2CGetItems& items) {
    // With a price of one card he begins with two; a price of several kinds gives twice the count
    // of each.
    constexpr int32_t returns = 2;
    for (const auto& [item, count] : Price()) {
        const auto& card = items.Items().emplace_back(std::make_shared<Msg::Item>());
        card->SetId(static_cast<uint32_t>(item));
        card->SetNum(static_cast<uint32_t>(returns * count));
    }
}

bool HasCard(Player& player) {
    for (const auto& [item, count] : Price())
        if (player.ItemCount(static_cast<uint32_t>(item)) < static_cast<uint32_t>(count)) return false;
    // An empty price would pass the loop above unhindered, and then adverts would be settled for
    // nothing.
    return !Price().empty();
}

// Compares addresses and not ids, so it has to be given the table's own row: a copy would not
// match.
bool IsOfCity(const AdvertisementConfig& row) {
    return &row == AdvertisementConfig::Find(ADShopType::MainCityGuaJi, 0);
}

void LookAdBefore(Player& player, const Msg::C2SLookAdBefore& request, Msg::S2CLookAdBefore& reply) {
    const auto& row = RowOf<AdvertisementConfig>(request.AdvertisementConfigId());
    // Stands before an order is opened or a card is paid, so a refusal costs him nothing.
    if (IsOfCity(row) && HasTakenByAdvert(player)) throw Refusal{TakenAlready};
    const auto end = std::make_shared<Msg::S2CLookAdEnd>();
    end->SetAdvertisementConfigId(request.AdvertisementConfigId());
    // The pointer is shared: what EndAdvert writes into it further down belongs to the object that
    // is handed over here.
    reply.SetLookAdEnd(end);
    reply.SetOnlyId("");
    reply.SetIsCostTicket(HasCard(player));
    // Without a card nothing is granted yet. He gets the id of an open order, and EndAdvert isn't
    // reached on this way.
    if (!reply.IsCostTicket()) return reply.SetOnlyId(OpenOrder(player, row, IsOfCity(row)));
    Pay(player, Price());
    EndAdvert(player, row, *end);
}

// Every second advert earns a wish at the spring, three times a day.
constexpr uint32_t AdvertsForAWish = 2;

void CountForWishes(Player& player) {
    auto& spring = player.State<Msg::S2CApplyWaterTreasure>();
    // At the limit the countdown stands still too, so further adverts leave no half-finished pair
    // behind.
    if (spring.AdvertisementWishNum() >= Limits::WishesADay) return;
    // Counts down from 2: the first advert leaves 1, the second finds 1, sets it to 2 again and
    // brings the coin.
    if (spring.NeedLookAdvertisementNum() > 1) return spring.SetNeedLookAdvertisementNum(1);
    spring.SetNeedLookAdvertisementNum(AdvertsForAWish);
    spring.SetAdvertisementWishNum(spring.AdvertisementWishNum() + 1);
    player.ChangeItem(ItemId::WishingCoin, 1);
}

const NewDay s_wishes([](Player& player, uint64_t) {
    auto& spring = player.State<Msg::S2CApplyWaterTreasure>();
    // The countdown begins anew together with the wishes, so a single advert from the day before
    // doesn't count towards today's first wish.
    spring.SetNeedLookAdvertisementNum(AdvertsForAWish);
    spring.SetAdvertisementWishNum(0);
});
const Beginning s_cards(FirstCards);
const Answer s_lookAdBefore(LookAdBefore);

}  // namespace

void EndAdvert(Player& player, const AdvertisementConfig& row, Msg::S2CLookAdEnd& told) {
    told.SetAdvertisementConfigId(static_cast<uint32_t>(row.id));
    CountForWishes(player);
    // A zero in a column means that the row has no such reward. The columns are looked at one by
    // one, so one advert can bring several.
    if (row.advertisementID) player.ChangeItem(static_cast<uint32_t>(row.advertisementID), 1);
    if (row.shopconfigID) BuyForAdvert(player, static_cast<uint32_t>(row.shopconfigID), told.Items());
    if (row.SpecialShopConfig) BuySpecialForAdvert(player, static_cast<uint32_t>(row.SpecialShopConfig), told.Items());
    if (IsOfCity(row)) told.Items() = TakeByAdvert(player);
}

}  // namespace Server
