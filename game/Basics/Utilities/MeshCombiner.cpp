/*
 * Moves the shapes of several renderers into the parts of one SkinnedMeshRenderer. Combine takes
 * the skinned sources first and then the plain ones; PartOf finds the part for a material, and
 * Append adds the corners to it in world space. The target's bones grow alongside, so bone numbers
 * and bind poses are adapted on the way. Source renderers with nothing left are destroyed at once.
 */
#include "game/Basics/Utilities/MeshCombiner.h"

namespace Varnok {

using Engine::Material, Engine::Matrix4, Engine::Mesh, Engine::MeshRenderer, Engine::Ref, Engine::SceneObject,
    Engine::SkinnedMeshRenderer;

namespace {

// Use the reference before the next call: a new part may move the others in memory.
SkinnedMeshRenderer::Part& PartOf(SkinnedMeshRenderer& target, const Ref<const Material>& material) {
    for (auto& part : target.Parts)
        if (part.Material == material) return part;
    return target.Parts.emplace_back(SkinnedMeshRenderer::Part{material, Engine::Make<Mesh>(), {}});
}

// Corners come into the space of the world. Lists that one of the shapes lacks are filled up.
void Append(Mesh& target, const Mesh& source, const Matrix4& toWorld) {
    const size_t first = target.Positions.size(), count = first + source.Positions.size();
    for (const auto& position : source.Positions) target.Positions.push_back(Engine::TransformPoint(toWorld, position));
    // Keeps a list either empty or as long as Positions. If 4 corners had no colours and 3
    // coloured ones come, the 4 become white first.
    const auto add = [&](auto& to, const auto& from, auto otherwise) {
        if (to.empty() && from.empty()) return;
        to.resize(first, otherwise);
        to.insert(to.end(), from.begin(), from.end());
        to.resize(count, otherwise);
    };
    std::vector<Engine::Vector3> normals;
    // The inverse transpose keeps normals at right angles to their surface when the scale is
    // uneven.
    const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(toWorld)));
    for (const auto& normal : source.Normals) normals.push_back(Engine::Normalize(turn * normal));
    add(target.Normals, normals, Engine::Vector3(0));
    add(target.Colours, source.Colours, Engine::Colour{1, 1, 1, 1});
    add(target.Uvs, source.Uvs, Engine::Vector2(0));
    for (const uint32_t index : source.Indices) target.Indices.push_back(index + static_cast<uint32_t>(first));
}

}  // namespace

void MeshCombiner::ConbineAndConvertGameObject(SceneObject& go, bool includeInactive) {
    const auto skinned = go.GetComponentsInChildren<SkinnedMeshRenderer>(includeInactive);
    auto meshes = go.GetComponentsInChildren<MeshRenderer>(includeInactive);
    if (!includeInactive) std::erase_if(meshes, [](const auto& mesh) { return !mesh->IsEnabled(); });
    // The lists were gathered before this renderer is added, so it isn't among its own sources.
    Combine(*go.AddComponent<SkinnedMeshRenderer>(), skinned, meshes);
}

void MeshCombiner::Combine(SkinnedMeshRenderer& target, const std::vector<Ref<SkinnedMeshRenderer>>& skinnedMeshes,
                           const std::vector<Ref<MeshRenderer>>& meshes, const Ref<const Material>& mainMaterial) {
    const auto isWanted = [&](const Ref<const Material>& material) {
        return !mainMaterial || material == mainMaterial;
    };

    for (const auto& source : skinnedMeshes) {
        // Bones of this source follow those already there: with 10 in place, its bone 2 becomes
        // 12.
        const auto firstBone = static_cast<uint32_t>(target.Bones.size());
        const Matrix4 toWorld = source->Object().LocalToWorld();
        size_t taken = 0;
        for (const auto& part : source->Parts) {
            if (!isWanted(part.Material)) continue;
            ++taken;
            auto& to = PartOf(target, part.Material);
            Append(*to.Mesh, *part.Mesh, toWorld);
            for (auto weight : part.Weights) {
                for (uint32_t& bone : weight.Bones) bone += firstBone;
                to.Weights.push_back(weight);
            }
        }
        if (taken == 0) continue;
        // The corners are now in world space, so they must first be led back into the source's
        // space before the old bind pose fits.
        for (const auto& bone : source->Bones)
            target.Bones.push_back({bone.Object, bone.BindPose * glm::inverse(toWorld)});
        std::erase_if(source->Parts, [&](const auto& part) { return isWanted(part.Material); });
        if (source->Parts.empty()) SceneObject::DestroyNow(*source);
    }

    for (const auto& source : meshes) {
        if (!source->Mesh || !isWanted(source->Material)) continue;
        const auto bone = static_cast<uint32_t>(target.Bones.size());
        const Matrix4 toWorld = source->Object().LocalToWorld();
        target.Bones.push_back({&source->Object(), glm::inverse(toWorld)});
        auto& to = PartOf(target, source->Material);
        Append(*to.Mesh, *source->Mesh, toWorld);
        // Resizing fills just the new corners and ties them fully to this object's one bone.
        // Earlier weights stay, which relies on there being one per corner.
        to.Weights.resize(to.Mesh->Positions.size(), {{bone, bone, bone, bone}, {1, 0, 0, 0}});
        SceneObject::DestroyNow(*source);
    }
}

}  // namespace Varnok
