#pragma once

#include <limits>
#include <vector>

#include "engine/Core/Math.h"

namespace Varnok {

// Finds what is near a place in the plane. An item says where it stands and how far it reaches: `position`, Min() and
// Max(). Keeps its memory from one build to the next.
template <class Item>
class KdTree {
public:
    using Vector2 = Engine::Vector2;

    // Fill this, then build.
    std::vector<Item> Items;

    void Build() {
        m_nodes.resize(2 * Items.size());
        if (!Items.empty()) Build(0, 0, static_cast<int>(Items.size()));
    }
    bool IsEmpty() const { return Items.empty(); }

    // Calls found(item) for all that may be nearer than the root of rangeSq; it may make the range smaller as it goes.
    template <class F>
    void Near(Vector2 point, float& rangeSq, F&& found) const {
        if (!Items.empty()) Near(0, point, rangeSq, found);
    }

private:
    static constexpr int MAX_LEAF_SIZE = 10;
    struct Node {
        int begin, end;
        int right;  // the left child follows its parent
        Vector2 min, max;

        float DistSq(Vector2 point) const {
            const Vector2 away = glm::max(glm::max(min - point, point - max), 0.0f);
            return away.x * away.x + away.y * away.y;
        }
    };

    void Build(int index, int begin, int end) {
        Node& node = m_nodes[static_cast<size_t>(index)];
        constexpr float Far = std::numeric_limits<float>::infinity();
        node = {begin, end, 0, Vector2(Far), Vector2(-Far)};
        for (int i = begin; i < end; ++i) {
            node.min = glm::min(node.min, Items[static_cast<size_t>(i)].Min());
            node.max = glm::max(node.max, Items[static_cast<size_t>(i)].Max());
        }
        if (end - begin <= MAX_LEAF_SIZE) return;

        const Vector2 size = node.max - node.min, middle = 0.5f * (node.min + node.max);
        const int axis = size.x > size.y ? 0 : 1;
        const auto first = Items.begin() + begin, last = Items.begin() + end;
        const auto split =
            std::partition(first, last, [&](const Item& item) { return item.position[axis] < middle[axis]; });
        int left = static_cast<int>(split - first);
        // In one place: halves, or the tree would be as deep as it has items.
        if (left == 0 || left == end - begin) left = (end - begin) / 2;
        node.right = index + 2 * left;
        Build(index + 1, begin, begin + left);
        Build(index + 2 * left, begin + left, end);
    }

    template <class F>
    void Near(int index, Vector2 point, float& rangeSq, F& found) const {
        const Node& node = m_nodes[static_cast<size_t>(index)];
        if (node.right == 0) {
            for (int i = node.begin; i < node.end; ++i) found(Items[static_cast<size_t>(i)]);
            return;
        }
        int near = index + 1, far = node.right;
        float nearSq = m_nodes[static_cast<size_t>(near)].DistSq(point);
        float farSq = m_nodes[static_cast<size_t>(far)].DistSq(point);
        if (farSq <= nearSq) {
            std::swap(near, far);
            std::swap(nearSq, farSq);
        }
        if (nearSq < rangeSq) Near(near, point, rangeSq, found);
        if (farSq < rangeSq) Near(far, point, rangeSq, found);
    }

    std::vector<Node> m_nodes;
};

}  // namespace Varnok
