#pragma once
// In reserve: for scenes that load the templates of their fish beforehand.

#include "engine/Scene/Component.h"
#include "game/World/Entities/ElementCommonManager.h"

namespace Varnok {

// Loads the templates that the fish of a scene need, as the table "FishAtlas" says: a step of its loading.
class FishCacheManager {
public:
    static void RegisterScene(int32_t sceneID) { ms_SceneID = sceneID; }
    static void Initialize(const Engine::Ref<Engine::Component>& host);

private:
    static inline int32_t ms_SceneID = -1;
};

// What a scene says of its kinds of fish. The first one of a kind stays.
class ElementDataManager final : public Engine::Component {
public:
    struct FishData {
        int32_t classifyID = 0;
        ElementCommonManager::InstanceMode instanceMode = ElementCommonManager::InstanceMode::Entity;
        std::string defaultState;
        ENGINE_RECORD(FishData, classifyID, instanceMode, defaultState)
    };

    static const FishData* GetFishData(int32_t classifyID);  // null, after a line in the log, for an unknown one

    void Awake() override;
    void OnDestroy() override;

    std::vector<FishData> m_FishDatas;
    ENGINE_RECORD(ElementDataManager, m_FishDatas)
};

}  // namespace Varnok
