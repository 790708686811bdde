/*
 * Carries out jumps that were requested by putting FlashTag on a unit. Each update shifts the
 * waiting units along the hero's last stick direction, corrects the landing place, and takes the
 * tag away so that one request gives one jump.
 */
#include "engine/Ecs/Systems.h"
#include "engine/Ecs/Transforms.h"
#include "game/Minds/Skills/Active/ActiveParts.h"
#include "game/Rules/Look/Disable.h"
#include "game/Rules/Managers/PlayerMaker.h"
#include "game/Rules/Motion/Heading.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {
namespace {

using Engine::Vector2, Engine::Vector3;

// A jump to where the player steered last, over everything that stands in between; the disabled jump when they can.
class FlashSystem final : public Engine::System {
    const Engine::Query m_jumping = Engine::All<Engine::LocalTransform, FlashComponent, FlashTag>().None<DisableTag>();

    void Create(Engine::World&) override { Require(m_jumping); }
    void Update(Engine::World& world) override {
        const Vector2 stick = Unit(Vector2(Varnok::PlayerSelfDatabase::joystickLast));
        // Without a stick direction the jump goes along positive x, so it never has zero
        // direction. With a way of (0, 1) and a flashDistance of 4, y grows by 4.
        const Vector2 way = IsZero(stick) ? Vector2(1, 0) : stick;
        for (const Engine::Entity unit : world.Entities(m_jumping)) {
            // A reference into the transform: the corrections below move the unit itself. It is
            // last used before Remove changes the unit's components.
            Vector3& place = world.Get<Engine::LocalTransform>(unit).Position;
            place += Vector3(way * world.Get<FlashComponent>(unit).flashDistrance, 0);
            // The unit's own area limits the jump first, then obstacles shift it, and the field's
            // border comes last, so no other correction can undo that one.
            if (const auto* area = world.Find<Varnok::SteerDetectionComponent>(unit))
                place = area->detection.RangePosition(place);
            constexpr float FromWalls = 2, FromBorder = 1;
            Varnok::EntityWorldManager::ModifyPostionByObsacles(place, FromWalls);
            const float height = Varnok::PlayerMaker::msOffsetHegiht + 0.2f;
            Varnok::EntityWorldManager::ms_MoveRange.CheckInAndSetIn(place, FromBorder, height, height);
            world.Remove<FlashTag>(unit);
        }
    }
};
VARNOK_SYSTEM(FlashSystem);

}  // namespace
}  // namespace VK_Battle
