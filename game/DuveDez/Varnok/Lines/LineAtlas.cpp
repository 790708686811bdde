#include "game/DuveDez/Varnok/Lines/LineAtlas.h"

#include "game/DotsBase/LogManager.h"

namespace Varnok {

void SceneLineAtlas::Clear() {
    m_Lines.clear();
    m_Atlas.clear();
}

void SceneLineAtlas::AddAtlas(const LineAtlas& data) {
    if (m_Atlas.Add(data.atlasID, data))
        m_Lines.push_back(data.lineName);
    else
        LogManager::FormatError("SceneLineAtlas repeat to add the line atlas data: {0}", data.atlasID);
}

void LineAtlasManager::AddData(int32_t id, const Engine::Json& row) {
    LineAtlas atlas;
    JsonExtension::ReadRow(id, row, LineAtlas::Fields(), &atlas);
    m_Datas.Add(atlas.sceneID, SceneLineAtlas(atlas.sceneID));
    m_Datas[atlas.sceneID].AddAtlas(atlas);
    LogAdded(id, "atlas");
}

}  // namespace Varnok
