#pragma once

#include <span>

#include "engine/Render/Sprites.h"
#include "engine/Scene/SceneObject.h"

// Shapes out of squares; for a single upright one there is Engine::Mesh::Quad. The picture of each square lies between
// two corners of the texture, uv00 and uv11.
namespace Varnok::MeshUtils {

using Engine::Mesh, Engine::Quaternion, Engine::Ref, Engine::Vector2, Engine::Vector3;

// --- Any number of squares on the ground. Each has four corners and six indices.

// Room for so many; fill them all before the shape shows.
Ref<Mesh> CreateQuadEmptyMesh(int32_t quadCount = 0);
// `rot` counts in whole degrees. The square lies half of baseSize.y above `pos`.
void FillQuadMeshParameter(Mesh& mesh, int32_t index, Vector3 pos, float rot, Vector3 baseSize, Vector2 uv00,
                           Vector2 uv11);
// One more. Makes a mesh when there is none.
Ref<Mesh> AddQuadMeshParameter(Ref<Mesh> mesh, Vector3 pos, float rot, Vector3 baseSize, Vector2 uv00, Vector2 uv11);
inline Ref<Mesh> CreateQuadMesh(Vector3 pos, float rot, Vector3 baseSize, Vector2 uv00, Vector2 uv11) {
    return AddQuadMeshParameter({}, pos, rot, baseSize, uv00, uv11);
}

struct MeshUVParameter {
    int32_t index = 0;
    Vector2 uv00, uv11;
};
void ChangeQuadMeshUVParameter(const Ref<Mesh>& mesh, std::span<const MeshUVParameter> parameters);
inline void ChangeQuadMeshUVParameter(const Ref<Mesh>& mesh, int32_t index, Vector2 uv00, Vector2 uv11) {
    const MeshUVParameter parameter{index, uv00, uv11};
    ChangeQuadMeshUVParameter(mesh, {&parameter, 1});
}

// The turn about the upright axis, to the nearest whole degree.
Quaternion GetQuaternionEulerY(float rotation);

Ref<Mesh> Clone(const Mesh& mesh);

// --- For developers: marks a place in magenta for some milliseconds. None for another type.

enum PrimitiveType : int32_t { Sphere = 0, Cube = 3 };
Ref<Engine::SceneObject> CreateDelayMesh(int32_t type, Vector3 pos, Vector3 scale, uint32_t delay, float alpha,
                                         Engine::SceneObject* parent = nullptr);

}  // namespace Varnok::MeshUtils
