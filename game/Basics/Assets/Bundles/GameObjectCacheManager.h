#pragma once
// In reserve: for templates that the tables of older updates name by number.

#include <map>

#include "engine/Scene/SceneObject.h"

namespace Varnok {

// Templates with numbers out of the older loader, kept for the whole run: 12 is the template "Cache12.xml". Main thread
// only.
class GameObjectCacheManager {
    using Object = Engine::Ref<Engine::SceneObject>;

public:
    static void Initialize();  // reads the prefix from the table "Global"
    static void Exit() { Clear(); }
    static void SetCacheParameters(const std::string& prefix);  // an empty one is ignored; a new one clears the cache
    static std::string ConvertName(int32_t id);
    static int32_t ConvertID(const std::string& name);  // throws when the name has no number
    static bool IsCacheFile(const std::string& name) { return name.starts_with(ms_Prefix); }

    // These load what isn't there yet, and answer none when it can't be loaded.
    static bool LoadFile(const std::string& name);
    static bool ExistCache(int32_t id) { return static_cast<bool>(GetOriginCache(id)); }
    static Object GetCache(int32_t id);  // a new copy
    static Object GetOriginCache(int32_t id);

    static void RemoveCache(int32_t id) { ms_CacheGo.erase(id); }
    static void Clear() { ms_CacheGo.clear(); }

private:
    static inline std::string ms_Prefix = "Cache";
    static inline std::map<int32_t, Object> ms_CacheGo;
};

}  // namespace Varnok
