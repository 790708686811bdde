/*
 * Lets effects fly in the battle world and compares their places after frames of known length. The
 * fixture puts one unit at {10, 0, 3}, which the effects aim at, circle or follow, so many
 * expected places are relative to it. Later tests take that unit away, mark it as dead or use it
 * as a crowd. The last test attaches movers itself and runs them against a manual clock. The
 * joystick and the common destination are static state, which the tests set and put back.
 */
#include "game/Rules/Motion/Flights.h"

#include "engine/Core/Format.h"
#include "engine/Core/Time.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Scene/Frame.h"
#include "game/Rules/Motion/Destinations.h"
#include "game/Rules/Motion/TransformOrigin.h"
#include "game/World/Movement/DestinationManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/World/Battle.h"

using namespace VK_Battle;
using Engine::Entity, Engine::LocalTransform, Engine::Vector2, Engine::Vector3;
using Skill::BoomerangComponent, Skill::SpiralFlyComponent;

namespace {

class FlightTest : public Battle {
protected:
    // The systems must be added before a test runs its first frame. The unit's depth of 3 differs
    // from that of most effects, which shows whether an effect keeps its own z or takes over the
    // unit's.
    FlightTest() {
        Varnok::SystemGroupManager::AddSystem(Varnok::SystemGroupManager::Classify::Battle);
        m_unit = Put({10, 0, 3});
    }
    static Entity Put(Vector3 where) {
        const Entity entity = World().Create(Engine::TypesOf<LocalTransform, Engine::LocalToWorld>());
        World().Get<LocalTransform>(entity).Position = where;
        return entity;
    }
    template <class T>
    static Entity Put(Vector3 where, const T& component) {
        const Entity entity = Put(where);
        World().Add(entity, component);
        return entity;
    }
    static Vector3 At(Entity entity) { return World().Get<LocalTransform>(entity).Position; }
    // Rounded, with the way it looks: "4 0 1, 90°".
    static std::string Place(Entity entity) {
        const LocalTransform& place = World().Get<LocalTransform>(entity);
        const Vector3 at = place.Position;
        // An unrotated entity looks along the right axis, so the angle of that rotated axis is the
        // angle of the entity.
        const Vector3 look = Engine::Rotate(place.Rotation, Engine::Axis::Right);
        // Adding 0.0f turns a negative zero into a plain one, which would otherwise be printed as
        // "-0".
        const auto round = [](float value) { return std::round(value * 100) / 100 + 0.0f; };
        const float angle = round(std::atan2(look.y, look.x) * Engine::RadiansToDegrees);
        // Half a turn may come out with either sign, so both are written as 180.
        return Engine::Format("{0} {1} {2}, {3}°", round(at.x), round(at.y), round(at.z), angle == -180 ? 180 : angle);
    }

