#pragma once

#include "engine/Core/Task.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// The object "UIRoot", which holds everything on the screen and stays when scenes change.
class UILayerManager {
public:
    static void Clear();
    // Finds the root, or makes it from its template, and then calls back.
    static void RebuildRoot(const Engine::Action<>& finished);
    // Puts an object on top of a layer of the table UILayer.json. Layer 0, and one that isn't there, is "Default".
    static void AttachUI(Engine::SceneObject& ui, int32_t layerID);
    // The pointer is over something on the screen.
    static bool CheckUIRaycast();
    static Engine::Ref<Engine::SceneObject> Root() { return ms_Root.Lock(); }

private:
    static inline Engine::Weak<Engine::SceneObject> ms_Root;
};

}  // namespace Varnok
