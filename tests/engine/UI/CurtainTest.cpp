/*
 * Checks when a curtain lowered over a node goes up again. Waits returns true while something is
 * still missing, and Raised runs when the node is shown. The cases measure the real time from
 * Lower to Raised and hold it against bounds.
 */
#include "engine/UI/Curtain.h"

#include "engine/Assets/Assets.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

class CurtainTest : public ScreenTest {};

TEST_F(CurtainTest, ANodeShowsOnceAllThatItWaitsForIsThere) {
    const auto loadTwo = [](Ref<SceneObject> parent) -> FreeTask<> {
        const auto first = Assets::Instantiate("UI/GalleryItem.xml", parent);
        const Ref<SceneObject> item = co_await first;
        const auto second = Assets::Instantiate("UI/GalleryItem.xml", item);
        co_await second;
    };
    const struct {
        const char* What;
        double Answer;  // comes after so many seconds
        int Loads;
        // Bounds in seconds. Waits can't hold the curtain for ever: in the third case the answer
        // would take 1000, and the curtain goes up after about 0.5.
        double Least, Most;
    } cases[] = {
        {"nothing", 0, 0, 0.01, 0.05},
        {"an answer", 0.2, 0, 0.2, 0.3},
        {"an answer that never comes", 1000, 0, 0.5, 0.6},
        {"items within items", 0, 1, 0.05, 0.2},
    };
    for (const auto& [what, answer, loads, least, most] : cases) {
        const Ref<SceneObject> screen = Show("<Image name='Screen' at='fill'/>");
        const double start = Time::Real();
        // Stays 0 if Raised doesn't run before the loop below gives up, and then the check against
        // Least fails.
        double shown = 0;
        Curtain::Lower(*screen, {.Waits = [&, wait = answer] { return Time::Real() < start + wait; },
                                 .Raised = [&] { shown = Time::Real() - start; }});
        // The second item goes into the first, so the screen itself gets one child.
        if (loads) loadTwo(screen);
        while (!Player.IsFree("Screen") && Time::Real() < start + 5) Frames(1);
        EXPECT_GE(shown, least) << what;
        EXPECT_LE(shown, most) << what;
        EXPECT_EQ(screen->ChildCount(), static_cast<size_t>(loads)) << what;
        EXPECT_FALSE(Curtain::IsAnyDown()) << what;
        screen->DestroyNow();
    }

    // A part that lacks nothing doesn't flicker.
    const Ref<SceneObject> part = Show("<Image name='Part' at='fill'/>");
    Curtain::Lower(*part, {.IsPart = true});
    Frames(1);
    EXPECT_TRUE(Player.IsFree("Part"));
    part->DestroyNow();

    const Ref<SceneObject> leaves = Show("<Image name='Screen' at='fill'/>");
    Curtain::Lower(*leaves);
    EXPECT_TRUE(Curtain::IsAnyDown());
    leaves->DestroyNow();
    EXPECT_FALSE(Curtain::IsAnyDown());  // nobody waits for one that has gone
}
