#pragma once

#include "engine/Assets/Assets.h"

namespace Varnok {

// Templates with numbers, kept for the whole run: 12 is the template "Cache12.xml", or as the table "Global" says. Main
// thread only.
class AddressCacheManager {
public:
    using Call = Engine::Delegate<void(const Engine::Ref<Engine::SceneObject>& object)>;

    static void Initialize();  // reads how the addresses are made
    static void Exit() { Clear(); }
    static void SetCacheParameters(std::string prefix, std::string postfix);
    static std::string ConvertName(int32_t id);
    // The number in such an address. Throws when there is none.
    static int32_t ConvertID(const std::string& name);
    static int32_t ConvertID(const std::string& name, std::string_view prefix);

    // Calls back with a new copy, or with the template itself, which is never active: within the call when it is there,
    // else in the order of asking once it has loaded, and with none after a failure.
    static void InstantiateCache(int32_t id, Call call) { Request(id, std::move(call), false); }
    static void OriginCache(int32_t id, Call call) { Request(id, std::move(call), true); }
    static void LoadSync(int32_t id);
    // One a frame, as a routine of the host.
    static void Preload(const Engine::Ref<Engine::Component>& host, const std::vector<int32_t>& ids,
                        Engine::Delegate<void()> finished,
                        Engine::Delegate<void(int32_t done, int32_t total)> progress);
    static void RemoveCache(int32_t id);
    static void Clear();  // requests that wait are dropped

private:
    static void Request(int32_t id, Call call, bool origin);
};

}  // namespace Varnok
