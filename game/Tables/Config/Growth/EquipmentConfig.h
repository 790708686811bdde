#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

ENGINE_ENUM(EquipmentPart, int32_t, WeaponEquip = 0, RingEquip = 1, HandEquip = 2, HatEquip = 3, ClothesEquip = 4,
            BeltEquip = 5, TrousersEquip = 6, ShoesEquip = 7, All = 8)
ENGINE_ENUM(RelicPart, int32_t, GuanEquip = 0, XinEquip = 1, ZhuaEquip = 2, JiaEquip = 3, YuEquip = 4, WeiEquip = 5,
            All = 6)

class EquipmentConfig : public SerializationConfigBase {
public:
    using Table = class EquipmentDataConfig;

    std::string icon, des;
    Rank rank = Rank::Default;
    int32_t weight = 0;
    int32_t param = 0;
    EquipmentPart equipment = {};
    VK_Base::Occupation profession = VK_Base::Occupation::Null;
    IntMap price;
    int32_t priceLevel = 0;
    std::string itemAccess;  // where it is found
    IntMap pt;               // score
    bool bLock = false;      // not in the game yet

    // What a piece of that level is sold for: an item, and how many.
    std::pair<int32_t, int32_t> PriceAt(int32_t level) const;

    static const Engine::FieldTable& Fields();
};
class EquipmentDataConfig : public DataConfigSerializationBase<EquipmentConfig> {};

ENGINE_ENUM(EquipmentEffectType, int32_t, eNone = 0, eAttribute = 1, eGetHero = 2, eGetLuck = 3, eAllOccupationWear = 4,
            eSellPrice = 5, eAddWeightByTag = 6, eCanNotAuction = 7)

// A special effect that a piece of equipment may carry.
class EquipmentEffectConfig : public SerializationConfigBase {
public:
    using Table = class EquipmentEffectDataConfig;

    std::string des;
    bool canRepeat = false, intege = false;
    std::string name;
    Rank rank = Rank::Default;
    EquipmentEffectType type = {};
    std::string att_param;
    int32_t target = 0;
    std::vector<int32_t> param1;  // skills, luck cards or tags, by type
    std::string param2;
    IntMap pt;  // score

    static const Engine::FieldTable& Fields();
};
class EquipmentEffectDataConfig : public DataConfigSerializationBase<EquipmentEffectConfig> {};

// The base values that equipment can have.
class EquipmentEntryConfig : public SerializationConfigBase {
public:
    using Table = class EquipmentEntryDataConfig;

    std::string baseatt, num;
    std::string des;  // key, with {0}, {1} ... for the values
    std::string att_pool;

    // An attribute and its value, for each in `baseatt`, "attribute:value at level 1:growth".
    std::vector<std::pair<int32_t, double>> BaseAt(int32_t level) const;

    static const Engine::FieldTable& Fields();
};
class EquipmentEntryDataConfig : public DataConfigSerializationBase<EquipmentEntryConfig> {};

// A mythic level; the table is in the order of the levels, from 1.
class EquipmentMythConfig : public SerializationConfigBase {
public:
    using Table = class EquipmentMythDataConfig;

    int32_t level = 0;
    IntMap spend;  // the first entry counts the stones that the next level costs
    int32_t lowPrice = 0, highPrice = 0;
    IntMap spendMl, spendXc, spendYy;
    std::vector<SlotBonus> baseatt;

    // The stones that bring an item from level 1 to a level.
    static int32_t StoneNum(int32_t level);
    // The level that an item reaches with a number of stones.
    static int32_t CanGetLevel(int32_t level, int32_t count);

    // What it costs to forge a piece: red crystals always, blue or gold ones when they are added. A class or a part of
    // the player's choice makes it dearer; Null and All are any.
    struct Crystals {
        int32_t Red = 0, Blue = 0, Gold = 0;
    };
    static Crystals ForgingPrice(int32_t level, VK_Base::Occupation profession, EquipmentPart part);

    static const Engine::FieldTable& Fields();
};
class EquipmentMythDataConfig : public DataConfigSerializationBase<EquipmentMythConfig> {};

// A weapon that only some units carry.
class ExcWeaponsConfig : public SerializationConfigBase {
public:
    using Table = class ExcWeaponsDataConfig;

    std::string icon, des1, des2;
    int32_t level = 0;
    std::string att_param;
    int32_t rank = 0, special = 0;
    std::vector<int32_t> itemid;  // the items that are it
    int32_t param1 = 0, param2 = 0;

    // Those of the first item whose param is that id, such as the soldier's.
    static std::vector<const ExcWeaponsConfig*> GetTagConfigs(int32_t id);

    static const Engine::FieldTable& Fields();
};
class ExcWeaponsDataConfig : public DataConfigSerializationBase<ExcWeaponsConfig> {};

class RelicConfig : public SerializationConfigBase {
public:
    using Table = class RelicEquipmentDataConfig;

    std::string icon;
    Rank rank = Rank::Default;
    int32_t param = 0;
    RelicPart equipment = {};
    float pt = 0;  // score
    bool gm = false;
    std::string normalEntry, commonEntry, spEntry;  // pools of entries

    IntMap RefiningPrice() const;

    static const Engine::FieldTable& Fields();
};
class RelicEquipmentDataConfig : public DataConfigSerializationBase<RelicConfig> {};
