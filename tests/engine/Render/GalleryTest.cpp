/*
 * Draws three screens of pictures into an offscreen window and saves each as a PNG under /tmp,
 * printing how long the pictures took to make. It checks nothing itself; its results are the
 * printed times and the images. Each screen goes the same way: fill the list, Begin, Draw, Show
 * and SavePng, with the list cleared before the next one.
 */
#include "engine/Render/Window.h"
#include <chrono>
using namespace Engine;

TEST(Window, Drawn) {
    // An address such as CharacterPic/avatar0 fits two of these prefixes, of which the longer
    // stands first. ItemIcon/ and Unit/ are used below without an entry here.
    Picture::SetStyles({{"SkillIcon/", DrawnKind::Emblem, 128, 128}, {"CharacterPic/avatar", DrawnKind::Head, 160, 160}, {"CharacterPic/", DrawnKind::Portrait, 512, 768},
      {"PicBackGround/", DrawnKind::Scenery, 1920, 1080}, {"MapTexture/", DrawnKind::Ground, 1024, 512}, {"Effect/", DrawnKind::Effect, 128,128}});
    Window window({.Title = "t", .Offscreen = true});
    DrawList list;
    const auto put = [&](const std::string& address, Rect area) {
        DrawItem item; item.Area = area; item.Picture = Picture::Load(address); 
        // The clock starts after Load, so the time is that of Make alone.
        const auto t = std::chrono::steady_clock::now();
        item.Picture->Make();
        std::printf("%s %.1f ms\n", address.c_str(), std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - t).count());
        list.push_back(item);
    };
    // Nine to a row: i = 10 is column 1 of row 1, so x = 150 and y = 440.
    for (int i = 0; i < 27; ++i) put("ItemIcon/" + std::to_string(i), {10.0f + 140 * (i % 9), 580.0f - 140 * (i / 9), 128, 128});
    for (int i = 0; i < 9; ++i) put("SkillIcon/" + std::to_string(i), {10.0f + 140 * i, 160, 128, 128});
    for (int i = 0; i < 9; ++i) put("CharacterPic/avatar" + std::to_string(i), {10.0f + 140 * i, 10, 128, 128});
    window.Paint().Begin({1280, 720}, {0.1f, 0.1f, 0.14f, 1});
    window.Paint().Draw(list, Placement2D::At({0, 0}));
    window.Show();
    window.SavePng("/tmp/g1.png");
    list.clear();
    put("PicBackGround/1", {0, 360, 640, 360}); put("PicBackGround/2", {640, 360, 640, 360});
    put("MapTexture/1", {0, 0, 720, 360});
    for (int i = 0; i < 5; ++i) put("CharacterPic/h" + std::to_string(i), {0.0f + 240 * i, 20, 240, 360});
    window.Paint().Begin({1280, 720}, {0.1f, 0.1f, 0.14f, 1});
    window.Paint().Draw(list, Placement2D::At({0, 0}));
    window.Show();
    window.SavePng("/tmp/g2.png");
    list.clear();
    for (int i = 0; i < 7; ++i) {
        // Two to a row: i = 3 lands at x = 650, y = 360.
        DrawItem item; item.Area = {10.0f + 640 * (i % 2), 540.0f - 180 * (i / 2), 600, 170};
        // Gives Unit/0 to Unit/2, then Effect/e3 to Effect/e6.
        const auto p = Picture::Load((i < 3 ? "Unit/" : "Effect/e") + std::to_string(i));
        const auto t = std::chrono::steady_clock::now();
        p->AsSheet(8, 3).Make();
        std::printf("sheet %.1f ms\n", std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - t).count());
        item.Picture = &p->AsSheet(8, 3);
        list.push_back(item);
    }
    window.Paint().Begin({1280, 720}, {0.1f, 0.1f, 0.14f, 1});
    window.Paint().Draw(list, Placement2D::At({0, 0}));
    window.Show();
    window.SavePng("/tmp/g3.png");
}
