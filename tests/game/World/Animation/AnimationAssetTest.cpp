/*
 * Checks how animations are baked into maps of corner positions, how map names are read back and
 * how books and libraries report what doesn't fit. The fixture builds a triangle on one bone whose
 * height equals the clip's time, so each expected position can be worked out by hand. Errors are
 * collected from the log and compared as text.
 */
#include "game/World/Animation/AnimationAssets.h"

#include <gtest/gtest.h>

#include "game/World/Animation/AnimationBakers.h"
#include "tests/engine/Scene/SceneFixture.h"
#include "tests/LogLines.h"

using namespace Varnok;
using Engine::Make, Engine::Vector2, Engine::Vector3;

namespace {

// A triangle on one bone, which rises.
class AnimationAssetTest : public SceneTest {
protected:
    AnimationAssetTest() {
        const auto bone = Engine::SceneObject::Create("Bone", Bird.Get());
        const auto mesh = Make<Engine::Mesh>();
        mesh->Positions = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
        mesh->Indices = {0, 1, 2};
        const auto renderer = Bird->AddComponent<Engine::SkinnedMeshRenderer>();
        renderer->Bones = {{bone, Engine::Matrix4(1)}};
        renderer->Parts = {
            {Make<Engine::Material>("bird"), mesh, std::vector<Engine::SkinnedMeshRenderer::BoneWeight>(3)}};
        // Away from the origin, so that a map holding world positions instead of the bird's own
        // would show an extra 50.
        Bird->SetPosition({50, 0, 0});
    }
    // The bone's height is the time in seconds: at 1.5 s each corner stands 1.5 higher.
    static Engine::AnimatorClip Rise(const char* name, float length) {
        return {.Name = name, .Length = length, .Pose = [](Engine::SceneObject& bird, float time) {
                    bird.Child(0).SetLocalPosition({0, time, 0});
                }};
    }
    const Engine::Ref<Engine::SceneObject> Bird = Engine::SceneObject::Create("Bird");
    LogLines Errors{Engine::LogKind::Error};
};

}  // namespace

TEST_F(AnimationAssetTest, MapsHoldWhereEachCornerStandsInEachFrame) {
    // At 2 frames a second, 2.5 s give 5 frames, as the name below says.
    const auto baked = AnimationTextureBaker::Bake(*Bird, {Rise("Fly Up", 2.5f), Rise("Hop", 1)}, false, 2, 2, 1);
    ASSERT_EQ(baked.positionMaps.size(), 2u);
    const Engine::PositionMap& map = *baked.GetMainPosMap();
    // Two rows for three corners, and room for 8 frames.
    EXPECT_EQ(map.Name, "Anim_N-FlyUp_F-5_MF-8_FPS-2_S-1");
    EXPECT_EQ(Vector2(map.Width, map.Height), Vector2(2, 16));
    // Frame 3 starts at row 3 * 2 = 6 and shows 3 / 2 = 1.5 s. Corner 2 doesn't fit into a width
    // of 2 and stands one row further down, at 1 + 1.5 = 2.5.
    EXPECT_EQ(Vector3(map.At(1, 3 * 2)), Vector3(1, 1.5f, 0));
    EXPECT_EQ(Vector3(map.At(0, 3 * 2 + 1)), Vector3(0, 2.5f, 0));
    // The last frame is number 4, at 2 s, so the top corner reaches 1 + 2 = 3.
    EXPECT_EQ(baked.maxBounds, Vector3(1, 3, 0));
    // Baking moves the bone and must put it back.
    EXPECT_EQ(Bird->Child(0).LocalPosition(), Vector3());

    // What a material makes of them.
    const auto maps = Make<Engine::PositionMaps>();
    for (const auto& one : baked.positionMaps) maps->Layers.push_back(one);
    // Time 3.5 / 8 lies between frames 3 and 4, where the corner is at 2.5 and 3. Without blending
    // frame 3 counts; with it the result is halfway, 2.75.
    EXPECT_EQ(maps->Corner(2, {3.5f / 8, 0, 4.5f / 8, 0}, 8, false), Vector3(0, 2.5f, 0));
    EXPECT_EQ(maps->Corner(2, {3.5f / 8, 0, 4.5f / 8, 0}, 8, true), Vector3(0, 2.75f, 0));
    // The second layer, Hop, at frame 1: 0.5 s above the corner's own height of 1.
    EXPECT_EQ(maps->Corner(2, {1.0f / 8, 1, 0, 1}, 8, false), Vector3(0, 1.5f, 0));

    AnimationMapBaker older;
    older.Bake();
    older.SetAnimData(Bird);
    Bird->AddComponent<Engine::Animator>()->Player = Engine::AnimatorPlayer({{.Name = "Stand"}, Rise("Up", 0.3f)});
    older.SetAnimData(Bird);
    ASSERT_EQ(older.Bake().size(), 1u);
    EXPECT_EQ(older.Bake()[0].animName, "Bird_Up.animMap");
    EXPECT_EQ(older.Bake()[0].animMapHeight, 8);  // of 9 frames
    EXPECT_EQ(Errors.Take()[2], "Stand is not legacy!!");
}

