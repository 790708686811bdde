#pragma once

namespace Varnok {

struct SceneSwitchDontDestroyTag {};  // stays when the scene is cleared
struct SceneClearAllTag {};           // while one exists, nothing else of the battle does

// Clears what a battle has left: the materials of flat entities, and the entities themselves, at the next presentation.
class SceneRefreshManager {
public:
    static void Clear();
    // Every entity of the world.
    static void ClearAll();
};

}  // namespace Varnok
