/*
 * Checks the components that move scene objects along lines or across the screen. Each test puts a
 * mover into a scene with a camera, starts it with callbacks and runs frames of a known length.
 * The callbacks write words into one string, so a single comparison shows which were called, how
 * often and in what order. Timers are static and are cleared when the fixture goes.
 */
#include "engine/App/WorldView.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Trajectories/LineActuators.h"
#include "game/World/Trajectories/ScreenMovers.h"
#include "tests/engine/Scene/SceneFixture.h"

using namespace Varnok;
using Engine::SceneObject, Engine::Vector3;

namespace {

// The screen shows 40 in height.
class ActuatorTest : public SceneTest {
protected:
    ActuatorTest() {
        const auto camera = SceneObject::Create("Camera");
        camera->SetPosition({0, 0, -10});
        // Size is half the height, so with the camera at y 0 the edges are at -20 and 20.
        camera->AddComponent<Engine::CameraView>()->Size = 20;
        camera->AddComponent<CameraCenterLocator>();
    }
    ~ActuatorTest() override { TimerManager::Clear(); }
    template <class T>
    static Engine::Ref<T> Put(Vector3 place) {
        const auto object = SceneObject::Create("Mover");
        object->SetPosition(place);
        return object->AddComponent<T>();
    }
    // The callback keeps the fixture and the pointer to the word, so both have to outlive the
    // mover; literals do.
    std::function<void()> Tell(const char* word) {
        return [this, word] { m_told += word; };
    }
    std::string m_told;
};

// Up to y 10 and back down to its start, which makes a length of 20.
LineRef Hill() {
    return std::make_shared<LineSingle>(0, 20.0f, std::vector<Vector3>{{0, 0, 0}, {0, 10, 0}, {0, 0, 0}});
}

}  // namespace

TEST_F(ActuatorTest, OnceAlongALineAndTold) {
    const auto mover = Put<LineOnceMoveActuator>({0, 0, 5});
    // The line lies at z 0; the offset keeps the mover at z 5.
    mover->SetLineOffset({0, 0, 5});
    mover->SetLineData(Hill());
    mover->SetMoveSpeed(5);
    mover->RunOnce(Tell("arrived"));
    Frames(1, 1);
    EXPECT_EQ(mover->Object().Position(), Vector3(0, 5, 5));
    // Five seconds at speed 5 would be 25 on a line of 20, so the mover has to stop at the end and
    // tell it once.
    Frames(4, 1);
    EXPECT_EQ(mover->Object().Position(), Vector3(0, 0, 5));
    EXPECT_EQ(m_told, "arrived");
}

TEST_F(ActuatorTest, HighAndLowAreToldOnceInAWhile) {
    const auto mover = Put<LineHighLowMoveActuator>({});
    // Low is below 4 and high above 6. The gap keeps a mover between the two from being told as
    // both.
    mover->m_HighY = 6;
    mover->m_LowY = 4;
    mover->m_HighInterval = mover->m_LowInterval = 3000;
    mover->SetLineData(Hill());
    mover->Run(Tell("high "), Tell("low "));
    for (int second = 0; second < 48; ++second) {
        // Halfway through the mover is sent off; until then it ends high, afterwards low.
        if (second == 24) mover->MoveOff();
        Frames(1, 1);
        TimerManager::Tick();
    }
    EXPECT_EQ(m_told, "low high high high low low low ");
}

TEST_F(ActuatorTest, DecorationKnowsTheEdgesOfTheScreen) {
    const auto stone = Put<RandomFallMoveActuator>({-15, 0, 0});
    stone->RunFall(Tell("down "));
    Frames(300);
    EXPECT_EQ(m_told, "down ");
    EXPECT_LT(stone->Object().Position().y, -15);
    // It starts left of the middle, so falling towards it means that x grows.
    EXPECT_GT(stone->Object().Position().x, -15) << "towards the middle";

    const auto bird = Put<RandomUpMoveActuator>({0, -10, 0});
    bird->m_ReturnDelay = 0;
    bird->RunUp(Tell("up "), Tell("back "));
    float highest = 0;
    for (int i = 0; i < 600; ++i) {
        Frames(1);
        TimerManager::Tick();
        highest = std::max(highest, bird->Object().Position().y);
    }
    // The word of the stone is still in the string, because the whole test shares it.
    EXPECT_EQ(m_told, "down up back ");
    EXPECT_GT(highest, 18);

    const auto ball = Put<BounceMoveActuator>({});
    // Equal ends leave no chance in the speed, so the ball surely reaches both edges within the
    // frames below.
    ball->m_SpeedRange = {50, 50};
    ball->OnBorrow();
    float least = 0, most = 0;
    for (int i = 0; i < 300; ++i) {
        Frames(1);
        least = std::min(least, ball->Object().Position().y);
        most = std::max(most, ball->Object().Position().y);
    }
    EXPECT_NEAR(least, -20, 1);
    EXPECT_NEAR(most, 20, 1);
}
