/*
 * Follows on-screen sticks from the finger to what they steer: a direction sent as an event, a
 * target for units on the screen, or a controller in the scene. The fixture listens to the events
 * and keeps the last direction in Way and the number of stops in Stops. Fingers come from Player,
 * from the application's input where several touches matter, or from SDL events where a mouse
 * comes along. Mostly a frame passes between a move and the look at the direction.
 */
#include "game/World/LegacyUI/Joysticks.h"

#include "engine/App/Application.h"
#include "engine/Render/Window.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Weapons/ShootParameters.h"
#include "game/World/Movement/DestinationManager.h"
#include "game/World/Units/PlayerController.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "tests/engine/UI/ScreenFixture.h"

#include <SDL2/SDL_events.h>

using namespace Varnok;
using Engine::Vector2, Engine::Vector3;

namespace {

// The base stands at 500, 500 and has a radius of 100.
class JoystickTest : public ScreenTest {
protected:
    JoystickTest() {
        EventDispatcher::Initialize();
        EventDispatcher::AddEventListener(Events::JoystickEvent::Movement, [this](Vector3 way) { Way = way; });
        // Clears the direction too, so a Way of zero can mean a stop as well as a stick in its
        // middle.
        EventDispatcher::AddEventListener(Events::JoystickEvent::Stop, [this] { Way = {}, ++Stops; });
    }
    ~JoystickTest() override { EventDispatcher::Clear(); }
    // Replaces the stick by one with the given fields. The old one goes first, or two would answer
    // the same finger. The base and its knob take no hits, so that a finger on them reaches the
    // image that fills the screen.
    void Stick(const std::string& fields) {
        if (Shown) Shown->DestroyNow();
        Shown =
            Show(("<Image name='Stick' at='fill'><UIEventVariableJoystick m_Background='./Base' m_Handle='./Base/Knob' "
                  + fields
                  + "/><Image name='Base' at='bottom left' margin='400' size='200,200' TakesHits='false'>"
                    "<Image name='Knob' at='centre middle' size='20,20' TakesHits='false'/></Image></Image>")
                     .c_str());
        Frames(1);
    }
    Engine::Ref<Engine::SceneObject> Shown;
    Vector3 Way{};
    int Stops = 0;
};

}  // namespace

TEST_F(JoystickTest, AFingerSteers) {
    // Way is the drag divided by the radius of 100: 50 gives 0.5, and 300 is cut to 1. A dead zone
    // of 0.2 swallows 15, which is 0.15. With both fast fields the nearest eighth of a turn
    // counts: (30, 90) lies at about 72 degrees and becomes straight up, while a diagonal has 1 in
    // both parts and so is longer than 1. In the last two rows the finger is 300 and 250 from its
    // press, beyond the radius, so the stick is at its full 1.
    const struct {
        const char* Fields;
        Vector2 Press, Drag;  // from the middle of the base
        Vector3 Way;
    } cases[] = {
        {"", {0, 0}, {50, 0}, {0.5f, 0, 0}},
        {"", {0, 0}, {12, 0}, {0.12f, 0, 0}},
        {"", {0, 0}, {0, -300}, {0, -1, 0}},  // never more than 1
        {"m_Deadzone='0.2'", {0, 0}, {15, 0}, {0, 0, 0}},
        {"m_Axis='Horizontal'", {0, 0}, {50, 80}, {0.5f, 0, 0}},
        {"m_FastH='true' m_FastV='true'", {0, 0}, {30, 90}, {0, 1, 0}},  // one of eight directions
        {"m_FastH='true' m_FastV='true'", {0, 0}, {-70, 70}, {-1, 1, 0}},
        {"m_Plane='XZ'", {0, 0}, {50, 50}, {0.5f, 0, 0.5f}},
        {"m_Mode='Floating'", {700, 100}, {750, 100}, {0.5f, 0, 0}},  // it comes to the finger,
        {"m_Mode='Movement'", {700, 100}, {1000, 100}, {1, 0, 0}},    // and follows it,
        {"m_Mode='Movement'", {700, 100}, {950, 100}, {1, 0, 0}},
    };
    for (const auto& [fields, press, drag, way] : cases) {
        Stick(fields);
        Player.Press(Vector2(500, 500) + press);
        Player.Move(Vector2(500, 500) + drag);
        Frames(1);
        EXPECT_LT(glm::length(Way - way), 0.001f) << fields << " " << drag.x;
        // The direction is also stored for those who ask instead of listening.
        EXPECT_EQ(PlayerSelfDatabase::joystickDir, Way);
        // Set back just before the release, so exactly the stop of that release is counted.
        Stops = 0;
        Player.Release();
        EXPECT_EQ(Stops, 1) << fields;
    }
    // so that the way back is short.
    Stick("m_Mode='Movement'");
    Player.Press({500, 500});
    // At 900 the finger is 400 from the base, which follows until it is 100 behind, at 800. Going
    // back to 800 puts the finger on its middle, so the direction is zero.
    Player.Move({900, 500});
    Player.Move({800, 500});
    Frames(1);
    EXPECT_LT(glm::length(Way), 0.01f);
    Player.Release();
}

