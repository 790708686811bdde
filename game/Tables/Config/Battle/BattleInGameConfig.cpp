/*
 * Describes one table whose rows have different classes, and fetches each row by its fixed id. The
 * two row classes name BattleInGameConfigBase as their parent, and the table is declared for that
 * base.
 */
#include "game/Tables/Config/Battle/BattleInGameConfig.h"

#include "game/Tables/Config/TableClass.h"

CONFIG_FIELDS(BattleInGameConfigBase, SerializationConfigBase)
CONFIG_FIELDS(DamageRateConfig, BattleInGameConfigBase, strikesOverflowIncreased, antiStrikeOverflowIncreased,
              jobDamageIncreased, jobDamagereduce, summonDisFromHero, guardRadius, followTime, attackRadius,
              cameraFinalSize, cameraChangeSpeed, invincibleColor, playerBarWidth, playerBarHeight, generalBarWidth,
              generalBarHeight, eliteBarWidth, eliteBarHeight, underAttackFadeTime)
CONFIG_FIELDS(ItemDataInGameConfig, BattleInGameConfigBase, itemOffsetDis, itemSpeed, itemMoveAccelerationSpeed,
              itemMoveSpeedUpTime, monsterUnderAttackColor, monsterUnderAttackTime, monsterUnderAttackWaitTime,
              gameEndAfterBossDead)

CONFIG_TABLE(BattleInGameDataConfig, "战斗参数")

CONFIG_ROW_CLASS(DamageRateConfig)
CONFIG_ROW_CLASS(ItemDataInGameConfig)

const DamageRateConfig* DamageRateConfig::Get() {
    // The id and the class asked for belong together: row 0 asked for as an ItemDataInGameConfig
    // would not fit.
    return DataConfig::GetConfig<DamageRateConfig>(0);
}
const ItemDataInGameConfig* ItemDataInGameConfig::Get() {
    // Row 1 comes through the same lookup as row 0, so callers should expect null here too.
    return DataConfig::GetConfig<ItemDataInGameConfig>(1);
}
