/*
 * Turns vectors into directions through a table of expected results, then lets the battle systems
 * turn units and sort them by depth. Entities are built directly in the world, moved by writing to
 * their LocalTransform, and given time through Frame; the systems' answers are read back from
 * Direction2DComponent and LocalTransform. Each step in the turning tests starts from the state
 * that the previous step left, so their order matters.
 */
#include "engine/Core/Format.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Movement/TransformSyncSystem.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::LocalTransform, Engine::Vector3;
using Direction = AnimUnitManager::Direction;

namespace {

TEST(AnimUnitManagerTest, AVectorHasANearestDirection) {
    using enum Direction;
    // Angle agrees with Of8 and counts steps of 45° from Right. {1, 0.41} lies at 22.3° and stays
    // Right, while {1, 0.42} at 22.8° is past the middle and becomes RightUp. Of four directions,
    // the diagonals go to Up or Down. A vector just below Right gives 8 and 16 instead of 0, so
    // whoever uses these numbers as an index must expect the full turn. Without x and y, as in the
    // last row, the answer is Down, whatever z holds.
    const struct {
        Vector3 Way;
        Direction Of8, Of4;
        int32_t Angle, DeepAngle;
    } cases[] = {
        {{1, 0, 0}, Right, Right, 0, 0},      {{1, 0.41f, 0}, Right, Right, 0, 1},
        {{1, 0.42f, 0}, RightUp, Up, 1, 1},   {{1, 2.4f, 0}, RightUp, Up, 1, 3},
        {{1, 2.5f, 0}, Up, Up, 2, 3},         {{-1, 1, 0}, LeftUp, Up, 3, 6},
        {{-1, 0, 0}, Left, Left, 4, 8},       {{-1, -0.0f, 0}, Left, Left, 4, 8},
        {{-3, -2, 0}, LeftDown, Down, 5, 10}, {{0, -1e-30f, 0}, Down, Down, 6, 12},
        {{2, -2, 0}, RightDown, Down, 7, 14}, {{1, -0.0001f, 0}, Right, Right, 8, 16},
        {{0, 0, 5}, Down, Down, 6, 12},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(Engine::Format("{0}, {1}", one.Way.x, one.Way.y));
        EXPECT_EQ(AnimUnitManager::ConvertDirectionByVector(one.Way), one.Of8);
        EXPECT_EQ(AnimUnitManager::Convert4DirectionByVector(one.Way), one.Of4);
        EXPECT_EQ(AnimUnitManager::ConvertAngleByVector(one.Way), one.Angle);
        EXPECT_EQ(AnimUnitManager::ConvertDeepAngleByVector(one.Way), one.DeepAngle);
    }
    // Numbers that stand for no direction fall back to Down, as the empty vector does.
    EXPECT_EQ(AnimUnitManager::ConvertDirection(9), Down);
    EXPECT_EQ(AnimUnitManager::Convert4Direction(-1), Down);
}

class DirectionTest : public Battle {
protected:
    DirectionTest() { SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle); }

    static Entity Put(Vector3 where) {
        const Entity entity = World().Create(Engine::TypesOf<LocalTransform, Engine::LocalToWorld>());
        Place(entity).Position = where;
        return entity;
    }
    // Starts with lastPosition at the place itself, so that the first look sees no movement
    // instead of a jump from the origin.
    static Entity Unit(Vector3 where) {
        const Entity unit = Put(where);
        World().Add(unit, Direction2DComponent{.interval = 0.1f, .lastPosition = where});
        return unit;
    }
    static LocalTransform& Place(Entity entity) { return World().Get<LocalTransform>(entity); }
    // Where it looks, and whether its picture is turned: "LeftUp, turned".
    static std::string Look(Entity unit) {
        const auto direction = World().Get<Direction2DComponent>(unit).currentDirection;
        return Engine::ToText(direction) + (Place(unit).Rotation.y != 0 ? ", turned" : "");
    }
    // The frame of 0.11 s is longer than the interval of 0.1 s given in Unit, so one call is
    // enough for the new step to be noticed.
    static std::string LookAfter(Entity unit, Vector3 step) {
        Place(unit).Position += step;
        Frame(0.11f);
        return Look(unit);
    }
};

