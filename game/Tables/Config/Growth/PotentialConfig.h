#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

// A place for a potential that a unit has, and what opens it.
class PotentialConfig : public SerializationConfigBase {
public:
    using Table = class PotentialDataConfig;

    int32_t soldierid = 0;     // a hero or a soldier
    int32_t potentialnum = 0;  // of the place, from 1
    int32_t hero_type = 0, soldier_type = 0;
    IntMap potentialid;  // set of potentials -> weight

    // Counted from 0, as units keep their potentials. Null when the unit has no such place.
    static const PotentialConfig* PlaceOf(int32_t unit, size_t index);

    static const Engine::FieldTable& Fields();
};
class PotentialDataConfig : public DataConfigSerializationBase<PotentialConfig> {};

class PotentialGroupConfig : public SerializationConfigBase {
public:
    using Table = class PotentialGroupDataConfig;

    std::string icon, des;
    Rank rank = Rank::Default;
    int32_t weight = 0;
    int32_t group = 0;
    std::vector<AttributeBonus> attribute;  // target 21 is the unit itself
    std::vector<int32_t> skillid;
    bool bLock = false;  // not in the game yet

    static const Engine::FieldTable& Fields();
};
class PotentialGroupDataConfig : public DataConfigSerializationBase<PotentialGroupConfig> {};

class PotentialSetConfig : public SerializationConfigBase {
public:
    using Table = class PotentialSetDataConfig;

    IntMap group;  // potential -> weight

    static const Engine::FieldTable& Fields();
};
class PotentialSetDataConfig : public DataConfigSerializationBase<PotentialSetConfig> {};
