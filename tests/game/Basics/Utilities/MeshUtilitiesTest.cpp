/*
 * Checks how meshes are built, thinned out, combined and shown for a time. Flat squares serve as
 * input, so that corners and counts can be worked out by hand. The combiner is tested on a small
 * tree of objects: its pieces become one skinned shape, and moving a piece afterwards must move
 * its part of the posed mesh. The marker test moves a manual clock and ticks the timers itself, so
 * nothing waits for real time.
 */
#include "engine/Core/Time.h"
#include "engine/Scene/Scene.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Basics/Utilities/MeshCombiner.h"
#include "game/Basics/Utilities/MeshSimplifier.h"
#include "game/Basics/Utilities/MeshUtils.h"

using namespace Varnok;
using Engine::Make, Engine::Material, Engine::Mesh, Engine::Ref, Engine::SceneObject, Engine::Vector2, Engine::Vector3;
using testing::ElementsAre;

namespace {

TEST(MeshUtilsTest, PlacesSquaresOnTheGround) {
    Ref<Mesh> mesh = MeshUtils::CreateQuadMesh({10, 0, 5}, 0, {2, 0, 2}, {0, 0}, {1, 1});
    // Corners run from +x +z over -x +z and -x -z to +x -z, each one unit from the centre (10, 0,
    // 5). The texture corners follow the same order, so the third corner holds the lower bound.
    EXPECT_THAT(mesh->Positions, ElementsAre(Vector3(11, 0, 6), Vector3(9, 0, 6), Vector3(9, 0, 4), Vector3(11, 0, 4)));
    EXPECT_THAT(mesh->Uvs, ElementsAre(Vector2(1, 1), Vector2(0, 1), Vector2(0, 0), Vector2(1, 0)));
    // A second square is appended, with corners from 4 and indices from 6. The angle 90.4 counts
    // as 90, which takes the corner (1, 0, 1) exactly to (1, 0, -1).
    mesh = MeshUtils::AddQuadMeshParameter(mesh, {}, 90.4f, {2, 0, 2}, {0, 0}, {1, 1});
    EXPECT_EQ(mesh->Positions[4], Vector3(1, 0, -1)) << "turned by whole degrees";
    EXPECT_THAT(std::span(mesh->Indices).subspan(6), ElementsAre(4, 7, 5, 5, 7, 6));
    MeshUtils::ChangeQuadMeshUVParameter(mesh, 1, {0.5f, 0}, {0.75f, 1});
    EXPECT_EQ(mesh->Uvs[6], Vector2(0.5f, 0));
    EXPECT_EQ(mesh->Uvs[2], Vector2(0, 0));
}

// A square of cells in the plane, with a hill of no height: nothing is lost when triangles go.
Ref<Mesh> Plain(int cells) {
    const Ref<Mesh> mesh = Make<Mesh>();
    for (int y = 0; y <= cells; ++y)
        for (int x = 0; x <= cells; ++x) {
            mesh->Positions.emplace_back(x, y, 0);
            mesh->Normals.emplace_back(0, 0, -1);
            mesh->Uvs.emplace_back(x, y);
        }
    for (int y = 0; y < cells; ++y)
        for (int x = 0; x < cells; ++x) {
            // A row has one point more than it has cells, so the point above i is cells + 1
            // further on. Both triangles of a cell share the edge from up to i + 1.
            const auto i = static_cast<uint32_t>(y * (cells + 1) + x), up = i + static_cast<uint32_t>(cells) + 1;
            mesh->Indices.insert(mesh->Indices.end(), {i, up, i + 1, i + 1, up, up + 1});
        }
    return mesh;
}

TEST(MeshSimplifierTest, TakesTrianglesOut) {
    const Ref<Mesh> plain = Plain(8);
    const auto same = MeshSimplifier::Simplify(*plain, 1);
    EXPECT_EQ(same->Positions.size(), 81u) << "equal corners are shared";
    EXPECT_EQ(same->Indices.size(), plain->Indices.size());
    // Quality is the share of triangles to keep: 1 keeps all 384 indices, 0.5 at most 192, and 0
    // leaves none.
    const std::array quality{1.0f, 0.5f, 0.0f};
    const auto levels = MeshLodGenerator::GenerateLOD(*plain, quality);
    ASSERT_EQ(levels.size(), 3u);
    EXPECT_EQ(levels[0]->Indices, plain->Indices);
    EXPECT_LE(levels[1]->Indices.size(), plain->Indices.size() / 2);
    EXPECT_GT(levels[1]->Indices.size(), 0u);
    for (const uint32_t index : levels[1]->Indices) ASSERT_LT(index, levels[1]->Positions.size());
    EXPECT_TRUE(levels[2]->Indices.empty());
}

class MeshObjectsTest : public testing::Test {
protected:
    // This body runs before the members are destroyed, so the scene is cleared while the manual
    // clock still exists.
    ~MeshObjectsTest() override { Engine::Scenes::Reset(); }
    Engine::Time::Manual Clock;
};

TEST_F(MeshObjectsTest, CombinedShapesKeepTheirMaterialsAndFollowTheirObjects) {
    const Ref<const Material> wood = Make<Material>("wood"), iron = Make<Material>("iron");
    const Ref<SceneObject> cart = SceneObject::Create("Cart");
    std::vector<Ref<SceneObject>> pieces;
    for (const auto& material : {wood, iron, wood}) {
        const auto piece = pieces.emplace_back(SceneObject::Create("Piece", cart.Get()));
        piece->SetLocalPosition({static_cast<float>(pieces.size()), 0, 0});
        const auto renderer = piece->AddComponent<Engine::MeshRenderer>();
        renderer->Mesh = Plain(1);
        renderer->Material = material;
    }
    MeshCombiner::ConbineAndConvertGameObject(*cart, false);
    const auto whole = cart->GetComponent<Engine::SkinnedMeshRenderer>();
    ASSERT_TRUE(whole);
    ASSERT_EQ(whole->Parts.size(), 2u);
    EXPECT_EQ(whole->Parts[0].Material, wood);
    // One part is made for each material: the two wooden pieces bring 4 points each, the iron one
    // 4.
    EXPECT_EQ(whole->Parts[0].Mesh->Positions.size(), 8u);
    EXPECT_EQ(whole->Parts[1].Mesh->Positions.size(), 4u);
    EXPECT_FALSE(pieces[0]->GetComponent<Engine::MeshRenderer>());

    pieces[2]->SetLocalPosition({3, 7, 0});
    const auto posed = whole->Pose(whole->Parts[0]);
    EXPECT_EQ(posed->Positions[0], Vector3(1, 0, 0));
    // Point 7 is the last corner of the third piece, (1, 1, 0) in its own space, and the piece now
    // stands at (3, 7, 0). The first piece hasn't moved.
    EXPECT_EQ(posed->Positions[7], Vector3(4, 8, 0));

    // Once more, with a shape that has bones already.
    const Ref<SceneObject> train = SceneObject::Create("Train");
    cart->SetParent(train.Get());
    MeshCombiner::ConbineAndConvertGameObject(*train, false);
    const auto again = train->GetComponent<Engine::SkinnedMeshRenderer>();
    EXPECT_EQ(again->Pose(again->Parts[0])->Positions[7], Vector3(4, 8, 0));
    EXPECT_FALSE(cart->GetComponent<Engine::SkinnedMeshRenderer>());
}

TEST_F(MeshObjectsTest, MarkersGoByThemselves) {
    TimerManager::Clear();
    TimerManager::Tick();
    const auto marker = MeshUtils::CreateDelayMesh(MeshUtils::Sphere, {1, 2, 3}, {2, 2, 2}, 500, 0.5f);
    ASSERT_TRUE(marker);
    EXPECT_FALSE(MeshUtils::CreateDelayMesh(99, {}, {}, 500, 1));
    // The marker lives 500 ms: it must still be there at 0.4 s and be gone at 0.6 s. It is the
    // tick, not the clock alone, that runs the timers.
    Clock.Advance(0.4);
    TimerManager::Tick();
    EXPECT_TRUE(marker);
    Clock.Advance(0.2);
    TimerManager::Tick();
    EXPECT_FALSE(marker);
    TimerManager::Clear();
}

}  // namespace
