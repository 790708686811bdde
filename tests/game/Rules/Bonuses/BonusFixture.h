/*
 * Turns the state of a unit into a list of named numbers and writes the difference of two such
 * lists as a short text. Tests take Of before and after a bonus and compare the text of Changes
 * with what they expect, so a change in a number they didn't think of fails too.
 */
#pragma once

#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Tables/Skills/SkillFixture.h"

// What a bonus has changed on a unit, as a text.
class BonusTest : public SkillTest {
protected:
    using Numbers = std::vector<std::pair<const char*, float>>;

    // Mostly the parts which bonuses add, not the final values. The order is fixed, as Changes
    // compares by index and writes in this order.
    static Numbers Of(Entity unit) {
        const auto& fight = Get<VK_Battle::AttributeDataComponent>(unit);
        const auto& health = Get<Varnok::HealthComponent>(unit);
        const auto& speed = Get<Varnok::SpeedComponent>(unit);
        return {{"attack", fight.atkFixValue},
                {"strikes", fight.strikesFixValue},
                {"damage", fight.increasedDamageFixValue},
                {"strike damage", fight.strikesDamageFixValue},
                {"protection", fight.damageReductionFixValue},
                {"calm", fight.strikesCounteractFixValue},
                {"effects", fight.ballistiSckillsScale},
                {"limit", static_cast<float>(health.limit())},
                {"life", static_cast<float>(health.current)},
                {"healing", health.heal},
                {"speed", speed.accelRate},
                {"size", Get<Engine::LocalTransform>(unit).Scale}};
    }
    // "attack +10, life -100", in hundredths.
    static std::string Changes(const Numbers& before, const Numbers& now) {
        std::string text;
        for (size_t i = 0; i < now.size(); ++i) {
            // Rounding first hides the noise of floats: a change of 0.004 becomes 0 and is
            // skipped, one of 0.496 is written as 0.5.
            const float change = std::round((now[i].second - before[i].second) * 100) / 100;
            if (change == 0) continue;
            text +=
                Engine::Format("{0}{1} {2}{3}", text.empty() ? "" : ", ", now[i].first, change > 0 ? "+" : "", change);
        }
        return text;
    }
};
