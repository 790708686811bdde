#pragma once

#include "game/Basics/Assets/GameObjectPool.h"

namespace Varnok {

// Scene objects as effects of entities, which know them by a number. Main thread only.
class EcsEffectManager {
public:
    using Object = Engine::Ref<Engine::SceneObject>;
    using Callback = std::function<void(const Object& object)>;

    static void Initialize(const Object& mount);  // holds the hidden objects
    static void Exit();
    // The address of the template without its extension. The same name has the same number; 0 for none.
    static int32_t RegisterEffect(const std::string& effectName);
    // For so many milliseconds, on the mount if there is one.
    static void ShowEffect(int32_t effectID, int32_t showTime, const Callback& showCallback = {},
                           const Callback& hideCallback = {});
    static void ShowEffect(const Object& mount, int32_t effectID, int32_t showTime, const Callback& showCallback = {},
                           const Callback& hideCallback = {});

private:
    static void Show(const Object& mount, int32_t effectID, int32_t showTime, const Callback& showCallback,
                     const Callback& hideCallback);
    static inline Object ms_Mount;
    static inline std::unordered_map<std::string, int32_t> ms_EffectIndexes;
    static inline std::vector<Engine::Ref<GameObjectPool>> ms_Effects;  // by number, from 1
};

class InitEffectManager final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void Awake() override { EcsEffectManager::Initialize(&Object()); }
};

}  // namespace Varnok
