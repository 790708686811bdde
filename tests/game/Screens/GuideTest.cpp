/*
 * Tests the tutorials: hints laid over a form that point at a button, lessons beside the thing
 * they explain, and the soldiers offered at the first level-ups. The fixture writes a small tree
 * for GuidedForm and redirects content to it. While GuidedForm is open, the tree keeps trying its
 * steps and opens GuideUIForm as soon as the level, the button and the screen allow it. Answers
 * are remembered in the preferences, which is why the fixture empties them. A hint pauses the
 * game, so the tests also check that it runs on afterwards.
 */
#include "engine/Files/Preferences.h"
#include "engine/UI/HollowOutMask.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Battle/InGamingData.h"
#include "game/Framework/Actors/ActorManager.h"
#include "game/Screens/Arena/ArenaKaiZhanUIForm.h"
#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Guides/HubLessons.h"
#include "game/Screens/Guides/LevelLessons.h"
#include "game/World/Scenes/GameManager.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using Engine::Vector2, Varnok::GameManager;

namespace {

class GuidedForm final : public UIFormBase {
public:
    static inline int32_t Presses = 0;
    static inline bool IsBusy = false;  // when it is asked next
    Bound<Button> m_Way{this, "m_Way"};
    // Refuses just once: the question itself resets the flag, so the next one is accepted.
    bool TakesGuide() const override { return !std::exchange(IsBusy, false); }
    void OnInit(const Value& userdata) override {
        AddClick(m_Way, [] { ++Presses; });
        UIFormBase::OnInit(userdata);
    }
};

// Opened over GuidedForm and closed again, it makes that form come back to the front.
class OtherForm final : public UIFormBase {};

// A form with a tutorial of one step.
class GuideTest : public FormTest {
protected:
    GuideTest() {
        Logic::ActorManager::Instance = std::make_unique<Logic::ActorManager>();
        // Steps already done or declined are kept here and would silence the hints of the next
        // test.
        Engine::Preferences::Current().DeleteAll();
        GuidedForm::Presses = 0;
        Teach({R"(<Text name="KEY" value="way"/><Text name="FORM" value="GuideUIForm"/>)"});
        // There is one redirect at a time, so a call of Replace in these tests would cut them off
        // from their trees.
        Engine::Content::SetRedirect([this](const std::string& address) {
            const std::filesystem::path file = m_trees / address;
            return std::filesystem::is_regular_file(file) ? file : std::filesystem::path();
        });
        // The steps hold from level 2 up to but not including 9, so 2 is the first at which a hint
        // may come.
        VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId = 2;
    }
    ~GuideTest() override {
        // This runs before the destructor of FormTest, so the forms close while the ActorManager
        // still exists.
        VKUIManager::CloseAllUI();
        Pass(0.1);
        Logic::ActorManager::Instance->Clear();
        Logic::ActorManager::Instance.reset();
    }
    // Writes the tree anew with the given steps in order. The file carries the name of the form's
    // class, and the tests call this before they open the form.
    void Teach(std::initializer_list<const char*> steps) {
        std::string tree = R"(<Tree><NewSequencerNode id="look">)";
        for (const std::string step : steps) {
            // A step that brings its own TEXT keeps it. The others get Guide_Map, so two steps
            // without one say the same words.
            const bool speaks = step.find("TEXT") != std::string::npos;
            tree += R"(<ActionAndWaitTrggerNode mActionFunctionName="GuideStep"><Text name="BUTTON" value="m_Way"/>
                <Int name="FROM" value="2"/><Int name="TO" value="9"/>)"
                    + step + (speaks ? "" : R"(<Text name="TEXT" value="Guide_Map"/>)") + "</ActionAndWaitTrggerNode>";
        }
        // After the last step the tree waits half a second and goes back to "look", so a step that
        // could not be shown is tried again.
        Engine::Files::Save(m_trees / "Trees/guide_GuidedForm.xml", tree + R"(
            <WaitTimeNode MilSecond="500"><NewGotoNode><To id="look"/></NewGotoNode></WaitTimeNode>
            </NewSequencerNode></Tree>)");
    }
    bool IsGuided() {
        // Long enough for the tree to go round twice, so a missing hint is not just one that
        // hasn't had its turn.
        Pass(1.2);
        return VKUIManager::Has<GuideUIForm>();
    }

private:
    TestFolder m_trees;
};

}  // namespace
ENGINE_REGISTER(GuidedForm, UIFormBase);
ENGINE_REGISTER(OtherForm, UIFormBase);

