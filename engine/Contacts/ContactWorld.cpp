#include "engine/Contacts/ContactWorld.h"

#include <bit>

#include "engine/Contacts/RadixSort.h"
#include "engine/Jobs/Jobs.h"

namespace Engine {

void ContactWorld::Step(std::vector<Body> bodies, int steps) {
    std::swap(m_now, m_last);
    m_now.Bodies.swap(bodies);
    FindPairs();
    m_repeated = steps > 1;
    m_stepCount += steps;
}

void ContactWorld::FindPairs() {
    m_listeners.Line(m_now.Bodies, true);
    m_silent.Line(m_now.Bodies, false);

    // Each pair is found from its left body, and silent ones have nothing to say to each other. Every batch gets its
    // share of both rows, so that all take about as long.
    constexpr int BatchSize = 64;
    const int batches = (m_listeners.Size() + m_silent.Size() + BatchSize - 1) / BatchSize;
    m_found.resize(static_cast<size_t>(batches));
    Jobs::ForBatches(batches, [&](int batch) {
        std::vector<uint64_t>& pairs = m_found[static_cast<size_t>(batch)];
        pairs.clear();
        const auto find = [&](const Row& row, const Row& others) {
            const auto share = [&](int64_t before) { return static_cast<int>(row.Size() * before / batches); };
            const int first = share(batch), last = share(batch + 1);
            if (first < last) FindPairs(row, first, last, others, pairs);
        };
        find(m_listeners, m_listeners);
        find(m_listeners, m_silent);
        find(m_silent, m_listeners);
    });
    m_now.Pairs.clear();
    for (const auto& pairs : m_found) m_now.Pairs.insert(m_now.Pairs.end(), pairs.begin(), pairs.end());

    // Bodies stand in the order of their entities, so sorted pairs of body indices are sorted contacts.
    const int bits = std::bit_width(m_now.Bodies.size());
    RadixSort(m_now.Pairs, m_scratch, 0, bits);
    RadixSort(m_now.Pairs, m_scratch, 32, 32 + bits);
}

std::vector<uint32_t> ContactWorld::BodiesIn(Vector2 lowerLeft, Vector2 upperRight) const {
    std::vector<uint32_t> found;
    size_t count = 0;
    for (const Row* row : {&m_listeners, &m_silent}) {
        const auto place = [row](float left) {
            return std::lower_bound(row->Left.begin(), row->Left.end(), left) - row->Left.begin();
        };
        // Computed from other sides, the rectangle of a body may be a little wider than what was measured.
        const auto first = place(lowerLeft.x - row->Widest * 1.001f);
        const auto last = place(std::nextafter(upperRight.x, std::numeric_limits<float>::infinity()));
        found.resize(count + static_cast<size_t>(std::max(last - first, ptrdiff_t(0))));
        // Every candidate is written and the good ones kept: a branch would often be guessed wrongly.
        for (auto i = first; i < last; ++i) {
            found[count] = row->Indices[i];
            count += (row->Right[i] >= lowerLeft.x) & (row->Bottom[i] <= upperRight.y) & (row->Top[i] >= lowerLeft.y);
        }
    }
    found.resize(count);
    return found;
}

void ContactWorld::Row::Line(const std::vector<Body>& bodies, bool listening) {
    Keys.clear();
    for (uint32_t i = 0; i < bodies.size(); ++i) {
        if (bodies[i].Listens != listening) continue;
        // The bits of a number as an integer that sorts alike.
        const auto bits = std::bit_cast<uint32_t>(bodies[i].Centre.x - bodies[i].Reach().x);
        Keys.push_back(uint64_t(bits >> 31 ? ~bits : bits | 0x80000000u) << 32 | i);
    }
    RadixSort(Keys, Scratch, 32, 64);

    Bodies.clear();
    Indices.clear();
    for (std::vector<float>* side : {&Left, &Right, &Bottom, &Top}) side->resize(Keys.size() + 1);
    Widest = 0;
    for (size_t i = 0; i < Keys.size(); ++i) {
        const auto index = static_cast<uint32_t>(Keys[i]);
        Indices.push_back(index);
        Bodies.push_back(bodies[index]);
        const Body& body = Bodies.back();
        const Vector2 reach = body.Reach();
        Left[i] = body.Centre.x - reach.x;
        Right[i] = body.Centre.x + reach.x;
        Bottom[i] = body.Centre.y - reach.y;
        Top[i] = body.Centre.y + reach.y;
        Widest = std::max(Widest, 2 * reach.x);
    }
    Left.back() = std::numeric_limits<float>::infinity();
}

void ContactWorld::FindPairs(const Row& row, int first, int last, const Row& others,
                             std::vector<uint64_t>& pairs) const {
    // Places in the two rows whose rectangles meet. Writing every candidate and keeping the good ones needs no branch,
    // which would often be guessed wrongly.
    static Jobs::Scratch<std::vector<std::pair<uint32_t, uint32_t>>> scratch;
    auto& near = scratch.Mine();
    size_t count = 0;
    auto from = std::lower_bound(others.Left.begin(), others.Left.end(), row.Left[first]) - others.Left.begin();
    for (int i = first; i < last; ++i) {
        if (&row == &others)
            from = i + 1;
        else  // of two that begin at the same place, the listener counts as the left one
            while (others.Left[from] < row.Left[i] || (&row == &m_silent && others.Left[from] == row.Left[i])) ++from;
        if (near.size() < count + others.Left.size()) near.resize(2 * (count + others.Left.size()));
        for (auto j = from; others.Left[j] <= row.Right[i]; ++j) {
            near[count] = {i, j};
            count += (others.Bottom[j] <= row.Top[i]) & (others.Top[j] >= row.Bottom[i]);
        }
    }
    size_t end = pairs.size();
    pairs.resize(end + count);
    for (size_t i = 0; i < count; ++i) {
        const auto [mine, other] = near[i];
        const uint32_t a = row.Indices[mine], b = others.Indices[other];
        pairs[end] = uint64_t(std::min(a, b)) << 32 | std::max(a, b);
        end += row.Bodies[mine].Filter.Meets(others.Bodies[other].Filter)
               && Overlap(row.Bodies[mine], others.Bodies[other]);
    }
    pairs.resize(end);
}

}  // namespace Engine
