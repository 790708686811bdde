#pragma once

#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_Battle {

// A skill as a unit has it: what its row says, and how far it has come. Times are seconds.
struct SkillBaseData {
    int32_t id = 0, effectId = 0;
    SkillConfig::SkillType skillType{};
    SkillConfig::AttackType attackType{};
    float cd = 0;
    float damageRate = 0, damageRateForPlayer = 0, damageRateForBoss = 0;
    float timer = 0, startCd = 0;
    int32_t aniToChange = 0;
    float attackStartupTime = 0, attackRecoveryTime = 0;
    float attackStartupTimer = 0, attackRecoveryTimer = 0;
    bool isChangeAni = false;  // the start-up has begun
    bool canMoveWhenAttack = false;
    int32_t aniToChangedWhenMove = 0;
    SkillConfig::SkillDamageBuff skillDamageBuff{};
    float totalTime = 0, damageInterval = 0, damageRatePerInterval = 0;
    bool isKnockBack = false;
    float knockbackDuringTime = 0, knockbackMaxForce = 0;
    VK_Battle::KnockbackType KnockbackType{};
    bool canDisable = false;
    float disableTime = 0;
    bool canSlow = false;
    float slowRate = 0, slowTime = 0;
    float soundDelay = 0;
    int32_t sound = 0;
    float skillAnimTime = 0;
    int32_t beheadedHpRateByPenetration = 0;
    float headedBaseRate = 0;
};

}  // namespace VK_Battle
