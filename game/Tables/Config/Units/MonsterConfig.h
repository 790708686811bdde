/*
 * Describes monsters in two tables: one row for each monster, with its looks, behaviour and stats,
 * and one row for each level, with stats alone. A monster's row is found by id and names its sound
 * and skills by id too, which its methods turn into rows. The six stats of a level also exist in
 * the monster's row; nothing here combines them, so code that needs both has to read both tables.
 */
#pragma once

#include "engine/Core/Math.h"
#include "game/Tables/Config/Battle/AudioConfig.h"
#include "game/Tables/Config/Battle/SpawnTypes.h"
#include "game/Tables/Config/DataConfig.h"

// Only pointers to it are used here, so this declaration is enough; code that reads a skill must
// include its header.
class SkillConfig;

ENGINE_ENUM(MonsterType, int32_t, Nomal = 1, Elite = 2, Boss = 3)
ENGINE_ENUM(MonsterAIMode, int32_t, eNormal = 0, eFlyOnlyRemote = 1, eFly = 2)

class MonsterConfig : public SerializationConfigBase {
public:
    using Table = class MonsterDataConfig;

    std::string des;  // key
    // Starts as 0, which is no MonsterType, since those begin at 1; a row without a type therefore
    // matches none of the three.
    MonsterType monsterType = {};
    std::string aiResource;  // behaviour tree
    bool mbDebugAI = false;
    MonsterAIMode aiMode = MonsterAIMode::eNormal;
    bool startAIOnBorn = false;
    bool invisible = false;

    // A guard stays at its place and says something.
    bool isGuard = false;
    std::string guardTalkKey;
    float guardTalkTime = 0;
    Engine::Vector3 guardTalkOffset;
    float guardTalkScale = 1;

    float eliteSignDisX = 0, eliteSignDisY = 0;
    VK_Base::Occupation profession = VK_Base::Occupation::Null;
    // Scale starts at 0 and not at 1 as guardTalkScale does, so it stays 0 unless the row sets it.
    float OffsetX = 0, OffsetY = 0, Scale = 0;
    std::string picture_Q;

    // Effects of the body, of further parts, the shadow, of being hit and of dying.
    int32_t effectId = 0;
    int32_t partBodyID = 0;
    float partBodyOffsetZ = 0;
    Engine::OrderedMap<int32_t, std::string> hitParts;
    int32_t shadowID = 0;
    Engine::Vector2 shadowOffset, shadowScale;
    Engine::Vector3 effectOffset, cauterizeEffectOffset;
    int32_t underAttackEffectId = 0;
    int32_t dieEffectId = 0;
    Engine::Vector3 dieEffectOffset;
    float dieEffectTime = 0;
    bool uiHealthShow = false;
    Engine::Vector3 uiHealthOffset;
    // Rows of the sprite sheet and their seconds, with the same defaults as in HeroConfig: row 4
    // for dying, row 2 for moving, one second each.
    int32_t dieRow = 4;
    float dieTime = 1;
    int32_t dieSound = 0;
    float dieSoundDelay = 0;
    int32_t bossComingSound = 0;
    int32_t moveAnimRow = 2;
    float moveAnimTime = 1;

    std::string headIconStr, boosImageStr;
    // Ids of skills. Skills and summonSkills give the rows for them, and their entries have to be
    // checked for null before use.
    std::vector<int32_t> skill, summonSkill;
    Spawn::FindMode ai = {};  // how it chooses targets

    // The rush across the field.
    int32_t strikeEffectID = 0, strikeAnimID = 2;
    float strikeAnimTime = 1;
    int32_t strikePierce = 1000;
    float strikeDelay = 0.5f, strikeDuration = 300, outsideDelay = 30;
    Engine::Vector2 strikeEffectXY;

    int32_t atk = 0;
    float attackRange = 0, attackCD = 0;
    int32_t damagerate = 0, criticalrate = 0, sp = 0, criticdamage = 0, reoverhp = 0, hp = 0, defentrate = 0,
            resistcritrate = 0;

    // The arrow that points to it from the edge of the screen.
    bool needArrow = false;
    int32_t arrowIconImage = 0, arrowImage = 0;

    // The banner that announces a boss.
    std::string bossImage;
    Engine::Vector2 bossImageOffset;
    float bossImageSize = 0;
    std::string bossNameInBossUI, bossDes;

    static const MonsterConfig* Get(int32_t id) { return DataConfig::GetConfig<MonsterConfig>(id); }

    // Looked up on each call. bossComingSound is 0 unless the row sets it, and that 0 is passed on
    // as an id like any other.
    const AudioConfig* bossComingSoundConfig() const { return AudioConfig::Get(bossComingSound); }
    // This and boosImage return references into the row, so they are valid only as long as the row
    // is.
    const std::string& headIcon() const { return picture_Q; }
    const std::string& boosImage() const { return boosImageStr; }
    // Null for skills without a row.
    std::vector<const SkillConfig*> Skills() const;
    std::vector<const SkillConfig*> summonSkills() const;

    static const Engine::FieldTable& Fields();
};
class MonsterDataConfig : public DataConfigSerializationBase<MonsterConfig> {};

// What monsters of a level have.
class MonsterLevelConfig : public SerializationConfigBase {
public:
    using Table = class MonsterLevelDataConfig;

    // What GetConfigByLevel searches for; it is separate from the row's id.
    int32_t level = 0;
    int32_t atk = 0, damagerate = 0, criticalrate = 0, hp = 0, defentrate = 0, resistcritrate = 0;

    static const Engine::FieldTable& Fields();
};
class MonsterLevelDataConfig : public DataConfigSerializationBase<MonsterLevelConfig> {
public:
    const MonsterLevelConfig* GetConfigByLevel(int32_t level) const;
};
