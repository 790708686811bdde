/*
 * Sorts vectors into the eight or four directions of a unit's picture by comparing the sizes of x
 * and y, and into finer steps by their angle.
 */
#include "game/World/Animation/AnimUnitManager.h"

#include <cmath>

namespace Varnok {

int32_t AnimUnitManager::ConvertAngleByVector(Engine::Vector3 direction) {
    const double x = direction.x, y = direction.y, width = std::abs(x), height = std::abs(y);
    if (!(width + height > 0)) return 6;
    constexpr double Slope = 0.41421356237309503;  // of 22.5 degrees
    if (height <= width * Slope) return x < 0 ? 4 : y < 0 ? 8 : 0;
    if (width <= height * Slope) return y < 0 ? 6 : 2;
    return y < 0 ? (x < 0 ? 5 : 7) : (x < 0 ? 3 : 1);
}

int32_t AnimUnitManager::ConvertDeepAngleByVector(Engine::Vector3 direction) {
    const bool isNone = direction.x == 0 && direction.y == 0;
    const double angle = isNone ? -90 : glm::degrees(std::atan2(double(direction.y), double(direction.x)));
    // Negative angles move up by a full turn first. Straight down is 270 / 22 = 12.27, so 12; just
    // below a full turn gives 16, not 0.
    return static_cast<int32_t>(std::nearbyint((angle < 0 ? angle + 360 : angle) / 22));
}

AnimUnitManager::Direction AnimUnitManager::Convert4Direction(int32_t angle) {
    const Direction direction = ConvertDirection(angle);
    if (direction == Direction::Right || direction == Direction::Left) return direction;
    // Left is 4, so 1 to 3 become Up and 5 to 7 Down.
    return direction < Direction::Left ? Direction::Up : Direction::Down;
}

}  // namespace Varnok
