/*
 * Checks, without a window, what a Painter makes of lists of items and sprites, and the parts
 * around it: the order of sprites, the frames of a sheet, the camera and the sharing out of pages.
 * Begin starts a frame of a given size, Draw adds a list, and Painted and DrawCalls tell the
 * outcome. Pictures take a path of their own: Draw or Prepare asks for one, TakePictures hands out
 * what is waiting, and TakeIn reports it as made.
 */
#include "engine/Render/Painter.h"

#include "engine/Core/Random.h"
#include "engine/Render/PositionMap.h"

using namespace Engine;

TEST(Painter, CrowdedScreensAndBattlesTakeFewDrawCalls) {
    Painter painter;
    DrawList screen;
    for (int i = 0; i < 1000; ++i) {
        DrawItem item;
        // Cells of 30 by 25, 40 to a row, with items a little smaller, so none overlap: i = 41
        // lies at x = 30, y = 25.
        item.Area = {float(i % 40) * 30, float(i / 40) * 25, 28, 23};
        if (i % 3 == 0) item.Picture = Picture::Load("ItemIcon/" + std::to_string(i % 50));
        if (i % 3 == 1) item.Text = LayOutText("第" + std::to_string(i), {.Size = 14}, {.Size = {28, 23}});
        screen.push_back(item);
    }
    painter.Begin({1280, 720});
    painter.Draw(screen, Placement2D());
    EXPECT_GE(painter.Painted().Quads.size(), 1000u);
    EXPECT_LE(painter.DrawCalls(), 20);

    // Units, skeletons and flashes lie between each other; the bars of all units lie above them.
    auto skeleton = Make<Mesh>();
    skeleton->Positions = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
    skeleton->Indices = {0, 1, 2};
    const auto flash = Make<Material>("flash"), bar = Make<Material>("bar");
    // A later queue, so the bars come after the units whatever their depth.
    bar->RenderQueue += 30;
    SpriteList sprites;
    for (int i = 0; i < 1000; ++i) {
        // Each unit has a material of its own, over twenty pictures in all; neither may cost a
        // draw call.
        auto material = Make<Material>("unit");
        material->Set(Property::MainTex, Picture::Load("Unit/" + std::to_string(i % 20)));
        material->Set(Property::Horizontal, 8);
        material->Set(Property::Vertical, 3);
        Matrix4 world(1);
        world[3] = {i % 10 - 5, i % 7 - 3, i % 13, 1};
        sprites.Add(material, Mesh::Quad(1), world);
        // Set speaks to the sprite added last: these four to the unit, Health to the bar.
        sprites.Set(Property::Color, {1, float(i % 2), 1, 1});
        sprites.Set(Property::Row, float(1 + i % 3));
        sprites.Set(Property::TimeTotal, 1);
        sprites.Set(Property::TimeManual, float(i) / 100);
        sprites.Add(bar, Mesh::Quad(1), world);
        sprites.Set(Property::Health, 0.5f);
        if (i % 10 == 0) sprites.Add(flash, skeleton, world);
        if (i % 10 == 5) sprites.AddLine(flash, std::array{Vector3(0, 0, i % 13), Vector3(1, 0, 0)}, 1);
    }
    painter.Begin({1280, 720});
    painter.Draw(sprites, Camera());
    constexpr size_t partsOfBar = 3;
    // Units, 100 lines and 3000 parts of bars are quads of six corners, the 100 skeletons one
    // triangle each: 4100 * 6 + 300 = 24900.
    EXPECT_EQ(painter.Painted().Corners.size(), (1000 + 100 + partsOfBar * 1000) * 6u + 100 * 3u);
    EXPECT_EQ(painter.DrawCalls(), 1);
}

