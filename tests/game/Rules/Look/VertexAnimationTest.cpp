/*
 * Checks which frames of an animation texture a part is told to show. A bird with one wing is
 * baked into entities, the two animation systems are stepped by hand, and the wing's vector gives
 * the current column and row, followed by the next ones.
 */
#include "game/Rules/Look/VertexAnimation.h"

#include "tests/game/World/Effects/EffectFixture.h"

using namespace Varnok;
using Engine::Make, Engine::Vector4;

TEST_F(EffectTest, PartsShowTheMomentOfTheirUnitsAnimation) {
    const auto library = Make<AnimationLibrarySO>();
    const auto run = Make<AnimationSO>("Run", AnimationData("", 30, 32, 30, 1, 4, 0)),
               rest = Make<AnimationSO>("Rest", AnimationData("", 17, 32, 32, 0.5f, 7, 0));
    library->m_AnimBooks = {Make<AnimationBookSO>(nullptr, std::vector{run, rest})};
    const auto bird = Engine::SceneObject::Create("Bird");
    Engine::SceneObject::Create("Wing", bird.Get());
    bird->AddComponent<AnimationLibraryAuthoring>()->animLibrary = library;
    bird->AddComponent<AnimationsComponentAuthoring>()->animations = {run, rest};
    const Entity entity = Engine::Bake(World(), *bird);
    Pass();

    Engine::Systems systems(World(), {""});
    systems.Attach(std::vector{Engine::SystemRow::Of<AnimationSystem>(""), Engine::SystemRow::Of<AnimatorSystem>("")});
    const auto after = [&](float seconds) {
        systems.Update(seconds);
        return Get<AnimationDataComponent>(World().Buffer<Engine::Child>(entity)[0].Value).Value;
    };
    const float frame = 1.0f / 32;
    // Run plays 30 frames a second on a texture 32 wide: 0.8 seconds are 24 frames, and 24 / 32 is
    // 0.75.
    EXPECT_EQ(after(0.8f), Vector4(0.75f, 4, 0.75f + frame, 4));
    EXPECT_EQ(after(0.16f), Vector4(0.9f, 4, frame, 4));
    // Six more frames pass the end, and the animation goes round after 29: 28.8 + 6 - 29 leaves
    // 5.8 frames.
    EXPECT_EQ(after(0.2f).x, 0.9f + 0.1875f - 29 * frame);

    World().Get<AnimationsComponent>(entity).currentName = "Rest";
    World().Get<AnimatorComponentData>(entity).animTime = 0;
    // Rest runs at half speed, so half a second is 0.5 * 32 * 0.5 = 8 frames, a quarter of the
    // width.
    EXPECT_EQ(after(0.5f), Vector4(0.25f, 7, 0.25f + frame, 7));
    // Index 0 is Run, whose row 4 now appears as the next one even though no time passes.
    World().Get<AnimatorComponentData>(entity).animNextIndex = 0;
    EXPECT_EQ(after(0).w, 4);
    World().Add<IgnoreAnimTag>(entity);
    EXPECT_EQ(after(0.5f).x, 0.25f);
}
