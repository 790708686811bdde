/*
 * Gathers what is to be drawn, puts it in order and picks the part of a sheet to show. A sprite
 * refers to its values, and a line to its points, by a start and a count in lists shared by all
 * sprites. Set therefore belongs to the sprite added last and has to be called before the next
 * Add. Clear empties the three lists together, since those starts mean nothing without them.
 */
#include "engine/Render/Sprites.h"

#include <numeric>

namespace Engine {

Bounds Mesh::Bounds() const {
    if (Positions.empty()) return {};
    // Starts from a corner of the shape, as starting from zero would always take in the origin.
    Engine::Bounds bounds = Engine::Bounds::FromMinMax(Positions[0], Positions[0]);
    for (const Vector3& position : Positions) bounds.Include(position);
    return bounds;
}

Ref<const Mesh> Mesh::Quad(int width, int height) {
    static std::mutex lock;
    static std::map<std::pair<int, int>, Ref<const Mesh>> quads;
    // Held while the mesh is made, so that threads asking for the same size share one quad. The
    // map keeps a reference, so quads stay once made.
    std::lock_guard guard(lock);
    Ref<const Mesh>& quad = quads[{width, height}];
    if (!quad) {
        auto mesh = Make<Mesh>();
        const float x = float(width) / 2, y = float(height) / 2;
        mesh->Positions = {{-x, -y, 0}, {x, -y, 0}, {-x, y, 0}, {x, y, 0}};
        mesh->Normals.assign(4, {0, 0, -1});
        mesh->Uvs = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
        mesh->Indices = {0, 2, 1, 1, 2, 3};
        mesh->m_quadSize = {width, height};
        quad = mesh;
    }
    return quad;
}

void SpriteList::Clear() {
    m_sprites.clear();
    m_values.clear();
    m_points.clear();
}

size_t SpriteList::Add(Ref<const Material> material, Ref<const Mesh> mesh, const Matrix4& world) {
    Sprite& sprite = m_sprites.emplace_back();
    sprite.Material = std::move(material);
    sprite.Mesh = std::move(mesh);
    sprite.World = world;
    sprite.Depth = world[3].z;
    sprite.FirstValue = uint32_t(m_values.size());
    return m_sprites.size() - 1;
}

size_t SpriteList::AddLine(Ref<const Material> material, std::span<const Vector3> points, float width) {
    const size_t number = Add(std::move(material), {}, Matrix4(1));
    Sprite& line = m_sprites.back();
    line.Width = width;
    line.FirstPoint = uint32_t(m_points.size());
    line.Points = uint32_t(points.size());
    // The matrix of a line is the identity and tells no depth, so the first point does.
    line.Depth = points.empty() ? 0 : points[0].z;
    m_points.insert(m_points.end(), points.begin(), points.end());
    return number;
}

void SpriteList::Set(PropertyId id, Vector4 value) {
    if (m_sprites.empty()) return;
    m_values.emplace_back(id, value);
    ++m_sprites.back().Values;
}

const Vector4* SpriteList::Find(const Sprite& sprite, PropertyId id) const {
    // Goes backwards so that the value set last wins; the material is asked only when the sprite
    // has none.
    for (uint32_t i = sprite.FirstValue + sprite.Values; i-- > sprite.FirstValue;)
        if (m_values[i].first == id) return &m_values[i].second;
    return sprite.Material.Get() ? sprite.Material.Get()->Find(id) : nullptr;
}

float SpriteList::Float(const Sprite& sprite, PropertyId id, float otherwise) const {
    const Vector4* value = Find(sprite, id);
    return value ? value->x : otherwise;
}

std::vector<uint32_t> SpriteList::Order() const {
    struct Key {
        int Queue;
        float Depth;
        uint32_t Number;
    };
    std::vector<Key> keys(m_sprites.size());
    for (uint32_t i = 0; i < keys.size(); ++i) {
        const Material* material = m_sprites[i].Material.Get();
        const float depth = m_sprites[i].Depth;
        // What isn't a number would make the comparison contradict itself.
        keys[i] = {material ? material->RenderQueue : 0, depth == depth ? depth : 0, i};
    }
    std::sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) {
        if (a.Queue != b.Queue) return a.Queue < b.Queue;
        // Greater depth comes first. At equal depth the number keeps the order of adding, which
        // std::sort alone doesn't promise.
        return a.Depth != b.Depth ? a.Depth > b.Depth : a.Number < b.Number;
    });
    std::vector<uint32_t> order(keys.size());
    std::transform(keys.begin(), keys.end(), order.begin(), [](const Key& key) { return key.Number; });
    return order;
}

Rect SheetFrame(int across, int down, int row, float elapsed, float total) {
    across = std::max(across, 1);
    down = std::max(down, 1);
    // Rows count from 1 and play alone; 0 plays the whole sheet. A row beyond the sheet shows the
    // last one.
    const int frames = row > 0 ? across : across * down;
    float step = total > 0 ? std::floor(elapsed / total * float(frames)) : 0;
    // With 4 x 2 frames, 1.25 rounds give step 10, which becomes 2, and -0.1 rounds give -1, which
    // becomes 7.
    step -= float(frames) * std::floor(step / float(frames));  // also right for a start that lies ahead
    // A step that isn't a number fails the comparisons and shows frame 0.
    const int frame = step >= 0 && step < float(frames) ? int(step) : 0;
    const int line = row > 0 ? std::min(row, down) - 1 : frame / across;
    const float width = 1.0f / float(across), height = 1.0f / float(down);
    // Lines count from the top but y from the bottom: frame 2 of 4 x 2 starts at (0.5, 0.5).
    return {float(frame % across) * width, 1 - float(line + 1) * height, width, height};
}

}  // namespace Engine