    Entity m_unit;
};

TEST_F(FlightTest, EffectsFlyAsTheirKindSays) {
    using enum MoveType;
    const Entity nobody;
    // Distances are speed times half a second: 2 gives one unit, and 10 along {3, 4} gives {3, 4}.
    // For the circling kinds, speed is in degrees per second, so 180 makes a quarter turn in each
    // step. Looking ahead means along the step just made: from {12, 0} to {10, 2} is 135°. In a
    // circle, 340° and 20° more give 0°, which is {12, 0}. Kinds that lack their unit or a
    // direction in the plane stay where they are.
    const struct {
        const char* Name;
        VK2DMoveComponent Move;
        Vector3 From;
        std::vector<std::string> Places;  // each half second
    } cases[] = {
        {"to a unit",
         {2, Target, m_unit},
         {10, 3, 1},
         {"10 2 1, -90°", "10 1 1, -90°", "10 0 1, -90°", "10 0 1, -90°"}},
        {"to nobody", {2, Target, nobody}, {1, 2, 1}, {"1 2 1, 0°"}},
        {"straight on", {10, Direction, {}, {3, 4, 9}}, {0, 0, 1}, {"3 4 1, 53.13°", "6 8 1, 53.13°"}},
        {"backwards", {2, Direction, {}, {-1, 0, 0}}, {0, 0, 1}, {"-1 0 1, 180°"}},
        {"without a turn", {2, DirectionWithoutRotation, {}, {0, -7, 0}}, {0, 0, 1}, {"0 -1 1, 0°"}},
        {"without a direction", {2, Direction, {}, {0, 0, 1}}, {1, 2, 3}, {"1 2 3, 0°"}},
        {"stopped", {2, Stop, m_unit, {1, 0, 0}}, {1, 2, 3}, {"1 2 3, 0°"}},
        {"around a point",
         {.speed = 180, .moveType = AroundPoint, .radius = 2, .targetPos = {1, 1, 9}},
         {3, 1, 1},
         {"1 3 1, 0°", "-1 1 1, 0°"}},
        {"around a unit, looking ahead",
         {.speed = 180, .moveType = AroundEntity, .radius = 2, .parentEntity = m_unit, .selfRound = true},
         {12, 0, 1},
         {"10 2 1, 135°", "8 0 1, -135°"}},
        {"around nobody", {.speed = 180, .moveType = AroundEntity, .radius = 2}, {1, 2, 1}, {"1 2 1, 0°"}},
        {"in a circle",
         {.speed = 40, .moveType = CircularMove, .radius = 2, .currentAngle = 340, .parentEntity = m_unit},
         {},
         {"12 0 3, 0°", "11.88 0.68 3, 20°"}},
        {"beside the joystick",
         {.moveType = FollowJoyStick, .radius = 2, .parentEntity = m_unit, .joyStickAngle = 90},
         {},
         {"10 2 3, 90°"}},
    };
    // Pointing right, turned by the 90° of the joystick row, this places the effect two units
    // above its unit.
    Varnok::PlayerSelfDatabase::joystickLast = {1, 0, 0};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        const Entity effect = Put(one.From, one.Move);
        // No time passes here, so an effect must still be where it was put, including those that
        // later jump onto their circle.
        Frame(0);
        EXPECT_EQ(At(effect), one.From);
        for (const std::string& place : one.Places) {
            Frame(0.5f);
            EXPECT_EQ(Place(effect), place);
        }
        World().Destroy(effect);
    }
    // A zero vector means that there has been no input, and it also keeps this static value from
    // reaching other tests.
    Varnok::PlayerSelfDatabase::joystickLast = {};
    const Entity effect = Put({1, 2, 3}, VK2DMoveComponent{.moveType = FollowJoyStick, .parentEntity = m_unit});
    Frame();
    EXPECT_EQ(Place(effect), "1 2 3, 0°") << "nobody has touched the joystick yet";
}

// Three kinds of effects hang on the same unit, each through a field of its own, and all must go
// when it dies.
TEST_F(FlightTest, WhatFollowsAUnitGoesWithIt) {
    const Entity effects[] = {
        Put({}, VK2DMoveComponent{.speed = 1, .targetEntity = m_unit}),
        Put({}, BoomerangComponent{.parent = m_unit, .currentSpeed = 1, .targetDir = {1, 0, 0}, .maxLifeTime = 20}),
        Put({}, SpiralFlyComponent{.parent = m_unit, .r = 1}),
    };
    // Shows first that the effects last while the unit lives; otherwise the check below would
    // prove nothing.
    Frame(0);
    for (const Entity effect : effects) EXPECT_FALSE(World().Has<Varnok::RemoveTag>(effect));
    World().Add<HPZeroTag>(m_unit);
    Frame();
    // Removal may already be finished after one frame, so a marked effect and a vanished one both
    // count.
    for (const Entity effect : effects) EXPECT_TRUE(World().Has<Varnok::RemoveTag>(effect) || !World().Exists(effect));
}