// Before each first finger, SDL tells of a mouse that does the same.
TEST_F(JoystickTest, AFingerSteersAndStopsThoughAMouseComesWithIt) {
    Engine::Window window({.Title = "Test", .Size = {1920, 1080}, .Offscreen = true});
    ASSERT_TRUE(window.IsOpen()) << window.Problem();
    Stick("m_Mode='Movement'");
    Engine::Input& player = Engine::Application::Player();
    // The events are read after BeginFrame() and before the scene runs, so the stick sees them in
    // the same frame. A count of 0 runs nothing and leaves the events waiting.
    const auto frames = [&](int count) {
        while (count-- > 0) {
            player.BeginFrame();
            window.ReadEvents(player);
            Frames(1);
        }
    };
    // Sends the mouse event and then the finger event for one place. SDL counts y from the top, so
    // 300 becomes 780 for the mouse. A finger is given in fractions of the window, here 300 / 1920
    // across and 1 - 300 / 1080 down.
    const auto happens = [&](uint32_t mouseType, uint32_t fingerType, Vector2 place) {
        SDL_Event mouse{}, finger{};
        mouse.type = mouseType;
        // SDL_Event is a union with this field at the same place in button and motion events, so
        // one assignment serves both.
        mouse.button.which = SDL_TOUCH_MOUSEID;  // as in a motion
        mouse.button.button = SDL_BUTTON_LEFT;
        const int x = int(place.x), y = 1080 - int(place.y);
        mouseType == SDL_MOUSEMOTION ? (mouse.motion.x = x, mouse.motion.y = y)
                                     : (mouse.button.x = x, mouse.button.y = y);
        finger.type = fingerType;
        finger.tfinger.x = place.x / 1920;
        finger.tfinger.y = 1 - place.y / 1080;
        for (SDL_Event* event : {&mouse, &finger}) ASSERT_EQ(SDL_PushEvent(event), 1);
    };
    // With 0 the press and both motions arrive in one frame, with 3 the press has been dealt with
    // before the finger moves.
    for (const int framesBetween : {0, 3}) {
        happens(SDL_MOUSEBUTTONDOWN, SDL_FINGERDOWN, {300, 300});
        frames(framesBetween);
        // The last motion ends 200 from the press, twice the radius, so the stick has to be at its
        // full 1 to the right.
        for (const float x : {350.f, 500.f}) happens(SDL_MOUSEMOTION, SDL_FINGERMOTION, {x, 300});
        frames(3);
        EXPECT_LT(glm::length(Way - Vector3(1, 0, 0)), 0.01f) << "he doesn't run";
        happens(SDL_MOUSEBUTTONUP, SDL_FINGERUP, {500, 300});
        frames(3);
        EXPECT_EQ(Way, Vector3()) << "he runs on by himself";
    }
}

TEST_F(JoystickTest, AFingerThatRestsLeavesTheStickToTheOneThatMoves) {
    Stick("m_Mode='Movement' m_Deadzone='0.12'");
    Engine::Input& player = Engine::Application::Player();
    // Each call is one frame of input, so what the fingers do comes to the stick one after the
    // other.
    const auto frame = [&](auto play) {
        player.BeginFrame();
        play();
        Frames(1);
    };
    constexpr int64_t Resting = 1, Thumb = 2, Stray = 3;
    const Vector2 palm(1500, 200), thumb(300, 300);
    frame([&] { player.BeginTouch(Resting, palm); });
    frame([&] { player.BeginTouch(Thumb, thumb); });
    frame([&] { player.BeginTouch(Stray, {900, 900}); });
    frame([&] { player.EndTouch(Stray); });
    // The base is 200 wide and still stands about the first finger. Neither the later presses nor
    // the end of the stray one has moved it.
    EXPECT_EQ(Shown->Find("Base")->GetComponent<Engine::Rectangle>()->WorldCorners()[0].x, palm.x - 100);
    // The thumb is the first to move far enough, 0.5 against a dead zone of 0.12, and so takes the
    // stick over. The direction is measured from its own press and not from the palm.
    frame([&] { player.MoveTouch(Thumb, thumb + Vector2(0, 50)); });
    EXPECT_LT(glm::length(Way - Vector3(0, 0.5f, 0)), 0.01f) << "from where the thumb was pressed";
    // Who steers keeps it.
    frame([&] { player.MoveTouch(Resting, palm + Vector2(90, 0)); });
    frame([&] { player.EndTouch(Resting); });
    // The palm has moved by 90, well past the dead zone, and then been lifted. Neither changes the
    // direction or stops the stick.
    EXPECT_LT(glm::length(Way - Vector3(0, 0.5f, 0)), 0.01f);
    frame([&] { player.EndTouch(Thumb); });
    EXPECT_EQ(Way, Vector3());
    player.BeginFrame();
}

