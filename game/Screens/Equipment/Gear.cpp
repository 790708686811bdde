#include "game/Screens/Equipment/Gear.h"

#include "game/Account/Tools/EquipmentTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Messages/C2STakeOffEquip.h"
#include "game/Tables/Messages/C2STakeOffRelic.h"
#include "game/Tables/Messages/C2SWearEquip.h"
#include "game/Tables/Messages/C2SWearRelic.h"

namespace VK_UI {

using namespace VK_Base::Data;
using Equipments = Gear<EquipmentInfo>;
using Relics = Gear<RelicEquipmentInfo>;

std::string FullName(const WornPiece& piece, const SerializationConfigBase& row) {
    std::vector<std::string> names;
    for (const EquipmentEntry& entry : piece.equipmentEntrys) {
        const auto* effect = entry.entryId ? DataConfig::GetConfig<EquipmentEffectConfig>(entry.entryId) : nullptr;
        if (!effect || effect->name.empty()) continue;
        const std::string name = Language(effect->name);
        if (!std::ranges::count(names, name)) names.push_back(name);
    }
    names.push_back(row.Names());
    return Engine::Join(names, "·");
}

std::string Equipments::PartName(Part part) {
    return VKTools::GetEquipmentPart(part);
}
double Equipments::Score(const Piece& piece) {
    return VKTools::GetEquipmentScore(piece);
}
bool Equipments::CanWear(const Piece& piece, int32_t heroId) {
    return VKTools::CanEquipment(piece, heroId);
}
bool Equipments::FillsEmptyPlace(const Piece& piece, int32_t heroId) {
    return VKTools::CanEquipmentAndEmpty(piece, heroId);
}
void Equipments::Wear(std::vector<uint64_t> onlyIds, int32_t heroId) {
    Msg::C2SWearEquip request;
    request.EquipId() = std::move(onlyIds);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    VKTools::SendNetWorkMessage(request);
}
void Equipments::TakeOff(uint64_t onlyId, int32_t heroId) {
    Msg::C2STakeOffEquip request;
    request.SetEquipId(onlyId);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    VKTools::SendNetWorkMessage(request);
}

std::string Relics::PartName(Part part) {
    return VKTools::GetRelicEquipmentPart(part);
}
double Relics::Score(const Piece& piece) {
    return VKTools::GetRelicEquipmentScore(piece);
}
bool Relics::FillsEmptyPlace(const Piece& piece, int32_t heroId) {
    return VKTools::CheckRelicRed(piece, heroId);
}
void Relics::Wear(std::vector<uint64_t> onlyIds, int32_t heroId) {
    Msg::C2SWearRelic request;
    request.OnlyId() = std::move(onlyIds);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    VKTools::SendNetWorkMessage(request);
}
void Relics::TakeOff(uint64_t onlyId, int32_t heroId) {
    Msg::C2STakeOffRelic request;
    request.SetOnlyId(onlyId);
    request.SetHeroId(static_cast<uint32_t>(heroId));
    VKTools::SendNetWorkMessage(request);
}

}  // namespace VK_UI
