/*
 * Checks how the camera manager finds and uses the main camera, and how two followers move it. The
 * fixture puts a camera at z = -10, and the expected positions are worked out from there. The last
 * test goes through the entity world: a system of the battle group passes the tagged entity's
 * place on to the follower.
 */
#include "engine/App/Application.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Input/Input.h"
#include "game/DuveDez/Varnok/Scenes/CameraFollow.h"
#include "game/DuveDez/Varnok/Scenes/CameraManager.h"
#include "game/DuveDez/Varnok/World/EntityWorldManager.h"
#include "game/DuveDez/Varnok/World/SystemGroups.h"
#include "tests/engine/Scene/SceneFixture.h"

using namespace Varnok;
using Engine::Ref;
using Engine::SceneObject;
using Engine::Vector3;

namespace {

class CameraTest : public SceneTest {
protected:
    CameraTest() {
        Camera->SetLocalPosition({0, 0, -10});
        Camera->AddComponent<Engine::CameraView>();
    }
    const Ref<SceneObject> Camera = SceneObject::Create("Main Camera");
};

}  // namespace

TEST_F(CameraTest, TheManagerSeesThroughTheMainCameraAndManagesWithoutOne) {
    // The manager now holds no camera. The first WithinViewport finds it again, so the check for
    // its absence has to come before that call.
    CameraManager::UnsetMainCamera();
    EXPECT_FALSE(CameraManager::ExistMainCamera());
    // The upper edge of the view is at height 5 and still counts as inside.
    EXPECT_TRUE(CameraManager::WithinViewport({0, 5, 0}));
    EXPECT_FALSE(CameraManager::WithinViewport({0, 5.1f, 0}));
    // This point lies behind the camera, which stands at z = -10.
    EXPECT_FALSE(CameraManager::WithinViewport({0, 0, -11}));
    EXPECT_TRUE(CameraManager::ExistMainCamera());
    const Vector3 centre(Engine::Vector2(Engine::Application::ScreenSize()) / 2.0f, 0);
    EXPECT_EQ(CameraManager::ClickRay(centre).Origin, Vector3(0, 0, -4.7f));

    Camera->DestroyNow();
    EXPECT_FALSE(CameraManager::MainCamera());
    // With no camera left nothing is in view and the ray is zero; neither call may fail.
    EXPECT_FALSE(CameraManager::WithinViewport({0, 0, 0}));
    EXPECT_EQ(CameraManager::ClickRay().Direction, Vector3());
}

TEST_F(CameraTest, ItKeepsItsDistanceFromWhatItFollows) {
    const auto target = SceneObject::Create("Hero");
    target->SetPosition({5, 0, 0});
    const auto follow = Camera->AddComponent<CameraFollow>();
    // The distance is taken here: camera (0, 0, -10) less target (5, 0, 0) gives (-5, 0, -10).
    // With the target at (7, 1, 0) the camera belongs at (2, 1, -10).
    follow->Follow(target, true);
    target->SetPosition({7, 1, 0});
    Frames(8);
    // With smoothing, eight frames bring it only part of the way to x = 2.
    EXPECT_GT(Camera->Position().x, 0.1f);
    EXPECT_LT(Camera->Position().x, 1);
    follow->m_Smooth = false;
    Frames(1);
    EXPECT_EQ(Camera->Position(), Vector3(2, 1, -10));
    // Once its target is gone, the camera stays where it was.
    target->DestroyNow();
    Frames(1);
    EXPECT_EQ(Camera->Position(), Vector3(2, 1, -10));
}

TEST_F(CameraTest, TheBattleTellsItWhereTheTaggedEntityIs) {
    // Without smoothing the camera is at its goal at once, so the position can be compared
    // exactly.
    Camera->AddComponent<CameraEntityFollow>()->m_Smooth = false;
    EntityWorldManager::Initialize();
    SystemGroupManager::AddSystem(SystemGroupManager::Classify::Battle);
    Engine::World& world = EntityWorldManager::World();
    const Engine::Entity entity = world.Create();
    Engine::LocalTransform place;
    place.Position = {3, 4, 0};
    world.Add(entity, place);
    world.Add(entity, CameraFollowComponent{{0, 1, 0}});
    world.Add<CameraFollowTag>(entity);
    Frames(2);
    EXPECT_EQ(Camera->Position(), Vector3(2, 7, -100));
    EntityWorldManager::Exit();
}
