/*
 * Opens panels by their number, clicks nodes as a player would, and checks what then shows on the
 * screen, in the log or in events. The fixture sets up the event dispatcher, the UI layers and the
 * UI manager, which are reached statically, and takes panels and dispatcher down again. Panel 1
 * has the login, panel 2 the roles, and panel 3 shows what the current citadel data tells, here a
 * City made by the test.
 */
#include "engine/Files/ProtectedStorage.h"
#include "engine/Platform/Services.h"
#include "engine/UI/TextInput.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Settings/SceneStateID.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/World/LegacyUI/LinkClickText.h"
#include "game/World/LegacyUI/Panels/UIChoose.h"
#include "game/World/LegacyUI/Panels/UICitadel.h"
#include "game/World/LegacyUI/UILayerManager.h"
#include "game/World/LegacyUI/UIManager.h"
#include "tests/engine/UI/ScreenFixture.h"
#include "tests/game/World/LoggedLines.h"

using namespace Varnok;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class PanelTest : public ScreenTest {
protected:
    PanelTest() {
        EventDispatcher::Initialize();
        UILayerManager::RebuildRoot({});
        UIManager::Initialize();
    }
    // Elements go while the dispatcher still runs. City sets the static Current to itself and is
    // local to a test, so the pointer is reset here for the tests that follow.
    ~PanelTest() override {
        UIManager::ClearElements();
        ICitadelData::Current = nullptr;
        EventDispatcher::Exit();
    }
    LoggedLines Logged;
};

struct City : ICitadelData {
    City() { Current = this; }
    std::optional<Player> GetSelf() const override { return Player{7, 150, 1, "Ilva"}; }
    std::optional<Resource> GetResource(int32_t id) const override { return Resource{id, Amount, 200}; }
    // Resource 1 has a counter in the panel; 99 stands for a resource that the panel has no row
    // for.
    std::vector<Resource> LimitedResources() const override { return {{1, Amount, 200}, {99, 0, 1}}; }
    int32_t Amount = 50;
};

}  // namespace

TEST_F(PanelTest, OnlyTheTopPanelAnswersThePlayer) {
    UIManager::ShowElement(1);
    ASSERT_TRUE(Player.Has("Login"));
    const auto login = UIManager::GetUIElement(1);
    // A paused panel stays on the screen but refuses clicks until it is resumed.
    login->UIPause();
    EXPECT_FALSE(Player.Click("Login"));
    login->UIResume();
    EXPECT_TRUE(Player.Click("Login"));
    UIManager::ShowElement(77);
    EXPECT_THAT(Logged.Take(), testing::Contains("UIManager find a nonexistent ui parameter: 77"));
}

TEST_F(PanelTest, ADestroyedPanelLeavesTheStack) {
    UIManager::PushElement(2);
    UIManager::PushElement(1);
    // Panel 1 was pushed last and covers panel 2, so the role below can't be clicked.
    EXPECT_FALSE(Player.Click("Role2"));
    // The object is destroyed directly and not by PopElement, so the stack itself has to notice
    // that its top is gone and give the input back to panel 2.
    UIManager::TopPeek()->Object().DestroyNow();
    EXPECT_EQ(UIManager::TopPeek()->UIID(), 2);
    EXPECT_TRUE(Player.Click("Role2"));

    // And all go with their scene.
    UIManager::ClearElements();
    Frames(1);
    EXPECT_FALSE(Player.Has("Role2"));
    // Nothing is left to pop here; the call only has to return without harm.
    UIManager::PopElement();
}

TEST_F(PanelTest, AnAccountWithoutAPasswordIsMadeAnew) {
    auto& storage = Engine::ProtectedStorage::Current();
    std::vector<SceneStateID> scenes;
    EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState,
                                      [&](SceneStateID scene) { scenes.push_back(scene); });
    UIManager::ShowElement(1);
    for (const auto& [password, sent] : {std::pair("", "6"), std::pair("secret", "0")}) {
        storage.Set(SystemConfig::PASSPORT, "ilva");
        storage.Set(SystemConfig::PASSWORD, password);
        // Empties the log, so that the next Take holds only what this click has caused.
        Logged.Take();
        Player.Click("Login");
        // Nothing is connected here, so the log names the message.
        EXPECT_THAT(Logged.Take(), testing::Contains(testing::EndsWith(std::string("registration: ") + sent)));
    }
    // Both logins ask for the same scene; only the number at the end of the logged line differs.
    EXPECT_THAT(scenes, ElementsAre(SceneStateID::Choose, SceneStateID::Choose));
    // The storage is shared and outlives the fixture, so the account must not stay for other
    // tests.
    storage.Delete(SystemConfig::PASSPORT);
    storage.Delete(SystemConfig::PASSWORD);
}

