#pragma once

#include <memory>

#include "engine/Core/Math.h"
#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

class SkillConfig;
namespace VK_Base {
class SoldierAttributeDetail;
}

// A kind of soldier: summoned in groups during a battle, and offered as a card there.
class SoldierConfig : public SelcetCardBase {
public:
    using Table = class SoldierDataConfig;

    std::vector<std::string> skill;  // on the description screen, "id:star"
    VK_Base::Occupation profession = VK_Base::Occupation::Null;
    std::string aiResource;  // behaviour tree
    IntMap fragment;         // pieces that make one
    Rank rank = Rank::Default;
    float reviveParam = 0;
    std::string des;  // key

    std::string picture, picture_Q;
    int32_t effectId = 0, shadowID = 0;
    Engine::Vector2 shadowOffset, shadowScale;
    Engine::Vector3 effectOffset, cauterizeEffectOffset;
    int32_t dieEffectId = 0;
    Engine::Vector3 dieEffectOffset;
    float dieEffectTime = 0;
    Engine::Vector3 uiHealthOffset;
    int32_t underAttackEffectId = 0;
    int32_t dieRow = 4;
    float dieTime = 1;
    int32_t moveAnimRow = 2;
    float moveAnimTime = 1;
    int32_t summonHeadEffectId = 0;
    float summonHeadEffectX = 0, summonHeadEffectY = 0, summonHeadEffectTime = 0;
    int32_t summonFeetEffectId = 0;
    float summonFeetEffectX = 0, summonFeetEffectY = 0, summonFeetEffectTime = 0;
    float banOffsetX = 0, banOffsetY = 0, banScale = 0;

    std::vector<AttributeValue> attributeAdd;  // for the whole army, once the soldier is in the temple
    // Those of his last star, for screens and tests. In battle he has what the rows of StarDataConfig give him.
    std::vector<int32_t> battleSkill, summonSkill;

    // Pictures, and where they stand on the screens.
    std::string headIconStr, bustStr, backgroundPic;
    float pictureOffsetX = 0, pictureOffsetY = 0, pictureScale = 0;
    float poolOffsetX = 0, poolOffsetY = 0, poolScale = 0;
    float chooseOffsetX = 0, chooseOffsetY = 0, chooseScale = 0;
    float showOffsetX = 0, showOffsetY = 0, showScale = 0;
    std::string SSRspriteShow;
    float SSRspriteOffsetX = 0, SSRspriteOffsetY = 0;
    std::string spriteQShow;
    float spriteQOffsetX = 0, spriteQOffsetY = 0, spriteQScale = 0;
    float killOffsetX = 0, killOffsetY = 0, killScale = 0;

    IntMap formula;
    std::vector<int32_t> enhancementList;  // upgrade cards
    int32_t enhancementMaxTime = 0;        // how many a battle allows
    std::vector<int32_t> pool;
    int32_t weight = 0;  // of the card in a draw
    IntMap awakenweight;

    std::vector<float> ai;
    float hateRadius = 0;
    int32_t num = 0;  // units that one summoning brings
    int32_t atk = 0;
    float finalMoveRange = 0, massRadius = 0, followRadius = 0, followRefreshTime = 0, followSpeedFix = 0;

    int32_t damagerate = 0, criticalrate = 0, sp = 0, criticdamage = 0;
    float hpRecover = 0;
    int32_t hp = 0, defentrate = 0, resistcritrate = 0;
    float call = 0;
    int32_t taunt = 0;  // draws enemies

    std::string atkrating, varnokrating, mobilityrating, auxiliaryrating;
    float soundDelay = 0;
    int32_t sound = 0;                    // of an attack
    std::string featureText, summonText;  // keys
    std::vector<int32_t> standbyVoice, MVPVoice;

    float pkAtk = 0;
    std::vector<int32_t> removeSkill;  // banned against players and in the trial
    float trialRate = 0, pkKnock = 0, trialKnock = 0;
    std::string TrialCost;  // "item:count"
    int32_t remotePt = 0;   // below 1 for fighters at close range
    bool bLock = false;     // not in the game yet

    static const SoldierConfig* Get(int32_t id) { return DataConfig::GetConfig<SoldierConfig>(id); }
    static int32_t AllBlockCount();

