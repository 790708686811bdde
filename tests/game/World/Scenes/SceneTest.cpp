/*
 * Checks the course of a scene load: the order of notices, the loading window, failures and the
 * choice of the scene after the logo. Requests go to SceneLoadManager and are worked off while
 * Pass() runs frames; callbacks note what happened, and Told() is compared with the expected
 * story. The last test loads nothing and only listens for the event that names the next scene.
 */
#include "engine/Assets/Assets.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Startup/Scenes/SceneState.h"
#include "tests/game/World/Scenes/SceneLoadFixture.h"

using namespace Varnok;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

TEST_F(SceneLoadTest, ASceneArrivesWithItsNoticesInOrderAndAMovingBar) {
    // The first scene only gives the test a start with the loading window present and hidden.
    SceneLoadManager::LoadScene(SceneStateID::Login, true);
    Pass(6);
    ASSERT_TRUE(Player.Has("LoginBack"));
    ASSERT_TRUE(Player.Node("LoadingWindow"));
    EXPECT_FALSE(Player.Node("LoadingWindow")->IsActive());

    // Kept in a variable because Remove() below needs the same delegate. It has to be removed,
    // since it refers to this test while the list of listeners is static.
    const Engine::Delegate<void(const std::string&)> loaded = [this](const std::string& scene) {
        Note("loaded " + scene);
    };
    Engine::Scenes::Loaded().Add(loaded);
    SceneLoadManager::RegisterBegin([this] { Note("begin"); });
    SceneLoadManager::RegisterProgress([this](float) { Note("progress"); });
    SceneLoadManager::RegisterEnd(NoteEnd());
    SceneLoadManager::LoadScene(SceneStateID::Lobby, true);
    std::vector<std::string> shown;
    for (int i = 0; i < 8; ++i) {
        // The text is read after each single pass, or the values on the way would be missed.
        Pass(1);
        shown.push_back(Player.Text("Percent"));
    }
    Engine::Scenes::Loaded().Remove(loaded);
    // Progress is told many times over, depending on the frames. Only neighbours that are equal
    // are merged, so a notice in the wrong place would still be seen.
    const auto last = std::unique(Story.begin(), Story.end());
    Story.erase(last, Story.end());
    EXPECT_THAT(Told(), ElementsAre("begin", "progress", "loaded Lobby", "arrived"));
    EXPECT_TRUE(Player.Has("LobbyBack"));
    // Arriving doesn't close the window; that takes CloseLoadingUI().
    EXPECT_TRUE(Player.Node("LoadingWindow")->IsActive());
    EXPECT_THAT(shown, IsSupersetOf({"50%", "90%"}));
    SceneStateBase::CloseLoadingUI();
    Pass(1);
    EXPECT_FALSE(Player.Node("LoadingWindow")->IsActive());
}

TEST_F(SceneLoadTest, WhoeverAsksForASceneHearsOfItsFailure) {
    // An exception from a builder must end as a failed load and a line in the log, not leave the
    // loader.
    Engine::Assets::AddSceneBuilder("Torn", [] { throw std::runtime_error("torn apart"); });
    const auto load = [&](const std::function<void()>& ask) {
        // The callback is registered anew for each request, as it is meant for the next one only.
        SceneLoadManager::RegisterEnd(NoteEnd());
        ask();
        Pass(8);
        // A loader that stayed busy after a failure would refuse the requests that follow.
        EXPECT_EQ(SceneAddressLoader::CurrentState(), SceneAddressLoader::State::Idle);
        return Told();
    };
    EXPECT_THAT(load([] { SceneLoadManager::LoadScene(77, true); }), ElementsAre("failed"));
    for (const char* name : {"Nowhere", "Torn"})
        for (const bool async : {true, false})
            EXPECT_THAT(load([&] { SceneLoadManager::ManualLoadScene(name, async); }), ElementsAre("failed")) << name;
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("torn apart")));

    // A refused request doesn't get the notice of the one that runs.
    EXPECT_THAT(load([&] {
                    SceneLoadManager::LoadScene(SceneStateID::Lobby, true);
                    SceneLoadManager::RegisterEnd([this](bool result) { Note(result ? "wrong" : "refused"); });
                    // The first load is still running, so this one is refused at once with its own
                    // callback; the first callback is kept and hears "arrived" later.
                    SceneLoadManager::LoadScene(SceneStateID::Choose, true);
                }),
                ElementsAre("refused", "arrived"));
}

TEST_F(SceneLoadTest, TheLogoLeadsOnAsTheSwitchesSay) {
    const auto note = [this](SceneStateID id) { Note(Engine::ToText(id)); };
    EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState, note);
    // The tables give out constant records. The test writes to them in place so that the code
    // under test reads the changed values, and takes the changes back at the end.
    auto* switches = const_cast<SwitchData*>(SwitchDataManager::Instance().GetCommonData());
    ASSERT_TRUE(switches);
    auto* common = const_cast<SceneCommonData*>(SceneCommonDataManager::Instance().GetCommonData());
    const SceneCommonData before = *common;
    common->targetFirst = SceneStateID::First;
    // The rows show the order of precedence: the test switch, then the first scene by switch, then
    // a first game, then Login. Only the third row uses the first game up; where a switch decides,
    // the mark stays.
    const struct {
        bool Test, First, FirstGame;
        const char* Target;
        bool FirstGameAfter;
    } cases[] = {
        {true, true, true, "Test", true},
        {false, true, true, "First", true},
        {false, false, true, "First", false},
        {false, false, false, "Login", false},
    };
    for (const auto& one : cases) {
        switches->alwaysTest = one.Test;
        switches->alwaysFirst = one.First;
        one.FirstGame ? SystemSwitch::FirstOn() : SystemSwitch::FirstOff();
        SceneStateLogo::ChangeSceneState();
        EXPECT_THAT(Told(), ElementsAre(one.Target));
        EXPECT_EQ(SystemSwitch::FirstGame(), one.FirstGameAfter);
    }
    switches->alwaysTest = switches->alwaysFirst = false;
    *common = before;
}
