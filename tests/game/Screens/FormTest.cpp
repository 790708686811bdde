/*
 * Tests how forms open, wait for each other, close, are kept and are timed, and checks the
 * template files of the game's registered forms. Small forms declared here write what happens to
 * them into one shared static story. Told hands that story over and empties it, so a check sees
 * only what came since the last one. A typical test replaces a table row to choose an animation,
 * asks VKUIManager for a form, lets time pass and compares the story. The later tests cover click
 * guards, the server's clock and timers that belong to a form.
 */
#include "engine/UI/DefaultTemplate.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/FormAnimations.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/UIRoot.h"
#include "game/Tables/Config/Texts/TextConfig.h"
#include "game/Tables/Messages/S2CTrialCampItemUpdate.h"
#include "tests/game/Screens/FormFixture.h"

using namespace VK_UI;
using testing::ElementsAre;

namespace {

// The panel asks for its parent already in OnInit, so m_Parent has to be set before the panel
// starts.
class PursePanel final : public UIFormBase {
public:
    Bound<Text> m_Sum{this, "m_Sum"};
    void OnInit(const Value& userdata) override {
        UIFormBase::OnInit(userdata);
        SetText(m_Sum, "for " + m_Parent->ClassName());
    }
};
class PurseForm final : public UIFormBase {
    Panel<PursePanel> m_Purse{this, "m_Purse"};
};

// Notes what happens to it.
class StoryForm : public UIFormBase {
public:
    static inline std::vector<std::string> Story;
    // Leaves an empty story behind, so a second call right after the first gives nothing.
    static std::vector<std::string> Told() { return std::exchange(Story, {}); }

    Bound<Button> m_Act{this, "m_Act"};
    void OnInit(const Value& userdata) override {
        UIFormBase::OnInit(userdata);
        Story.push_back("open " + userdata.Text());
        // Only a bool as data makes the start fail. The story gets its "open" entry before the
        // throw, so a failed start leaves a trace too.
        if (userdata.Is<bool>()) throw std::runtime_error("it can't start");
    }
    void OnClose(const Value&) override { Story.push_back("close"); }
};
class KeptForm final : public StoryForm {
public:
    // Closing such a form hides it, and the next opening gives the same object back, until the
    // cache is cleared.
    bool NeedCache() const override { return true; }
};

class GivingForm final : public StoryForm {
public:
    // Several requests for this class open one after another. With a plain StoryForm, only the
    // newest of those that wait would open.
    bool WaitsItsTurn() const override { return true; }
};

class FormsTest : public FormTest {
protected:
    // The story is static and outlives a test, so what the last one left there must go.
    FormsTest() { StoryForm::Story.clear(); }
};

}  // namespace

ENGINE_REGISTER(PursePanel, UIFormBase);
ENGINE_REGISTER(PurseForm, UIFormBase);
ENGINE_REGISTER(StoryForm, UIFormBase);
ENGINE_REGISTER(KeptForm, StoryForm);
ENGINE_REGISTER(GivingForm, StoryForm);

