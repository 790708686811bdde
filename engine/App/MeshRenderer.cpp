#include "engine/App/MeshRenderer.h"

#include "engine/App/WorldView.h"

namespace Engine {
namespace {

ENGINE_REGISTER(MeshRenderer, Component);
ENGINE_REGISTER(SkinnedMeshRenderer, Component);

std::vector<const MeshRenderer*> s_meshes;
std::vector<const SkinnedMeshRenderer*> s_skinned;

void AddMeshes(SpriteList& sprites) {
    for (const MeshRenderer* renderer : s_meshes)
        if (renderer->Mesh && renderer->Material)
            sprites.Add(renderer->Material, renderer->Mesh, renderer->Object().LocalToWorld());
    for (const SkinnedMeshRenderer* renderer : s_skinned)
        for (const auto& part : renderer->Parts)
            if (part.Material) sprites.Add(part.Material, renderer->Pose(part), Matrix4(1));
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
        Vector4 place(0);
        for (size_t k = 0; k < 4; ++k)
            if (const float weight = part.Weights[i].Weights[k])
                place += weight * (places[part.Weights[i].Bones[k]] * Vector4(part.Mesh->Positions[i], 1));
        posed->Positions.emplace_back(place);
    }
    return posed;
}

}  // namespace Engine