TEST(Painter, WhatNobodySeesIsNotPainted) {
    Painter painter;
    const auto picture = Picture::Load("PicBackGround/wall");
    // Takes in all pictures that are waiting as if they had been made, opaque or not.
    const auto made = [&](bool isOpaque) {
        for (const auto& upload : painter.TakePictures()) painter.TakeIn(upload.Id, upload.Sizes, {isOpaque});
    };
    DrawItem below;
    below.Area = {10, 10, 50, 20};
    // The order of the picture cases counts: drawing the one that isn't made yet asks for it, and
    // the next case takes that same picture in with holes.
    const struct {
        const char* What;
        bool Covers;
        std::function<void(DrawItem&)> Change;
    } cases[] = {
        {"a plain ground", true, [](DrawItem&) {}},
        {"one that juts out", true,
         [](DrawItem& item) {
             item.Area = {-5, -5, 400, 400};
         }},
        {"a gradient", true,
         [](DrawItem& item) {
             item.TintBelow = {0, 0, 0, 1};
         }},
        {"a gradient that ends as glass", false,
         [](DrawItem& item) {
             item.TintBelow = {0, 0, 0, 0.5f};
         }},
        {"a shade", false, [](DrawItem& item) { item.Tint.a = 0.9f; }},
        {"round corners", false, [](DrawItem& item) { item.Radius = 4; }},
        {"a narrow one", false, [](DrawItem& item) { item.Area.width = 199; }},
        {"a clipped one", false,
         [](DrawItem& item) {
             item.Clip = {0, 0, 200, 99};
         }},
        {"a picture that isn't made yet", false, [&](DrawItem& item) { item.Picture = picture; }},
        {"a picture with holes", false, [&](DrawItem& item) { made(false), item.Picture = picture; }},
        {"a whole picture", true, [&](DrawItem& item) { item.Picture = Picture::Load("PicBackGround/door"); }},
    };
    for (const auto& [what, covers, change] : cases) {
        DrawItem ground;
        // As large as the screen. The narrow and the clipped case still lie over all of below, yet
        // hide nothing: what counts is covering the whole screen.
        ground.Area = {0, 0, 200, 100};
        change(ground);
        // A picture that isn't made hides nothing, so one that is to cover must be taken in before
        // the drawing.
        if (covers && ground.Picture) painter.Prepare(*ground.Picture), made(true);
        painter.Begin({200, 100});
        painter.Draw(DrawList{below, ground, below}, Placement2D());
        // below is drawn twice, under the ground and over it; a cover takes away the first.
        EXPECT_EQ(painter.Painted().Quads.size(), covers ? 2u : 3u) << what;
    }

    // An empty frame has sides only.
    DrawItem frame;
    frame.Area = {0, 0, 200, 100};
    frame.Tint.a = 0;
    frame.Border = 2;
    frame.BorderColour = {1, 1, 1, 1};
    frame.Radius = 10;
    painter.Begin({200, 100});
    painter.Draw(DrawList{frame}, Placement2D());
    // Adds up the share of the area that is painted. One quad with Uv from 0 to 1 would give 1; a
    // ring as wide as the radius takes 1 - 180 * 80 / (200 * 100) = 0.28.
    float painted = 0;
    for (const Painter::Quad& quad : painter.Painted().Quads)
        painted += (quad.Uv.z - quad.Uv.x) * (quad.Uv.w - quad.Uv.y);
    EXPECT_LT(painted, 0.3f);
}

TEST(Painter, LongUnseenPicturesGiveWayBeforeMoreRoomIsTaken) {
    Painter painter;
    const int pages = painter.PicturePages().Pages();
    const auto later = Picture::Load("later");
    // With true the picture stays, however long it goes unseen.
    painter.Prepare(*later, true);
    std::vector<Ref<const Picture>> all;  // somebody still holds them
    size_t made = 0;
    for (int frame = 0; frame < 3000; ++frame) {
        painter.Begin({200, 100});
        DrawItem item;
        item.Area = {0, 0, 50, 50};
        item.Picture = all.emplace_back(Picture::Load("seen once/" + std::to_string(frame)));
        painter.Draw(DrawList{item}, Placement2D());
        for (const auto& upload : painter.TakePictures()) made += painter.TakeIn(upload.Id, upload.Sizes, {});
    }
    // The 3000 of the loop and later, which is taken in during the first frame.
    EXPECT_EQ(made, 3001u);
    // Pictures out of sight have made room, although all still holds them.
    EXPECT_EQ(painter.PicturePages().Pages(), pages);
    EXPECT_TRUE(painter.Prepare(*later)) << "it was to stay";
    EXPECT_FALSE(painter.Prepare(*all.front()));

    // Where all are in sight, there is more room.
    DrawList crowd;
    for (const auto& picture : all) {
        crowd.emplace_back().Area = {0, 0, 50, 50};
        crowd.back().Picture = picture;
    }
    // All 3000 are in one frame, so none of them can give way.
    painter.Draw(crowd, Placement2D());
    EXPECT_GT(painter.PicturePages().Pages(), pages);
}

