/*
 * Draws pictures with and without the styles from Bootstrap and compares or examines the pixels.
 * Styles that are set apply to all of Picture, so the tests that set them also clear them with an
 * empty list. The last test collects the styles of the units in a vector of its own and draws
 * whole sheets from them.
 */
#include "game/Startup/PictureStyles.h"

#include <set>

#include "engine/Render/DrawnPicture.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"

using Engine::Picture;

TEST(PictureStyles, EveryHeadHasAFaceOfItsOwn) {
    Bootstrap::SetPictureStyles();
    std::set<std::vector<uint8_t>> faces;
    const auto add = [&](const std::string& name) {
        // The second value is false when equal pixels are already in the set; the name then tells
        // which head repeats an earlier one.
        EXPECT_TRUE(faces.insert(Picture::Load("CharacterPic/" + name + ".png")->Make().Rgba).second) << name;
    };
    for (const auto& head : DataConfig::Get<HeadDataConfig>().values) add(head->icon);
    for (const auto& hero : DataConfig::Get<HeroDataConfig>().values) add(hero->headIcon);
    Picture::SetStyles({});
}

// Without a style, the address decides by chance what a picture shows.
TEST(PictureStyles, NothingThatPlayersOwnLooksAsChanceHasIt) {
    const auto draw = [](const ItemConfig& item) {
        return Picture::Load("ItemIcon/" + item.icon + ".png")->Make().Rgba;
    };
    Bootstrap::SetPictureStyles();
    // Keeps the order of the items, as the second loop compares by index.
    std::vector<std::vector<uint8_t>> meant;
    const auto& items = DataConfig::Get<ItemDataConfig>().values;
    for (const auto& item : items) meant.push_back(draw(*item));
    Picture::SetStyles({});
    for (size_t i = 0; i < items.size(); ++i) EXPECT_NE(draw(*items[i]), meant[i]) << items[i]->icon;
}

// Whatever somebody does, his hat and his weapon are there as a whole.
TEST(PictureStyles, NobodyIsCutOffAtTheEdgesOfHisFrames) {
    constexpr int Across = 8, Down = 5, Side = 48;
    std::vector<Picture::Style> styles;
    Bootstrap::AddUnitStyles(styles);
    size_t units = 0;
    for (const Picture::Style& style : styles) {
        if (style.Prefix.find("/Body_") == std::string::npos) continue;
        ++units;
        // A sheet has 8 by 5 frames of 48 pixels each, so 384 by 240 pixels.
        const auto sheet = Engine::DrawSheet(style.Prefix, style, Across, Down, Across * Side, Down * Side);
        std::set<std::pair<int, int>> cut;  // row and column
        for (int y = 0; y < sheet.Height; ++y)
            for (int x = 0; x < sheet.Width; ++x) {
                // True for the first and the last pixel of a frame: 47 % 48 % 47 and 48 % 48 % 47
                // are 0, but 46 % 48 % 47 is 46.
                const bool isEdge = x % Side % (Side - 1) == 0 || y % Side % (Side - 1) == 0;
                // Shadows may reach it, and so may the last trace of a line.
                if (isEdge && sheet.Rgba[static_cast<size_t>(y * sheet.Width + x) * 4 + 3] > 230)
                    cut.emplace(y / Side, x / Side);
            }
        EXPECT_THAT(cut, testing::IsEmpty()) << style.Prefix;
    }
    // If no prefix matched, the loop would have checked nothing.
    EXPECT_GT(units, 0u);
}
