/*
 * Two ways of judging distance between units are checked: the choice of a target for shooting, and
 * a monster's sense of whether a player is near. The target manager is static and remembers both
 * its mode and its last target, so the steps of the first test depend on their order. The second
 * test lets the battle systems run and reads the result they leave on the monster.
 */
#include "engine/App/WorldView.h"
#include "engine/Ecs/Transforms.h"
#include "game/Fishery/Weapons/PriorityTargets.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/UnitComponents.h"
#include "tests/game/Battle/UnitFixture.h"

using namespace Varnok;
using Engine::Vector3;

namespace {

using TargetsTest = UnitTest;
using Targets = CommonTargetManager;

}  // namespace

// The camera sees 10 units upwards and 17.8 to the sides.
TEST_F(TargetsTest, TheMostValuableClassInViewIsShotAt) {
    const auto camera = Engine::SceneObject::Create("Camera")->AddComponent<Engine::CameraView>();
    camera->Size = 10;
    camera->Object().SetLocalPosition({0, 0, -100});
    CameraManager::SetMainCamera(camera);
    // Each unit gets its own kind, and the ClickTag without which it can't be aimed at. The
    // numbers in worth are its values, and the find mode picks the one that counts.
    const auto add = [](int32_t kind, Vector3 place, PriorityBlob worth) {
        const Entity entity = World().Create();
        World().Add(entity, Engine::LocalTransform{place, 1, {}});
        World().Add(entity, UniqueIDComponent{kind * 10});
        World().Add(entity, BoidClassifyComponent{kind});
        World().Add(entity, TargetFindComponent{std::make_shared<PriorityBlob>(std::move(worth))});
        World().Add<ClickTag>(entity);
        return entity;
    };
    const Entity small = add(1, {1, 0, 0}, {1, 5});
    add(2, {2, 0, 0}, {1, 5});
    add(3, {3, 0, 0}, {7, -1});
    add(4, {0, 30, 0}, {99, 99});  // out of view
    const struct {
        int32_t Mode;
        float Distance;
        int32_t Kind;  // -1: nobody
    } cases[] = {{0, 10, 3}, {0, 3, 1}, {1, 10, 1}, {5, 10, 1}, {0, 1, -1}};
    // Distances are passed squared and the limit itself is excluded: with 3 the third unit,
    // exactly 3 away, drops out, and with 1 nobody is left. Kinds 1 and 2 are worth the same, so
    // the nearer wins. Mode 5 lies beyond both values and doesn't fall back to the first, or kind
    // 3 would win.
    for (const auto& [mode, distance, kind] : cases) {
        Targets::SetFindMode(mode);
        EXPECT_EQ(Targets::FindTarget({}, distance * distance), kind > 0);
        EXPECT_EQ(Targets::GetTarget().classifyID, kind) << mode << " " << distance;
    }

    // Whoever is aimed at stays the target as long as he can be hit.
    Targets::SetFindMode(1);
    EXPECT_EQ(Targets::FindValidTarget({}, 100)->entity, small);
    // Kind 2 is now nearer and worth as much, yet the target is kept and its stored position
    // follows the move.
    World().Get<Engine::LocalTransform>(small).Position = {9, 0, 0};
    EXPECT_EQ(Targets::FindValidTarget({}, 100)->position, Vector3(9, 0, 0));
    EXPECT_TRUE(Targets::FindRandomTarget({}, 100));
    EXPECT_EQ(Targets::GetTarget().entity, small);
    World().Remove<ClickTag>(small);
    EXPECT_EQ(Targets::FindValidTarget({}, 100)->classifyID, 2);
    Targets::SetFindMode(0);
    // Changing the mode drops the target that was chosen under the old one.
    EXPECT_FALSE(Targets::ExistTarget());
    // The lookup by component needs no ClickTag, so it still finds the unit that just lost its
    // own.
    EXPECT_EQ(Targets::FindTarget<BoidClassifyComponent>(Targets::FindMode::First), small);
}

TEST_F(TargetsTest, MonstersKnowWhetherAPlayerIsNear) {
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    const Entity hero = Hero(), monster = Monster(Order(30001));
    const auto result = [&] { return Get<InspectionResultComponent>(monster).result; };
    EXPECT_EQ(result(), InspectionResult::Unknown);
    const struct {
        Vector3 Away;
        InspectionResult Result;
    } cases[] = {{{0, 0, 0}, InspectionResult::Inside},
                 {{25, 0, 0}, InspectionResult::Outside},
                 {{-12, 16, 900}, InspectionResult::Inside}};  // exactly 20, whatever the height
    // Height is left out and the limit is included: 12 * 12 + 16 * 16 = 400, so the last case is
    // exactly 20 away in spite of the 900. Both places are set anew each time because the frames
    // run the battle systems.
    for (const auto& [away, expected] : cases) {
        World().Get<Engine::LocalTransform>(hero).Position = {1, 0, 0};
        World().Get<Engine::LocalTransform>(monster).Position = Vector3(1, 0, 0) + away;
        Frame();
        Frame();
        EXPECT_EQ(result(), expected) << away.x;
    }
}
