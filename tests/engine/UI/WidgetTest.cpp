/*
 * Plays through the widgets as a user would, with clicks, drags, wheel turns, touches and keys,
 * and checks what they show and tell. A test builds a small form from XML, adds listeners that
 * write down what they hear, acts through Player and compares the record. Frames lets time pass
 * wherever layout, fades or removal need it. Several tests also change widgets from code, to pin
 * down which changes are told to listeners and which stay silent.
 */
#include "engine/App/Application.h"
#include "engine/Render/Window.h"
#include "engine/Tween/Tween.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "tests/engine/UI/ScreenFixture.h"

#include <SDL2/SDL_keyboard.h>

using namespace Engine;
using testing::ElementsAre;

namespace {

class Shop : public Component {
public:
    void Buy(const std::string& what) { Bought.push_back(what); }
    std::vector<std::string> Bought;
};
// Registering the method under its name lets a template's Call reach it; the Argument of the call
// becomes the string passed to Buy.
ENGINE_REGISTER(Shop, Component).Method("Buy", &Shop::Buy);

class WidgetTest : public ScreenTest {
protected:
    template <class T>
    Ref<T> Get(const char* path) {
        return Player.Node(path)->GetComponent<T>();
    }
};

}  // namespace

TEST_F(WidgetTest, ButtonsRunTheCallsOfTheirTemplateFirst) {
    Show(R"(
        <Image name="Form" at="fill"><Shop/>
          <Button name="Sword"><OnClick><Call Target="." Method="Buy" Argument="sword"/></OnClick></Button>
        </Image>)");
    const Ref<Shop> shop = Get<Shop>("Form");
    const Ref<Button> button = Get<Button>("Sword");
    button->Clicked.Add([&] { shop->Buy("from code"); });
    Player.Click("Sword");
    // Clear removes what code has added, while the call from the template stays. The second click
    // therefore still buys a sword, but nothing "from code".
    button->Clicked.Clear();
    Player.Click("Sword");
    EXPECT_THAT(shop->Bought, ElementsAre("sword", "from code", "sword"));
}

TEST_F(WidgetTest, OneToggleOfAGroupIsOn) {
    Show(R"(
        <Object name="Form" at="fill"><ToggleGroup/>
          <Toggle name="A" at="top" Group="." IsOn="true">A</Toggle>
          <Toggle name="B" Group=".">B</Toggle>
        </Object>)");
    const Ref<Toggle> a = Get<Toggle>("A"), b = Get<Toggle>("B");
    std::vector<std::string> story;
    a->Changed.Add([&](bool on) { story.push_back(on ? "a on" : "a off"); });
    b->Changed.Add([&](bool on) { story.push_back(on ? "b on" : "b off"); });
    // Switching B on first switches A off, and both are told in that order. The second click
    // changes nothing and tells nobody, since the group keeps one toggle on.
    Player.Click("B");
    Player.Click("B");
    EXPECT_THAT(story, ElementsAre("a off", "b on"));
    EXPECT_EQ(Get<ToggleGroup>("Form")->On(), b);
    EXPECT_FALSE(Get<Image>("A/Box/Mark")->IsEnabled());
    // Being silent spares the listeners, not the rule of the group: B still goes off, and the
    // story keeps its two entries.
    a->SetOnSilently(true);
    EXPECT_FALSE(b->IsOn());
    EXPECT_EQ(story.size(), 2u);
}

TEST_F(WidgetTest, ASliderFollowsThePointerAndShowsNoMoreThanItsRange) {
    // Ten steps share at most 436 pixels, so a step takes no more than about 44. Pressing the
    // middle gives 5, 60 pixels further rounds to 6, and two more pixels stay at 6, so the second
    // move tells nothing.
    Show(R"(<Slider name="Volume" size="436,40" Max="10" Whole="true"/>)");
    const Ref<Slider> slider = Get<Slider>("Volume");
    std::vector<float> values;
    int released = 0;
    slider->Changed.Add([&](float value) { values.push_back(value); });
    slider->Released.Add([&] { ++released; });
    const Vector2 middle = Player.PointOf("Volume");
    Player.Press(middle);
    Player.Move(middle + Vector2(60, 0));
    Player.Move(middle + Vector2(62, 0));
    Player.Release();
    // Code may set a value beyond Max: 12 is kept and told, and just the fill stops at the end of
    // the track. The second 12 is no change and isn't told, nor is the silent 3.
    slider->SetValue(12);
    slider->SetValue(12);
    slider->SetValueSilently(3);
    slider->SetValue(14);
    EXPECT_THAT(values, ElementsAre(5, 6, 12, 14));
    // Released belongs to the player's letting go; values set by code don't raise it.
    EXPECT_EQ(released, 1);
    EXPECT_EQ(Get<Rectangle>("Volume/Track/Fill")->AnchorMax().x, 1);
    // A click in the middle would make the value 5 if the slider still listened.
    slider->SetInteractable(false);
    Player.Click("Volume");
    EXPECT_EQ(slider->Value(), 14);
}

