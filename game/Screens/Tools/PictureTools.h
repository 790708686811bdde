#pragma once

#include "engine/Render/Picture.h"
#include "game/Tables/Config/SerializationConfigBase.h"

// Pictures by what they show. None without a name. A picture stays loaded as long as somebody holds it.
namespace VK_UI::VKTools {

using Picture = Engine::Ref<const Engine::Picture>;

Picture GetCharacterPicByStr(const std::string& name);
Picture GetPicBackGroundByStr(const std::string& name);
Picture GetItemIconByStr(const std::string& name);
Picture GetOcpImg(VK_Base::Occupation occupation);
Picture GetRankBySoldierRank(Rank rank);  // a sign
Picture GetRankByItemRank(Rank rank);     // a frame around an icon

// The address of a moving figure's template.
std::string GetSpineAddressByName(const std::string& name);

}  // namespace VK_UI::VKTools
