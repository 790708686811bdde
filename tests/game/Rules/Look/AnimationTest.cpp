/*
 * Runs the battle systems over bare units to see which animation they show. Requests go into a
 * unit's AnimBufElement buffer through Ask, a frame picks at most one of them and empties the
 * buffer, and Row reads the outcome. Further tests cover the switch between walking and standing
 * that follows from movement, and the two skeleton views that are placed and paced by their unit.
 */
#include "engine/Ecs/Transforms.h"
#include "game/Basics/Utilities/DisplayUtils.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity;

namespace {

constexpr int32_t Stands = 1, Walks = 2, Strikes = 3, Dies = 5;

class AnimationTest : public Battle {
protected:
    AnimationTest() { SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle); }

    // Starts in row Stands with a total of 1, the values that a refused request must leave
    // untouched.
    static Entity Unit() {
        const Entity unit = World().Create(Engine::TypesOf<Engine::LocalTransform, Engine::LocalToWorld>());
        World().Add(unit, AFPropertyRowComponent{Stands});
        World().Add(unit, AFPropertyTotalComponent{1});
        World().Add(unit, Die2DComponent{.deathAnim = Dies});
        World().AddBuffer<AnimBufElement>(unit);
        return unit;
    }
    static void Ask(Entity unit, int32_t row, float time) {
        World().Buffer<AnimBufElement>(unit).Add({.animID = row, .animTime = time});
    }
    static int Row(Entity unit) { return static_cast<int>(World().Get<AFPropertyRowComponent>(unit).Value); }
};

// A death request beats later ones, and it is chosen before its time is looked at: with a time of
// 0 it is dropped and the Walks behind it isn't used instead. A request for the row already shown
// changes nothing, so the total stays 1 and not 3.
TEST_F(AnimationTest, OneRequestOfAFrameIsShown) {
    const struct {
        const char* Name;
        std::vector<std::pair<int32_t, float>> Requests;
        int Row;
        float Total;
    } cases[] = {
        {"the last", {{Strikes, 0.5f}, {Walks, 2}}, Walks, 2},
        {"that of its death", {{Strikes, 0.5f}, {Dies, 1.2f}, {Walks, 2}}, Dies, 1.2f},
        {"no other in place of a bad one", {{Dies, 0}, {Walks, 2}}, Stands, 1},
        {"what shows already goes on", {{Walks, 2}, {Stands, 3}}, Stands, 1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        // Two units get the same requests but keep time differently: one stores the moment its row
        // began, the other counts up the time it has run.
        const Entity byShader = Unit(), byItself = Unit();
        World().Add(byShader, AFPropertyOriginComponent{3});
        World().Add(byItself, AFPropertyManualComponent{3});
        for (const Entity unit : {byShader, byItself})
            for (const auto& [row, time] : one.Requests) Ask(unit, row, time);
        // A frame of no length must leave the requests waiting, since the next one still has to
        // find them.
        Frame(0);
        EXPECT_EQ(Row(byShader), Stands) << "in a pause";
        Frame(0.25f);
        for (const Entity unit : {byShader, byItself}) {
            EXPECT_EQ(Row(unit), one.Row);
            EXPECT_EQ(World().Get<AFPropertyTotalComponent>(unit).Value, one.Total);
            EXPECT_TRUE(World().Buffer<AnimBufElement>(unit).IsEmpty());
        }
        const bool isNew = one.Row != Stands;
        EXPECT_EQ(World().Get<AFPropertyOriginComponent>(byShader).Value, isNew ? ShaderUtils::CurrentTime() : 3);
        // A new row starts counting within this frame and reaches 0.25; an old one goes on from 3
        // to 3.25.
        EXPECT_EQ(World().Get<AFPropertyManualComponent>(byItself).Value, isNew ? 0.25f : 3.25f);
    }
}

TEST_F(AnimationTest, AUnitWalksWhileItMovesUnlessItDoesSomethingElse) {
    const Entity unit = Unit();
    World().Add(unit, AFPropertyManualComponent{});
    World().Add(unit, AnimAutoSwitchComponent{.moveAnimID = Walks, .moveAnimTime = 0.8f, .interval = 0.03f});
    const auto run = [&](float speed) {
        // Six frames give the 0.03 second interval of the switch time to pass, so that the row has
        // settled before it is read.
        for (int frame = 0; frame < 6; ++frame) {
            World().Get<Engine::LocalTransform>(unit).Position.x += speed;
            Frame();
        }
        return Row(unit);
    };
    EXPECT_EQ(run(0), Stands);
    EXPECT_EQ(run(0.1f), Walks);
    EXPECT_TRUE(World().Get<AnimAutoSwitchComponent>(unit).mbMoving);
    EXPECT_EQ(run(0), Stands);
    // Strikes is neither standing nor walking, so the switch leaves it alone although the unit
    // moves.
    Ask(unit, Strikes, 1);
    EXPECT_EQ(run(0.1f), Strikes);
    Ask(unit, Stands, 1);
    // Back in Stands and moving, the unit would walk again if DieTag didn't prevent it.
    World().Add<DieTag>(unit);
    EXPECT_EQ(run(0.1f), Stands);
}

TEST_F(AnimationTest, ASkeletonFollowsItsUnitAndWalksAtItsPace) {
    using VK_Base::SpineInBattleManager;
    const int32_t body = SpineInBattleManager::CreateSpineObject("Spine/Ogre", 1, 1, {}, true, 0, {}),
                  head = SpineInBattleManager::CreateSpineObject("Spine/Ogre", 1, 1, {}, true, 0, {});
    const Entity unit = Unit();
    World().Add(unit, SpineAniComponent{body, head, 0.5f, 0, -2});
    World().Add(unit, SpeedComponent{.currentMove = 2, .originSpeed = 4});
    World().Get<Engine::LocalTransform>(unit).Position = {3, 4, 5};
    Ask(unit, Walks, 1);
    Frame();
    // The component's offsets are added to the unit's place: x is 3 + 0.5 for both views, while z
    // is 5 + 0 for the body and 5 - 2 for the head.
    const float depths[] = {5, 3};
    for (const int32_t view : {body, head}) {
        const auto shown = SpineInBattleManager::FindSpine(view);
        EXPECT_EQ(shown->Object().Position(), Engine::Vector3(3.5f, 4, depths[view != body]));
        float pace = 0;
        shown->AppendBoneEvent([&](const Engine::SkeletonPlayer& skeleton) { pace = skeleton.Speed; });
        shown->Update();
        // The current speed of 2 over the original 4 gives half the pace.
        EXPECT_EQ(pace, 0.5f);
    }
    SpineInBattleManager::Clear();
}

}  // namespace
