/*
 * Picks entries by weight and finds random points in the camera's view. Each draw by weight seeds
 * a generator of its own, while the points come from the shared one. GetRandomItems draws one
 * entry at a time from those left; GetRandomList scores them all once and takes the highest. Both
 * hand back the list's own shared entries, not copies.
 */
#include "game/Account/Tools/RandomTools.h"

#include "engine/Core/Weights.h"
#include "game/World/Cameras/CameraManager.h"

namespace VK_UI::VKTools {
namespace {

using Engine::Random;

// The last one when none has any weight.
template <class List, class Weight>
size_t Draw(Random& random, const List& list, Weight&& weight) {
    // The list must not be empty, or size() - 1 would wrap round.
    return Engine::DrawByWeight(random, list, weight).value_or(list.size() - 1);
}

}  // namespace

int32_t GetRandomResult(const Engine::OrderedMap<int32_t, int32_t>& map) {
    // A single key needs no draw.
    size_t index = 0;
    if (map.size() > 1) {
        Random random(Engine::RandomSeed());
        index = Draw(random, map, [](const auto& entry) { return entry.second; });
    }
    return map.EntryAt(index).first;
}

Weights GetRandomItems(const Weights& list, int32_t count) {
    // When all are wanted they come back in the list's order, without a draw. A count of 0 or less
    // gives none.
    if (count >= static_cast<int32_t>(list.size())) return list;
    Random random(Engine::RandomSeed());
    Weights rest = list, chosen;
    // Drawing from those that are left is the same as drawing again, and always ends.
    for (; count > 0; --count) {
        const size_t index = Draw(random, rest, [](const auto& entry) { return entry->weight; });
        chosen.push_back(rest[index]);
        rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(index));
    }
    return chosen;
}

Weights GetRandomList(const Weights& list, int32_t count) {
    if (count <= 0 || count >= static_cast<int32_t>(list.size())) return list;
    Random random(Engine::RandomSeed());
    int32_t range = 0;
    // The range covers the sum of the weights, so that light entries keep a chance. Weights 10 and
    // 0 give 12: their scores start at 11 and 1, and the second can still win.
    for (const auto& entry : list) range += entry->weight + 1;
    std::vector<std::pair<int32_t, std::shared_ptr<DataWight>>> scored;
    for (const auto& entry : list) scored.emplace_back(entry->weight + random.Int(0, range) + 1, entry);
    // Equal scores keep the order of the list.
    std::ranges::stable_sort(scored, std::greater(), [](const auto& entry) { return entry.first; });
    Weights chosen;
    for (int32_t i = 0; i < count; ++i) chosen.push_back(scored[static_cast<size_t>(i)].second);
    return chosen;
}

Engine::Vector3 GetRandomPosInScreen(bool isYawAbsolute, bool isRowAbsolute, Engine::Vector2 min, Engine::Vector2 max) {
    const auto camera = Varnok::CameraManager::MainCamera();
    if (!camera) return {0, 0, 0};
    const Engine::Camera view = camera->Current();
    const Engine::Vector3 low = view.ViewportToWorld({0, 0, 0}), high = view.ViewportToWorld({1, 1, 0});
    Random& random = Engine::SharedRandom();
    const auto between = [&](bool absolute, float from, float to, float least, float most) {
        // Bounds narrow the visible stretch: a view from -5 to 5 with bounds 0 to 8 gives 0 to 5.
        // They have to overlap the view, or the lower end would lie above the upper.
        return absolute ? random.Float(std::max(from, least), std::min(to, most)) : random.Float(from, to);
    };
    const float x = between(isRowAbsolute, low.x, high.x, min.x, max.x);
    return {x, between(isYawAbsolute, low.y, high.y, min.y, max.y), 0};
}

}  // namespace VK_UI::VKTools