// Whatever form or list item there is: it has a template file with every node that it declares, and the file's words
// are known in all languages.
TEST_F(FormsTest, AllFormsHaveTheirTemplates) {
    std::vector<std::string> problems;
    // A key counts as known only if its row has both a Chinese and an English text.
    const auto hasText = [](const std::string& key) {
        const TextConfig* text = DataConfig::Get<TextDataConfig>().Find(std::string_view(key));
        return text && !text->chinese.empty() && !text->english.empty();
    };
    std::vector<const Engine::ClassInfo*> forms, panels;  // panels lie in the files of their forms
    // Goes down to the subclasses before it looks at the class itself, so that a base that can't
    // be created still leads to the forms below it.
    const std::function<void(const Engine::ClassInfo&)> collect = [&](const Engine::ClassInfo& form) {
        for (const Engine::ClassInfo* each : form.Subclasses()) collect(*each);
        // The prefix also keeps out the forms that tests register, which have no files.
        if (!form.CanCreate() || !form.FullName().starts_with("VK_UI::") || form.Info() == typeid(UIFormBase)) return;
        forms.push_back(&form);
        // The nodes are declared by members of the form, so an instance has to be made to ask for
        // them. Only nodes that hold a panel have a PanelKind.
        const auto made = Engine::Cast<UIFormBase>(form.Create());
        for (const Engine::BoundNode* node : made->Declared())
            if (node->PanelKind()) panels.push_back(node->PanelKind());
    };
    collect(*Engine::Classes::Find(typeid(UIFormBase)));
    // Without this, a walk that finds nothing would pass with nothing checked.
    EXPECT_GT(forms.size(), 15u);
    for (const Engine::ClassInfo* form : forms) {
        if (std::find(panels.begin(), panels.end(), form) != panels.end()) continue;
        std::string address;
        for (const char* folder : {"", "OutSide/", "UIItem/", "Battle/", "Login/"})
            if (Engine::Content::Find(folder + form->Name() + ".xml")) address = folder + form->Name() + ".xml";
        if (address.empty())
            problems.push_back(form->Name() + " has no file; ./play --template " + form->Name()
                               + " gives a start for one");
        else
            for (std::string& problem : Engine::CheckTemplate(address, *form, hasText))
                problems.push_back(std::move(problem));
    }
    EXPECT_THAT(problems, ElementsAre());
}

// Words or pictures above the button that closes a window would swallow the tap.
TEST_F(FormsTest, WhereAPlayerMayTapAnywhereHeMeetsAButton) {
    const std::set<std::string_view> hints = {"点击任意处继续", "Battle_TapToLeave", "Royale_Back"};
    const std::filesystem::path content = ProjectRoot() + "/content";
    std::vector<std::string> windows, deaf;
    for (const char* folder : {"OutSide", "UIItem", "Battle"})
        for (const auto& file : std::filesystem::directory_iterator(content / folder)) {
            const std::string window = file.path().stem().string();
            // Made straight from the file and not through VKUIManager, so neither OnInit nor an
            // opening animation runs. The steps below therefore switch on and fade in what they
            // need.
            const auto form = Engine::Assets::InstantiateNow(folder + ("/" + window) + ".xml", Root.Get());
            for (const auto& text : form->GetComponentsInChildren<Engine::Text>(true)) {
                if (!hints.contains(text->Key())) continue;
                windows.push_back(window);
                // A hint may lie in a part that is hidden at first, so each node from the text up
                // to the form is switched on.
                for (auto* part = &text->Object(); part != form.Get(); part = part->Parent()) part->SetActive(true);
                if (const auto fade = form->GetComponent<Engine::CanvasGroup>()) fade->SetAlpha(1);
                Frames(2);
                // Seven columns and 25 rows are probed on a screen of 1920 by 1080, the first
                // point at 38.4 and 21.6. Only the first node under the point counts, and it
                // passes if it or a parent is a button.
                for (const float x : {0.02f, 0.25f, 0.4f, 0.5f, 0.6f, 0.75f, 0.98f})
                    for (float y = 0.02f; y < 1; y += 0.04f) {
                        const auto under = Engine::Pointers::Under({x * 1920, y * 1080});
                        if (!under.empty() && under.front()->GetComponentInParent<Engine::Button>()) continue;
                        deaf.push_back(window + ": " + (under.empty() ? "nothing" : under.front()->Name()));
                    }
            }
            // Otherwise this window would still lie under the pointer when the next one is probed.
            form->Destroy();
        }
    // Fails if the hint keys no longer match any windows, which would leave nothing to probe.
    EXPECT_GT(windows.size(), 8u);
    EXPECT_THAT(deaf, ElementsAre());
}

TEST_F(FormsTest, PanelsStartWithTheirForm) {
    Open<PurseForm>(UIScene::OutSide);
    EXPECT_EQ(Player.Text("m_Purse/m_Sum"), "for PurseForm");
}

