/*
 * Checks how pictures are shared by address and what stands in for a file that can't be read. A
 * good PNG is saved, read back as bytes and damaged in several ways, and each damaged copy is then
 * loaded by name. The content folder is a setting shared with other tests, so the test that
 * changes it sets it back at its end.
 */
#include "engine/Assets/Content.h"
#include "engine/Render/Png.h"
#include "tests/engine/Files/TestFolder.h"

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
    // The same address loaded again after its release gets a new id, so the id tells the two loads
    // apart.
    EXPECT_NE(again->Id(), id);
    EXPECT_EQ(again->Make().Rgba, pixels.Rgba);
    EXPECT_NE(Picture::Load("ItemIcon/b.png")->Make().Rgba, pixels.Rgba);

    // No picture comes back, not even a drawn one, for an address without a file name, from the
    // root, with steps upward or with a backslash.
    for (const char* bad : {"", "ItemIcon/", "ItemIcon/.png", "/etc/passwd", "ItemIcon/../../x.png", "..", "a\\b.png"})
        EXPECT_FALSE(Picture::Load(bad)) << bad;
}

TEST(Picture, DrawnOneTakesThePlaceOfADamagedFile) {
    const TestFolder folder;
    Content::SetFolder(folder.Path);
    Pixels good{200, 100, std::vector<uint8_t>(200 * 100 * 4)};
    for (size_t i = 0; i < good.Rgba.size(); ++i) good.Rgba[i] = i % 4 == 3 ? 255 : uint8_t(i * i / 7);
    ASSERT_TRUE(SavePng(good, folder / "good.png"));
    EXPECT_EQ(Picture::Load("good")->Make().Rgba, good.Rgba);  // the ending may be left out

    std::ifstream stream(folder / "good.png", std::ios::binary);
    const std::string file((std::istreambuf_iterator<char>(stream)), {});
    // In a PNG the width and height follow 8 bytes of signature and 8 of chunk length and type, so
    // they fill bytes 16 to 23, high byte first. The chunk's checksum stays as it was.
    const auto claim = [&](std::string width, std::string height) {
        return std::string(file).replace(16, 8, width + height);
    };
    using namespace std::string_literals;
    // The s after a literal keeps its zero bytes, where a plain one would end. The bytes 00 00 10
    // 00 make 4096, and 00 00 40 00 make 16384. The head ends after 33 bytes, and the closing
    // chunk takes 12.
    const struct {
        const char* Name;
        std::string Bytes;
        int Width, Height;  // that of a drawn picture where the file says nothing usable
    } cases[] = {
        {"text", "not a picture", 128, 128},
        {"head only", file.substr(0, 33), 200, 100},
        {"cut off", file.substr(0, file.size() / 2), 200, 100},
        {"without its end", file.substr(0, file.size() - 12), 200, 100},
        {"wrong size", claim("\0\0\x10\0"s, "\0\0\x10\0"s), 4096, 4096},
        {"far too large", claim("\0\0\x40\0"s, "\0\0\x40\0"s), 128, 128},
        {"endless", claim("\x7f\xff\xff\xff"s, "\0\0\0\x01"s), 128, 128},
    };
    for (const auto& c : cases) {
        std::ofstream(folder / (c.Name + ".png"s), std::ios::binary) << c.Bytes;
        const auto picture = Picture::Load(c.Name);
        EXPECT_EQ(picture->Width(), c.Width) << c.Name;
        EXPECT_EQ(picture->Height(), c.Height) << c.Name;
        const Pixels drawn = picture->Make();
        // Width() may say 4096 while the pixels made are at most 1024 wide.
        EXPECT_LE(drawn.Width, 1024) << c.Name;
        EXPECT_TRUE(std::any_of(drawn.Rgba.begin(), drawn.Rgba.end(), [](uint8_t part) { return part > 0; })) << c.Name;
    }
    Content::SetFolder({});
}
