/*
 * Drives the state machine of the scenes from the lobby into battles and back, healthy and broken
 * ones, and checks that nothing of a battle remains. Go asks for a state and lets frames pass; the
 * event for scene changes reaches Machine, which belongs to the fixture. The number of frames
 * decides whether a load is complete or caught halfway. KeptBattleUIform is a screen whose
 * behaviour the tests choose through static members. These, the account and the data of the battle
 * outlive a test, so the fixture sets them anew.
 */
#include "engine/Assets/Assets.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/States/StateMachine.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleKind.h"
#include "game/Screens/FormTemplates.h"
#include "game/Screens/UIFormBase.h"
#include "game/Startup/Scenes/SceneState.h"
#include "game/Startup/Scenes/SceneStateSet.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Scenes/GameManager.h"
#include "game/World/Scenes/Progress/ProgressManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "tests/game/World/Scenes/SceneLoadFixture.h"
#include "tests/LogLines.h"

using namespace Varnok;
using VK_Base::InGamingData;
using VK_UI::VKUIManager;

namespace VK_UI {

// The screen of a battle that does what a test says.
class KeptBattleUIform final : public UIFormBase {
public:
    // With KeepsLoading, OnInit returns without calling the base class, so the screen neither
    // fails nor gets ready.
    enum { Opens, Fails, KeepsLoading };
    static inline int Manner = Opens;
    // Decides through NeedCache whether a closed form is kept for later or destroyed.
    static inline bool IsKept = false;

    bool NeedCache() const override { return IsKept; }
    void OnInit(const Value& data) override {
        if (Manner == Fails) throw std::runtime_error("no such screen");
        if (Manner == Opens) UIFormBase::OnInit(data);
    }
};
ENGINE_REGISTER(KeptBattleUIform, Engine::Component);
// A number of its own, so that tests can use this screen without changing a real kind of battle.
// The log shows it as 99.
constexpr auto KeptBattle = static_cast<MapType>(99);
// The constant exists only to have Add run at program start, before a test asks for this kind.
const bool s_kept = BattleKind::Add({.Type = KeptBattle, .Screen = "KeptBattleUIform"});

}  // namespace VK_UI

namespace {

class SceneStatesTest : public SceneLoadTest {
protected:
    using Form = VK_UI::KeptBattleUIform;

    SceneStatesTest() {
        VK_UI::UseFormTemplates();
        // The maker stays with Assets for the whole process, while this constructor runs for each
        // test; the static lets it be added only once. Battle screens get an empty template:
        // "Battle/MiniBattleUIform.xml" matches, while other addresses get an empty Ref.
        static const bool once = [] {
            Engine::Assets::AddTemplateMaker([](const std::string& address) {
                return address.starts_with("Battle/") && address.ends_with("BattleUIform.xml")
                           ? Engine::Template::Read(Engine::Xml::Parse("<Object at='fill'/>"), address)
                           : Engine::Ref<Engine::Template>();
            });
            return true;
        }();
        (void)once;
        Form::Manner = Form::Opens;
        Form::IsKept = false;
        // The factory is a singleton and may still hold the states of the test before, so it is
        // emptied before Initialize fills it.
        StateFactory<SceneStateID, State<SceneStateID>>::Instance().Clear();
        SceneStateSet::Initialize();
        Entity2DCreator::Initialize();
        EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState, &ProgressManager::ShowWayTo);
        // Hands each requested state to the machine of this fixture.
        EventDispatcher::AddEventListener(Events::SceneEvent::ChangeSceneState,
                                          [this](SceneStateID id) { Machine->ChangeState(id); });
        Go(SceneStateID::Lobby);
        NewAccount();
    }
    ~SceneStatesTest() override {
        // The cache is cleared after the closing, because closing is what puts kept forms into it.
        VKUIManager::CloseAllUI();
        VKUIManager::ClearCache();
        GameManager::ResetPauseTimeScale();
        Entity2DCreator::Exit();
        VK_Base::Data::AccountInfo::RecreateInstance();
    }
    // A player with one hero, who has won the first level: it tells him no stories any more.
    static void NewAccount() {
        VK_Base::Data::AccountInfo::RecreateInstance();
        auto& account = VK_Base::Data::AccountInfo::GetInstance();
        // The same hero goes into the list of heroes, the role and PlayerSelfDatabase, so that a
        // battle finds him wherever it looks.
        const int32_t hero = DataConfig::Get<HeroDataConfig>().values.front()->id;
        account.accountHeroInfos.emplace_back().id = hero;
        account.accountRoleInfo.emplace().heroId = hero;
        PlayerSelfDatabase::heroID = hero;
        account.RefreshHeroDetails(true);
        InGamingData::mMapType = MapType::MainLevel;
        // Level 1 is played while the account stands at 2, which makes it a level already won.
        InGamingData::currentMapId = 1;
        account.accountCurrentMapId = 2;
    }

