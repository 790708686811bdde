/*
 * Exercises the helpers of GameCommon: the version check, starting logic by name, fetching text
 * over HTTP and repeating a check until it holds or its time is up. The last two return tasks,
 * which the tests poll through FramesUntil before they read a result. Logic is started through the
 * static EventCenter::Instance, so it has to be set before a name can be found.
 */
#include "game/Framework/GameCommon.h"

#include "engine/Net/LoopbackServer.h"
#include "game/Framework/Actors/EventCenter.h"
#include "tests/engine/Net/Frames.h"

using namespace Engine;

TEST(GameCommon, OnlyTheFirstTwoPartsOfAVersionCount) {
    EXPECT_TRUE(GameCommon::CheckBigVersion("2.11.999"));
    EXPECT_FALSE(GameCommon::CheckBigVersion("2.12.1"));
    // Both parts match here, yet a version without a third part is refused.
    EXPECT_FALSE(GameCommon::CheckBigVersion("2.11"));
}

TEST(GameCommon, LogicIsStartedByTheNameOfItsTemplate) {
    struct Logic : ::Logic::tEvent {
        explicit Logic(int* done) : Done(done) {}
        void Do() override { *Done += getObject("PARAM").As<int>(); }
        int* Done;
    };
    int done = 0;
    ::Logic::EventCenter::Instance = std::make_unique<::Logic::EventCenter>();
    ::Logic::EventCenter::Instance->RegisterEvent("Door", [&] { return std::make_shared<Logic>(&done); });
    // The name in front of "(Clone)" finds the event, which adds 3. With "(Clone)" in front
    // nothing is found, and 4 is not added.
    GameCommon::CheckStartLogic("Door(Clone)", 3);
    GameCommon::CheckStartLogic("(Clone)Door", 4);
    ::Logic::EventCenter::Instance.reset();
    // Without an event center the call has no effect, so done stays 3.
    GameCommon::CheckStartLogic("Door", 5);
    EXPECT_EQ(done, 3);
}

TEST(GameCommon, TextsComeFromTheWeb) {
    LoopbackServer server({.Requested = [](const auto& request, const auto& answer) {
        answer({.Status = request.Target == "/no" ? 500 : 200, .Body = "news"});
    }});
    const std::string address = "http://127.0.0.1:" + std::to_string(server.Port());
    const auto yes = GameCommon::HttpRequest(address + "/yes"), no = GameCommon::HttpRequest(address + "/no"),
               bad = GameCommon::HttpRequest("nowhere");
    ASSERT_TRUE(FramesUntil([&] { return yes.IsDone() && no.IsDone() && bad.IsDone(); }));
    EXPECT_EQ(yes.Result(), "news");
    EXPECT_EQ(no.Result(), std::nullopt);
    EXPECT_EQ(bad.Result(), std::nullopt);
}

TEST(GameCommon, ALoopEndsWithItsAnswerOrItsTime) {
    int calls = 0;
    // Even with a limit of 0 the condition is asked once, within the call itself.
    const auto never = GameCommon::LoopCheck(1, 0, [&] { return ++calls, false; });
    EXPECT_TRUE(never.IsDone() && !never.Result());
    EXPECT_EQ(calls, 1);
    // calls goes on from 1, so the condition holds when it is asked for the third time.
    const auto third = GameCommon::LoopCheck(1, 60000, [&] { return ++calls == 4; });
    ASSERT_TRUE(FramesUntil([&] { return Tasks::RunDue(), third.IsDone(); }));
    EXPECT_TRUE(third.Result());
}
