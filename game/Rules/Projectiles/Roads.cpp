#include "game/Rules/Hits/HitEffects.h"
#include "game/Rules/Hits/View.h"
#include "game/Rules/Projectiles/ShotCasts.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/ComponentSkills.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/SystemGroups.h"

// Roads come from the edge of the view to their owner, and go on beyond him.
namespace VK_Battle {

using Engine::Vector2, Engine::Vector3;

namespace {

struct AsuraRoadCast : AimedCast<AsuraRoadClone1Skill> {
    static void Strike(const Caster<AsuraRoadClone1Skill>& by) {
        if (!Enemy(by)) return;
        const AsuraRoadClone1Skill& skill = by.Skill;
        const Vector3 from = AtEdgeOfView(), way = Along(by.At - from);
        const Entity road = Shoot(by, skill, way, ShotOf<AsuraRoadClone1Component>(from, skill));
        if (road.IsNull()) return;
        if (skill.banRotate) Varnok::EntityCommonManager::AddComponent(road, Varnok::Direction2DComponent{});
        constexpr int32_t Gate = 23006;
        if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
            pool->Borrow(Gate, [=, scale = by.Scale](const auto& gate) {
                gate->SetPosition(from);
                gate->SetLocalScale(Vector3(scale));
                gate->SetRotation(Facing(Vector2(way)));
            });
    }
};
VARNOK_SYSTEM_AS("AsuraRoadClone1System", CasterSystem<AsuraRoadCast>);
VARNOK_SYSTEM_AS("AsuraRoadClone1EffectSystem", HitEffectSystem<PiercingHits<AsuraRoadClone1Component>>);

// It ends a little outside the view.
struct AsuraRoadHits : PiercingHits<AsuraRoadComponent> {
    using PiercingHits::PiercingHits;

    bool Strikes(const HitEffect<AsuraRoadComponent>& road) const {
        const Vector3 place = road.Place.Position;
        const bool isSeen =
            m_low == m_high || (place.x >= m_low.x && place.y >= m_low.y && place.x <= m_high.x && place.y <= m_high.y);
        if (isSeen && road.Own.penetration > 0) return true;
        road.Commands.Add<Varnok::RemoveTag>(road.Self);
        return false;
    }

private:
    const Vector3 m_low = InView({-0.1f, -0.1f}), m_high = InView({1.1f, 1.1f});  // the same without a camera
};
VARNOK_SYSTEM_AS("AsuraRoadEffectSystem", HitEffectSystem<AsuraRoadHits>);

}  // namespace
}  // namespace VK_Battle
