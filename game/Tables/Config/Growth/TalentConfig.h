/*
 * Holds the rows of two kinds of talents: the older ones, and those of a tree with the lines that
 * join them. The types only carry data; entries such as rewards stay text here, to be taken apart
 * by whoever reads them. Tree talents and lines share TalentType.
 */
#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

// The older talents, a line of points.
class TalentConfig : public SerializationConfigBase {
public:
    using Table = class TalentDataConfig;

    std::string icon, des;
    // A map here, while the talents of the tree have a single TalentType under the same name.
    IntMap type;
    IntMap item;                      // cost
    std::vector<std::string> reward;  // "id:kind:value"
    std::vector<AttributeBonus> attribute, attribute_all;

    static const Engine::FieldTable& Fields();
};
class TalentDataConfig : public DataConfigSerializationBase<TalentConfig> {};

// A talent of the tree.
class TalentNewConfig : public SerializationConfigBase {
public:
    using Table = class TalentNewDataConfig;

    // These values, like the kinds below, are matched with numbers in the tables, so renumbering
    // one would change what existing rows mean. The kinds have gaps, at 22, 24 and 26.
    ENGINE_NESTED_ENUM(TalentType, int32_t, eAll = -1, eHero = 1, eBattle = 2, eForever = 3)
    // The first number of an entry in `talent`.
    ENGINE_NESTED_ENUM(TalentAttributeType, int32_t, eWorkshopCoins = 0, eBreakthroughStone = 1,
                       eMiddayChallengeTicket = 2, eFreeChallengeTicket = 3, eEveningChallengeTicket = 4,
                       eRareEquipment = 5, eEpicEquipment = 6, eLegendEquipment = 7, eWeeklyTasks = 8, eSpringWater = 9,
                       eFastNumberAcquisitions = 10, eAuctionFree = 11, eAuctionTransactionTax = 12,
                       eEquipmentCapacity = 13, eResetMythicGear = 14, eDailyTasks = 15, ePrivilegeCheckDily = 16,
                       eAddtAttributes = 17, eTimeLimit = 18, eBossDamageIncreased = 19, eHeroskills = 20,
                       eHeroPotential = 21, eDeathElite = 23, eHeroUpgrades = 25, eChooseOneOfThree = 27)

    std::string icon, des;
    // Starts as 0, which is none of the named types, not even eAll, which is -1.
    TalentType type = {};
    IntMap item;                      // cost
    std::vector<std::string> talent;  // "kind:value:..."
    // Ids of other rows of this same table; there may be several, or none.
    std::vector<int32_t> frontId;     // talents that come before
    bool isActive = false, isCanActive = false;
    int32_t recommend = 0;

    static const Engine::FieldTable& Fields();
};
class TalentNewDataConfig : public DataConfigSerializationBase<TalentNewConfig> {};

// Lines between the talents of the tree.
class TalentLineConfig : public SerializationConfigBase {
public:
    using Table = class TalentLineDataConfig;

    // Pairs of talents, unlike the plain list of the same name in TalentNewConfig.
    IntMap frontId;  // from -> to
    TalentNewConfig::TalentType type = {};

    static const Engine::FieldTable& Fields();
};
class TalentLineDataConfig : public DataConfigSerializationBase<TalentLineConfig> {};
