#pragma once

#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/VK_Base/Data/AccountRecords.h"

namespace VK_UI::VKTools {

// The server's records in the words of the client, with their score.
VK_Base::Data::EquipmentInfo GetEquipmentInfoByNetMess(const Msg::Equipment& equipment);
VK_Base::Data::RelicEquipmentInfo GetRelicEquipmentInfoByNetMess(const Msg::Relic& relic);

// How good a piece is. 0, and a line in the log, when its table row is missing.
double GetEquipmentScore(const VK_Base::Data::EquipmentInfo& info);
double GetRelicEquipmentScore(const VK_Base::Data::RelicEquipmentInfo& info);

}  // namespace VK_UI::VKTools
