#pragma once

#include "engine/Core/Math.h"
#include "game/Tables/Config/Battle/EntityModes.h"
#include "game/Tables/Config/DataConfig.h"

ENGINE_ENUM(ColliderInGameType, int32_t, None = -1, Circle = 0, Cube = 1)

// A visual effect, or the body of a unit, a projectile or an item.
class EffectConfig : public SerializationConfigBase {
public:
    using Table = class EffectsDataConfig;

    std::string effectStr;  // name of the picture or skeleton

    ColliderInGameType colliderInGameType = {};
    float radius = 0, colliderWidth = 0, colliderHight = 0, colliderCenterPointX = 0, colliderCenterPointY = 0;

    // Keeping away from others.
    int32_t maxNeighbors = 0;
    float neighborDist = 0, agentRadius = 0, annulusObst = 0, timeHorizon = 0, timeObst = 0, arriveDist = 0;

    // The sprite sheet: size of a frame, frames in a row and in a column.
    int32_t width = 0, hight = 0, horizontal = 0, vertical = 0;
    int32_t materialID = 1;
    Varnok::DynamicMode dynamicMode = Varnok::DynamicMode::Manual;
    float animTotalTime = 1;

    Varnok::LayerAutoMode layerMode = Varnok::LayerAutoMode::Always;
    float layerFix = 0, fixOffY = 0;
    int32_t renderQueue = 0;
    float anchorX = 0, anchorY = 0;

    bool useSpine = false;  // a skeleton in place of a sprite sheet
    float spineScale = 0, spineXOffset = 0, spineYOffset = 0;

    static const EffectConfig* Get(int32_t id) { return DataConfig::GetConfig<EffectConfig>(id); }
    std::string effect() const;  // address
    Engine::Vector2 anchor() const { return {anchorX, anchorY}; }

    static const Engine::FieldTable& Fields();
};
class EffectsDataConfig : public DataConfigSerializationBase<EffectConfig> {};
