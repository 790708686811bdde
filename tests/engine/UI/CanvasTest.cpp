/*
 * Checks what a canvas hands to the painter: how many items and draw calls it makes, whether its
 * list stays right after changes, and how filling, clipping and a camera act on it. The tests
 * build nodes from markup with Show, change them through their components, then read Items() for
 * the draw list or call Draw for the painted corners and quads. A painter has to Begin with a size
 * before the canvas draws into it.
 */
#include "engine/Core/Random.h"
#include "engine/UI/FigureGraphic.h"
#include "engine/UI/Text.h"
#include "engine/UI/View.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {

class CanvasTest : public ScreenTest {
protected:
    // Member initialisers run after the base class is built, so Root is there by now.
    Ref<Canvas> Screen = Root->GetComponent<Canvas>();
};

}  // namespace

TEST_F(CanvasTest, DrawsAThousandWidgetsInFewCalls) {
    const Ref<SceneObject> list = Show(R"(<Object name="List" at="fill"><GridLayout CellSize="60,30"/></Object>)");
    const Ref<SceneObject> one =
        Show(R"(<Image name="Thing" Style="Card"><Text name="Count" at="fill" Style="Count"/></Image>)");
    // Each copy brings an Image and a Text, so 500 copies account for the 1000 items asked for
    // below. Odd copies take a picture by i % 50, which is odd too, so 250 copies share 25
    // pictures.
    for (int i = 0; i < 500; ++i) {
        const Ref<SceneObject> thing = Clone(*one, list.Get());
        if (i % 2) thing->GetComponent<Image>()->SetSprite("ItemIcon/" + std::to_string(i % 50));
        thing->GetComponentInChildren<Text>()->SetText(std::to_string(i));
    }
    Frames(1);
    Painter painter;
    painter.Begin({1920, 1080});
    Screen->Draw(painter);
    EXPECT_GE(Screen->Items().size(), 1000u);
    // The bound grows with the pages that pictures and glyphs fill, not with the widgets: with one
    // page of each it is 20 * 2 = 40 calls for at least 1000 items.
    EXPECT_LE(painter.DrawCalls(), 20 * (painter.PicturePages().Pages() + painter.GlyphPages().Pages()));
}

TEST_F(CanvasTest, RebuildsOnlyWhatHasChanged) {
    Show(
        R"(<Object name="Form" at="fill"><Text name="A">one</Text><Text name="B">two</Text><Image name="C"/></Object>)");
    const Ref<Text> a = Player.Node("A")->GetComponent<Text>(), b = Player.Node("B")->GetComponent<Text>();
    const DrawList first = Screen->Items();
    // The same words set again must leave the built text as it was, and a new alpha goes into the
    // tint without touching the text. B gets other words and so another text.
    a->SetText("one");
    a->SetAlpha(0.5f);
    b->SetText("three");
    const DrawList second = Screen->Items();
    ASSERT_EQ(second.size(), 3u);
    EXPECT_EQ(second[0].Text, first[0].Text);
    EXPECT_EQ(second[0].Tint.a, 0.5f);
    EXPECT_NE(second[1].Text, first[1].Text);
}

TEST_F(CanvasTest, WhateverChangesItShowsWhatANewCanvasWould) {
    const Ref<SceneObject> form = Show("<Object name='Form' at='fill'/>");
    std::vector<Ref<SceneObject>> nodes{form};
    // The fixed seed repeats the same steps in each run, so the step number in a failure leads
    // back to the same state.
    Random random(1);
    const auto any = [&] { return nodes[static_cast<size_t>(random.Int(static_cast<int32_t>(nodes.size())))]; };
    for (int step = 0; step < 600; ++step) {
        const Ref<SceneObject> node = any(), other = any();
        // Below 40 nodes the draw starts at 0 and may add a node; from 40 on it starts at 2, so
        // the tree stops growing and is merely rearranged.
        switch (random.Int(nodes.size() < 40 ? 0 : 2, 10)) {
            case 0:
            case 1: {
                const Ref<SceneObject> made = SceneObject::Create("Node", node.Get());
                if (random.Int(2)) made->AddComponent<Image>();
                if (random.Int(3) == 0) made->AddComponent<CanvasGroup>();
                if (random.Int(5) == 0) made->AddComponent<ClipArea>();
                nodes.push_back(made);
                break;
            }
            case 2: Rectangle::Of(*node)->SetAnchoredPosition({random.Float(-50, 50), random.Float(-50, 50)}); break;
            case 3: Rectangle::Of(*node)->SetSize({random.Float(50, 300), random.Float(50, 300)}); break;
            case 4: node->SetLocalScale(Vector3(random.Float(0.5f, 2))); break;
            case 5: node->SetActive(random.Int(4) > 0); break;
            case 6:
                // The form must stay the root of what is cloned below, and a node can't go under
                // its own descendant, as that would close a loop.
                if (node != form && !other->IsBelow(*node)) node->SetParent(other.Get(), false);
                break;
            case 7: node->SetSiblingIndex(0); break;
            case 8:
                // Gives 0, 0.5 or 1, so that groups also vanish entirely and come back.
                if (const auto group = node->GetComponent<CanvasGroup>()) group->SetAlpha(random.Int(3) * 0.5f);
                break;
            case 9:
                if (const auto image = node->GetComponent<Image>()) image->SetAlpha(random.Float());
                break;
        }
        const DrawList shown = Screen->Items();
        // The new canvas has no earlier list to reuse, so its items are worked out from the tree
        // as it stands. It is destroyed within the step so that canvases don't pile up.
        const Ref<Canvas> fresh = SceneObject::Create("Fresh")->AddComponent<Canvas>();
        Clone(*form, &fresh->Object());
        const DrawList expected = fresh->Items();
        fresh->Object().DestroyNow();
        ASSERT_EQ(shown.size(), expected.size()) << "step " << step;
        for (size_t i = 0; i < shown.size(); ++i) {
            ASSERT_EQ(shown[i].Place, expected[i].Place) << "step " << step;
            ASSERT_EQ(shown[i].Area, expected[i].Area) << "step " << step;
            ASSERT_EQ(shown[i].Clip, expected[i].Clip) << "step " << step;
            ASSERT_EQ(shown[i].Tint.a, expected[i].Tint.a) << "step " << step;
        }
    }
}

