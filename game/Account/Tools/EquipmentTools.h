#pragma once

#include "game/Account/Data/AccountRecords.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace Msg {
class Equipment;
class Relic;
}  // namespace Msg

namespace VK_UI {

// The hero who fights; 0 for none.
int32_t LeadingHero();
// Whose gear and potentials count: whom the heroes' screen shows while it is open, or else the one who leads.
int32_t CurrentHero();

// The names of its special effects, then its own: "Keen·Light·Miller's Ring".
std::string FullName(const VK_Base::Data::WornPiece& piece, const SerializationConfigBase& row);

namespace VKTools {

// The server's records in the words of the client, with their score.
VK_Base::Data::EquipmentInfo GetEquipmentInfoByNetMess(const Msg::Equipment& equipment);
VK_Base::Data::RelicEquipmentInfo GetRelicEquipmentInfoByNetMess(const Msg::Relic& relic);

// How good a piece is. 0, and a line in the log, when its table row is missing.
double GetEquipmentScore(const VK_Base::Data::EquipmentInfo& info);
double GetRelicEquipmentScore(const VK_Base::Data::RelicEquipmentInfo& info);

Rank GetEquipRank(const VK_Base::Data::EquipmentInfo& info);

int32_t GetEquipmentBagSize(int32_t level);  // of the bag, with what talents add
bool IsEquipmentBagFull();

// Whether a hero of that class may wear it, and whether he also has nothing in its place.
bool CanEquipment(const VK_Base::Data::EquipmentInfo& info, int32_t heroId);
bool CanEquipmentAndEmpty(const VK_Base::Data::EquipmentInfo& info, int32_t heroId);
// Whether the hero has no relic in its place.
bool CheckRelicRed(const VK_Base::Data::RelicEquipmentInfo& relic, int32_t heroId);

// What a hero wears in the place of a piece; null for nothing.
const VK_Base::Data::EquipmentInfo* WornInPlaceOf(const VK_Base::Data::EquipmentInfo& info, int32_t heroId);
const VK_Base::Data::RelicEquipmentInfo* WornInPlaceOf(const VK_Base::Data::RelicEquipmentInfo& relic, int32_t heroId);
// Whether the player has one that would be better there.
bool HasBetterEquipment(int32_t heroId);
bool HasBetterRelic(int32_t heroId);

}  // namespace VKTools
}  // namespace VK_UI
