/*
 * Runs the darkness for whoever carries an EclipsesComponent and makes monsters outside the light
 * faster in pulses. Each update first goes through the owners, where two clocks run: one for the
 * next pulse, one for the end of the darkness. The pulse found there is then used once for the
 * monsters. Changes go through the command buffer, so they take effect only when it is played
 * back.
 */
#include "game/Rules/States/Eclipses.h"

#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "engine/Ecs/Transforms.h"
#include "game/Account/State/BattleFormData.h"
#include "game/Rules/Bonuses/Grants.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {
namespace {

using Engine::Entity, Engine::Vector2;

class EclipsesJobSystem final : public Engine::System {
    const Engine::Query m_eclipses = Engine::All<EclipsesComponent>();
    const Engine::Query m_MonsterQuery =
        Engine::All<Varnok::MonsterTag, Engine::LocalTransform, Varnok::HealthComponent>()
            .None<Varnok::RemoveTag, HPZeroTag>();

    void Create(Engine::World&) override { Require(m_eclipses); }

    void Update(Engine::World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        const EclipsesComponent* pulse = nullptr;  // one at a time, that of the last
        for (const Entity owner : world.Entities(m_eclipses)) {
            auto& eclipse = world.Get<EclipsesComponent>(owner);
            if (eclipse.addIntervalTimer >= eclipse.addInterval) {
                eclipse.addIntervalTimer = 0;
                // The pointer outlives the loop; that works because the removal below is deferred
                // and the component stays in place until playback.
                pulse = &eclipse;
            }
            if (eclipse.timer >= eclipse.duringTime) {
                // The exchange lets the fade start just once. With duringTime 10 and
                // eclipsesZeroTime 2 it starts at 10 and the component goes at 12; pulses go on in
                // between.
                if (!std::exchange(eclipse.isStartZero, true)) Lighten(eclipse.eclipsesZeroTime);
                if (eclipse.timer >= eclipse.duringTime + eclipse.eclipsesZeroTime)
                    commands.Remove<EclipsesComponent>(owner);
            }
            eclipse.timer += world.Delta();
            eclipse.addIntervalTimer += world.Delta();
        }
        if (!pulse || pulse->area.x == 0) return;
        const Vector2 light = Varnok::PlayerSelfDatabase::Position();
        const auto faster = Faster(pulse->speedRate, pulse->addInterval);
        world.EachParallel(m_MonsterQuery,
                           [&, area = pulse->area](Entity monster, const Engine::LocalTransform& place) {
                               const Vector2 away = glm::abs(Vector2(place.Position) - light);
                               // One axis is enough to be outside, as the light is a rectangle.
                               // With area (5, 3), a distance of (4, 2) is inside and (4, 3) is
                               // outside, since the edge counts as dark.
                               if (away.x >= area.x || away.y >= area.y) commands.Append(monster, faster);
                           });
    }

    static void Lighten(float seconds) { VK_UI::BattleScreen::FadeTint(VK_UI::ScreenTint::Eclipses, 0, seconds); }
};
VARNOK_SYSTEM(EclipsesJobSystem);

}  // namespace
}  // namespace VK_Battle
