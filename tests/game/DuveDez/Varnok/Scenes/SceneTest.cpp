/*
 * Tests scene loading at three levels: the load manager with its notices, the choice of scene
 * after the logo, and the state machine that opens forms and runs battles. The fixtures write what
 * happens into Story, and the tests compare it as a whole, so a missing, extra or misplaced notice
 * fails. A state change travels as an event: ChangeTo raises it, the fixture's listener hands the
 * id to the machine, and the new state loads its scene. Hooks and battle steps are replaced for
 * one test at a time.
 */
#include "engine/Assets/Assets.h"
#include "engine/UI/Slider.h"
#include "game/BaseHot/Actors/MainManager.h"
#include "game/BaseHot/Triggers/TriggerBus.h"
#include "game/DuveDez/Varnok/Events/EventDispatcher.h"
#include "game/DuveDez/Varnok/Scenes/BattleSteps.h"
#include "game/DuveDez/Varnok/Scenes/SceneHooks.h"
#include "game/DuveDez/Varnok/Scenes/SceneLoadManager.h"
#include "game/DuveDez/Varnok/SceneStates/SceneState.h"
#include "game/DuveDez/Varnok/SceneStates/SceneStateSet.h"
#include "game/DuveDez/Varnok/Settings/DataManagers.h"
#include "game/DuveDez/Varnok/Settings/SystemSwitch.h"
#include "game/DuveDez/Varnok/States/StateMachine.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "tests/engine/UI/ScreenFixture.h"
#include "tests/game/DuveDez/Varnok/LoggedLines.h"

using namespace Varnok;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

namespace {

// Takes the place of what another room does, for the time of a test.
template <class H>
class Replaced {
public:
    // The old hook is copied in the initialiser list, before the body fills in the new function;
    // the other way round there would be nothing to put back.
    template <class F>
    Replaced(H& hook, F function) : m_hook(hook), m_old(hook) {
        hook.Fill(std::move(function));
    }
    ~Replaced() { m_hook = m_old; }

private:
    // Only a reference is held, so the hook has to outlive this object.
    H& m_hook;
    const H m_old;
};

class SceneLoadTest : public ScreenTest {
protected:
    SceneLoadTest() {
        Logic::MainManager::Init();
        EventDispatcher::Initialize();
        const auto driver = Engine::SceneObject::Create("Driver");
        // The driver carries the component that does the loading, so it must not vanish with the
        // scene that is being replaced.
        driver->SurviveSceneLoads();
        driver->AddComponent<SceneAddressLoader>();
        SceneLoadManager::Initialize();
    }
    // This runs after each test, whether or not it began a battle, so that no world, listener or
    // manager is carried into the next one.
    ~SceneLoadTest() override {
        EntityWorldManager::Exit();
        EventDispatcher::Exit();
        Logic::MainManager::Reset();
    }
    // Each step is an engine frame followed by the main manager's own turn. Tests here use this
    // rather than Frames, which would leave out Process.
    void Pass(int frames) {
        for (; frames > 0; --frames) {
            Frames(1);
            Logic::MainManager::Instance->Process();
        }
    }
    void Note(std::string what) { Story.push_back(std::move(what)); }
    // Empties the story as it hands it over, so each check sees only what came since the last one.
    std::vector<std::string> Told() { return std::exchange(Story, {}); }
    auto NoteEnd() {
        return [this](bool result) { Note(result ? "arrived" : "failed"); };
    }

    std::vector<std::string> Story;
    LoggedLines Logged;
};

}  // namespace

TEST_F(SceneLoadTest, ASceneArrivesWithItsNoticesInOrderAndAMovingBar) {
    // The first load brings up the loading window, whose node the test then looks for. It has to
    // be hidden again before the second load can show anything.
    SceneLoadManager::LoadScene(SceneStateID::Login, true);
    Pass(6);
    ASSERT_TRUE(Player.Has("LoginBack"));
    ASSERT_TRUE(Player.Node("LoadingWindow"));
    EXPECT_FALSE(Player.Node("LoadingWindow")->IsActive());

    // The delegate has a name because Remove below needs the same one that was added.
    const Engine::Delegate<void(const std::string&)> loaded = [this](const std::string& scene) {
        Note("loaded " + scene);
    };
    Engine::Scenes::Loaded().Add(loaded);
    // The notices are registered before the load is asked for, since they belong to the next
    // request.
    SceneLoadManager::RegisterBegin([this] { Note("begin"); });
    SceneLoadManager::RegisterProgress([this](float) { Note("progress"); });
    SceneLoadManager::RegisterEnd(NoteEnd());
    SceneLoadManager::LoadScene(SceneStateID::Lobby, true);
    std::vector<std::string> shown;
    for (int i = 0; i < 8; ++i) {
        Pass(1);
        shown.push_back(Player.Text("Percent"));
    }
    Engine::Scenes::Loaded().Remove(loaded);
    // Only neighbours that are equal are merged: a run of "progress" becomes one, but a "progress"
    // after "loaded Lobby" would remain and fail the check.
    const auto last = std::unique(Story.begin(), Story.end());
    Story.erase(last, Story.end());
    EXPECT_THAT(Told(), ElementsAre("begin", "progress", "loaded Lobby", "arrived"));
    EXPECT_TRUE(Player.Has("LobbyBack"));
    // Arriving doesn't close the window; that takes the call of CloseLoadingUI below.
    EXPECT_TRUE(Player.Node("LoadingWindow")->IsActive());
    // The bar may show other values on its way, but it has to stop at these two in frames that can
    // be seen.
    EXPECT_THAT(shown, IsSupersetOf({"50%", "90%"}));
    SceneStateBase::CloseLoadingUI();
    Pass(1);
    EXPECT_FALSE(Player.Node("LoadingWindow")->IsActive());
}

