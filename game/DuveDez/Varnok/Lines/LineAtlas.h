#pragma once

#include "game/DuveDez/Varnok/Containers/JsonManagers.h"

// Which lines of movement the scenes need, so that they can be read while a scene loads.
namespace Varnok {

struct LineAtlas {
    int32_t atlasID = 0, sceneID = 0;
    std::string lineName;
    ENGINE_RECORD(LineAtlas, atlasID, sceneID, lineName)
};

// The lines of one scene.
class SceneLineAtlas {
public:
    explicit SceneLineAtlas(int32_t sceneID = -1) : m_SceneID(sceneID) {}
    int32_t SceneID() const { return m_SceneID; }
    int32_t Count() const { return static_cast<int32_t>(m_Atlas.size()); }
    bool ExistAtlas() const { return Count() > 0; }
    void Clear();
    // An id that is there already is an error in the log.
    void AddAtlas(const LineAtlas& data);
    const LineAtlas* GetAtlas(int32_t atlasID) const { return m_Atlas.Find(atlasID); }
    const std::vector<std::string>& GetLines() const { return m_Lines; }
    template <class F>
    void ForEach(F&& func) const {
        for (const auto& [id, atlas] : m_Atlas) func(atlas);
    }

private:
    int32_t m_SceneID;
    std::vector<std::string> m_Lines;
    Engine::OrderedMap<int32_t, LineAtlas> m_Atlas;
};

// By the id of the scene.
class LineAtlasManager : public JsonAddressManager<LineAtlasManager, SceneLineAtlas> {
public:
    static constexpr const char* mc_Filename = "LineAtlas";

protected:
    std::string DataFilename() const override { return mc_Filename; }
    void AddData(int32_t id, const Engine::Json& row) override;
    bool Holds(int32_t) const override { return false; }
};

}  // namespace Varnok
