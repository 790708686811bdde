// Adverts. None are played here: a card settles what one would bring.
#include "game/DuveDez/Config/Economy/ShopConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Msg/C2SLookAdBefore.h"
#include "game/DuveDez/Msg/Item.h"
#include "game/DuveDez/Msg/S2CGetItems.h"
#include "game/DuveDez/Msg/S2CLookAdEnd.h"
#include "server/Answer.h"
#include "server/City.h"
#include "server/Errors.h"
#include "server/Gear.h"

namespace Server {
namespace {

const SerializationConfigBase::IntMap& Price() {
    static const auto price = ParamConfig::NewGetMap(ParamId::ReturnCost).value_or(SerializationConfigBase::IntMap());
    return price;
}

// So that he can return from two of his first defeats.
void FirstCards(Player&, Msg::S2CGetItems& items) {
    constexpr int32_t returns = 2;
    for (const auto& [item, count] : Price()) {
        const auto& card = items.Items().emplace_back(std::make_shared<Msg::Item>());
        card->SetId(static_cast<uint32_t>(item));
        card->SetNum(static_cast<uint32_t>(returns * count));
    }
}

void LookAdBefore(Player& player, const Msg::C2SLookAdBefore& request, Msg::S2CLookAdBefore& reply) {
    const uint32_t place = request.AdvertisementConfigId();
    const auto* row = DataConfig::Get<AdvertisementDataConfig>().Find(static_cast<int32_t>(place), false);
    if (!row) throw Refusal{InvalidRequest};
    const auto end = std::make_shared<Msg::S2CLookAdEnd>();
    end->SetAdvertisementConfigId(place);
    reply.SetLookAdEnd(end);
    bool canPay = !Price().empty();
    for (const auto& [item, count] : Price())
        canPay = canPay && player.ItemCount(static_cast<uint32_t>(item)) >= static_cast<uint32_t>(count);
    reply.SetIsCostTicket(canPay);
    reply.SetOnlyId("");
    if (!canPay) return;
    Pay(player, Price());
    const auto* city = AdvertisementConfig::Find(ADShopType::MainCityGuaJi, 0);
    if (row == city) end->Items() = TakeByAdvert(player);
}
const Beginning s_cards(FirstCards);
const Answer s_lookAdBefore(LookAdBefore);

}  // namespace
}  // namespace Server