TEST(SpriteList, OrdersByQueueThenDepthAndLetsOwnValuesWin) {
    auto low = Make<Material>("low"), high = Make<Material>("high");
    high->RenderQueue = low->RenderQueue + 10;
    low->Set(PropertyOf("_Row"), 2);
    SpriteList sprites;
    const auto add = [&](const Ref<Material>& material, float z) {
        Matrix4 world(1);
        world[3].z = z;
        return uint32_t(sprites.Add(material, Mesh::Quad(1), world));
    };
    // Added from left to right, so the Set that follows speaks to alsoFar alone.
    const uint32_t bar = add(high, 5), near = add(low, 1), far = add(low, 3), alsoFar = add(low, 3);
    sprites.Set(PropertyOf("_Row"), 1);
    // The queue comes first, so bar is last though it has the largest z. Within a queue larger z
    // goes before smaller, and equals stay as they were added.
    EXPECT_THAT(sprites.Order(), testing::ElementsAre(far, alsoFar, near, bar));
    // In turn: the material's value, the sprite's own over the material's, and the given default
    // where neither has one.
    EXPECT_EQ(sprites.Float(sprites[near], Property::Row, 0), 2);
    EXPECT_EQ(sprites.Float(sprites[alsoFar], Property::Row, 0), 1);
    EXPECT_EQ(sprites.Float(sprites[bar], Property::Row, 7), 7);
    EXPECT_EQ(PropertyName(Property::Time), "_Time");
}

TEST(SheetFrame, FollowsTimeAndRow) {
    struct {
        int Across, Down, Row;
        float Elapsed, Total;
        int Column, Line;  // from the upper left
    } cases[] = {
        {4, 2, 1, 0, 1, 0, 0},     {4, 2, 2, 0.8f, 1, 3, 1}, {4, 2, 1, 1.3f, 1, 1, 0},
        {4, 2, 1, -0.1f, 1, 3, 0}, {4, 2, 0, 0.5f, 1, 0, 1}, {4, 2, 9, 0, 1, 0, 1},
        {4, 2, 1, 5, 0, 0, 0},     {1, 1, 0, 3, 1, 0, 0},    {4, 2, 1, NAN, 1, 0, 0},
    };
    for (const auto& c : cases) {
        const Rect frame = SheetFrame(c.Across, c.Down, c.Row, c.Elapsed, c.Total);
        EXPECT_FLOAT_EQ(frame.x, float(c.Column) / float(c.Across)) << c.Elapsed;
        EXPECT_FLOAT_EQ(frame.y, 1 - float(c.Line + 1) / float(c.Down)) << c.Elapsed;
    }
}

TEST(Camera, ConvertsThereAndBack) {
    Camera camera;
    camera.Position = {3, 4, -10};
    // Twice as wide as high, so the view reaches 10 to each side and 5 up and down: {13, 9} is the
    // upper right corner, {-7, -1} the lower left.
    camera.Pixels = {1000, 500};
    EXPECT_EQ(camera.WorldToViewport({3, 4, 0}), Vector3(0.5f, 0.5f, 10));
    EXPECT_EQ(camera.WorldToScreen({13, 9, 0}), Vector3(1000, 500, 10));
    EXPECT_EQ(camera.ScreenToWorld({0, 0, 0}), Vector3(-7, -1, -10));

    for (const bool orthographic : {true, false}) {
        camera.Orthographic = orthographic;
        camera.Rotation = FromEuler({20, -30, 0});
        const Vector3 world(2, 5, 1), screen = camera.WorldToScreen(world);
        EXPECT_LT(glm::length(camera.ScreenToWorld(screen) - world), 1e-4f);
        const Vector4 clip = camera.ToClip() * Vector4(world, 1);
        EXPECT_NEAR((clip.x / clip.w + 1) / 2 * 1000, screen.x, 0.01f);
        const Camera::Ray ray = camera.ScreenRay(Vector2(screen));
        // The cross product vanishes when the point lies on the ray.
        EXPECT_LT(glm::length(glm::cross(world - ray.Origin, ray.Direction)), 1e-4f);
    }
}

