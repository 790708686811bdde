#include <glm/gtc/matrix_transform.hpp>

#include "bench/Bench.h"
#include "engine/Core/Random.h"
#include "engine/Render/Painter.h"

using namespace Engine;

namespace {

// A crowded screen: 500 panels, each with a picture and a text.
void PaintScreen(benchmark::State& state) {
    DrawList screen;
    for (int i = 0; i < 500; ++i) {
        DrawItem panel;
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
    Painter painter;
    for (auto _ : state) {
        painter.Begin({1280, 720});
        painter.Draw(screen, Placement2D::At({0, 0}, 2 / 3.0f));
    }
    state.counters["calls"] = painter.DrawCalls();
}
BENCHMARK(PaintScreen);
BENCH_BUDGET(0.6, PaintScreen);

// 2,000 units of 20 kinds, filled in and drawn, as in every frame of a battle.
void PaintBattle(benchmark::State& state) {
    std::vector<Ref<const Material>> kinds;
    for (int i = 0; i < 20; ++i) {
        auto kind = Make<Material>("unit");
        kind->Set(Property::MainTex, Picture::Load("Unit/" + std::to_string(i)));
        kind->Set(Property::Horizontal, 8);
        kind->Set(Property::Vertical, 3);
        kinds.push_back(kind);
    }
    Camera camera;
    camera.Size = 540;
    Painter painter;
    SpriteList sprites;
    for (auto _ : state) {
        XorShift32 random(7);
        sprites.Clear();
        for (int i = 0; i < 2000; ++i) {
            const Vector3 place(random.Float(-900, 900), random.Float(-500, 500), random.Float());
            sprites.Add(kinds[size_t(i) % kinds.size()], Mesh::Quad(150), glm::translate(Matrix4(1), place));
            sprites.Set(Property::Color, {1, 1, 1, 1});
            sprites.Set(Property::Row, float(1 + i % 3));
            sprites.Set(Property::TimeTotal, 0.8f);
            sprites.Set(Property::TimeOrigin, random.Float());
        }
        painter.Begin({1280, 720});
        painter.Draw(sprites, camera);
    }
    state.counters["calls"] = painter.DrawCalls();
}
BENCHMARK(PaintBattle);
BENCH_BUDGET(1.0, PaintBattle);

}  // namespace
