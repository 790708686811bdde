#pragma once

#include "game/DuveDez/Varnok/Containers/SceneRows.h"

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

}  // namespace Varnok
