// What heroes wear: equipment and relics.
#include "server/Gear.h"

#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Messages/C2SEquipBagLvUp.h"
#include "game/Tables/Messages/C2SLookEquip.h"
#include "game/Tables/Messages/C2SSellEquip.h"
#include "game/Tables/Messages/C2STakeOffEquip.h"
#include "game/Tables/Messages/C2STakeOffRelic.h"
#include "game/Tables/Messages/C2SWearEquip.h"
#include "game/Tables/Messages/C2SWearRelic.h"
#include "game/Tables/Messages/Role.h"
#include "game/Tables/Messages/S2CEquipBagLvUp.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CLookEquip.h"
#include "game/Tables/Messages/S2CSellEquip.h"
#include "game/Tables/Messages/S2CTakeOffEquip.h"
#include "game/Tables/Messages/S2CTakeOffRelic.h"
#include "game/Tables/Messages/S2CWearEquip.h"
#include "game/Tables/Messages/S2CWearRelic.h"
#include "server/Answer.h"
#include "server/Bag.h"
#include "server/Errors.h"
#include "server/NewDay.h"

namespace Server {
namespace {

// The second parameter carries no value. Its type picks the overload, which lets Wear and TakeOff
// be written once and call WornBy(*hero, Kind()) for equipment and relics alike.
std::vector<uint64_t>& WornBy(Msg::Hero& hero, Equipments) {
    return hero.EquipOnlyIds();
}
std::vector<uint64_t>& WornBy(Msg::Hero& hero, Relics) {
    return hero.RelicOnlyIds();
}
// A piece fits by the hero's profession or by an entry that fits all. A hero without a row gives
// null here, and then the entry alone decides.
bool Fits(const Msg::Equipment& piece, uint32_t heroId) {
    const auto* hero = DataConfig::Get<HeroDataConfig>().Find(static_cast<int32_t>(heroId), false);
    return (hero && hero->profession == RowOf<EquipmentConfig>(piece.Id()).profession)
           || std::ranges::any_of(piece.Entry(),
                                  [](const auto& entry) { return entry->EntryId() == EntryId::FitsAll; });
}
// Relics know no profession. The overload is there because Wear asks this of both kinds.
bool Fits(const Msg::Relic&, uint32_t) {
    return true;
}

// A hero whom the player lacks is refused here, so callers go on without a check for null.
std::shared_ptr<Msg::Hero> FindHero(Player& player, uint32_t heroId) {
    const auto& heroes = player.State<Msg::S2CGetHeroes>().Heroes();
    const auto found = std::ranges::find_if(heroes, [&](const auto& hero) { return hero->Id() == heroId; });
    if (found == heroes.end()) throw Refusal{InvalidRequest};
    return *found;
}

// --- Wearing

// Of a place that the hero's record lacks, too.
template <class Part>
uint64_t& PlaceOf(std::vector<uint64_t>& worn, Part part) {
    const auto place = static_cast<size_t>(part);
    // New places are filled with 0, which stands for an empty one: a record of 2 places that is
    // asked for place 4 grows to 5. Growing can move the list, so a reference got earlier from the
    // same list must not be used after another call.
    if (worn.size() <= place) worn.resize(place + 1);
    return worn[place];
}

template <class Kind>
void Change(Pieces<Kind>& changed, const std::shared_ptr<typename Kind::Piece>& piece, uint32_t hero, bool wears) {
    // Erased first in both cases, so putting on a piece that lists the hero already doesn't list
    // him twice. One piece can be listed for several heroes, and the others stay.
    std::erase(piece->HeroIds(), hero);
    if (wears) piece->HeroIds().push_back(hero);
    // A piece that is touched twice in one request is told once.
    if (!std::ranges::count(changed, piece)) changed.push_back(piece);
}

// The pieces that change, with what the hero wore before.
template <class Kind>
Pieces<Kind> Wear(Player& player, const std::vector<uint64_t>& onlyIds, uint32_t heroId) {
    const auto hero = FindHero(player, heroId);
    Pieces<Kind> changed;
    for (const uint64_t onlyId : onlyIds) {
        // Both the piece and its row are needed: the row says which place it takes, and the
        // piece's own id goes into that place.
        const auto piece = FindPiece<Kind>(player, onlyId);
        const auto& row = RowOf<typename Kind::Row>(piece->Id());
        if (!Fits(*piece, heroId)) throw Refusal{InvalidRequest};
        uint64_t& place = PlaceOf(WornBy(*hero, Kind()), row.equipment);
        // He wears it there already, so there is nothing to change or to tell.
        if (place == onlyId) continue;
        // The old piece has to be found before the place is overwritten, since its id stands
        // nowhere else in this function. With 11 in the place and 12 asked for, 11 loses the hero,
        // 12 gets him, and both are in the answer.
        if (place) Change<Kind>(changed, FindPiece<Kind>(player, place), heroId, false);
        place = onlyId;
        Change<Kind>(changed, piece, heroId, true);
    }
    // Told once after the loop, when the hero's record and the pieces agree again.
    TellOfChange<Kind>(player, changed, hero);
    return changed;
}

// The request names the piece, not the place, which comes from the piece's row. That place must
// hold this very id, or the request is refused: a piece worn by another hero can't be taken off
// through this one.
template <class Kind>
std::shared_ptr<typename Kind::Piece> TakeOff(Player& player, uint64_t onlyId, uint32_t heroId) {
    const auto hero = FindHero(player, heroId);
    const auto piece = FindPiece<Kind>(player, onlyId);
    uint64_t& place = PlaceOf(WornBy(*hero, Kind()), RowOf<typename Kind::Row>(piece->Id()).equipment);
    if (place != onlyId) throw Refusal{InvalidRequest};
    // The hero's record and the piece's list of heroes say the same thing from two sides, so both
    // are changed together.
    place = 0;
    Pieces<Kind> changed;
    Change<Kind>(changed, piece, heroId, false);
    TellOfChange<Kind>(player, changed, hero);
    return piece;
}

void WearEquip(Player& player, const Msg::C2SWearEquip& request, Msg::S2CWearEquip& reply) {
    reply.Equip() = Wear<Equipments>(player, request.EquipId(), request.HeroId());
}
void WearRelic(Player& player, const Msg::C2SWearRelic& request, Msg::S2CWearRelic& reply) {
    reply.Relic() = Wear<Relics>(player, request.OnlyId(), request.HeroId());
}
void TakeOffEquip(Player& player, const Msg::C2STakeOffEquip& request, Msg::S2CTakeOffEquip& reply) {
    reply.SetEquip(TakeOff<Equipments>(player, request.EquipId(), request.HeroId()));
}
void TakeOffRelic(Player& player, const Msg::C2STakeOffRelic& request, Msg::S2CTakeOffRelic& reply) {
    reply.SetRelic(TakeOff<Relics>(player, request.OnlyId(), request.HeroId()));
}

// They are no longer new.
void LookEquip(Player& player, const Msg::C2SLookEquip& request, Msg::S2CLookEquip& reply) {
    Pieces<Equipments> changed;
    for (const uint64_t onlyId : request.EquipIds()) {
        const auto piece = FindPiece<Equipments>(player, onlyId);
        // Pieces that were looked at before are left out of the change, but their ids still come
        // back in the reply.
        if (!piece->IsNewGet()) continue;
        piece->SetIsNewGet(false);
        changed.push_back(piece);
    }
    TellOfChange<Equipments>(player, changed);
    reply.EquipIds() = request.EquipIds();
}

// Works in three steps: add up the prices, take the pieces, give the earnings. Levels and rows are
// read from the pieces, so the sum must be finished before they are taken.
void SellEquip(Player& player, const Msg::C2SSellEquip& request, Msg::S2CSellEquip& reply) {
    Amounts earned;
    for (const uint64_t onlyId : request.EquipId()) {
        const auto piece = FindPiece<Equipments>(player, onlyId);
        const auto& row = RowOf<EquipmentConfig>(piece->Id());
        const auto level = static_cast<int32_t>(piece->Level());
        const auto price = row.PriceAt(level);
        // Summed by item: two pieces at 100 and 50 of the same item become one entry of 150.
        earned[price.first] += price.second;
        // Mythic pieces above level 1 give stones on top of their price. At level 1 there are
        // none.
        if (row.rank == Rank::Myth && level > 1) earned[ItemId::MythStone] += EquipmentMythConfig::StoneNum(level);
    }
    // A request without ids earns nothing and ends here.
    if (earned.empty()) throw Refusal{InvalidRequest};
    Take<Equipments>(player, request.EquipId());
    Give(player, earned, reply.Items());
}

void EquipBagLvUp(Player& player, const Msg::C2SEquipBagLvUp&, Msg::S2CEquipBagLvUp& reply) {
    const uint32_t next = player.Role().EquipBagLv() + 1;
    // Paid before the level is raised. If Pay throws, the bag keeps its level.
    Pay(player, RowOf<BagConfig>(next).item);
    player.Role().SetEquipBagLv(next);
    reply.SetLv(next);
}

// At a new day the player's whole equipment goes through MendLevel, which leaves ordinary pieces
// as they are.
const NewDay s_levels([](Player& player, uint64_t) {
    for (const auto& piece : Equipments::Owned(player)) MendLevel(*piece);
});
const Answer s_gearAnswers[] = {
    Answer(WearEquip), Answer(TakeOffEquip), Answer(WearRelic),    Answer(TakeOffRelic),
    Answer(LookEquip), Answer(SellEquip),    Answer(EquipBagLvUp),
};

}  // namespace

// The room left doesn't fall below zero. A bag of 100 with 120 pieces gives 100 - min(100, 120) =
// 0, where a plain unsigned 100 - 120 would wrap round to a huge number.
size_t RoomForEquipment(Player& player) {
    const auto* bag = DataConfig::Get<BagDataConfig>().Find(static_cast<int32_t>(player.Role().EquipBagLv()), false);
    // A bag level without a row has no limit.
    if (!bag) return std::numeric_limits<size_t>::max();
    const size_t size = static_cast<size_t>(bag->param), owned = Equipments::Owned(player).size();
    return size - std::min(size, owned);
}

// A level that reaches the first id of the hidden maps is taken as wrong and goes back to 1. The
// first entry is then built anew to match that level, while the entries behind it stay. A piece
// without entries is left alone, since front() needs one. A second run finds level 1 and changes
// nothing, as long as the hidden ids begin above 1.
void MendLevel(Msg::Equipment& piece) {
    if (piece.Level() < uint32_t(MapIds::Hidden.First) || piece.Entry().empty()) return;
    piece.SetLevel(1);
    piece.Entry().front() = BaseEntry(RowOf<EquipmentConfig>(piece.Id()), 1);
}

}  // namespace Server
