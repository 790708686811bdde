/*
 * Casts a road from a random point on the border of the view towards its caster, with a gate
 * effect where it starts. The hit systems then let the roads pierce what they meet. Roads with
 * AsuraRoadComponent are also removed here, once they are out of view or have no penetration left.
 */
#include "game/DuveDez/VK_Battle/Projectiles/Roads.h"

#include "engine/Core/Random.h"
#include "game/DuveDez/Skill/Definitions/ComponentSkills.h"
#include "game/DuveDez/Varnok/Cameras/CameraManager.h"
#include "game/DuveDez/Varnok/Effects/EffectPoolManager.h"
#include "game/DuveDez/Varnok/Movement/DirectionComponents.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "game/DuveDez/VK_Battle/Hits/HitEffects.h"
#include "game/DuveDez/VK_Battle/Projectiles/ShotCasts.h"
#include "game/DuveDez/VK_Battle/Projectiles/Shots.h"

// Roads come from the edge of the view to their owner, and go on beyond him.
namespace VK_Battle {

using Engine::Vector2, Engine::Vector3;

// With so much more on each side, in views.
static std::optional<Engine::Rect> View(float margin) {
    const auto camera = Varnok::CameraManager::MainCamera();
    if (!camera) return std::nullopt;
    const Engine::Camera view = camera->Current();
    // Both corners are mapped into the world and their depth is dropped. A margin of 0.1 takes
    // viewport corners -0.1 and 1.1, so the rectangle is 1.2 views wide and high.
    const Vector2 low(view.ViewportToWorld({-margin, -margin, 0}));
    const Vector2 size = Vector2(view.ViewportToWorld({1 + margin, 1 + margin, 0})) - low;
    return Engine::Rect{low.x, low.y, size.x, size.y};
}

Vector3 AtEdgeOfView() {
    const Engine::Rect view = View(0).value_or(Engine::Rect());
    auto& chance = Engine::SharedRandom();
    const float along = chance.Float(), side = static_cast<float>(chance.Int(2));
    // One coordinate runs along an edge, the other is pinned to 0 or 1. With along 0.3 and side 1
    // the place is (0.3, 1) or (1, 0.3), each on a different edge.
    const Vector2 place = chance.Int(2) == 0 ? Vector2(along, side) : Vector2(side, along);
    return {view.x + place.x * view.width, view.y + place.y * view.height, 0};
}

namespace {

struct AsuraRoadCast : AimedCast<AsuraRoadClone1Skill> {
    static void Strike(const Caster<AsuraRoadClone1Skill>& by) {
        // An enemy is just the condition for the cast; the way leads from the border to the
        // caster, not to the enemy.
        if (!Enemy(by)) return;
        const AsuraRoadClone1Skill& skill = by.Skill;
        const Vector3 from = AtEdgeOfView(), way = Along(by.At - from);
        const Entity road = Shoot(by, skill, way, ShotOf<AsuraRoadClone1Component>(from, skill));
        if (road.IsNull()) return;
        if (skill.banRotate) Varnok::EntityCommonManager::AddComponent(road, Varnok::Direction2DComponent{});
        constexpr int32_t Gate = 23006;
        if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
            pool->Borrow(Gate, [=, scale = by.Scale](const auto& gate) {
                // What is needed from the cast is captured by value, so this still works if the
                // pool calls back after Strike has returned.
                gate->SetPosition(from);
                gate->SetLocalScale(Vector3(scale));
                gate->SetRotation(Facing(Vector2(way)));
            });
    }
};
VARNOK_SYSTEM_AS("AsuraRoadClone1System", CasterSystem<AsuraRoadCast>);
VARNOK_SYSTEM_AS("AsuraRoadClone1EffectSystem", HitEffectSystem<PiercingHits<AsuraRoadClone1Component>>);

struct AsuraRoadHits : PiercingHits<AsuraRoadComponent> {
    using PiercingHits::PiercingHits;

    bool Strikes(const HitEffect<AsuraRoadComponent>& road) const {
        // Without a camera there is no rectangle, and the road counts as seen.
        const bool isSeen = !m_view || m_view->Contains(Vector2(road.Place.Position));
        if (isSeen && road.Own.penetration > 0) return true;
        road.Commands.Add<Varnok::RemoveTag>(road.Self);
        return false;
    }

private:
    // Taken once for this object, not for each road. The margin keeps a road that starts right on
    // the border from being removed at once.
    const std::optional<Engine::Rect> m_view = View(0.1f);
};
VARNOK_SYSTEM_AS("AsuraRoadEffectSystem", HitEffectSystem<AsuraRoadHits>);

}  // namespace
}  // namespace VK_Battle
