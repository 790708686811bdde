/*
 * Adds the bonuses of one skill row to a static set of attributes shared by the friend side, and
 * takes the same amounts off again when the buffer is removed. mbAdd remembers that this instance
 * has added its share.
 */
#include "game/DuveDez/AI/Skills/SkillBuffer.h"
#include "game/DuveDez/Skill/Definitions/AttributeBufferSkills.h"
#include "game/DuveDez/Skill/SkillExtAttribute.h"

// Skills that change the skills of the player's side.
namespace AI::SkillAI {

class AffectFriendBufferSkillAI final : public SkillBuffer {
    bool mbAdd = false;

    void InitStart(Entity) override {
        if (!OwnerIsFriendOrFriendMonster()) return;
        mbAdd = true;
        Add(1);
    }
    void RemoveBuffer(Entity) override {
        // Cleared before the subtraction, so a second removal, or one after a start refused for a
        // unit of another side, leaves the shared totals alone.
        if (std::exchange(mbAdd, false)) Add(-1);
    }
    void Add(int32_t times) const {
        const auto& skill = Config<AffectFriendBufferSkill>();
        SkillExtAttribute& side = SkillExtAttributeData::msFriendExtAttribute;
        const auto rate = static_cast<float>(times);
        side.mDistanceRate += skill.mDistance * rate;
        side.mBulletSpeedRate += skill.mBulletSpeed * rate;
        side.mBulletAmount += skill.mBulletAmount * times;
        side.mDuringTimeRate += skill.mDuringTimeRate * rate;
        side.mCDRate += skill.mCDRate * rate;
        side.mKnockBackForceRate += skill.mKnockBackForceRate * rate;
        side.mPenetration += skill.mPenetration * times;
    }
};

}  // namespace AI::SkillAI

ENGINE_REGISTER(AI::SkillAI::AffectFriendBufferSkillAI, AI::SkillBuffer);
