/*
 * Keeps the root object of the UI, and tells whether the pointer is over anything on a canvas.
 * RebuildRoot takes an active root from the scene if there is one and otherwise makes it.
 */
#include "game/DuveDez/Varnok/LegacyUI/UILayerManager.h"

#include "engine/App/Application.h"
#include "engine/Input/Input.h"
#include "engine/UI/Canvas.h"
#include "game/DuveDez/Varnok/Assets/AddressManager.h"

namespace Varnok {

void UILayerManager::Clear() {
    ms_Root = {};
}

bool UILayerManager::CheckUIRaycast() {
    return !Engine::Canvas::Hits(Engine::Application::Player().Pointer).empty();
}

void UILayerManager::RebuildRoot(const std::function<void()>& finished) {
    Clear();
    Engine::Ref<Engine::SceneObject> root = Engine::SceneObject::FindActive("UIRoot");
    if (!root) {
        Engine::AssetHandle<Engine::SceneObject> handle;
        root = AddressManager::InstantiateSync("UIRoot.xml", handle);
        // Named so that the next RebuildRoot finds it by this name.
        if (root) root->SetName("UIRoot");
    }
    ms_Root = root;
    // Called before this returns, and also when no root could be made.
    if (finished) finished();
}

}  // namespace Varnok
