// The horn of a hundred calls ten soldiers up to ten times; one of these companies stays. The horn is used up then, so
// that a player who was interrupted goes on where he stopped.
#include "server/HundredDraw.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Random.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/C2SDrawHundredItem.h"
#include "game/Tables/Messages/HundredItemInfo.h"
#include "game/Tables/Messages/HundredItemInfos.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CDrawHundredItem.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Tasks.h"

namespace Server {
namespace {

using Draws = Msg::HundredItemInfos;

// The first one that the player has.
const ItemConfig& HornOf(Player& player) {
    for (const auto& item : DataConfig::Get<ItemDataConfig>().values)
        if (item->type == ItemType::UseToDrop && player.ItemCount(static_cast<uint32_t>(item->id))) return *item;
    throw Refusal{NotEnough};
}

// Its parameter names the pool whose soldiers hear it.
std::vector<std::shared_ptr<Msg::Item>> Draw(const ItemConfig& horn) {
    constexpr size_t Cards = 10;
    std::vector<uint32_t> soldiers;
    for (const auto* row : PoolGroupConfig::GetPoolReward(Engine::ParseOr0<int32_t>(horn.param)))
        if (ItemConfig::GetItemType(row->GetItemID()) == EItemType::eSolider)
            soldiers.push_back(static_cast<uint32_t>(row->GetItemID()));
    if (soldiers.empty()) throw Refusal{InvalidRequest};
    std::vector<std::shared_ptr<Msg::Item>> cards(Cards);
    for (auto& card : cards) {
        card = std::make_shared<Msg::Item>();
        card->SetId(soldiers[Engine::RandomSeed() % soldiers.size()]);
        card->SetNum(1);
    }
    return cards;
}

void DrawHundredItem(Player& player, const Msg::C2SDrawHundredItem& request, Msg::S2CDrawHundredItem& reply) {
    const ItemConfig& horn = HornOf(player);
    auto& draws = player.State<Draws>().Infos();
    reply.SetSelectId(request.SelectId());
    if (!request.SelectId()) {
        if (draws.size() >= Limits::Companies) throw Refusal{NotEnough};
        const auto& draw = draws.emplace_back(std::make_shared<Msg::HundredItemInfo>());
        draw->Items() = Draw(horn);
        reply.Items() = draw->Items();
        return;
    }
    if (request.SelectId() > draws.size()) throw Refusal{InvalidRequest};
    for (const auto& card : draws[request.SelectId() - 1]->Items())
        Give(player, {{static_cast<int32_t>(card->Id()), 1}}, reply.Items());
    UseUp(player, {{horn.id, 1}});
    draws.clear();
}

const Answer s_draw(DrawHundredItem);

}  // namespace

std::shared_ptr<Msg::HundredItemInfos> HundredDraws(Player& player) {
    return std::static_pointer_cast<Draws>(player.State<Draws>().Clone());
}

}  // namespace Server
