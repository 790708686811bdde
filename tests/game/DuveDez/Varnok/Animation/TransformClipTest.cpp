/*
 * Bakes an object with an animated position into an entity and plays the clip there with the
 * playback system. The test is one chain: each expected height follows from the time that the
 * updates before it have added up, so steps can't be moved or left out alone.
 */
#include "game/DuveDez/Varnok/Animation/TransformClips.h"

#include "engine/Animation/Animator.h"
#include "tests/game/DuveDez/Varnok/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::SceneObject;

TEST_F(EffectTest, AnEntityGoesOnWithTheClipOfItsObject) {
    const auto lift = SceneObject::Create("Lift");
    lift->SetPosition({7, 0, 0});
    const auto bake = [&] { return Engine::Bake(World(), *lift); };
    lift->AddComponent<AnimClipAuthoring>();
    // The authoring component alone gives no clip; an Animator has to be there, too.
    EXPECT_FALSE(World().Has<AnimClipComponent>(bake()));
    lift->AddComponent<Engine::Animator>()->Player =
        Engine::AnimatorPlayer({{.Name = "Up", .Pose = [](SceneObject& object, float time) {
                                     object.SetLocalPosition({0, 30 * time, 0});
                                 }}});
    const Entity entity = bake();
    // The clip's pose moves the object itself, so baking has to leave it where it was.
    EXPECT_EQ(lift->Position(), Engine::Vector3(7, 0, 0));
    EXPECT_EQ(Get<AnimClipComponent>(entity).frameCount, 29);

    Engine::Systems systems(World(), {""});
    systems.Attach(std::vector{Engine::SystemRow::Of<AnimClipPlaybackSystem>("")});
    const auto after = [&](float delta) {
        systems.Update(delta);
        return PlaceOf(entity).y;
    };
    // Each frame shows where the one before has led; a long one counts as 0.05 seconds.
    EXPECT_EQ(after(0.01f), 0);
    // The clip rises 30 per second. This shows the 0.01 seconds from before, 0.3, and the long
    // frame adds only 0.05; the next shows 0.06 seconds, 1.8.
    EXPECT_NEAR(after(1), 0.3f, 1e-4f);
    EXPECT_NEAR(after(0.04f), 1.8f, 1e-4f);
    // The tag stops the clip's time as well as the movement: afterwards the height is 3, from 0.10
    // seconds, and not 4.5.
    World().Add<IgnoreMoveTag>(entity);
    EXPECT_NEAR(after(0.05f), 1.8f, 1e-4f);
    World().Remove<IgnoreMoveTag>(entity);
    EXPECT_NEAR(after(0.05f), 3, 1e-4f);
    float highest = 0;
    for (int frame = 0; frame < 100; ++frame) highest = std::max(highest, after(0.01f));
    EXPECT_GT(highest, 26);
    EXPECT_LT(highest, 27);
}
