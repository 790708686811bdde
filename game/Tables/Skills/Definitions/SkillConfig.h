#pragma once

#include "engine/Core/Math.h"
#include "engine/Ecs/Entity.h"
#include "game/Tables/Config/DataConfig.h"
#include "game/Tables/Skills/Definitions/KnockbackType.h"
#include "game/Tables/Skills/Definitions/SkillKind.h"

namespace Engine {
class CommandBuffer;
}
namespace Logic {
class tComponent;
}

// A skill. Times are in seconds. What it does is told by its kind, a class on this one; rows are shared by all who have
// the skill, also by jobs, and never change.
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
    float knockbackDuringTime = 0, knockbackMaxForce = 0;  // a push moves by 50 times their product
    VK_Battle::KnockbackType KnockbackType = VK_Battle::KnockbackType::SkillPos;
    bool canDisable = false;
    float disableTime = 1;
    bool canSlow = false;
    float slowRate = 20, slowTime = 1;

    virtual SkillKind Kind() const { return {}; }
    std::string skillTypeName() const;  // of its kind, "FireBallOneSkill"

    // --- What the kind makes of it. Bonuses of the unit come on top, in its runtime.
    float HpCheckLimit() const { return hpCheckLimit; }
    bool HasHpCheck() const { return hasHpCheck; }
    float HpRecover() const { return 1; }
    float AttackDistance() const { return Kind().AttackDistance.value_or(0); }
    float BulletSpeed() const { return Kind().BulletSpeed.value_or(1); }
    float DuringTime() const { return Kind().DuringTime.value_or(totalTime); }
    float CDTime() const { return cd; }
    float KnockBackForce() const { return knockbackMaxForce; }
    int32_t Penetration() const { return Kind().Penetration; }
    float DamageRateForPlayer() const { return damageRateForPlayer > 0 ? damageRateForPlayer : damageRate; }
    float StartByHpRate() const { return Kind().StartByHpRate.value_or(hpCheckLimit); }
    int32_t RunCount() const { return Kind().RunCount; }
    int32_t BeheadedHpRateByPenetration() const { return Kind().BeheadedHpRateByPenetration; }
    int32_t BeheadedDeadEffect() const { return Kind().BeheadedDeadEffect; }  // shown where it beheads; 0 for none
    SkillShowDetail GetSkillShowDetail() const;

    // --- Gives it to a unit, and takes it away again: now, or with the changes that the buffer collects. `id` is the
    // row of the unit, or -1 when nobody knows. Minds/Skills/SkillWays.h tells how.
    void executeSkill(Engine::Entity entity, int32_t id) const;
    void executeSkill(Engine::CommandBuffer& entityCommandBuffer, Engine::Entity entity, int32_t id) const;
    void RemoveSkill(Engine::Entity entity) const;
    void RemoveSkill(Engine::CommandBuffer& entityCommandBuffer, Engine::Entity entity) const;
    // A new runtime, without its row. Null for kinds without one, and for one that nobody has built yet: the log says
    // so, once.
    Engine::Ref<Logic::tComponent> CreateSkill() const;
    void DelaySound() const;  // plays `sound` after its delay

    // --- Texts; "未赋值" where a row names none
    std::string Names() const;
    std::string Des() const;
    std::string levelupDes() const;

    static const SkillConfig* Get(int32_t id) { return DataConfig::GetConfig<SkillConfig>(id); }
    // The rows of some ids, in their order; null for those without one.
    static std::vector<const SkillConfig*> Get(const std::vector<int32_t>& ids);

    static const Engine::FieldTable& Fields();

protected:
    // For the texts of kinds: how large its effect is, by the picture or by the body.
    SkillText Picture() const { return SkillText::Picture(effectId); }
    SkillText Body() const { return SkillText::Body(effectId); }
    // What nearly all attacks tell, with what else there is to tell.
    SkillTexts Hits(SkillText size, SkillTexts more = {}) const {
        more.damageRate = damageRate;
        more.repRadius = knockbackMaxForce;
        more.radius = size;
        return more;
    }
};

class SkillDataConfig : public DataConfigSerializationBase<SkillConfig> {
public:
    // The attack types of automatic and passive skills, by their ids: hits carry the id only.
    Engine::OrderedMap<int32_t, SkillConfig::AttackType> AttackTypes;

protected:
    void OnLoaded() override;
};
