#pragma once

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "engine/Core/Random.h"

namespace Engine {

// The place of the first entry with which the weights so far add up to more than `drawn`. None when they never do.
template <class List, class Weight>
std::optional<size_t> PlaceByWeight(const List& list, Weight&& weight, int64_t drawn) {
    size_t place = 0;
    for (const auto& entry : list) {
        if ((drawn -= std::max<int64_t>(weight(entry), 0)) < 0) return place;
        ++place;
    }
    return {};
}
// The place of an entry, the more likely the greater its weight. None, and no draw, when none has any.
template <class List, class Weight>
std::optional<size_t> DrawByWeight(Random& random, const List& list, Weight&& weight) {
    int64_t sum = 0;
    for (const auto& entry : list) sum += std::max<int64_t>(weight(entry), 0);
    if (sum > INT32_MAX) throw std::overflow_error("the weights are too large");
    if (!sum) return {};
    return PlaceByWeight(list, weight, random.Int(static_cast<int32_t>(sum)));
}

}  // namespace Engine
