/*
 * Declares the rows of three tables: luck cards, battle events and blessings. Each row class names
 * its table class through Table and is fetched by id with a static Get, which goes through
 * DataConfig. The two kinds of card share SelcetCardBase. The luck table also carries data of its
 * own beside its rows.
 */
#pragma once

#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

ENGINE_ENUM(LuckType, int32_t, Common = 1, ExpRate = 2, ExpRadius = 3, SkillUp = 4, SummonRankRate = 5, SummonItem = 6,
            GetSkill = 7, EnhancementTimeUp = 8, ReplaceSoldierSkill = 9, ChangeMaxSoldierCount = 10,
            LowerDevouring = 11, ChangeAllSoldierToMax = 12, HeroRevive = 13, AddItemByLevel = 14,
            AllFriendKnockbackConvertToDamage = 15, AllFriendKnockbackAddDamage = 16, OnlySkillBuffer = 17,
            AllFriendNoKnockbackConvertToDamage = 18, SoldierAddSkill = 19, EnhanceMonsterIncreaseDropsCount = 20,
            SoldierRemoveSkill = 21, CreateSoldier = 22, ChangeSoldierToMin = 23, SoldierAddSummon = 24,
            SoldierAddRateSummon = 25, AddSoldierByLevel = 26, CreateSoldierPlus = 27,
            CreateSoldierChangeEnhancement = 28)
ENGINE_ENUM(KillerType, int32_t, Self = 0, Skill = 1)  // whose kills count
ENGINE_ENUM(KillEnhancementType, int32_t, AllFriend = 1, Soldier = 2, Occupation = 3, Rank = 4)

// A card of luck, offered during a battle. What the params mean depends on the type.
class LuckConfig : public SelcetCardBase {
public:
    using Table = class LuckDataConfig;

    std::string des;  // key
    bool isSoldierExclusive = false;
    int32_t lineupweightUp = 0, exclusiveSoldierID = 0;
    // The rank of the card itself, not that of the soldiers it helps, which is
    // enhancementTargetRank.
    Rank rank = Rank::Default;
    int32_t weight = 0, weightUp = 0;  // in a draw
    // Starts as 0, which is none of the named types, since those begin at 1.
    LuckType luckType = {};
    VK_Base::Occupation occupation = VK_Base::Occupation::Null;
    // Starts at -1, whereas exclusiveSoldierID and enhancementTargetSoldierId start at 0, so one
    // test for an unset id does not fit them all.
    int32_t soldierId = -1;
    bool canRepeat = false;
    // Each entry has the three parts of an AttributeBonus: "2:15:4" gives Id 2, Value 15 and
    // Target 4.
    std::vector<AttributeBonus> attribute;

    // Whom it helps, and by how much.
    KillEnhancementType enhancementTarget = {};
    int32_t enhancementTargetSoldierId = 0;
    VK_Base::Occupation enhancementTargetOccupation = VK_Base::Occupation::Null;
    Rank enhancementTargetRank = Rank::Default;
    float atk = 0, strikes = 0, increasedDamage = 0, strikesDamage = 0, damageReduction = 0, strikesCounteract = 0,
          extraSpeed = 0, maxHp = 0, healFix = 0;

    // This and skillKeepTime start at -1, so 0 is not their unset value.
    int32_t skillId = -1;
    float skillKeepTime = -1;
    bool isRemoveByHeroHurt = false;
    // The params differ in type as well as meaning: param3 is a float, param5 and param7 are lists
    // and param6 is a map. Code for a LuckType has to read the one of the right type.
    int32_t param1 = 0, param2 = 0;
    float param3 = 0;
    int32_t param4 = 0;
    std::vector<int32_t> param5;
    IntMap param6;
    std::string icon;
    std::vector<float> param7;
    int32_t bufferSkillID = 0, isHide = 0;
    bool bLock = false;  // not in the game yet

    // Can be null when the table has no such row, so check the result before use.
    static const LuckConfig* Get(int32_t id) { return DataConfig::GetConfig<LuckConfig>(id); }
    std::string describe() const;

    static const Engine::FieldTable& Fields();
};

// The luck cards together with what they share. As the table has a field of its own, it needs its
// own Fields() beside that of the row.
class LuckDataConfig : public DataConfigSerializationBase<LuckConfig> {
public:
    // Keyed by rank, so a picture is stored once for the table and not again in each card.
    Engine::OrderedMap<Rank, std::string> luckFrame;  // pictures

    static const Engine::FieldTable& Fields();
};

ENGINE_ENUM(EffectTarget, int32_t, eAll = 1, eOpponent = 2, eFriend = 3)

// An event of the battle royale, offered as a card.
class BattleEffectConfig : public SelcetCardBase {
public:
    using Table = class BattleEffectDataConfig;

    // Unlike LuckConfig, this class has no describe() to turn it into text.
    std::string des;
    bool debuff = false;
    Rank rank = Rank::Default;
    std::string icon;
    int32_t lasting = 0;
    // Starts as 0, which is no named target.
    EffectTarget target = {};
    Rank soldier_rank = Rank::Default;
    int32_t monster_id = 0;
    // Keyed by attribute, so unlike a list of AttributeBonus it holds one value for an attribute
    // and names no target.
    Engine::OrderedMap<EAttributeIDType, float> monster_attribute;
    int32_t monster_num = 0, bodyType = 0;
    // Plain numbers and not an Engine::Colour; nothing here fixes their count, so check the size
    // before taking one by its place.
    std::vector<int32_t> color;

    static const BattleEffectConfig* Get(int32_t id) { return DataConfig::GetConfig<BattleEffectConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class BattleEffectDataConfig : public DataConfigSerializationBase<BattleEffectConfig> {};

// A blessing of the spring.
class WishEffectConfig : public SerializationConfigBase {
public:
    using Table = class WishEffectDataConfig;

    std::string EffectText;

    static const WishEffectConfig* Get(int32_t id) { return DataConfig::GetConfig<WishEffectConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class WishEffectDataConfig : public DataConfigSerializationBase<WishEffectConfig> {};
