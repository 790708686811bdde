/*
 * Checks two helpers of unit animation: a body part that is read from text and packed into it
 * again, and a mesh of quads whose unused end is hidden. Both run without a world.
 */
#include "game/Rules/Look/AnimUnits.h"

#include <gtest/gtest.h>

using namespace Varnok;

namespace {

TEST(AnimUnitsTest, PartsOfBodiesTravelAsText) {
    const struct {
        const char* Text;
        int32_t Id;
        const char* Name;
        const char* Packed;
    } cases[] = {
        {"Weapon", 21, "Weapon", "21#BODYPART#Weapon"},
        {"3", 0, "Head", "0#BODYPART#Head"},  // only names count
        {"99#BODYPART#Cape", 99, "Cape", "99#BODYPART#Cape"},
        {"3#BODYPART#", 3, "", "3#BODYPART#"},
    };
    // A bare name finds its number, while a bare number falls back to Head with 0. Packed text is
    // taken as it stands, even with an empty name.
    for (const auto& one : cases) {
        const Bodypart part = Bodypart::Parse(one.Text);
        EXPECT_EQ(part.id, one.Id) << one.Text;
        EXPECT_EQ(part.name, one.Name);
        EXPECT_EQ(part.Pack(), one.Packed);
    }
    EXPECT_THROW(Bodypart::Parse("x#BODYPART#Cape"), std::invalid_argument);
}

TEST(AnimUnitsTest, QuadsBeyondTheLastShownOneCollapse) {
    AnimUnitMeshGenerator generator(3);
    for (int i = 0; i < 3; ++i) generator.SetQuad(i, {{{1, 1}, {1, 2}, {2, 1}, {2, 2}}, {{0, 0}, {1, 1}}});
    generator.SetIgnoreIndex(2);
    generator.RefreshMesh();
    const auto& corners = generator.GetMesh()->Positions;
    EXPECT_EQ(corners[4], Engine::Vector3(1, 2, 0)) << "top left comes first";
    // Quad 2 owns corners 8 to 11, four to a quad; with all of them in one point it covers no
    // area.
    for (size_t i = 8; i < 12; ++i) EXPECT_EQ(corners[i], corners[8]);
}

}  // namespace
