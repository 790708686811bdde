// The temple, where everything is collected that the player has had.
#include "server/Temple.h"
#include "server/Units.h"

#include "game/Tables/Config/Growth/TempleStep.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/C2SGetTempleInfo.h"
#include "game/Tables/Messages/C2STempleOneKeyActivation.h"
#include "game/Tables/Messages/C2STempleTakeDownReward.h"
#include "game/Tables/Messages/S2CGetAllFate.h"
#include "game/Tables/Messages/S2CGetAllFrame.h"
#include "game/Tables/Messages/S2CGetAllHeadIcon.h"
#include "game/Tables/Messages/S2CGetAllTitle.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CGetTempleInfo.h"
#include "game/Tables/Messages/S2CTempleOneKeyActivation.h"
#include "game/Tables/Messages/S2CTempleTakeDownReward.h"
#include "server/Answer.h"
#include "server/Gear.h"

namespace Server {
namespace {

constexpr uint32_t Potentials = 100;  // their page

bool Holds(const std::vector<uint32_t>& ids, uint32_t id) {
    return std::ranges::count(ids, id) > 0;
}

// The pages of units and gear look through what the player owns, the others through lists of ids
// in his state. For Potentials that is the list which FirstTemple begins and RememberPotential
// extends. A page without a case has no records, so TempleOneKeyActivation refuses every id of it.
bool HasRecord(Player& player, uint32_t page, uint32_t id) {
    switch (page) {
        case 2: return Owns(player.State<Msg::S2CGetHeroes>().Heroes(), id);
        case 3: return Owns(player.State<Msg::S2CGetSoldiers>().Soldiers(), id);
        case 4: return Owns(Equipments::Owned(player), id);
        case 6: return Holds(player.State<Msg::S2CGetAllFate>().Fates(), id);
        case 8: return Holds(player.State<Msg::S2CGetAllHeadIcon>().ConfigIds(), id);
        case 9: return Holds(player.State<Msg::S2CGetAllTitle>().ConfigIds(), id);
        case 10: return Holds(player.State<Msg::S2CGetAllFrame>().ConfigIds(), id);
        case Potentials: return Holds(player.State<Msg::S2CGetTempleInfo>().PotentialConfigIds(), id);
        default: return false;
    }
}

// The list starts with the potentials that his heroes and soldiers have at this moment; two units
// with the same one add it once. A MaxTakeId of 0 means that no reward has been taken.
void FirstTemple(Player& player, Msg::S2CGetTempleInfo& temple) {
    temple.SetMaxTakeId(0);
    const auto add = [&](const auto& units) {
        for (const auto& unit : units)
            for (const auto& potential : unit->Potentials())
                if (!Holds(temple.PotentialConfigIds(), potential->CurConfigId()))
                    temple.PotentialConfigIds().push_back(potential->CurConfigId());
    };
    add(player.State<Msg::S2CGetHeroes>().Heroes());
    add(player.State<Msg::S2CGetSoldiers>().Soldiers());
}

void GetTempleInfo(Player& player, const Msg::C2SGetTempleInfo&, Msg::S2CGetTempleInfo& reply) {
    reply.MergeFrom(player.State<Msg::S2CGetTempleInfo>());
}

void TempleOneKeyActivation(Player& player, const Msg::C2STempleOneKeyActivation& request,
                            Msg::S2CTempleOneKeyActivation& reply) {
    auto& temple = player.State<Msg::S2CGetTempleInfo>();
    // PotentialConfigIds, with the s, is what the player has had, PotentialConfigId what he has
    // activated. The other pages share a single list of active ids.
    auto& active = request.TabType() == Potentials ? temple.PotentialConfigId() : temple.ConfigId();
    for (const uint32_t id : request.ConfigIds()) {
        // An accepted id joins the active ones at once, so an id that stands twice in a request is
        // refused the second time.
        if (Holds(active, id) || !HasRecord(player, request.TabType(), id)) throw Refusal{InvalidRequest};
        active.push_back(id);
    }
    // One point of progress for each id: a request with 3 ids adds 3.
    player.ChangeItem(ItemId::TempleProgress, static_cast<int64_t>(request.ConfigIds().size()));
    reply.SetTabType(request.TabType());
    reply.ConfigIds() = request.ConfigIds();
}

// A reward brings those before it along, or they would be lost. The last one costs the whole bar, which begins anew.
void TempleTakeDownReward(Player& player, const Msg::C2STempleTakeDownReward& request,
                          Msg::S2CTempleTakeDownReward& reply) {
    auto& temple = player.State<Msg::S2CGetTempleInfo>();
    const auto steps = TempleStep::All();
    const uint32_t wanted = request.Id();
    // Ids count from 1 and MaxTakeId is the last one taken, so an id of 0 is refused too. After
    // this check steps[wanted - 1] exists.
    if (wanted <= temple.MaxTakeId() || wanted > steps.size()) throw Refusal{InvalidRequest};
    const auto points = static_cast<uint32_t>(steps[wanted - 1].Points);
    if (player.ItemCount(ItemId::TempleProgress) < points) throw Refusal{NotEnough};
    // With MaxTakeId 2 and wanted 4 this gives steps[2] and steps[3] and reports the ids 3 and 4.
    for (uint32_t step = temple.MaxTakeId(); step < wanted; ++step) {
        Give(player, {{steps[step].Item, steps[step].Count}}, reply.Items());
        reply.Ids().push_back(step + 1);
    }
    const bool isLast = wanted == steps.size();
    // What exceeds the bar stays: of 130 points with a last step at 100, 30 remain. MaxTakeId then
    // returns to 0, so that the first reward can be taken again.
    if (isLast) player.ChangeItem(ItemId::TempleProgress, -int64_t(points));
    temple.SetMaxTakeId(isLast ? 0 : wanted);
}

const Beginning s_temple(FirstTemple);
const Answer s_templeAnswers[] = {Answer(GetTempleInfo, Look), Answer(TempleOneKeyActivation),
                                  Answer(TempleTakeDownReward)};

}  // namespace

// A potential that is known already changes nothing and pushes nothing.
void RememberPotential(Player& player, uint32_t potential) {
    auto& known = player.State<Msg::S2CGetTempleInfo>().PotentialConfigIds();
    if (Holds(known, potential)) return;
    known.push_back(potential);
    player.PushState<Msg::S2CGetTempleInfo>();
}

}  // namespace Server