TEST_F(GuideTest, AStepWaitsUntilThePlayerCanTakeIt) {
    auto& level = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId;
    Engine::Ref<Engine::SceneObject> cover;
    // Looks the form up at each call, since every case opens a new one.
    const auto way = [] { return &VKUIManager::Get<GuidedForm>()->m_Way->Object(); };
    const struct {
        const char* What;
        std::function<void()> Hinder, Free;
    } cases[] = {
        {"he isn't so far yet", [&] { level = 1; }, [&] { level = 2; }},
        {"he knows the game", [&] { level = 9; }, [&] { level = 8; }},
        {"the button is hidden", [&] { way()->SetActive(false); }, [&] { way()->SetActive(true); }},
        {"he has other plans", [&] { GuideUIForm::LetHimBe(*VKUIManager::Get<GuidedForm>()); },
         [&] {
             // LetHimBe lasts until the form comes to the front again, which a form opened above
             // it and closed brings about.
             Open<OtherForm>(UIScene::OutSide);
             VKUIManager::CloseUI<OtherForm>();
         }},
        {"something lies on it", [&] { cover = Show("<Image name='Cover' at='fill'/>"); },
         [&] { cover->DestroyNow(); }},
        {"the screen itself lights it",
         [&] {
             // A lesson on the form itself already points at the same button, so the guide has to
             // hold back until it is gone.
             cover = Show("<Lesson name='Lesson' active='true' Key='Guide_GoOn'/>");
             cover->SetParent(&VKUIManager::Get<GuidedForm>()->Object(), false);
             cover->GetComponent<Engine::HollowOutMask>()->PointAt(way()->GetComponent<Engine::Rectangle>());
         },
         [&] { cover->SetActive(false); }},
    };
    for (const auto& [what, hinder, free] : cases) {
        SCOPED_TRACE(what);
        Open<GuidedForm>(UIScene::OutSide);
        // Opening takes a second, in which the hint may already have come. It is closed so that
        // the case starts without one.
        VKUIManager::CloseUI<GuideUIForm>();
        hinder();
        EXPECT_FALSE(IsGuided());
        EXPECT_FALSE(GameManager::TimeScalePause());
        free();
        EXPECT_TRUE(IsGuided());
        VKUIManager::CloseAllUI();
        Pass(0.1);
    }
}

TEST_F(GuideTest, TheHintHidesNoWordsAroundTheButton) {
    const auto form = Open<GuidedForm>(UIScene::OutSide);
    const auto way = form->m_Way->Object().GetComponent<Engine::Rectangle>();
    // The button goes to the middle with a fixed size, so that the bubble has room on each side of
    // it.
    way->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    way->SetAnchoredPosition({0, 0});
    way->SetSize({260, 80});
    const auto price = Show("<Text name='Price' size='240,60' Text='450'/>");
    price->SetParent(&form->Object(), false);
    ASSERT_TRUE(IsGuided());
    for (const auto& place : {Vector2(0, -100), Vector2(0, 100), Vector2(300, 0), Vector2(-300, 0)}) {
        // The price moves while the hint is open, so the bubble has to find a new place within a
        // tenth of a second.
        price->GetComponent<Engine::Rectangle>()->SetAnchoredPosition(place);
        Pass(0.1);
        const auto words = price->GetComponent<Engine::Rectangle>()->WorldCorners();
        const auto hint = Player.Node("m_Bubble")->GetComponent<Engine::Rectangle>()->WorldCorners();
        // Corner 0 has the smallest and corner 2 the largest coordinates. The two are apart if one
        // ends before the other begins on either axis, and touching edges are allowed.
        EXPECT_TRUE(words[2].x <= hint[0].x || words[0].x >= hint[2].x || words[2].y <= hint[0].y
                    || words[0].y >= hint[2].y)
            << "the price lies at " << place.x << ", " << place.y;
    }
}

TEST_F(GuideTest, NobodyIsToldWhatHeHasFoundOut) {
    auto& level = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId;
    const auto form = Open<GuidedForm>(UIScene::OutSide);
    for (const bool isThere : {false, true}) {
        // Level 1 keeps the hint away while he finds the screen by himself.
        level = 1;
        VKUIManager::CloseUI<GuideUIForm>();
        Pass(0.5);
        // Some ways are named only while there is something to do where they lead.
        form->m_Way->Object().SetName(isThere ? "m_Way" : "m_Later");
        Open<GuideUIForm>(UIScene::OutSide);  // where the step leads
        VKUIManager::CloseUI<GuideUIForm>();
        Pass(0.5);
        // The button has its name back before the level rises, so the rounds differ only in
        // whether the way was there when he went. If it was, the step is done and no hint comes.
        // If not, he still has to be told.
        form->m_Way->Object().SetName("m_Way");
        level = 2;
        EXPECT_EQ(IsGuided(), !isThere);
    }
}

