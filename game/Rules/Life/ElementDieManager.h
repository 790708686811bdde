#pragma once

#include <functional>
#include <ranges>

#include "game/Rules/Life/DieComponents.h"
#include "game/World/Records/LifeMarks.h"

namespace Varnok {

// Declares units dead: DieTag at once, then the event DoDie, which plays out the death and removes the unit. Main
// thread only.
class ElementDieManager {
public:
    // Called once, when the unit has finished dying.
    using DeadCallback = std::function<void(int32_t classifyID, int32_t uniqueID, Engine::Entity entity)>;

    struct DeadElement {
        int32_t m_ClassifyID = -1, m_UniqueID = -1;
        Engine::Entity m_Entity{};
        DeadCallback m_DeadFunc{};
    };

    static void Die(Engine::Entity entity);
    static void Die(int32_t uniqueID);
    static void Die(const DeadElement& element);
    // Only for units with a DieComponent, which keeps the argument for the event of their death.
    static void Die(Engine::Entity entity, const DieEventExtraArg& arg);
    static void Die(int32_t uniqueID, const DieEventExtraArg& arg);
    // Entities or unique ids, one after the other.
    template <std::ranges::input_range R, class... A>
    static void Die(const R& units, const A&... arg) {
        for (const auto& unit : units) Die(unit, arg...);
    }

    // The last one for an id counts.
    static void RegisterDead(const DeadElement& element);
    static void InformDead(int32_t uniqueID);
    static void Exit();
};

// Marks units that have just been hit.
class ElementHitManager {
public:
    static void Hit(Engine::Entity entity);
    static void Hit(int32_t uniqueID);
    template <std::ranges::input_range R>
    static void Hit(const R& units) {
        for (const auto& unit : units) Hit(unit);
    }
};

}  // namespace Varnok
