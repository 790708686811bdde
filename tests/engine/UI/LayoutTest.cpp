/*
 * Checks where rectangles and layout groups put their nodes, with sizes worked out by hand. Each
 * test shows some markup, changes nodes through their components and asks Place for the result,
 * which runs a frame first so that the layout has caught up. Place measures downwards from the
 * parent's upper left corner, while object positions and offsets count upwards.
 */
#include "engine/UI/Layout.h"

#include "engine/UI/ScrollView.h"
#include "engine/UI/Text.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

class LayoutTest : public ScreenTest {
protected:
    // Upper left corner and size, from the parent's upper left corner.
    Rect Place(const char* path) {
        Frames(1);
        const Rectangle& node = *Player.Node(path)->GetComponent<Rectangle>();
        return {node.Corner().x, node.Corner().y, node.Size().x, node.Size().y};
    }
};

}  // namespace

TEST_F(LayoutTest, RectanglesHangOnTheirParent) {
    // In a panel of 800 by 400, a node without "at" is centred: (800 - 100) / 2 = 350. At the
    // bottom right, x is 800 - 100 - 10 = 690 and y is 400 - 50 - 20 - 5 = 325, as the offset of 5
    // goes up. Margins run left, top, right, bottom: 800 - 1 - 3 = 796. Where a side is filled,
    // the size given for it doesn't count. A pivot given apart doesn't move the node.
    const struct {
        const char* Attributes;
        Rect Expected;
    } cases[] = {
        {"size='100,50'", {350, 175, 100, 50}},
        {"at='top left' size='100,50' margin='10'", {10, 10, 100, 50}},
        {"at='bottom right' size='100,50' margin='10,20' offset='0,5'", {690, 325, 100, 50}},
        {"at='fill' margin='1,2,3,4'", {1, 2, 796, 394}},
        {"at='top fill' size='5,50' margin='10,0,30,0'", {10, 0, 760, 50}},
        {"at='left' size='100,50' pivot='0.5,1'", {0, 175, 100, 50}},
    };
    for (const auto& [attributes, expected] : cases) {
        SCOPED_TRACE(attributes);
        const auto panel =
            Show(("<Object name='Panel' size='800,400'><Image name='Node' " + std::string(attributes) + "/></Object>")
                     .c_str());
        EXPECT_EQ(Place("Panel/Node"), expected);
        panel->DestroyNow();
    }

    // Whoever moves the object moves its rectangle, and a stretched child follows the parent.
    Show("<Object name='Panel' size='800,400'><Image name='Node' at='fill' margin='10'/></Object>");
    const Ref<Rectangle> panel = Player.Node("Panel")->GetComponent<Rectangle>();
    panel->Object().SetPosition({100, 200, 0});
    // The panel hangs on the middle of the canvas, which is at 960, 540.
    EXPECT_EQ(panel->AnchoredPosition(), Vector2(100 - 960, 200 - 540));
    panel->SetWidth(500);
    EXPECT_EQ(Place("Panel/Node"), (Rect{10, 10, 480, 380}));
    // Corner 1 is the upper left one: x is 100 - 500 / 2 and y is 200 + 400 / 2.
    EXPECT_EQ(panel->WorldCorners()[1], Vector3(-150, 400, 0));

    const Ref<Rectangle> node = Player.Node("Panel/Node")->GetComponent<Rectangle>();
    // By default a new parent leaves the object where it was in the world. With false it is placed
    // anew from its own settings, here 500 - 2 * 10 = 480 wide.
    node->Object().SetParent(Root.Get());
    EXPECT_EQ(node->Object().Position(), Vector3(100, 200, 0));
    node->Object().SetParent(&panel->Object(), false);
    EXPECT_EQ(Place("Panel/Node").width, 480);
}

TEST_F(LayoutTest, GroupsPlaceTheirActiveChildren) {
    Show(R"(
        <Object name="List" at="top left" size="320,100">
          <GridLayout CellSize="100,40" Spacing="10" Padding="5"/><ContentSize/>
          <Image name="A"/><Image name="B"/><Image name="C"/><Image name="D"/>
          <Image name="Free" free="true" at="right" size="7,7"/>
        </Object>)");
    // Padding leaves 310 of the 320, and three cells would need 320, so there are two columns. C
    // opens the second row at 5 + 40 + 10 = 55.
    EXPECT_EQ(Place("C"), (Rect{5, 55, 100, 40}));
    EXPECT_EQ(Place("List").height, 100);
    // A free child is left out of the grid and keeps its own place: 320 - 7 = 313.
    EXPECT_EQ(Place("Free").x, 313);

    Player.Node("A")->SetActive(false);
    // An inactive child gives up its cell, so C moves up to the second one, at 5 + 100 + 10 = 115.
    EXPECT_EQ(Place("C"), (Rect{115, 5, 100, 40}));
    const Ref<GridLayout> grid = Player.Node("List")->GetComponent<GridLayout>();
    grid->SetColumns(1);
    EXPECT_EQ(Place("C"), (Rect{5, 55, 100, 40}));
    // Three rows: 5 + 3 * 40 + 2 * 10 + 5 = 150.
    EXPECT_EQ(Place("List").height, 150);
    Player.Node("D")->SetAsFirstSibling();
    EXPECT_EQ(Place("C").y, 105);

    // A disabled grid neither makes room for A nor takes back the position that B is given by
    // hand.
    grid->SetEnabled(false);
    Player.Node("A")->SetActive(true);
    Player.Node("B")->GetComponent<Rectangle>()->SetAnchoredX(1);
    EXPECT_EQ(Place("C").y, 105);
    EXPECT_EQ(Player.Node("B")->GetComponent<Rectangle>()->AnchoredPosition().x, 1);
}

