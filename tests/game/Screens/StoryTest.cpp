/*
 * Checks how stories are told: a line per tap, choices that wait for a reward from the server,
 * skipping, several stories asked for at once, and those that belong to a level. The tests on
 * StoryTest put their own rows into the tables, move time with Pass and give the server's replies
 * with Answer; the last test takes a new player through the opening in a full session. Asking for
 * a story returns a task, which is done when the one who asked may go on.
 */
#include "game/Battle/InGamingData.h"
#include "game/Screens/Story/StoryUIForm.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CTakeStoryReward.h"
#include "game/World/Scenes/GameManager.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;
using testing::ElementsAre;
using VK_Base::InGamingData;

namespace {

class StoryTest : public FormTest {
protected:
    // Lines of one letter each, which are spoken at once.
    StoryTest() {
        // The rows stand out of order. PlayStory goes by id, so story 1 gives a, b, c and story 2
        // gives y before x. The option "1:yes:1:5:2" shows yes and goes on with story 2, while
        // "0:no" has too few parts to be shown.
        Replace("StoryDataConfig",
                {R"({"id": 3, "storyId": 1, "text": "c"})",
                 R"({"id": 1, "storyId": 1, "text": "a", "characterName": "Ann"})",
                 R"({"id": 2, "storyId": 1, "text": "b", "option": ["0:no", "1:yes:1:5:2"]})",
                 R"({"id": 9, "storyId": 2, "text": "x"})", R"({"id": 8, "storyId": 2, "text": "y"})",
                 R"({"id": 10, "storyId": 3, "text": "z", "time": 2.5})"});
        InGamingData::currentMapId = 1;
    }
    // Waiting stories outlive the fixture, so a test that stops early would hand them to the next.
    ~StoryTest() override { StoryUIForm::ClearWaitTimeStory(); }

    Engine::Task<> Play(int32_t story) {
        const auto playing = StoryUIForm::PlayStory(story);
        Pass(1);
        return playing;
    }
    std::string Line() {
        const std::string form = "StoryUIForm(Clone)";
        if (!Player.Has(form)) return "";
        return Player.Text(form + (Player.IsActive(form + "/m_talk") ? "/m_talk/m_text" : "/m_otherTalk"));
    }
    // What the player reads next.
    std::string Tap(const char* button = "m_background") {
        // Invokes the button directly, which doesn't show whether a tap would reach it; where a
        // choice must block the background, the result of Player.Click is checked instead.
        Player.Node(std::string("StoryUIForm(Clone)/") + button)->GetComponent<Engine::Button>()->Invoke();
        Pass(1);
        return Line();
    }
};

}  // namespace

TEST_F(StoryTest, AStoryStopsTheGameAndGoesOnWithEachTap) {
    const auto playing = Play(1);
    EXPECT_TRUE(Varnok::GameManager::TimeScalePause());
    EXPECT_EQ(Line(), "a");
    EXPECT_EQ(Player.Text("m_talk/m_name"), "Ann");
    EXPECT_EQ(Tap(), "b");
    EXPECT_FALSE(Player.IsActive("m_option/option1"));  // a row that can't be read
    EXPECT_EQ(Player.Text("m_option/option2/Label"), "yes");
    EXPECT_FALSE(Player.Click("m_background"));  // he has to choose

    // The line stays until the reply comes. Then story 2 is put in between, x and y, before story
    // 1 goes on with c.
    EXPECT_EQ(Tap("m_option/option2"), "b");
    Msg::S2CTakeStoryReward reply;
    const auto& coins = reply.Items().emplace_back(std::make_shared<Msg::Item>());
    coins->SetId(1);
    coins->SetNum(5);
    Answer(413, reply);
    Pass(1);
    EXPECT_TRUE(Player.Has("StoryRewardUIForm(Clone)/m_Rare"));
    EXPECT_EQ(Line(), "x");  // what follows from the choice, in the order of the table
    EXPECT_EQ(Tap(), "y");
    EXPECT_EQ(Tap(), "c");
    EXPECT_FALSE(playing.IsDone());
    EXPECT_EQ(Tap(), "");
    EXPECT_TRUE(playing.IsDone());
    EXPECT_FALSE(Varnok::GameManager::TimeScalePause());
}

