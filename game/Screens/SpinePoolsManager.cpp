/*
 * Keeps figures in a pool by name and lends them to forms by moving the instance to another parent
 * instead of making a second one. Preloading puts a figure below the holder node, SetSpineToParent
 * takes it from there or makes it on the spot, and ResetAllSpine brings the lent ones back.
 * ReleaseSpine ends a figure that waits below the holder, so a reset has to come before it.
 */
#include "game/Screens/SpinePoolsManager.h"

#include "engine/Assets/Assets.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Tools/PictureTools.h"

namespace VK_UI {

std::unordered_map<std::string, SpinePoolsManager::Pooled> SpinePoolsManager::SpineNamePool;

SpinePoolsManager::Node SpinePoolsManager::Holder() {
    const Node root = Engine::SceneObject::FindActive("UIRoot");
    return root ? root->Find("MaskAndTips/m_SpineLoad") : Node();
}

SpinePoolsManager::Pooled* SpinePoolsManager::Make(const std::string& name, const Node& parent, bool canRelease) {
    const std::string address = VKTools::GetSpineAddressByName(name);
    // Without a parent nothing is made, so a preload before UIRoot is active logs the error and
    // leaves no entry.
    const Node instance = parent ? Engine::Assets::InstantiateNow(address, parent.Get()) : Node();
    if (!instance) {
        LOG::logError("预加载spine失败: " + address);
        return nullptr;
    }
    return &(SpineNamePool[name] = {instance, canRelease});
}

void SpinePoolsManager::SyncPreloadSpine(const std::string& name, bool bRelease) {
    // While the name is in the pool, another bRelease changes nothing.
    if (!SpineNamePool.contains(name)) Make(name, Holder(), bRelease);
}

SpinePoolsManager::Node SpinePoolsManager::SetSpineToParent(SpineAniType spineAniType, const std::string& name,
                                                            const Node& parent) {
    if (spineAniType == SpineAniType::Img) return {};
    if (spineAniType != SpineAniType::Spine) throw std::out_of_range("spineAniType");
    const auto found = SpineNamePool.find(name);
    // An entry can outlive its instance, which may have gone with a form; then it is made anew and
    // may be released.
    if (found == SpineNamePool.end() || !found->second.Instance) {
        const Pooled* made = Make(name, parent, true);
        return made ? made->Instance : Node();
    }
    found->second.Instance->SetParent(parent.Get());
    return found->second.Instance;
}

void SpinePoolsManager::ReleaseSpine(const std::string& name) {
    const auto found = SpineNamePool.find(name);
    if (found == SpineNamePool.end() || !found->second.CanRelease) return;
    if (const Node instance = found->second.Instance) {
        // A parent other than the holder means that a form still has it.
        if (instance->Parent() != Holder().Get()) return;
        Engine::Assets::ReleaseInstance(*instance);
    }
    SpineNamePool.erase(found);
}

void SpinePoolsManager::ResetAllSpine() {
    if (currentShowingSpine && currentShowingSpine->Player()) {
        currentShowingSpine->Player()->Play(1, "idel", true);
        currentShowingSpine->Player()->Advance(1);
    }
    if (const Node extra = std::exchange(Live2DAni, {})) extra->Destroy();
    const Node holder = Holder();
    // Those that went with their form are made again when they are needed.
    std::erase_if(SpineNamePool, [](const auto& one) { return !one.second.Instance; });
    for (const auto& [name, pooled] : SpineNamePool) pooled.Instance->SetParent(holder.Get());
}

void SpinePoolsManager::ClearAllHandle() {
    // The reset also drops entries without an instance, so the loop below can dereference each
    // one.
    ResetAllSpine();
    for (const auto& [name, pooled] : std::exchange(SpineNamePool, {}))
        Engine::Assets::ReleaseInstance(*pooled.Instance);
}

}  // namespace VK_UI
