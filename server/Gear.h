#pragma once

#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "server/Errors.h"
#include "server/Player.h"

namespace Msg {
class Equipment;
class EquipmentEntry;
class Hero;
class Item;
class OpEquipment;
class OpRelic;
class Relic;
class S2COpObject;
}  // namespace Msg

namespace Server {

// Throws Refusal when the table has none.
template <class Row>
const Row& RowOf(uint32_t id) {
    const Row* row = DataConfig::Get<typename Row::Table>().FindOwn(static_cast<int32_t>(id));
    if (!row) throw Refusal{InvalidRequest};
    return *row;
}

// The same goods so many times.
Amounts Times(const Amounts& goods, uint32_t count);
void AddGoods(Amounts& sum, const Amounts& goods);

// Throws Refusal when the player can't afford it.
void Pay(Player& player, const Amounts& price);
// Gives any goods that tables name, and tells the client: items by number, equipment and relics as new pieces with
// values of their own. `told` gets what a reward shows of them.
void Give(Player& player, const Amounts& goods, std::vector<std::shared_ptr<Msg::Item>>& told, uint32_t level = 1);

// --- Pieces that heroes wear. Equipment and relics are treated alike; where they differ stands here.
struct Equipments {
    using Piece = Msg::Equipment;
    using Row = EquipmentConfig;
    static std::vector<std::shared_ptr<Piece>>& Owned(Player& player);
    static Msg::OpEquipment& Changes(Msg::S2COpObject& told);
};
struct Relics {
    using Piece = Msg::Relic;
    using Row = RelicConfig;
    static std::vector<std::shared_ptr<Piece>>& Owned(Player& player);
    static Msg::OpRelic& Changes(Msg::S2COpObject& told);
};
template <class Kind>
using Pieces = std::vector<std::shared_ptr<typename Kind::Piece>>;

// Throws Refusal when the player has no such piece.
template <class Kind>
std::shared_ptr<typename Kind::Piece> FindPiece(Player& player, uint64_t onlyId);
// With the hero who wears them now, or doesn't any more.
template <class Kind>
void TellOfChange(Player& player, const Pieces<Kind>& changed, const std::shared_ptr<Msg::Hero>& hero = nullptr);
// What a hero wears can't be taken.
template <class Kind>
void Take(Player& player, const std::vector<uint64_t>& onlyIds);
template <class Kind>
void Receive(Player& player, const Pieces<Kind>& pieces, std::vector<std::shared_ptr<Msg::Item>>& told);

// A new piece that nobody has yet. Mythic equipment begins at level 1, whatever is asked for.
template <class Kind>
std::shared_ptr<typename Kind::Piece> NewPiece(const typename Kind::Row& row, uint32_t level = 1);
std::shared_ptr<Msg::EquipmentEntry> BaseEntry(const EquipmentConfig& row, uint32_t level);
// A relic has all that others of its kind have by now.
void MendBase(Msg::Relic& relic);
// One of a pool of effects, "101,102", with half to all of its value.
std::shared_ptr<Msg::EquipmentEntry> DrawEntry(const std::string& pool);

struct EquipmentWish {
    VK_Base::Occupation Class = VK_Base::Occupation::Null;  // any that one of the player's heroes has
    EquipmentPart Part = EquipmentPart::All;
};
// A new piece as rare as the weights say, by rank. None when the tables have nothing of the kind.
std::shared_ptr<Msg::Equipment> DrawEquipment(Player& player, const Amounts& weights, uint32_t level,
                                              EquipmentWish wish = {});

}  // namespace Server