TEST(Shelves, NeverGiveTheSameRoomTwiceAndTakeItAllBack) {
    Shelves shelves(256, 3);
    // A fixed seed, so a failure comes back with the next run.
    XorShift32 random(5);
    std::vector<PageSpot> taken;
    int refused = 0;
    for (int i = 0; i < 3000; ++i) {
        // Frees about two times in five, so the pages fill up until some requests are refused.
        if (!taken.empty() && random.Next() % 5 < 2) {
            std::swap(taken[random.Next() % taken.size()], taken.back());
            shelves.Free(taken.back());
            taken.pop_back();
            continue;
        }
        const auto spot = shelves.Take(1 + int(random.Next() % 60), 1 + int(random.Next() % 60));
        if (!spot) {
            ++refused;
            continue;
        }
        ASSERT_TRUE(spot->X >= 0 && spot->Y >= 0 && spot->X + spot->Width <= 256 && spot->Y + spot->Height <= 256);
        // Two areas collide when they share a page and overlap in both directions.
        for (const PageSpot& other : taken)
            ASSERT_FALSE(spot->Page == other.Page && spot->X < other.X + other.Width && other.X < spot->X + spot->Width
                         && spot->Y < other.Y + other.Height && other.Y < spot->Y + spot->Height);
        taken.push_back(*spot);
    }
    EXPECT_GT(refused, 0);
    for (const PageSpot& spot : taken) shelves.Free(spot);
    // A whole page can be taken only if the freed pieces have grown together again.
    for (int page = 0; page < 3; ++page) EXPECT_TRUE(shelves.Take(256, 256));
}

TEST(Painter, CornersMoveAsTheirMaterialSays) {
    const auto map = Make<PositionMap>("fly", 3, 4);
    // Only frame 2 lifts the corners to y = 5; in the mesh itself y is 0, so the result below must
    // come from the map.
    for (int corner = 0; corner < 3; ++corner) map->Set(corner, 2, {corner, 5, 0, 0});
    const auto maps = Make<PositionMaps>();
    maps->Layers = {map};
    const auto material = Make<Material>("bird");
    maps->Use(*material);
    material->Set(PropertyOf("_MaxFrames"), 4);
    const auto mesh = Make<Mesh>();
    mesh->Positions = {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}};
    mesh->Indices = {0, 1, 2};
    SpriteList sprites;
    sprites.Add(material, mesh, Matrix4(1));
    sprites.Set(PropertyOf("_AnimationData"), {0.5f, 0, 0.75f, 0});
    Painter painter;
    Camera square;
    square.Pixels = {100, 100};
    painter.Begin({100, 100});
    painter.Draw(sprites, square);
    // Corner 2 at {2, 5}, divided by half the view's height of 5, gives {0.4, 1}.
    EXPECT_EQ(Vector2(painter.Painted().Corners[2].Position), Vector2(0.4f, 1));
}

TEST(Painter, ASpriteShinesAndDissolvesAsItsMaterialSays) {
    // Grey 0.5 becomes 0x80. While dissolving, alpha has fallen to 0.75, or 0xBF, after 0.15. The
    // _FresnelColor case adds 1 * 0.25 to red alone, which is the lowest byte.
    const struct {
        PropertyId What;
        Vector4 Value;
        float After;
        std::vector<uint32_t> Colours;  // alpha, blue, green, red; none when nothing is left of it
    } cases[] = {{PropertyOf("USE_DISSOLVE_ON"), Vector4(1), 0, {0xFF808080}},
                 {PropertyOf("USE_DISSOLVE_ON"), Vector4(1), 0.15f, {0xBF808080}},
                 {PropertyOf("USE_DISSOLVE_ON"), Vector4(1), 0.7f, {}},
                 {PropertyOf("USE_FRESNEL_ON"), Vector4(1), 0.45f, {0xFFBFBFBF}},
                 {PropertyOf("USE_FRESNEL_ON"), Vector4(1), 0.7f, {0xFF808080}},
                 {PropertyOf("_FresnelColor"), {1, 0, 0, 0.25f}, 0.7, {0xFF8080BF}},
                 {PropertyOf("USE_STATE_FROZEN"), Vector4(1), 0, {0xFFB97353}}};
    for (const auto& [what, value, after, colours] : cases) {
        SCOPED_TRACE(PropertyName(what) + " " + std::to_string(after));
        const auto material = Make<Material>("fish");
        material->Set(Property::Color, Colour{0.5f, 0.5f, 0.5f, 1});
        // Sets the start back from the present time, so that After has gone by when the sprite is
        // drawn.
        material->Set(PropertyOf("_TimeOffset"), GlobalValue(Property::Time).y - after);
        material->Set(what, value);
        SpriteList sprites;
        sprites.Add(material, Mesh::Quad(1), Matrix4(1));
        Painter painter;
        painter.Begin({100, 100});
        painter.Draw(sprites, Camera());
        std::vector<uint32_t> painted;
        for (const Painter::Corner& corner : painter.Painted().Corners) painted.push_back(corner.Colour);
        // Equal neighbours become one, so a sprite of a single colour leaves one entry, and one
        // that is gone leaves none.
        painted.erase(std::unique(painted.begin(), painted.end()), painted.end());
        EXPECT_EQ(painted, colours);
    }
}
