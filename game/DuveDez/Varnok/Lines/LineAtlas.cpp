/*
 * Collects the line names of a scene beside its rows. A name is listed only if Add accepts its
 * row, and Clear empties both together.
 */
#include "game/DuveDez/Varnok/Lines/LineAtlas.h"

namespace Varnok {

void SceneLineAtlas::Clear() {
    SceneRows::Clear();
    m_Lines.clear();
}

void SceneLineAtlas::AddAtlas(const LineAtlas& data) {
    if (Add(data.atlasID, data, "SceneLineAtlas repeat to add the line atlas data")) m_Lines.push_back(data.lineName);
}

void LineAtlasManager::AddData(int32_t id, const Engine::Json& row) {
    AddToScene(id, row, &SceneLineAtlas::AddAtlas, "atlas");
}

}  // namespace Varnok
