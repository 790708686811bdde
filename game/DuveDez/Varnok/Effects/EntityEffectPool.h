#pragma once

#include "game/DuveDez/Varnok/Entities/Entity2DCreator.h"

namespace Varnok {

struct EffectTag {};
// An effect that is to follow its Parent at a distance.
struct InitEffectParentTag {
    Engine::Vector3 mOffset;
};

// The entities of effects.
class EntityEffectPool {
public:
    using Key = Entity2DCreator::Key;
    struct Parameter {
        int32_t configID = 0;
        Entity2DCreator::DynamicMode dynamicMode = Entity2DCreator::DynamicMode::Unknown;
        Entity2DCreator::MatrixParam matrixParam{};
        Entity2DCreator::LayerParam layerParam{};
    };
    // Null for a size below 1. What the callback records is done when the call returns.
    static Engine::Entity CreateEffect(Key key, const Material2DAssistor::DynamicParameter& material,
                                       const Parameter& parameter, const Entity2DCreator::EntityCallback& callback);
};

}  // namespace Varnok
