/*
 * Holds the generators to fixed outputs, to their ranges and to an even spread. Two generators
 * with one seed must stay in step whatever is asked of them, so each request has to use up exactly
 * one draw.
 */
#include "engine/Core/Random.h"

using namespace Engine;

TEST(Random, SameSeedSameNumbersOnEveryMachine) {
    Random a(5489), b(5489);
    EXPECT_EQ(a.Next(), 3499211612u);  // the published first output for this seed
    // Makes up for the draw that a.Next() took above.
    b.Int(10);
    for (int i = 0; i < 100; ++i) {
        // One draw each, whatever is asked.
        i % 3 ? a.Int(-5, i) : a.Float(0, 1);
        b.Double();
        ASSERT_EQ(a.Int(1000000), b.Int(1000000));
    }
    const FixedRandomSeeds seeds(42);
    EXPECT_EQ(RandomSeed(), 42u);
    EXPECT_EQ(RandomSeed(), 43u);
}

TEST(Random, StaysInRangeAndSpreadsEvenly) {
    Random random(1);
    int counts[5] = {};
    Vector3 sum;
    for (int i = 0; i < 50000; ++i) {
        // The upper bound is left out, so the results -2 to 2 land in slots 0 to 4, about 10000 in
        // each.
        ++counts[random.Int(-2, 3) + 2];
        const float value = random.Float(2, 3);
        ASSERT_TRUE(value >= 2 && value <= 3);
        ASSERT_LT(random.Float(), 1);
        const Vector3 on = random.OnUnitSphere();
        ASSERT_NEAR(glm::length(on), 1, 1e-5f);
        ASSERT_LT(glm::length(random.InsideUnitSphere()), 1.00001f);
        sum += on;
    }
    for (const int count : counts) EXPECT_NEAR(count, 10000, 500);
    // Evenly spread directions cancel out, so their mean is close to zero.
    EXPECT_LT(glm::length(sum) / 50000, 0.02f);
    // An empty range gives its bound.
    EXPECT_EQ(random.Int(3, 3), 3);
    // The width of this range does not fit into int32_t.
    EXPECT_LT(random.Int(INT32_MIN, INT32_MAX), INT32_MAX);
}

TEST(Random, SmallGeneratorFollowsItsThreeShifts) {
    XorShift32 small(1);
    EXPECT_EQ(small.Next(), 270369u);  // 1 ^ 1<<13, then >>17, then <<5
    EXPECT_EQ(small.Next(), 67634689u);
    // Dropping 9 bits leaves 23, which a float holds exactly; divided by 2^23 the result stays
    // below 1.
    EXPECT_EQ(XorShift32(1).Float(), static_cast<float>(270369 >> 9) / 8388608);
    // Shifts and xor turn zero into zero for ever, so a zero seed must be replaced.
    EXPECT_NE(XorShift32(0).Next(), 0u);
}
