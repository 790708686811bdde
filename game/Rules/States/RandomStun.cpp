/*
 * Counts time on each stunning area and lets a round of touches through whenever the interval has
 * passed. A touched unit that has a HitBuffer then gets a hit in which only the stun and its
 * length are set.
 */
#include "game/Rules/States/RandomStun.h"

#include "game/Rules/Hits/HitEffects.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::World;

struct RandomStunTouches : HitRule<RandomStunComponent> {
    static constexpr bool OncePerTarget = false;
    explicit RandomStunTouches(const World& world) : m_delta(world.Delta()) {}

    bool Strikes(const HitEffect<RandomStunComponent>& area) const {
        RandomStunComponent& own = area.Own;
        own.timer += m_delta;
        // The timer must exceed the interval: with an interval of 2, a frame that ends at exactly
        // 2 still waits.
        if (own.timer <= own.interval) return false;
        own.timer = 0;
        return true;
    }
    static bool Means(const World& world, Entity touched) { return world.Has<HitBuffer>(touched); }
    static void Touch(const HitEffect<RandomStunComponent>& area, Entity unit) {
        area.Commands.Append(unit, HitBuffer{{.canDisable = true, .disableTime = area.Own.stunnedTime}});
    }

private:
    float m_delta;
};
VARNOK_SYSTEM_AS("RandomStunSystem", HitEffectSystem<RandomStunTouches>);

}  // namespace
}  // namespace VK_Battle
