#pragma once

#include "engine/Core/OrderedMap.h"
#include "game/Account/Data/ExtraAttribute.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Tables/Config/DataConfig.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace VK_Base {

// The numbers of one hero or soldier: the base values of its table row, and the records of all bonuses that apply to
// it. No total is stored; each read adds the records up, so that a bonus counts as soon as it stands in a record.
//
// "battleInit" totals are those of the sources outside battles, "real" totals include the running battle.
class AttributeDetailClass {
public:
    using Record = std::shared_ptr<Data::ExtraAttribute>;
    using Records = Data::ExtraAttributes;
    static Record NewRecord(const char* label) { return std::make_shared<Data::ExtraAttribute>(label); }

    // Shared by all units. Replace them with a new record to reset them; units see it after their next InitClear, but
    // realAtk, realHp and the fix rates look at the present skill buffer.
    static inline Record& msBufferExtraAttribute = PerBattle([] { return NewRecord("技能buffer"); });
    static inline Record& mTempleAttribute = PerSession([] { return NewRecord("圣殿"); });
    static inline Record& mLineupAttribute = PerSession([] { return NewRecord("布阵"); });

    Records mAllExtraAttributeList;  // everything that counts now
    Records mOutExtraAttributeList;  // what counts outside battles
    // Of the running battle. A unit that is rebuilt during a battle takes it over.
    std::shared_ptr<Records> mBattleExtraAttributeList = std::make_shared<Records>();

    Record TalentAttribute = std::make_shared<Data::ExtraAttribute>("天赋");
    Record MainCityAttribute = std::make_shared<Data::ExtraAttribute>("主城");
    Record EquipmentAttribute = std::make_shared<Data::ExtraAttribute>("装备");
    Record RelicAttribute = std::make_shared<Data::ExtraAttribute>("圣物");
    Record StarAttribute = std::make_shared<Data::ExtraAttribute>("星级");
    Record PotentialAttribute = std::make_shared<Data::ExtraAttribute>("潜能");
    Record LineupLvAttribute = std::make_shared<Data::ExtraAttribute>("阵容升级");
    Record mHunYinExtraAttribute = std::make_shared<Data::ExtraAttribute>("魂印");

    int32_t id = 0;
    Occupation occupation = Occupation::Null;
    int32_t atk = 0;
    int32_t damageRate = 0;
    int32_t criticalRate = 0;
    float hpRecover = 0;
    int32_t hp = 0;
    int32_t defentrate = 0;

    // Lists the records anew, after one of them was replaced.
    void InitClear();
    // Takes a record of the running battle in, once.
    void OnInitBossMap(const Record& bossBufferAffect);

    const Records& GetAllExtraAttributes() const { return mAllExtraAttributeList; }
    const Records& GetOutExtraAttributes() const { return mOutExtraAttributeList; }

    int32_t battleInitAtk() const {
        return OutTotal(atk, &Data::ExtraAttribute::percentAtk, &Data::ExtraAttribute::atk);
    }
    int32_t battleInitHp() const { return OutTotal(hp, &Data::ExtraAttribute::percentHp, &Data::ExtraAttribute::hp); }
    int32_t realAtk() const {
        return BattleTotal(battleInitAtk(), &Data::ExtraAttribute::percentAtk, &Data::ExtraAttribute::atk);
    }
    int32_t realHp() const {
        return BattleTotal(battleInitHp(), &Data::ExtraAttribute::percentHp, &Data::ExtraAttribute::hp);
    }
    int32_t realDamageRate() const { return Whole(damageRate, &Data::ExtraAttribute::damageRate); }
    int32_t realCriticalRate() const { return Whole(criticalRate, &Data::ExtraAttribute::criticalRate); }
    float realHpRecover() const { return hpRecover + Sum(&Data::ExtraAttribute::hpRecover); }
    int32_t realDefentrate() const { return Whole(defentrate, &Data::ExtraAttribute::defentrate); }

