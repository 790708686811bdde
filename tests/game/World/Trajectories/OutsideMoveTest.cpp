/*
 * Checks that units which have to leave walk out of the camera's view and are destroyed only
 * there. Both tests attach the battle systems and set up a camera with a view and a locator, then
 * run frames until the entity is gone. The first does so with a whole monster, the second with
 * bare entities whose speed and direction are given, so that single steps can be compared exactly.
 */
#include "game/World/Trajectories/OutsideMoves.h"

#include "engine/App/WorldView.h"
#include "engine/Ecs/Transforms.h"
#include "game/World/Avoidance/AvoidanceComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/SyncObjects.h"
#include "game/World/Simulation/SystemGroups.h"
#include "tests/game/Battle/UnitFixture.h"
#include "tests/game/World/Battle.h"

using namespace Varnok;
using Engine::Entity, Engine::SceneObject, Engine::Vector3;

using OutsideMoveTest = Battle;
using LeavingUnitTest = UnitTest;

TEST_F(LeavingUnitTest, AMonsterWhoseTimeIsOverLeavesTheBattle) {
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    const auto camera = SceneObject::Create("Camera");
    camera->SetPosition({0, 0, -10});
    camera->AddComponent<Engine::CameraView>();
    camera->AddComponent<CameraCenterLocator>();
    // Two equal monsters, of which only one gets a time to live; the other shows that nothing else
    // removes them.
    const Entity stays = Monster(Order(30001)), goes = Monster(Order(30001));
    World().Add(goes, TimeToLiveComponent{});
    float seen = 0;
    int frames = 0;
    // The place is read before each frame, while the entity is known to exist. 500 frames are the
    // limit, so a monster that never leaves fails the test instead of hanging it.
    for (; frames < 500 && World().Exists(goes); ++frames, Frame())
        seen = std::max(seen, glm::length(Engine::Vector2(World().Get<Engine::LocalTransform>(goes).Position)));
    EXPECT_FALSE(World().Exists(goes));
    EXPECT_GT(frames, 50);
    EXPECT_GT(seen, 5);
    EXPECT_TRUE(World().Exists(stays));
}

TEST_F(OutsideMoveTest, WhoShallLeaveWalksOutOfViewWhateverItIs) {
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    const auto camera = SceneObject::Create("Camera");
    camera->SetPosition({0, 0, -10});
    const auto view = camera->AddComponent<Engine::CameraView>();
    view->Size = 5;
    camera->AddComponent<CameraCenterLocator>();
    // Half the width of the view. The camera stands at x = 0, so the left edge is at -side.
    const float side = view->Current().Aspect() * 5;

    const auto put = [](Vector3 place, OutsideLocateMode mode) {
        const Entity unit = World().Create();
        World().Add(unit, Engine::LocalTransform{place, 1, {}});
        World().Add(unit, SpeedComponent{.currentTurn = 100, .baseMove = 2});
        World().Add(unit, MoveOutsideComponent{.syncRot = true, .locateMode = mode, .multiple = 1});
        World().Add<OutsideLocateTag>(unit);
        return unit;
    };
    const Entity left = put({-1, 2, 0}, OutsideLocateMode::Horizontal), up = put({1, -1, 0}, OutsideLocateMode::Up);
    const Entity gone = put({100, 0, 0}, OutsideLocateMode::Up);
    // A fish of a scene object that is part of a crowd as well.
    World().Add(
        left,
        Engine::TypesOf<OrcaAgentTag, OrcaAgentComponent, UniqueIDComponent, SyncObjComponent, AnimLinkComponent>());
    // The first frame only prepares the leaving: the unit drops out of the crowd, and its usual
    // movement is switched off. It takes its first step in the next frame.
    Frame(1);
    EXPECT_FALSE(World().Has<OrcaAgentTag>(left));
    EXPECT_TRUE(World().Has<IgnoreMoveTag>(left));
    EXPECT_EQ(World().Get<AnimLinkComponent>(left).stateID, AnimStateID::Moving);
    Frame(1);
    // Speed 2 for one second: x goes from -1 to -3 and y stays. The unit began left of the centre,
    // so it leaves to the left, and it has turned that way too.
    EXPECT_EQ(World().Get<Engine::LocalTransform>(left).Position, Vector3(-3, 2, 0));
    EXPECT_EQ(World().Get<Engine::LocalTransform>(left).Rotation * Vector3(0, 0, 1), Vector3(-1, 0, 0));
    EXPECT_EQ(World().Get<Engine::LocalTransform>(up).Position, Vector3(1, 1, 0));
    // Frames without any time are enough here, as this unit stood outside the view from the start.
    for (int i = 0; i < 2; ++i) Frame(0);
    EXPECT_FALSE(World().Exists(gone)) << "nobody saw it";

    Vector3 last;
    // Holds the last place before the frame that destroyed the unit, so it has to lie past the
    // edge, though by less than 1.
    for (int i = 0; i < 20 && World().Exists(left); ++i, Frame(1))
        last = World().Get<Engine::LocalTransform>(left).Position;
    EXPECT_FALSE(World().Exists(left));
    EXPECT_LT(last.x, -side);
    EXPECT_GT(last.x, -side - 1);
}
