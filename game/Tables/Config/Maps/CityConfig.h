#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

// The experience for a level of the hero in battle, in the order of the levels.
class LevelConfig : public SerializationConfigBase {
public:
    using Table = class LevelDataConfig;

    int32_t exp = 0;

    static const Engine::FieldTable& Fields();
};
class LevelDataConfig : public DataConfigSerializationBase<LevelConfig> {};

// A level of the main city.
class MainLevelConfig : public SerializationConfigBase {
public:
    using Table = class MainLevelDataConfig;

    std::string attributetext;
    IntMap item;          // cost of the next level
    int32_t itemMax = 0;  // how far equipment can be forged
    std::vector<AttributeBonus> attribute, attribute_all;

    static const Engine::FieldTable& Fields();
};
class MainLevelDataConfig : public DataConfigSerializationBase<MainLevelConfig> {};

// A level of a building that collects goods.
class CollectLevelConfig : public SerializationConfigBase {
public:
    using Table = class CollectLevelDataConfig;

    int32_t type = 0, level = 0;
    IntMap item;
    std::vector<std::string> reward;
    int32_t time = 0, totaltime = 0, num = 0;

    static const Engine::FieldTable& Fields();
};
class CollectLevelDataConfig : public DataConfigSerializationBase<CollectLevelConfig> {
public:
    const CollectLevelConfig* GetBuildConfig(int32_t type, int32_t level) const;
};
