/*
 * Covers the way between numbers and text, and the conversions from floating point to integers.
 * ToText must give text that Parse turns back into the same value, which is tried on random bit
 * patterns. Parse gives nothing for bad or oversized input, ParseOr0 gives zero or false instead,
 * and Truncate clamps to the range of its type.
 */
#include "engine/Core/Numbers.h"

#include <random>

#include "engine/Core/Text.h"

using namespace Engine;

TEST(Numbers, TextIsShortAndReadsBackExactly) {
    // Plain digits last up to fifteen places, and 1e15 switches to an exponent of at least two
    // digits. Negative zero loses its sign. The one-byte integers must print as numbers, though
    // char prints as a character.
    const std::pair<std::string, const char*> cases[] = {
        {ToText(0.1f), "0.1"},
        {ToText(0.1), "0.1"},
        {ToText(100.0), "100"},
        {ToText(-0.0), "0"},
        {ToText(16777216.0f), "16777216"},
        {ToText(123456789012345.0), "123456789012345"},
        {ToText(1e15), "1E+15"},
        {ToText(-1.25e-7), "-1.25E-07"},
        {ToText(0.00001), "0.00001"},
        {ToText(1.5e300), "1.5E+300"},
        {ToText(int8_t(-5)), "-5"},
        {ToText(uint8_t(200)), "200"},
        {ToText('x'), "x"},
        {ToText(u'\u4E2D'), "中"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);

    std::mt19937_64 random(7);
    for (int i = 0; i < 20000; ++i) {
        // Random bits reach very small and very large magnitudes alike, which random values from a
        // range would hardly do. NaN is let through because it never equals itself.
        const auto wide = std::bit_cast<double>(random());
        ASSERT_TRUE(std::isnan(wide) || Parse<double>(ToText(wide)) == wide) << ToText(wide);
        const auto narrow = std::bit_cast<float>(static_cast<uint32_t>(random()));
        ASSERT_TRUE(std::isnan(narrow) || Parse<float>(ToText(narrow)) == narrow) << ToText(narrow);
        const auto whole = static_cast<int64_t>(random());
        ASSERT_EQ(Parse<int64_t>(ToText(whole)), whole);
    }
}

TEST(Numbers, ParsingIsStrictOrGivesZero) {
    // White space is allowed around the number but not inside it, and one sign at most. The limits
    // of int32_t pass, and one beyond the upper one gives nothing.
    const std::pair<const char*, std::optional<int32_t>> cases[] = {
        {"12", 12},
        {" \t-12\n", -12},
        {"+7", 7},
        {"007", 7},
        {"", {}},
        {" ", {}},
        {"12abc", {}},
        {"1 2", {}},
        {"+-1", {}},
        {"--1", {}},
        {"1.0", {}},
        {"0x10", {}},
        {"2147483647", INT32_MAX},
        {"2147483648", {}},
        {"-2147483648", INT32_MIN},
        {"1,000", {}},
    };
    for (const auto& [text, expected] : cases) {
        EXPECT_EQ(Parse<int32_t>(text), expected) << text;
        EXPECT_EQ(ParseOr0<int32_t>(text), expected.value_or(0)) << text;
    }
    EXPECT_EQ(Parse<uint64_t>("18446744073709551615"), UINT64_MAX);
    // This is 2^53 + 1, which a double cannot hold; a detour through one would give ...992.
    EXPECT_EQ(Parse<int64_t>("9007199254740993"), 9007199254740993);
    // A minus sign must not wrap round to 4294967295.
    EXPECT_EQ(Parse<uint32_t>("-1"), std::nullopt);
    EXPECT_EQ(Parse<uint8_t>("256"), std::nullopt);
    EXPECT_EQ(Parse<double>(" .5 "), 0.5);
    EXPECT_EQ(Parse<float>("-1e3"), -1000.0f);
    EXPECT_EQ(Parse<double>("1.5x"), std::nullopt);
    EXPECT_EQ(Parse<bool>(" TRUE "), true);
    EXPECT_EQ(Parse<bool>("1"), std::nullopt);
    EXPECT_FALSE(ParseOr0<bool>("yes"));
}

TEST(Numbers, ConversionsSaturateAndRoundToEven) {
    constexpr double infinity = std::numeric_limits<double>::infinity();
    // A plain cast is undefined for values out of range and for NaN, so these need an answer of
    // their own: the nearest limit, and 0 for NaN. 2147483647.5 lies above the limit only by its
    // fraction and still gives INT32_MAX.
    const std::pair<double, int32_t> cases[] = {{2.9, 2},
                                                {-2.9, -2},
                                                {3e9, INT32_MAX},
                                                {-infinity, INT32_MIN},
                                                {std::nan(""), 0},
                                                {2147483647.5, INT32_MAX},
                                                {-2147483648.5, INT32_MIN}};
    for (const auto& [value, expected] : cases) EXPECT_EQ(Truncate(value), expected) << value;
    EXPECT_EQ(Truncate<uint8_t>(-5), 0);
    EXPECT_EQ(Truncate<uint8_t>(255.9), 255);
    // This double is exactly 2^64, one more than the type holds.
    EXPECT_EQ(Truncate<uint64_t>(1.8446744073709552e19), UINT64_MAX);
    EXPECT_EQ(Truncate<int64_t>(-9.3e18), INT64_MIN);

    // Ties go to the even neighbour, so 0.5 gives 0 while 1.5 and 2.5 both give 2.
    const std::pair<double, int32_t> halves[] = {{0.5, 0}, {1.5, 2}, {2.5, 2}, {-0.5, 0}, {-1.5, -2}, {2.51, 3}};
    for (const auto& [value, expected] : halves) EXPECT_EQ(RoundEven<int32_t>(value), expected) << value;
    // 2.25 is exact in binary and so a real tie, which goes to the even digit 2.
    EXPECT_EQ(RoundEven(2.25, 1), 2.2);
    // A number this large has no decimals to round and must come back unchanged.
    EXPECT_EQ(RoundEven(1e300, 2), 1e300);
}