    float realPercentBodyScale() const { return Sum(&Data::ExtraAttribute::percentBodyScale); }
    float realDistance() const { return Sum(&Data::ExtraAttribute::mBulletDistanceRate); }
    float realBulletSpeed() const { return Sum(&Data::ExtraAttribute::mBulletSpeedRate); }
    int32_t realBulletAmount() const { return Sum(&Data::ExtraAttribute::mBulletAmount); }
    float realDuringTimeRate() const { return Sum(&Data::ExtraAttribute::mDuringTimeRate); }
    float realSkillCDRate() const { return Sum(&Data::ExtraAttribute::mSkillCDRate); }
    float realKnockBackForceRate() const { return Sum(&Data::ExtraAttribute::mKnockBackForceRate); }
    int32_t realPenetration() const { return Sum(&Data::ExtraAttribute::mPenetration); }
    float realAccelRate() const { return Sum(&Data::ExtraAttribute::moveSpeed); }
    int32_t realCriticalRateNo() const { return Whole(0, &Data::ExtraAttribute::criticalRate); }
    int32_t realCritDamageNo() const { return Whole(0, &Data::ExtraAttribute::critDamage); }
    float realBallistiSckillsScale() const { return 1 + Sum(&Data::ExtraAttribute::ballistiSckillsScale); }
    float fixHpRate() const { return BattleSum(&Data::ExtraAttribute::percentHp); }
    // What the running battle gives by itself: the skill buffer and the records of the battle.
    float BattleSum(float Data::ExtraAttribute::*field) const {
        return Add(*mBattleExtraAttributeList, field, (*msBufferExtraAttribute).*field);
    }

protected:
    AttributeDetailClass();
    ~AttributeDetailClass() = default;

    template <class T>
    static T Add(const Records& records, T Data::ExtraAttribute::*field, T sum = 0) {
        for (const Record& record : records) sum += (*record).*field;
        return sum;
    }
    template <class T>
    T Sum(T Data::ExtraAttribute::*field) const {
        return Add(mAllExtraAttributeList, field);
    }
    int32_t Whole(int32_t base, float Data::ExtraAttribute::*field) const;
    int32_t OutTotal(int32_t base, float Data::ExtraAttribute::*percent, float Data::ExtraAttribute::*flat) const;
    int32_t BattleTotal(int32_t outside, float Data::ExtraAttribute::*percent, float Data::ExtraAttribute::*flat) const;

private:
    void ListSources();
};

class HeroAttributeDetail : public AttributeDetailClass {
public:
    Engine::OrderedMap<SelectCardTag, float> weightUpCard;  // how much likelier level-up cards of a tag are
    float moveSpeed = 0;
    int32_t critDamage = 0;
    int32_t expAutoAdd = 0;
    int32_t resistCrit = 0;
    float pickUpDis = 0;
    int32_t expRate = 0;
    int32_t refreshTime = 0;
    int32_t luckRefreshTime = 0;
    int32_t atk_dominate = 0;
    int32_t hp_dominate = 0;
    int32_t damageRate_dominate = 0;
    int32_t defentRate_dominate = 0;
    int32_t criticalRate_dominate = 0;
    int32_t resistCrit_dominate = 0;
    int32_t guardian_dominate = 0;
    std::vector<int32_t> skill;
    std::vector<int32_t> extraSkill;
    std::vector<int32_t> startInvokeLuck;  // luck cards at the start of a battle
    int32_t reviveInit = 0;
    int32_t reviveLimit = 0;
    int32_t reviveStep = 0;
    float reviveGrowthTime = 0;
    float autoReviveInterval = 0;

    float fixAtkRate() const { return BattleSum(&Data::ExtraAttribute::percentAtk); }

