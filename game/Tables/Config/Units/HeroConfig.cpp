/*
 * Lists what belongs to a hero's row and, apart from that, the health bar offset that the whole
 * table shares, and counts the heroes that are marked as locked.
 */
#include "game/Tables/Config/Units/HeroConfig.h"

#include "game/Tables/Config/TableClass.h"

// The names are those of the members in HeroConfig, so a member that is renamed there must be
// renamed here too.
CONFIG_FIELDS(HeroConfig, SerializationConfigBase, des, profession, picture, picture_Q, spriteQOffsetX, spriteQOffsetY,
              spriteQScale, killOffsetX, killOffsetY, killScale, headIcon, effectId, shadowID, shadowOffset,
              shadowScale, effectOffset, cauterizeEffectOffset, summonHeadEffectId, summonHeadEffectX,
              summonHeadEffectY, summonFeetEffectId, summonFeetEffectX, summonFeetEffectY, reviveInit, reviveLimit,
              reviveStep, reviveGrowthTime, autoReviveInterval, dieRow, dieTime, moveAnimRow, moveAnimTime,
              attributeAdd, skill, start_pool, elites_pool, atk, damageRate, moveSpeed, criticalRate, critDamage,
              hpRecover, hp, defentrate, resistCrit, pickUpDis, expRate, expAutoAdd, refreshTime, luckRefreshTime,
              atk_dominate, hp_dominate, damageRate_dominate, defentRate_dominate, criticalRate_dominate,
              resistCrit_dominate, guardian_dominate, atkRating, varnokRating, mobilityRating, auxiliaryRating,
              startSumNumPlus, heroCharacteristic, standbyVoice, MVPVoice, guardVoice, freeVoice, garrisonVoice,
              showOffsetX, showOffsetY, showScale, pkAtk, trialRate, pkKnock, trialKnock, bLock)
CONFIG_RECORD(HeroDataConfig, uiHealthOffset)

CONFIG_TABLE(HeroDataConfig, "玩家角色")

int32_t HeroConfig::AllBlockCount() {
    // Counts the rows with bLock set, which are the heroes not in the game yet, not those that the
    // player lacks. With 12 rows of which 3 are marked, the result is 3. The table is searched
    // again on each call.
    return static_cast<int32_t>(
        DataConfig::Get<HeroDataConfig>().All([](const auto& row) { return row.bLock; }).size());
}
