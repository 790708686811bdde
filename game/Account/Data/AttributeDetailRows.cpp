// The attributes that a unit has by its row.
#include "game/Account/Data/AttributeDetail.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

using namespace VK_Base;

// Copies the hero row's columns one by one into a new detail, so later changes to the detail leave
// the row as it is. weightUpCard, extraSkill and startInvokeLuck are not filled here and start out
// empty.
std::shared_ptr<HeroAttributeDetail> HeroConfig::GetHeroAttributeDetail() const {
    auto detail = std::make_shared<HeroAttributeDetail>();
    detail->id = id;
    detail->occupation = profession;
    detail->atk = atk;
    detail->damageRate = damageRate;
    detail->moveSpeed = moveSpeed;
    detail->criticalRate = criticalRate;
    detail->critDamage = critDamage;
    detail->hpRecover = hpRecover;
    detail->expAutoAdd = expAutoAdd;
    detail->hp = hp;
    detail->defentrate = defentrate;
    detail->resistCrit = resistCrit;
    detail->pickUpDis = pickUpDis;
    detail->expRate = expRate;
    detail->refreshTime = refreshTime;
    detail->luckRefreshTime = luckRefreshTime;
    detail->atk_dominate = atk_dominate;
    detail->hp_dominate = hp_dominate;
    detail->damageRate_dominate = damageRate_dominate;
    detail->defentRate_dominate = defentRate_dominate;
    detail->criticalRate_dominate = criticalRate_dominate;
    detail->resistCrit_dominate = resistCrit_dominate;
    detail->guardian_dominate = guardian_dominate;
    // Only ids of zero or more that are marked "a" become skills: 5 with "a" is taken, 5 with "b"
    // or -1 with "a" is passed over.
    for (const auto& [skillId, mark] : skill)
        if (mark == "a" && skillId >= 0) detail->skill.push_back(skillId);
    detail->reviveInit = reviveInit;
    detail->reviveLimit = reviveLimit;
    detail->reviveStep = reviveStep;
    detail->reviveGrowthTime = reviveGrowthTime;
    detail->autoReviveInterval = autoReviveInterval;
    return detail;
}

namespace {

// The shared part of the player's soldiers and the enemy ones. The star decides only which skills
// the detail gets; all numbers come from the row and are the same at every star.
std::shared_ptr<SoldierAttributeDetail> DetailAtStar(const SoldierConfig& row, int32_t star) {
    auto detail = std::make_shared<SoldierAttributeDetail>();
    detail->id = row.id;
    detail->rank = row.rank;
    detail->occupation = row.profession;
    detail->atk = row.atk;
    detail->damageRate = row.damagerate;
    detail->criticalRate = row.criticalrate;
    detail->sp = row.sp;
    detail->criticdamage = row.criticdamage;
    detail->hpRecover = row.hpRecover;
    detail->hp = row.hp;
    detail->defentrate = row.defentrate;
    detail->resistcritrate = row.resistcritrate;
    detail->call = row.call;
    detail->taunt = row.taunt;
    detail->num = row.num;
    detail->enhancementMaxTime = row.enhancementMaxTime;
    // Without an entry for this id and star both skill lists stay empty, and the detail is still
    // returned with its numbers.
    if (const StarConfig* stars = DataConfig::Get<StarDataConfig>().GetTaskByIdAndNum(row.id, star)) {
        // Ids of zero or below are dropped, so 101, 0, 0 gives just 101. This is stricter than for
        // heroes, where 0 passes.
        const auto isSkill = [](int32_t skill) { return skill > 0; };
        std::copy_if(stars->battleSkill.begin(), stars->battleSkill.end(), std::back_inserter(detail->battleSkill),
                     isSkill);
        std::copy_if(stars->summonSkill.begin(), stars->summonSkill.end(), std::back_inserter(detail->summonSkill),
                     isSkill);
    }
    return detail;
}

}  // namespace

// The star is read once, at the time of the call. A detail handed out earlier keeps its skills
// when the star changes, so it has to be fetched again.
std::shared_ptr<SoldierAttributeDetail> SoldierConfig::GetSoldierAttributeDetail() const {
    return DetailAtStar(*this, ThePlayer->SoldierStar(id));
}
std::shared_ptr<SoldierAttributeDetail> SoldierConfig::GetMonsterSoldierAttributeDetail() const {
    // Enemies don't depend on the player's stars. The constant only picks the skill entry, so
    // changing it leaves their attack and health alone.
    constexpr int32_t enemyStar = 50;
    return DetailAtStar(*this, enemyStar);
}