    // The default of 120 frames is meant to complete a change. Tests that want to look into the
    // middle of a load pass fewer.
    void Go(SceneStateID id, int frames = 120) {
        SceneStateBase::ChangeTo(id);
        Pass(frames);
    }
    bool IsIn(SceneStateID id) const { return Machine->IsCurrentState(id); }
    bool IsLoading() { return Player.Node("LoadingWindow")->IsActive(); }
    // Looks before each frame and stops as soon as the notice is up. With frames = 1 it tells only
    // what is on the screen now.
    bool HearsOfTheFailure(int frames = 500) {
        for (int i = 0; i < frames; ++i, Pass(1))
            if (Player.Has("m_TipStr") && Player.Text("m_TipStr") == VK_UI::Language("Battle_CantBegin")) return true;
        return false;
    }
    static void ExpectNoBattle(const std::string& what) {
        EXPECT_FALSE(EntityWorldManager::Initialized()) << what;
        EXPECT_FALSE(InGamingData::mbBatting || InGamingData::InBattle()) << what;
        EXPECT_EQ(InGamingData::msBattleState, EBattleState::eReady) << what;
        EXPECT_FALSE(PlayerSelfDatabase::ExistEntity()) << what;
        // The prefixes complete the names of the screens: "" gives BattleUIform, "Mini" gives
        // MiniBattleUIform.
        for (const char* kind : {"", "Mini", "Varnok", "Arena", "Trial", "Kept"})
            EXPECT_FALSE(VKUIManager::GetByName(kind + std::string("BattleUIform"))) << what;
    }
    // Made before the body of the constructor runs, which already needs it for the first change to
    // the lobby.
    const Engine::Ref<StateMachine<SceneStateID>> Machine = Engine::Make<StateMachine<SceneStateID>>();
};

}  // namespace

// The exception must not get out of the change of scene: it ends in Login, with its form open and
// the loading screen gone.
TEST_F(SceneStatesTest, ASceneThatFailsLeavesAWayOut) {
    Engine::Assets::AddSceneBuilder("Choose", [] { throw std::runtime_error("torn apart"); });
    Go(SceneStateID::Choose);
    EXPECT_TRUE(IsIn(SceneStateID::Login));
    EXPECT_TRUE(VKUIManager::GetByName("NewLoginUIForm"));
    EXPECT_FALSE(IsLoading());
    // The builder stays registered after the test, so the failing one is replaced.
    Engine::Assets::AddSceneBuilder("Choose", [] {});
}

