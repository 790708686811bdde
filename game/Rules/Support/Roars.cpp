/*
 * Ends roars and the effects of storming ahead when their time is up, and speeds up monsters that
 * a wolf's roar touches. WolfRoarTouches is the rule that HitEffectSystem runs for the wolf; the
 * other two effects share CompanionSystem and differ only by their overload of IsOver. Nothing is
 * destroyed here: what is over gets RemoveTag through a command buffer.
 */
#include "game/Rules/Support/Roars.h"

#include "game/Rules/Bonuses/Grants.h"
#include "game/Rules/Hits/HitEffects.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Engine::World;
using VK_Base::WolfRoarComponent;

struct WolfRoarTouches : SingleHits<WolfRoarComponent, &WolfRoarComponent::isAttached> {
    explicit WolfRoarTouches(World& world) : SingleHits(world), m_delta(world.Delta()) {}

    bool Strikes(const HitEffect<WolfRoarComponent>& roar) const {
        WolfRoarComponent& own = roar.Own;
        if (own.fatherEntity.IsNull() || own.timer > own.effectDuringTime) {
            roar.Commands.Add<Varnok::RemoveTag>(roar.Self);
            roar.Commands.Add<WolfRoarDoneTag>(own.fatherEntity);
            return false;
        }
        // The time also runs for a roar that is only seen, so it is added before the question
        // whether monsters are touched.
        own.timer += m_delta;
        return SingleHits::Strikes(roar) && own.isAttachedToOtherMonster;
    }
    static bool Means(const World& world, Entity touched) { return world.Has<Varnok::MonsterTag>(touched); }
    static void Touch(const HitEffect<WolfRoarComponent>& roar, Entity monster) {
        roar.Commands.Append(monster, Faster(roar.Own.speed, roar.Own.duringTime));
    }

private:
    float m_delta;
};
VARNOK_SYSTEM_AS("WolfRoarEffectSystem", HitEffectSystem<WolfRoarTouches>);

// --- Those that are only seen

bool IsOver(const World& world, BerserkerRoarComponent& roar) {
    // The old value is compared, so the effect lasts one update past zero: with 0.01 left and a
    // step of 0.02 it stays at -0.01, and goes on the next update.
    return std::exchange(roar.lifeTime, roar.lifeTime - world.Delta()) < 0 || world.Has<HPZeroTag>(roar.parent);
}
bool IsOver(const World& world, RushEffectComponent& rush) {
    rush.timer += world.Delta();
    return rush.timer > rush.duringTime || rush.fatherEntity.IsNull() || world.Has<Varnok::GhostTag>(rush.fatherEntity);
}

template <class E>
class CompanionSystem final : public Engine::System {
    // What is already marked stays out, so it is not timed or marked again.
    const Engine::Query m_effects = Engine::All<E>().template None<Varnok::RemoveTag>();

    void Create(World&) override { Require(m_effects); }
    void Update(World& world) override {
        if (world.Delta() <= 0) return;
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        // Effects are visited in parallel, so tags go into the buffer and not straight into the
        // world.
        world.EachParallel(m_effects, [&](Entity effect, E& own) {
            if (IsOver(world, own)) commands.Add<Varnok::RemoveTag>(effect);
        });
    }
};
VARNOK_SYSTEM_AS("BerserkerRoarEffectSysytem", CompanionSystem<BerserkerRoarComponent>);
VARNOK_SYSTEM_AS("RushEffectSytem", CompanionSystem<RushEffectComponent>);

}  // namespace
}  // namespace VK_Battle
