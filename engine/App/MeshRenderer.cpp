#include "engine/App/MeshRenderer.h"

#include "engine/App/WorldView.h"
#include "engine/Ecs/Baking.h"
#include "engine/Render/EntitySprites.h"

namespace Engine {
namespace {

ENGINE_REGISTER(MeshRenderer, Component);
ENGINE_REGISTER(SkinnedMeshRenderer, Component);

const Baker<MeshRenderer> s_baker([](const MeshRenderer& from, World& world, Entity to) {
    if (!from.Mesh || !from.Material) return;
    const auto arrays = Make<SpriteArrays>();
    arrays->Materials = {from.Material};
    arrays->Meshes = {from.Mesh};
    world.Add(to, EntitySprite{arrays});
});

std::vector<const MeshRenderer*> s_meshes;
std::vector<const SkinnedMeshRenderer*> s_skinned;

void SetLayer(SpriteList& sprites, const Component& renderer) {
    static const PropertyId Layer = PropertyOf("_Layer");
    if (const int32_t layer = renderer.Object().Layer) sprites.Set(Layer, float(layer));
}
void AddMeshes(SpriteList& sprites) {
    for (const MeshRenderer* renderer : s_meshes)
        if (renderer->Mesh && renderer->Material) {
            sprites.Add(renderer->Material, renderer->Mesh, renderer->Object().LocalToWorld());
            SetLayer(sprites, *renderer);
        }
    for (const SkinnedMeshRenderer* renderer : s_skinned)
        for (const auto& part : renderer->Parts)
            if (part.Material) {
                sprites.Add(part.Material, renderer->Pose(part), Matrix4(1));
                SetLayer(sprites, *renderer);
            }
}
void Join() {
    [[maybe_unused]] static const bool joined = (WorldView::AddSource(AddMeshes), true);
}

}  // namespace

void MeshRenderer::OnEnable() {
    Join();
    s_meshes.push_back(this);
}
void MeshRenderer::OnDisable() {
    std::erase(s_meshes, this);
}
void SkinnedMeshRenderer::OnEnable() {
    Join();
    s_skinned.push_back(this);
}
void SkinnedMeshRenderer::OnDisable() {
    std::erase(s_skinned, this);
}

Ref<const Mesh> SkinnedMeshRenderer::Pose(const Part& part) const {
    std::vector<Matrix4> places;
    for (const Bone& bone : Bones)
        places.push_back(bone.Object ? bone.Object->LocalToWorld() * bone.BindPose : Matrix4(0));
    const Ref<Engine::Mesh> posed = Make<Engine::Mesh>();
    posed->Uvs = part.Mesh->Uvs;
    posed->Colours = part.Mesh->Colours;
    posed->Indices = part.Mesh->Indices;
    for (size_t i = 0; i < part.Mesh->Positions.size(); ++i) {
        Matrix4 bones(0);
        for (size_t k = 0; k < 4; ++k)
            if (const float weight = part.Weights[i].Weights[k]) bones += weight * places[part.Weights[i].Bones[k]];
        posed->Positions.emplace_back(bones * Vector4(part.Mesh->Positions[i], 1));
        if (i < part.Mesh->Normals.size())
            posed->Normals.push_back(Normalize(Vector3(bones * Vector4(part.Mesh->Normals[i], 0))));
    }
    return posed;
}

}  // namespace Engine