TEST_F(WidgetTest, ADropDownOpensOneNodePerOption) {
    Show(R"(<Object name="Form" at="fill"><Dropdown name="Account" at="bottom" margin="20"/></Object>)");
    const Ref<Dropdown> dropdown = Get<Dropdown>("Account");
    const std::string accounts[] = {"anna", "bert", "carl"};
    dropdown->AddOptions(accounts);
    int told = 0;
    dropdown->Changed.Add([&](int) { ++told; });
    EXPECT_EQ(Player.Text("Account/Label"), "anna");

    Player.Click("Account");
    ASSERT_TRUE(dropdown->IsOpen());
    // Half a second lets the list finish opening; after the choice, the same time lets it vanish,
    // and its nodes are gone.
    Frames(1, 0.5);
    // The list names each node after index and text, so the third option, index 2, is "Item 2:
    // carl".
    EXPECT_TRUE(Player.Click("Item 2: carl"));
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(dropdown->Index(), 2);
    EXPECT_EQ(Player.Text("Account/Label"), "carl");
    EXPECT_EQ(told, 1);
    Frames(1, 0.5);
    EXPECT_FALSE(Player.Has("Item 2: carl"));

    // A long list opens where it is.
    const std::vector<std::string> more(30, "dora");
    dropdown->AddOptions(more);
    // With index 20 chosen, the list has to open already scrolled to that option, or its node
    // couldn't be clicked right away.
    dropdown->SetIndex(20);
    Player.Click("Account");
    EXPECT_TRUE(Player.IsFree("Item 20: dora"));
    // A click beside the open list closes it without choosing.
    Player.Click(Vector2(10, 1000));
    EXPECT_FALSE(dropdown->IsOpen());
    Player.Click("Account");
    // The list is open when its form is destroyed, and it mustn't outlive the dropdown it belongs
    // to.
    Player.Node("Form")->DestroyNow();
    Frames(1);
    EXPECT_FALSE(Player.Has("Dropdown List"));
}

