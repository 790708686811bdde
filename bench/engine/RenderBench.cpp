/*
 * Measures drawing in two stages, for a screen of panels and for a battle of sprites. The Paint
 * benchmarks fill a Painter without opening a window and report its draw calls; the Draw
 * benchmarks go through an offscreen window and read the picture back. CrowdedScreen is laid out
 * once, outside the timing, while Crowd::Fill is part of each timed battle frame.
 */
#include <glm/gtc/matrix_transform.hpp>

#include "bench/Bench.h"
#include "engine/Core/Random.h"
#include "engine/Render/Window.h"

using namespace Engine;

namespace {

// Units of 20 kinds, as they are filled in for every frame of a battle.
class Crowd {
public:
    Crowd() {
        for (int i = 0; i < 20; ++i) {
            auto kind = Make<Material>("unit");
            kind->Set(Property::MainTex, Picture::Load("Unit/" + std::to_string(i)));
            kind->Set(Property::Horizontal, 8);
            kind->Set(Property::Vertical, 3);
            m_kinds.push_back(kind);
        }
    }
    const SpriteList& Fill(int count, int size) {
        // Seeding anew gives the same crowd for the same arguments. The list returned is the
        // member itself, so the next call overwrites it.
        XorShift32 random(7);
        m_sprites.Clear();
        for (int i = 0; i < count; ++i) {
            const Vector3 place(random.Float(-900, 900), random.Float(-500, 500), random.Float());
            // Kinds take turns, so neighbours in the list don't share a material: sprite 20 is the
            // first to get kind 0 again.
            m_sprites.Add(m_kinds[size_t(i) % m_kinds.size()], Mesh::Quad(size), glm::translate(Matrix4(1), place));
            m_sprites.Set(Property::Color, {1, 1, 1, 1});
            // Runs from 1 to 3, within the 3 set as Vertical.
            m_sprites.Set(Property::Row, float(1 + i % 3));
            m_sprites.Set(Property::TimeTotal, 0.8f);
            m_sprites.Set(Property::TimeOrigin, random.Float());
        }
        return m_sprites;
    }

private:
    std::vector<Ref<const Material>> m_kinds;
    SpriteList m_sprites;
};

// A crowded screen: 500 panels, each with a picture and a text.
DrawList CrowdedScreen() {
    DrawList screen;
    for (int i = 0; i < 500; ++i) {
        DrawItem panel;
        // 25 columns and 20 rows end at 24 * 76 + 72 = 1896 and 19 * 54 + 50 = 1076, inside 1920
        // by 1080, which the scale of 2/3 turns into the painter's 1280 by 720.
        panel.Area = {float(i % 25) * 76, float(i / 25) * 54, 72, 50};
        panel.Radius = 8;
        panel.Border = 2;
        DrawItem icon;
        icon.Area = {panel.Area.x, panel.Area.y, 40, 40};
        icon.Picture = Picture::Load("ItemIcon/" + std::to_string(i % 60) + ".png");
        DrawItem text;
        text.Area = panel.Area;
        text.Text = LayOutText("等级 " + std::to_string(i), {.Size = 20}, {.Size = {72, 50}});
        screen.insert(screen.end(), {panel, icon, text});
    }
    return screen;
}

void PaintScreen(benchmark::State& state) {
    const DrawList screen = CrowdedScreen();
    Painter painter;
    for (auto _ : state) {
        painter.Begin({1280, 720});
        painter.Draw(screen, Placement2D::At({0, 0}, 2 / 3.0f));
    }
    state.counters["calls"] = painter.DrawCalls();
}
BENCHMARK(PaintScreen);
BENCH_BUDGET(0.6, PaintScreen);

void PaintBattle(benchmark::State& state) {
    Crowd crowd;
    Camera camera;
    camera.Size = 540;
    Painter painter;
    for (auto _ : state) {
        painter.Begin({1280, 720});
        painter.Draw(crowd.Fill(2000, 150), camera);
    }
    state.counters["calls"] = painter.DrawCalls();
}
BENCHMARK(PaintBattle);
BENCH_BUDGET(1.0, PaintBattle);

// Down to the pixels, by one core of a machine without a graphics card. `paint` gets 0 and 1 in turn and must paint
// something else for each, since the same picture isn't drawn again.
template <class F>
void Draw(benchmark::State& state, F&& paint) {
    // Mesa's software renderer reads this when it starts, so it has to be set before the window
    // opens; 0 leaves it without threads of its own.
    setenv("LP_NUM_THREADS", "0", 1);
    Window window({.Title = "Bench", .Offscreen = true});
    if (!window.IsOpen()) return state.SkipWithError(window.Problem().c_str());
    float turn = 0;
    const auto frame = [&] {
        window.Paint().Begin({1280, 720});
        // Goes 1, 0, 1 and so on, beginning with 1 in the untimed frame.
        paint(window.Paint(), turn = 1 - turn);
        window.Show();
        // Reading the pixels back makes the frame include the work of finishing them.
        benchmark::DoNotOptimize(window.Read());
    };
    frame();  // makes the pictures
    for (auto _ : state) frame();
}

void DrawScreen(benchmark::State& state) {
    const DrawList screen = CrowdedScreen();
    Draw(state, [&](Painter& painter, float turn) { painter.Draw(screen, Placement2D::At({turn, 0}, 2 / 3.0f)); });
}
BENCHMARK(DrawScreen)->Unit(benchmark::kMillisecond);
BENCH_BUDGET(75, DrawScreen);

void DrawBattle(benchmark::State& state) {
    Crowd crowd;
    Camera camera;
    camera.Size = 540;
    Draw(state, [&](Painter& painter, float turn) {
        camera.Position.x = turn;
        painter.Draw(crowd.Fill(1000, 108), camera);
    });
}
BENCHMARK(DrawBattle)->Unit(benchmark::kMillisecond);
BENCH_BUDGET(130, DrawBattle);

}  // namespace