TEST_F(LayoutTest, RowsShareTheirRoomAndLinesBreak) {
    Show(R"(
        <Object name="Row" size="500,60"><HorizontalLayout Spacing="10" Stretch="true" Padding="10"/>
          <Image name="A" size="90,1"/><Image name="B" grow="1"/><Image name="C" grow="3"/>
        </Object>)");
    // 500 less padding, two gaps and A leaves 500 - 20 - 20 - 90 = 370. Shared 1 to 3 that is 92.5
    // and 277.5.
    EXPECT_EQ(Place("B"), (Rect{110, 10, 92.5f, 40}));
    EXPECT_EQ(Place("C"), (Rect{212.5f, 10, 277.5f, 40}));

    Show(R"(
        <Object name="Grid" size="210,100"><GridLayout Columns="2" CellSize="100,1" Spacing="10" Stretch="true"/>
          <Image name="I"/><Image name="J"/><Image name="K"/>
        </Object>)");
    // Stretch overrides the cell height of 1: two rows share 100 - 10, so each gets 45.
    EXPECT_EQ(Place("K"), (Rect{0, 55, 100, 45}));

    Show(R"(
        <Object name="Flow" size="500,10"><FlowLayout Spacing="10" Horizontal="Centre"/><ContentSize/>
          <Image name="E" size="200,30"/><Image name="F" size="200,50"/><Image name="G" size="100,20"/>
          <Image name="H" grow="1" size="1,20"/>
        </Object>)");
    // E, F and G with their gaps need 520, so G goes to the next line. The first line is 410 wide
    // and starts at (500 - 410) / 2 = 45.
    EXPECT_EQ(Place("F"), (Rect{255, 0, 200, 50}));
    // G starts at 45 as well, for the lines are centred together; centred alone it would start at
    // 200.
    EXPECT_EQ(Place("G"), (Rect{45, 60, 100, 20}));
    // H would fit beside G, but a child that grows takes a line of its own and its full width.
    EXPECT_EQ(Place("H"), (Rect{0, 90, 500, 20}));
    EXPECT_EQ(Place("Flow").height, 110);
}

TEST_F(LayoutTest, AChatGrowsWithItsWordsAndScrollsToTheEnd) {
    Show(R"(
        <Image name="Chat" size="400,300"><ScrollView/>
          <ClipArea name="Viewport" at="fill">
            <Object name="Lines" at="top fill"><VerticalLayout Spacing="10" Stretch="true"/><ContentSize/></Object>
          </ClipArea>
        </Image>)");
    const Ref<ScrollView> chat = Player.Node("Chat")->GetComponent<ScrollView>();
    const auto say = [&](const std::string& words) {
        const Ref<Text> line = SceneObject::Create("Line", Player.Node("Lines").Get())->AddComponent<Text>();
        // Without this the line's height wouldn't follow its words.
        line->Object().AddComponent<ContentSize>();
        line->SetText(words);
        return line;
    };
    const Ref<Text> first = say("hello");
    Frames(1);
    const float one = first->Node().Size().y;
    EXPECT_EQ(Place("Lines").y, 0);
    // A vertical position of 1 is the top and 0 the end.
    EXPECT_EQ(chat->Position(), Vector2(0, 1));

    const Ref<Text> longer =
        say("many words that have no room on a single line of this chat window, and so take several of them");
    for (int i = 0; i < 20; ++i) say("hello again");
    // No frame has passed since the lines were added, so the scroll has to reckon with their new
    // height by itself.
    chat->ScrollToEnd();
    EXPECT_EQ(chat->Position(), Vector2(0, 0));
    const float height = Place("Lines").height;
    EXPECT_GE(longer->Node().Size().y, one * 2);
    // At the end the lower edges meet, so longer content starts above the view, at a negative y.
    EXPECT_EQ(Place("Lines").y, 300 - height);

    longer->SetText("few words");
    EXPECT_LT(Place("Lines").height, height);
    // The content has become shorter, and the view must still rest on its end.
    EXPECT_EQ(chat->Position(), Vector2(0, 0));
}