TEST_F(SceneLoadTest, WhoeverAsksForASceneHearsOfItsFailure) {
    Engine::Assets::AddSceneBuilder("Torn", [] { throw std::runtime_error("torn apart"); });
    // Registers a fresh notice, asks, waits and hands back what was told. The loader must be idle
    // afterwards, or one failure would block the next request.
    const auto load = [&](const std::function<void()>& ask) {
        SceneLoadManager::RegisterEnd(NoteEnd());
        ask();
        Pass(8);
        EXPECT_EQ(SceneAddressLoader::CurrentState(), SceneAddressLoader::State::Idle);
        return Told();
    };
    EXPECT_THAT(load([] { SceneLoadManager::LoadScene(77, true); }), ElementsAre("failed"));
    // Four requests: a name that has no scene and a scene whose builder throws, each loaded both
    // ways. Every one must report its failure exactly once.
    for (const char* name : {"Nowhere", "Torn"})
        for (const bool async : {true, false})
            EXPECT_THAT(load([&] { SceneLoadManager::ManualLoadScene(name, async); }), ElementsAre("failed")) << name;
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("torn apart")));

    // A refused request doesn't get the notice of the one that runs.
    EXPECT_THAT(load([&] {
                    SceneLoadManager::LoadScene(SceneStateID::Lobby, true);
                    // This notice goes with the second request, which is refused because the first
                    // is still loading. The first keeps its own notice and arrives later.
                    SceneLoadManager::RegisterEnd([this](bool result) { Note(result ? "wrong" : "refused"); });
                    SceneLoadManager::LoadScene(SceneStateID::Choose, true);
                }),
                ElementsAre("refused", "arrived"));
}

TEST_F(SceneLoadTest, TheLogoLeadsOnAsTheSwitchesSay) {
    const auto note = [this](SceneStateID id) { Note(Engine::ToText(id)); };
    EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState, note);
    // The managers hand out shared constant data. The test changes it in place, so that the code
    // under test reads the new values, and restores it at the end.
    auto* switches = const_cast<SwitchData*>(SwitchDataManager::Instance().GetCommonData());
    ASSERT_TRUE(switches);
    auto* common = const_cast<SceneCommonData*>(SceneCommonDataManager::Instance().GetCommonData());
    const SceneCommonData before = *common;
    common->targetFirst = SceneStateID::First;
    // Each row takes away the switch that decided the one before. Test wins over everything, and
    // alwaysFirst leads to "First" without using up the first game. In the third row the first
    // game itself leads there and is then over, so the last row goes to "Login".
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
        // Set anew for each row, because ChangeSceneState may switch it off.
        one.FirstGame ? SystemSwitch::FirstOn() : SystemSwitch::FirstOff();
        SceneStateLogo::ChangeSceneState();
        EXPECT_THAT(Told(), ElementsAre(one.Target));
        EXPECT_EQ(SystemSwitch::FirstGame(), one.FirstGameAfter);
    }
    switches->alwaysTest = switches->alwaysFirst = false;
    *common = before;
}

namespace {

// The states of the game, and a journal of the forms that they open.
class SceneStatesTest : public SceneLoadTest {
protected:
    SceneStatesTest() {
        // The factory is a single instance that outlives the test, so states left by an earlier
        // one are removed before the set is registered again.
        StateFactory<SceneStateID, State<SceneStateID>>::Instance().Clear();
        SceneStateSet::Initialize();
        EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState,
                                          [this](SceneStateID id) { Machine->ChangeState(id); });
    }
    // The default of 120 frames lets a load finish; a small number stops while the loading screen
    // is still up.
    void Go(SceneStateID id, int frames = 120) {
        SceneStateBase::ChangeTo(id);
        Pass(frames);
    }
    const Engine::Ref<StateMachine<SceneStateID>> Machine = Engine::Make<StateMachine<SceneStateID>>();

private:
    // No form is really opened: the hook only notes its name, which also tells which state has
    // arrived.
    const Replaced<decltype(SceneHooks::OpenForm)> m_forms{
        SceneHooks::OpenForm, [this](const std::string& form, VK_UI::UIScene, const Engine::Value&) { Note(form); }};
};

}  // namespace

