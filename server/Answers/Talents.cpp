// The talent tree.
#include "game/Tables/Config/Growth/TalentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SResetTalent.h"
#include "game/Tables/Messages/Item.h"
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

void NewTalentActivation(Player& player, const Msg::C2SNewTalentActivation& request,
                         Msg::S2CNewTalentActivation& reply) {
    auto& active = player.State<Msg::S2CLoginInfo>().ActTalentIds();
    const auto* talent = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(request.TalentId()), false);
    const auto isActive = [&](int32_t id) { return std::ranges::count(active, static_cast<uint32_t>(id)) > 0; };
    if (!talent || isActive(talent->id)
        || (!talent->frontId.empty() && std::ranges::none_of(talent->frontId, isActive)))
        throw Refusal{InvalidRequest};
    UseUp(player, talent->item);
    active.push_back(request.TalentId());
    reply.SetTalentId(request.TalentId());
}

// All that they have cost comes back.
void ResetTalent(Player& player, const Msg::C2SResetTalent&, Msg::S2CResetTalent& reply) {
    Amounts costs;
    for (const uint32_t id : std::exchange(player.State<Msg::S2CLoginInfo>().ActTalentIds(), {}))
        if (const auto* talent = DataConfig::GetConfig<TalentNewConfig>(static_cast<int32_t>(id), false))
            AddGoods(costs, talent->item);
    NoteReturned(player, costs);
    for (const auto& [id, count] : costs) {
        player.ChangeItem(static_cast<uint32_t>(id), count);
        const auto& item = reply.Items().emplace_back(std::make_shared<Msg::Item>());
        item->SetId(static_cast<uint32_t>(id));
        item->SetNum(static_cast<uint32_t>(count));
    }
}

const Beginning s_points(FirstPoints);
const Answer s_talentsAnswers[] = {Answer(NewTalentActivation), Answer(ResetTalent)};

}  // namespace
}  // namespace Server
