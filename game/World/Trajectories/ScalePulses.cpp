/*
 * Plays a size pulse on entities that carry a ScaleTag. Each update adds the frame time to the
 * pulse, asks one of the two Grow overloads for the size at that moment, and multiplies it by the
 * entity's own scale. When Grow reports the last size, the tag is removed through the
 * end-of-simulation command buffer, and a new tag starts the next pulse.
 */
#include "game/World/Trajectories/ScalePulses.h"

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/DataStorers.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::Query, Engine::World;

ENGINE_REGISTER(ScaleLinearAuthoring, Authoring);
const Engine::Baker<ScaleLinearAuthoring> ScaleLinearBaker([](const ScaleLinearAuthoring& from, World& world,
                                                              Entity to) {
    world.Add(to, ScaleLinearComponent{from});
});

// These give the size at this moment, and whether it is the last one.
std::pair<float, bool> Grow(ScaleLinearComponent& pulse) {
    // With the default times and limits, 0.05 s into growing gives part 0.5 and size 1.5. A length
    // of 0 counts as over at once, so the division never sees it.
    const float length = pulse.shrink ? pulse.shrinkTime : pulse.expandTime;
    const bool over = pulse.time >= length;
    const float part = over ? 1 : pulse.time / length;
    const float size = pulse.shrink ? Engine::Lerp(pulse.expandLimit, pulse.shrinkLimit, part)
                                    : Engine::Lerp(1, pulse.expandLimit, part);
    if (over) pulse.time = 0;
    // The end of growing only switches to shrinking. The pulse is over when shrinking ends, which
    // flips this back to false.
    if (over) pulse.shrink = !pulse.shrink;
    return {size, over && !pulse.shrink};
}
std::pair<float, bool> Grow(ScaleCurveComponent& pulse, const Engine::Curve& curve) {
    const bool over = pulse.time >= pulse.limit;
    const float size = curve.Evaluate(over ? pulse.limit : pulse.time);
    if (over) pulse.time = 0;
    return {size, over};
}

class ScaleSystem final : public Engine::System {
    const Query m_all = All<LocalTransform, ScaleTag>().None<RemoveTag, IgnoreScaleTag>();
    const Query m_curves = m_all.All<ScaleCurveComponent>(), m_linear = m_all.All<ScaleLinearComponent>();

    void Create(World&) override { Require(m_all); }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        const auto show = [&](Entity entity, LocalTransform& place, auto& pulse, auto&&... curve) {
            // Taken only once, before the scale is first overwritten. Later pulses multiply the
            // same value, so they don't build on each other.
            if (pulse.own <= 0) pulse.own = place.Scale;
            pulse.time += world.Delta();
            const auto [size, over] = Grow(pulse, curve...);
            place.Scale = size * pulse.own;
            if (over) commands.Remove<ScaleTag>(entity);
        };
        const auto curve = CurveDataManager::GetCurveData(0);
        if (curve)
            world.EachParallel(m_curves, [&](Entity entity, LocalTransform& place, ScaleCurveComponent& pulse) {
                show(entity, place, pulse, curve->curve);
            });
        world.EachParallel(m_linear, [&](Entity entity, LocalTransform& place, ScaleLinearComponent& pulse) {
            // An entity with both components follows the curve while there is one. Without this
            // test its scale would be written twice.
            if (!curve || !world.Has<ScaleCurveComponent>(entity)) show(entity, place, pulse);
        });
    }
};
VARNOK_SYSTEM(ScaleSystem);

}  // namespace
}  // namespace Varnok
