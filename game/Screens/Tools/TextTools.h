#pragma once

#include <string>

#include "engine/Core/Math.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

class TaskRow;

// What players read and see for the choices of the tables. Empty and plain for values that have no name.
namespace VK_UI::VKTools {

std::string GetJobName(VK_Base::Occupation occupation);
std::string GetSkillTypeName(SkillConfig::SkillType type);
std::string GetEquipmentPart(EquipmentPart part);
std::string GetRelicEquipmentPart(RelicPart part);
std::string GetRankNameByRank(Rank rank);
// What a task asks for, with its target.
std::string GetTaskText(const TaskRow& task);

Engine::Colour GetJobColor(VK_Base::Occupation occupation);
Engine::Colour GetRankColorByRank(Rank rank);           // grey for the lowest ones
Engine::Colour GetEquipmentRankColorByRank(Rank rank);  // white for them

void ShowMaterialNotEnoughUI();

// --- Names that players type
// Whether a name has to be refused; the player is told why.
bool HaveDetectMaskWord(const std::string& text);
// With stars in place of the words that nobody is to read.
std::string ReplaceMaskChar(std::string text);
// Chinese characters count twice.
int32_t CharLenght(const std::string& str);

}  // namespace VK_UI::VKTools