TEST_F(FormsTest, ASecondFormOfAClassTakesThePlaceOfTheFirst) {
    Open<StoryForm>(UIScene::OutSide, "one");
    // The first form closes for the second, which opens between 2.9 and 3.2 seconds after it was
    // asked for.
    VKUIManager::Open<StoryForm>(UIScene::OutSide, "two");
    Pass(2.9);
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open one", "close"));
    Pass(0.3);
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open two"));
    VKUIManager::CloseAllUI();
    // Throws away what closing the second form has added, so that the next part starts with an
    // empty story.
    StoryForm::Told();

    // Also when the first one is still on its way. Of those that wait, the newest opens.
    VKUIManager::Open<StoryForm>(UIScene::OutSide, "three");
    VKUIManager::Open<StoryForm>(UIScene::OutSide, "forgotten");
    Pass(1);
    // By now "three" is open or closing and "forgotten" waits for its place. This request takes
    // over that wait, so "forgotten" never gets an entry.
    const auto newest = VKUIManager::Open<StoryForm>(UIScene::OutSide, "four");
    Pass(2.5);
    EXPECT_TRUE(newest.IsDone());
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open three", "close", "open four"));
}

TEST_F(FormsTest, NoPopupThatGivesSomethingGetsLost) {
    Replace("UIDataConfig", {R"({"Name": "GivingForm", "closeAnimationType": 2})"});  // the next one cuts in
    std::vector<Engine::Task<bool>> popups;
    for (const char* gift : {"one", "two", "three", "four"})
        popups.push_back(VKUIManager::Open<GivingForm>(UIScene::OutSide, gift));
    Pass(5);
    // Five seconds would be enough for a plain form to replace the first. Here the other three
    // wait as long as it stays open.
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open one"));
    for (const char* next : {"open two", "open three"}) {
        VKUIManager::CloseUI<GivingForm>();
        Pass(0.2);
        EXPECT_THAT(StoryForm::Told(), ElementsAre("close", next));
    }
    // The third request is done because its form has opened. The fourth still waits, and when all
    // forms close it ends with false instead of opening.
    EXPECT_TRUE(popups[2].IsDone());
    EXPECT_FALSE(popups[3].IsDone());
    VKUIManager::CloseAllUI();  // the player has gone elsewhere
    Pass(0.2);
    EXPECT_THAT(StoryForm::Told(), ElementsAre("close"));
    EXPECT_FALSE(popups[3].Result());
}

TEST_F(FormsTest, WhatStillLoadsWhenAllFormsCloseNeverShows) {
    const auto opening = VKUIManager::Open<StoryForm>(UIScene::OutSide, "late");
    const auto adding = VKUIManager::Add<StoryForm>(UIScene::OutSide, "late");
    VKUIManager::Open<StoryForm>(UIScene::OutSide, "later");
    VKUIManager::CloseAllUI();
    // Open gives the form just one second, so it would come back empty if the new request still
    // queued behind those cut off.
    EXPECT_TRUE(Open<StoryForm>(UIScene::OutSide, "next"));  // it needn't wait for the other ones
    Pass(1);
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open next"));
    EXPECT_FALSE(opening.Result() || adding.Result());
}

TEST_F(FormsTest, TheNameOfAFormOpensItLikeItsClass) {
    // An unknown name ends at once with false and shows the player a tip instead.
    EXPECT_FALSE(VKUIManager::Open("NoSuchUIForm", UIScene::OutSide).Result());
    Pass(0.2);
    EXPECT_EQ(Player.Text("m_TipStr"), UIFormBase::Language("功能尚未开放"));

    VKUIManager::Open("TipsFrame", UIScene::UIItem, "one");
    Pass(0.5);
    const auto first = VKUIManager::GetByName("TipsFrame");
    ASSERT_TRUE(first);
    VKUIManager::Open("TipsFrame", UIScene::UIItem, "two");
    Pass(4);
    // The reference goes empty once its form is destroyed, so the second tip is a new form and not
    // the first with other words.
    EXPECT_FALSE(first);
    EXPECT_EQ(Player.Text("m_text1"), "two");

    // Ways between screens lead in circles.
    for (const char* way : {"LineupDesUIForm", "TrialRuleUIForm", "LineupDesUIForm"}) {
        // The third way leads back to a form that was opened two steps before. It has to become
        // the last child of Main again and not stay behind the other one.
        VKUIManager::Open(way, UIScene::OutSide);
        Pass(0.5);
        EXPECT_EQ(Root->Find("Main")->Children().back()->Name(), std::string(way) + "(Clone)");
    }
}

