/*
 * Draws into offscreen windows and checks the pixels read back, then feeds SDL events in and
 * checks what input arrives in which frame. A picture goes through Begin, Draw and Show, in this
 * order, before Read returns it. Positions are computed by hand: the canvas is scaled by 2/3, and
 * the camera makes one world unit one pixel with the origin at (640, 360). The content folder, the
 * picture styles and the video driver are shared with other tests, so each is put back after use.
 */
#include "engine/Assets/Content.h"
#include "engine/Render/Window.h"

#include <SDL2/SDL_events.h>
#include <cstdlib>
#include <filesystem>

using namespace Engine;

namespace {

// Share of the pixels in a rectangle (from the lower left) that differ clearly from a colour.
float Painted(const Pixels& picture, const Rect& area, const Colour& background) {
    // The result is 0 only if no pixel differs, so comparing with 0 says that the whole area has
    // the given colour.
    int painted = 0;
    for (int y = int(area.y); y < int(area.Top()); ++y)
        for (int x = int(area.x); x < int(area.Right()); ++x) {
            // Rows are stored from the top while y counts from the bottom, so row y lies at Height
            // - 1 - y.
            const uint8_t* pixel = &picture.Rgba[size_t((picture.Height - 1 - y) * picture.Width + x) * 4];
            const Vector3 difference =
                Vector3(pixel[0], pixel[1], pixel[2]) / 255.0f - Vector3(background.r, background.g, background.b);
            // The distance is taken over red, green and blue, each from 0 to 1. Up to 0.2 is let
            // pass, so small rounding or smoothing differences don't count.
            painted += glm::length(difference) > 0.2f;
        }
    return float(painted) / (area.width * area.height);
}

DrawItem Box(const Rect& area, const Colour& colour) {
    DrawItem item;
    item.Area = area;
    item.Tint = colour;
    return item;
}

}  // namespace

