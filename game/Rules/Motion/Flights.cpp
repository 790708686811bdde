/*
 * Flies the effects of skills: along lines, on circles, out and back, or in a spiral. One system
 * template runs for each kind of component, wraps the entity and its frame in a Flight, and calls
 * the Fly overload for that kind, which advances the state in the component and writes the place.
 * An effect ends by a queued RemoveTag, which keeps it out of the query once the commands have
 * been played back.
 */
#include "game/Rules/Motion/Flights.h"

#include "engine/Core/Numbers.h"
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Transforms.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Motion/Heading.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {
namespace {

using Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3, Engine::World;
using Skill::BoomerangComponent, Skill::SpiralFlyComponent;

// One effect in one frame.
struct Flight {
    const World& Battle;
    Engine::CommandBuffer& Commands;
    const float Delta;
    const Entity Self;
    LocalTransform& Place;

    // Only queues the tag and does not stop the current call, so the Fly functions return right
    // after it.
    void End() const { Commands.Add<Varnok::RemoveTag>(Self); }
    // Death is read from the tags alone; whether the unit still has a place is a separate question
    // for Find.
    bool EndsWith(Entity unit) const {
        const bool isDead = Battle.Has<Varnok::GhostTag>(unit) || Battle.Has<HPZeroTag>(unit);
        if (isDead) End();
        return isDead;
    }
    const Vector3* Find(Entity other) const {
        const LocalTransform* place = Battle.Find<LocalTransform>(other);
        return place ? &place->Position : nullptr;
    }
    // Both stay as they are without a direction.
    void Face(Vector2 way) const {
        if (const Vector2 unit = Unit(way); !IsZero(unit)) Place.Rotation = Facing(unit);
    }
    void Go(Vector2 way, float speed) const { Place.Position += Vector3(Unit(way) * (speed * Delta), 0); }
    void Put(Vector2 where) const { Place.Position = Vector3(where, Place.Position.z); }
};

Vector2 OnCircle(float degrees) {
    const float angle = degrees * Engine::DegreesToRadians;
    return {std::cos(angle), std::sin(angle)};
}

void Fly(VK2DMoveComponent& own, const Flight& flight) {
    // Rests while no time passes; until then a dead target does not end the effect either.
    if (!(flight.Delta > 0.0001f)) return;
    const Vector3 at = flight.Place.Position;
    switch (own.moveType) {
        case MoveType::Target: {
            if (flight.EndsWith(own.targetEntity)) return;
            const Vector3* target = flight.Find(own.targetEntity);
            // A target that is not marked dead but has no place leaves the effect hanging where it
            // is.
            if (!target) return;
            flight.Face(*target - at);
            flight.Go(*target - at, own.speed);
            return;
        }
        case MoveType::Direction: flight.Face(own.direction); [[fallthrough]];
        case MoveType::DirectionWithoutRotation:
            own.direction.z = 0;
            flight.Go(own.direction, own.speed);
            return;
        case MoveType::AroundPoint:
        case MoveType::AroundEntity: {
            // Speed is in degrees here: 90 over 0.1 s turns from 0 to 9, and radius 2 then puts it
            // at about (1.98, 0.31) from the centre. The angle goes on even while the centre
            // cannot be found.
            own.currentAngle += own.speed * flight.Delta;
            const Vector3* centre =
                own.moveType == MoveType::AroundPoint ? &own.targetPos : flight.Find(own.parentEntity);
            if (!centre) return;
            const Vector2 next = Vector2(*centre) + own.radius * OnCircle(own.currentAngle);
            // Looks along the line from the old place to the new one, for which the copy in `at`
            // is needed.
            if (own.selfRound) flight.Face(next - Vector2(at));
            flight.Put(next);
            return;
        }
        case MoveType::FollowJoyStick: {
            const Vector3* parent = flight.Find(own.parentEntity);
            const Vector2 stick = Unit(Varnok::PlayerSelfDatabase::joystickLast);
            // Without a direction from the joystick it stays where it is, even if the parent moves
            // on.
            if (!parent || IsZero(stick)) return;
            const Vector2 turn = OnCircle(own.joyStickAngle);
            // Turns the stick by joyStickAngle: (0, 1) with 90 degrees, where turn is (0, 1),
            // gives (-1, 0).
            const Vector2 way(stick.x * turn.x - stick.y * turn.y, stick.x * turn.y + stick.y * turn.x);
            flight.Face(way);
            // Takes over the parent's z, whereas Put on the other circles keeps the effect's own.
            flight.Place.Position = *parent + Vector3(way * own.radius, 0);
            return;
        }
        case MoveType::CircularMove: {
            // Wrapped to keep the angle small and exact: 350 and 20 more give 10.
            own.currentAngle = std::fmod(own.currentAngle + own.speed * flight.Delta, 360.0f);
            const Vector3* parent = flight.Find(own.parentEntity);
            if (!parent) return Varnok::LogManager::Warning("Parent entity not found!");
            const Vector2 out = OnCircle(own.currentAngle);
            flight.Face(out);
            flight.Place.Position = *parent + Vector3(out * std::max(own.radius, 0.001f), 0);
            return;
        }
        case MoveType::Stop: return;
    }
}

void Fly(BoomerangComponent& own, const Flight& flight) {
    if (flight.EndsWith(own.parent)) return;
    own.lifeTimer += flight.Delta;
    const Vector3* parent = flight.Find(own.parent);
    // Its life runs out in any phase of the flight, and a thrower without a place ends it too.
    if (own.lifeTimer >= own.maxLifeTime || !parent) return flight.End();

    own.currentSpeed -= own.accSpeed * flight.Delta;
    // Speed falls through 0 into the negative, and its size is what moves the effect. From 10 with
    // accSpeed 20 and frames of 0.25 s it is 5, then 0, where it turns without moving, then -5 and
    // -10.
    if (!own.hasReversed && own.currentSpeed <= 0) {
        own.currentSpeed = 0;
        own.hasReversed = true;
        // Comes back along its line and does not aim at the thrower, who may have moved.
        own.targetDir = -own.targetDir;
    } else {
        flight.Place.Position += own.targetDir * (std::abs(own.currentSpeed) * flight.Delta);
    }
    // The distance counts only once it is as fast as at the start, so it is not ended near the
    // turning point, however far out that is.
    if (!own.hasReversed || std::abs(own.currentSpeed) < own.initialSpeed) return;
    const Vector3 away = glm::abs(flight.Place.Position - *parent);
    if (away.x > own.screenBoundsOffset.x || away.y > own.screenBoundsOffset.y) flight.End();
}

void Fly(SpiralFlyComponent& own, const Flight& flight) {
    if (flight.EndsWith(own.parent)) return;
    const Vector3* parent = flight.Find(own.parent);
    if (!parent) return;
    // A radius of 0 marks the first frame. Fields that are not named here, such as the angle and
    // the segment, start from 0. With r 0 this happens in each frame, and the effect stays on its
    // owner.
    if (own.currentRadius == 0)
        own = {.parent = own.parent, .speed = own.speed, .r = own.r, .currentRadius = own.r, .targetRadius = 2 * own.r};

    own.currentAngle += own.speed * flight.Delta;
    // Counts half turns from the whole angle, which therefore must not be wrapped at 360.
    const auto segment = Engine::Truncate<int32_t>(own.currentAngle / 180);
    own.transitionProgress = std::fmod(own.currentAngle, 180.0f) / 180;
    // With r 1 the radius is 1.5 at 90 degrees. At 180 the ends become 2 and 4, and progress 0
    // starts it at exactly 2; at 270 it is 3.
    if (segment > own.currentSegment) {
        own.currentRadius = own.targetRadius;
        own.targetRadius *= 2;
        own.currentSegment = segment;
        own.transitionProgress = 0;
    }
    const Vector2 out = OnCircle(own.currentAngle);
    flight.Put(Vector2(*parent) + out * glm::mix(own.currentRadius, own.targetRadius, own.transitionProgress));
    flight.Face(out);
}

// Another kind needs a Fly overload for its component, declared above, and a registration below.
template <class Kind>
class FlightSystem final : public Engine::System {
    const Engine::Query m_flying =
        Engine::All<Kind, LocalTransform>().template None<Varnok::RemoveTag, Varnok::GhostTag>();

    void Create(World&) override { Require(m_flying); }
    // One after the other, since they may follow each other.
    void Update(World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.Each(m_flying, [&](Entity self, Kind& own, LocalTransform& place) {
            Fly(own, {world, commands, world.Delta(), self, place});
        });
    }
};
VARNOK_SYSTEM_AS("VK2DMoveSystem", FlightSystem<VK2DMoveComponent>);
VARNOK_SYSTEM_AS("SpiralFlySystem", FlightSystem<SpiralFlyComponent>);
VARNOK_SYSTEM_AS("BoomerangSystem", FlightSystem<BoomerangComponent>);

}  // namespace
}  // namespace VK_Battle