TEST_F(FormsTest, AFormTakesMessagesWhileItIsOpen) {
    const auto form = Open<StoryForm>(UIScene::OutSide);
    form->Take([](const Msg::S2CTrialCampItemUpdate&) { StoryForm::Story.push_back("items"); });
    Answer(497, Msg::S2CTrialCampItemUpdate());
    form->Close();
    Pass(1);
    // The form is gone by now, so this second message must add no "items" to the story.
    Answer(497, Msg::S2CTrialCampItemUpdate());
    // The first entry ends in a blank because the form was opened without data.
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open ", "items", "close"));
}

TEST_F(FormsTest, AFormThatCantStartClosesAndAnotherCanOpenAtOnce) {
    // The value true is what makes OnInit throw. The request still counts as done, and the form
    // must not be left behind as open or opening.
    const auto opening = VKUIManager::Open<StoryForm>(UIScene::OutSide, true);
    Pass(0.2);
    EXPECT_TRUE(opening.IsDone());
    EXPECT_FALSE(VKUIManager::IsOpenOrOpening<StoryForm>());
    EXPECT_TRUE(Open<StoryForm>(UIScene::OutSide, "again"));
}

TEST_F(FormsTest, TheNextFormWaitsOnlyUntilTheLastHasFaded) {
    Replace("UIDataConfig", {R"({"Name": "StoryForm", "closeAnimationType": 2})"});
    Open<StoryForm>(UIScene::OutSide, "it")->Close();
    VKUIManager::Open<StoryForm>(UIScene::OutSide, "next");
    // One second is enough with this closing animation. Without the table row the next form would
    // still be waiting, as it does for almost three seconds when one StoryForm replaces another.
    Pass(1);
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open it", "close", "open next"));
}

// Every way to close ends, however often the player clicks.
TEST_F(FormsTest, AFormClosesOnceWithEveryAnimation) {
    for (int type = 0; type <= 11; ++type) {
        SCOPED_TRACE(type);
        Replace("UIDataConfig", {"{\"Name\": \"StoryForm\", \"closeAnimationType\": " + std::to_string(type) + "}"});
        const auto form = Open<StoryForm>(UIScene::OutSide, "it");
        ASSERT_TRUE(form);
        form->Close();
        Pass(0.1);
        // Comes a tenth of a second into the first closing. It must neither start the animation
        // anew nor call OnClose again, so "close" stands in the story once.
        form->Close();
        Pass(1);
        EXPECT_THAT(StoryForm::Told(), ElementsAre("open it", "close"));
        EXPECT_FALSE(form);
    }
}

TEST_F(FormsTest, AFormBehindTheBlackScreenIsOnItsWayAtOnce) {
    Replace("UIDataConfig", {R"({"Name": "StoryForm", "openAnimationType": 7})"});
    // The request is done before the form exists: Has says no, while IsOpenOrOpening already says
    // yes. A caller can't take a finished task as proof that Get finds something.
    EXPECT_TRUE(VKUIManager::Open<StoryForm>(UIScene::OutSide).IsDone());
    EXPECT_FALSE(VKUIManager::Has<StoryForm>());
    EXPECT_TRUE(VKUIManager::IsOpenOrOpening<StoryForm>());
    Pass(0.1);
    EXPECT_TRUE(VKUIManager::Get<StoryForm>());
}

TEST_F(FormsTest, AFormBehindTheBlackScreenDoesNotComeInTheNextScene) {
    Replace("UIDataConfig", {R"({"Name": "StoryForm", "openAnimationType": 7})"});
    Show("<Object name='MaskAndTips'><Image name='BlackUI' active='false'/></Object>");
    Root->AddComponent<UIRoot>()->Bind();
    VKUIManager::Open<StoryForm>(UIScene::OutSide);
    Pass(0.2);
    VKUIManager::CloseAllUI();
    // The next scene darkens the screen too. The form that was waiting behind the earlier darkness
    // was cancelled by CloseAllUI and must not use this one to appear.
    UIRoot::ShowBlackMask(true, 0);
    Pass(3);
    EXPECT_THAT(StoryForm::Told(), testing::IsEmpty());
}

