/*
 * Builds character bodies from small tables, skeletons and skinned meshes written as XML, and
 * checks how they are cached, copied and put together. The fixture writes the files, clears the
 * static tables so that they are read again, and adds a loader that works without bundles. A
 * request goes from a mesh id through the table to a skeleton and a body, and the parts of the
 * body are then bound to the bones of the skeleton by name. Corner positions computed from the
 * posed mesh prove which bones a copy really follows.
 */
#include "engine/Files/Folders.h"
#include "game/Basics/Assets/Bundles/MeshManager.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "tests/game/Basics/Text/TextFixture.h"

using namespace Varnok;
using Engine::SceneObject, Engine::SkinnedMeshRenderer, Engine::Vector3;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The body has a tail, for which the skeleton has no bone.
class MeshManagerTest : public TextTest {
protected:
    MeshManagerTest() {
        Write("MeshCommonData.xml",
              "<t><r><id>0</id><skeletonBones>Bones</skeletonBones><skeletonBodyHigh>BodyHigh</skeletonBodyHigh>"
              "<skeletonHeadHigh>HeadHigh</skeletonHeadHigh><bodyHigh>High</bodyHigh></r></t>");
        Write("MeshElementData.xml",
              "<t><r><id>3</id><cacheName>Man</cacheName><prefab>Body</prefab><skeleton>Skeleton</skeleton></r>"
              "<r><id>4</id><prefab>Lost</prefab><skeleton>Skeleton</skeleton></r>"
              "<r><id>5</id><prefab>Body</prefab><skeleton>Nowhere</skeleton></r></t>");
        Write("Skeleton.xml",
              "<Object name='Skeleton'><Object name='Bones'><Object name='Spine' position='0,2,0'/></Object>"
              "<SkinnedMeshRenderer name='BodyHigh'/><SkinnedMeshRenderer name='HeadHigh'/></Object>");
        // Hip at 1 and Spine at 1 below it put Spine at height 2, the same place it has in the
        // skeleton. Tail comes first in the bone list and has no counterpart, but it must keep its
        // place there: the shirt refers to Spine as bone 1, and dropping Tail would shift that
        // number.
        Write("Body.xml",
              "<Object name='Body'><Object name='Hip' position='0,1,0'><Object name='Tail'/>"
              "<Object name='Spine' position='0,1,0'/></Object><SkinnedMeshRenderer name='High' Parts='Shirt.xml'>"
              "<Bones><Bone Object='Hip/Tail'/><Bone Object='Hip/Spine'/></Bones></SkinnedMeshRenderer></Object>");
        Write("Shirt.xml",
              "<Shape Picture='Shirt.png' Positions='0,2,0; 1,2,0; 0,3,0' Indices='0,1,2' Bones='1,1,1'/>");
        // The tables are static and may still hold the rows of an earlier test.
        ClearTables();
        Engine::Files::SetPersistentFolder(m_data.Path);
        ResourceManager::BuildPathFile();
        SystemSwitch::ReleaseOff();  // no bundles
        SceneObject::Create("Loader")->AddComponent<ResourceFactory>();
    }
    // The cache is static too, so it is emptied here while the loader and the folders still exist.
    ~MeshManagerTest() override {
        MeshManager::ReleaseCache();
        ClearTables();
        if (m_release) SystemSwitch::ReleaseOn();
        Engine::Files::SetPersistentFolder("");
    }
    static void ClearTables() {
        Data::MeshCommonData::ClearData();
        Data::MeshElementData::ClearData();
    }
    // Returns null both when the callback brings null and when it never comes; Calls tells the two
    // apart.
    MeshManager::Object Load(int32_t meshID) {
        MeshManager::Object body;
        MeshManager::LoadBodySkeleton(meshID, [&](const auto& made) {
            body = made;
            ++Calls;
        });
        Frames(3);
        return body;
    }
    static Vector3 SecondCorner(const MeshManager::Object& body, const char* child) {
        const auto renderer = body->Find(child)->GetComponent<SkinnedMeshRenderer>();
        return renderer->Pose(renderer->Parts.at(0))->Positions.at(1);
    }

    int Calls = 0;

private:
    const TestFolder m_data;
    // Members are set before the constructor's body runs, so this still sees the mode from before
    // it is switched off.
    const bool m_release = SystemSwitch::ReleaseMode();
};

}  // namespace