TEST_F(SceneStatesTest, ASceneThatFailsLeavesAWayOut) {
    Go(SceneStateID::Login);
    Go(SceneStateID::Lobby);
    EXPECT_THAT(Told(), ElementsAre("NewLoginUIForm", "MainUIForm"));
    EXPECT_TRUE(Machine->IsCurrentState(SceneStateID::Lobby));

    // The load fails, and the machine must not stay in a state without a scene: it goes back to
    // Login, opens that form and hides the loading window.
    Engine::Assets::AddSceneBuilder("Choose", [] { throw std::runtime_error("torn apart"); });
    Go(SceneStateID::Choose);
    EXPECT_THAT(Told(), ElementsAre("NewLoginUIForm"));
    EXPECT_TRUE(Machine->IsCurrentState(SceneStateID::Login));
    EXPECT_FALSE(Player.Node("LoadingWindow")->IsActive());
    // Scene builders are kept outside the fixture, so the one that throws is replaced by one that
    // does nothing.
    Engine::Assets::AddSceneBuilder("Choose", [] {});

    // Left while its scene was loading: its notice comes too late.
    SceneStateBase::ChangeTo(SceneStateID::Lobby);
    // Three frames are too few for Lobby to arrive. First opens no form, so "MainUIForm" in the
    // story could only come from the late notice.
    Pass(3);
    Go(SceneStateID::First);
    EXPECT_THAT(Told(), testing::IsEmpty());
}

TEST_F(SceneStatesTest, TheLoadingScreenShowsATipAndWhereItLeads) {
    // The names of all active backgrounds are joined, so two shown at once would give "CityBattle"
    // and fail.
    const auto shown = [&] {
        std::string backgrounds;
        for (const auto& one : Player.Node("Backgrounds")->Children())
            if (one->IsActive()) backgrounds += one->Name();
        return backgrounds;
    };
    Go(SceneStateID::Login);
    Go(SceneStateID::Lobby, 2);
    EXPECT_TRUE(Player.Node("LoadingWindow")->IsActive());
    EXPECT_EQ(shown(), "City");
    EXPECT_NE(Player.Text("LoadingWindow/Tips"), "");
    // Lets the load finish, so that the next change starts from a scene that has arrived.
    Go(SceneStateID::Lobby);
    Go(SceneStateID::Varnok, 2);
    EXPECT_EQ(shown(), "Battle");
}

TEST_F(SceneStatesTest, ABattleRunsItsStepsAndEndsWhateverFails) {
    // The steps are looked up by name and replaced until the end of the test. Three of them leave
    // a word in the story; the fourth throws in every battle, and leaving has to succeed all the
    // same.
    const Replaced first(BattleSteps::Step("MonsterManager.Initialize"), [this] { Note("monsters"); });
    const Replaced second(BattleSteps::Step("BattleTimerManger.StartBattle"), [this] { Note("clock"); });
    const Replaced broken(BattleSteps::Step("ElementDieManager.Exit"), [] { throw std::runtime_error("no way out"); });
    const Replaced last(BattleSteps::Step("PlayerMaker.ResetControlMode"), [this] { Note("over"); });
    // The frames say how long a battle runs before it is left. The last two rows differ in nothing
    // else: after 30 frames MiniBattle hasn't reached "clock", after 120 it has.
    const struct {
        MapType Kind;
        int Frames;
        std::vector<std::string> Story;
    } cases[] = {
        {MapType::MainLevel, 30, {"BattleUIform", "monsters", "clock", "over", "MainUIForm"}},
        {MapType::Arena, 120, {"ArenaBattleUIform", "over", "MainUIForm"}},
        {MapType::Trial, 120, {"TrialBattleUIform", "over", "MainUIForm"}},
        {MapType::Varnok, 120, {"VarnokBattleUIform", "clock", "over", "MainUIForm"}},
        // Left within the second before it starts.
        {MapType::MiniBattle, 30, {"MiniBattleUIform", "monsters", "over", "MainUIForm"}},
        {MapType::MiniBattle, 120, {"MiniBattleUIform", "monsters", "clock", "over", "MainUIForm"}},
    };
    for (const auto& one : cases) {
        // The kind and the map are set before the change of state, because the battle that starts
        // there depends on them.
        VK_Base::InGamingData::mMapType = one.Kind;
        VK_Base::InGamingData::currentMapId = 1;
        Go(SceneStateID::Varnok, one.Frames);
        EXPECT_TRUE(EntityWorldManager::Initialized());
        EXPECT_TRUE(VK_Base::InGamingData::mbBatting);
        Go(SceneStateID::Lobby, 200);
        EXPECT_EQ(Told(), one.Story) << Engine::ToText(one.Kind);
        // The world is gone and the flag is down although a step threw on the way out.
        EXPECT_FALSE(EntityWorldManager::Initialized());
        EXPECT_FALSE(VK_Base::InGamingData::mbBatting);
    }
    EXPECT_THAT(Logged.Take(), Contains(HasSubstr("no way out")));
    // The step that threw is in the log, but it doesn't count among the mistakes.
    EXPECT_THAT(BattleSteps::Mistakes(), testing::IsEmpty());
}