    float realMoveSpeed() const { return moveSpeed * (1 + realAccelRate()); }
    int32_t realCritDamage() const { return Whole(critDamage, &Data::ExtraAttribute::critDamage); }
    int32_t realExpAutoAdd() const { return expAutoAdd + Sum(&Data::ExtraAttribute::expAutoAdd); }
    int32_t realResistCrit() const { return Whole(resistCrit, &Data::ExtraAttribute::resistCrit); }
    float realPickUpDis() const { return pickUpDis + Sum(&Data::ExtraAttribute::pickUpDis); }
    int32_t realExpRate() const { return Whole(expRate, &Data::ExtraAttribute::expRate); }
    int32_t realRefreshTime() const {
        return refreshTime + Sum(&Data::ExtraAttribute::talentExtraEnhancementRefreshTime);
    }
    int32_t realLuckRefreshTime() const { return luckRefreshTime + Sum(&Data::ExtraAttribute::talentExtraLuckRefresh); }
    float realBallistiSckillsScaleNo() const { return 100 * Sum(&Data::ExtraAttribute::ballistiSckillsScale); }
    int32_t realLuckWeightSR() const { return Sum(&Data::ExtraAttribute::lockWeightSR); }
    int32_t realLuckWeightSSR() const { return Sum(&Data::ExtraAttribute::lockWeightSSR); }
    int32_t realAddRevivePoint() const { return Sum(&Data::ExtraAttribute::addRevivePoint); }
    int32_t realReviveInit() const { return reviveInit; }
    int32_t realReviveLimit() const { return reviveLimit; }
    int32_t realReviveStep() const { return reviveStep + Sum(&Data::ExtraAttribute::extraReviveStep); }
    float realReviveGrowthTime() const { return reviveGrowthTime; }
    float realAutoReviveInterval() const {
        return autoReviveInterval / (1 + 0.01f * Sum(&Data::ExtraAttribute::autoReviveIntervalEfficiency));
    }
    float realTreasureOpenEfficiency() const { return 1 + Sum(&Data::ExtraAttribute::treasureOpenEfficiency); }
};

class SoldierAttributeDetail : public AttributeDetailClass {
public:
    Rank rank = Rank::Default;
    int32_t sp = 0;  // move speed
    int32_t criticdamage = 0;
    int32_t resistcritrate = 0;
    float call = 0;
    int32_t taunt = 0;
    int32_t num = 0;
    int32_t enhancementMaxTime = 0;
    std::vector<int32_t> battleSkill;
    std::vector<int32_t> summonSkill;

    // Unlike a hero's, of all records, also of those that battleInitAtk() holds already: a fight takes BattleSum().
    float fixAtkRate() const { return Sum(&Data::ExtraAttribute::percentAtk); }

    float realPercentHpRestoreBuffer() const { return Sum(&Data::ExtraAttribute::percentHpRestoreBuffer); }
    float realFollowDistance() const { return Sum(&Data::ExtraAttribute::addFollowDistance); }
    float realMoveSpeed() const { return (1 + realAccelRate()) * static_cast<float>(sp); }
    int32_t realCritDamage() const { return Whole(criticdamage, &Data::ExtraAttribute::critDamage); }
    int32_t realResistCrit() const { return Whole(resistcritrate, &Data::ExtraAttribute::resistCrit); }
    int32_t realSummonNum() const { return num + Sum(&Data::ExtraAttribute::num); }
    int32_t realTankNum() const { return taunt + Sum(&Data::ExtraAttribute::taunt); }
    int32_t realEnhancementMaxTime() const {
        return enhancementMaxTime + Sum(&Data::ExtraAttribute::enhancementMaxTime);
    }
    float realBallistiSckillsScale_Def() const { return Sum(&Data::ExtraAttribute::ballistiSckillsScale); }
    // An id that several records give stands there several times.
    std::vector<int32_t> realBattleSkill() const { return Skills(battleSkill, &Data::ExtraAttribute::battleSkill); }
    std::vector<int32_t> realSummonSkill() const { return Skills(summonSkill, &Data::ExtraAttribute::summonSkill); }

private:
    std::vector<int32_t> Skills(std::vector<int32_t> skills, std::vector<int32_t> Data::ExtraAttribute::*field) const;
};

}  // namespace VK_Base
