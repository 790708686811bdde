#pragma once

#include <span>
#include <vector>

#include "engine/Render/Material.h"

namespace Engine {

// The shape of a sprite. Positions, colours and UVs have one entry per corner (colours and UVs may be missing); every
// three indices make a triangle, which is seen from both sides.
class Mesh : public Counted {
public:
    std::vector<Vector3> Positions, Normals;
    std::vector<Colour> Colours;
    std::vector<Vector2> Uvs;
    std::vector<uint32_t> Indices;

    Engine::Bounds Bounds() const;

    // A rectangle about the origin, one for each size, kept for the process.
    static Ref<const Mesh> Quad(int width, int height);
    static Ref<const Mesh> Quad(int size) { return Quad(size, size); }
    Vector2 QuadSize() const { return m_quadSize; }  // zero for any other shape

private:
    Vector2 m_quadSize;
};

// What a frame shows of the world, filled anew for each frame: sprites with a material, a shape and values of their
// own. They are drawn by render queue, then from far to near.
class SpriteList {
public:
    void Clear();

    // Returns the number of the sprite.
    size_t Add(Ref<const Material> material, Ref<const Mesh> mesh, const Matrix4& world);
    // A band along these points.
    size_t AddLine(Ref<const Material> material, std::span<const Vector3> points, float width);
    // A value of the sprite or line that was added last; it wins over the material's.
    void Set(PropertyId id, Vector4 value);
    void Set(PropertyId id, float value) { Set(id, Vector4(value, 0, 0, 0)); }

    struct Sprite {
        Ref<const Engine::Material> Material;
        Ref<const Engine::Mesh> Mesh;  // none: a line
        Matrix4 World;
        float Depth = 0;
        float Width = 0;
        uint32_t FirstValue = 0, Values = 0, FirstPoint = 0, Points = 0;
    };
    size_t Size() const { return m_sprites.size(); }
    const Sprite& operator[](size_t sprite) const { return m_sprites[sprite]; }
    std::span<const Vector3> PointsOf(const Sprite& line) const {
        return std::span(m_points).subspan(line.FirstPoint, line.Points);
    }

    // The sprite's own value, else the material's, else none.
    const Vector4* Find(const Sprite& sprite, PropertyId id) const;
    float Float(const Sprite& sprite, PropertyId id, float otherwise) const;

    // The numbers of the sprites, first drawn first.
    std::vector<uint32_t> Order() const;

private:
    std::vector<Sprite> m_sprites;
    std::vector<std::pair<PropertyId, Vector4>> m_values;
    std::vector<Vector3> m_points;
};

// The part of a sheet that shows after so many seconds, as a UV rectangle. Rows count from 1 at the top; row 0 plays
// the whole sheet in reading order.
Rect SheetFrame(int across, int down, int row, float elapsed, float total);

}  // namespace Engine