TEST(Window, PictureShowsEverythingInItsPlace) {
    Window window({.Title = "Test", .Offscreen = true});
    ASSERT_TRUE(window.IsOpen()) << window.Problem();
    const Colour dark{0.1f, 0.1f, 0.15f, 1};
    const auto draw = [&](const DrawList& canvas, const SpriteList& sprites = {}) {
        Camera camera;
        // Size is half the visible height: 360 for a picture 720 high, which makes a world unit
        // one pixel.
        camera.Size = 360;
        window.Paint().Begin({1280, 720}, dark);
        window.Paint().Draw(sprites, camera);
        // 1920 x 1080 times 2/3 is 1280 x 720. The canvas is drawn after the sprites and so lies
        // over them.
        window.Paint().Draw(canvas, Placement2D::At({0, 0}, 2 / 3.0f));
        window.Show();
        return window.Read();
    };

    // A canvas of 1920 x 1080: a line of text at its upper left, a picture at its lower right.
    DrawItem text, picture;
    text.Area = {30, 1000, 900, 60};
    text.Text = LayOutText("召唤英雄 Summon heroes", {.Size = 48}, {.Size = {900, 60}, .Vertical = Align::Centre});
    picture.Area = {1770, 30, 120, 120};
    picture.Picture = Picture::Load("ItemIcon/sword.png");
    const float end = 30 + text.Text->Size.x;
    // These are canvas places times 2/3. The text starts at 30, thus at pixel 20, and its four
    // Chinese characters of 48 take 192, thus 128 pixels. The icon at 1770 begins at 1180 and is
    // 80 wide.
    const Rect chinese{20, 667, 128, 40}, english{150, 667, end * 2 / 3 - 150, 40}, icon{1180, 20, 80, 80};
    Pixels shown = draw({text, picture});
    for (const Rect& area : {chinese, english}) {
        EXPECT_GT(Painted(shown, area, dark), 0.1f);
        // Letters leave much of their area free. A higher share would mean filled boxes instead of
        // glyphs.
        EXPECT_LT(Painted(shown, area, dark), 0.5f);
    }
    EXPECT_GT(Painted(shown, icon, dark), 0.5f);
    EXPECT_EQ(Painted(shown, {0, 110, 1280, 550}, dark), 0);
    EXPECT_EQ(Painted(shown, {end * 2 / 3 + 4, 600, 500, 120}, dark), 0);

    // What will be shown soon is made before.
    const auto soon = Picture::Load("ItemIcon/shield.png");
    // The first call only asks for the picture and says that it isn't ready. The frame drawn next
    // doesn't contain it, yet makes it.
    EXPECT_FALSE(window.Paint().Prepare(*soon));
    draw({});
    EXPECT_TRUE(window.Paint().Prepare(*soon));

    // Pictures stay when others need more room than there is so far.
    Picture::SetStyles({{"Large/", DrawnKind::Nothing, 2000, 1500}});
    DrawItem large = Box({0, 0, 1920, 1080}, {1, 1, 1, 1});
    for (const char* address : {"Large/1", "Large/2", "Large/3"}) {
        large.Picture = Picture::Load(address);
        EXPECT_EQ(draw({large, text, picture}).Rgba, shown.Rgba) << address;
    }
    // The styles hold beyond this test, so they are emptied again.
    Picture::SetStyles({});

    // The file holds what was shown.
    const auto folder = std::filesystem::temp_directory_path() / "tovenkar-window-test";
    std::filesystem::create_directories(folder);
    ASSERT_TRUE(window.SavePng((folder / "shot.png").string()));
    // The shot is read back as content, which needs its folder set for the moment. The folder is
    // reset before it is deleted.
    Content::SetFolder(folder);
    const auto saved = Picture::Load("shot.png");
    EXPECT_EQ(saved->Width(), 1280);
    EXPECT_EQ(saved->Make().Rgba, shown.Rgba);
    Content::SetFolder({});
    std::filesystem::remove_all(folder);

    // Clips, fill amounts, and later items on top.
    DrawItem clipped = Box({0, 0, 300, 300}, {1, 0, 0, 1}), half = Box({300, 0, 300, 300}, {0, 1, 0, 1});
    // Clip is in canvas units: 150 becomes 100 pixels, so red covers 0 to 100. Half of the green
    // box, which starts at 300, covers pixels 200 to 300. Blue shows wherever neither covers it,
    // up to pixel 400.
    clipped.Clip = {0, 0, 150, 300};
    half.FillAmount = 0.5f;
    shown = draw({Box({0, 0, 600, 300}, {0, 0, 1, 1}), clipped, half});
    const std::pair<Rect, Colour> parts[] = {{{0, 0, 100, 200}, {1, 0, 0, 1}},
                                             {{100, 0, 100, 200}, {0, 0, 1, 1}},
                                             {{200, 0, 100, 200}, {0, 1, 0, 1}},
                                             {{300, 0, 100, 200}, {0, 0, 1, 1}},
                                             {{400, 0, 880, 720}, dark}};
    for (const auto& [area, colour] : parts) EXPECT_EQ(Painted(shown, area, colour), 0) << area.x;

    // In the world, smaller z is in front whatever the order of adding, and a sprite seen from behind is still there.
    auto red = Make<Material>("red"), green = Make<Material>("green");
    red->Set(Property::Color, Colour{1, 0, 0, 1});
    green->Set(Property::Color, Colour{0, 1, 0, 1});
    SpriteList sprites;
    // The red square is centred at x = 0 and covers pixels 590 to 690. The green one at x = 50
    // covers 640 to 740 but lies at z = 1, behind red at z = -1, so green shows only from 690 on
    // although it was added later.
    Matrix4 near(1), behind(1);
    near[3] = {0, 0, -1, 1};
    // Turning x and z round is half a turn about the y axis, so the camera sees the back of this
    // square.
    behind[0].x = behind[2].z = -1;
    behind[3] = {50, 0, 1, 1};
    sprites.Add(red, Engine::Mesh::Quad(100), near);
    sprites.Add(green, Engine::Mesh::Quad(100), behind);
    // The line goes right and then up. With a width of 20 its first part covers y from 350 to 370,
    // its second x from 130 to 150. The areas checked below stay one pixel inside these edges.
    const Vector3 points[] = {{-600, 0, 0}, {-500, 0, 0}, {-500, 100, 0}};
    sprites.AddLine(red, points, 20);
    auto mesh = Make<Mesh>();
    mesh->Positions = {{300, 0, 0}, {400, 0, 0}, {300, 100, 0}, {400, 100, 0}};
    // The two triangles run round in opposite directions, so one of them would be missing if back
    // faces were left out. The mesh has only positions and indices.
    mesh->Indices = {0, 1, 2, 1, 2, 3};
    sprites.Add(green, mesh, Matrix4(1));
    shown = draw({}, sprites);
    EXPECT_EQ(Painted(shown, {590, 310, 100, 100}, {1, 0, 0, 1}), 0);
    EXPECT_EQ(Painted(shown, {690, 310, 50, 100}, {0, 1, 0, 1}), 0);
    EXPECT_EQ(Painted(shown, {740, 0, 200, 720}, dark), 0);
    EXPECT_EQ(Painted(shown, {41, 351, 98, 18}, {1, 0, 0, 1}), 0);
    EXPECT_EQ(Painted(shown, {131, 371, 18, 88}, {1, 0, 0, 1}), 0);
    EXPECT_EQ(Painted(shown, {0, 371, 129, 300}, dark), 0);
    EXPECT_EQ(Painted(shown, {941, 361, 98, 98}, {0, 1, 0, 1}), 0);
}