// Such a hint tells what to do now, not where a screen is.
TEST_F(GuideTest, AHintThatLeadsToNoNewScreenComesInItsTimeAndOnlyOnceToWhoDeclinesIt) {
    Teach({R"(<Text name="KEY" value="early"/>)", R"(<Text name="KEY" value="late"/>)"});
    auto& level = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId;
    level = 1;
    const auto form = Open<GuidedForm>(UIScene::OutSide);
    EXPECT_FALSE(IsGuided());
    // Pressing the button early doesn't use up such a step, so the hint still comes at level 2.
    form->m_Way->Invoke();
    level = 2;
    ASSERT_TRUE(IsGuided());
    Player.Click("m_Skip");
    VKUIManager::CloseAllUI();
    Pass(0.1);
    Open<GuidedForm>(UIScene::OutSide);
    // Both steps point at the same button with the same words, so declining the first has to
    // silence the second as well.
    EXPECT_FALSE(IsGuided()) << "it says the same again";
}

TEST_F(GuideTest, SomeStepsComeOnceAtEachLevelUntilThePlayerDeclinesThem) {
    Teach({R"(<Text name="KEY" value="way"/><Bool name="EACH" value="true"/>)"});
    auto& level = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId;
    Open<GuidedForm>(UIScene::OutSide);
    // At level 2 he presses the button, which ends the hint for that level only. At level 3 it
    // comes again and he declines, after which level 4 brings none, even in a newly opened form.
    for (const char* answer : {"m_Way", "m_Skip"}) {
        ASSERT_TRUE(IsGuided()) << "level " << level;
        EXPECT_TRUE(Player.Click(answer));
        EXPECT_FALSE(IsGuided()) << "level " << level;
        ++level;
    }
    VKUIManager::CloseAllUI();
    Pass(0.1);
    Open<GuidedForm>(UIScene::OutSide);
    EXPECT_FALSE(IsGuided());
}

// It may have looked for hints of its own, or come to the front, between two of them.
TEST_F(GuideTest, NoStepOvertakesOneThatTheScreenHasPutOff) {
    Teach({R"(<Text name="KEY" value="one"/>)",
           R"(<Text name="KEY" value="two"/><Text name="TEXT" value="Guide_City"/>)"});
    // The form refuses the first step it is asked about. The tree has to wait with it and must not
    // go on to the second.
    GuidedForm::IsBusy = true;
    Open<GuidedForm>(UIScene::OutSide);
    ASSERT_TRUE(IsGuided());
    // These are the words that Teach gives to step "one". Those of Guide_City would mean that
    // "two" came first.
    EXPECT_EQ(Player.Text("m_Words"), Language("Guide_Map"));
}

// The form stays open below those to which he goes.
TEST_F(GuideTest, WhoeverWantsNoHelpIsShownTheNextStepOnceHeComesBack) {
    Teach({R"(<Text name="KEY" value="one"/>)",
           R"(<Text name="KEY" value="two"/><Text name="TEXT" value="Guide_City"/>)"});
    Open<GuidedForm>(UIScene::OutSide);
    ASSERT_TRUE(IsGuided());
    EXPECT_TRUE(Player.Click("m_Skip"));
    EXPECT_FALSE(IsGuided());
    // The second step only comes after the form has been covered and is in front again. Waiting
    // alone, as just before, doesn't bring it.
    Open<OtherForm>(UIScene::OutSide);
    VKUIManager::CloseUI<OtherForm>();
    EXPECT_TRUE(IsGuided());
}

TEST_F(GuideTest, ALessonStandsBesideWhatItIsAboutAndEndsWithAPressElsewhere) {
    const auto screen = Show(R"(
<Object name='Screen' at='fill'>
  <Button name='Way' at='centre middle' size='300,90'/><Button name='Other' at='top left' size='300,90'/>
  <Lesson name='Lesson' active='true' Target='Way' Key='Guide_GoOn'/>
</Object>)");
    Pass(0.1);
    const auto corners = [&](const char* node) {
        return Player.Node(node)->GetComponent<Engine::Rectangle>()->WorldCorners();
    };
    const auto way = corners("Way"), words = corners("Lesson/Bubble");
    // Only the heights are compared: the bubble must lie wholly below or wholly above the button.
    EXPECT_TRUE(words[1].y <= way[0].y || words[0].y >= way[1].y);
    // A press on the target goes through to the button and leaves the lesson open. A press
    // elsewhere is swallowed, so Click gives false, and ends the lesson.
    EXPECT_TRUE(Player.Click("Way"));
    EXPECT_TRUE(Player.IsActive("Lesson"));
    EXPECT_FALSE(Player.Click("Other"));
    EXPECT_FALSE(Player.IsActive("Lesson"));
    screen->DestroyNow();
}

