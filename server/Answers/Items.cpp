// What the player owns by number: currencies and goods.
#include "engine/Core/Numbers.h"
#include "game/Tables/Config/DataConfig.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/C2SGoldExchange.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetBarrierInfo.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CGetRole.h"
#include "game/Tables/Messages/S2CGetUnlockInfo.h"
#include "game/Tables/Messages/S2CGMRequest.h"
#include "game/Tables/Messages/S2CGoldExchange.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2COpObject.h"
#include "server/Answer.h"
#include "server/Clock.h"
#include "server/Commands.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Payments.h"
#include "server/Portraits.h"
#include "server/Tasks.h"

namespace Server {
namespace {

// Keeps the player's goods as a list of ids and counts, fills it at the beginning and changes it
// for exchanges and typed commands. Player::ChangeItem is where a stored count is altered; it
// refuses a sum that can't be held, keeps the list free of zero entries and pushes the new state
// to the client. FirstItems keeps the same rule by leaving out rows with a count of zero, so
// ItemCount can read a missing entry as none. GMRequest and GoldExchange refuse by throwing, and
// ChangeItem does the same for them.
void FirstItems(Player&, Msg::S2CGetItems& items) {
    for (const auto& row : DataConfig::Get<ItemDataConfig>().values) {
        if (row->type != ItemType::Resource) continue;
        uint32_t count = 1000;
        if (row->id == ItemId::BattleTicket)
            count = static_cast<uint32_t>(ParamConfig::GetInt(ParamId::MostTickets));
        else if (!Beginning::WithPlenty)
            count = row->id == ItemId::Copper          ? 500
                    : row->id == ItemId::Diamonds      ? 100
                    : row->id == ItemId::Summonings[0] ? 1
                                                       : 0;
        if (count == 0) continue;
        auto item = std::make_shared<Msg::Item>();
        item->SetId(static_cast<uint32_t>(row->id));
        item->SetNum(count);
        items.Items().push_back(item);
    }
}
const Beginning s_items(FirstItems);

// "item 2 500" gives 500 diamonds, "item 2 -500" takes them; "item 30101 1" gives a sword.
// "settle" and the number of an order: it is paid, or its advert was watched to the end.
// "story 6" takes the player behind the sixth level, "city 4" gives him a city of the fourth.
void GMRequest(Player& player, const Msg::C2SGMRequest& request, Msg::S2CGMRequest&) {
    const auto words = Engine::Split(request.Content(), " ");
    // Comes from the window that plays the services, so it needs no switch.
    if (words.size() == 2 && words[0] == "settle") return SettleOrder(player, words[1]);
    // Stands behind the settling of orders, which works without the switch, and before the
    // commands that change levels and goods.
    if (!TakesCommands) throw Refusal{InvalidRequest};
    player.State<Msg::S2CGetUnlockInfo>();  // what is open before the command is no news
    if (words.size() == 2 && words[0] == "story") {
        // The level is set outright, so the command can also lower it; a word that isn't a number
        // counts as 0.
        player.State<Msg::S2CGetBarrierInfo>().SetMaxAdoptBarrierId(Engine::Parse<uint32_t>(words[1]).value_or(0));
        player.PushState<Msg::S2CGetBarrierInfo>();
        Reach(player, Deed::StoryLevel, player.State<Msg::S2CGetBarrierInfo>().MaxAdoptBarrierId());
        return player.OpenFunctions();
    }
    if (words.size() == 2 && words[0] == "city") {
        player.Role().SetMainLevel(Engine::ParseOr0<uint32_t>(words[1]));
        player.PushState<Msg::S2CGetRole>();
        return player.OpenFunctions();
    }
    if (words.size() != 3 || words[0] != "item") throw Refusal{InvalidRequest};
    const auto id = Engine::Parse<int32_t>(words[1]);
    const auto change = Engine::Parse<int32_t>(words[2]);
    if (!id || !change) throw Refusal{InvalidRequest};
    constexpr int32_t most = 1000;  // pieces are made one by one
    // The limit holds only for ids without a row in the item table. Goods with a row are a mere
    // number, so a larger amount of them passes.
    if (*change > most && !DataConfig::Get<ItemDataConfig>().Find(*id, false)) throw Refusal{InvalidRequest};
    std::vector<std::shared_ptr<Msg::Item>> told;
    *change > 0 ? Give(player, {{*id, *change}}, told) : player.ChangeItem(static_cast<uint32_t>(*id), *change);
}
const Answer s_gmRequest(GMRequest);

// Gold diamonds for diamonds.
void GoldExchange(Player& player, const Msg::C2SGoldExchange& request, Msg::S2CGoldExchange& reply) {
    if (!request.Num()) throw Refusal{InvalidRequest};
    // The price goes first: ChangeItem throws when there is too little gold, and no diamonds are
    // given then. The cast comes before the minus because the number is unsigned.
    player.ChangeItem(ItemId::GoldDiamonds, -int64_t(request.Num()));
    player.ChangeItem(ItemId::Diamonds, int64_t(request.Num()) * ItemId::DiamondsPerGold);
    const auto& item = reply.Items().emplace_back(std::make_shared<Msg::Item>());
    item->SetId(ItemId::Diamonds);
    item->SetNum(request.Num() * ItemId::DiamondsPerGold);
}
const Answer s_goldExchange(GoldExchange);

// Takes the list itself and not a copy, since ChangeItem erases and inserts at the place that it
// returns. The end of the list means that the player has none.
auto FindItem(std::vector<std::shared_ptr<Msg::Item>>& items, uint32_t itemId) {
    return std::find_if(items.begin(), items.end(), [&](const auto& item) { return item->Id() == itemId; });
}

}  // namespace

uint32_t Player::ItemCount(uint32_t itemId) {
    auto& items = State<Msg::S2CGetItems>().Items();
    const auto found = FindItem(items, itemId);
    return found == items.end() ? 0 : (*found)->Num();
}

// Gains may turn out to be a unit or a portrait, which don't enter this list; losses skip that
// question. What remains is counted in 64 bits, so that neither a negative sum nor one above the
// 32-bit limit wraps before it is checked. With 3 in stock, a change of -5 gives -2 and is refused
// before the list is touched.
void Player::ChangeItem(uint32_t itemId, int64_t change) {
    if (change > 0 && (GiveUnit(itemId) || GivePortrait(*this, itemId))) return;
    const int64_t count = ItemCount(itemId) + change;
    if (count < 0 || count > std::numeric_limits<int32_t>::max()) throw Refusal{NotEnough};
    // The next ticket is on its way from the moment when there is room for it.
    if (itemId == ItemId::BattleTicket && change < 0 && count - change >= ParamConfig::GetInt(ParamId::MostTickets))
        State<Msg::S2CLoginInfo>().SetBattleTicketStartTime(TimeStamp());
    // For the tickets above, count - change is the number held before. With room for 30, going
    // from 30 to 25 starts the clock anew, while going from 20 to 15 leaves it running.
    auto& items = State<Msg::S2CGetItems>().Items();
    auto found = FindItem(items, itemId);
    Msg::S2COpObject told;
    told.SetItem(std::make_shared<Msg::OpItem>());
    if (count == 0) {
        if (found != items.end()) items.erase(found);
        told.Item()->Delete().push_back(itemId);
    } else {
        if (found == items.end()) {
            // Inserting may move the list in memory, so the old position is replaced by the one
            // that insert returns.
            found = items.insert(items.end(), std::make_shared<Msg::Item>());
            (*found)->SetId(itemId);
        }
        (*found)->SetNum(static_cast<uint32_t>(count));
        // The client is told the new total and not the difference.
        told.Item()->Update().push_back(*found);
    }
    Push(told);
}

}  // namespace Server
