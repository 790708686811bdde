/*
 * Keeps a weak hold on the root object of the screen and hangs panels under its layers.
 * RebuildRoot has to come before AttachUI, which without a root only logs an error and leaves the
 * object where it is.
 */
#include "game/World/LegacyUI/UILayerManager.h"

#include "engine/App/Application.h"
#include "engine/Input/Input.h"
#include "engine/UI/Canvas.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/LegacyUI/UILayerDataManager.h"

namespace Varnok {

void UILayerManager::Clear() {
    ms_Root = {};
}

bool UILayerManager::CheckUIRaycast() {
    return !Engine::Canvas::Hits(Engine::Application::Player().Pointer).empty();
}

void UILayerManager::RebuildRoot(const Engine::Action<>& finished) {
    Clear();
    Engine::Ref<Engine::SceneObject> root = Engine::SceneObject::FindActive("UIRoot");
    if (!root) {
        Engine::AssetHandle<Engine::SceneObject> handle;
        root = AddressManager::InstantiateSync("UIRoot.xml", handle);
        // The name is the one sought above, so that a later RebuildRoot can find this root and
        // needn't make a second.
        if (root) root->SetName("UIRoot");
    }
    ms_Root = root;
    // This is called even if no root could be made; Root() tells which.
    if (finished) finished();
}

void UILayerManager::AttachUI(Engine::SceneObject& ui, int32_t layerID) {
    const auto root = Root();
    if (!root) return LogManager::Error("UILayerManager can't find the ui root node");
    // Numbers of 0 or less never ask the table and go to "Default".
    const UILayerData* layer = layerID > 0 ? UILayerDataManager::Instance().GetData(layerID) : nullptr;
    auto node = layer ? root->Find(layer->name) : nullptr;
    if (!node) node = root->Find("Default");
    // Without a "Default" node either, the object hangs directly under the root.
    ui.SetParent(node ? node.Get() : root.Get(), false);
}

}  // namespace Varnok
