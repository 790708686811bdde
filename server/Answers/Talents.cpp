// The talent tree.
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SResetTalent.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/KeptTalents.h"
#include "game/Tables/Messages/S2CGetItems.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CNewTalentActivation.h"
#include "game/Tables/Messages/S2CResetTalent.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Tasks.h"

namespace Server {
namespace {

// Enough to see what a talent does.
void FirstPoints(Player&, Msg::S2CGetItems& items) {
    const auto& points = items.Items().emplace_back(std::make_shared<Msg::Item>());
    points->SetId(ItemId::TalentPoint);
    points->SetNum(3);
}

using Paid = Msg::KeptTalents;

// Keeps one entry per item: with 5 of an item paid and a price of 3 more, its entry becomes 8,
// while an item not seen before gets an entry of its own.
void Add(Paid& paid, const Amounts& price) {
    for (const auto& [item, count] : price) {
        auto found = std::ranges::find(paid.Paid(), static_cast<uint32_t>(item), &Msg::Item::Id);
        if (found == paid.Paid().end()) {
            // The insertion may move the whole list, so `found` has to be taken anew from it.
            found = paid.Paid().insert(found, std::make_shared<Msg::Item>());
            (*found)->SetId(static_cast<uint32_t>(item));
        }
        (*found)->SetNum((*found)->Num() + static_cast<uint32_t>(count));
    }
}

// Prices change, so what was paid is kept. For whoever couldn't learn his talents again from that, as they cost other
// goods then, it is what they cost now.
Paid& PaidBy(Player& player) {
    // The sum of today's prices for all active talents. An id that has no row any more adds
    // nothing.
    Paid again;
    for (const uint32_t id : player.State<Msg::S2CLoginInfo>().ActTalentIds())
        if (const auto* talent = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(id), false))
            Add(again, talent->item);
    Paid& paid = player.State<Paid>();
    const auto isPaid = [&paid](const auto& price) {
        return std::ranges::any_of(
            paid.Paid(), [&price](const auto& one) { return one->Id() == price->Id() && one->Num() >= price->Num(); });
    };
    // Each item of the sum must be there in at least that number. If 10 of one item are kept and 8
    // are asked now, the 10 stay; if a second item is asked too, the whole list is replaced.
    if (!std::ranges::all_of(again.Paid(), isPaid)) paid.Paid() = again.Paid();
    return paid;
}

void NewTalentActivation(Player& player, const Msg::C2SNewTalentActivation& request,
                         Msg::S2CNewTalentActivation& reply) {
    auto& active = player.State<Msg::S2CLoginInfo>().ActTalentIds();
    const auto* talent = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(request.TalentId()), false);
    const auto isActive = [&](int32_t id) { return std::ranges::count(active, static_cast<uint32_t>(id)) > 0; };
    // One active talent out of `frontId` is enough, and an empty list means that nothing has to
    // come before.
    if (!talent || isActive(talent->id)
        || (!talent->frontId.empty() && std::ranges::none_of(talent->frontId, isActive)))
        throw Refusal{InvalidRequest};
    // This has to happen before the new talent joins the active ones. Otherwise today's sum would
    // hold its price already, and Add would count it twice.
    Paid& paid = PaidBy(player);
    UseUp(player, talent->item);
    Add(paid, talent->item);
    active.push_back(request.TalentId());
    reply.SetTalentId(request.TalentId());
}

// All that they have cost comes back.
void ResetTalent(Player& player, const Msg::C2SResetTalent&, Msg::S2CResetTalent& reply) {
    // PaidBy reads the active talents, so they are cleared only afterwards. The exchange leaves an
    // empty list behind, and a second reset returns nothing.
    reply.Items() = std::exchange(PaidBy(player).Paid(), {});
    player.State<Msg::S2CLoginInfo>().ActTalentIds().clear();
    for (const auto& item : reply.Items()) {
        player.ChangeItem(item->Id(), item->Num());
        NoteReturned(player, {{static_cast<int32_t>(item->Id()), static_cast<int32_t>(item->Num())}});
    }
}

const Beginning s_firstPoints(FirstPoints);
const Answer s_talentsAnswers[] = {Answer(NewTalentActivation), Answer(ResetTalent)};

}  // namespace
}  // namespace Server
