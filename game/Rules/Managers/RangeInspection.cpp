/*
 * Sorts targets into inside and outside of the circles around the inspecting units, and draws
 * those circles. InspectionSystem first copies the frame's circles into m_centers, then tests the
 * targets against that list in parallel and writes the answer into each one's
 * InspectionResultComponent. The drawing system shares no state with it and only reads the
 * circles' components.
 */
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::LocalToWorld, Engine::Vector2, Engine::Vector3;

// Says of each monster whether it is near to any player. How high they stand doesn't matter.
class InspectionSystem final : public Engine::System {
    struct CenterElement {
        float radiusSq;
        Vector2 position;
    };
    const Engine::Query m_CenterQuery =
        Engine::All<InspectionTag, LocalToWorld, InspectionComponent>().None<RemoveTag, GhostTag>();
    const Engine::Query m_TargetQuery =
        Engine::All<InspectionTargetTag, LocalToWorld, InspectionResultComponent>().None<RemoveTag, GhostTag>();
    std::vector<CenterElement> m_centers;  // of this frame

    void Create(Engine::World&) override {
        Require(m_CenterQuery);
        Require(m_TargetQuery);
    }
    void Update(Engine::World& world) override {
        // A pause leaves the last results standing.
        if (world.Delta() <= 0) return;
        m_centers.clear();
        world.Each(m_CenterQuery, [&](const LocalToWorld& place, const InspectionComponent& circle) {
            m_centers.push_back({circle.radiusSq, place.Value[3]});
        });
        // Needs no lock: the threads only read m_centers, and each writes the result of its own
        // target.
        world.EachParallel(m_TargetQuery, [&](const LocalToWorld& place, InspectionResultComponent& found) {
            const bool inside = std::ranges::any_of(m_centers, [&](const CenterElement& center) {
                const Vector2 way = center.position - Vector2(place.Value[3]);
                // Squares spare the root, and the border counts as inside: a way of {3, 4} gives
                // 25, which is within a radiusSq of 25.
                return glm::dot(way, way) <= center.radiusSq;
            });
            found.result = inside ? InspectionResult::Inside : InspectionResult::Outside;
        });
    }
};
VARNOK_SYSTEM(InspectionSystem);

// Shows how far that is, also in a pause.
class InspectionDebugSystem final : public Engine::System {
    // Ghosts aren't left out here, so a circle may be drawn that InspectionSystem doesn't count.
    const Engine::Query m_centers = Engine::All<InspectionTag, LocalToWorld, InspectionComponent>().None<RemoveTag>();

    void Update(Engine::World& world) override {
        world.Each(m_centers, [](const LocalToWorld& place, const InspectionComponent& circle) {
            DrawUtils::CircleXY(Vector3(place.Value[3]), circle.radius, {0.5f, 0.5f, 0.5f, 1}, 12);
        });
    }
};
VARNOK_SYSTEM(InspectionDebugSystem);

}  // namespace
}  // namespace Varnok
