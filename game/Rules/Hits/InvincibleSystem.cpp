/*
 * Sets the colour of units that match the query while their invincibility runs, then hands the
 * colour back and marks the end with a tag. The tint is looked up once, before the parallel loop,
 * which only reads it. Each unit's own times decide between tint and end, and the tag goes through
 * the command buffer because adding a component during the walk would change what is being walked.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Records/RunDown.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using namespace Varnok;
using Engine::Buffer, Engine::Entity, Engine::Vector4;

Vector4 InvincibleColour() {
    const auto* rates = DamageRateConfig::Get();
    const Engine::Colour colour = rates ? rates->invincibleColor : Engine::Colour{0, 0, 0, 0};
    // A missing table and a colour with zero alpha both end up in the white fallback.
    if (colour.a > 0) return {colour.r, colour.g, colour.b, colour.a};
    LOG::logWarn("no colour for invincible units");  // they would vanish
    return {1, 1, 1, 1};
}

// Tints units while they are invincible, and says when that is over.
class InvincibleSystem final : public Engine::System {
    const Engine::Query m_InvincibleJobQuery =
        Engine::All<InvincibleTag, invincibleBuffer, AFPropertyColorComponent>().None<RemoveTag, GhostTag>();
    // Empty until the first update; keeping the result also keeps the warning from being logged
    // every frame.
    std::optional<Vector4> m_InvincibleColor;

    void Create(Engine::World&) override { Require(m_InvincibleJobQuery); }

    void Update(Engine::World& world) override {
        if (!m_InvincibleColor) m_InvincibleColor = InvincibleColour();
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_InvincibleJobQuery,
                           [&](Entity unit, Buffer<invincibleBuffer> times, AFPropertyColorComponent& colour) {
                               // A unit without running times keeps its colour and gets no tag.
                               if (times.IsEmpty()) return;
                               if (!RunDown(times, world.Delta())) {
                                   colour.Value = *m_InvincibleColor;
                                   return;
                               }
                               // A lasting colour change of the unit's own wins over plain white,
                               // so the end of the tint doesn't wipe it out.
                               const auto* own = world.Find<ColorChangedComponent>(unit);
                               colour.Value = own ? own->currentColor : Vector4(1, 1, 1, 1);
                               commands.Add<InvincibleCompleteTag>(unit);
                           });
    }
};
VARNOK_SYSTEM(InvincibleSystem);

}  // namespace
}  // namespace VK_Battle