TEST_F(FormsTest, AKeptFormIsShownAgain) {
    Replace("UIDataConfig", {R"({"Name": "KeptForm", "closeAnimationType": 2})"});
    const auto first = Open<KeptForm>(UIScene::OutSide, "one");
    first->Close();
    VKUIManager::CloseAllUI();  // cuts in
    Pass(1);
    // Hidden but not destroyed, although CloseAllUI came in the midst of its fading.
    EXPECT_FALSE(first->Object().IsActiveSelf());
    EXPECT_EQ(Open<KeptForm>(UIScene::OutSide, "two"), first);
    EXPECT_TRUE(first->Object().IsActive());
    // The interrupted fade must not leave the form deaf, so its button has to take a click again.
    EXPECT_TRUE(Player.Click("m_Act"));
    // OnInit runs at each opening, also for a form from the cache, so "open two" arrives with the
    // new data.
    EXPECT_THAT(StoryForm::Told(), ElementsAre("open one", "close", "open two"));
    VKUIManager::CloseAllUI();
    // CloseAllUI alone only hides a kept form. Clearing the cache is what destroys it.
    VKUIManager::ClearCache();
    Pass(0.1);
    EXPECT_FALSE(first);
}

TEST_F(FormsTest, TriggersEndWithTheirForm) {
    std::vector<std::string> heard;
    static constexpr AI::Event<int32_t> ShopOpened{"SHOP_OPENED"};
    const auto listen = [&](StoryForm& form, std::string name) {
        form.Hear(ShopOpened, [&heard, name](int32_t shop) { heard.push_back(name + std::to_string(shop)); });
    };
    // Two classes are needed here, since a second StoryForm would take the place of the first.
    const auto one = Open<StoryForm>(UIScene::OutSide), two = Engine::Ref<StoryForm>(Open<KeptForm>(UIScene::OutSide));
    listen(*one, "one");
    listen(*two, "two");
    AI::TriggerBus::PostTrigger(ShopOpened, 1);
    Pass(0.1);
    two->StopHearing(ShopOpened);
    AI::TriggerBus::PostTrigger(ShopOpened, 2);
    Pass(0.1);
    AI::TriggerBus::PostTrigger(ShopOpened, 3);
    // The third trigger has been posted but not yet delivered. The form closes in between, so
    // "one3" must not be heard.
    one->Close({}, false);
    Pass(0.1);
    EXPECT_THAT(heard, ElementsAre("one1", "two1", "one2"));
}

// Both kinds of click guard, by the times of the clicks in seconds. The action binds its button anew, as one does that
// sells the next ware.
TEST_F(FormsTest, AnImpatientPlayerClicksOnce) {
    const auto form = Open<StoryForm>(UIScene::OutSide);
    struct Kind {
        std::function<void(std::function<void()>)> Wire;
        // The second click comes after Short and must be ignored, the third after a further Long
        // and must count. For AddClick that is 0.4 and 0.6 seconds after the first click, for
        // AddListener 0.2 and 0.4.
        double Short, Long;
    };
    const Kind kinds[] = {{[&](auto act) { UIFormBase::AddClick(form->m_Act, act); }, 0.4, 0.2},
                          {[&](auto act) { VKTools::AddListener(form->m_Act, act); }, 0.2, 0.2}};
    Engine::Time::SetScale(0);  // also in a pause
    for (const Kind& kind : kinds) {
        int acts = 0;
        const std::function<void()> act = [&] {
            ++acts;
            // Binding anew within the click must neither lift the guard nor add a second handler
            // beside the first, or acts would run ahead of the clicks.
            kind.Wire(act);
        };
        kind.Wire(act);
        Player.Click("m_Act");
        Pass(kind.Short);
        Player.Click("m_Act");
        EXPECT_EQ(acts, 1);
        Pass(kind.Long);
        Player.Click("m_Act");
        EXPECT_EQ(acts, 2);
        Pass(1);
    }
    // What its action has switched off stays off.
    VKTools::AddListener(form->m_Act, [&] { form->m_Act->SetInteractable(false); });
    Player.Click("m_Act");
    Pass(1);
    EXPECT_FALSE(form->m_Act->IsInteractable());
    Engine::Time::SetScale(1);
}

