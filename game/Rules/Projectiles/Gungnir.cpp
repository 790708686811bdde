#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Motion/Flights.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::Vector3, Engine::World;

struct GungnirHits : HitRule<GungnirComponent> {
    static constexpr bool OncePerTarget = true;

    explicit GungnirHits(World& world) : m_world(world) {
        if (const auto camera = Varnok::CameraManager::MainCamera()) {
            const Engine::Camera view = camera->Current();
            m_low = view.ViewportToWorld({0, 0, 0});
            m_high = view.ViewportToWorld({1, 1, 0});
        }
    }

    bool Strikes(const HitEffect<GungnirComponent>& spear) const {
        GungnirComponent& own = spear.Own;
        own.attackedBufferRestoreTimer += m_world.Delta();
        if (own.attackedBufferRestoreTimer > 1) {
            own.attackedBufferRestoreTimer = 0;
            m_world.Buffer<AttackedTargetBuffer>(spear.Self).Clear();
        }
        const Vector3 place = spear.Place.Position;
        const int32_t side = place.x > m_high.x   ? 1
                             : place.x < m_low.x  ? 2
                             : place.y > m_high.y ? 3
                             : place.y < m_low.y  ? 4
                                                  : 0;
        if (side != 0 && side != own.boundNum) {
            own.boundNum = side;
            --own.penetration;
            if (auto* flight = m_world.Find<VK2DMoveComponent>(spear.Self))
                (side <= 2 ? flight->direction.x : flight->direction.y) *= -1;
        }
        if (own.penetration > 0) return true;
        spear.Commands.Add<Varnok::RemoveTag>(spear.Self);
        return false;
    }

private:
    World& m_world;
    Vector3 m_low{-std::numeric_limits<float>::infinity()}, m_high{std::numeric_limits<float>::infinity()};
};
VARNOK_SYSTEM_AS("GungnirEffectSystem", HitEffectSystem<GungnirHits>);

}  // namespace
}  // namespace VK_Battle
