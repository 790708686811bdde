/*
 * Declares enums through the macros, one of them nested in a struct, and looks members up by name
 * and by number; an unknown name gives nothing and an unknown number an empty name.
 */
#include "engine/Core/Enum.h"

namespace {
// Last has no value of its own and follows Both, which is 1 | 2 = 3, so the name table must arrive
// at 4 as the compiler does.
ENGINE_ENUM(Effect, int32_t, None = 0, Stun = 1, Slow = 1 << 1, Both = Stun | Slow, Last, Below = -3, All = 0xFF)

struct Holder {
    ENGINE_NESTED_ENUM(Kind, uint8_t, A, B = 200)
};
}  // namespace

TEST(Enum, MembersAreFoundByNameAndNumberWithTheValuesOfTheCompiler) {
    const Engine::EnumNames& names = EnumNamesOf(Effect());
    const std::pair<const char*, Effect> cases[] = {{"None", Effect::None},   {"Slow", Effect::Slow},
                                                    {"Both", Effect::Both},   {"Last", Effect::Last},
                                                    {"Below", Effect::Below}, {"All", Effect::All}};
    for (const auto& [name, value] : cases) {
        EXPECT_EQ(names.Value(name), int64_t(value));
        EXPECT_EQ(names.Name(int64_t(value)), name);
    }
    EXPECT_EQ(names.Name(77), "");
    EXPECT_FALSE(names.Value("none"));
    EXPECT_EQ(EnumNamesOf(Holder::Kind()).Name(200), "B");
}