    std::string describe() const;
    const std::string& headIcon() const { return headIconStr; }
    const std::string& bust() const { return bustStr; }
    // Null for skills without a row.
    std::vector<const SkillConfig*> battleSkills() const;
    std::vector<const SkillConfig*> summonSkills() const;
    // With the skills of the star that the player's soldier has, or of star 50 for an enemy's.
    std::shared_ptr<VK_Base::SoldierAttributeDetail> GetSoldierAttributeDetail() const;
    std::shared_ptr<VK_Base::SoldierAttributeDetail> GetMonsterSoldierAttributeDetail() const;

    static const Engine::FieldTable& Fields();
};

class SoldierDataConfig : public DataConfigSerializationBase<SoldierConfig> {
public:
    Engine::OrderedMap<VK_Base::Occupation, std::string> OccupationIcon;

    static const Engine::FieldTable& Fields();
};

ENGINE_ENUM(SoldierEnhancementType, int32_t, Attribute = 1, Num = 2)

// A card that makes a kind of soldier better for one battle.
class SoldierEnhancementConfig : public SelcetCardBase {
public:
    using Table = class SoldierEnhancementDataConfig;

    int32_t soldierId = 0;
    std::string des;  // key
    std::vector<AttributeBonus> attribute;
    std::string nameDes;  // key
    std::string IconStr;
    int32_t weight = 0;  // of the card in a draw
    SoldierEnhancementType soldierEnhancementType = {};
    int32_t num = 0;  // further units
    int32_t atk = 0, strikes = 0, increasedDamage = 0, strikesDamage = 0, damageReduction = 0, strikesCounteract = 0,
            extraSpeed = 0, maxHp = 0, healFix = 0;
    int32_t skillId = -1;
    float skillKeepTime = -1;
    std::vector<int32_t> luck;  // luck cards that it opens
    std::vector<std::string> formula;
    bool ultimateSkill = false;
    int32_t numberOfTimes = 0;

    std::string Des() const;
    std::string NameDes() const;
    const std::string& Icon() const { return IconStr; }

    static const Engine::FieldTable& Fields();
};
class SoldierEnhancementDataConfig : public DataConfigSerializationBase<SoldierEnhancementConfig> {};

// How a card's draw weight depends on the number of soldiers of its rank in the field. The id is the hero's level.
class SoldierWeightConfig : public SerializationConfigBase {
public:
    using Table = class SoldierWeightDataConfig;

    // "0:3:10": weight 10 while there are 0 to 3. For the ranks Rare, Epic and Legend, and again for Tamsin.
    struct WeightData {
        int32_t numLimitMin = 0, numLimitMax = 0, fixWeight = 0;
        friend bool FromText(std::string_view text, WeightData& weight);
    };
    std::vector<WeightData> Rweight, SRweight, SSRweight;
    std::vector<WeightData> RweightTiangong, SRweightTiangong, SSRweightTiangong;

    static const SoldierWeightConfig* Get(int32_t id) { return DataConfig::GetConfig<SoldierWeightConfig>(id); }
    // For the hero and the soldiers of the battle under way. 0 for other ranks.
    int32_t TotalConfigWeight(Rank rank) const;
    static int32_t TotalRankCount(Rank rank);

    static const Engine::FieldTable& Fields();
};
class SoldierWeightDataConfig : public DataConfigSerializationBase<SoldierWeightConfig> {};

// What a soldier has with a number of stars.
class StarConfig : public SerializationConfigBase {
public:
    using Table = class StarDataConfig;

    int32_t level = 0;  // the number of stars
    int32_t soldier = 0;
    std::string des;
    IntMap item, reward;                            // cost and reward
    std::vector<int32_t> summonSkill, battleSkill;  // used when summoned; used in battle
    std::vector<AttributeBonus> attribute_all;
    std::string skilldes;
    std::vector<int32_t> AssistanceSkill;
    std::string ActiveSkill;

    static const Engine::FieldTable& Fields();
};
class StarDataConfig : public DataConfigSerializationBase<StarConfig> {
public:
    const StarConfig* GetTaskByIdAndNum(int32_t soldierID, int32_t num) const;
};
