/*
 * Checks which node a mouse or a finger meets, and which handlers hear of it in what order.
 * Listener writes each event into s_story, and Story() returns the events since the last call.
 * Tests act through Player, or feed the Input directly where they need touches or a lost focus;
 * then a frame has to run before the events arrive.
 */
#include "engine/App/Application.h"
#include "engine/UI/Control.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;
using testing::ElementsAre;

namespace {

std::vector<std::string> s_story;

// Writes down what reaches it, as "node.event".
class Listener : public Component, public PressHandler, public ClickHandler, public HoverHandler, public DragHandler {
public:
    void OnPress(const PointerEvent&) override {
        Say("press");
        // Hides the object in the middle of its own press, while other listeners on it are still
        // to be told.
        if (HidesWhenPressed) Object().SetActive(false);
    }
    void OnRelease(const PointerEvent&) override { Say("release"); }
    void OnClick(const PointerEvent&) override { Say("click"); }
    void OnEnter(const PointerEvent&) override { Say("enter"); }
    void OnLeave(const PointerEvent&) override { Say("leave"); }
    void OnDragBegin(const PointerEvent&) override { Say("drag"); }
    void OnDrag(const PointerEvent&) override {}
    void OnDragEnd(const PointerEvent&) override { Say("drop"); }
    void Say(const char* what) { s_story.push_back(Name() + "." + what); }

    bool HidesWhenPressed = false;
    ENGINE_RECORD(Listener, HidesWhenPressed)
};
ENGINE_REGISTER(Listener, Component);

// Empties the story as it returns it, so a check sees just what came since the last one. Calling
// it alone throws events away.
std::vector<std::string> Story() {
    return std::exchange(s_story, {});
}

class PointerTest : public ScreenTest {
protected:
    // The story is shared by the tests, so what an earlier one left has to go.
    PointerTest() { s_story.clear(); }
};

}  // namespace

TEST_F(PointerTest, TheTopmostGraphicIsMetAndItsNearestHandlerAnswers) {
    Show(R"(
        <Image name="Form" at="fill"><Listener/>
          <Image name="Card" at="left" size="400,400"><Listener/>
            <Text name="Title" at="top" size="200,50"/>
            <Image name="Ghost" at="fill" TakesHits="false"/>
          </Image>
          <Image name="Glass" at="right" size="400,400" Colour="#00000000"/>
          <Object name="Faded" at="centre"><CanvasGroup Alpha="0"/><Image name="Cover"><Listener/></Image></Object>
        </Image>)");
    // Ghost lies over Title but takes no hits. Title has no handler, so the Card around it
    // answers.
    EXPECT_TRUE(Player.Click("Title"));
    EXPECT_THAT(Story(), ElementsAre("Card.enter", "Card.press", "Card.release", "Card.click"));
    // A fully transparent colour still takes hits. Glass has no handler, and the click goes on to
    // Form.
    EXPECT_TRUE(Player.Click("Glass"));
    EXPECT_THAT(Story(), ElementsAre("Card.leave", "Form.enter", "Form.press", "Form.release", "Form.click"));
    // A group with an alpha of 0 isn't met at all, unlike the transparent Glass.
    EXPECT_FALSE(Player.Click("Cover"));
    Story();

    // The list runs from the topmost down and leaves Ghost out.
    const auto under = Pointers::Under(Player.PointOf("Title"));
    ASSERT_EQ(under.size(), 3u);
    EXPECT_EQ(under[0]->Name() + under[1]->Name() + under[2]->Name(), "TitleCardForm");

    // Siblings that come later lie on top.
    Player.Node("Card")->SetAsLastSibling();
    // Glass now covers the form, but Card was made the last sibling and still lies above it.
    Player.Node("Glass")->GetComponent<Rectangle>()->Fill();
    EXPECT_TRUE(Player.Click("Title"));
    Player.Node("Glass")->SetAsLastSibling();
    EXPECT_FALSE(Player.Click("Title"));
}

