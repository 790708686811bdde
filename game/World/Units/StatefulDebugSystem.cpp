/*
 * Draws debug shapes over a battle at each update. Monsters that wait get a small circle, white or
 * yellow by their tag, and colliders get an outline, round or box. The queries leave out entities
 * with RemoveTag.
 */
#include "engine/Contacts/Body.h"
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::Collider, Engine::Colour, Engine::LocalToWorld, Engine::LocalTransform, Engine::Vector3;

constexpr Colour Blue{0, 0, 1, 1}, White{1, 1, 1, 1}, Yellow{1, 0.92156863f, 0.015686275f, 1};

// Shows the colliders of a battle, and the monsters that still wait.
class StatefulDebugSystem : public Engine::System {
    const Engine::Query m_waiting = Engine::All<LocalTransform, MonsterWaitStartAITag>().None<RemoveTag>();
    const Engine::Query m_standing = Engine::All<LocalTransform, MonsterOrcaWaitStartAITag>().None<RemoveTag>();
    const Engine::Query m_colliders = Engine::All<Collider, LocalTransform, LocalToWorld>().None<RemoveTag>();

    void Update(Engine::World& world) override {
        const auto mark = [](const Colour& colour) {
            // The colour is captured by value because this inner lambda outlives the call that
            // makes it.
            return [colour](const LocalTransform& place) { DrawUtils::CircleXY(place.Position, 0.5f, colour, 10); };
        };
        world.Each(m_waiting, mark(White));
        world.Each(m_standing, mark(Yellow));
        world.Each(m_colliders, [](const Collider& collider, const LocalToWorld& place) {
            collider.Round ? DrawRound(collider, place) : DrawBox(collider, place);
        });
    }

    static void DrawRound(const Collider& collider, const LocalToWorld& place) {
        const Engine::Body body(collider, place.Value);
        DrawUtils::CircleXY(body.Centre, body.Radius, Blue, 16);
        // The circle lies flat in XY and shows no depth, so a line along z, twice HalfSize.z long,
        // shows how far the body reaches.
        const Vector3 half(0, 0, body.HalfSize.z);
        DrawUtils::Line(body.Centre - half, body.Centre + half, DrawUtils::Red);
    }

    static void DrawBox(const Collider& collider, const LocalToWorld& place) {
        const auto corner = [&](int index) {
            // Each bit of the index picks a side of one axis: 1 for x, 2 for y, 4 for z. Index 5
            // gives (1, -1, 1). The matrix is applied after that, so the box turns and scales with
            // its entity.
            const Vector3 side(index & 1 ? 1 : -1, index & 2 ? 1 : -1, index & 4 ? 1 : -1);
            return Vector3(place.Value * Engine::Vector4(collider.Centre + side * collider.HalfSize, 1));
        };
        // Two corners share an edge when their indices differ in one bit. Drawing only from the
        // clear bit to the set one gives each of the 12 edges once: corner 0 leads to 1, 2 and 4,
        // corner 7 to none.
        for (int from = 0; from < 8; ++from)
            for (const int side : {1, 2, 4})
                if (!(from & side)) DrawUtils::Line(corner(from), corner(from | side), Blue);
    }
};
VARNOK_SYSTEM(StatefulDebugSystem);

}  // namespace
}  // namespace Varnok
