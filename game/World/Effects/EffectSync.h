#pragma once

#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/SyncObjects.h"

// Effects that are scene objects and follow an entity for a while:
//     EffectSyncManager::ShowEffect("Effect/Frozen", fish, Engine::Time::Real() + 3);
namespace Varnok {

// On the template of such an effect.
class EffectSyncEntity final : public Engine::Component {
public:
    bool IsSingle() const override { return true; }
    void OnDestroy() override;
    void OnRevert();  // the pool has it back

    // By which EffectFindManager knows it, from the first call on.
    int32_t UniqueID();
    void Synchronization(const Engine::LocalTransform& place);

    SyncObjectMode syncMode = SyncObjectMode::Transform;
    ENGINE_RECORD(EffectSyncEntity, syncMode)

private:
    int32_t m_UniqueID = -1;
    Engine::Vector3 m_SrcScale{1, 1, 1};
};

// All of them by id. No id is used again. Main thread only.
class EffectFindManager {
public:
    static int32_t RegisterEffect(EffectSyncEntity& effect);
    static void UnregisterEffect(int32_t uniqueID) { ms_Elements.erase(uniqueID); }
    // Null when it is gone.
    static EffectSyncEntity* GetSync(int32_t uniqueID);
    // Gives it back to the default pool.
    static void RevertEffect(int32_t uniqueID);

private:
    static inline int32_t ms_LastID = 0;
    static inline std::unordered_map<int32_t, EffectSyncEntity*> ms_Elements;
};

class EffectSyncManager {
public:
    // The time is one of the real clock. Nothing happens while the entity has such effects already.
    static void ShowEffect(const std::string& name, Engine::Entity entity, double endTime);
    // They go in the next frame.
    static void HideEffect(Engine::Entity entity);
    static void HideEffect(int32_t uniqueID);
};

// No list has it: attach it to PostTransformGroup.
class EffectSyncSystem final : public Engine::System {
    const Engine::Query m_shown =
        Engine::All<Engine::LocalTransform, EffectSyncBufElement, EffectSyncTag>().None<RemoveTag>();
    void Update(Engine::World& world) override;
};

class EffectSyncAuthoring final : public Authoring {
public:
    ENGINE_RECORD(EffectSyncAuthoring)
};

}  // namespace Varnok