TEST_F(PointerTest, AllWhoListenOnAnObjectHearAPressAndItsEnd) {
    Show(R"(
        <Image name="Form" at="fill"><Listener/>
          <Image name="Fire" at="left"><Button/><Listener/><Listener/></Image>
          <Image name="Last" at="right"><Button/><Listener HidesWhenPressed="true"/><Listener/></Image>
        </Image>)");
    Player.Press(Player.PointOf("Fire"));
    EXPECT_THAT(Story(), ElementsAre("Fire.enter", "Fire.enter", "Fire.press", "Fire.press"));
    Player.Move({960, 100});
    Player.Release();
    // Release and drop go to Fire, where the press began, although the pointer is over Form by
    // then. There is no click.
    EXPECT_THAT(Story(), ElementsAre("Fire.drag", "Fire.drag", "Fire.leave", "Fire.leave", "Form.enter", "Fire.release",
                                     "Fire.release", "Fire.drop", "Fire.drop"));
    Player.Click("Last");
    // The second listener still hears the press, and both hear the release of an object that is
    // hidden by then. The pointer leaves it for Form at once, and no click follows.
    EXPECT_THAT(Story(), ElementsAre("Form.leave", "Last.enter", "Last.enter", "Last.press", "Last.press", "Last.leave",
                                     "Last.leave", "Form.enter", "Last.release", "Last.release"));
}

TEST_F(PointerTest, ADragGoesToTheNearestThatDragsAndNoClickFollows) {
    Show(R"(
        <Image name="List" size="800,800"><Listener/>
          <Image name="Row" size="200,100"><Button/></Image>
        </Image>)");
    int clicks = 0;
    Player.Node("Row")->GetComponent<Button>()->Clicked.Add([&] { ++clicks; });
    const Vector2 row = Player.PointOf("Row");

    // A thumb rolls.
    Player.Press(row);
    // 20 pixels still count as a click, while the 40 below make a drag.
    Player.Move(row + Vector2(20, 0));
    Player.Release();
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(Story(), ElementsAre());

    Player.Drag(row, row + Vector2(0, 40));
    EXPECT_EQ(clicks, 1);
    // The button on Row doesn't drag, so the list around it does.
    EXPECT_THAT(Story(), ElementsAre("List.drag", "List.drop"));

    // The end comes wherever it happens, and also when the window loses the pointer.
    Player.Press(row);
    // This point is outside the list, yet the drag stays with it.
    Player.Move({5, 5});
    Application::Player().BeginFrame();
    Application::Player().LoseFocus();
    Frames(1);
    EXPECT_THAT(Story(), ElementsAre("List.drag", "List.drop"));
}

TEST_F(PointerTest, EachFingerHasItsOwnPress) {
    Show(
        R"(<Object name="Form" at="fill"><Image name="A" at="left"><Listener/></Image><Image name="B" at="right"><Listener/></Image></Object>)");
    Input& input = Application::Player();
    input.BeginFrame();
    input.BeginTouch(7, Player.PointOf("A"));
    input.BeginTouch(8, Player.PointOf("B"));
    Frames(1);
    EXPECT_THAT(Story(), ElementsAre("A.enter", "A.press", "B.enter", "B.press"));
    input.BeginFrame();
    input.EndTouch(8);
    // The second argument breaks the touch off: A is released and left but not clicked, whereas B
    // gets its click.
    input.EndTouch(7, true);
    Frames(1);
    EXPECT_THAT(Story(), ElementsAre("A.release", "A.leave", "B.release", "B.click", "B.leave"));
    input.BeginFrame();
    // A quick tap is over before anybody has seen it.
    input.BeginTouch(9, Player.PointOf("B"));
    input.EndTouch(9);
    Frames(1);
    EXPECT_THAT(Story(), ElementsAre("B.enter", "B.press", "B.release", "B.click", "B.leave"));
    input.BeginFrame();

    // What the mouse lets go of meanwhile doesn't stick to it.
    Player.Press(Player.PointOf("A"));
    input.BeginTouch(10, Player.PointOf("B"));
    input.Release(PointerButton::Left);
    Frames(1);
    input.EndTouch(10);
    Frames(1);
    input.BeginFrame();
    Story();
    Player.Move(Player.PointOf("B"));
    EXPECT_THAT(Story(), ElementsAre("A.leave", "B.enter"));
}

TEST_F(PointerTest, AButtonSwallowsClicksUnlessItIsSwitchedOff) {
    Show(R"(<Image name="Form" at="fill"><Listener/><Button name="Buy">Buy</Button></Image>)");
    const Ref<Button> button = Player.Node("Buy")->GetComponent<Button>();
    int clicks = 0;
    button->Clicked.Add([&] { ++clicks; });
    button->SetInteractable(false);
    // A button that isn't interactable is still met and keeps the click from Form. Invoke doesn't
    // ask whether it is interactable.
    EXPECT_TRUE(Player.Click("Buy"));
    EXPECT_EQ(clicks, 0);
    EXPECT_THAT(Story(), ElementsAre());
    button->Invoke();
    EXPECT_EQ(clicks, 1);

    // A disabled button no longer handles anything, so Form gets the click.
    button->SetEnabled(false);
    Frames(2, 1);
    Player.Click("Buy");
    EXPECT_THAT(Story(), testing::Contains("Form.click"));
    EXPECT_EQ(clicks, 1);
}

