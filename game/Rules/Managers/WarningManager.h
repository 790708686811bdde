#pragma once

#include "engine/Core/Math.h"
#include "game/Tables/Config/Battle/SpawnTypes.h"

namespace Varnok {

// How an arrival is announced, as the rows of maps and waves say it.
struct WarningParameter {
    bool bUseWarningPos = false;  // a rectangle is about that place instead of the hero
    bool showLocation = false;    // mark the place
    Spawn::RangeType areaType = Spawn::RangeType::Unknown;
    int32_t effectID = -1;  // of the border
    float time = 0;         // seconds that the mark stays
    float areaRadius = 0;
    Engine::Vector3 areaSize;  // z moves a band up
};

// Sent with the event "PlayerEvent.Warning".
struct WarningElement {
    WarningParameter parameter;
    Engine::Vector3 warningPos;
};

// Marks where somebody appears, and keeps everybody in an area until he is dead: a rectangle, a circle, or a band
// between two walls. There is one such area at a time. Main thread only.
class WarningManager {
public:
    using Parameter = WarningParameter;
    using WarningElement = Varnok::WarningElement;

    // The id for those who arrive (WarningBindComponent); -1 when nothing ends with their death.
    static int32_t WarningBegin(const WarningElement& element);
    static void WarningEnd(int32_t bindID);
    // Ends all, and the ids start anew.
    static void Clear();
};

}  // namespace Varnok
