#pragma once

#include "engine/Core/Task.h"
#include "engine/Ecs/Entity.h"
#include "engine/Scene/SceneObject.h"

class MapConfig;
struct LevelStaticElementConfiguration;

namespace Varnok {

// Lays out the ground of a battle. The scene holds a root for each way in which a ground goes on, with nodes that get
// the map's picture: "BackGroundCanvas", "MapLeftRight" and "MapOne". Main thread only.
class MapManager {
public:
    // Shows one of them, with its obstacles and what stands on it. False when the scene hasn't got it.
    static Engine::Task<bool> Initialize(const MapConfig& map);
    // Null without a picture.
    static Engine::Entity CreateStaticElement(const LevelStaticElementConfiguration& configuration);

private:
    static bool Reset(const MapConfig& map);
};

}  // namespace Varnok
