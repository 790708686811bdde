#include "engine/Assets/Content.h"
#include "engine/Render/Picture.h"

#include <filesystem>
#include <fstream>

using namespace Engine;

TEST(Picture, IsSharedByAddressAndGoesWithItsLastHolder) {
    auto first = Picture::Load("ItemIcon/a.png");
    const uint32_t id = first->Id();
    EXPECT_EQ(Picture::Load("ItemIcon/a.png"), first);
    const Pixels pixels = first->Make();
    const uint32_t released = Picture::Released();
    first = nullptr;
    EXPECT_EQ(Picture::Released(), released + 1);

    const auto again = Picture::Load("ItemIcon/a.png");
    EXPECT_NE(again->Id(), id);
    EXPECT_EQ(again->Make().Rgba, pixels.Rgba);
    EXPECT_NE(Picture::Load("ItemIcon/b.png")->Make().Rgba, pixels.Rgba);

    for (const char* bad : {"", "ItemIcon/", "ItemIcon/.png", "/etc/passwd", "ItemIcon/../../x.png", "..", "a\\b.png"})
        EXPECT_FALSE(Picture::Load(bad)) << bad;
}

TEST(Picture, DrawnOneTakesThePlaceOfADamagedFile) {
    const auto folder = std::filesystem::temp_directory_path() / "tovenkar-picture-test";
    std::filesystem::create_directories(folder);
    const auto write = [&](const char* name, std::string_view bytes) {
        std::ofstream(folder / name, std::ios::binary) << bytes;
    };
    using namespace std::string_view_literals;
    write("text.png", "not a picture");
    write("cut.png", "\x89PNG\r\n\x1a\n\0\0\0\x0dIHDR\0\0\0\x20\0\0\0\x10\x08\x06\0\0\0"sv);
    Content::SetFolder(folder);
    EXPECT_EQ(Picture::Load("text.png")->Width(), 128);
    const auto cut = Picture::Load("cut");  // the ending may be left out
    EXPECT_EQ(cut->Width(), 32);
    EXPECT_EQ(cut->Height(), 16);
    const Pixels drawn = cut->Make();
    EXPECT_EQ(drawn.Width, 32);
    EXPECT_TRUE(std::any_of(drawn.Rgba.begin(), drawn.Rgba.end(), [](uint8_t part) { return part > 0; }));
    Content::SetFolder({});
    std::filesystem::remove_all(folder);
}