TEST_F(CanvasTest, AnImageIsFilledWhateverItIsMadeOf) {
    Show(
        "<Object name='Bars' at='fill'><Image Style='Card' Filled='true' FillAmount='0.4'/>"
        "<Image Colour='Gold' Filled='true' FillAmount='0.4'/></Object>");
    // Without this the loop below would pass on an empty list.
    ASSERT_GE(Screen->Items().size(), 2u);
    for (const DrawItem& item : Screen->Items()) EXPECT_FLOAT_EQ(item.FillAmount, 0.4f);
}

TEST_F(CanvasTest, APlaceForAPictureIsEmptyUntilItComes) {
    Show(R"(<Image name="Head" size="50,50" KeepAspect="true"/>)");
    // Without a sprite this image adds no item, though a plain Image does, as C in
    // RebuildsOnlyWhatHasChanged.
    EXPECT_EQ(Screen->Items().size(), 0u);
    Player.Node("Head")->GetComponent<Image>()->SetSprite("ItemIcon/Item_1.png");
    EXPECT_EQ(Screen->Items().size(), 1u);
}

TEST_F(CanvasTest, AFigureMovesAndStaysWithinItsClipArea) {
    Show(
        "<ClipArea name='Window' size='200,100'><FigureGraphic name='Hero' size='200,400' "
        "Address='CharacterSpine/hero'/></ClipArea>");
    const Ref<FigureGraphic> hero = Player.Node("Hero")->GetComponent<FigureGraphic>();
    int passes = 0;
    hero->Player()->Complete.Add([&](const SkeletonEntry&) { ++passes; });
    // Starts a new painter each time, so the corners returned belong to one drawing alone.
    const auto draw = [&] {
        Painter painter;
        painter.Begin({1920, 1080});
        Screen->Draw(painter);
        return painter.Painted().Corners;
    };
    const auto before = draw();
    Frames(20);
    const auto after = draw();
    ASSERT_FALSE(before.empty());
    EXPECT_TRUE(before.size() != after.size() || before[0].Position != after[0].Position
                || before.back().Position != after.back().Position);
    // Corner positions are in halves of the screen's height, 1080 / 2 = 540. The window is 100
    // high around the middle, so y stays within 50 / 540, with half a unit of tolerance.
    // Unclipped, the figure's box would reach 200 / 540.
    for (const Painter::Corner& corner : after) EXPECT_LE(std::abs(corner.Position.y), 50.5f / 540);
    Frames(300);
    EXPECT_GE(passes, 1);
}

TEST_F(CanvasTest, ACanvasInTheWorldIsSeenThroughTheCameraAndMeetsNoPointer) {
    const Ref<SceneObject> map = SceneObject::Create("Map");
    const Ref<Canvas> canvas = map->AddComponent<Canvas>();
    canvas->SetRenderSpace(Canvas::Space::World);
    map->SetLocalScale({0.01f, 0.01f, 0.01f});
    map->SetPosition({3, 0, 0});
    const Ref<Image> tile = SceneObject::Create("Tile", map.Get())->AddComponent<Image>();
    tile->Node().SetSize({200, 100});
    tile->Node().SetAnchoredX(100);
    // The map's scale turns 100 units into 1, and 3 + 1 = 4.
    EXPECT_EQ(tile->Object().Position(), Vector3(4, 0, 0));

    Camera camera;
    camera.Pixels = {1920, 1080};
    const Vector2 middle(camera.WorldToScreen({4, 0, 0}));
    // Pointers don't meet a canvas in the world, yet Contains and ScreenToWorld work on its nodes
    // when they are given the camera.
    EXPECT_FALSE(Pointers::IsOverCanvas(middle));
    EXPECT_TRUE(Contains(tile->Node(), middle, &camera));
    // The tile is 100 * 0.01 = 1 high in the world, about 108 pixels here, so 60 from its middle
    // is past the edge at 54.
    EXPECT_FALSE(Contains(tile->Node(), middle + Vector2(0, 60), &camera));
    EXPECT_EQ(ScreenToWorld(tile->Node(), middle, &camera), Vector3(4, 0, 0));

    Painter painter;
    painter.Begin({1920, 1080});
    canvas->Draw(painter, &camera);
    ASSERT_EQ(painter.Painted().Quads.size(), 1u);
    // 200 * 0.01 = 2 in the world, at about 108 pixels each.
    EXPECT_NEAR(painter.Painted().Quads[0].Width, 216, 1);
}
