/*
 * Runs Format over pairs of pattern and expected text, then over patterns it must refuse with
 * FormatError. The table fixes the details that data depends on: names of enums, widths, rounding
 * and optional digits.
 */
#include "engine/Core/Format.h"

using namespace Engine;

namespace {
// Mood carries a name table and prints as a name; Plain below has none and prints as its number.
// Mood(9) has no name either, so it falls back to 9.
ENGINE_ENUM(Mood, int16_t, Calm = 0, Angry = 3)
enum class Plain : uint8_t { A = 7 };
}  // namespace

TEST(Format, FillsPatternsAsTheDataWritesThem) {
    // Halves round away from zero, and on the decimal text of the number: 1.005 is stored slightly
    // below that value, yet F2 gives 1.01. A result that rounds to zero loses its minus sign, as
    // -0.4 does. Hex digits of negative numbers follow the width of the type, so int16_t -2 is
    // FFFE.
    const std::pair<std::string, const char*> cases[] = {
        {Format("{1}-{0}-{1}", "a", std::string("b")), "b-a-b"},
        {Format("{{{0}}}", 5), "{5}"},
        {Format("[{0}]", nullptr), "[]"},
        {Format("{0} {1}", true, Mood::Angry), "True Angry"},
        {Format("{0} {0:D} {1} {2}", Mood::Angry, Mood(9), Plain::A), "Angry 3 9 7"},
        {Format("{0}", Vector3(1, -2.5f, 0)), "(1,-2.5,0)"},
        {Format("{0} {1}", uint64_t(-1), INT64_MIN), "18446744073709551615 -9223372036854775808"},
        {Format("{0:D2}:{1:D2}", 3, 107), "03:107"},
        {Format("{0:D3}", -7), "-007"},
        {Format("{0:00}", 7), "07"},
        {Format("{0:x} {1:X2} {2:X} {3:x}", -1, 10, int16_t(-2), INT64_MIN), "ffffffff 0A FFFE 8000000000000000"},
        {Format("{0:F0} {1:F2} {2:F4}", 2.5f, 1.005, 3), "3 1.01 3.0000"},
        {Format("{0:F0} {1:F1}", -0.4, 99.96), "0 100.0"},
        {Format("{0:F2}", 1e20), "100000000000000000000.00"},
        {Format("{0:0%} {1:0%} {2:0.0%}", 0.285f, 1, 0.1234), "29% 100% 12.3%"},
        {Format("{0:0.0} {1:0.0} {2:0.00}", 0, 0.05f, -1.5), "0.0 0.1 -1.50"},
        {Format("{0:0.#} {1:0.#} {2:0.#}", 1.96, 0.44f, 0), "2 0.4 0"},
        {Format("{0:#.#} {1:#.#} {2:#.#}|", 0.5f, 12.0, 3.14), ".5 12 3.1|"},
        {Format("[{0:#.#}] [{1:#.#}]", 0, 0.04), "[] []"},
        {Format("{0:+0.0s}", 1.25), "+1.3s"},
        {Format("{0:G7}", 1234567.89), "1234568"},
        {Format("{0:F1}", std::numeric_limits<double>::infinity()), "Infinity"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Format, RefusesBadPatterns) {
    // Only one argument is passed, so {1} already points past the end.
    for (const char* pattern : {"{1}", "{", "}", "{}", "{a}", "{0", "{-1}", "{0:D2", "{0:Q}", "{0:D200}", "{0:0.0.0}",
                                "{0:#,0}", "{99999999999999999999}"})
        EXPECT_THROW(Format(pattern, 5), FormatError) << pattern;
    EXPECT_THROW(Format("{0:D2}", 1.5), FormatError);
}
