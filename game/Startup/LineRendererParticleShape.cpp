/*
 * Turns the points of a line into a flat ribbon mesh and gives it to a particle system as its
 * shape. The mesh is rebuilt by each UpdateParticleShape, every frame if updateContinuously is
 * set.
 */
#include "game/Startup/LineRendererParticleShape.h"

#include "engine/Core/Log.h"
#include "engine/Scene/SceneObject.h"

using namespace Engine;

ENGINE_REGISTER(LineRendererParticleShape, Component);

namespace {
Vector3 Normalised(Vector3 v) {
    const float length = glm::length(v);
    // Lengths of 1e-5 or less give zero instead of a division by almost nothing, as with two equal
    // points.
    return length > 1e-5f ? v / length : Vector3(0);
}
}  // namespace

void LineRendererParticleShape::Update() {
    if (updateContinuously) UpdateParticleShape();
}

void LineRendererParticleShape::ConfigureParticleSystem() {
    if (particleSystem) {
        particleSystem->SpeedScale = 0;
        particleSystem->Life = 5;
        particleSystem->Most = 1000;
    }
    UpdateParticleShape();
}

void LineRendererParticleShape::UpdateParticleShape() {
    if (lineRenderer && particleSystem) particleSystem->Shape = CreateMeshFromLineRenderer();
}

Ref<Mesh> LineRendererParticleShape::CreateMeshFromLineRenderer() const {
    const auto& points = lineRenderer->Points;
    const auto mesh = Make<Mesh>();
    // A single point has no direction, and last would be 0 in the Uvs division; the empty mesh is
    // returned instead.
    if (points.size() < 2) {
        Log::Warning("Line Renderer需要至少2个顶点");
        return mesh;
    }
    const size_t last = points.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        const Vector3 in = i > 0 ? Normalised(points[i] - points[i - 1]) : Vector3(0);
        const Vector3 out = i < last ? Normalised(points[i + 1] - points[i]) : Vector3(0);
        // Averages the directions of both neighbouring segments, so the ribbon bends evenly at a
        // corner. A line along +x gives the side +z, and meshWidth reaches out to each side of the
        // point.
        const Vector3 side = Normalised(glm::cross(Normalised(in + out), Vector3(0, 1, 0)));
        for (const float edge : {-1.0f, 1.0f}) {
            mesh->Positions.push_back(points[i] + edge * meshWidth * side);
            mesh->Normals.push_back({0, 1, 0});
            mesh->Uvs.push_back({float(i) / float(last), edge > 0 ? 1 : 0});
        }
        const uint32_t v = static_cast<uint32_t>(2 * i);
        // Two triangles join this pair of vertices to the next: for i = 1, v is 2 and they are 2,
        // 3, 4 and 3, 5, 4. The last point has no next pair.
        if (i < last) mesh->Indices.insert(mesh->Indices.end(), {v, v + 1, v + 2, v + 1, v + 3, v + 2});
    }
    return mesh;
}
