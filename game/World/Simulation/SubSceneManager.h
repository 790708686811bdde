#pragma once

#include <unordered_map>

#include "game/World/Simulation/Bakers.h"

// Parts of the battle world that are loaded by a number: sub-scenes, whose objects all become entities, and prototypes
// for copies. Scene components publish the tables that say where they lie.
namespace Varnok {

// One such table, filled from all components of a kind. The first record of an id stays; a component that goes takes
// its own records along.
template <class Record>
class PublishedRecords {
public:
    static Record Get(int32_t id, bool& exist) {
        const auto found = All().find(id);
        exist = found != All().end();
        return exist ? found->second.second : Record();
    }
    static void Clear() { All().clear(); }

protected:
    // Whether the record has entered the table.
    static bool Publish(const void* owner, int32_t id, const Record& record) {
        return All().try_emplace(id, owner, record).second;
    }
    static void Withdraw(const void* owner) {
        std::erase_if(All(), [&](const auto& entry) { return entry.second.first == owner; });
    }
    static size_t Count() { return All().size(); }

private:
    static std::unordered_map<int32_t, std::pair<const void*, Record>>& All() {
        static std::unordered_map<int32_t, std::pair<const void*, Record>> all;
        return all;
    }
};

struct SubSceneRecord {
    int32_t subID = 0;
    std::string sceneRef;  // the address of its template
    ENGINE_RECORD(SubSceneRecord, subID, sceneRef)
};
class SubSceneController : public Engine::Component, public PublishedRecords<SubSceneRecord> {
public:
    using Scene = SubSceneRecord;
    void Awake() override;
    void OnDestroy() override { Withdraw(this); }
    bool IsSingle() const override { return true; }

    std::vector<Scene> m_SubScenes;
    ENGINE_RECORD(SubSceneController, m_SubScenes)
};

struct PrefabRecord {
    int32_t prefabID = 0;
    std::string prefabRef;  // the address of its template
    ENGINE_RECORD(PrefabRecord, prefabID, prefabRef)
};
class PrefabController : public Engine::Component, public PublishedRecords<PrefabRecord> {
public:
    using Prefab = PrefabRecord;
    void Awake() override;
    void OnDestroy() override { Withdraw(this); }
    bool IsSingle() const override { return true; }

    std::vector<Prefab> m_Prefabs;
    ENGINE_RECORD(PrefabController, m_Prefabs)
};

// What has been loaded, on the entity that stands for the load: the entities of a sub-scene, or one prototype.
struct LoadedEntity {
    static constexpr int BufferRoom = 8;
    static constexpr bool IsCopied = false;
    Engine::Entity Value;
};

class SubSceneManager {
public:
    static void Initialize() {}
    static void Exit() {}

    // The answer stands for the load, whose entities arrive some frames later, in a buffer of LoadedEntity. Null for an
    // unknown id.
    static Engine::Entity LoadScene(int32_t sceneID);
    static void UnloadScene(Engine::Entity sceneEntity);
    static Engine::Entity LoadPrefab(int32_t prefabID);
    // Loads nothing.
    static Engine::Entity LoadPrefab(const Engine::Ref<Engine::SceneObject>& prefab);
};

// Loads a sub-scene for as long as it lives.
class SubSceneLoader : public Engine::Component {
public:
    void Start() override;
    void OnDestroy() override { SubSceneManager::UnloadScene(m_Scene); }
    bool IsSingle() const override { return true; }

    int32_t m_SubID = -1;  // none
    ENGINE_RECORD(SubSceneLoader, m_SubID)

private:
    Engine::Entity m_Scene;
};

// Turns the objects below its own into entities while it is active.
class SubScene : public Engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::vector<Engine::Entity> m_entities;
};

}  // namespace Varnok
