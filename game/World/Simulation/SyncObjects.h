#pragma once

#include <unordered_map>

#include "engine/Core/Delegate.h"
#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/Bakers.h"

// Battle objects that exist twice: as an entity, and as a scene object that shows it. The element registry links the
// two by the entity's unique id; in each frame one of them follows the other.
namespace Varnok {

ENGINE_ENUM(SyncObjectType, int32_t, Dynamic = 0, Unify = 1)
ENGINE_ENUM(SyncDirection, int32_t, EtoO = 0, OtoE = 1)  // who leads: the entity, or the scene object
ENGINE_ENUM(SyncObjectMode, int32_t, Transform = 0, Position = 1, Rotation = 2, Scale = 3, PosAndRot = 4,
            PosAndScale = 5)
struct SyncParts {
    explicit SyncParts(SyncObjectMode mode)
        : Position(mode != SyncObjectMode::Rotation && mode != SyncObjectMode::Scale),
          Rotation(mode != SyncObjectMode::Position && mode != SyncObjectMode::Scale
                   && mode != SyncObjectMode::PosAndScale),
          Scale(mode != SyncObjectMode::Position && mode != SyncObjectMode::Rotation
                && mode != SyncObjectMode::PosAndRot) {}
    bool Position, Rotation, Scale;
};
ENGINE_ENUM(SyncObjectOccasion, int32_t, Immediate = 0, EventImmediate = 1, EventDelay = 2, Delay = 3)

struct SyncObjComponent {
    SyncObjectType syncType = SyncObjectType::Dynamic;
    SyncObjectMode syncMode = SyncObjectMode::Transform;
};
struct SyncEntityTag {};      // the entity follows
struct SyncGameObjectTag {};  // the scene object follows

// Describes both. The scene object comes from a template, or, for a Dynamic one, it may wait in the scene already.
class SyncObjAuthoring : public Authoring {
public:
    int32_t uniqueID = -1, verifyID = -1;
    SyncObjectType syncType = SyncObjectType::Unify;
    SyncDirection syncDir = SyncDirection::EtoO;
    SyncObjectMode syncMode = SyncObjectMode::Transform;
    SyncObjectOccasion syncOccasion = SyncObjectOccasion::Immediate;
    float curTime = 0, syncDelay = 0;  // of its entry: the seconds that have passed, and all
    std::string prefab;                // the template's address without the extension
    ENGINE_RECORD(SyncObjAuthoring, uniqueID, verifyID, syncType, syncDir, syncMode, syncOccasion, curTime, syncDelay,
                  prefab)
};

// A boss that stands in the scene until its entity comes.
class IBossAwait {
public:
    virtual void AwaitEnter() = 0;
    virtual void AwaitExit() = 0;
    virtual Engine::Ref<Engine::SceneObject> GetGameObject() = 0;
    virtual void TriggerVariant(float currentTime, float totalTime) = 0;

protected:
    ~IBossAwait() = default;
};

// Scene objects and waiting bosses by name; the first one of a name stays.
class SyncObjCacheManager {
public:
    using ObjectRef = Engine::Ref<Engine::SceneObject>;

    static void Initialize() {}
    static void Exit();

    static void RegisterSyncObj(const std::string& name, const ObjectRef& obj);
    static void UnregisterSyncObj(const std::string& name) { ms_Objs.erase(name); }
    static bool ExistSyncObj(const std::string& name) { return ms_Objs.contains(name); }
    static ObjectRef GetSyncObj(const std::string& name);

    static void RegisterAwaitBoss(const std::string& name, IBossAwait* boss);
    static void UnregisterAwaitBoss(const std::string& name) { ms_Boss.erase(name); }
    static bool ExistAwaitBoss(const std::string& name) { return ms_Boss.contains(name); }
    static bool FindAwaitBoss(const std::string& name, IBossAwait*& boss);

private:
    static std::unordered_map<std::string, IBossAwait*> ms_Boss;
    static std::unordered_map<std::string, ObjectRef> ms_Objs;
};

// Makes only the scene object that a SyncObjAuthoring on it or below it describes, without an entity. It goes by itself
// soon after it was switched on; set its fields before that.
class OnlyInstancingSyncObj : public Engine::Component {
public:
    using InstancedFunc = Engine::Delegate<void(const Engine::Ref<Engine::SceneObject>&)>;

    void SetUniqueID(int32_t uniqueID) { m_UniqueID = uniqueID; }
    void SetInstancedFunc(InstancedFunc func) { m_Instanced = std::move(func); }
    bool IsSingle() const override { return true; }
    void Awake() override;
    void Start() override;

    int32_t m_UniqueID = -1;
    InstancedFunc m_Instanced;
};

// These keep both in step. No list has them: attach the first to PreTransformGroup, the second to PostTransformGroup.
class SyncEntitySystem : public Engine::System {
public:
    void Update(Engine::World& world) override;
};
class SyncGameObjectSystem : public Engine::System {
public:
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