TEST_F(StoryTest, OnlyChoicesCantBeSkipped) {
    const std::string question(300, 'b');  // five seconds
    Replace("StoryDataConfig",
            {R"({"id": 1, "storyId": 1, "text": "a"})",
             R"({"id": 2, "storyId": 1, "time": 2.5, "option": ["0:yes:1:5"], "text": ")" + question + R"("})",
             R"({"id": 3, "storyId": 1, "text": "c"})"});
    const auto playing = Play(1);
    // Skipping stops at a choice: from a it leads to the question. One second speaks about 60 of
    // the 300 letters, so the options aren't there yet. The next press completes the text and
    // shows them, and one more changes nothing.
    Tap("m_skip");
    EXPECT_FALSE(Player.IsActive("m_option"));  // he still hears the question
    for (int press = 0; press < 2; ++press) {
        EXPECT_EQ(Tap("m_skip"), question);
        EXPECT_TRUE(Player.IsActive("m_option/option1"));
        EXPECT_FALSE(Player.IsActive("m_SkipTip"));
    }
    // A time of 2.5 would carry a plain line on by itself; here it must not, as nobody has chosen.
    Pass(3);
    EXPECT_EQ(Line(), question);
    Tap("m_option/option1");
    Answer(413, Msg::S2CTakeStoryReward());
    Pass(1);
    EXPECT_EQ(Line(), "c");
    EXPECT_EQ(Tap("m_skip"), "c");
    Player.Click("m_SkipTip/Image/m_Cancel");
    Pass(1);
    EXPECT_FALSE(Player.IsActive("m_SkipTip"));
    Tap("m_skip");
    Player.Click("m_SkipTip/Image/m_Confirm");
    Pass(1);
    EXPECT_TRUE(playing.IsDone());
    EXPECT_FALSE(Player.Has("StoryUIForm(Clone)"));
}

TEST_F(StoryTest, WhoIsTornFromTheFirstStoryHearsItAgain) {
    Replace("StoryDataConfig", {R"({"id": 1, "storyId": 6, "text": "a"})"});
    // Only a story heard to its end gives true and sets BIGIN_STORY. The torn round comes first,
    // because after the other one the mark would already be there and its IsNone check would fail.
    for (const bool isTorn : {true, false}) {
        const auto playing = StoryUIForm::CheckFirstStory();
        Pass(1);
        EXPECT_EQ(Line(), "a");
        isTorn ? void(VKUIManager::CloseAllUI()) : void(Tap());
        ASSERT_TRUE(playing.IsDone());
        EXPECT_EQ(playing.Result(), !isTorn);
        EXPECT_EQ(VK_Base::Data::AccountInfo::GetClientData("BIGIN_STORY").IsNone(), isTorn);
    }
}

TEST_F(StoryTest, EachStoryEndsForTheOneWhoAsked) {
    // Asked for together, they are told one after another: y, x, then z. Story 0 is done at once,
    // while 77, which no row has, ends with a logged error and holds nobody up.
    const auto first = Play(2), second = Play(3), none = Play(0), unknown = Play(77);
    EXPECT_EQ(Line(), "y");
    EXPECT_TRUE(none.IsDone());
    Tap();
    EXPECT_EQ(Tap(), "z");
    EXPECT_TRUE(first.IsDone());
    EXPECT_FALSE(second.IsDone());
    Pass(3);  // goes on by itself
    EXPECT_TRUE(second.IsDone() && unknown.IsDone());
    EXPECT_THAT(Logged.Take(), testing::Contains(testing::HasSubstr("No exist story 77")));

    const auto left = Play(2), waiting = Play(3);
    VKUIManager::CloseAllUI();
    EXPECT_TRUE(left.IsDone() && waiting.IsDone());
    EXPECT_FALSE(Varnok::GameManager::TimeScalePause());
}

