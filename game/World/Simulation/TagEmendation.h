#pragma once

#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// Other components for a while: from the entity's first frame on it has those of `addTypes` and lacks those of
// `removeTypes`, until the time is over. So nobody touches a unit that is still entering the field.
struct TagEmendationComponent {
    bool once = false;         // the change has been made
    float emendationTime = 0;  // real time at which it ends
    // What really had to be added and removed, once the change has been made: only that is undone.
    Engine::ComponentTypes addTypes, removeTypes;
};

class TagEmendationAuthoring : public Authoring {
public:
    float duration = 0;
    Engine::ComponentTypes addTypes, removeTypes;  // set by code
    ENGINE_RECORD(TagEmendationAuthoring, duration)
};

}  // namespace Varnok
