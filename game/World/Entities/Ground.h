#pragma once

#include "game/World/Entities/Entity2DCreator.h"

namespace Varnok {

// Lays a picture below a scene that shows units, so many metres large, in the middle of the world.
inline void LayGround(EntityKey2D size, const char* picture = "MapTexture/meadow.png") {
    Entity2DCreator::Parameter ground;
    ground.matrixParam.position = {0, 0, 50};
    Entity2DCreator::CreateEntity(size, {1, picture, 1000}, ground);
}

}  // namespace Varnok
