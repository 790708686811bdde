#pragma once

#include <limits>
#include <span>
#include <vector>

#include "engine/Core/Math.h"

namespace Varnok {

// Finds what is near a place in the plane. An item says where it stands and how far it reaches: `position`, Min() and
// Max(). Keeps its memory from one build to the next.
template <class Item>
class KdTree {
public:
    using Vector2 = Engine::Vector2;

    // What lies close together is gone through at once: going further down the tree would take longer.
    static constexpr size_t MAX_LEAF_SIZE = 24;

    // Fill this, then build.
    std::vector<Item> Items;

    void Build() {
        m_nodes.resize(2 * Items.size());
        if (!Items.empty()) Build(0, 0, static_cast<int>(Items.size()), 0);
    }
    bool IsEmpty() const { return Items.empty(); }

    // Calls found(items), with up to MAX_LEAF_SIZE of them, for all that may be nearer than the root of rangeSq; it may
    // make the range smaller as it goes.
    template <class F>
    void Near(Vector2 point, float& rangeSq, F&& found) const {
        if (Items.empty()) return;
        size_t at = 0;
        do {
            const Node& node = m_nodes[at];
            const bool isNear = node.DistSq(point) < rangeSq;
            if (isNear && node.isLeaf) found(std::span(Items.begin() + node.begin, Items.begin() + node.end));
            at = isNear && !node.isLeaf ? at + 1 : node.after;
        } while (at != 0);
    }

private:
    struct Node {
        int begin, end;
        bool isLeaf;
        size_t after;  // what comes after all that is below; 0 at the end
        Vector2 min, max;

        float DistSq(Vector2 point) const {
            const Vector2 away = glm::max(glm::max(min - point, point - max), 0.0f);
            return away.x * away.x + away.y * away.y;
        }
    };

    void Build(size_t index, int begin, int end, size_t after) {
        Node& node = m_nodes[index];
        constexpr float Far = std::numeric_limits<float>::infinity();
        node = {begin, end, static_cast<size_t>(end - begin) <= MAX_LEAF_SIZE, after, Vector2(Far), Vector2(-Far)};
        for (int i = begin; i < end; ++i) {
            node.min = glm::min(node.min, Items[static_cast<size_t>(i)].Min());
            node.max = glm::max(node.max, Items[static_cast<size_t>(i)].Max());
        }
        if (node.isLeaf) return;

        const Vector2 size = node.max - node.min, middle = 0.5f * (node.min + node.max);
        const int axis = size.x > size.y ? 0 : 1;
        const auto first = Items.begin() + begin, last = Items.begin() + end;
        const auto split =
            std::partition(first, last, [&](const Item& item) { return item.position[axis] < middle[axis]; });
        int left = static_cast<int>(split - first);
        // In one place: halves, or the tree would be as deep as it has items.
        if (left == 0 || left == end - begin) left = (end - begin) / 2;
        const size_t right = index + 2 * static_cast<size_t>(left);
        Build(index + 1, begin, begin + left, right);
        Build(right, begin + left, end, after);
    }

    std::vector<Node> m_nodes;
};

}  // namespace Varnok
