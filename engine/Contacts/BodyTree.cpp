/*
 * Sorts the bodies along a curve through the plane, cuts that order into packs of eight rectangles
 * and sums up each level in the next until one pack is left, which is where Visit starts. The tree
 * keeps indices and rectangles rather than bodies, so Build has to run again once the bodies move
 * or change places.
 */
#include "engine/Contacts/BodyTree.h"

#include "engine/Contacts/RadixSort.h"

namespace Engine {

namespace {

// Puts a zero in front of each of the 16 bits.
uint32_t Spread(uint32_t bits) {
    // 3 becomes 5, in binary 11 becomes 101; the gaps take the bits of the other coordinate.
    bits = (bits | bits << 8) & 0x00FF00FF;
    bits = (bits | bits << 4) & 0x0F0F0F0F;
    bits = (bits | bits << 2) & 0x33333333;
    return (bits | bits << 1) & 0x55555555;
}

}  // namespace

void BodyTree::Build(std::span<const Body> bodies) {
    m_order.clear();
    m_packs.clear();
    m_levels.clear();
    if (bodies.empty()) return;

    // Bodies in the order of a curve that fills the plane, so that neighbours end up together.
    Vector2 min = Vector2(bodies[0].Centre), max = min;
    for (const Body& body : bodies) {
        min = glm::min(min, Vector2(body.Centre));
        max = glm::max(max, Vector2(body.Centre));
    }
    // One scale for both axes keeps places within 16 bits, and the lower bound avoids a division
    // by zero when all centres coincide.
    const float size = std::max({max.x - min.x, max.y - min.y, 1e-6f});
    m_keys.clear();
    for (size_t i = 0; i < bodies.size(); ++i) {
        const Vector2 place = (Vector2(bodies[i].Centre) - min) * (65535.f / size);
        const uint32_t key = Spread(static_cast<uint32_t>(place.x)) << 1 | Spread(static_cast<uint32_t>(place.y));
        m_keys.push_back(uint64_t(key) << 32 | i);
    }
    // Only the upper half is sorted, so bodies with equal keys stay in the order of their indices.
    RadixSort(m_keys, m_scratch, 32, 64);
    for (const uint64_t key : m_keys) m_order.push_back(static_cast<uint32_t>(key));

    const auto set = [this](size_t place, Vector2 low, Vector2 high) {
        Pack& pack = m_packs[place / Width];
        const size_t i = place % Width;
        pack.MinX[i] = low.x, pack.MinY[i] = low.y, pack.MaxX[i] = high.x, pack.MaxY[i] = high.y;
    };
    constexpr float Far = std::numeric_limits<float>::infinity();
    // Unused places are inside out: they meet no finite area and do not widen the rectangle a
    // level up.
    Pack empty;
    std::fill_n(empty.MinX, Width, Far), std::fill_n(empty.MinY, Width, Far);
    std::fill_n(empty.MaxX, Width, -Far), std::fill_n(empty.MaxY, Width, -Far);

    size_t start = 0, count = (bodies.size() + Width - 1) / Width;
    m_levels.push_back(0);
    m_packs.resize(count, empty);
    for (size_t i = 0; i < m_order.size(); ++i) {
        const Body& body = bodies[m_order[i]];
        const Vector2 centre(body.Centre), reach = body.Reach();
        set(i, centre - reach, centre + reach);
    }
    while (count > 1) {
        // 20 bodies fill packs 0 to 2, the root becomes pack 3 and m_levels {0, 3}. Place i up
        // here must stand for pack i below, because VisitPack computes the child from it.
        const size_t above = start + count;
        m_packs.resize(above + (count + Width - 1) / Width, empty);
        for (size_t i = 0; i < count; ++i) {
            const Pack& pack = m_packs[start + i];
            set(above * Width + i,
                {*std::min_element(pack.MinX, pack.MinX + Width), *std::min_element(pack.MinY, pack.MinY + Width)},
                {*std::max_element(pack.MaxX, pack.MaxX + Width), *std::max_element(pack.MaxY, pack.MaxY + Width)});
        }
        m_levels.push_back(static_cast<uint32_t>(above));
        start = above;
        count = (count + Width - 1) / Width;
    }
}

}  // namespace Engine