TEST_F(GuideTest, EveryWayOutLetsTheGameGoOn) {
    const struct {
        const char* What;
        std::function<void()> Leave;
        int32_t Presses;
        // Whether the hint shows once more when the form is opened anew. It does after he was
        // merely interrupted, but not after he pressed the button or declined.
        bool ComesAgain;
    } cases[] = {
        {"its form closes", [] { VKUIManager::CloseUI<GuidedForm>(); }, 0, true},
        {"the button goes", [] { VKUIManager::Get<GuidedForm>()->m_Way->Object().SetActive(false); }, 0, true},
        {"all forms close", [] { VKUIManager::CloseAllUI(); }, 0, true},
        {"he wants no help", [&] { EXPECT_TRUE(Player.Click("m_Skip")); }, 0, false},
        {"he presses the button", [&] { EXPECT_TRUE(Player.Click("m_Way")); }, 1, false},
    };
    for (const auto& [what, leave, presses, comesAgain] : cases) {
        SCOPED_TRACE(what);
        // Declining and pressing are remembered, so without this a case would spoil those after
        // it.
        Engine::Preferences::Current().DeleteAll();
        GuidedForm::Presses = 0;
        Open<GuidedForm>(UIScene::OutSide);
        ASSERT_TRUE(IsGuided());
        EXPECT_TRUE(GameManager::TimeScalePause());
        leave();
        Pass(0.2);
        EXPECT_FALSE(VKUIManager::Has<GuideUIForm>());
        EXPECT_FALSE(GameManager::TimeScalePause());
        // The press has to reach the button's own action through the hint, and only once.
        EXPECT_EQ(GuidedForm::Presses, presses);
        // Declining also closes the other ways to the same screen. Pressing the button ends just
        // this step, so the screen is not yet over then.
        EXPECT_EQ(GuideUIForm::IsOver("GuideUIForm"), !presses && !comesAgain) << "other ways to the same screen";
        VKUIManager::CloseAllUI();
        Pass(0.1);
        Open<GuidedForm>(UIScene::OutSide);
        EXPECT_EQ(IsGuided(), comesAgain);
        VKUIManager::CloseAllUI();
        Pass(0.1);
    }
}

TEST_F(GuideTest, ALessonWaitsForItsPlayerOnly) {
    using VK_Base::RookieGuideData;
    ThePlayer->RoleId = 7;
    Engine::Preferences::Current().SetInt("GUIDE_WON_7", 12);  // as an earlier version has kept it
    HubLessons::ReadOldMark();
    for (const int32_t level : {4, 5, 7, 7}) HubLessons::Await(level);
    ThePlayer->RoleId = 8;
    // What was awaited for role 7 must not show up for role 8, and asking here must not use it up
    // either.
    EXPECT_FALSE(RookieGuideData::JJCGuide.Take()) << "another player on the same device";
    ThePlayer->RoleId = 7;
    // Reading the old mark a second time must leave in place what has been added since.
    HubLessons::ReadOldMark();
    EXPECT_TRUE(RookieGuideData::mAuctionHousesGuide);
    // Take says whether the lesson was waiting and ends it, so the flag is false right after.
    // Merely reading a flag, as with the other two, leaves it set.
    EXPECT_TRUE(RookieGuideData::JJCGuide.Take());
    EXPECT_FALSE(RookieGuideData::JJCGuide);
    EXPECT_TRUE(RookieGuideData::SLDGuide);
    ThePlayer->RoleId = 0;
}

