#pragma once

#include <cstdint>

namespace AI {

// What skills and cards add to the skills of the player's side during a battle. Rates are percentages.
struct SkillExtAttribute {
    float mDistanceRate = 0, mBulletSpeedRate = 0;
    int32_t mBulletAmount = 0;
    float mDuringTimeRate = 0, mCDRate = 0, mKnockBackForceRate = 0;
    int32_t mPenetration = 0;
};
struct SkillExtAttributeData {
    static inline SkillExtAttribute msFriendExtAttribute;
    static void InitClear() { msFriendExtAttribute = {}; }
};

}  // namespace AI