TEST_F(AnimationAssetTest, NamesTellWhatAMapHolds) {
    const struct {
        const char* Name;
        // Fields may come in any order. A number that can't be read leaves the earlier 4 in place,
        // while a later name replaces the first.
        NamingConventionUtils::AnimTextureInfo Info;
    } cases[] = {{"Anim_N-Run_F-30_MF-32_FPS-30_S-1.5", {30, 32, 30, 1.5f, "Run"}},
                 {"F-4_F-x_N-A_N-B", {4, 0, 0, 0, "B"}},
                 {"", {}}};
    for (const auto& [name, info] : cases) {
        const auto read = NamingConventionUtils::GetTextureInfo(name);
        EXPECT_EQ(std::tie(read.frames, read.maxFrames, read.fps, read.speed, read.name),
                  std::tie(info.frames, info.maxFrames, info.fps, info.speed, info.name))
            << name;
    }
}

TEST_F(AnimationAssetTest, BooksAndLibrariesNameWhatDoesntFit) {
    const auto run = Make<AnimationSO>("Run", AnimationData("?", 30, 32, 30, 1, 0, 0)),
               rest = Make<AnimationSO>("Run", AnimationData("?", 8, 16, 30, 1, 1, 0));
    const auto maps = Make<Engine::PositionMaps>();
    maps->Layers = {Make<Engine::PositionMap>("one", 1, 1)};
    const auto book = Make<AnimationBookSO>(maps, std::vector{run, run, rest});
    const auto material = MaterialUtils::CreateMaterial("bird", *Make<Engine::PositionMaps>(), true, true, 1);
    EXPECT_TRUE(book->TryAddMaterial(material));
    // A material is taken only once, and one that wasn't made for animation not at all.
    EXPECT_FALSE(book->TryAddMaterial(material));
    EXPECT_FALSE(book->TryAddMaterial(Make<Engine::Material>("still")));

    AnimationLibrarySO library;
    // The empty entry must be passed over without an error of its own.
    library.m_AnimBooks = {nullptr, book};
    library.Initialize();
    library.Validate();
    EXPECT_EQ(Engine::PositionMaps::Of(material->Float(Engine::PropertyOf("_PositionMap"))), maps);
    // The 32 come from the first animation, not from the one that doesn't fit.
    EXPECT_EQ(material->Float(Engine::PropertyOf("_MaxFrames")), 32);
    ASSERT_EQ(library.animationData.size(), 2u);
    // The name is that of the asset; the data itself says "?".
    EXPECT_EQ(library.animationData[1].name, "Run");
    // With two of the same name the first is found.
    EXPECT_EQ(AnimationUtils::FindAnimationIndex({library.animationData}, "Run"), 0);
    EXPECT_EQ(Errors.Take(), (std::vector<std::string>{
                                 "Run in  doesn't match maxFrames!", "More animations( 2 ) than positionMap in !",
                                 "Naming conflict found in  - Animation Run and Run have the same name!"}));
}