TEST_F(MeshManagerTest, BodiesAreCopiesThatMoveWithTheirOwnBones) {
    const auto first = Load(3);
    ASSERT_TRUE(first);
    EXPECT_THAT(m_log.Take(), Contains(HasSubstr("MeshManager Copy body mesh id 3 is no cache!")));
    MeshManager::Object second;
    MeshManager::LoadBodySkeleton(3, [&](const auto& body) { second = body; });
    // No frame has run since the request: with the body in the cache, the callback comes during
    // the call itself. The first request had to load and logged that there was no cache.
    ASSERT_TRUE(second) << "at once";
    EXPECT_THAT(m_log.Take(), ElementsAre());
    EXPECT_EQ(second->Name(), "Man(Clone)");
    EXPECT_FALSE(second->IsActive() || second->IsStatic);

    const auto resource = MeshManager::GetBodyResource("Body.xml");
    // Two bodies exist, but only the cache counts as a user of the resource. Releasing the cache
    // therefore brings the count to 0, while both copies go on working below.
    EXPECT_EQ(resource->ReferenceCount(), 1);
    MeshManager::ReleaseCache();
    EXPECT_EQ(resource->ReferenceCount(), 0);
    // Spine moves from x 0 to 7, which takes the corner from 1 to 8 in this copy. The first copy
    // stays as it was, so the two share no bones.
    second->Find("Bones/Spine")->SetLocalPosition({7, 2, 0});
    EXPECT_EQ(SecondCorner(first, "BodyHigh"), Vector3(1, 2, 0));
    EXPECT_EQ(SecondCorner(second, "BodyHigh"), Vector3(8, 2, 0));
}

TEST_F(MeshManagerTest, WhatIsMissingIsNamed) {
    // The three failures differ. An unknown id never calls back, a missing body still gives the
    // bare skeleton, and a missing skeleton calls back with null. That makes two calls in all.
    EXPECT_FALSE(Load(9));
    EXPECT_EQ(Calls, 0);
    EXPECT_THAT(m_log.Take(), Contains(HasSubstr("MeshElement Data id 9 is not exist.")));
    EXPECT_TRUE(Load(4)) << "a skeleton without a body";
    EXPECT_THAT(m_log.Take(), Contains(HasSubstr("MeshManager Lost.xml body mesh resource error!")));
    EXPECT_FALSE(Load(5));
    EXPECT_EQ(Calls, 2);
    EXPECT_THAT(m_log.Take(), Contains(HasSubstr("MeshManager loading Skeleton ( Nowhere ) failed!")));
}

TEST_F(MeshManagerTest, AHeadPutsTheBonesToItsOwnPlaces) {
    MeshManager::Initialize(SceneObject::FindComponent<ResourceFactory>());
    // Enough frames for the loading in advance to finish, so that the request below is answered
    // without a further frame.
    Frames(12);
    MeshManager::Object body;
    MeshManager::LoadBodySkeleton(3, [&](const auto& made) { body = made; });
    ASSERT_TRUE(body) << "loaded in advance";
    MeshManager::DynamicMesh mesh;
    mesh.HeadHigh = MeshManager::LoadBodyMesh(3, "High");
    mesh.Near = Engine::Make<Engine::Material>("near");
    // The second place is empty, which Finish has to accept.
    mesh.Resources = {ResourceManager::GetResourceSync("Shirt.xml", false), {}};
    mesh.Finish(body);
    // The head's mesh brings its own local places for the bones. Spine stood at height 2 directly
    // under Bones and takes the 1 it has below Hip. The mesh was bound with Spine at 2, so the
    // corner sinks by 1, from (1, 2, 0) to (1, 1, 0).
    EXPECT_EQ(body->Find("Bones/Spine")->LocalPosition(), Vector3(0, 1, 0));
    EXPECT_EQ(SecondCorner(body, "HeadHigh"), Vector3(1, 1, 0));
    EXPECT_EQ(body->Find("BodyHigh")->GetComponent<SkinnedMeshRenderer>()->Parts[0].Material, mesh.Near);
    // Finish makes the body a user of the resource, and destroying the body gives that reference
    // back.
    EXPECT_EQ(mesh.Resources[0]->ReferenceCount(), 1);
    body->DestroyNow();
    EXPECT_EQ(mesh.Resources[0]->ReferenceCount(), 0);
}
