/*
 * Checks the progress bar, the controller that runs registered steps in turn, and the display used
 * at start-up. ProgressManager turns a count and its source into a share of the bar, and the
 * loader moves towards it frame by frame, so tests let frames pass before they read a value.
 * ProgressController waits for Step() after each step and reports the number of steps when the
 * last one is done.
 */
#include "game/World/Scenes/Progress/ProgressAssistant.h"
#include "game/World/Scenes/Progress/ProgressController.h"
#include "game/World/Scenes/Progress/ProgressManager.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Varnok;
using testing::ElementsAre;
using Source = ProgressManager::Source;

namespace {

class ProgressTest : public ScreenTest {
protected:
    // The bar, once it has come to rest.
    float Rest() {
        // The bar moves about 0.02 a frame, so even the whole way takes some 50 frames.
        Frames(60);
        return UIProgressLoader::Instance()->Current();
    }
};

constexpr const char* Bar = R"(<Progress name="Bar" Value="0">
    <Varnok.UIProgressLoader m_StartHide="false" m_Slider="." m_Text="Percent"/><Text name="Percent"/></Progress>)";

}  // namespace

TEST_F(ProgressTest, TheSceneFillsMostOfTheBarAndTheStepsTheRest) {
    Show(Bar);
    // The scene fills up to 0.8: 50 of 100 gives 0.4. Steps share the remaining 0.2: 1 of 2 gives
    // 0.8 + 0.1 = 0.9. A total of zero or less counts as done, and 5 of 2 stops at the full bar.
    const struct {
        int32_t Current, Total;
        Source From;
        float Expected;
    } cases[] = {
        {50, 100, Source::Scene, 0.4f}, {100, 100, Source::Scene, 0.8f}, {3, 0, Source::Scene, 0.8f},
        {1, 2, Source::Step, 0.9f},     {5, 2, Source::Step, 1},         {0, -1, Source::Step, 1},
    };
    for (const auto& one : cases) {
        ProgressManager::ProgressReset();
        ProgressManager::ProgressUpdate(one.Current, one.Total, one.From);
        EXPECT_NEAR(Rest(), one.Expected, 0.02f) << one.Current << " of " << one.Total;
    }
    EXPECT_EQ(Player.Text("Percent"), "100%");

    // It moves; it doesn't jump.
    ProgressManager::ProgressReset();
    ProgressManager::ProgressUpdate(100, 100, Source::Scene);
    Frames(10);
    // Ten frames of 0.02 make 0.2, although the goal is already 0.8.
    EXPECT_NEAR(UIProgressLoader::Instance()->Current(), 0.2f, 0.021f);
}

TEST_F(ProgressTest, StepsRunOneAfterTheOther) {
    std::vector<std::string> story;
    const auto controller = ProgressController::Instance();
    const auto note = [&](const std::string& name) {
        return [&story, name](int32_t current, int32_t total) {
            story.push_back(Engine::Format("{0} {1}/{2}", name, current, total));
        };
    };
    // Kept in a variable because Unregister() has to be given the same function again.
    const ProgressController::ProgressFunc twice = note("twice");
    controller->RegisterFinish([&](int32_t total) { story.push_back("finished " + std::to_string(total)); });
    controller->Register(twice);
    controller->Register(note("load"));
    controller->Register(twice);
    controller->ProgressOn();
    for (int i = 0; i < 3; ++i) {
        Frames(2);
        controller->SceneProgressEnd();  // the steps go on
        // A step is over only when it is reported so; this lets the next one begin.
        controller->Step();
    }
    Frames(1);
    EXPECT_THAT(story, ElementsAre("twice 1/3", "load 2/3", "twice 3/3", "finished 3"));

    controller->Unregister(twice);
    // Unregistering takes out both entries of the function, so only "load" is left of three.
    EXPECT_EQ(controller->StepCount(), 1);
    controller->Clear();
    // Clear() drops the steps but not the finish callback, which is told at once that there were
    // 0.
    controller->SceneProgressEnd();
    Frames(1);
    EXPECT_EQ(story.back(), "finished 0");
}

TEST_F(ProgressTest, TheStartUpShowsItsProgressOnADisplay) {
    Engine::SceneObject::Create("LoadingAssistant")->AddComponent<ProgressAssistant>();
    Show(R"(<Progress name="Start" Value="0"><Varnok.LoadingProgress/></Progress>)");
    const auto shown = [&] { return Player.Node("Start")->GetComponent<Engine::Slider>()->Value(); };
    ProgressAssistant::ProgressUpdate(30);
    Frames(10);
    // This display is slower, about 0.01 a frame, so it needs the next 100 frames to reach 0.3.
    EXPECT_NEAR(shown(), 0.11f, 1e-3f);
    Frames(100);
    EXPECT_NEAR(shown(), 0.3f, 0.011f);
    // A negative value is ignored and the display stays where it was.
    ProgressAssistant::ProgressUpdate(-5);
    Frames(10);
    EXPECT_NEAR(shown(), 0.3f, 0.011f);
    // Rolling back fills the display at once and empties it in the next frame.
    ProgressAssistant::ProgressRollback();
    EXPECT_EQ(shown(), 1);
    Frames(1);
    EXPECT_EQ(shown(), 0);
    bool hidden = false;
    ProgressAssistant::ImmediateHide([&] { hidden = true; });
    Frames(1);
    EXPECT_TRUE(hidden);
    EXPECT_FALSE(Player.Node("Start")->IsActive());
}
