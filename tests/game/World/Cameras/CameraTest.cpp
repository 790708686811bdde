/*
 * Drives one camera object through whole frames and compares where it ends up. The fixture
 * supplies the camera, ten units in front of the origin, and each test adds the component it
 * needs: following an object, following a tagged entity, dragging and zooming, or placing things
 * by the screen. Expected values are exact where a movement has ended or smoothing is off, and
 * ranges where it is still under way.
 */
#include "engine/App/Application.h"
#include "engine/Core/Format.h"
#include "engine/Ecs/Transforms.h"
#include "engine/Input/Input.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Cameras/CameraFollow.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/LegacyUI/CameraInertiaMove.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/SystemGroups.h"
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
    CameraManager::UnsetMainCamera();
    EXPECT_FALSE(CameraManager::ExistMainCamera());
    // The upper edge at y = 5 still counts as inside; 5.1 is above it, and z = -11 is behind the
    // camera.
    EXPECT_TRUE(CameraManager::WithinViewport({0, 5, 0}));
    EXPECT_FALSE(CameraManager::WithinViewport({0, 5.1f, 0}));
    EXPECT_FALSE(CameraManager::WithinViewport({0, 0, -11}));
    // The calls to WithinViewport have found the camera again, although it was unset and nobody
    // set it.
    EXPECT_TRUE(CameraManager::ExistMainCamera());
    const Vector3 centre(Engine::Vector2(Engine::Application::ScreenSize()) / 2.0f, 0);
    EXPECT_EQ(CameraManager::ClickRay(centre).Origin, Vector3(0, 0, -4.7f));

    Camera->DestroyNow();
    EXPECT_FALSE(CameraManager::MainCamera());
    EXPECT_FALSE(CameraManager::WithinViewport({0, 0, 0}));
    EXPECT_EQ(CameraManager::ClickRay().Direction, Vector3());
}

TEST_F(CameraTest, ItKeepsItsDistanceFromWhatItFollows) {
    const auto target = SceneObject::Create("Hero");
    target->SetPosition({5, 0, 0});
    const auto follow = Camera->AddComponent<CameraFollow>();
    // The distance to keep is the one at this moment: (0, 0, -10) - (5, 0, 0) = (-5, 0, -10). With
    // the target at (7, 1, 0) the camera therefore belongs at (2, 1, -10), and eight smoothed
    // frames cover less than half of that way.
    follow->Follow(target, true);
    target->SetPosition({7, 1, 0});
    Frames(8);
    EXPECT_GT(Camera->Position().x, 0.1f);
    EXPECT_LT(Camera->Position().x, 1);
    follow->m_Smooth = false;
    Frames(1);
    EXPECT_EQ(Camera->Position(), Vector3(2, 1, -10));
    target->DestroyNow();
    // Without its target the camera stays where it was.
    Frames(1);
    EXPECT_EQ(Camera->Position(), Vector3(2, 1, -10));
}

TEST_F(CameraTest, TheBattleTellsItWhereTheTaggedEntityIs) {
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
    CameraEntityFollow::Instance()->GroundHeight = 20;  // of which it sees half
    Frames(2);
    EXPECT_EQ(Camera->Position(), Vector3(2, 5, -100));
    // The fixture knows nothing of the entity world, so the test has to end it itself. The checks
    // above don't abort, so this line is reached even if they fail.
    EntityWorldManager::Exit();
}