TEST_F(WidgetTest, ATextInputTakesWhatIsTypedUpToItsLimit) {
    Show(R"(<TextInput name="Name" Limit="5">Your name</TextInput>)");
    const Ref<TextInput> input = Get<TextInput>("Name");
    // No field has the focus yet, so these letters go nowhere.
    Player.Type("lost");
    Player.Click("Name");
    Player.Type("a英雄");
    EXPECT_EQ(Player.Text("Name/Text"), "a英雄");
    EXPECT_FALSE(Get<Text>("Name/Placeholder")->IsEnabled());
    Player.Type(Key::Backspace);
    Player.Type(Key::Home);
    // The limit counts characters, not bytes. Backspace has left "a英", two of five, and the caret
    // is at the start, so three of the pasted characters fit: "123" goes in front and the rest is
    // dropped.
    Player.Type("12" + std::string(200'000, '3'));  // pasted
    EXPECT_EQ(input->GetText(), "123a英");
    input->SetText("ab");
    Player.Type("c");
    EXPECT_EQ(input->GetText(), "abc") << "the caret isn't behind what code has set";

    // A listener may correct the text.
    int told = 0;
    std::string submitted;
    input->Changed.Add([&](const std::string& text) {
        ++told;
        // Setting the text inside the listener mustn't call the listener again, or each call would
        // add another "!" without end. So "<b>" becomes "<b>!" with a single call.
        input->SetText(text + "!");
    });
    input->Submitted.Add([&](const std::string& text) { submitted = text; });
    input->SetText("<b>");
    EXPECT_EQ(told, 1);
    Player.Type(Key::Enter);
    EXPECT_EQ(submitted, "<b>!");

    input->SetSecret(true);
    // One dot for each of the four characters of "<b>!"; GetText goes on returning the real text.
    EXPECT_EQ(Player.Text("Name/Text"), "••••");
    // The click on bare ground takes the focus away, so the "x" after it is lost.
    Player.Click(Vector2(5, 5));
    Player.Type("x");
    EXPECT_EQ(input->GetText(), "<b>!");
}

// While an input method composes, its unfinished text is shown in the field but not yet part of
// it. Each case leaves the field in another way, and the composed characters must end up in Name
// and never in Password. The "!" typed afterwards shows which field has the focus then.
TEST_F(WidgetTest, WhatIsBeingComposedStaysInItsField) {
    Input& player = Application::Player();
    const struct {
        const char* Who;
        std::function<void()> Leaves;
        const char *Name, *Password;  // which goes on with "!"
    } cases[] = {
        {"a tap on the other field", [&] { Player.Click("Password"); }, "a你好", "!"},
        {"a tap beside", [&] { Player.Click(Vector2(5, 5)); }, "a你好", ""},
        {"a tap on the same field", [&] { Player.Click("Name"); }, "a你好!", ""},
        {"the key", [&] { Player.Type(Key::Tab); }, "a你好", "!"},
        {"the key, which confirms it",
         [&] {
             // Here the end of composing, the finished text and the Tab arrive in one frame. The
             // text has to go into Name before Tab moves the focus, or it would land in Password.
             player.Composition.clear();
             player.Text = "你好";
             player.Keys = {Key::Tab};
             Frames(1);
             // Starts a fresh frame of input, so that the frame after this case doesn't take the
             // text and the Tab a second time.
             player.BeginFrame();
         },
         "a你好", "!"},
        {"the form", [&] { Player.Node("Form")->SetActive(false); }, "a你好", ""},
    };
    for (const auto& [who, leaves, name, password] : cases) {
        SCOPED_TRACE(who);
        // Tab has to pass over Hidden, which takes no input, and Covered, which lies behind an
        // image, to arrive at Password. Name has room for four characters, just enough for "a你好!".
        const auto form = Show(R"(<Object name="Form" at="fill">
              <TextInput name="Name" at="top" Limit="4"/><TextInput name="Hidden" Interactable="false"/>
              <TextInput name="Password" at="bottom" Secret="true"/><Image name="Cover" at="left fill" size="300,0"/>
              <TextInput name="Covered" at="left"/><Image name="Cover" at="left fill" size="500,0"/></Object>)");
        Player.Click("Name");
        Player.Type("a");
        player.Composition = "你好";
        Frames(1);
        EXPECT_EQ(Player.Text("Name/Text"), "a你好");
        leaves();
        Frames(1);
        Player.Type("!");
        EXPECT_EQ(Get<TextInput>("Name")->GetText(), name);
        EXPECT_EQ(Get<TextInput>("Password")->GetText(), password);
        // If Password has the focus, it holds "!" and now composes "x", so two dots are due. In
        // the other cases it is empty and shows nothing.
        player.Composition = "x";
        Frames(1);
        EXPECT_EQ(Player.Text("Password/Text"), *password ? "••" : "") << "secrets show";
        player.Composition.clear();
        form->DestroyNow();
        Frames(1, 0.5);
    }
}

// Notes after each step whether the window takes typing, as a row of 1 and 0. One look comes
// first, then each tap adds three: finger down, finger up and the frame after.
TEST_F(WidgetTest, TheKeyboardComesWithAFieldAndGoesWithIt) {
    Window window({.Title = "Test", .Offscreen = true});
    ASSERT_TRUE(window.IsOpen()) << window.Problem();
    Show(R"(<Object name="Form" at="fill"><TextInput name="A" at="top"/><TextInput name="B" at="bottom"/></Object>)");
    Input& player = Application::Player();
    std::string seen;
    const auto look = [&] {
        TextInput::LeadKeyboard(window, player);
        seen += window.IsTyping() ? "1" : "0";
    };
    const auto tap = [&](Vector2 point) {
        for (const bool down : {true, false}) {
            player.BeginFrame();
            // The number 7 just names the finger; down and up must carry the same one to count as
            // a single touch.
            down ? player.BeginTouch(7, point) : player.EndTouch(7);
            Frames(1);
            look();
        }
        player.BeginFrame();
        look();
    };
    look();
    tap(Player.PointOf("A"));
    tap(Player.PointOf("B"));
    tap(Player.PointOf("B"));
    // Read as 0, 011, 111, 111: the keyboard comes when the finger leaves A and stays during both
    // taps on B.
    EXPECT_EQ(seen, "0011111111") << "it shows from the first tap on, also on the way to the next field";
    SDL_StopTextInput();  // as where the player puts it away
    // The window no longer takes typing although a field has the focus, so LeadKeyboard gives the
    // focus up instead of calling the keyboard back.
    look();
    EXPECT_FALSE(Pointers::Focus());
    tap(Player.PointOf("B"));
    tap({5, 5});
    // The ten earlier looks are skipped. What follows is 0 for the look after the stop, 011 for
    // the tap on B and 110 for the tap beside it, where the keyboard leaves with the finger.
    EXPECT_EQ(seen.substr(10), "0011110");
}

TEST_F(WidgetTest, TheFirstClickSelectsASuggestedText) {
    Show(R"(<TextInput name="Name" Limit="8" Text="Guest 12" SelectsAll="true"/>)");
    const Ref<TextInput> input = Get<TextInput>("Name");
    // With everything selected, typing replaces the text and Backspace empties it. End drops the
    // selection first, so Backspace then takes just the last character. "Guest 12" already fills
    // the limit of 8, so "Maren" fits only by replacing it.
    const struct {
        int Clicks;
        std::function<void()> Type;
        const char* After;
    } cases[] = {
        {1, [this] { Player.Type("Maren"); }, "Maren"},
        {1, [this] { Player.Type(Key::Backspace); }, ""},
        {1, [this] { Player.Type(Key::End), Player.Type(Key::Backspace); }, "Guest 1"},
        {2, [this] { Player.Type(Key::End), Player.Type(Key::Backspace); }, "Guest 1"},
    };
    for (const auto& [clicks, type, after] : cases) {
        // Without losing the focus, the next click wouldn't be a first one and would select
        // nothing; the text is put back because the case before has changed it.
        input->Blur();
        input->SetText("Guest 12");
        for (int i = 0; i < clicks; ++i) Player.Click("Name");
        type();
        EXPECT_EQ(input->GetText(), after) << clicks;
    }
}

TEST_F(WidgetTest, AListScrollsUnderItsButtonsAndCutsThemOff) {
    Show(R"(<ScrollView name="List" size="400,300">
          <Button name="A" size="300,100">A</Button><Button name="B" size="300,100">B</Button>
          <Button name="C" size="300,100">C</Button><Button name="D" size="300,100">D</Button>
        </ScrollView>)");
    const Ref<ScrollView> list = Get<ScrollView>("List");
    int clicks = 0;
    Get<Button>("A")->Clicked.Add([&] { ++clicks; });
    Get<Button>("D")->Clicked.Add([&] { ++clicks; });
    // Four buttons of 100 don't fit into a height of 300, so D begins beyond the edge and can't be
    // hit there.
    EXPECT_FALSE(Player.Click("D"));
    const Vector2 a = Player.PointOf("A");
    // The drag starts on a button but scrolls the list, and letting go mustn't count as a click.
    // After 150 pixels, A with its 100 is out of sight.
    Player.Drag(a, a + Vector2(0, 150));
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(Player.Click("A"));
    Player.Turn(Player.PointOf("C"), -5);
    // Positions run from 1 at the top to 0 at the bottom, so the wheel has reached the end.
    EXPECT_EQ(list->Position(), Vector2(0, 0));
    EXPECT_TRUE(Player.Click("D"));
    EXPECT_EQ(clicks, 1);
    list->SetPosition({0, 1});
    EXPECT_TRUE(Player.Click("A"));

    // The two buttons left need less than the height of the list. There is nothing to scroll any
    // more, so the position set below goes back to the top within a frame.
    Player.Node("C")->DestroyNow();
    Player.Node("D")->DestroyNow();
    list->SetPosition({0, 0});
    Frames(1);
    EXPECT_EQ(list->Position(), Vector2(0, 1));
    // Its ground ends with what is left.
    EXPECT_EQ(Root->GetComponent<Canvas>()->Items().front().Area.height, 240);
}

TEST_F(WidgetTest, TheWheelTurnsTheNearestListThatGoesDownOrElseOneThatGoesSideways) {
    const std::string row = "<ScrollRow name='Row' size='300,100'><Image name='A' size='900,80'/></ScrollRow>";
    const struct {
        std::string Xml;
        Vector2 Row, List;  // where they are after a turn
    } cases[] = {
        {row, {1, 1}, {}},
        {"<ScrollView name='List' size='400,300'>" + row + "<Image name='B' size='300,900'/></ScrollView>",
         {0, 1},
         {0, 0}},
        {"<ScrollView name='List' size='400,300'>" + row + "</ScrollView>", {1, 1}, {0, 1}},
    };
    for (const auto& [xml, inRow, inList] : cases) {
        const auto shown = Show(xml.c_str());
        Frames(1);
        Player.Turn(Player.PointOf("Row"), -20);
        EXPECT_EQ(Get<ScrollView>("Row")->Position(), inRow) << xml;
        if (Player.Has("List")) {
            EXPECT_EQ(Get<ScrollView>("List")->Position(), inList) << xml;
        }
        shown->DestroyNow();
    }
}

TEST_F(WidgetTest, TextsWithAKeyFollowTheLanguageUntilCodeOverwritesThem) {
    Show(
        R"(<Object name="Form"><Text name="A" Key="yes"/><Text name="B" Key="yes"/><Text name="C" active="false" Key="yes"/></Object>)");
    TextTable::SetSource([](const std::string& key) { return "en " + key; });
    // Text set by code cuts the tie to the key, so the next change of language passes B by.
    Get<Text>("B")->SetText("own");
    TextTable::SetSource([](const std::string& key) { return "zh " + key; });
    // C was inactive during both changes and has to fetch the current language when it appears.
    Player.Node("C")->SetActive(true);
    EXPECT_THAT(Player.Texts("Form"), ElementsAre("zh yes", "own", "zh yes"));
    // The source is static and would otherwise serve the tests that follow.
    TextTable::SetSource(nullptr);
}

TEST_F(WidgetTest, AFadeEndsWithItsForm) {
    const Ref<SceneObject> form = Show(R"(<Image name="Form"><CanvasGroup/><Button name="Ok">Ok</Button></Image>)");
    const Ref<CanvasGroup> group = form->GetComponent<CanvasGroup>();
    bool completed = false;
    // The group owns the tween: when it is destroyed, the tween ends without calling OnComplete,
    // and its step no longer touches the dead group.
    Tweens::Start(group, 1.0f, 0, 0.5f, TweenClock::Real, [=](float alpha) { group->SetAlpha(alpha); },
                  {.OnComplete = [&] { completed = true; }});
    Frames(10);
    EXPECT_LT(group->Alpha(), 1);
    // The click starts a fade in the button as well; the count of zero at the end covers that one
    // too.
    Player.Click("Ok");  // and a fading button
    form->DestroyNow();
    Frames(60);
    EXPECT_FALSE(completed);
    EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(WidgetTest, LongNamesStayReadable) {
    const Ref<SceneObject> form = Show("<Text name='Name' at='top left' size='132,54' Style='Name' Fit='true'/>");
    // Sets the name, lets a frame lay it out and returns the glyphs the canvas is about to draw,
    // each with its size and place.
    const auto glyphs = [&](const char* name) {
        form->GetComponent<Text>()->SetText(name);
        Frames(1);
        return Root->GetComponent<Canvas>()->Items().front().Text->Glyphs;
    };
    EXPECT_EQ(glyphs("Sword").front().Size, 26);
    // The name is too wide at 26, so the size goes down; first and last glyph at the same height
    // show that it wasn't broken into two lines.
    const auto whole = glyphs("Summoning");  // smaller rather than broken
    EXPECT_LT(whole.front().Size, 26);
    EXPECT_EQ(whole.front().Pen.y, whole.back().Pen.y);
    // Shrinking stops at 22. What still doesn't fit is cut off, with an ellipsis as the last
    // glyph.
    const auto cut = glyphs("The lantern of the amber coast, which nobody has ever lit since the war");
    EXPECT_GE(cut.front().Size, 22);
    EXPECT_EQ(cut.back().Code, U'…');
    for (const auto& glyph : cut) EXPECT_GT(glyph.Pen.y, 0);
}

// The mask covers the whole form and takes each click except where its target lies, so Play can be
// hit and Shop can't.
TEST_F(WidgetTest, AMaskLetsThePointerThroughItsHoleOnly) {
    Show(R"(
        <Object name="Form" at="fill">
          <Button name="Play" at="left" size="200,80"/>
          <Button name="Shop" at="right" size="200,80"/>
          <HollowOutMask name="Mask" at="fill" Target="Play"/>
        </Object>)");
    Frames(1);
    EXPECT_TRUE(Player.Click("Play"));
    EXPECT_FALSE(Player.Click("Shop"));
    // With nothing to show, it is gone.
    Player.Node("Play")->SetActive(false);
    Frames(1);
    EXPECT_TRUE(Player.Click("Shop"));
}
