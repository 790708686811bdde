/*
 * Keeps the names of the lines that each scene needs, from a table or added while the game runs,
 * and reads those of one scene as a step of its loading. LineCacheManager takes its names from
 * LineAtlasNetManager, so they must be added there before Initialize.
 */
#include "game/World/Lines/LineAtlas.h"

#include "engine/Core/MainThread.h"
#include "game/World/Lines/LineManagers.h"
#include "game/World/Scenes/Progress/ProgressController.h"

namespace Varnok {

void SceneLineAtlas::Clear() {
    SceneRows::Clear();
    m_Lines.clear();
}

void SceneLineAtlas::AddAtlas(const LineAtlas& data) {
    // Only a row that was taken adds its name, which keeps the names in step with the rows.
    if (Add(data.atlasID, data, "SceneLineAtlas repeat to add the line atlas data")) m_Lines.push_back(data.lineName);
}

void LineAtlasManager::AddData(int32_t id, const Engine::Json& row) {
    AddToScene(id, row, &SceneLineAtlas::AddAtlas, "atlas");
}

void LineAtlasNetManager::AddLine(int32_t sceneID, const std::string& lineName) {
    if (sceneID < 0 || lineName.empty())
        return LogManager::FormatError("LineAtlasNetManager add line is invalid: {0}", sceneID);
    // The first line of a scene makes its entry. Clearing empties the entry but leaves it in
    // place.
    if (!ExistData(sceneID)) AddData(sceneID, SceneLineAtlas(sceneID));
    GetData(sceneID)->AddAtlas({m_IDGenerator.GenerateID(), sceneID, lineName});
}
void LineAtlasNetManager::ClearLines() {
    ForEach([this](int32_t sceneID, const SceneLineAtlas&) { ClearLines(sceneID); });
}
void LineAtlasNetManager::ClearLines(int32_t sceneID) {
    if (SceneLineAtlas* atlas = GetData(sceneID)) atlas->Clear();
}
bool LineAtlasNetManager::ExistLines(int32_t sceneID) const {
    const SceneLineAtlas* atlas = GetData(sceneID);
    return atlas && atlas->ExistAtlas();
}

void LineCacheManager::Initialize(const Engine::Ref<Engine::Component>& owner) {
    if (const auto controller = ProgressController::Instance()) controller->Register(&OverallProgress);
    const auto& scenes = LineAtlasNetManager::Instance();
    if (owner && scenes.ExistLines(ms_SceneID))
        LineAddressManager::Preload(owner, scenes.GetData(ms_SceneID)->GetLines(), &OverallFinished);
    else
        Engine::MainThread::Post(&OverallFinished);
}
void LineCacheManager::OverallProgress(int32_t current, int32_t total) {
    LogManager::FormatInfo("Overall LineCacheManager: {0} --> {1}", total, current);
}
void LineCacheManager::OverallFinished() {
    if (const auto controller = ProgressController::Instance()) controller->Step();
}

}  // namespace Varnok
