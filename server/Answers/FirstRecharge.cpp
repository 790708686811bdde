// What the first payments bring: something on each of three days.
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SGetFirstRecharge.h"
#include "game/Tables/Messages/C2STakeFirstRechargeReward.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CGetFirstRecharge.h"
#include "game/Tables/Messages/S2CTakeFirstRechargeReward.h"
#include "server/Answer.h"
#include "server/Gear.h"
#include "server/NewDay.h"
#include "server/Payments.h"

namespace Server {
namespace {

using Gifts = Msg::S2CGetFirstRecharge;
// The last day of the count. The new-day step below stops here, so a player who was away longer
// still has the third day's gift open.
constexpr uint32_t Days = 3;

void GetFirstRecharge(Player& player, const Msg::C2SGetFirstRecharge&, Gifts& reply) {
    reply.MergeFrom(player.State<Gifts>());
}

// A row is open once its day has come and the player holds the amount of the item it names. That
// item is only checked, not used up. Day 0 means that the count hasn't begun, so it refuses each
// row whose day is 1 or later.
void TakeFirstRechargeReward(Player& player, const Msg::C2STakeFirstRechargeReward& request,
                             Msg::S2CTakeFirstRechargeReward& reply) {
    for (const uint32_t id : request.ConfigId()) {
        const auto& row = RowOf<RechargeFirstConfig>(id);
        auto& gifts = player.State<Gifts>();
        const auto item = static_cast<uint32_t>(RechargeFirstConfig::FirstKey(row.item));
        if (static_cast<int32_t>(gifts.Day()) < row.day
            || static_cast<int32_t>(player.ItemCount(item)) < RechargeFirstConfig::FirstValue(row.item))
            throw Refusal{NotEnough};
        if (std::ranges::count(gifts.TakeIds(), id)) throw Refusal{TakenAlready};
        // Noted before the next id is looked at, so an id that stands twice in one request is
        // refused the second time.
        gifts.TakeIds().push_back(id);
        Give(player, row.reward, reply.Items());
    }
    reply.ConfigId() = request.ConfigId();
}

// Goes from 1 to 2 to 3 and then stays. Day 0 stays 0, because only PushFirstRecharge starts the
// count, once enough has been paid.
const NewDay s_rechargeDay([](Player& player, uint64_t) {
    auto& gifts = player.State<Gifts>();
    if (gifts.Day() && gifts.Day() < Days) gifts.SetDay(gifts.Day() + 1);
});

void FirstGifts(Player&, Gifts& gifts) {
    gifts.SetDay(0);
}
const Beginning s_gifts(FirstGifts);
const Answer s_firstRechargeAnswers[] = {Answer(GetFirstRecharge, Look), Answer(TakeFirstRechargeReward)};

}  // namespace

void PushFirstRecharge(Player& player) {
    auto& gifts = player.State<Gifts>();
    // Without the parameter the list is empty, and the count never starts.
    const auto tiers = ParamConfig::NewGetInt(ParamId::FirstRechargeTiers, ',').value_or(std::vector<int32_t>());
    // Starts the count when what has been paid reaches the price of the first tier. Asking for day
    // 0 first keeps a later payment from setting a running count back to day 1.
    if (!gifts.Day() && !tiers.empty()
        && static_cast<int32_t>(player.ItemCount(ItemId::PaidSoFar)) >= MoneyConfig::GetCNY(tiers.front()))
        gifts.SetDay(1);
    // Who has had everything doesn't see it any more.
    if (gifts.TakeIds().size() < RechargeFirstConfig::GetAll().size()) player.Push(gifts);
}

}  // namespace Server
