#pragma once

#include <string>
#include <vector>

#include "engine/Ecs/Entity.h"
#include "game/Account/Data/ExtraAttribute.h"
#include "game/Tables/Config/Units/MonsterConfig.h"

// Bonuses that come and go during a battle: to the player's account, from which units are made, and to those who are
// there already. The same bonus with its values negated takes it back. Main thread only.
namespace VK_UI::VKTools {

using Bonus = VK_Base::Data::ExtraAttribute;
using Texts = std::vector<std::string>;  // as the tables write them: "2:15:4"

void ApplyAttributeConfig(const Texts& attributes, bool isInvert);
// Those of a luck card: for an occupation, the player's hero counts too.
void ApplyLuckConfigAttributeConfig(const std::vector<AttributeBonus>& attributes, bool isInvert);

// To one unit of the player's side, or of a monster's army.
void ApplyCurrentAttribute(Engine::Entity unit, const Bonus& bonus);
void ApplyAllFriendsCurrentAttribute(const Bonus& bonus);
void ApplyMonsterSoldiersCurrentAttribute(const Bonus& bonus);
// For all of a side, and those who will join it: the one against which the unit fights is left alone.
void ApplySideAttribute(Engine::Entity ofSide, const Bonus& bonus);

// --- Monsters have totals, one for each of their types
void ApplyAllMonstersCurrentAttribute(const VK_Base::Data::MonsterExtraAttribute& total, MonsterType type);
void ModifyMonsterAttribute(EAttributeIDType type, float amount);  // of normal ones

}  // namespace VK_UI::VKTools
