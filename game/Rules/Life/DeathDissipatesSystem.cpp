/*
 * Takes the length of each frame off Value.w of the monsters that the query finds, until it is no
 * longer above 0.
 */
#include "engine/Ecs/Systems.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

// Monsters without life fade away within a second, but for bosses.
class DeathDissipatesSystem final : public Engine::System {
    const Engine::Query m_fading = Engine::All<Varnok::MonsterTag, Varnok::AFPropertyColorComponent, HPZeroTag>()
                                       .None<Varnok::BossTag, Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(Engine::World&) override { Require(m_fading); }
    void Update(Engine::World& world) override {
        world.EachParallel(m_fading, [delta = world.Delta()](Varnok::AFPropertyColorComponent& colour) {
            // From 1, with frames of 0.25 seconds, it takes four. The last step may end a little
            // below 0, and from then on the value stays as it is.
            if (colour.Value.w > 0) colour.Value.w -= delta;
        });
    }
};
VARNOK_SYSTEM(DeathDissipatesSystem);

}  // namespace
}  // namespace VK_Battle
