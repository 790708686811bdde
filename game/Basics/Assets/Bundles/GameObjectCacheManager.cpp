/*
 * Keeps one original object for each number and hands out clones of it. A number becomes a file
 * name with the prefix in front, and LoadFile turns the name back into the number under which it
 * stores the object. GetOriginCache loads at the first request, and GetCache copies what that
 * returns.
 */
#include "game/Basics/Assets/Bundles/GameObjectCacheManager.h"

#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Assets/Bundles/AssetCacheManager.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void GameObjectCacheManager::Initialize() {
    if (const GlobalData* global = GlobalDataManager::Instance().GetCommonData())
        SetCacheParameters(global->objectCachePrefix);
}

void GameObjectCacheManager::SetCacheParameters(const std::string& prefix) {
    if (prefix.empty()) return;
    // The same number means another file under another prefix, so objects of the old one must not
    // stay.
    Clear();
    ms_Prefix = prefix;
}

std::string GameObjectCacheManager::ConvertName(int32_t id) {
    return ms_Prefix + std::to_string(id) + SystemConfig::TEMPLATE_EXTENSION;
}

int32_t GameObjectCacheManager::ConvertID(const std::string& name) {
    return AddressCacheManager::ConvertID(name, ms_Prefix);
}

bool GameObjectCacheManager::LoadFile(const std::string& name) {
    // Done before the load, so that a name without a number throws before anything is fetched or
    // stored.
    const int32_t id = ConvertID(name);
    const auto asset = AssetCacheManager::GetManualResourceSync(name);
    const auto source = Engine::Cast<const Engine::Template>(asset);
    if (!source || source->Roots().empty()) return false;
    ms_CacheGo[id] = source->Instantiate().front();
    LogManager::FormatInfo("GameObjectCacheManager load resource file( {0}=>{1} ) finish.", id, name);
    return true;
}

Engine::Ref<Engine::SceneObject> GameObjectCacheManager::GetOriginCache(int32_t id) {
    // A failure isn't remembered: the next request for the number tries to load again.
    if (!ms_CacheGo.contains(id) && !LoadFile(ConvertName(id))) return {};
    return ms_CacheGo[id];
}

Engine::Ref<Engine::SceneObject> GameObjectCacheManager::GetCache(int32_t id) {
    const Object origin = GetOriginCache(id);
    return origin ? Engine::Clone(*origin) : Object();
}

}  // namespace Varnok