// Covers what decides the look, from the weakest to the strongest: the movement, then the target,
// then a custom direction. Straight up or down says nothing about the side, so the picture stays
// turned as it was. Standing still keeps the last look, and a step in z doesn't count.
TEST_F(DirectionTest, AUnitLooksWhereItGoesAndAtItsTarget) {
    const Entity unit = Unit({1, 1, 0});
    EXPECT_EQ(LookAfter(unit, {}), "Right");
    EXPECT_EQ(LookAfter(unit, {-1, 0, 0}), "Left, turned");
    EXPECT_EQ(LookAfter(unit, {0, 1, 0}), "Up, turned");
    EXPECT_EQ(LookAfter(unit, {-1, 1, 3}), "LeftUp, turned");
    EXPECT_EQ(LookAfter(unit, {}), "LeftUp, turned");
    EXPECT_EQ(LookAfter(unit, {0, -1, 0}), "Down, turned");
    EXPECT_EQ(LookAfter(unit, {1, -1, 0}), "RightDown");

    Place(unit).Position.x -= 1;
    Frame(0.05f);
    EXPECT_EQ(Look(unit), "RightDown") << "it is looked at from time to time";
    Frame(0);
    EXPECT_EQ(Look(unit), "RightDown") << "but not in a pause";
    // Together with the 0.05 s before, this makes 0.11 s, so the step to the left is noticed now.
    Frame(0.06f);
    EXPECT_EQ(Look(unit), "Left, turned");

    const Entity target = Put(Place(unit).Position + Vector3(5, 0, 0));
    World().Add<DirectionTargetTag>(unit);
    World().Add(unit, TargetComponent{target});
    // The unit walks left, but its target is on the right and wins over the movement.
    EXPECT_EQ(LookAfter(unit, {-1, 0, 0}), "Right");
    World().Add<IgnoreDirectionTargetTag>(unit);
    EXPECT_EQ(LookAfter(unit, {-1, 0, 0}), "Left, turned");
    World().Remove<IgnoreDirectionTargetTag>(unit);
    // This tag switches off the movement but not the target: the unit turns back to the right, and
    // once the target is destroyed the last look stays, although it walks left.
    World().Add<IgnoreDirectionTag>(unit);
    EXPECT_EQ(LookAfter(unit, {-1, 0, 0}), "Right");
    World().Destroy(target);
    EXPECT_EQ(LookAfter(unit, {-1, 0, 0}), "Right");

    // A direction of its own counts even with IgnoreDirectionTag, and against a step to the right.
    World().Add(unit, DirectionCustomComponent{{-1, 1, 0}});
    EXPECT_EQ(LookAfter(unit, {1, 0, 0}), "LeftUp, turned");
    // With ignoreFlip set, a direction that would need the picture turned back changes neither the
    // direction nor the rotation.
    World().Get<Direction2DComponent>(unit).ignoreFlip = true;
    World().Get<DirectionCustomComponent>(unit).direction = {1, 0, 0};
    EXPECT_EQ(LookAfter(unit, {1, 0, 0}), "LeftUp, turned");
}

