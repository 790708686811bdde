/*
 * Lists the fields of the luck cards, the battle events and the blessings, and ties each class to
 * its table. Both kinds of card build on SelcetCardBase, while a blessing is a plain row.
 */
#include "game/Tables/Config/Battle/LuckConfig.h"

#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"

// Names all the fields that LuckConfig itself declares, so a field added to the class needs its
// name here to be in Fields().
CONFIG_FIELDS(LuckConfig, SelcetCardBase, des, isSoldierExclusive, lineupweightUp, exclusiveSoldierID, rank, weight,
              weightUp, luckType, occupation, soldierId, canRepeat, attribute, enhancementTarget,
              enhancementTargetSoldierId, enhancementTargetOccupation, enhancementTargetRank, atk, strikes,
              increasedDamage, strikesDamage, damageReduction, strikesCounteract, extraSpeed, maxHp, healFix, skillId,
              skillKeepTime, isRemoveByHeroHurt, param1, param2, param3, param4, param5, param6, icon, param7,
              bufferSkillID, isHide, bLock)
CONFIG_RECORD(LuckDataConfig, luckFrame)
CONFIG_FIELDS(BattleEffectConfig, SelcetCardBase, des, debuff, rank, icon, lasting, target, soldier_rank, monster_id,
              monster_attribute, monster_num, bodyType, color)
CONFIG_FIELDS(WishEffectConfig, SerializationConfigBase, EffectText)

CONFIG_TABLE(LuckDataConfig, "气运")
CONFIG_TABLE(BattleEffectDataConfig, "挑战事件配置", "Varnok竞赛")
CONFIG_TABLE(WishEffectDataConfig, "泉水宝藏祝福")

std::string LuckConfig::describe() const {
    // des holds only a key; the text is looked up anew on each call.
    return TextDataConfig::Language(des);
}
