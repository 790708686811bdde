#pragma once

#include "game/Account/Data/ExtraAttribute.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_Base {

// The bonuses of all normal, elite and boss monsters of a battle.
class MonsterAttribute {
public:
    using Record = std::shared_ptr<Data::MonsterExtraAttribute>;
    static Record NewRecord() { return std::make_shared<Data::MonsterExtraAttribute>(); }
    static inline Record& msNormalBufferAttribute = PerBattle(&NewRecord);
    static inline Record& msEliteBufferAttribute = PerBattle(&NewRecord);
    static inline Record& msBossBufferAttribute = PerBattle(&NewRecord);
};

// Factors on the numbers of soldiers that are summoned during a battle; one for each rank.
struct SoldierSummonAttributeRate {
    float atkRate = 1;
    float hpRate = 1;
    float atkFixValueRate = 1;
    float strikesRate = 1;
    float increasedDamageRate = 1;
    float strikesDamageRate = 1;
    float damageReductionRate = 1;
    float strikesCounteractRate = 1;
    float ballistiSckillsScaleRate = 1;
};

}  // namespace VK_Base