// A unit that looks left is rotated by half a turn about y, which also reverses the depth of its
// children. Their local z must therefore change its sign for them to stay in front.
TEST_F(DirectionTest, WhatHangsOnAUnitStaysInFrontOfIt) {
    const Entity unit = Unit({});
    const auto attach = [&](float z) {
        const Entity child = Put({1, 2, z});
        World().Add(child, Engine::Parent{unit});
        return child;
    };
    const Entity bar = attach(-0.2f), mark = attach(3), text = attach(-1);
    // The mark begins at a depth of 3 and takes -0.5 from this component; the tag asks for that to
    // happen.
    World().Add(mark, DirectionOriginComponent{-0.5f});
    World().Add<DirectionOriginTag>(mark);
    // Its depth still follows the flip, but it isn't rotated, so a text stays readable.
    World().Add<IgnoreFlipTag>(text);
    // Their depths, and which of them are turned with it.
    const auto children = [&] {
        std::string all;
        for (const Entity child : {bar, mark, text})
            all += Engine::Format("{0}{1} ", Place(child).Position.z, Place(child).Rotation.y != 0 ? " turned" : "");
        return all;
    };
    Frame();
    EXPECT_EQ(children(), "-0.2 -0.5 -1 ");
    LookAfter(unit, {-1, 0, 0});
    EXPECT_EQ(children(), "0.2 turned 0.5 turned 1 ");
    Vector3 seen;
    EXPECT_TRUE(TransformSyncSystem::FindPosition(bar, seen));
    // The bar's local {1, 2, 0.2} becomes {-1, 2, -0.2} by the half turn, and the unit at {-1, 0,
    // 0} moves it to {-2, 2, -0.2}.
    EXPECT_EQ(seen, Vector3(-2, 2, -0.2f));

    World().Add(mark, DirectionOriginTag());
    const Entity late = attach(-0.3f);
    // Forcing a flip sets the signs by the way the unit looks and doesn't toggle them: 0.2 stays
    // 0.2 for a child that is already right.
    World().Add<ForceFlipTag>(unit);
    Frame();
    Frame();
    EXPECT_EQ(children(), "0.2 turned 0.5 turned 1 ");
    EXPECT_EQ(Place(late).Position.z, -0.3f) << "it came after the flip";
    World().Add<ForceFlipTag>(unit);
    Frame();
    EXPECT_EQ(Place(late).Position.z, 0.3f);
    // Both tags are used up, so a new request needs a new tag.
    EXPECT_FALSE(World().Has<ForceFlipTag>(unit) || World().Has<DirectionOriginTag>(mark));

    World().Destroy(bar);
    EXPECT_FALSE(TransformSyncSystem::FindPosition(bar, seen));
    // A failed search also clears the position that was found before.
    EXPECT_EQ(seen, Vector3());
}

TEST_F(DirectionTest, WhatStandsLowerIsInFront) {
    const LayerAutoYZComponent byHeight{.offset = 0.1f};
    // The depth is (y + fixOffY) * offset + fix, plus a small part that depends on x. Raised gives
    // (0 + 5) * 0.1 - 2 = -1.5, and ten units upwards add 1. The small part, 0.01 at this x, keeps
    // units in one row from sharing a depth.
    const struct {
        const char* Name;
        LayerAutoYZComponent Layer;
        Vector3 At;
        float First, Higher;  // the depth, and that after ten units upwards
    } cases[] = {
        {"by its height", byHeight, {0, 10, 0}, 1, 2},
        {"a row isn't all alike", byHeight, {15.707963f, 0, 0}, 0.01f, 1.01f},
        {"raised", {.offset = 0.1f, .fix = -2, .fixOffY = 5}, {0, 0, 0}, -1.5f, -0.5f},
        {"fixed", {.adjustMode = LayerAdjustMode::FixedZ, .offset = 0.1f, .z = -3}, {0, 4, 0}, -3, -3},
        {"once", {.autoMode = LayerAutoMode::Once, .offset = 0.1f}, {0, 10, 0}, 1, 1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        const Entity thing = Put(one.At), agent = Put(one.At);
        for (const Entity entity : {thing, agent}) World().Add(entity, one.Layer);
        World().Add<OrcaAgentTag>(agent);
        // Even a frame without time sets the depth.
        Frame(0);
        EXPECT_NEAR(Place(thing).Position.z, one.First, 1e-5f);
        Place(thing).Position.y += 10;
        Frame();
        EXPECT_NEAR(Place(thing).Position.z, one.Higher, 1e-5f);
        EXPECT_EQ(Place(agent).Position.z, 0) << "the avoidance does it";
    }
}

}  // namespace
