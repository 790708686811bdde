#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

// What has to be done before a soldier can rise to a number of stars.
class StarTaskConfig : public SerializationConfigBase {
public:
    using Table = class StarTaskDataConfig;

    int32_t soldierid = 0;
    std::string des;
    IntMap taskid;    // task -> target
    IntMap itemid;    // reward
    int32_t num = 0;  // the number of stars

    static const Engine::FieldTable& Fields();
};
class StarTaskDataConfig : public DataConfigSerializationBase<StarTaskConfig> {
public:
    const StarTaskConfig* GetTaskByIdAndNum(int32_t soldierID, int32_t num) const;
};

// The soul mark of the soldiers of a rank.
class SoulSealConfig : public SerializationConfigBase {
public:
    using Table = class SoulSealDataConfig;

    Rank rank = Rank::Default;
    int32_t level = 0;
    IntMap item;  // cost
    int32_t star = 0;
    std::vector<AttributeBonus> attribute, attribute_all;

    static const SoulSealConfig* Get(int32_t id) { return DataConfig::GetConfig<SoulSealConfig>(id); }
    static const SoulSealConfig* Find(int32_t solderID, int32_t hunYinLevel);

    static const Engine::FieldTable& Fields();
};
class SoulSealDataConfig : public DataConfigSerializationBase<SoulSealConfig> {};
