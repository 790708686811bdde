/*
 * Runs a flock that is driven by a scene component and judges it by the positions in its fish
 * buffer. The fixture fills in the component while its object is inactive, and Begin activates it,
 * so whatever a test sets before Begin, such as the count, is in place when the flock starts.
 * Frames moves time on, with 60 frames taken as one second.
 */
#include "game/Fishery/Swarms/BoidController.h"

#include "tests/engine/Scene/SceneFixture.h"

using namespace Varnok;
using Engine::SceneObject, Engine::Vector3;

namespace {

class BoidControllerTest : public SceneTest {
protected:
    BoidControllerTest() {
        m_object->SetActive(false);
        Swarm = m_object->AddComponent<BoidController>();
        Swarm->m_CellPicture = "Fishery/Fish/Sardine.png";
        Swarm->m_Target = Target;
        Swarm->m_FollowSpeed = 20;
        Swarm->m_MoveAxis = BoidMovementAxis::XY;
    }
    void Begin() { m_object->SetActive(true); }
    // Divides by the size of the buffer, so it needs a flock that has begun and has fish.
    Vector3 Middle() const {
        Vector3 sum{};
        for (const FishData& fish : Swarm->Gpu().FishBuffer) sum += fish.position;
        return sum / static_cast<float>(Swarm->Gpu().FishBuffer.size());
    }

    Engine::Ref<SceneObject> Target = SceneObject::Create("Target"), m_object = SceneObject::Create("Swarm");
    Engine::Ref<BoidController> Swarm;
};

}  // namespace

TEST_F(BoidControllerTest, ItsRecordsSwimToTheTargetInTheirPlane) {
    Swarm->m_CellCount = 300;
    Begin();
    // The target lies 7 outside the plane on purpose: the flock has to reach its x and y and still
    // keep z at 0.
    Target->SetPosition({60, 0, 7});
    Frames(60 * 20);
    EXPECT_LT(glm::distance(Middle(), Vector3(60, 0, 0)), 10);
    for (const FishData& fish : Swarm->Gpu().FishBuffer) EXPECT_EQ(fish.position.z, 0);
    Engine::SpriteList shown;
    Swarm->Draw(shown);
    ASSERT_EQ(shown.Size(), 300u);
    EXPECT_EQ(Vector3(shown[7].World[3]), Swarm->Gpu().FishBuffer[7].position);
}

TEST_F(BoidControllerTest, ItKeepsOutOfCollidersAndTakesAnotherCount) {
    const auto rock = SceneObject::Create("Rock")->AddComponent<Engine::SceneCollider>();
    rock->Round = true;
    rock->Size = {16, 16, 16};
    rock->Object().SetPosition({30, 0, 0});
    Begin();
    Swarm->AddCollider(rock);
    Target->SetPosition({60, 0, 0});
    int in = 0;
    for (int i = 0; i < 600; ++i) {
        Frames(1);
        // Adds one for each fish in each frame that is nearer than 4 to the rock's middle. With
        // 100 fish and 600 frames, the limit of 600 is one in a hundred.
        for (const FishData& fish : Swarm->Gpu().FishBuffer) in += glm::distance(fish.position, {30, 0, 0}) < 4;
    }
    EXPECT_LT(in, 600) << "of 60,000";

    // Both counts arrive before the next frame, and the later one has to win.
    Swarm->SetCount(0);
    Swarm->SetCount(257);
    Frames(1);
    EXPECT_EQ(Swarm->Gpu().FishBuffer.size(), 257u);
    Swarm->SetCount(30);
    Frames(2);
    EXPECT_EQ(Swarm->Gpu().FishBuffer.size(), 257u) << "every five seconds at most";
    rock->Object().DestroyNow();
    // Six seconds outlast the wait of five, so the 30 asked for earlier is taken now.
    Frames(60 * 6);
    EXPECT_EQ(Swarm->Gpu().FishBuffer.size(), 30u);
    EXPECT_EQ(Swarm->Gpu().CollisionCount, 0);
}
