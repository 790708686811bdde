#include "engine/UI/Gallery.h"

#include "engine/Assets/Assets.h"
#include "engine/Render/Window.h"
#include "engine/UI/DefaultTemplate.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {
class GalleryTest : public ScreenTest {};
}

TEST_F(GalleryTest, Draws) {
    UseDefaultTemplates("Items/");
    Picture::SetStyles({{"SkillIcon/", DrawnKind::Emblem, 128, 128}, {"CharacterPic/", DrawnKind::Portrait, 512, 768}, {"PicBackGround/", DrawnKind::Scenery, 1920, 1080}});
    if (const char* name = std::getenv("SHOW"))
        Assets::InstantiateNow(name, Root.Get());
    else
        BuildGallery();
    Frames(20);
    Window window({.Title = "t", .Size = {1920, 1080}, .Offscreen = true});
    window.Paint().Begin(window.Size());
    for (Canvas* canvas : Canvas::All(Canvas::Space::Screen)) canvas->Draw(window.Paint());
    std::printf("%d draw calls\n", window.Paint().DrawCalls());
    window.Show();
    EXPECT_TRUE(window.SavePng("/tmp/gallery.png"));
}