TEST_F(StoryTest, LevelsTellTheirStoriesUntilTheyAreWon) {
    Replace("MapDesDataConfig",
            {R"({"id": 1, "beginStoryID": 2, "winStoryID": 3, "onSummonSoldierStory": {"20001": 3}})", R"({"id": 2})"});
    const auto play = [&](EStoryType type, int32_t soldier = 0) {
        const auto playing = StoryUIForm::PlayLevelStory(type, soldier);
        // A level's story doesn't start at once. After three seconds z still stands, though it
        // leaves by itself 2.5 after it is shown, so a longer Pass here could miss it.
        Pass(3);
        const std::string line = Line();
        VKUIManager::CloseAllUI();
        EXPECT_TRUE(playing.IsDone());
        return line;
    };
    using enum EStoryType;
    EXPECT_EQ(play(eLevelBegin), "y");
    EXPECT_EQ(play(eLevelVictory), "z");
    EXPECT_EQ(play(eLevelSoldier, 20002), "");
    EXPECT_EQ(play(eLevelSoldier, 20001), "z");
    EXPECT_EQ(play(eLevelSoldier, 20001), "");  // the first ones only

    // Who leaves before the opening gets no story elsewhere.
    const auto opening = StoryUIForm::PlayLevelStory(eLevelBegin);
    StoryUIForm::ClearWaitTimeStory();
    Pass(3);
    EXPECT_EQ(Line(), "");
    EXPECT_TRUE(opening.IsDone());

    // The last level has none behind it.
    auto& account = VK_Base::Data::AccountInfo::GetInstance();
    // A level counts as won by its own record, or because the account has moved on to a later one.
    // For the last level the record alone must do.
    auto& record = account.accountMapInfos.emplace_back();
    record.id = record.adoptNum = 1;
    EXPECT_EQ(play(eLevelBegin), "");
    account.accountMapInfos.clear();
    account.accountCurrentMapId = 2;
    EXPECT_EQ(play(eLevelBegin), "");
    InGamingData::currentMapId = 10000;  // no level of the story
    EXPECT_EQ(play(eLevelBegin), "");
}

TEST_F(PlaythroughTest, ANewPlayerLearnsWhyHeFights) {
    Play([](Playthrough& game) {
        Playthrough::WithStories = true;
        game.Register();

        const auto tapUntil = [&](const std::string& node) {
            // Looks again before each tap, so that no tap passes over the awaited node once it is
            // there.
            game.Until(node, [&] {
                game.Pass(0.3);
                if (!game.IsActive(node)) game.Click("m_background");
                return game.IsActive(node);
            });
        };
        game.See("m_otherTalk");
        game.Pass(2);
        game.Picture("story-narration");
        tapUntil("m_option/option1");
        game.Pass(2);
        game.Picture("story-choice");
        // Chosen without a line, the answer must not be lost: the reward still comes once the line
        // is mended.
        game.BreakLine();
        game.Press("m_option/option1");
        game.See("UIRoot/m_NetConnectError");
        game.MendLine();
        game.See("StoryRewardUIForm(Clone)/m_Rare");
        game.Pass(1);
        game.Picture("story-reward");
        game.Press("StoryRewardUIForm(Clone)/Title");
        tapUntil("m_talk");
        game.Press("m_dialog");
        game.Pass(1);
        game.Picture("story-log");
        game.Press("m_shutDialog");
        game.Press("m_skip");
        game.Pass(1);
        game.Picture("story-skip");
        game.BreakLine();
        game.Press("m_Confirm");
        game.See("UIRoot/m_NetConnectError");  // above the loading window
        game.Picture("story-no-line");
        game.MendLine();

        // The first battle, and its own story.
        game.Until("the map", [] { return InGamingData::InBattle(); });
        game.See("m_talk/m_text");
        game.Pass(2);
        game.Picture("story-level");
        // Checked while the story still speaks: the battle may start only after it has been tapped
        // through.
        if (InGamingData::msBattleState == EBattleState::eStarted) throw std::runtime_error("the battle doesn't wait");
        game.Until("the battle", [&] {
            game.Pass(0.3);
            if (game.Has("m_talk/m_text")) game.Click("m_background");
            return InGamingData::msBattleState == EBattleState::eStarted;
        });
        game.See("m_Setting");
        game.Pass(2);
        game.Picture("story-battle");
    });
}
