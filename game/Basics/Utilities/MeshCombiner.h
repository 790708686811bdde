#pragma once
// In reserve: for characters of many shapes that are drawn as one.

#include "engine/App/MeshRenderer.h"

// Many shapes become one renderer, in which each material is one part. Their own renderers go; their objects stay, as
// the bones that move the new shape.
namespace Varnok::MeshCombiner {

using Engine::MeshRenderer, Engine::Ref, Engine::SkinnedMeshRenderer;

// Everything that shows on the object and below it, or would if it were active.
void ConbineAndConvertGameObject(Engine::SceneObject& go, bool includeInactive);
// With a material: only what has that one.
void Combine(SkinnedMeshRenderer& target, const std::vector<Ref<SkinnedMeshRenderer>>& skinnedMeshes,
             const std::vector<Ref<MeshRenderer>>& meshes, const Ref<const Engine::Material>& mainMaterial = {});

}  // namespace Varnok::MeshCombiner
