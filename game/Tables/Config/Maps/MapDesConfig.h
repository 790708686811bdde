#pragma once

#include "game/Tables/Config/DataConfig.h"

// A map as the player chooses it: what it is, what it gives, which stories it tells.
class MapDesConfig : public SerializationConfigBase {
public:
    using Table = class MapDesDataConfig;

    int32_t big_id = 0, small_id = 0;  // chapter, and number in the chapter
    int32_t time = 0;                  // seconds that the battle lasts at most
    std::string icon, resource;
    int32_t level = 0;         // of the city that opens it
    int32_t mapBaseLevel = 0;  // of all its monsters, so how hard they strike and how much they bear
    IntMap reward;
    IntMap rewardshow;       // the boss drops it the first time
    IntMap rewardRound;      // and this each time
    IntMap rewardfakeRound;  // shown for a sweep
    // What further passes give: the first key counts them. The first two are skills, the third is goods.
    IntMap reward1, reward2, reward3;
    std::vector<int32_t> rewardParam1, rewardParam2;
    IntMap rewardParam3;
    std::string rewardIcon;
    int32_t rewardSoldier = 0;
    std::string rewardText;
    int32_t bossId = 0;
    std::string keyWord;
    int32_t expectedTime = 0, recommend = 0;
    std::string mapRule;                                         // key
    IntMap weightUpSoldier, weightUpEnhancement, weightUpSkill;  // card -> more weight in draws
    bool equipUp = false;                                        // more equipment drops here
    int32_t beginStoryID = 0, winStoryID = 0;
    IntMap onTimeStoryList;       // milliseconds of the battle -> story
    IntMap onSummonSoldierStory;  // soldier -> story
    std::vector<int32_t> startBattleLuckList;
    int32_t luckWeightRate = 0;
    std::vector<std::string> unlock;
    std::vector<int32_t> skillToHero;  // run when the battle starts
    std::vector<std::string> hookReward;
    std::string bossReward;
    IntMap num;  // income while the player is away
    int32_t improve = 0;
    int32_t coin_num = 0, stone_num = 0, magic_num = 0, exp_num = 0;

    static const Engine::FieldTable& Fields();
};

// Find answers from the table of the battle royale during one, and for the ids 10000 to 29999 from the collect levels.
class MapDesDataConfig : public DataConfigSerializationBase<MapDesConfig> {
public:
    const MapDesConfig* Find(int32_t id, bool bLogError = true) const override;
};
class VarnokMapDesDataConfig : public DataConfigSerializationBase<MapDesConfig> {};

// A level where goods are collected, step by step.
class MapCollectConfig : public MapDesConfig {
public:
    using Table = class MapCollectDataConfig;

    IntMap stepreward, steprewardnew, rankReward;

    static const MapCollectConfig* Get(int32_t id) { return DataConfig::GetConfig<MapCollectConfig>(id); }
    static std::vector<const MapCollectConfig*> GetRewards();  // those with a reward for ranks
    // The next level with a reward for steps; the first one after 0 or a level that has none.
    static const MapCollectConfig* NextReward(int32_t id);

    static const Engine::FieldTable& Fields();
};
class MapCollectDataConfig : public DataConfigSerializationBase<MapCollectConfig> {};

// A map of the battle royale, by the id that the room names.
class MapVarnokConfig : public SerializationConfigBase {
public:
    using Table = class MapVarnokDataConfig;

    int32_t mapID = 0;   // of the battle
    std::string bossid;  // "boss key:monster,..."
    std::string mapRule;
    int32_t level = 0;
    std::string resource;
    std::string step1, step2, step3, step4, step5, step6, step7, step8, step9, step10, step11, step12;

    static const MapVarnokConfig* Get(int32_t id) { return DataConfig::GetConfig<MapVarnokConfig>(id); }
    static const Engine::FieldTable& Fields();
};
class MapVarnokDataConfig : public DataConfigSerializationBase<MapVarnokConfig> {};

// A chapter of the story.
class BigmapConfig : public SerializationConfigBase {
public:
    using Table = class BigmapDataConfig;

    std::string chapter, bigchapter;  // keys
    std::string picture, chapterPic;
    IntMap box1, box2, box3, box4;  // in the chapter's chests
    IntMap equip;                   // what may drop

    std::string chapterName() const;
    std::string chapterNameA() const;

    static const Engine::FieldTable& Fields();
};
class BigmapDataConfig : public DataConfigSerializationBase<BigmapConfig> {
public:
    // A rarity -> the pictures behind a piece of equipment before and after forging.
    Engine::OrderedMap<int32_t, std::vector<std::string>> rareRate;

    static const Engine::FieldTable& Fields();
};
