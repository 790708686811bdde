#include "engine/Render/Window.h"

using namespace Engine;

TEST(Window, Demo) {
    Window window({.Title = "t", .Offscreen = true});
    ASSERT_TRUE(window.IsOpen()) << window.Problem();
    DrawList list;
    const auto icon = Picture::Load("ItemIcon/sword.png");
    DrawItem panel;
    panel.Area = {100, 100, 1000, 600};
    panel.Tint = {0.13f, 0.14f, 0.2f, 1};
    panel.TintBelow = {0.07f, 0.08f, 0.12f, 1};
    panel.Radius = 18;
    panel.Border = 2;
    panel.BorderColour = {0.85f, 0.68f, 0.32f, 1};
    list.push_back(panel);
    for (int i = 0; i < 6; ++i) {
        DrawItem item;
        item.Area = {140.0f + 140 * i, 140, 128, 128};
        item.Picture = icon;
        item.Fill = FillMethod(std::min(i, 4));
        if (i) item.FillAmount = 0.6f;
        item.Radius = 12;
        list.push_back(item);
    }
    float y = 620;
    for (const float size : {18.0f, 22.0f, 28.0f, 36.0f, 60.0f}) {
        DrawItem text;
        text.Area = {140, y, 900, size * 1.3f};
        TextStyle style;
        style.Size = size;
        if (size == 60)
            style = {
                .Size = 60, .Colour = {1, 0.85f, 0.5f, 1}, .Weight = FontWeight::Bold, .Outline = 3, .Shadow = {0, -4}};
        text.Text = LayOutText("召唤英雄 Summon heroes and lead them, 12,345 金币。", style,
                               {.Size = {text.Area.width, text.Area.height}});
        list.push_back(text);
        y -= size * 1.5f;
    }
    window.Paint().Begin({1280, 720}, {0.2f, 0.25f, 0.3f, 1});
    window.Paint().Draw(list, Placement2D::At({0, 0}, 2 / 3.0f));
    window.Show();
    EXPECT_TRUE(window.SavePng("/tmp/render-demo.png"));
}