TEST_F(SceneStatesTest, TheLoadingScreenShowsATipAndWhereItLeads) {
    const auto shown = [&] {
        // Joins the names of all active backgrounds, so a result of just "City" also proves that
        // no other is shown with it.
        std::string backgrounds;
        for (const auto& one : Player.Node("Backgrounds")->Children())
            if (one->IsActive()) backgrounds += one->Name();
        return backgrounds;
    };
    Go(SceneStateID::Login);
    // Two frames are too few to complete the change, so the loading screen is still up.
    Go(SceneStateID::Lobby, 2);
    EXPECT_TRUE(Player.Node("LoadingWindow")->IsActive());
    EXPECT_EQ(shown(), "City");
    EXPECT_NE(Player.Text("LoadingWindow/Tips"), "");
    // Lets the first load finish before the next one begins.
    Go(SceneStateID::Lobby);
    Go(SceneStateID::Varnok, 2);
    EXPECT_EQ(shown(), "Battle");
}

TEST_F(SceneStatesTest, ABattleOfEachKindBeginsAndIsTakenDown) {
    const struct {
        MapType Kind;
        const char* Form;
    } kinds[] = {
        {MapType::MainLevel, "BattleUIform"},      {MapType::Collect, "BattleUIform"},
        {MapType::Boss, "BattleUIform"},           {MapType::Varnok, "VarnokBattleUIform"},
        {MapType::MiniBattle, "MiniBattleUIform"},
    };
    for (const auto& [kind, form] : kinds) {
        const std::string name = Engine::ToText(kind);
        NewAccount();
        InGamingData::mMapType = kind;
        // These two kinds take their map from a table of their own, so the map 1 from NewAccount
        // is replaced.
        if (kind == MapType::Collect || kind == MapType::Boss)
            InGamingData::currentMapId = DataConfig::Get<CollectMapDataConfig>().values.front()->id;
        Go(SceneStateID::Varnok);
        EXPECT_TRUE(VKUIManager::GetByName(form)) << name;
        EXPECT_TRUE(EntityWorldManager::Initialized() && InGamingData::mbBatting) << name;
        EXPECT_TRUE(PlayerSelfDatabase::ExistEntity()) << name;
        EXPECT_EQ(InGamingData::msBattleState, EBattleState::eStarted) << name;
        EXPECT_FALSE(IsLoading()) << name;

        // Going back within the round means that a leftover is blamed on the kind that caused it,
        // and that the next battle begins from the lobby.
        Go(SceneStateID::Lobby);
        EXPECT_TRUE(IsIn(SceneStateID::Lobby)) << name;
        ExpectNoBattle(name);
    }
}

TEST_F(SceneStatesTest, TheLogTellsHowEachBattleEnded) {
    // Ends a battle as if it had been fought out: first the state, then the decision with its
    // mode.
    const auto decide = [](EBattleState state, VK_UI::GameEndMode mode) {
        InGamingData::msBattleState = state;
        VK_UI::BattleKind::Decide({mode});
    };
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"won", [&] { decide(EBattleState::eWin, VK_UI::GameEndMode::Victory); }},
        {"lost",
         [&] {
             decide(EBattleState::eFail, VK_UI::GameEndMode::TimeOut);
             // Giving up after the defeat must not add a second line, as ElementsAre below accepts
             // exactly one.
             VK_UI::BattleKind::GiveUp();
         }},
        {"given up", &VK_UI::BattleKind::GiveUp},
        {"broken off", [] {}},
    };
    for (const auto& [how, end] : ends) {
        NewAccount();
        InGamingData::mMapType = VK_UI::KeptBattle;
        Go(SceneStateID::Varnok);
        LogLines log;
        // For "broken off" this does nothing; there the change to the lobby alone has to bring the
        // line.
        end();
        Go(SceneStateID::Lobby);
        auto lines = log.Take();
        std::erase_if(lines, [](const std::string& line) { return !line.starts_with("Battle "); });
        // The 99 is KeptBattle and the 1 is the map from NewAccount.
        EXPECT_THAT(lines, testing::ElementsAre(Engine::Format("Battle 99, map 1: {0}", how)));
    }
}