// He who drags only one of them there would fight alone.
TEST_F(GuideTest, TheArenasLessonLastsUntilAllHaveTheirPlaces) {
    constexpr int32_t rare[] = {20001, 20002, 20003, 20004}, epic = 20005;
    const struct {
        std::vector<int32_t> Soldiers;
        // Counts the filled places with the hero among them, so without soldiers it is 1.
        size_t Places;
    } cases[] = {{{}, 1}, {{rare[0], rare[1]}, 5}, {{rare[0], rare[1], rare[2], rare[3]}, 5}, {{rare[0], epic}, 8}};
    auto& account = VK_Base::Data::AccountInfo::GetInstance();
    account.accountHeroInfos.emplace_back().id = 10001;
    const auto middleOf = [](const Engine::SceneObject& node) {
        return Vector2(node.ToWorld(Engine::Vector3(Engine::Rectangle::Of(node)->Area().Centre(), 0)));
    };
    for (const auto& [soldiers, places] : cases) {
        // Set again for each case, as every round needs the lesson from its start.
        VK_Base::RookieGuideData::mArenaFightGuide = true;
        account.accountSoldierInfos.clear();
        for (const int32_t id : soldiers) account.accountSoldierInfos.emplace_back().id = id;
        Open<ArenaKaiZhanUIForm>(UIScene::OutSide);
        const auto drag = [&](const Engine::SceneObject& from, size_t place) {
            const Vector2 begin = middleOf(from), end = middleOf(Player.Node("m_TuoRu")->Child(place));
            Player.Press(begin);
            Player.Move({begin.x, begin.y + 60});
            Player.Move(end);
            Player.Release();
            // A drop may bring up one of these items after another. They are closed until none is
            // left, so that the next drag starts with a free screen.
            Pass(1);
            while (VKUIManager::CloseUI<ArenaJiBanUpUIItem>()) Pass(1);
        };
        // A place counts as filled if its picture is shown.
        const auto placed = [&] {
            const auto frames = Player.Node("m_TuoRu")->Children();
            return static_cast<size_t>(
                std::ranges::count_if(frames, [](const auto& frame) { return frame->Find("rolePic")->IsActive(); }));
        };
        drag(*Player.Node("m_hero/HeroIconUIitem(Clone)"), 0);
        // Places fill from the front, so the number filled is also the index of the next free one.
        // A card is dragged at most four times, and no longer once m_GuideT2 shows that the lesson
        // is content.
        for (const auto& card : Player.Node("m_soldier")->GetComponentsInChildren<CitySoldierUIItem>())
            for (int group = 0; group < 4 && !Player.IsActive("m_GuideT2"); ++group) drag(card->Object(), placed());
        EXPECT_EQ(placed(), places) << soldiers.size() << " soldiers";
        EXPECT_TRUE(Player.IsActive("m_GuideT2"));
        // Place 8 is free in each case, since at most the first eight, 0 to 7, are filled. The
        // hero moves there and leaves place 0 empty.
        drag(Player.Node("m_TuoRu")->Child(0), 8);  // he may still think it over
        EXPECT_FALSE(Player.IsActive("m_TuoRu/KuangComponent(Clone)/rolePic"));
        VKUIManager::CloseUI<ArenaKaiZhanUIForm>();
        Pass(1);
    }
}

TEST_F(GuideTest, TheFirstLevelUpsTeach) {
    using VK_Base::InGamingData, VK_Base::RookieGuideData;
    const struct {
        int32_t Map, Reached;
        // One entry for each level-up of a battle in turn, and "0:" stands for no lesson. In the
        // first row the first level-up gives hint 1 with three soldiers, the next five give
        // nothing, and the seventh gives hint 7. The second row has the same map but a player who
        // has got further, so nothing is taught.
        std::vector<std::string> LevelUps;  // hint, and the soldiers offered
    } cases[] = {
        {1, 1, {"1: 20002 20001 20007", "0:", "0:", "0:", "0:", "0:", "7: 23001 20001 20007", "0:"}},
        {1, 2, {"0:", "0:"}},
        {11, 11, {"8: 20001 20002 20006", "9: 20006 200012 20002", "0:"}},
        {999, 5, {"10:", "0:"}},
        {2, 2, {"0:"}},
    };
    for (const auto& [map, reached, levelUps] : cases) {
        // Ends the battle of the row before, so that the level-ups are counted from the first
        // again.
        Lifetime::EndBattle();
        InGamingData::currentMapId = map;
        VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId = reached;
        for (const std::string& expected : levelUps) {
            // Takes no arguments: the map and the level reached come from the values set above,
            // and each call moves on to the next level-up.
            const LevelLesson lesson = LevelLesson::Next();
            std::string offered = std::to_string(lesson.Hint) + ":";
            for (const auto& card : lesson.Cards) offered += " " + std::to_string(card->id);
            EXPECT_EQ(offered, expected) << "map " << map;
        }
    }
}
