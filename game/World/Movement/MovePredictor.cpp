/*
 * Keeps the last two sightings of each target and aims ahead along the line between them. Register
 * must have been called twice, with a later time, before PredictPosition can succeed.
 */
#include "game/World/Movement/MovePredictor.h"

#include "game/Basics/Utilities/TrajectoryUtils.h"

namespace Varnok {

using Engine::Vector3;

void MovePredictor::Register(int32_t uniqueID, float time, Vector3 position) {
    const auto known = ms_Elements.find(uniqueID);
    if (known != ms_Elements.end()) {
        const Element& last = known->second;
        known->second = {time, last.currentTime, position, last.currentPosition};
        return;
    }
    if (ms_Single) ms_Elements.clear();
    // The time -1 marks a target seen once, which PredictPosition turns down.
    ms_Elements[uniqueID] = {time, -1, position, position};
}

bool MovePredictor::PredictPosition(int32_t uniqueID, Vector3 origin, float speed, float offset, Vector3& resultPos) {
    resultPos = {};
    const auto known = ms_Elements.find(uniqueID);
    if (known == ms_Elements.end()) return false;
    const Element& target = known->second;
    // This also keeps the division below from a time span of zero.
    if (target.lastTime <= 0 || target.currentTime <= target.lastTime) return false;
    resultPos = target.currentPosition;
    if (target.currentPosition == target.lastPosition) return true;
    const Vector3 velocity = (target.currentPosition - target.lastPosition) / (target.currentTime - target.lastTime);
    const float flight = TrajectoryUtils::CalculateMoveTime(target.currentPosition - origin, velocity, speed);
    // Seen at x = 0 and a second later at x = 2, with a flight of 1.5 and an offset of 0.5, it is
    // aimed at x = 6. Without a positive flight time the aim stays on its current place.
    if (flight > 0) resultPos += velocity * (flight + offset);
    return true;
}

}  // namespace Varnok
