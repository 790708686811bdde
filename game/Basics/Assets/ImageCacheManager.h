#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Render/Picture.h"

namespace Varnok {

// Pictures from the web, each downloaded once. A request that fails stays, and is answered when a later one for the
// same address succeeds. Main thread only.
class ImageCacheManager {
public:
    using Loaded = Engine::Delegate<void(const Engine::Ref<const Engine::Picture>& picture)>;

    static void Initialize() {}
    static void LoadTexture(const std::string& url, Loaded callback);
    // Forgets pictures and requests.
    static void Exit();
};

}  // namespace Varnok