TEST_F(FlightTest, ABoomerangComesBackAndFliesOutOfSight) {
    // The acceleration works against the throw and is applied before the step. The speed runs 2,
    // 0, -2, -4, -6, which over half a second moves it by 1, 0, -1, -2, -3, and so from 10 to 11,
    // 11, 10, 8, 5.
    const BoomerangComponent thrown{.parent = m_unit,
                                    .currentSpeed = 4,
                                    .initialSpeed = 4,
                                    .accSpeed = 4,
                                    .targetDir = {1, 0, 0},
                                    .maxLifeTime = 20,
                                    .screenBoundsOffset = {3, 2}};
    const Entity boomerang = Put({10, 0, 1}, thrown), orphan = Put({}, thrown);
    // Without a thrower there is nobody to return to, so this one must be gone by the end.
    World().Get<BoomerangComponent>(orphan).parent = Entity();
    std::vector<float> way;
    // The limit of nine frames ends the loop if the boomerang should fail to be removed.
    while (!World().Has<Varnok::RemoveTag>(boomerang) && way.size() < 9) {
        Frame(0.5f);
        way.push_back(At(boomerang).x);
    }
    // Out, a rest, and back through its thrower; out of sight it goes on until it is as fast as it was thrown.
    EXPECT_THAT(way, testing::ElementsAre(11, 11, 10, 8, 5));
    EXPECT_FALSE(World().Exists(orphan));

    // Without acceleration it doesn't turn back, so its lifetime is what ends it. After 39 half
    // seconds it has flown 19.5 * 4 = 78, and the next frame completes the 20 seconds.
    World().Get<BoomerangComponent>(Put({}, thrown)).accSpeed = 0;
    // The entity was not kept above, so it is taken as the last one that the query finds.
    const Entity steady = World().Entities(Engine::All<BoomerangComponent>()).back();
    for (int i = 0; i < 39; ++i) Frame(0.5f);
    EXPECT_EQ(At(steady).x, 78);
    Frame(0.5f);
    EXPECT_TRUE(World().Has<Varnok::RemoveTag>(steady)) << "its time is over";
}

TEST_F(FlightTest, ASpiralDoublesWithEachHalfTurn) {
    const Entity effect =
        Put({0, 0, 1}, SpiralFlyComponent{.parent = m_unit, .speed = 180, .r = 1, .currentAngle = 50});
    // The distance from the unit grows evenly within a half turn and doubles by its end: 1, 1.5,
    // 2, then 3, 4, then 6. The angle starts from 0 whatever currentAngle says, as the first
    // quarter turn ends at 90° and not at 140°.
    for (const char* place : {"10 1.5 1, 90°", "8 0 1, 180°", "10 -3 1, -90°", "14 0 1, 0°", "10 6 1, 90°"}) {
        Frame(0.5f);
        EXPECT_EQ(Place(effect), place);
    }
    World().Destroy(m_unit);
    Frame(0.5f);
    // With its centre gone, the spiral stays where it was last and keeps its angle.
    EXPECT_EQ(Place(effect), "10 6 1, 90°");
}

TEST_F(FlightTest, EntitiesMoveAlongTheDirectionThatTheyCarry) {
    using namespace Varnok;
    const Entity effect = Put({0, 0, 1}, Move2DDirectionComponent{{3, 4}});
    World().Add(effect, SpeedComponent{.currentMove = 5});
    // The tag holds back the turn as well as the movement, so the angle is still 0° after a
    // second.
    World().Add<IgnoreMoveTag>(effect);
    World().Add<Move2DTurnTag>(effect);
    Frame(1);
    EXPECT_EQ(Place(effect), "0 0 1, 0°");
    World().Remove<IgnoreMoveTag>(effect);
    Frame(1);
    EXPECT_EQ(Place(effect), "0 0 1, 53.13°") << "it waits for a crowd";
    // The crowd is another entity: one agent anywhere in the world is enough to let the effect
    // move.
    World().Add<OrcaAgentTag>(m_unit);
    Frame(1);
    // {3, 4} has a length of 5, and a speed of 5 for one second covers just that.
    EXPECT_EQ(Place(effect), "3 4 1, 53.13°");
    // This direction takes over from the one in the plane. Its z is ignored, and the picture
    // doesn't turn with it.
    World().Add(effect, MoveCommonComponent{{0, -1, 7}});
    Frame(1);
    EXPECT_EQ(Place(effect), "3 -1 1, 53.13°");
}