TEST(Window, DrawsWhateverHasChangedAndNothingElse) {
    Window window({.Title = "Test", .Offscreen = true});
    ASSERT_TRUE(window.IsOpen()) << window.Problem();
    DrawItem box = Box({0, 0, 100, 100}, {1, 0, 0, 1});
    Vector2Int size{200, 100};
    // Show says whether it had to draw, which is true only when the list, the size or the
    // background differs from the last frame shown.
    const auto show = [&] {
        window.Paint().Begin(size);
        window.Paint().Draw(DrawList{box}, Placement2D());
        return window.Show();
    };
    // The changes build on each other and run in this order. In the picture change, the old one is
    // let go before the next is loaded, so that its room is free by then.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"first picture", [] {}},
        {"colour", [&] { box.Tint.g = 1; }},
        {"place", [&] { box.Area.x = 10; }},
        {"picture", [&] { box.Picture = Picture::Load("ItemIcon/a"); }},
        // It takes the room that the one before leaves on the page.
        {"picture of the same size", [&] { box.Picture = nullptr, box.Picture = Picture::Load("ItemIcon/b"); }},
        {"text",
         [&] {
             box.Text = LayOutText("a", {.Size = 40}, {.Size = {100, 100}});
         }},
        {"size", [&] { size.x = 300; }},
        {"background", [&] { box.Tint.a = 0; }},
    };
    // It starts empty, so the first picture counts as a change too.
    Pixels before;
    for (const auto& [what, change] : changes) {
        change();
        EXPECT_TRUE(show()) << what;
        const Pixels now = window.Read();
        EXPECT_NE(now.Rgba, before.Rgba) << what;
        // The same content a second time must not be drawn again, and what Read returns must stay.
        EXPECT_FALSE(show()) << what;
        EXPECT_EQ(window.Read().Rgba, now.Rgba) << what;
        before = now;
    }
}

TEST(Window, AClickCountsWhereItWasMadeHoweverLongTheFrame) {
    Window window({.Title = "Test", .Offscreen = true});
    ASSERT_TRUE(window.IsOpen()) << window.Problem();
    // An event that SDL filters out or refuses gives something other than 1 here, so a lost event
    // shows up at once and not as a wrong frame later.
    const auto happens = [](uint32_t type, int x) {
        SDL_Event event{};
        event.type = type;
        event.button.button = SDL_BUTTON_LEFT;
        (type == SDL_MOUSEMOTION ? event.motion.x : event.button.x) = x;
        ASSERT_EQ(SDL_PushEvent(&event), 1);
    };
    happens(SDL_MOUSEBUTTONDOWN, 10);
    for (const int x : {20, 30}) happens(SDL_MOUSEMOTION, x);
    happens(SDL_MOUSEBUTTONUP, 40);
    happens(SDL_MOUSEMOTION, 50);

    Input input;
    std::string frames;
    // A frame's reading stops after a press or release, so each is seen with the pointer where it
    // happened. The moves to 20 and 30 are taken together with the release at 40, and the move to
    // 50 is left for the third frame.
    for (int frame = 0; frame < 3; ++frame) {
        input.BeginFrame();
        window.ReadEvents(input);
        const Input::Button& left = input[PointerButton::Left];
        frames += std::string(left.Down ? "down " : left.Up ? "up " : "") + std::to_string(int(input.Pointer.x)) + ", ";
    }
    EXPECT_EQ(frames, "down 10, up 40, 50, ");

    // So does what is typed after a step to the next field.
    window.BeginTyping({});
    // The empty text stands for the Tab key. "b" must not arrive in the same frame as "a", or both
    // would go to the field that had the focus before the step.
    for (const char* text : {"a", "", "b"}) {
        SDL_Event event{};
        event.type = *text ? SDL_TEXTINPUT : SDL_KEYDOWN;
        *text ? void(event.text.text[0] = *text) : void(event.key.keysym.sym = SDLK_TAB);
        ASSERT_EQ(SDL_PushEvent(&event), 1);
    }
    for (const char* text : {"a", "b"}) {
        input.BeginFrame();
        window.ReadEvents(input);
        EXPECT_EQ(input.Text, text);
    }
}

TEST(Window, SaysWhyItCannotOpenAndStaysHarmless) {
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    // The value is copied because setenv may make the pointer from getenv invalid. Below, the
    // pointer is only asked whether there was a value.
    const std::string before = driver ? driver : "";
    setenv("SDL_VIDEODRIVER", "no such display", 1);
    {
        Window window({.Title = "Test"});
        EXPECT_FALSE(window.IsOpen());
        EXPECT_THAT(window.Problem(), testing::MatchesRegex("No window could be opened: .+\\."));
        // A window that didn't open still takes the calls of a normal frame, and saving reports
        // failure.
        Input input;
        window.ReadEvents(input);
        window.Paint().Begin(window.Size());
        window.Show();
        EXPECT_FALSE(window.SavePng("never.png"));
    }
    // Later tests open windows in the same process. A variable that wasn't set has to be removed,
    // as an empty value is not the same.
    driver ? setenv("SDL_VIDEODRIVER", before.c_str(), 1) : unsetenv("SDL_VIDEODRIVER");
}
