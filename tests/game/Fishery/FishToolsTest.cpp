/*
 * Checks the tool that sends groups of fish along a line, the button that makes FishManager ignore
 * fish, and the protection of a fish during its entry. The first test reads the sent ids back from
 * the group entities. The second goes the way of a real fish, from a parked scene object through
 * PreFishConvert and baking to an entity, and looks at its tags after one frame.
 */
#include "game/Fishery/Fish/FishTools.h"
#include "game/Fishery/Swarms/Boids.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Simulation/SyncObjects.h"
#include "game/World/Simulation/TagEmendation.h"
#include "tests/game/Fishery/WeaponFixture.h"

using namespace Varnok;
using Engine::SceneObject;

namespace {

class FishToolsTest : public ArmedFishery {};

}  // namespace

TEST_F(FishToolsTest, AToolSendsSwarmsDownALineUntilAButtonForbidsIt) {
    Kind(5, 1);
    const auto tool = SceneObject::Create("Tool")->AddComponent<FishBoidParameterTool>();
    // Gives the ids of the group that the call made, or nothing if it made none. Each group is
    // destroyed after reading, so that the next call finds no older one.
    const auto ids = [&](const char* line) {
        tool->CreateLineFishBoid(line, 2, 5, 3);
        std::vector<int32_t> sent;
        for (const Engine::Entity group : World().Entities(Engine::All<BoidGroupComponent>())) {
            sent = World().Get<BoidGroupComponent>(group).properties->identifies;
            World().Destroy(group);
        }
        return sent;
    };
    // Three fish get three ids in a row, from 1000 on.
    tool->eCount = 3;
    EXPECT_THAT(ids("Reef"), testing::ElementsAre(1000, 1001, 1002));
    EXPECT_THAT(ids(""), testing::IsEmpty());

    const auto stop = Add(R"(<Object name="Stop"><Button/><UIFishIgnoreController m_IgnoreButton="."/></Object>)");
    const auto button = stop->GetComponent<Engine::Button>();
    button->Clicked.Fire();
    EXPECT_THAT(ids("Reef"), testing::IsEmpty());
    FishManager::IgnoreOff();
    // The controller has to take its listener off the button when it goes. Otherwise the next
    // click would turn ignoring on again.
    SceneObject::DestroyNow(*stop->GetComponent<UIFishIgnoreController>());
    button->Clicked.Fire();
    EXPECT_FALSE(FishManager::IsIgnoring());
}

// What becomes of an object that is made ready, a second after it has begun its entry.
TEST_F(FishToolsTest, AFishThatIsStillEnteringCantBeTouched) {
    // One second into its entry, a fish with a delay of 0.5 has arrived, while one with a delay of
    // 3 has 2 seconds to go. That one alone is safe.
    const struct {
        float Entry;  // 0: it has no scene object of its own
        bool IsSafe;
    } cases[] = {{0, false}, {0.5f, false}, {3, true}};
    for (const auto& one : cases) {
        const auto object = SceneObject::CreateParked("Fish");
        if (one.Entry > 0) object->AddComponent<SyncObjAuthoring>()->syncDelay = one.Entry;
        // Without a SyncObjAuthoring this gives back nothing, yet the object can still be baked
        // into a fish.
        const auto sync = FishManager::PreFishConvert(
            object, 7, {.fishType = FishType::Big, .verifyID = 9, .currentTime = 1, .liveTime = 30});
        EXPECT_EQ(sync ? sync->uniqueID : 0, one.Entry > 0 ? 7 : 0);
        if (sync) SceneObject::DestroyNow(*sync);  // without the template that it would load
        const Engine::Entity fish = Engine::Bake(World(), *object);
        // Added by hand, so that the frame has something to take away from a fish that is still
        // entering.
        World().Add<ClickTag>(fish);
        Frame();
        EXPECT_TRUE(World().Has<FishTag>(fish) && World().Has<OtherCellTag>(fish));
        EXPECT_EQ(World().Has<IgnoreHitTag>(fish), one.IsSafe);
        EXPECT_EQ(World().Has<ClickTag>(fish), !one.IsSafe);
    }
}