TEST_F(PointerTest, ASecondTapDoesntReachWhatHasComeUnderTheFinger) {
    // Pay reaches 50 above the middle and Next stands beside it. Close is on top and reaches 20,
    // but its child Reach, with margins of -20, extends that to 40.
    Show(
        R"(<Object name="Form" at="fill"><Button name="Pay" size="40,100"/><Button name="Next" size="40,40" offset="45,0"/>
              <Button name="Close" size="40,40"><Image name="Reach" at="fill" margin="0,-20" Colour="#00000000"/></Button></Object>)");
    std::vector<std::string> clicked;
    for (const char* name : {"Pay", "Next", "Close"})
        Player.Node(name)->GetComponent<Button>()->Clicked.Add([&, name] { clicked.push_back(name); });
    Player.Node("Close")->GetComponent<Button>()->Clicked.Add([&] { Player.Node("Close")->SetActive(false); });
    // 30 above the middle is within Reach and within Pay, so once Close is hidden Pay lies under
    // the same point.
    const Vector2 beside = Player.PointOf("Close") + Vector2(0, 30);
    Player.Click("Next");
    // Close follows at once on a click elsewhere and still answers, for it was there before the
    // tap.
    Player.Click(beside);
    // The first one has come while a long frame was made, and he goes on faster than he can look.
    for (const double later : {0.5, 0.2, 0.2}) {
        Frames(1, later);
        Player.Click(beside);
        EXPECT_THAT(clicked, ElementsAre("Next", "Close"));
    }
    // The pause counts from the last tap, even one that was swallowed: the two gaps of 0.2 make
    // 0.4 together and still let nothing through, while a single gap of 0.3 does.
    Frames(1, 0.3);
    Player.Click(beside);
    EXPECT_THAT(clicked, ElementsAre("Next", "Close", "Pay"));
}

TEST_F(PointerTest, AFormMayEndInItsOwnClick) {
    const Ref<SceneObject> form = Show(R"(
        <Image name="Form" at="fill"><Button name="Close">Close</Button></Image>)");
    std::vector<std::string> calls;
    const Ref<Button> close = Player.Node("Close")->GetComponent<Button>();
    close->Clicked.Add([&] {
        calls.push_back("first");
        // Adds a handler to the list that is being called and then destroys its owner. Neither
        // "new" nor "second" may run after that.
        close->Clicked.Add([&] { calls.push_back("new"); });
        form->DestroyNow();
    });
    close->Clicked.Add([&] { calls.push_back("second"); });
    Player.Click("Close");
    EXPECT_THAT(calls, ElementsAre("first"));
    EXPECT_FALSE(close);
    Frames(2);
    EXPECT_FALSE(Player.Has("Close"));
}

TEST_F(PointerTest, PointsAreFoundInTurnedAndScaledNodesOfAnyWindow) {
    Canvas::SetScreenSize({960, 1080});
    Show(R"(<Image name="Card" at="left" size="400,100" angles="0,0,90" scale="0.5,0.5,0.5"/>)");
    Frames(1);
    const Rectangle& card = *Player.Node("Card")->GetComponent<Rectangle>();
    // The layout is 1920 wide, so a unit is half a pixel; the card hangs on the left edge by its left end.
    EXPECT_EQ(Root->GetComponent<Canvas>()->ScaleFactor(), 0.5f);
    // The card turns about its left end at 0, 540. It is 400 * 0.5 * 0.5 = 100 pixels long, from
    // 540 up to 640, and 25 wide, so x reaches 12.5 to either side. That puts 20, 600 beside it
    // and 5, 530 below its end.
    EXPECT_TRUE(Contains(card, {0, 600}));
    EXPECT_TRUE(Pointers::IsOverCanvas({5, 600}));
    EXPECT_FALSE(Pointers::IsOverCanvas({20, 600}));
    EXPECT_FALSE(Pointers::IsOverCanvas({5, 530}));
    // 50 pixels along the card, at a quarter of a pixel for each of its units, are 200.
    EXPECT_NEAR(ScreenToLocal(card, {0, 590})->x, 200, 0.01);
    // A scale of 0 can't be reversed, so there is no local point to return and the card isn't met.
    Player.Node("Card")->SetLocalScale({0, 1, 1});
    EXPECT_FALSE(ScreenToLocal(card, {0, 590}));
    EXPECT_FALSE(Pointers::IsOverCanvas({0, 590}));
}
