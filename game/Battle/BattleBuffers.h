#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/Core/OrderedMap.h"
#include "game/Account/Data/ExtraAttribute.h"
#include "game/Framework/Data/Lifetime.h"

class BossBuffConfig;

namespace VK_Base {

class HeroAttributeDetail;
class SoldierAttributeDetail;

// What the place of a battle gives to the player's units: part of InGamingData. On boss maps, in arenas, trials and the
// battle royale the set-up calls ApplyBossBuffers; the screen that starts the battle has chosen the rows.
class BattleBuffers {
public:
    struct AttributeData {
        int32_t mAttributeID = 0;
        int32_t m_nValue = 0;
        float m_fValue = 0;
    };
    using Target = AffectAttributeTargetType;
    using Records = std::array<std::shared_ptr<Data::ExtraAttribute>, static_cast<size_t>(Target::eMax)>;

    static inline std::vector<const BossBuffConfig*>& mBossBuffConfigList = PerSession();
    static inline Engine::OrderedMap<Target, std::vector<AttributeData>>& mAttributeAffectList = PerSession();
    // More damage, in percent, by skills of the first and of the second kind.
    static inline bool& IsNeedAffectDamage = PerSession();
    static inline int32_t& mTotalJinZanDamageRate = PerSession();
    static inline int32_t& mTotalYanZanDamageRate = PerSession();

    // All of the below, for the units of the account.
    static void ApplyBossBuffers();

    static void InitReadyBossBuffer();
    static void InitAllBossBufferAffectSkillDamage();
    static Records ReadyAllMapAffect();  // a record for each target
    static void InitAppendToExtraAttribute(Data::ExtraAttribute& block, const std::vector<AttributeData>& changes);
    // Those that are for the unit.
    static void AppendHeroBossBuffer(HeroAttributeDetail& detail, const Records& allList);
    static void AppendSoldierBossBuffer(SoldierAttributeDetail& detail, const Records& allList);
};

}  // namespace VK_Base
