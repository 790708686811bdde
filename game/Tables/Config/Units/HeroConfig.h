#pragma once

#include <memory>

#include "engine/Core/Math.h"
#include "game/Tables/Config/Attribute.h"
#include "game/Tables/Config/DataConfig.h"

class SkillConfig;
namespace VK_Base {
class HeroAttributeDetail;
}

// A hero: the unit that the player leads in battle.
class HeroConfig : public SerializationConfigBase {
public:
    using Table = class HeroDataConfig;

    std::string des;  // key
    VK_Base::Occupation profession = VK_Base::Occupation::Null;

    // Pictures, and where they stand on the screens.
    std::string picture, picture_Q;
    float spriteQOffsetX = 0, spriteQOffsetY = 0, spriteQScale = 0;
    float killOffsetX = 0, killOffsetY = 0, killScale = 0;
    std::string headIcon;

    // Effects of the body, its shadow, and of being summoned.
    int32_t effectId = 0, shadowID = 0;
    Engine::Vector2 shadowOffset, shadowScale;
    Engine::Vector3 effectOffset, cauterizeEffectOffset;
    int32_t summonHeadEffectId = 0;
    float summonHeadEffectX = 0, summonHeadEffectY = 0;
    int32_t summonFeetEffectId = 0;
    float summonFeetEffectX = 0, summonFeetEffectY = 0;

    // Points that bring the hero back to life: at first, at most, how many come at a time, and every how many seconds.
    int32_t reviveInit = 0, reviveLimit = 5, reviveStep = 1;
    float reviveGrowthTime = 5.5f;
    float autoReviveInterval = 3;

    // Rows of the sprite sheet, and how many seconds they play.
    int32_t dieRow = 4;
    float dieTime = 1;
    int32_t moveAnimRow = 2;
    float moveAnimTime = 1;

    std::vector<AttributeValue> attributeAdd;        // for the whole army, once the hero is in the temple
    Engine::OrderedMap<int32_t, std::string> skill;  // "a" marks those that the hero has from the start
    std::vector<int32_t> start_pool, elites_pool;    // luck cards offered at the start and after elites

    int32_t atk = 0, damageRate = 0;
    float moveSpeed = 0;
    int32_t criticalRate = 0, critDamage = 0;
    float hpRecover = 0;
    int32_t hp = 0, defentrate = 0, resistCrit = 0;
    float pickUpDis = 0;
    int32_t expRate = 0, expAutoAdd = 0, refreshTime = 0, luckRefreshTime = 0;

    // What the hero's command adds.
    int32_t atk_dominate = 0, hp_dominate = 0, damageRate_dominate = 0, defentRate_dominate = 0,
            criticalRate_dominate = 0, resistCrit_dominate = 0, guardian_dominate = 0;

    std::string atkRating, varnokRating, mobilityRating, auxiliaryRating;
    std::vector<int32_t> startSumNumPlus;  // further units at the start of a battle
    std::string heroCharacteristic;
    std::vector<int32_t> standbyVoice, MVPVoice;
    int32_t guardVoice = 0, freeVoice = 0, garrisonVoice = 0;
    float showOffsetX = 0, showOffsetY = 0, showScale = 0;

    float pkAtk = 0, trialRate = 0;     // factors against players and in the trial
    float pkKnock = 0, trialKnock = 0;  // knock-back taken off there
    bool bLock = false;                 // not in the game yet

    static const HeroConfig* Get(int32_t id) { return DataConfig::GetConfig<HeroConfig>(id); }
    static int32_t AllBlockCount();

    // Null for skills without a row.
    std::vector<const SkillConfig*> battleSkills() const;
    std::shared_ptr<VK_Base::HeroAttributeDetail> GetHeroAttributeDetail() const;

    static const Engine::FieldTable& Fields();
};

class HeroDataConfig : public DataConfigSerializationBase<HeroConfig> {
public:
    Engine::Vector3 uiHealthOffset;  // of the health bar

    static const Engine::FieldTable& Fields();
};
