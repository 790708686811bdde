#pragma once

#include <cstdint>

#include "engine/Core/Enum.h"
#include "engine/Core/Math.h"
#include "engine/Core/Numbers.h"

namespace Varnok {

// The life of a unit.
struct HealthComponent {
    bool bHideUIBar = false;  // the bar above the unit never shows
    bool fullShow = false;    // it shows even when nothing is missing
    int32_t current = 0;
    float limitFixValue = 0;  // on top of the limit, in percent
    int32_t limitValue = 0;
    float heal = 0;  // on top of each healing, in percent

    int32_t limit() const {
        return Engine::Truncate<int32_t>((limitFixValue * 0.01f + 1) * static_cast<float>(limitValue));
    }
    int32_t PartOfLimit(int32_t percent) const {
        return Engine::Truncate<int32_t>(static_cast<float>(int64_t(percent) * limit()) * 0.01f);
    }
    void SetLimit(int32_t value) { limitValue = value; }
    void FixMaxHp(float percentage) { limitFixValue += percentage; }
};
// What the bar takes for full: limitFix + limitRate * limit.
struct HealthCommonComponent {
    float limitRate = 1, limitFix = 0;
    float healRate = 1, healFix = 0;
};

ENGINE_ENUM(HealthAdjustType, int32_t, Damage = 0, CritDamage = 1, Heal = 2, CritHeal = 3)
// A number that flies up from the unit.
struct HealthFigureBufElement {
    static constexpr int BufferRoom = 10;
    HealthAdjustType adjustType = HealthAdjustType::Damage;
    int32_t adjustValue = 0;
    Engine::Vector3 position;
};

}  // namespace Varnok