TEST_F(PanelTest, APlayerChoosesAHeroBeforeHisName) {
    UIManager::ShowElement(2);
    Logged.Take();
    // With no role clicked the index is still -1: it is logged as invalid and the name can't be
    // entered yet.
    Player.Click("Roles/Choose");
    EXPECT_THAT(Logged.Take(), testing::Contains("UIChooseRoot role choose invalid: -1"));
    EXPECT_FALSE(Player.IsActive("InputPanel"));

    Player.Click("Role2");
    EXPECT_THAT(Player.Node("Picture")->GetComponent<Engine::RawImage>()->Texture(), testing::Ne(nullptr));
    Player.Click("Roles/Choose");
    EXPECT_TRUE(Player.IsActive("InputPanel"));
    EXPECT_FALSE(Player.IsActive("Roles"));
    const auto name = Player.Node("InputPanel/Name")->GetComponent<Engine::TextInput>();
    // The field opens with a proposed name of five characters, digits or capitals. It changes from
    // run to run, so only its form can be checked.
    EXPECT_THAT(name->GetText(), testing::MatchesRegex("[0-9A-Z]{5}"));
    Player.Click("Chosen/Return");
    EXPECT_TRUE(Player.IsActive("Roles"));
}

TEST_F(PanelTest, TheCitadelCountsResourcesAsTheyChange) {
    City city;
    UIManager::ShowElement(3);
    EXPECT_EQ(Player.Text("Player/Name"), "Ilva");
    // One counter, also after another refresh; a resource without a row has none.
    EventDispatcher::TriggerEvent(Events::UIEvent::RefreshGameResPanel);
    ASSERT_EQ(Player.Node("Basic")->ChildCount(), 1u);
    EXPECT_EQ(Player.Text("Basic/Number"), "50");
    // 50 of a limit of 200 fill a quarter of the track.
    EXPECT_FLOAT_EQ(Player.Fill("Basic/Track/Fill"), 0.25f);
    // Resource 2 isn't among the limited ones, so its change must leave the one counter alone.
    EventDispatcher::TriggerEvent(Events::DatabaseEvent::ChangeResourceNumber, 2, 90);
    EventDispatcher::TriggerEvent(Events::DatabaseEvent::ChangeResourceNumber, 1, 250);
    // The counter gets 80 frames to reach the new number. 250 is above the limit of 200: the text
    // shows it in full, while the fill stops at 1 instead of 1.25.
    Frames(80);
    EXPECT_EQ(Player.Text("Basic/Number"), "250");
    EXPECT_FLOAT_EQ(Player.Fill("Basic/Track/Fill"), 1);
}

TEST_F(PanelTest, AClickOnALinkOpensItsTarget) {
    const auto text =
        Show(R"(<LinkClickText name="News" at="centre middle" size="900,300"/>)")->GetComponent<LinkClickText>();
    const auto opened = [&](const char* words) {
        // Forgets the calls of the round before, so the returned targets belong to this text
        // alone.
        Engine::Services::Reset();
        text->SetText(words);
        Engine::Canvas::OnScreen()->Items();  // draws
        Player.Click("News");                 // in the middle
        std::vector<std::string> targets;
        for (const auto& call : Engine::Services::Recorded()) targets.push_back(call.Arguments.at(0));
        return targets;
    };
    text->SetAlign(Engine::Align::Centre, Engine::Align::Centre);
    // The text takes three lines, and the click in the middle lands on "latest". A link that goes
    // over line breaks must therefore answer on its inner lines too.
    EXPECT_THAT(opened("read <a href=https://a.example/?x=1>the\nlatest\nnews</a> and <a href=b>x</a>"),
                ElementsAre("https://a.example/?x=1"));
    // The first link and the comma with its space take 5 characters and the second link 12, so the
    // middle of the line lies in the second.
    EXPECT_THAT(opened("<a href=a>one</a>, <a href=b>twotwotwotwo</a>"), ElementsAre("b"));
    // A space in the target, an empty target and a missing end tag each make no link, so the click
    // opens nothing.
    for (const char* none : {"plain words", "<a href=a b>words</a>", "<a href=>words</a>", "<a href=a>words"})
        EXPECT_THAT(opened(none), IsEmpty()) << none;
}
