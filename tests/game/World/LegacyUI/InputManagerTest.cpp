/*
 * Checks who gets the pointer when things in the world, a panel over them and another owner of the
 * drag compete for it. The fixture looks from z -10 at a crate in the origin with the ground
 * behind it. Drag() plays a press, a move and a release, one tick each, and returns what was told
 * meanwhile. It empties s_told as it does so, which keeps one drag out of the expectations of the
 * next.
 */
#include "engine/App/Application.h"
#include "engine/App/WorldView.h"
#include "engine/Contacts/SceneCollider.h"
#include "engine/Input/Input.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/World/LegacyUI/InputManager.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Varnok;
using Engine::PointerButton, Engine::Vector3;
using testing::ElementsAre, testing::IsEmpty;

namespace {

std::vector<std::string> s_told;

class Crate final : public EntityBase {
public:
    // Decides whether a press on the crate becomes a drag. Without it the crate still hears of the
    // press and the release.
    bool CaptureDrag() const override { return Movable; }
    void ClickDown(Vector3) override { s_told.emplace_back("down"); }
    // Rounded, because the place has gone to the screen and back and is no longer exact.
    void ClickDrag(Vector3 place) override { s_told.push_back("drag to " + Engine::ToText(std::round(place.x))); }
    void ClickUp(Vector3) override { s_told.emplace_back("up"); }
    bool Movable = true;
};

class InputManagerTest : public ScreenTest {
protected:
    InputManagerTest() {
        EventDispatcher::Initialize();
        InputManager::Initialize();
        EventDispatcher::AddEventListener(Events::InputEvent::NullClick, [] { s_told.emplace_back("nothing"); });
        EventDispatcher::TriggerEvent(Events::InputEvent::TickOn);
        const auto camera = Engine::SceneObject::Create("Camera");
        camera->SetPosition({0, 0, -10});
        camera->AddComponent<Engine::CameraView>();
        Place("Ground", 11, {100, 100, 1}, {0, 0, 5});
        Box = Place("Crate", 13, {2, 2, 2}, {0, 0, 0})->AddComponent<Crate>();
    }
    ~InputManagerTest() override {
        InputManager::Exit();
        EventDispatcher::Exit();
        // The input belongs to the application, so a button or position left in it would reach the
        // next test.
        Engine::Application::Player() = {};
    }
    static Engine::Ref<Engine::SceneObject> Place(const char* name, int32_t layer, Vector3 size, Vector3 place) {
        const auto object = Engine::SceneObject::Create(name);
        object->Layer = layer;
        object->SetPosition(place);
        object->AddComponent<Engine::SceneCollider>()->Size = size;
        return object;
    }
    // Presses at one place and releases at the other.
    static std::vector<std::string> Drag(float from, float to) {
        Engine::Input& player = Engine::Application::Player();
        const auto at = [&](float x) {
            // Aims at a point with y and z of 0, level with the crate, so a drag to 3 is expected
            // to report 3.
            player.MovePointer(Engine::Vector2(Engine::CameraView::Main()->Current().WorldToScreen({x, 0, 0})));
        };
        const auto tick = [&] {
            // The manager has to read the input before BeginFrame() starts the next frame, or it
            // would miss the press or release just made.
            InputManager::Tick();
            player.BeginFrame();
        };
        at(from);
        player.Press(PointerButton::Left);
        tick();
        at(to);
        tick();
        player.Release(PointerButton::Left);
        tick();
        return std::exchange(s_told, {});
    }
    Engine::Ref<Crate> Box;
};

}  // namespace

TEST_F(InputManagerTest, ThePointerDragsOneThingAtATime) {
    EXPECT_THAT(Drag(0, 3), ElementsAre("down", "drag to 3", "up"));
    // The panel lies over x 3 but not over x 0. A drag that began on the crate goes on across it,
    // while a press that begins on it tells nothing, not even an empty click.
    const auto panel = Show("<Image name='Panel' at='fill' margin='760,0,0,0'/>");
    EXPECT_THAT(Drag(0, 3), ElementsAre("down", "drag to 3", "up"));
    EXPECT_THAT(Drag(3, 3), IsEmpty());
    panel->DestroyNow();
    Box->Movable = false;
    EXPECT_THAT(Drag(0, 3), ElementsAre("down", "up"));
    // The ground is still under the pointer here, and yet this counts as a click on nothing.
    EXPECT_THAT(Drag(4, 4), ElementsAre("nothing"));

    const auto camera = Engine::SceneObject::Create("Another owner");
    int ended = 0;
    InputManager::RegisterDragOffed([&] { ++ended; });
    // While another owner has the drag, the crate hears nothing even when it is pressed. The
    // release ends that drag and calls the function registered above once.
    InputManager::DragOn(camera);
    EXPECT_THAT(Drag(0, 3), IsEmpty());
    EXPECT_FALSE(InputManager::IsDragging());
    EXPECT_EQ(ended, 1);
    EXPECT_THAT(Drag(0, 0), ElementsAre("down", "up"));
    // An ordinary press on the crate doesn't call the function again.
    EXPECT_EQ(ended, 1);
}
