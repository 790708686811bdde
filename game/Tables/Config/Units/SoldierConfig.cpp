/*
 * Ties rows of the soldier, enhancement, draw weight and star tables to their fields and answers
 * what a single field can't tell. Texts are looked up by the keys that the rows hold. The draw
 * weight of a rank takes three steps: the hero decides which list of ranges applies, the soldiers
 * of that rank in the field are counted, and the weights of the ranges around that count are added
 * up. The count needs ThePlayer, and the soldier rows for their ranks.
 */
#include "game/Tables/Config/Units/SoldierConfig.h"

#include "engine/Core/Log.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"

CONFIG_FIELDS(SoldierConfig, SelcetCardBase, skill, profession, aiResource, fragment, rank, reviveParam, des, picture,
              picture_Q, effectId, shadowID, shadowOffset, shadowScale, effectOffset, cauterizeEffectOffset,
              dieEffectId, dieEffectOffset, dieEffectTime, uiHealthOffset, underAttackEffectId, dieRow, dieTime,
              moveAnimRow, moveAnimTime, summonHeadEffectId, summonHeadEffectX, summonHeadEffectY, summonHeadEffectTime,
              summonFeetEffectId, summonFeetEffectX, summonFeetEffectY, summonFeetEffectTime, banOffsetX, banOffsetY,
              banScale, attributeAdd, battleSkill, summonSkill, headIconStr, bustStr, backgroundPic, pictureOffsetX,
              pictureOffsetY, pictureScale, poolOffsetX, poolOffsetY, poolScale, chooseOffsetX, chooseOffsetY,
              chooseScale, showOffsetX, showOffsetY, showScale, SSRspriteShow, SSRspriteOffsetX, SSRspriteOffsetY,
              spriteQShow, spriteQOffsetX, spriteQOffsetY, spriteQScale, killOffsetX, killOffsetY, killScale, formula,
              enhancementList, enhancementMaxTime, pool, weight, awakenweight, ai, hateRadius, num, atk, finalMoveRange,
              massRadius, followRadius, followRefreshTime, followSpeedFix, damagerate, criticalrate, sp, criticdamage,
              hpRecover, hp, defentrate, resistcritrate, call, taunt, atkrating, varnokrating, mobilityrating,
              auxiliaryrating, soundDelay, sound, featureText, summonText, standbyVoice, MVPVoice, pkAtk, removeSkill,
              trialRate, pkKnock, trialKnock, TrialCost, remotePt, bLock)
CONFIG_RECORD(SoldierDataConfig, OccupationIcon)
CONFIG_FIELDS(SoldierEnhancementConfig, SelcetCardBase, soldierId, des, attribute, nameDes, IconStr, weight,
              soldierEnhancementType, num, atk, strikes, increasedDamage, strikesDamage, damageReduction,
              strikesCounteract, extraSpeed, maxHp, healFix, skillId, skillKeepTime, luck, formula, ultimateSkill,
              numberOfTimes)
CONFIG_FIELDS(SoldierWeightConfig, SerializationConfigBase, Rweight, SRweight, SSRweight, RweightTiangong,
              SRweightTiangong, SSRweightTiangong)
CONFIG_FIELDS(StarConfig, SerializationConfigBase, level, soldier, des, item, reward, summonSkill, battleSkill,
              attribute_all, skilldes, AssistanceSkill, ActiveSkill)

CONFIG_TABLE(SoldierDataConfig, "英灵")
CONFIG_TABLE(SoldierEnhancementDataConfig, "英灵强化列表")
CONFIG_TABLE(SoldierWeightDataConfig, "英灵升级抽取权重", "英灵")
CONFIG_TABLE(StarDataConfig, "英灵星级")

int32_t SoldierConfig::AllBlockCount() {
    return static_cast<int32_t>(
        DataConfig::Get<SoldierDataConfig>().All([](const auto& row) { return row.bLock; }).size());
}

// Looks the key up even when it is empty, unlike the texts of an enhancement, which go through
// TextOrNone.
std::string SoldierConfig::describe() const {
    return TextDataConfig::Language(des);
}

namespace {
// An empty key gives a fixed placeholder and no lookup is made.
std::string TextOrNone(const std::string& key) {
    return key.empty() ? "未赋值" : TextDataConfig::Language(key);
}
}  // namespace

std::string SoldierEnhancementConfig::Des() const {
    return TextOrNone(des);
}
std::string SoldierEnhancementConfig::NameDes() const {
    return TextOrNone(nameDes);
}

// "0:3:10" becomes numLimitMin 0, numLimitMax 3 and fixWeight 10. With fewer than three numbers it
// fails and leaves weight as it was; numbers after the third are ignored.
bool FromText(std::string_view text, SoldierWeightConfig::WeightData& weight) {
    const std::vector<int32_t> numbers = DataConfig::ParseInt(text);
    if (numbers.size() < 3) return false;
    weight = {numbers[0], numbers[1], numbers[2]};
    return true;
}

// Ranges may overlap, and then their weights add up: with 0:3:10 and 2:5:4, a count of 2 gives 14,
// a count of 4 gives 4 and a count of 6 gives 0. ThePlayer is read before the rank is looked at,
// so it has to exist for other ranks too.
int32_t SoldierWeightConfig::TotalConfigWeight(Rank rank) const {
    // This hero draws by weights of his own.
    const bool own = ThePlayer->HeroId() == HeroId::Tamsin;
    const std::vector<WeightData>* weights = rank == Rank::Rare     ? &(own ? RweightTiangong : Rweight)
                                             : rank == Rank::Epic   ? &(own ? SRweightTiangong : SRweight)
                                             : rank == Rank::Legend ? &(own ? SSRweightTiangong : SSRweight)
                                                                    : nullptr;
    // Other ranks have no list and end here, before soldiers are counted.
    if (!weights) return 0;
    const int32_t count = TotalRankCount(rank);
    int32_t total = 0;
    // Both limits belong to the range.
    for (const WeightData& weight : *weights)
        if (weight.numLimitMin <= count && count <= weight.numLimitMax) total += weight.fixWeight;
    return total;
}

// The borrowed soldier doesn't count: with three of the rank in the field, one of them borrowed,
// the result is 2.
int32_t SoldierWeightConfig::TotalRankCount(Rank rank) {
    const auto isOfRank = [rank](int32_t soldier) {
        // A soldier without a row has no rank and is passed over.
        const SoldierConfig* row = SoldierConfig::Get(soldier);
        return row && row->rank == rank;
    };
    const std::vector<int32_t> soldiers = ThePlayer->FieldedSoldiers();
    auto count = static_cast<int32_t>(std::count_if(soldiers.begin(), soldiers.end(), isOfRank));
    const int32_t borrowed = ThePlayer->BorrowedSoldier();
    if (borrowed > 0 && isOfRank(borrowed)) --count;
    // Below 0 only when none of the rank is in the field but the borrowed soldier has it: 0 - 1 =
    // -1. That is logged and becomes 0, while a plain 0 is returned without a log entry.
    if (count >= 0) return count;
    Engine::Log::Error("不可能为0数量");
    return 0;
}

// Here num is the number of stars, as it is compared with level. If two rows fit, the first one
// counts.
const StarConfig* StarDataConfig::GetTaskByIdAndNum(int32_t soldierID, int32_t num) const {
    return First([&](const auto& row) { return row.soldier == soldierID && row.level == num; });
}
