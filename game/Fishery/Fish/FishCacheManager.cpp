/*
 * Loads the templates of a scene's fish as a step of the loading progress, and keeps a table of
 * fish data by classifyID. The table is shared by the whole program: ElementDataManager components
 * enter their kinds in Awake and take them out again in OnDestroy.
 */
#include "game/Fishery/Fish/FishCacheManager.h"

#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Fishery/FisheryTables.h"
#include "game/World/Scenes/Progress/ProgressController.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(ElementDataManager, Engine::Component);

struct Described {
    // The component that made the entry, so that OnDestroy removes its own kinds and leaves those
    // of others.
    const ElementDataManager* By;
    ElementDataManager::FishData Data;
};
std::map<int32_t, Described> ms_Fishs;

void Finished() {
    if (const auto progress = ProgressController::Instance()) progress->Step();
}

}  // namespace

void FishCacheManager::Initialize(const Engine::Ref<Engine::Component>& host) {
    const auto progress = ProgressController::Instance();
    if (!progress) return;
    progress->Register([host](int32_t, int32_t) {
        // The scene is looked up when the step runs, so RegisterScene may still be called after
        // Initialize.
        const SceneFishAtlas* atlas = FishAtlasManager::Instance().GetData(ms_SceneID);
        AddressCacheManager::Preload(host, atlas ? atlas->GetClassify() : std::vector<int32_t>(), &Finished, {});
    });
}

const ElementDataManager::FishData* ElementDataManager::GetFishData(int32_t classifyID) {
    const auto found = ms_Fishs.find(classifyID);
    // The pointer leads into the map. Other entries may come and go without moving it, but it ends
    // with the component that made this one.
    if (found != ms_Fishs.end()) return &found->second.Data;
    LogManager::FormatError("ElementDataManager get a nonexistent fish data! classifyID={0}", classifyID);
    return nullptr;
}

void ElementDataManager::Awake() {
    for (const FishData& fish : m_FishDatas)
        if (!ms_Fishs.try_emplace(fish.classifyID, Described{this, fish}).second)
            LogManager::FormatError("Duplicate fish classify id: {0}", fish.classifyID);
}

void ElementDataManager::OnDestroy() {
    std::erase_if(ms_Fishs, [this](const auto& fish) { return fish.second.By == this; });
}

}  // namespace Varnok
