/*
 * Thins out a mesh by collapsing small triangles. Simplify breaks the mesh into separate
 * triangles, moves a corner of the front one onto its neighbour step by step, drops triangles that
 * have shrunk to a line, and lets ToMesh join the corners again. Corners are matched by exact
 * place, not by index, so those that share a place move together. GenerateLOD starts from the full
 * mesh for each level.
 */
#include "game/Basics/Utilities/MeshSimplifier.h"

#include "game/Basics/Utilities/MeshUtils.h"

namespace Varnok {

using Engine::Mesh, Engine::Ref, Engine::Vector3;

namespace {

using Place = std::array<float, 3>;
Place ExactPlace(Vector3 v) {
    return {v.x, v.y, v.z};
}

}  // namespace

float MeshSimplifier::Triangle::Perimeter() const {
    return glm::distance(vertices[0], vertices[1]) + glm::distance(vertices[1], vertices[2])
           + glm::distance(vertices[2], vertices[0]);
}
bool MeshSimplifier::Triangle::IsZero() const {
    return vertices[0] == vertices[1] || vertices[0] == vertices[2] || vertices[1] == vertices[2];
}
int MeshSimplifier::Triangle::GetClosestVertexIndex(Vector3 vertex) const {
    int closest = -1;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < 3; ++i) {
        const float distance = glm::distance(vertices[i], vertex);
        // Corners at the same place as the vertex don't count; if that goes for all three, the
        // result is -1.
        if (vertices[i] == vertex || distance >= least) continue;
        least = distance;
        closest = i;
    }
    return closest;
}
void MeshSimplifier::Triangle::UpdateVertex(int curVertexIndex, const Triangle& source, int newVertexIndex) {
    vertices[curVertexIndex] = source.vertices[newVertexIndex];
    normals[curVertexIndex] = source.normals[newVertexIndex];
    uvs[curVertexIndex] = source.uvs[newVertexIndex];
}

Ref<Mesh> MeshSimplifier::Simplify(const Mesh& mesh, float quality) {
    std::vector<Triangle> triangles = ToTriangles(mesh);
    // 100 triangles at quality 0.25 leave 25 wanted; a negative quality counts as 0. The result
    // may have fewer, since one step can remove several triangles.
    const auto wanted = static_cast<size_t>(std::max(0.0f, std::floor(static_cast<float>(triangles.size()) * quality)));
    for (size_t step = 0; triangles.size() > wanted; ++step) {
        // Sorts at step 0 and whenever the step count is a multiple of the triangles left. In
        // between, the front is the next one in the older order, even if moves have changed
        // perimeters since.
        if (step % triangles.size() == 0) SortByPerimeter(triangles);
        // Its first corner moves onto the next one, wherever that corner is used.
        const Triangle smallest = triangles.front();
        const int to = smallest.GetClosestVertexIndex(smallest.vertices[0]);
        if (to >= 0) {
            const Place from = ExactPlace(smallest.vertices[0]);
            for (Triangle& triangle : triangles)
                for (int i = 0; i < 3; ++i)
                    if (ExactPlace(triangle.vertices[i]) == from) {
                        triangle.UpdateVertex(i, smallest, to);
                        break;
                    }
        }
        // Two corners of the front triangle now share a place, so it goes here, which brings the
        // loop nearer to its end.
        std::erase_if(triangles, [](const Triangle& triangle) { return triangle.IsZero(); });
    }
    return ToMesh(triangles);
}

std::vector<MeshSimplifier::Triangle> MeshSimplifier::ToTriangles(const Mesh& mesh) {
    // One or two indices left over at the end are ignored.
    std::vector<Triangle> triangles(mesh.Indices.size() / 3);
    for (size_t i = 0; i < triangles.size() * 3; ++i) {
        const uint32_t corner = mesh.Indices[i];
        Triangle& triangle = triangles[i / 3];
        triangle.vertices[i % 3] = mesh.Positions[corner];
        if (corner < mesh.Normals.size()) triangle.normals[i % 3] = mesh.Normals[corner];
        if (corner < mesh.Uvs.size()) triangle.uvs[i % 3] = mesh.Uvs[corner];
    }
    return triangles;
}

Ref<Mesh> MeshSimplifier::ToMesh(const std::vector<Triangle>& triangles) {
    const Ref<Mesh> mesh = Engine::Make<Mesh>();
    std::map<Place, uint32_t> first;  // corner at each place
    for (const Triangle& triangle : triangles)
        for (size_t i = 0; i < 3; ++i) {
            const auto next = static_cast<uint32_t>(mesh->Positions.size());
            // Gives the number of the first corner stored at this place, or `next` if there was
            // none. Only that first corner is shared, and just where the normals are equal; a
            // corner with another normal gets its own entry, which keeps hard edges.
            const uint32_t known = first.emplace(ExactPlace(triangle.vertices[i]), next).first->second;
            if (known != next && mesh->Normals[known] == triangle.normals[i]) {
                mesh->Indices.push_back(known);
                continue;
            }
            mesh->Positions.push_back(triangle.vertices[i]);
            mesh->Normals.push_back(triangle.normals[i]);
            mesh->Uvs.push_back(triangle.uvs[i]);
            mesh->Indices.push_back(next);
        }
    return mesh;
}

void MeshSimplifier::SortByPerimeter(std::vector<Triangle>& triangles) {
    // Stable, so triangles of equal perimeter keep their order.
    std::stable_sort(triangles.begin(), triangles.end(),
                     [](const Triangle& a, const Triangle& b) { return a.Perimeter() < b.Perimeter(); });
}

std::vector<Ref<Mesh>> MeshLodGenerator::GenerateLOD(const Mesh& mesh, std::span<const float> quality) {
    std::vector<Ref<Mesh>> levels;
    for (const float part : quality)
        levels.push_back(part < 1 ? MeshSimplifier::Simplify(mesh, part) : MeshUtils::Clone(mesh));
    return levels;
}
std::vector<Ref<Mesh>> MeshLodGenerator::GenerateLOD(const Mesh& mesh, int32_t lods,
                                                     const Engine::Curve& qualityCurve) {
    std::vector<float> quality;
    // 4 levels read the curve at 0, 0.25, 0.5 and 0.75; its value at 1 isn't used.
    for (int32_t i = 0; i < lods; ++i)
        quality.push_back(qualityCurve.Evaluate(static_cast<float>(i) / static_cast<float>(lods)));
    return GenerateLOD(mesh, quality);
}

}  // namespace Varnok