TEST_F(JoystickTest, AStickSendsUnitsOverTheScreen) {
    Shown = Show(
        "<Image name='Stick' at='fill'><UIBoidTargetJoystick m_Background='./Base' m_Prompt='./Base/Arrow'/>"
        "<Image name='Base' at='bottom left' margin='400' size='200,200' TakesHits='false'>"
        "<Object name='Arrow' at='centre middle' size='0,0'/></Image></Image>");
    Frames(1);
    const auto arrow = Shown->Find("Base/Arrow");
    // The expected places below fit a curve that gives back the value it gets, so the push of the
    // stick is directly the share of the way to the edge.
    Shown->GetComponent<UIBoidTargetJoystick>()->m_Curve = {{0, 0, 1, 1}, {1, 1, 1, 1}};
    // The target starts from the middle of the screen at (960, 540): half a push to the right adds
    // half of 960 and gives 1440. Diagonals are stretched so that a full one reaches the corner.
    // (50, 50) has a length of 0.707, which takes it 0.707 of the way across and up instead of
    // half.
    const struct {
        Vector2 Drag;
        Vector3 Place;
    } cases[] = {{{50, 0}, {1440, 540, 0}},
                 {{0, -300}, {960, 0, 0}},
                 {{0, 300}, {960, 1080, 0}},
                 {{50, 50}, {960 + 480 * 1.414f, 540 + 270 * 1.414f, 0}},
                 {{-100, 100}, {960 * 0.00015f, 1080 - 540 * 0.00015f, 0}}};  // into the corner
    for (const auto& [drag, place] : cases) {
        Player.Press({500, 500});
        Player.Move(Vector2(500, 500) + drag);
        Frames(1);
        EXPECT_LT(glm::length(DestinationManager::GetTarget() - place), 0.1f) << drag.x;
        // The arrow lies with its right side away from the drag, hence the minus sign.
        EXPECT_LT(glm::distance(Vector2(-arrow->Right()), glm::normalize(drag)), 0.001f) << "the arrow";
        Player.Release();
    }
    // The target is static and would otherwise stay set for later tests.
    DestinationManager::ResetTarget();
}

TEST_F(JoystickTest, AStickMovesTheControllerOfATestScene) {
    const auto object = Engine::SceneObject::Create("Player");
    // The controller gets its parameters and its speed before it becomes active.
    object->SetActive(false);
    const auto player = object->AddComponent<PlayerController>();
    for (int i = 0; i < 3; ++i) player->m_Parameters.push_back(object->AddComponent<ShootParameters>());
    player->m_MoveSpeed = 10;
    object->SetActive(true);
    Shown = Show(
        "<Image name='Stick' at='fill'><UIOrcaJoystick m_Plane='YZ' m_Background='./Base'/>"
        "<Image name='Base' at='bottom left' margin='400' size='200,200' TakesHits='false'/></Image>");
    Player.Press({500, 500});
    Player.Move({560, 500});
    Frames(64);
    // The z of 10 is what a speed of 10 gives in one second, though the stick is pushed by 60 of
    // 100. The push gives the direction and doesn't slow the player down.
    EXPECT_NEAR(object->Position().z, 10, 0.2f) << "to the right is along z";
    Player.Release();
    Frames(64);
    // Another 64 frames without a finger must not carry the player any further.
    EXPECT_NEAR(object->Position().z, 10, 0.2f);

    Show(
        "<Object name='Panel' at='top right' size='400,100'><UIOrcaRoot/><Text name='Current' size='60,60'/>"
        "<Button name='Next' at='left' size='100,60'/><Button name='Quit' at='right' size='100,60'/></Object>");
    std::string seen;
    // The text is read before each click, so the first 0 is the weapon at the start. With three
    // parameters the third click leads from 2 back to 0.
    for (int i = 0; i < 4; ++i) {
        seen += Player.Text("Panel/Current");
        Player.Click("Panel/Next");
    }
    EXPECT_EQ(seen, "0120");
}
