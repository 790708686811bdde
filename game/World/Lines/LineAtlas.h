#pragma once
// In reserve: for scenes that read their lines while they load.

#include "game/Basics/Containers/IDGenerator.h"
#include "game/Basics/Containers/RecordManagers.h"
#include "game/Basics/Containers/SceneRows.h"

// Which lines of movement the scenes need, so that they can be read while a scene loads.
namespace Varnok {

struct LineAtlas {
    int32_t atlasID = 0, sceneID = 0;
    std::string lineName;
    ENGINE_RECORD(LineAtlas, atlasID, sceneID, lineName)
};

// The lines of one scene.
class SceneLineAtlas : public SceneRows<LineAtlas> {
public:
    using SceneRows::SceneRows;
    bool ExistAtlas() const { return Count() > 0; }
    void Clear();
    void AddAtlas(const LineAtlas& data);
    const LineAtlas* GetAtlas(int32_t atlasID) const { return Get(atlasID); }
    const std::vector<std::string>& GetLines() const { return m_Lines; }

private:
    std::vector<std::string> m_Lines;
};

class LineAtlasManager : public SceneRowsManager<LineAtlasManager, SceneLineAtlas> {
public:
    static constexpr const char* mc_Filename = "LineAtlas";

protected:
    std::string DataFilename() const override { return mc_Filename; }
    void AddData(int32_t id, const Engine::Json& row) override;
};

// The same, said while the game runs.
class LineAtlasNetManager : public NetDataManager<LineAtlasNetManager, SceneLineAtlas> {
public:
    void AddLine(int32_t sceneID, const std::string& lineName);
    void ClearLines();
    void ClearLines(int32_t sceneID);
    bool ExistLines(int32_t sceneID) const;

private:
    IntIDGenerator m_IDGenerator;
};

// Reads the lines of a scene as one step of its loading: name the scene, then call Initialize.
class LineCacheManager {
public:
    static void RegisterScene(int32_t sceneID) { ms_SceneID = sceneID; }
    static void Initialize(const Engine::Ref<Engine::Component>& owner);
    static void Exit() {}

private:
    static void OverallProgress(int32_t current, int32_t total);
    static void OverallFinished();
    static inline int32_t ms_SceneID = -1;
};

}  // namespace Varnok
