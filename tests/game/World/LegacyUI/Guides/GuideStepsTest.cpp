/*
 * Plays guides, chains of steps that wait for the player, from the events that start them to the
 * clicks that end them. A step comes up some rounds after it is asked for, so the tests call
 * Ticks() between an action and its check. Told collects the begin and end of guides and the
 * clicks on the one button, in the order they happen. Progress goes to a cache file, which Saved()
 * reads back.
 */
#include "engine/UI/Control.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/World/LegacyUI/Guides/GuideElement.h"
#include "game/World/LegacyUI/Guides/GuideInfoManager.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Varnok;
using namespace Varnok::Events;
using testing::ElementsAre;

namespace {

class GuideStepsTest : public ScreenTest {
protected:
    GuideStepsTest() {
        EventDispatcher::Initialize();
        // Comes before Begin(), so that the progress of an earlier test isn't found by this one.
        FileUtils::DeleteFile(GuideInfoManager::GetCacheGuideFilename());
        Begin();
        Show(R"(<Object name="Main" at="fill"><Object name="UIArenaRoot" at="fill">
                  <Button name="Auto" at="bottom right" margin="40"/></Object></Object>)");
        Player.Node("Auto")->GetComponent<Engine::Button>()->Clicked.Add([this] { Told.emplace_back("auto"); });
    }
    ~GuideStepsTest() override {
        Frames(2);  // a step may still be on its way
        GuideInfoManager::Exit();
        EventDispatcher::Exit();
    }
    // A test calls this again to play a new start of the game, with whatever progress was kept.
    void Begin() {
        GuideInfoManager::Initialize();
        for (const auto event : {GuideEvent::GuideBegin, GuideEvent::GuideEnded})
            EventDispatcher::AddEventListener(event, [this, event] { Told.emplace_back(event); });
    }
    // One event can lead to another or to an object that appears a frame later, so events and
    // frames take turns. Eight rounds give a step time to come up or go.
    void Ticks() {
        for (int i = 0; i < 8; ++i) {
            EventDispatcher::Tick();
            Frames(1);
        }
    }
    std::string Saved() { return FileUtils::LoadFileText(GuideInfoManager::GetCacheGuideFilename()); }
    std::vector<std::string> Told;
};

}  // namespace

TEST_F(GuideStepsTest, AChainLeadsOnByWhatThePlayerDoes) {
    EventDispatcher::TriggerEvent(GuideEvent::ContinueGuide, GuideInfoManager::First);
    Ticks();
    ASSERT_TRUE(Player.IsActive("GuideStep/Dialog"));
    Player.Click({300, 300});
    Ticks();
    EXPECT_EQ(Saved(), "1\n2\n");
    // Only the thing itself ends this step, and it works meanwhile.
    Player.Click({300, 300});
    Ticks();
    EXPECT_TRUE(Player.IsActive("GuideStep/Mask/Circle"));
    // The click on the foreground reaches the Auto button as well, which is where "auto" in Told
    // comes from.
    Player.Click("GuideStep/Foreground");
    Ticks();
    Player.Click({300, 300});
    Ticks();
    EXPECT_FALSE(Player.Has("GuideStep"));
    EXPECT_THAT(Told, ElementsAre("GuideEvent.GuideBegin", "auto", "GuideEvent.GuideEnded"));
    // The file holds one id on each line, and 3 has joined the others by the end of the chain.
    EXPECT_EQ(Saved(), "1\n2\n3\n");

    Told.clear();
    // A guide that is done isn't shown again on a plain request, but a forced one starts all the
    // same. Both events act at once, without Ticks().
    EventDispatcher::TriggerEvent(GuideEvent::ShowGuide, 1);
    EXPECT_THAT(Told, testing::IsEmpty());
    EventDispatcher::TriggerEvent(GuideEvent::ForceGuide, 1);
    EXPECT_THAT(Told, ElementsAre("GuideEvent.GuideBegin"));
}

TEST_F(GuideStepsTest, AChainGoesOnAnotherDay) {
    // With 1 and 2 handed in as done, the chain asked for at 1 comes up at the circle and not at
    // the dialog it starts with.
    GuideInfoManager::SynchronizationGuides({1, 2, 77});
    Begin();
    EventDispatcher::TriggerEvent(GuideEvent::ContinueGuide, 1);
    Ticks();
    EXPECT_TRUE(Player.IsActive("GuideStep/Mask/Circle"));
    // Whoever empties the list finds it empty the next time.
    GuideInfoManager::ForceSynchronizationGuides({}, true);
    Begin();
    EXPECT_FALSE(GuideInfoManager::IsGuided());
}

// Either way the guide has to report its end, or those who wait for it would wait for a step that
// nobody can see.
TEST_F(GuideStepsTest, AStepThatCantShowEndsTheGuide) {
    for (const char* missing : {"target", "template"}) {
        Told.clear();
        if (missing == std::string_view("target")) {
            Player.Node("Auto")->Destroy();
            // Destroy() is not immediate, so a frame passes before the guide looks for its target.
            Frames(1);
            GuideInfoManager::ForceGuide(2);
            Ticks();
            // Ticks() doesn't call the timers, so they are moved by hand, with frames in between,
            // until the step gives up its search.
            TimerManager::Tick();
            Frames(10);
            TimerManager::Tick();
        } else {
            GuideInfoManager::ForceGuide(1);
            // Asks for a step under a path that has no template, while the guide begun above is
            // still open.
            GuideObjectCacheManager::Guide("LegacyUI/None", [](Engine::SceneObject&) {});
            Ticks();
        }
        EXPECT_THAT(Told, ElementsAre("GuideEvent.GuideBegin", "GuideEvent.GuideEnded")) << missing;
    }
}

TEST_F(GuideStepsTest, AStepWithoutTargetEndsWhereItsFrameLies) {
    // The step is set up by hand from a GuideInfo that names no target, so its own frame is all
    // there is to click.
    GuideObjectCacheManager::Guide("LegacyUI/GuideStep", [](Engine::SceneObject& step) {
        GuideInfo info;
        info.clickType = GuideClickType::Button;
        step.GetComponent<GuideElement>()->Initialize(info, true);
    });
    Ticks();
    EXPECT_TRUE(Player.Click("GuideStep/Foreground"));
    Ticks();
    EXPECT_FALSE(Player.Has("GuideStep"));
}
