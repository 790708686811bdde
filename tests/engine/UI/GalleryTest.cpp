/*
 * Builds the gallery, clicks through its pages and draws it into an offscreen window, where draw
 * calls and colours are counted.
 */
#include "engine/UI/Gallery.h"

#include <set>

#include "engine/Render/Window.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {
class GalleryTest : public ScreenTest {
protected:
    // The styles are static and outlive a test, so the destructor empties them again.
    GalleryTest() {
        Picture::SetStyles({{"SkillIcon/", DrawnKind::Emblem, 128, 128},
                            {"CharacterPic/", DrawnKind::Portrait, 512, 768},
                            {"PicBackGround/", DrawnKind::Scenery, 1920, 1080}});
    }
    ~GalleryTest() override { Picture::SetStyles({}); }
};
}  // namespace

// SCREENSHOT=docs/gallery.png ./test --quick Gallery keeps the picture.
TEST_F(GalleryTest, IsDrawnInAFewCalls) {
    BuildGallery();
    Frames(2);
    EXPECT_TRUE(Player.Click("Buttons/Rows/Sound"));
    EXPECT_TRUE(Player.Click("Hero1"));
    for (const char* page : {"ShowScreen", "ShowWindows"}) {
        EXPECT_TRUE(Player.Click(page));
        Frames(1);
        // The open page covers the button that opened it, so a second click fails until Close has
        // been clicked.
        EXPECT_FALSE(Player.Click(page));
        EXPECT_TRUE(Player.Click("Close"));
        Frames(1);
    }
    Frames(20);

    Window window({.Title = "Gallery", .Size = {1920, 1080}, .Offscreen = true});
    window.Paint().Begin(window.Size());
    Canvas::OnScreen()->Draw(window.Paint());
    // Counted before asking whether the window is open, so this check also runs where none could
    // be opened.
    EXPECT_LE(window.Paint().DrawCalls(), 4);  // the ground and the figure interrupt the rest
    if (!window.IsOpen()) GTEST_SKIP() << window.Problem();
    window.Show();
    const Pixels pixels = window.Read();
    // Reads the bytes four at a time, one value for each pixel. A blank picture would give a
    // single colour.
    const std::set<uint32_t> colours(reinterpret_cast<const uint32_t*>(pixels.Rgba.data()),
                                     reinterpret_cast<const uint32_t*>(pixels.Rgba.data() + pixels.Rgba.size()));
    EXPECT_GT(colours.size(), 10000u);
    if (const char* file = std::getenv("SCREENSHOT")) {
        EXPECT_TRUE(window.SavePng(file));
    }
}
