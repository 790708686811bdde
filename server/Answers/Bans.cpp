// Soldiers whom the player keeps out of his battles, in places of two rows: 1 for legends, 2 for epics.
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SDisableSoldier.h"
#include "game/Tables/Messages/C2SUnlockDisablePos.h"
#include "game/Tables/Messages/S2CDisableSoldier.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"

namespace Server {
namespace {

// These numbers are the Type of the kept places and, less one, the index into the lists of numbers
// that PlacesOf reads.
constexpr uint32_t Legends = 1, Epics = 2;

// Bought refuses a row without a record, so both rows need one from the start, even with nothing
// bought.
void FirstPlaces(Player&, Msg::S2CLoginInfo& info) {
    for (const uint32_t row : {Legends, Epics}) {
        const auto& places = info.UnlockDisables().emplace_back(std::make_shared<Msg::S2CUnlockDisablePos>());
        places->SetType(row);
        places->SetUnlockNum(0);
    }
}

// The parameter lists one number for each row: with "3,2", row 2 has 2 places. A row past the end
// of the list has none. The row must be at least 1, because 0 would pass the test and then wrap
// around as an index; UnlockDisablePos therefore calls Bought first.
uint32_t PlacesOf(uint32_t row, int32_t param) {
    const auto places = DataConfig::ParseIntList(ParamConfig::Get(param), ',');
    return row <= places.size() ? static_cast<uint32_t>(places[row - 1]) : 0;
}

// The reference leads into the player's own state, so raising UnlockNum through it is all that a
// purchase has to store.
Msg::S2CUnlockDisablePos& Bought(Player& player, uint32_t row) {
    for (const auto& places : player.State<Msg::S2CLoginInfo>().UnlockDisables())
        if (places->Type() == row) return *places;
    throw Refusal{InvalidRequest};
}

void DisableSoldier(Player& player, const Msg::C2SDisableSoldier& request, Msg::S2CDisableSoldier& reply) {
    const auto* soldier = SoldierConfig::Get(static_cast<int32_t>(request.SoldierId()));
    if (!soldier || (soldier->rank != Rank::Legend && soldier->rank != Rank::Epic)) throw Refusal{InvalidRequest};
    const uint32_t row = soldier->rank == Rank::Legend ? Legends : Epics;
    const uint32_t open = PlacesOf(row, ParamId::FirstBans) + Bought(player, row).UnlockNum();
    // Places count from 1. With 2 free and 1 bought, 1 to 3 are open. The place is checked when a
    // ban is lifted, too.
    if (!request.Pos() || request.Pos() > open) throw Refusal{InvalidRequest};

    const auto& bans = player.State<Msg::S2CLoginInfo>().DisableSoldier();
    auto& taken = row == Legends ? bans->LegendSoldiers() : bans->EpicSoldiers();
    // A new ban pushes out whoever holds the place and takes the soldier from his old one, so no
    // soldier and no place appears twice. If 5 stands at place 1 and 8 at place 2, banning 5 at
    // place 2 leaves just 5 at 2. Lifting a ban goes by the soldier, not by the place.
    std::erase_if(taken, [&](const auto& ban) {
        return ban->SoldierId() == request.SoldierId() || (request.IsDisable() && ban->Pos() == request.Pos());
    });
    if (request.IsDisable()) {
        const auto& ban = taken.emplace_back(std::make_shared<Msg::DisableSoldier>());
        ban->SetPos(request.Pos());
        ban->SetSoldierId(request.SoldierId());
    }
    reply.SetSoldierId(request.SoldierId());
    reply.SetIsDisable(request.IsDisable());
    reply.SetPos(request.Pos());
}

void UnlockDisablePos(Player& player, const Msg::C2SUnlockDisablePos& request, Msg::S2CUnlockDisablePos& reply) {
    auto& bought = Bought(player, request.Type());
    // With 2 first places and 4 in all, two can be bought; the third purchase finds 2 + 2 >= 4 and
    // is refused.
    if (PlacesOf(request.Type(), ParamId::FirstBans) + bought.UnlockNum() >= PlacesOf(request.Type(), ParamId::AllBans))
        throw Refusal{InvalidRequest};
    player.ChangeItem(request.Type() == Legends ? ItemId::LegendBan : ItemId::EpicBan, -1);
    bought.SetUnlockNum(bought.UnlockNum() + 1);
    reply.MergeFrom(bought);
}

// DisableSoldier follows the pointer to the bans without a test, so it has to be there from the
// beginning.
const Beginning s_firstBans[] = {Beginning(FirstPlaces),
                                 Beginning(&Msg::S2CLoginInfo::DisableSoldier, &Msg::S2CLoginInfo::SetDisableSoldier)};
const Answer s_bansAnswers[] = {Answer(DisableSoldier), Answer(UnlockDisablePos)};

}  // namespace
}  // namespace Server