// What no list has yet.
TEST_F(FlightTest, ModesInSpaceAttachMoversOfTheirOwn) {
    using namespace Varnok;
    using Engine::SystemRow;
    const SystemRow rows[] = {SystemRow::Of<TargetToDirectionSystem>("PreTransformGroup", 100),
                              SystemRow::Of<MoveTurnSystem>("PreTransformGroup", 101),
                              SystemRow::Of<MoveForwardSystem>("PreTransformGroup", 102),
                              SystemRow::Of<MoveDirectionSystem>("PreTransformGroup", 103),
                              SystemRow::Of<DestinationMoveSystem>("PreTransformGroup", 104),
                              SystemRow::Of<TransformOriginSystem>("PreTransformGroup", 105),
                              SystemRow::Of<RandomDestinationSystem>("CommonLogicGroup", 100)};
    // These systems aren't in the battle's own set, so without this call none of the entities
    // below would move or be placed.
    EntityWorldManager::Systems().Attach(rows);
    const SpeedComponent speed{.currentMove = 2, .currentTurn = 5};

    const Entity hunter = Put({}, MoveTurnComponent());
    World().Add(hunter, Engine::TypesOf<PursuerTag, MoveForwardTag>());
    World().Add(hunter, speed);
    World().Add(hunter, TargetComponent{m_unit});
    const Entity walker = Put({}, DestinationMoveComponent{4});
    World().Add<DestinationMoveTag>(walker);
    World().Add(walker, speed);
    // The walker and the scene object both head for this common target, one through components and
    // the other through its actuator.
    DestinationManager::SetTarget({0, 0, -9});
    const auto object = Engine::SceneObject::Create("Marker");
    const auto actuator = object->AddComponent<DestinationMoveActuator>();
    actuator->SetMoveSpeed(2);
    actuator->SetTurnSpeed(5);
    actuator->MoveOn();
    const Entity drifting = Put({}, MoveDirectionComponent{{0, 0.5f, 0}});
    World().Add(drifting, speed);
    const Entity lost = Put({5, 5, 5}, TransformOriginComponent{{{1, 2, 3}, 2, {}}});
    World().Add<TransformOriginTag>(lost);
    // Y is the axis left out, so x and z may be moved by up to 4 while y must stay 1.
    const Entity scattered = Put({}, DestinationComponent{{1, 1, 1}});
    World().Add(scattered, RandomDestinationComponent{RandomIgnoreAxis::Y, 4});

    Engine::Time::Manual clock;
    float nearest = 100;
    // A hundred steps of 0.1 s make ten seconds. The walker has to cover 7 of its 9 units at a
    // speed of 2, so it has time to spare.
    for (int i = 0; i < 100; ++i) {
        clock.Advance(0.1);
        Engine::Frame::Run();
        // The best distance is kept because the hunter may fly past the unit and be further away
        // at the end.
        nearest = std::min(nearest, glm::distance(At(hunter), At(m_unit)));
    }
    EXPECT_LT(nearest, 0.5f);
    // Both stop about 2 short of the target instead of on top of it.
    for (const Vector3& arrived : {At(walker), object->Position()})
        EXPECT_NEAR(glm::distance(arrived, DestinationManager::GetTarget()), 2, 0.2f);
    // The length of the direction counts: 0.5 * 2 * 10 s = 10. Made a unit vector, it would have
    // led to 20.
    EXPECT_EQ(At(drifting), Vector3(0, 10, 0));
    EXPECT_EQ(At(lost), Vector3(1, 2, 3));
    // Moved away by hand, it would jump back to {1, 2, 3} if its origin were applied again.
    World().Get<LocalTransform>(lost).Position = {};
    const Vector3 there = World().Get<DestinationComponent>(scattered).position;
    EXPECT_TRUE(there.x > 1 && there.x < 5 && there.y == 1 && there.z > 1 && there.z < 5);
    Frame();
    EXPECT_EQ(At(lost), Vector3()) << "only once";
    EXPECT_EQ(World().Get<DestinationComponent>(scattered).position, there);
    // The target is shared by everything that asks the manager, so it must not outlive this test.
    DestinationManager::ResetTarget();
}

}  // namespace
