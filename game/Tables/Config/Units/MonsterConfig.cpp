/*
 * Lists the fields of the monster rows and of the rows with stats by level, and finds a level's
 * row by its level field.
 */
#include "game/Tables/Config/Units/MonsterConfig.h"

#include "game/Tables/Config/TableClass.h"

// MonsterLevelConfig has a list of its own below. A stat that both classes share, such as hp,
// stands in both lists, so renaming it in both classes means changing both.
CONFIG_FIELDS(MonsterConfig, SerializationConfigBase, des, monsterType, aiResource, mbDebugAI, aiMode, startAIOnBorn,
              invisible, isGuard, guardTalkKey, guardTalkTime, guardTalkOffset, guardTalkScale, eliteSignDisX,
              eliteSignDisY, profession, OffsetX, OffsetY, Scale, picture_Q, effectId, partBodyID, partBodyOffsetZ,
              hitParts, shadowID, shadowOffset, shadowScale, effectOffset, cauterizeEffectOffset, underAttackEffectId,
              dieEffectId, dieEffectOffset, dieEffectTime, uiHealthShow, uiHealthOffset, dieRow, dieTime, dieSound,
              dieSoundDelay, bossComingSound, moveAnimRow, moveAnimTime, headIconStr, boosImageStr, skill, summonSkill,
              ai, strikeEffectID, strikeAnimID, strikeAnimTime, strikePierce, strikeDelay, strikeDuration, outsideDelay,
              strikeEffectXY, atk, attackRange, attackCD, damagerate, criticalrate, sp, criticdamage, reoverhp, hp,
              defentrate, resistcritrate, needArrow, arrowIconImage, arrowImage, bossImage, bossImageOffset,
              bossImageSize, bossNameInBossUI, bossDes)
CONFIG_FIELDS(MonsterLevelConfig, SerializationConfigBase, level, atk, damagerate, criticalrate, hp, defentrate,
              resistcritrate)

CONFIG_TABLE(MonsterDataConfig, "怪物")
CONFIG_TABLE(MonsterLevelDataConfig, "怪物等级数值表")

const MonsterLevelConfig* MonsterLevelDataConfig::GetConfigByLevel(int32_t level) const {
    // Compares the level field and not the row's id, so the two may differ. If two rows had the
    // same level, the first match would be used and the other would never be returned from here.
    return First([level](const auto& row) { return row.level == level; });
}
