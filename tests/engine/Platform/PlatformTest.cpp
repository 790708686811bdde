/*
 * Checks how services answer calls, and how the device id and the preferences are kept in the
 * persistent folder. Services, the quit hooks and that folder are shared by the whole program, so
 * each test puts back what it has changed; the second one counts recorded calls and relies on an
 * empty record.
 */
#include <thread>

#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Platform/Platform.h"
#include "engine/Platform/Services.h"
#include "tests/engine/Files/TestFolder.h"
#include "tests/engine/Net/Frames.h"

using namespace Engine;
using namespace std::chrono_literals;

TEST(Services, AnswerAtOnceLateTwiceElsewhereOrNever) {
    // Answers with its first argument, which below is the name of the method, so an answer tells
    // where it came from.
    const auto pay = [](const ServiceCall& call) { call.Answer({"true=" + call.Arguments.at(0)}); };
    Services::Provide(Service::Payment, "AtOnce", pay);
    Services::Provide(Service::Payment, "Late", pay, {.Delay = 100ms});
    Services::Provide(Service::Payment, "Twice", pay, {.Times = 2});
    Services::Provide(Service::Payment, "Elsewhere", pay, {.OnOtherThread = true});
    Services::Provide(Service::Payment, "TooLate", pay, {.Delay = 1h});

    std::mutex lock;
    std::vector<std::string> answers;
    const auto mainThread = std::this_thread::get_id();
    const char* const methods[] = {"Late", "AtOnce", "Twice", "Elsewhere", "TooLate", "Never"};
    for (const char* method : methods) {
        Services::Call({Service::Payment, method, {method}, [&, method](const ServiceCall::Values& result) {
                            EXPECT_EQ(std::this_thread::get_id() != mainThread, std::string(method) == "Elsewhere");
                            // The answer from the other thread may come while the main thread
                            // reads the list.
                            std::lock_guard guard(lock);
                            answers.push_back(result.at(0));
                        }});
    }
    // AtOnce, Elsewhere and Late answer once and Twice two times, which makes five; TooLate and
    // Never add nothing.
    EXPECT_TRUE(FramesUntil([&] {
        std::lock_guard guard(lock);
        return answers.size() == 5;
    }));
    EXPECT_THAT(answers, testing::UnorderedElementsAre("true=AtOnce", "true=Twice", "true=Twice", "true=Elsewhere",
                                                       "true=Late"));
    EXPECT_EQ(answers.back(), "true=Late");

    const auto calls = Services::Recorded();
    // Calls are recorded in the order they were made, answered or not.
    ASSERT_EQ(calls.size(), std::size(methods));
    EXPECT_EQ(calls[5].Method, "Never");
    EXPECT_EQ(calls[5].Arguments, ServiceCall::Values{"Never"});
    Services::Reset();  // doesn't wait an hour
    EXPECT_TRUE(Services::Recorded().empty());
}

TEST(Platform, TheDeviceKeepsItsIdAndQuittingSavesWhatTheHooksChange) {
    const TestFolder folder, other;
    Files::SetPersistentFolder(folder.Path);
    const std::string id = Platform::DeviceId();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Platform::DeviceId(), id);
    Files::SetPersistentFolder(other.Path);
    EXPECT_NE(Platform::DeviceId(), id);

    // Characters that a shell would act on must arrive unchanged.
    Platform::OpenAddress("https://example.com/?a=$(b)");
    ASSERT_EQ(Services::Recorded().size(), 1u);
    EXPECT_EQ(Services::Recorded()[0].Arguments, ServiceCall::Values{"https://example.com/?a=$(b)"});
    Services::Reset();

    int hooks = 0;
    Platform::Quitting().Add([&] {
        // Quits once more from within the hook. With the two calls below that makes three, yet the
        // hook must run once and leave 1.
        Platform::Quit();
        Preferences::Current().SetInt("hooks", ++hooks);
    });
    EXPECT_FALSE(Platform::HasQuit());
    Platform::Quit();
    Platform::Quit();
    EXPECT_TRUE(Platform::HasQuit());
    // Read afresh from the file, so the value must have been saved after the hook ran.
    EXPECT_EQ(Preferences(other / "Preferences.json").GetInt("hooks"), 1);
    // The hook refers to a local variable, so it must go before the test ends.
    Platform::Quitting().Clear();
    Platform::ForgetQuit();
    Files::SetPersistentFolder("");
}
