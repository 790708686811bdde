#pragma once

#include "game/Tables/Config/DataConfig.h"

// An attribute by its id; Name is what players read.
class AttributeConfig : public SerializationConfigBase {
public:
    using Table = class AttributeDataConfig;

    int32_t type = 0;
    int32_t pt = 0;  // points of one unit in the score of equipment

    static const Engine::FieldTable& Fields();
};
class AttributeDataConfig : public DataConfigSerializationBase<AttributeConfig> {};

// What a level of the line-up gives to units of three ranks: attribute -> value, for the unit itself and for all.
class AttributeFormationConfig : public SerializationConfigBase {
public:
    using Table = class AttributeFormationDataConfig;

    IntMap item;  // cost
    std::string attributetext;
    IntMap attributeR, attributeR_all, attributeSR, attributeSR_all, attributeSSR, attributeSSR_all;

    static const Engine::FieldTable& Fields();
};
class AttributeFormationDataConfig : public DataConfigSerializationBase<AttributeFormationConfig> {};
