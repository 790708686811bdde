#pragma once

#include "game/Tables/Config/Units/MonsterConfig.h"

namespace VK_Base::Data {

struct MonsterDataComponent {
    MonsterType monsterType{};
    int32_t id = 0;  // of a boss only
};

}  // namespace VK_Base::Data
