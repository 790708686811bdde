#pragma once

#include <limits>
#include <span>
#include <vector>

#include "engine/Contacts/Body.h"

namespace Engine {

// Finds the bodies near a place. Built anew for each step: neighbours in the plane are packed in eights, these again in
// eights, up to one root, each with the upright rectangle around it. Sizes may differ as they like.
class BodyTree {
public:
    struct Area {
        Vector2 Min, Max;
    };

    // The bodies must be valid; visits name them by their index here.
    void Build(std::span<const Body> bodies);

    // Calls visit(index) for each body whose rectangle meets the area, in an order that depends only on the bodies.
    template <class F>
    void Visit(const Area& area, F&& visit) const {
        if (!m_levels.empty()) VisitPack(static_cast<int>(m_levels.size()) - 1, 0, area, visit);
    }

private:
    static constexpr int Width = 8;
    struct Pack {
        float MinX[Width], MinY[Width], MaxX[Width], MaxY[Width];
    };

    template <class F>
    void VisitPack(int level, uint32_t index, const Area& area, F& visit) const {
        const Pack& pack = m_packs[m_levels[level] + index];
        for (uint32_t i = 0; i < Width; ++i) {
            // One test instead of four branches, which nobody could predict.
            const bool meets = (pack.MinX[i] <= area.Max.x) & (pack.MaxX[i] >= area.Min.x)
                               & (pack.MinY[i] <= area.Max.y) & (pack.MaxY[i] >= area.Min.y);
            if (!meets) continue;
            if (level == 0)
                visit(m_order[index * Width + i]);
            else
                VisitPack(level - 1, index * Width + i, area, visit);
        }
    }

    std::vector<uint32_t> m_order;   // bodies as packed
    std::vector<Pack> m_packs;       // level after level, the one around bodies first
    std::vector<uint32_t> m_levels;  // where each level starts
    std::vector<uint64_t> m_keys, m_scratch;
};

}  // namespace Engine
