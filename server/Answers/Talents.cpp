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

// Prices change, so what was paid is kept.
using Paid = Msg::KeptTalents;

void Add(Paid& paid, int32_t item, uint32_t count) {
    auto found = std::ranges::find(paid.Paid(), static_cast<uint32_t>(item), &Msg::Item::Id);
    if (found == paid.Paid().end()) {
        found = paid.Paid().insert(found, std::make_shared<Msg::Item>());
        (*found)->SetId(static_cast<uint32_t>(item));
    }
    (*found)->SetNum((*found)->Num() + count);
}

// Nobody kept it while all talents cost points: so many each, in the order of the table.
void FirstPaid(Player& player, Paid& paid) {
    constexpr std::string_view points = "1111224323223333446811122224354466124124124124124124124";
    const auto& talents = DataConfig::Get<TalentNewDataConfig>().values;
    const auto& active = player.State<Msg::S2CLoginInfo>().ActTalentIds();
    for (size_t i = 0; i < std::min(talents.size(), points.size()); ++i)
        if (std::ranges::count(active, static_cast<uint32_t>(talents[i]->id)))
            Add(paid, ItemId::TalentPoint, static_cast<uint32_t>(points[i] - '0'));
}

void NewTalentActivation(Player& player, const Msg::C2SNewTalentActivation& request,
                         Msg::S2CNewTalentActivation& reply) {
    auto& active = player.State<Msg::S2CLoginInfo>().ActTalentIds();
    const auto* talent = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(request.TalentId()), false);
    const auto isActive = [&](int32_t id) { return std::ranges::count(active, static_cast<uint32_t>(id)) > 0; };
    if (!talent || isActive(talent->id)
        || (!talent->frontId.empty() && std::ranges::none_of(talent->frontId, isActive)))
        throw Refusal{InvalidRequest};
    Paid& paid = player.State<Paid>();
    UseUp(player, talent->item);
    for (const auto& [item, count] : talent->item) Add(paid, item, static_cast<uint32_t>(count));
    active.push_back(request.TalentId());
    reply.SetTalentId(request.TalentId());
}

// All that they have cost comes back.
void ResetTalent(Player& player, const Msg::C2SResetTalent&, Msg::S2CResetTalent& reply) {
    reply.Items() = std::exchange(player.State<Paid>().Paid(), {});
    player.State<Msg::S2CLoginInfo>().ActTalentIds().clear();
    for (const auto& item : reply.Items()) {
        player.ChangeItem(item->Id(), item->Num());
        NoteReturned(player, {{static_cast<int32_t>(item->Id()), static_cast<int32_t>(item->Num())}});
    }
}

const Beginning s_beginnings[] = {Beginning(FirstPoints), Beginning(FirstPaid)};
const Answer s_talentsAnswers[] = {Answer(NewTalentActivation), Answer(ResetTalent)};

}  // namespace
}  // namespace Server
