/*
 * Checks with tables of cases how positions are brought into areas of different shapes: first
 * targets pulled inside with a margin, then the nearest point of a watched area.
 */
#include "game/World/Avoidance/MoveRange.h"

using Engine::Vector3;
using Varnok::MoveRange, Varnok::SteerUtils;
using RangeType = SteerUtils::RangeType;

TEST(MoveRangeTest, TargetsArePulledIntoTheArea) {
    const MoveRange field{RangeType::Rectangle, {0, 0, 10, 10}, 0, {}},
        band{RangeType::LeftRight, {0, 0, 10, 10}, 0, {}};
    const MoveRange arena{RangeType::Circle, {}, 10, {}};
    const struct {
        const MoveRange& Range;
        Vector3 Target, Result;
    } cases[] = {
        {field, {5, -3, 4}, {5, 2.8f, 0}}, {field, {5, 12, 4}, {5, 9, 0}}, {field, {-4, 5, 0}, {1, 5, 0}},
        {field, {9.5f, 5, 0}, {9, 5, 0}},  {field, {14, 5, 0}, {9, 5, 0}}, {band, {14, 50, 0}, {9, 50, 0}},
        {arena, {20, 0, 4}, {9, 0, 0}},    {arena, {5, 5, 4}, {5, 5, 0}},
    };
    for (const auto& c : cases) {
        Vector3 target = c.Target;
        c.Range.CheckInAndSetIn(target, 1, 0.5f, 0.5f);
        EXPECT_EQ(target, c.Result) << c.Target.x << " " << c.Target.y;
    }
}

TEST(MoveRangeTest, AWatchedAreaGivesItsNearestPoint) {
    const Vector3 size{4, 2, 2};
    const struct {
        RangeType Type;
        Vector3 Position, Nearest;
    } cases[] = {
        {RangeType::Rectangle, {5, 0.5f, 9}, {2, 0.5f, 9}}, {RangeType::Rectangle, {2, 1, 9}, {2, 1, 9}},
        {RangeType::Box, {5, 0.5f, 9}, {2, 0.5f, 1}},       {RangeType::Circle, {4, 0, 7}, {2, 0, 0}},
        {RangeType::Circle, {0, 1, 7}, {0, 1, 7}},          {RangeType::Sphere, {0, 0, 4}, {0, 0, 2}},
        {RangeType::Unknown, {9, 9, 9}, {9, 9, 9}},
    };
    for (const auto& c : cases)
        EXPECT_EQ((SteerUtils::Detection{c.Type, 2, 4, {}, size}.RangePosition(c.Position)), c.Nearest)
            << static_cast<int>(c.Type);
}
