#pragma once
// In reserve: for tools that make simpler shapes for what is far away.

#include <array>
#include <span>

#include "engine/Core/Curve.h"
#include "engine/Render/Sprites.h"

namespace Varnok {

// Takes triangles out of a shape, the smallest ones first. For baking: it looks at all triangles again and again.
class MeshSimplifier {
public:
    // On its own, with its corners.
    struct Triangle {
        std::array<Engine::Vector3, 3> vertices, normals;
        std::array<Engine::Vector2, 3> uvs;

        float Perimeter() const;
        bool IsZero() const;  // two corners are the same
        // The corner nearest to a place, without those that are there; -1 for none.
        int GetClosestVertexIndex(Engine::Vector3 vertex) const;
        // One corner becomes like another, or like that of another triangle.
        void UpdateVertex(int curVertexIndex, const Triangle& source, int newVertexIndex);
    };

    // Leaves at most this part of the triangles.
    static Engine::Ref<Engine::Mesh> Simplify(const Engine::Mesh& mesh, float quality);
    static std::vector<Triangle> ToTriangles(const Engine::Mesh& mesh);
    // Corners with the same place and normal become one.
    static Engine::Ref<Engine::Mesh> ToMesh(const std::vector<Triangle>& triangles);
    static void SortByPerimeter(std::vector<Triangle>& triangles);
};

// The same shape in several levels of detail, with a quality for each.
class MeshLodGenerator {
public:
    static std::vector<Engine::Ref<Engine::Mesh>> GenerateLOD(const Engine::Mesh& mesh, std::span<const float> quality);
    // The qualities lie on a curve, from 0 to before 1.
    static std::vector<Engine::Ref<Engine::Mesh>> GenerateLOD(const Engine::Mesh& mesh, int32_t lods,
                                                              const Engine::Curve& qualityCurve);
};

}  // namespace Varnok
