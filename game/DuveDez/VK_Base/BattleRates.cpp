/*
 * Gives normal, elite and boss monsters new bonus records in place of the old.
 */
#include "game/DuveDez/VK_Base/BattleRates.h"

namespace VK_Base {

void MonsterAttribute::Clear() {
    for (Record* record : {&msNormalBufferAttribute, &msEliteBufferAttribute, &msBossBufferAttribute})
        *record = NewRecord();
}

}  // namespace VK_Base