TEST_F(SceneStatesTest, ABattleThatCantBeginEndsInTheLobbyWithAWord) {
    // A reference into the shared configuration, so that a fault can rename the scene in place.
    // The copy in itsScene restores it after each round.
    auto& scene = const_cast<SceneCommonData*>(SceneCommonDataManager::Instance().GetCommonData())->scenes[50];
    const std::string itsScene = scene;
    const struct {
        const char* What;
        std::function<void()> Break;
    } faults[] = {
        {"no scene", [&] { scene = "Nowhere"; }},
        {"no map", [] { InGamingData::currentMapId = 987654; }},
        {"no hero", [] { VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo->heroId = 1; }},
        {"a screen that fails",
         [] {
             InGamingData::mMapType = VK_UI::KeptBattle;
             Form::Manner = Form::Fails;
         }},
        {"a screen that closes while it loads",
         [] {
             InGamingData::mMapType = VK_UI::KeptBattle;
             Form::Manner = Form::KeepsLoading;
             // Set before the change of scene begins, to close the screen while it is still in its
             // endless loading.
             AI::Timer::WaitSecond(
                 700, [] { VKUIManager::GetByName("KeptBattleUIform")->Close(); }, true);
         }},
    };
    for (const auto& [what, breakIt] : faults) {
        // The account comes first, since it would undo a fault in the map, the kind or the hero.
        NewAccount();
        breakIt();
        Go(SceneStateID::Varnok);
        EXPECT_TRUE(HearsOfTheFailure()) << what;
        EXPECT_TRUE(IsIn(SceneStateID::Lobby)) << what;
        EXPECT_FALSE(IsLoading()) << what;
        ExpectNoBattle(what);
        // The faults are taken back here, or the next round would fail for the reason of this one.
        scene = itsScene;
        Form::Manner = Form::Opens;
        // A notice left over from this round would satisfy HearsOfTheFailure in the next one
        // without a new failure.
        Pass(300);  // the notice goes
    }
}

TEST_F(SceneStatesTest, ABattleThatIsLeftEarlyNeverBegins) {
    const struct {
        const char* While;
        MapType Kind;
        // Frames is the time the battle gets before it is left: after 2 the scene still loads,
        // after 40 the screen may be there but the battle hasn't started.
        int Manner, Frames;
    } moments[] = {
        {"the scene loads", MapType::MainLevel, Form::Opens, 2},
        {"the screen loads", MapType::MiniBattle, Form::KeepsLoading, 60},
        {"a second passes", MapType::MiniBattle, Form::Opens, 40},
    };
    for (const auto& [moment, kind, manner, frames] : moments) {
        NewAccount();
        InGamingData::mMapType = kind;
        Form::Manner = manner;
        Go(SceneStateID::Varnok, frames);
        // Both checks together pin down the moment: the battle is under way as far as the data
        // say, but hasn't started yet.
        EXPECT_TRUE(InGamingData::mbBatting) << moment;
        EXPECT_NE(InGamingData::msBattleState, EBattleState::eStarted) << moment;
        // Leaves time enough for a pending callback to start the battle after all, which
        // ExpectNoBattle would then notice.
        Go(SceneStateID::Lobby, 300);
        EXPECT_TRUE(IsIn(SceneStateID::Lobby)) << moment;
        // Leaving by choice is no failure, so the notice must not be up.
        EXPECT_FALSE(HearsOfTheFailure(1)) << moment;
        ExpectNoBattle(moment);
    }
}

TEST_F(SceneStatesTest, FormsThatWereKeptGoBetweenStates) {
    Form::IsKept = true;
    VKUIManager::Open("KeptBattleUIform", VK_UI::UIScene::Battle);
    Pass(10);
    const auto form = VKUIManager::GetByName("KeptBattleUIform");
    ASSERT_TRUE(form);
    form->Close();
    Pass(60);
    // The handle turns false once its form is destroyed. It still holds 60 frames after the
    // closing, so the form was kept.
    EXPECT_TRUE(form);
    // The account plays a main level, which opens BattleUIform, so nothing in the new state asks
    // for the kept form.
    Go(SceneStateID::Varnok, 30);
    EXPECT_FALSE(form);
}
