#pragma once

#include <unordered_map>

#include "engine/Ecs/Systems.h"
#include "game/Basics/Containers/RecordManagers.h"
#include "game/World/Simulation/Bakers.h"

// Turns scene objects into entities while the game runs.
namespace Varnok {

// How it is done. Scenes bring one along as a component.
class IEntityConvertor {
public:
    virtual void RegisterConvertor() = 0;
    virtual void UnregisterConvertor() = 0;
    virtual bool ConvertEntity(const Engine::Ref<Engine::SceneObject>& obj) = 0;
    virtual Engine::Entity GetEntity(int32_t id, bool& exist) = 0;

protected:
    ~IEntityConvertor() = default;
};

// The convertor in use: the one that came last.
class EntityConvertManager {
public:
    static void Initialize() {}
    static void Exit() { Clear(); }
    static void Clear() { UnregisterConvertor(ms_Convertor); }
    static void RegisterConvertor(IEntityConvertor* convertor);
    static void UnregisterConvertor(IEntityConvertor* convertor);

    static bool ConvertEntity(const Engine::Ref<Engine::SceneObject>& obj);
    // Destroys what can't be converted.
    static bool AutoDestroyConvertEntity(const Engine::Ref<Engine::SceneObject>& obj);
    static Engine::Entity GetEntity(int32_t id, bool& exist);

private:
    static inline IEntityConvertor* ms_Convertor = nullptr;
};

class EntityConvertor : public Engine::Component, public IEntityConvertor {
public:
    void Awake() override { EntityConvertManager::RegisterConvertor(this); }
    void OnDestroy() override { EntityConvertManager::UnregisterConvertor(this); }
    bool IsSingle() const override { return true; }
    void RegisterConvertor() override {}
    void UnregisterConvertor() override {}
    Engine::Entity GetEntity(int32_t id, bool& exist) override;
};

// Puts the object below its own.
class EntityConvertController : public EntityConvertor {
public:
    bool ConvertEntity(const Engine::Ref<Engine::SceneObject>& obj) override;
};

// Puts it into the sub-scene on the same object, which is switched off meanwhile.
class SubSceneConvertController : public EntityConvertor {
public:
    bool ConvertEntity(const Engine::Ref<Engine::SceneObject>& obj) override;
};

// Converts nothing, but has prototypes by id. Content lists them; its entity carries them to EntityConvertCacheManager.
class EntityConvertCacheController : public EntityConvertor {
public:
    struct Element {
        int32_t id = 0;
        std::string key;  // the address of a template
        ENGINE_RECORD(Element, id, key)
    };
    void Awake() override;
    void OnDestroy() override;
    bool ConvertEntity(const Engine::Ref<Engine::SceneObject>&) override { return false; }
    Engine::Entity GetEntity(int32_t id, bool& exist) override;

    std::vector<Element> elements;
    ENGINE_RECORD(EntityConvertCacheController, elements)
};

struct EntityConvertCacheBufElement {
    static constexpr int BufferRoom = 10;
    int32_t identify = 0;
    Engine::Entity origin;
};
struct EntityOriginTag {};  // a prototype that has entered the cache

// Prototypes by id; the first one of an id stays. They live as long as their world.
class EntityConvertCacheManager {
public:
    using Callback = std::function<void(Engine::World& entityMgr, Engine::Entity entity)>;

    static void Initialize() {}
    static void Exit() { Clear(); }
    static void Clear() { ms_Caches.clear(); }
    static void AddEntity(int32_t id, Engine::Entity entity);
    static void RemoveEntity(int32_t id);
    static Engine::Entity GetEntity(int32_t id, bool& exist);
    // Hands a new copy to the callback, or the prototype itself. An unknown id is an error in the log.
    static void InstantiateCache(int32_t id, const Callback& callback);
    static void OriginCache(int32_t id, const Callback& callback);
    // An entity without components.
    static Engine::Entity DefaultEntity();
    static void DefaultEntity(const Callback& callback);

private:
    static std::unordered_map<int32_t, Engine::Entity> ms_Caches;
};

// Fills the cache from what content has brought. No list has it: attach it where content brings such things.
class EntityConvertCacheSystem : public Engine::System {
public:
    void Create(Engine::World&) override { Require(Engine::All<EntityConvertCacheBufElement>()); }
    void Update(Engine::World& world) override;
};

// Empties the cache when it goes.
class EntityCacheController : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    bool IsSingle() const override { return true; }
};
class EntityConvertAssistor : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
};
class EntityCacheManager {
public:
    static void Initialize() {}
    static void Exit() {}
    static void Clear() {}
};

// Data about an entity, as an asset: an XML file with its fields.
class EntityConfigSO : public Engine::Counted, public IEntityConfig {
public:
    static Engine::Ref<EntityConfigSO> Load(const std::string& address);
    int32_t UniqueID() const override { return uniqueID; }

    int32_t uniqueID = -1;
    ENGINE_RECORD(EntityConfigSO, uniqueID)
};
// Names no file, and so holds nothing.
class EntityConfigCommonManager : public EntityConfigManager<EntityConfigCommonManager, EntityConfigSO> {};

}  // namespace Varnok