TEST_F(CameraTest, ThePlayerDragsAndZoomsWithinLimits) {
    // 72 pixels are one unit of the ground.
    Camera->SetLocalPosition({0, 10, 0});
    Camera->SetLocalAngles({90, 0, 0});
    const auto view = Camera->GetComponent<Engine::CameraView>();
    const auto move = Camera->AddComponent<CameraInertiaMove>();
    Engine::Input& player = Engine::Application::Player();
    // The input's next frame begins after the components have run, so they still see what the test
    // has just pressed or turned.
    const auto frame = [&] {
        Frames(1);
        player.BeginFrame();
    };
    const auto drag = [&](Engine::Vector2 to) {
        player.MovePointer({640, 360});
        player.Press(Engine::PointerButton::Left);
        frame();
        player.MovePointer(to);
        frame();
        // Read while the button is down, because the camera goes on gliding after the release.
        const Vector3 place = Camera->Position();
        player.Release(Engine::PointerButton::Left);
        frame();
        return place;
    };
    EXPECT_EQ(drag({640 + 72, 360}), Vector3(0, 10, 0));
    move->MoveOn();
    // The ground sticks to the pointer, so the camera goes the other way: 72 pixels right and 144
    // up make -1 in x and -2 in z.
    EXPECT_EQ(drag({640 + 72, 360 + 144}), Vector3(-1, 10, -2));
    Frames(70);
    const Vector3 glided = Camera->Position();
    EXPECT_LT(glided.x, -1.1f);
    // The glide has to come to a full stop, so five more frames change nothing.
    Frames(5);
    EXPECT_EQ(Camera->Position(), glided);
    // Each drag is 630 pixels or 8.75 units, nearly 44 in all, but the limit holds the camera at
    // -10.
    for (int i = 0; i < 5; ++i) drag({1270, 360});
    Frames(70);
    EXPECT_EQ(Camera->Position().x, -10);

    view->Size = 15;
    player.Wheel.y = 1;
    frame();
    EXPECT_NEAR(view->Size, 14.8f, 1e-4f);
    // One step of the wheel took 0.2 off the size; a thousand would make it negative, and it stops
    // at 10.
    player.Wheel.y = 1000;
    frame();
    EXPECT_EQ(view->Size, 10);
}

TEST_F(CameraTest, TheScreenDefinesPlaces) {
    Camera->AddComponent<CameraCenterLocator>();
    const auto view = Camera->GetComponent<Engine::CameraView>();
    const auto world = [&](float x, float y) { return view->Current().ScreenToWorld({x, y, 10}); };
    // Whole pixels as text keep rounding errors of the way to the world and back out of the
    // comparison.
    const auto pixels = [&](Vector3 place) {
        const Vector3 point = view->Current().WorldToScreen(place);
        return Engine::Format("{0:F0} {1:F0} {2:F0}", point.x, point.y, point.z);
    };
    using Locator = CameraCenterLocator;
    const Vector3 point = world(300, 500);
    // The screen is 1280 by 720 here. LocatePosition moves a point 20 pixels beyond the chosen
    // edge, as in 720 + 20 = 740, but leaves one alone that is outside already. LocateSymmetry
    // doesn't mirror: it shifts by half a screen, 300 + 640 = 940 and 500 - 360 = 140.
    const struct {
        Vector3 Place;
        const char* Expected;
    } cases[] = {
        {Locator::LocatePosition(point, OutsideLocateMode::Up), "300 740 10"},
        {Locator::LocatePosition(point, OutsideLocateMode::Down), "300 -20 10"},
        {Locator::LocatePosition(point, OutsideLocateMode::Left), "-20 500 10"},
        {Locator::LocatePosition(world(-5, 500), OutsideLocateMode::Up), "-5 500 10"},
        {Locator::LocateSymmetry(point, SymmetryMode::Horizontal), "940 500 10"},
        {Locator::LocateSymmetry(point, SymmetryMode::Vertical), "300 140 10"},
        {Locator::LocateSymmetry(world(640, 500), SymmetryMode::Horizontal), "645 500 10"},
        {Locator::LocateCenter(7), "640 360 7"},
    };
    for (const auto& one : cases) EXPECT_EQ(pixels(one.Place), one.Expected);
    const Engine::Vector4 seen = Locator::LocateBoundary(point, 0.1f, 0.6f);
    EXPECT_EQ(pixels({seen.x, seen.z, 0}), "128 324 10");
    // The place is random, hence the repetition. In x it is fixed at 1280 + 30 = 1310; in y it
    // keeps 100 pixels away from the point's 500, less a little for rounding.
    for (int i = 0; i < 20; ++i) {
        const Vector3 place = Locator::RandomOffscreen(point, 30, OffscreenDirection::Right, 100);
        const Vector3 shown = view->Current().WorldToScreen(place);
        EXPECT_NEAR(shown.x, 1310, 0.1f);
        EXPECT_GT(std::abs(shown.y - 500), 99.9f);
    }
}
