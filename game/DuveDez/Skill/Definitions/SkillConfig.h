#pragma once

#include "engine/Core/Math.h"
#include "game/DuveDez/Config/DataConfig.h"
#include "game/DuveDez/Skill/Definitions/KnockbackType.h"

// A skill. Times are in seconds.
class SkillConfig : public SelcetCardBase {
public:
    using Table = class SkillDataConfig;

    // In the data, auto_ is "auto".
    enum class SkillType : int32_t { auto_ = 1, passive = 2, special = 3 };
    enum class AttackType : int32_t { auto_ = 1, passive = 2, special = 3 };
    friend const Engine::EnumNames& EnumNamesOf(SkillType);
    friend const Engine::EnumNames& EnumNamesOf(AttackType);
    ENGINE_NESTED_ENUM(SkillDamageBuff, int32_t, None = 0, Fire = 1)

    bool needDebugAI = false, isDamageSkill = false, canUpgrade = false;
    bool hasHpCheck = false;  // needs its owner's health to be low enough
    float hpCheckLimit = 1;
    bool canReActWhenSummon = true;
    bool isForceAddToGodSon = false;
    bool ultimateSkill = false;
    bool notUniqueActive = false;
    std::string levelup_des;  // key
    int32_t effectId = 0;
    std::string skillIcon;

    // What the unit says.
    bool talkOnce = false, isOccTalk = false;
    std::string talkPic;
    Engine::Vector2 talkPicOffset;
    float talkPicScale = 0, talkTime = 0;
    std::string talkText, nameText;  // keys

    SkillType skillType = {};
    AttackType attackType = {};
    bool hideDetail = false, showAttribute = false;
    bool isSharedCD = false;
    std::string des;  // key

    float soundDelay = 0;
    int32_t sound = 0;
    std::vector<int32_t> attackSoundList;  // one of them plays
    int32_t damageSound = 0;
    int32_t talkSound = 0, talkSound2 = 0;

    int32_t level = 1;
    int32_t nextLevelID = -1;
    int32_t weight = 0;  // of the card in a draw

    // Factors of damage; the second replaces the first against players when it is above 0.
    float damageRate = 0, damageRateForPlayer = 0, damageRateForBoss = 0;
    float headedBaseRate = 0;
    float cd = 0, startCd = 0;
    float attackStartupTime = 0, attackRecoveryTime = 0;
    int32_t skillAnimID = 3;
    float skillAnimTime = 1;
    int32_t aniToChanged = 0;
    bool canMoveWhenAttack = false;
    int32_t aniToChangedWhenMove = 0;

    // What a hit does beside its damage.
    SkillDamageBuff skillDamageBuff = SkillDamageBuff::None;
    float totalTime = 0, damageInterval = 0, damageRatePerInterval = 0;
    bool isKnockBack = false;
    float knockbackDuringTime = 0, knockbackMaxForce = 0;
    VK_Battle::KnockbackType KnockbackType = VK_Battle::KnockbackType::SkillPos;
    bool canDisable = false;
    float disableTime = 1;
    bool canSlow = false;
    float slowRate = 20, slowTime = 1;

    static const SkillConfig* Get(int32_t id) { return DataConfig::GetConfig<SkillConfig>(id); }
    // The rows of some ids, in their order; null for those without one.
    static std::vector<const SkillConfig*> Get(const std::vector<int32_t>& ids);

    static const Engine::FieldTable& Fields();
};

class SkillDataConfig : public DataConfigSerializationBase<SkillConfig> {
public:
    // The attack types of automatic and passive skills, by their ids: hits carry the id only.
    Engine::OrderedMap<int32_t, SkillConfig::AttackType> AttackTypes;

protected:
    void OnLoaded() override;
};
