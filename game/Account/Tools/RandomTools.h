#pragma once

#include <memory>
#include <vector>

#include "engine/Core/Math.h"
#include "engine/Core/OrderedMap.h"

// Draws by weight, each with a secure seed of its own.
namespace VK_UI {

struct DataWight {
    int32_t id = 0, weight = 0;
    virtual ~DataWight() = default;
};

namespace VKTools {

using Weights = std::vector<std::shared_ptr<DataWight>>;

// A key of a map from keys to weights; that map isn't empty.
int32_t GetRandomResult(const Engine::OrderedMap<int32_t, int32_t>& map);
// Different ones, in the order of the draw. What has no weight is drawn only when nothing else is left.
Weights GetRandomItems(const Weights& list, int32_t count);
// Different ones, heavy ones more likely first; all of them for a count of 0.
Weights GetRandomList(const Weights& list, int32_t count);

// A point of the world that the camera shows. Bounds count only in the directions that are absolute: Row is x, Yaw is
// y.
Engine::Vector3 GetRandomPosInScreen(bool isYawAbsolute = false, bool isRowAbsolute = false, Engine::Vector2 min = {},
                                     Engine::Vector2 max = {});

}  // namespace VKTools
}  // namespace VK_UI
