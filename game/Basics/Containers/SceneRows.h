#pragma once

#include "game/Basics/Containers/JsonManagers.h"
#include "game/Framework/Log/LogManager.h"

// JSON tables whose rows belong to a scene each.
namespace Varnok {

// The rows of one scene, in their order. A repeated id is an error in the log.
template <class Row>
class SceneRows {
public:
    explicit SceneRows(int32_t sceneID = -1) : m_SceneID(sceneID) {}
    int32_t SceneID() const { return m_SceneID; }
    int32_t Count() const { return static_cast<int32_t>(m_Rows.size()); }
    const Row* Get(int32_t id) const { return m_Rows.Find(id); }
    template <class F>
    void ForEach(F&& func) const {
        for (const auto& [id, row] : m_Rows) func(row);
    }

protected:
    bool Add(int32_t id, const Row& row, const char* repeated) {
        if (m_Rows.Add(id, row)) return true;
        LogManager::FormatError("{0}: {1}", repeated, id);
        return false;
    }
    void Clear() { m_Rows.clear(); }

private:
    int32_t m_SceneID;
    Engine::OrderedMap<int32_t, Row> m_Rows;
};

// Holds them by the id of the scene.
template <class M, class Scene>
class SceneRowsManager : public JsonAddressManager<M, Scene> {
protected:
    // Ids of rows and of scenes are different things.
    bool Holds(int32_t) const override { return false; }
    // Reads a row and gives it to its scene.
    template <class Row>
    void AddToScene(int32_t id, const Engine::Json& json, void (Scene::*add)(const Row&), std::string_view what) {
        Row row;
        JsonExtension::ReadRow(id, json, Row::Fields(), &row);
        this->m_Datas.Add(row.sceneID, Scene(row.sceneID));
        (this->m_Datas[row.sceneID].*add)(row);
        this->LogAdded(id, what);
    }
};

}  // namespace Varnok
