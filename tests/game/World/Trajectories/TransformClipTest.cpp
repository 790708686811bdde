/*
 * Bakes a scene object with an animation into an entity and checks that the entity repeats the
 * movement by itself. Without an animator the bake gives no clip. With one, the poses become a
 * line clip, which the trajectory systems then play in a loop.
 */
#include "game/World/Trajectories/TransformClips.h"

#include "engine/Animation/Animator.h"
#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Trajectories/LineMoves.h"
#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::SceneObject;

TEST_F(EffectTest, AnEntityGoesOnWithTheClipOfItsObject) {
    const auto lift = SceneObject::Create("Lift");
    lift->SetPosition({7, 0, 0});
    const auto bake = [&] { return Engine::Bake(World(), *lift); };
    lift->AddComponent<AnimClipAuthoring>();
    EXPECT_FALSE(World().Has<LineClipComponent>(bake()));
    lift->AddComponent<Engine::Animator>()->Player =
        Engine::AnimatorPlayer({{.Name = "Up", .Pose = [](SceneObject& object, float time) {
                                     object.SetLocalPosition({0, 30 * time, 0});
                                 }}});
    const Entity entity = bake();
    // The pose sets x to 0 when it is applied, so the object has to be back at its place after
    // baking.
    EXPECT_EQ(lift->Position(), Engine::Vector3(7, 0, 0));

    SystemGroups::Attach("TrajectoryGroup");
    float highest = 0, last = 0;
    for (int frame = 0; frame < 200; ++frame) {
        EntityWorldManager::Update(0.01f);
        const float height = PlaceOf(entity).y;
        // Height may only fall when the clip begins again, and then it has to be near the ground,
        // below 1.
        EXPECT_TRUE(height >= last || height < 1) << "up, and again from below";
        last = height;
        highest = std::max(highest, height);
    }
    EXPECT_NEAR(highest, 28, 0.5f);
}
