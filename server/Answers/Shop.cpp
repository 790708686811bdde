// The shop's goods, and the cards that bring something each day.
#include "game/DuveDez/Msg/C2SInitShop.h"
#include "game/DuveDez/Msg/RechargeCardInfo.h"
#include "game/DuveDez/Msg/Role.h"
#include "game/DuveDez/Msg/S2CGetAllGiftInfo.h"
#include "game/DuveDez/Msg/S2CInitShop.h"
#include "game/DuveDez/Msg/ShopOtherInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Payments.h"

namespace Server {
namespace {

using Shop = Msg::S2CInitShop;

void FirstShop(Player& player, Shop& shop) {
    const auto info = std::make_shared<Msg::ShopOtherInfo>();
    info->SetServerOpenTime(player.Role().CreateTime());  // the server opened for him
    info->SetNormDrawNum(0);
    info->SetLookAdTime(0);
    shop.SetOtherInfo(info);
}

void InitShop(Player& player, const Msg::C2SInitShop&, Shop& reply) {
    reply.MergeFrom(player.State<Shop>());
}

const Beginning s_shop(FirstShop);
const Answer s_answers[] = {Answer(InitShop, Answer::Kind::Look)};

}  // namespace

void PushShop(Player& player) {
    player.PushState<Shop>();
    player.PushState<Msg::S2CGetAllGiftInfo>();
}

std::shared_ptr<Msg::RechargeCardInfo> CardOf(Player& player, const RechargeCardConfig& card) {
    auto& cards = player.State<Shop>().OtherInfo()->RechargeCardInfo();
    const auto id = static_cast<uint32_t>(card.id);
    const auto found = std::ranges::find(cards, id, [](const auto& one) { return one->ConfigId(); });
    if (found != cards.end()) return *found;
    const auto& added = cards.emplace_back(std::make_shared<Msg::RechargeCardInfo>());
    added->SetConfigId(id);
    added->SetEndTime(0);
    added->SetFreeNum(0);
    added->SetTakeTime(0);
    added->SetBuyNum(0);
    return added;
}

}  // namespace Server
