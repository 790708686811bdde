#pragma once

#include <span>

#include "engine/Ecs/Entity.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI::VKTools {

// Adds bonuses from outside battles to the records of their source, in the units that their targets name.
void ActiveAttributeDetail(std::span<const AttributeBonus> allAttribute,
                           const VK_Base::Data::AccountInfo::Heroes& accountHeroAttributeDetails,
                           const VK_Base::Data::AccountInfo::Soldiers& accountSoldierAttributeDetails,
                           VK_Base::Data::OutsideEnhancementTye outsideEnhancementTye);

// Whether a bonus for this target is for them.
bool IsFor(int32_t target, const VK_Base::HeroAttributeDetail& hero);
bool IsFor(int32_t target, const VK_Base::SoldierAttributeDetail& soldier);

// The account's numbers of a soldier, or those of his table row when the player doesn't have him. Null without a row.
std::shared_ptr<VK_Base::SoldierAttributeDetail> GetSoldierAttributeDetail(int32_t soldierConfigID);

// The row of a level. Monsters come further than what players can reach: the last row is for all levels above it, too.
template <class Row>
const Row* RowUpTo(int32_t level) {
    const auto& table = DataConfig::Get<typename Row::Table>();
    return table.values.empty() ? nullptr : table.Find(std::min(level, table.values.back()->id));
}

// How much a bonus counts in the score of a piece of equipment, by whom it is for.
float EquipmentAttributeTargetParam(int32_t target);

// The seconds between two uses of a skill, by the bonuses of the battle and of the unit.
float CDTime(Engine::Entity entity, float cd);
inline float CDTime(Engine::Entity entity, const SkillConfig& skill) {
    return CDTime(entity, skill.cd);
}

}  // namespace VK_UI::VKTools
