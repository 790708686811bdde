/*
 * Sets the depth of entities from their layer settings. The system writes z in place, in parallel,
 * and leaves x and y alone; with an adjustMode other than the two tested, z stays as it is.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Entity, Engine::LocalTransform, Engine::World;

// What stands lower on the screen is in front. Agents of the avoidance get their depth there.
class LayerAutoYZSystem final : public Engine::System {
    const Engine::Query m_Query = All<LayerAutoYZComponent, LocalTransform>().None<OrcaAgentTag, RemoveTag, GhostTag>();

    void Create(World&) override { Require(m_Query); }
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_Query, [&](Entity entity, const LayerAutoYZComponent& layer, LocalTransform& place) {
            Engine::Vector3& at = place.Position;
            if (layer.adjustMode == LayerAdjustMode::FixedZ) at.z = layer.z;
            if (layer.adjustMode == LayerAdjustMode::OffsetYZ) at.z = layer.ComputeZ(at.x, at.y);
            // The removal is queued, because the query is still being walked. After playback the
            // entity no longer matches and keeps its last z. With another autoMode, z is worked
            // out again in the next update.
            if (layer.autoMode == LayerAutoMode::Once) commands.Remove<LayerAutoYZComponent>(entity);
        });
    }
};
VARNOK_SYSTEM(LayerAutoYZSystem);

}  // namespace
}  // namespace Varnok
