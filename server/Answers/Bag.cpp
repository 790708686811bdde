// What the player does with the things in his bag.
#include "engine/Core/Numbers.h"
#include "engine/Core/Random.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SSellItem.h"
#include "game/Tables/Messages/C2SUseItem.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/HundredDraw.h"
#include "server/Society.h"

namespace Server {
namespace {

// The parameter of the item lists what is in it.
Amounts Content(const ItemConfig& item, const Msg::C2SUseItem& request) {
    const Amounts inside = DataConfig::ParseMap(item.param);
    // An empty list is refused here, so the random draw below can't divide by a size of zero.
    if (inside.empty()) throw Refusal{InvalidRequest};
    Amounts got;
    switch (item.type) {
        case ItemType::UseToGet: return Times(inside, request.Num());
        case ItemType::UseToSelect: {
            const int32_t chosen = Engine::ParseOr0<int32_t>(request.Param());
            const int32_t* count = inside.Find(chosen);
            if (!count) throw Refusal{InvalidRequest};
            // Only the chosen entry is given, once for each use: an entry of 3 pieces with a Num
            // of 2 gives 6.
            return Times({{chosen, *count}}, request.Num());
        }
        case ItemType::UseToRandom:
            // Each use draws on its own, so one request may bring several different entries. The
            // count of an entry is what it gives, not its weight in the draw, and an entry drawn
            // twice is added up.
            for (uint32_t i = 0; i < request.Num(); ++i) {
                const auto& [id, count] = inside.EntryAt(Engine::RandomSeed() % inside.size());
                got[id] += count;
            }
            return got;
        default: throw Refusal{InvalidRequest};
    }
}

// The result of the check isn't looked at, so a bad name can stop the change only by an exception.
// Hence it comes before SetName.
void Rename(Player& player, const std::string& name, Msg::S2CUseItem& reply) {
    player.Others().CheckNewName(name, player);
    player.Role().SetName(name);
    reply.SetName(name);
}

void UseItem(Player& player, const Msg::C2SUseItem& request, Msg::S2CUseItem& reply) {
    const ItemConfig& item = RowOf<ItemConfig>(request.Id());
    if (request.Num() < 1) throw Refusal{InvalidRequest};
    // This kind returns before the ChangeItem below: here the bag is only looked at, and Num plays
    // no part in the draws.
    if (item.type == ItemType::UseToDrop) {
        if (!player.ItemCount(request.Id())) throw Refusal{NotEnough};
        reply.SetInfos(HundredDraws(player));
        return;
    }
    // Num is widened before the minus sign, as an unsigned 3 would otherwise turn into 4294967293
    // instead of -3.
    player.ChangeItem(request.Id(), -int64_t(request.Num()));
    // The name card is known by its id, whatever its type, so it must be caught before Content
    // judges the type. Param holds the new name here.
    if (request.Id() == ItemId::NameCard) return Rename(player, request.Param(), reply);
    Give(player, Content(item, request), reply.Items());
}

void SellItem(Player& player, const Msg::C2SSellItem& request, Msg::S2CSellItem& reply) {
    for (const auto& sold : request.Items()) {
        const ItemConfig& item = RowOf<ItemConfig>(sold->Id());
        // An item without a price can't be sold.
        if (sold->Num() < 1 || item.price.empty()) throw Refusal{InvalidRequest};
        player.ChangeItem(sold->Id(), -int64_t(sold->Num()));
        Give(player, Times(item.price, sold->Num()), reply.Items());
    }
}

void FirstPresents(Player&, Msg::S2CGetItems& items) {
    for (const int32_t present : ItemId::FirstPresents) {
        const auto& item = items.Items().emplace_back(std::make_shared<Msg::Item>());
        item->SetId(static_cast<uint32_t>(present));
        item->SetNum(1);
    }
}
// Nothing calls FirstPresents by name; this object hands it over when the program starts.
const Beginning s_presents(FirstPresents);

const Answer s_bagAnswers[] = {Answer(UseItem), Answer(SellItem)};

}  // namespace
}  // namespace Server