// --- Time

TEST_F(FormsTest, TheServersClockIsNotTheDevices) {
    constexpr int64_t Day = 86400, Noon = 20000 * Day + Day / 2;
    ServerTime::SetServerTime(Noon);
    EXPECT_EQ(ServerTime::GetNowServerSecondTime(true), Noon);
    // The two readings lie 28800 seconds apart, which is eight hours. The one asked for with true
    // is the later.
    EXPECT_EQ(ServerTime::GetNowServerSecondTime(false), Noon - 28800);
    for (const auto& [time, isToday] :
         {std::pair(20000 * Day - 1, false), {20000 * Day, true}, {20001 * Day - 1, true}, {20001 * Day, false}})
        EXPECT_EQ(ServerTime::CheckServerTimeInToday(time - 28800), isToday) << time;
    // 3661 seconds are one hour, one minute and one second, written without leading zeros. With
    // true the same eight hours are added, which gives 9.
    EXPECT_EQ(ServerTime::ConvertTimeStampHourNoText(3661, false), "1:1:1");
    EXPECT_EQ(ServerTime::ConvertTimeStampHourNoText(3661, true), "9:1:1");
}

TEST_F(FormsTest, ANewDayBeginsOnTimeAlsoInAFastBattle) {
    int days = 0;
    const auto trigger = AI::TriggerBus::AddTrigger(NewDayBegins, [&](int64_t) { ++days; });
    // Five seconds before midnight. The trigger is due between 6.5 and 7.5 seconds of real time,
    // both at triple speed and while the game stands still.
    ServerTime::SetServerTime(20000 * 86400 + 86395);
    Engine::Time::SetScale(3);
    Pass(6.5);
    EXPECT_EQ(days, 0);
    Engine::Time::SetScale(0);
    Pass(1);
    EXPECT_EQ(days, 1);
    Engine::Time::SetScale(1);
    // The trigger refers to the local counter, so it must not outlive this test.
    AI::TriggerBus::RemoveTrigger(trigger);
}

TEST_F(FormsTest, WhatAFormStartsInTimeEndsWithIt) {
    using Clock = UIFormBase::Clock;
    ServerTime::SetServerTime(20000 * 86400);
    Engine::Time::SetScale(0);
    for (const bool closes : {false, true}) {
        const auto form = Open<StoryForm>(UIScene::OutSide);
        const auto text = form->Object().AddComponent<Engine::Text>();
        std::map<std::string, int> calls;
        const auto count = [&](const char* name) { return [&calls, name] { ++calls[name]; }; };
        const auto now = static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false));
        form->After(1, Clock::Real, count("after"));
        form->After(1, Clock::Game, count("in the pause"));
        form->Every(0.8, Clock::Real, count("every"));
        // A second countdown on the same text takes the place of this one, whose end is then never
        // called.
        form->CountDown(text, now + 2, count("replaced"));
        form->CountDown(text, now + 3, count("end"));
        EXPECT_EQ(text->GetText(), ServerTime::TimeLeft(now + 3));
        Pass(0.9);
        if (closes) form->Close({}, false);
        Pass(5);
        using Calls = std::map<std::string, int>;
        // In 5.9 seconds the repeated call comes at 0.8, 1.6 and so on up to 5.6, which makes
        // seven. If the form closes after 0.9 seconds, only the first of them has happened. The
        // timer on the game's clock stays silent in both rounds, because the scale is 0.
        EXPECT_EQ(calls, closes ? Calls({{"every", 1}}) : Calls({{"after", 1}, {"every", 7}, {"end", 1}}));
        if (!closes) form->Close({}, false);
    }
    Engine::Time::SetScale(1);
}
