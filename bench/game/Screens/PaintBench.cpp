/*
 * Draws real screens into an offscreen window, to time the story's map and to measure the texture
 * memory that the screens need. Screen owns window, clock and scene, and its Draw makes one
 * complete picture: scene first, then painter, then canvas. Layers works on the list of shapes
 * from the last picture and tells how much is painted over.
 */
#include "bench/Bench.h"
#include "engine/Assets/Content.h"
#include "engine/Core/Time.h"
#include "engine/Render/Window.h"
#include "engine/Scene/Frame.h"
#include "engine/Scene/Scene.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Gallery.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Framework/MainRoot.h"
#include "game/Screens/FormTemplates.h"
#include "game/Screens/Levels/MainLevelUIForm.h"
#include "game/Startup/PictureStyles.h"

using namespace Engine;
using namespace VK_UI;

namespace {

struct Screen {
    Screen() {
        // Makes Mesa's software renderer work without threads of its own, so that its time counts
        // as that of the benchmark's thread. It has to be set before the window exists, as the
        // renderer reads it when it starts.
        setenv("LP_NUM_THREADS", "0", 1);
        Bootstrap::SetPictureStyles();
        UseFormTemplates();
        Shown.emplace(Window::Options{.Title = "Bench", .Size = {1280, 720}, .Offscreen = true});
        Root = SceneObject::Create("UIRoot");
        Root->AddComponent<Canvas>();
        SceneObject::Create("MainRoot")->AddComponent<MainRoot>();
    }
    ~Screen() {
        VKUIManager::CloseAllUI();
        VKUIManager::ClearCache();
        Scenes::Reset();
        Picture::SetStyles({});
    }
    void Draw() {
        Clock.Advance(1.0 / 60);  // windows fade in by it, however fast the frames are
        Frame::Run();
        // Begin starts a new picture, so the canvas has to draw between it and Show.
        Shown->Paint().Begin(Shown->Size());
        Canvas::OnScreen()->Draw(Shown->Paint());
        Shown->Show();
    }
    Time::Manual Clock;
    std::optional<Window> Shown;
    Ref<SceneObject> Root;
};

// How often a pixel is painted, on the average of a net of them.
double Layers(const Painter::Painting& painting) {
    // The net has the window's shape of 16 to 9: each point stands for 20 by 20 pixels of 1280 by
    // 720.
    constexpr int Across = 64, Down = 36;
    int painted = 0;
    // Counts the points inside a shape with a corner at origin and the edges x and y, by solving
    // at = u * x + v * y. A limit of 1 for u + v leaves a triangle; 2 leaves the whole
    // parallelogram, as u and v are below 1 anyway.
    const auto count = [&](Vector2 origin, Vector2 x, Vector2 y, float most) {
        const float size = x.x * y.y - x.y * y.x;
        // A shape without area covers no point, and the divisions below would fail. A negative
        // size, from a mirrored shape, is fine, as the signs cancel out.
        if (size == 0) return;
        for (int i = 0; i < Across * Down; ++i) {
            // Takes the middle of a cell to coordinates from -1 to 1: the first column is at 0.5 *
            // 2 / 64 - 1, about -0.98.
            const Vector2 at = (Vector2(i % Across, i / Across) + 0.5f) * 2.0f / Vector2(Across, Down) - 1.0f - origin;
            const float u = (at.x * y.y - at.y * y.x) / size, v = (x.x * at.y - x.y * at.x) / size;
            painted += u >= 0 && v >= 0 && u < 1 && v < 1 && u + v < most;
        }
    };
    for (const Painter::Quad& quad : painting.Quads) {
        // In a plain quad, Uv tells which part is painted. With (0.25, 0, 0.75, 1) the origin
        // moves by a quarter of x and half the width is left.
        const Vector4 part = quad.Source == Painter::Plain ? quad.Uv : Vector4(0, 0, 1, 1);
        const Vector2 x(quad.X), y(quad.Y);
        count(Vector2(quad.Origin) + x * part.x + y * part.y, x * (part.z - part.x), y * (part.w - part.y), 2);
    }
    for (size_t i = 0; i + 2 < painting.Corners.size(); i += 3) {
        const Vector2 origin(painting.Corners[i].Position);
        count(origin, Vector2(painting.Corners[i + 1].Position) - origin,
              Vector2(painting.Corners[i + 2].Position) - origin, 1);
    }
    return double(painted) / (Across * Down);
}

// The story's map, above the hub from which the player has come.
void DrawTheMap(benchmark::State& state) {
    Screen screen;
    if (!screen.Shown->IsOpen()) return state.SkipWithError(screen.Shown->Problem().c_str());
    auto& account = VK_Base::Data::AccountInfo::GetInstance();
    account.accountCurrentMapId = 3;
    account.accountMapInfos.resize(1);
    ShowTemplate("OutSide/MainUIForm.xml");
    VKUIManager::Open<MainLevelUIForm>(UIScene::OutSide);
    // These 100 frames are 1.7 seconds by the manual clock, time for the map to open and fade in.
    for (int frame = 0; frame < 100; ++frame) screen.Draw();
    if (!VKUIManager::Get<MainLevelUIForm>()) return state.SkipWithError("the map doesn't open");
    for (auto _ : state) {
        screen.Draw();
        // Reading the picture back is part of what is timed.
        benchmark::DoNotOptimize(screen.Shown->Read());
    }
    state.counters["layers"] = Layers(screen.Shown->Paint().Painted());
    VK_Base::Data::AccountInfo::RecreateInstance();
}
BENCHMARK(DrawTheMap)->Unit(benchmark::kMillisecond);

// Somebody looks at every screen, for ten seconds each, and all of them stay ready to be shown again.
void TexturesOfAllScreens(benchmark::State& state) {
    for (auto _ : state) {
        Screen screen;
        if (!screen.Shown->IsOpen()) return state.SkipWithError(screen.Shown->Problem().c_str());
        Painter& painter = screen.Shown->Paint();
        int screens = 0;
        for (const auto& file : std::filesystem::directory_iterator(Content::Folder() / "OutSide")) {
            screens += ShowTemplate("OutSide/" + file.path().filename().string());
            screen.Draw();
            // Ten seconds at 60 frames a second, for the painter alone: nothing is drawn in them.
            for (int frame = 0; frame < 600; ++frame) painter.Begin(screen.Shown->Size());
            // The screen is hidden, not closed, so its objects live on while the next one is
            // shown.
            for (const auto& shown : screen.Root->Children()) shown->SetActive(false);
        }
        const double side = painter.PicturePages().Side();
        state.counters["screens"] = screens;
        // Pages are square, with four bytes a pixel: one with a side of 2048 makes 16.8 megabytes.
        state.counters["megabytes"] = painter.PicturePages().Pages() * side * side * 4 / 1e6;
    }
}
BENCHMARK(TexturesOfAllScreens)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
