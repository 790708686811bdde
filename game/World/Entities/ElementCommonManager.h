#pragma once

#include "engine/Core/Enum.h"
#include "engine/Ecs/Entity.h"
#include "engine/Scene/SceneObject.h"
#include "game/Basics/Events/ArgumentList.h"
#include "game/World/Animation/AnimationComponents.h"

namespace Varnok {

class GameObjectLinkEntity;
class IdentifyStorer;
template <class T>
class InstanceStateMachine;

// Finds the objects of a battle by unique id, whatever form they take: entities, scene objects, and scene objects that
// show an entity (links). An element lasts as long as what it stands for. Main thread only.
class ElementCommonManager {
public:
    ENGINE_NESTED_ENUM(InstanceMode, int32_t, Entity = 0, Link = 1, GameObject = 2)

    class Element : public Engine::Counted {
    public:
        Element(int32_t uniqueID, Engine::Entity entity, Engine::Ref<Engine::SceneObject> obj);
        ~Element() override;

        InstanceMode GetMode() const { return m_Mode; }
        bool IsEntity() const { return m_Mode == InstanceMode::Entity; }
        bool IsLink() const { return m_Mode == InstanceMode::Link; }
        bool IsGameObject() const { return m_Mode == InstanceMode::GameObject; }
        int32_t GetUniqueID() const { return m_UniqueID; }
        int32_t GetEntityIndex() const { return m_EntityIndex; }  // -1 for a scene object
        Engine::Entity GetEntity() const { return m_Entity; }     // null for a scene object, and once it is detached
        const Engine::Ref<Engine::SceneObject>& GetObj() const { return m_Obj; }
        const Engine::Ref<GameObjectLinkEntity>& GetLink() const { return m_Link; }
        const Engine::Ref<IdentifyStorer>& GetData() const { return m_Data; }
        const Engine::Ref<InstanceStateMachine<Element*>>& GetMachine() const { return m_Machine; }
        std::string Name() const;

        void ChangeState(const std::string& stateName, ArgumentList args = {});
        void RevertState();
        bool IsCurrentState(const std::string& stateName) const;

        // What is written on the scene object, if it keeps such data.
        void DataSignature(int32_t tag, int32_t verifyID);
        int32_t GetDataVerifyID() const;
        void DataVerifyID(int32_t verifyID);

    private:
        friend class ElementCommonManager;
        bool IsGone() const;

        const int32_t m_UniqueID;
        const int32_t m_EntityIndex;
        const InstanceMode m_Mode;
        Engine::Entity m_Entity;
        const Engine::Ref<Engine::SceneObject> m_Obj;
        Engine::Ref<GameObjectLinkEntity> m_Link;
        Engine::Ref<IdentifyStorer> m_Data;
        const Engine::Ref<InstanceStateMachine<Element*>> m_Machine;
    };
    using ElementRef = Engine::Ref<Element>;
    using ObjectRef = Engine::Ref<Engine::SceneObject>;

    // With the start of the game, and with its end. The latter clears, too.
    static void Initialize();
    static void Exit();
    // Destroys the scene objects, and no entity.
    static void Clear();

    // The element, or none for missing input. Where the id is taken, the first one stays and is the answer; the scene
    // object that was offered is destroyed with `autoRelease`.
    static ElementRef RegisterGameObject(int32_t uniqueID, const ObjectRef& obj, bool autoRelease);
    static ElementRef RegisterEntity(int32_t uniqueID, Engine::Entity entity, bool autoRelease);
    static ElementRef RegisterLink(int32_t uniqueID, Engine::Entity entity, const ObjectRef& obj, bool autoRelease);
    // The scene object is destroyed, or only detached from its entity; the element can stay until the object goes.
    static void UnregisterElement(int32_t uniqueID, bool destroyGameObject, bool removeElement);
    static void UnregisterLink(int32_t unregisterID);
    static void ReleaseGameObject(const ObjectRef& obj);  // soon, not within the call
    static void ReleaseEntity(Engine::Entity) {}

    static ElementRef GetElement(int32_t uniqueID);
    static bool ExistElement(int32_t uniqueID) { return static_cast<bool>(GetElement(uniqueID)); }
    static Engine::Ref<GameObjectLinkEntity> GetLink(Engine::Entity entity);
    static ObjectRef GetLinkObj(Engine::Entity entity);

    // False when there is no such element yet: it enters the state when it is registered, the last one asked for.
    static bool ChangeElementState(int32_t uniqueID, const std::string& stateName, ArgumentList args = {});
    static bool InitElementState(int32_t uniqueID, const std::string& stateName, ArgumentList args = {}) {
        return ChangeElementState(uniqueID, stateName, args);
    }
    static void RevertElementState(int32_t uniqueID);
    static bool IsCurrentState(int32_t uniqueID, const std::string& stateName);
    static void DataSignature(int32_t uniqueID, int32_t tag, int32_t verifyID);

    // On the scene object that shows the entity; nothing without one.
    static void TriggerLinkAnim(Engine::Entity entity, const std::string& triggerName);
    static void TriggerLinkAnim(Engine::Entity entity, AnimStateID animID);
    static void TriggerLinkReset(Engine::Entity entity);
    static void SyncLinkShaking(Engine::Entity entity);
    static void SyncLinkImpacting(Engine::Entity entity, Engine::Vector3 targetPos);

    // Its placement (see GameObjectLinkEntity). A question without an answer gives zeros and no rotation.
    using V3 = Engine::Vector3;
    using Q = Engine::Quaternion;
    static void SyncLink(Engine::Entity entity, const V3* position, const Q* rotation, const V3* scale);
    static void SyncLinkPosition(Engine::Entity e, V3 position) { SyncLink(e, &position, nullptr, nullptr); }
    static void SyncLinkRotation(Engine::Entity e, Q rotation) { SyncLink(e, nullptr, &rotation, nullptr); }
    static void SyncLinkScale(Engine::Entity e, V3 scale) { SyncLink(e, nullptr, nullptr, &scale); }
    static void SyncLinkPositionRotation(Engine::Entity e, V3 position, Q rotation) {
        SyncLink(e, &position, &rotation, nullptr);
    }
    static void SyncLinkPositionScale(Engine::Entity e, V3 position, V3 scale) {
        SyncLink(e, &position, nullptr, &scale);
    }
    static void SyncLinkTransform(Engine::Entity e, V3 position, Q rotation, V3 scale) {
        SyncLink(e, &position, &rotation, &scale);
    }
    static bool QueryLinkPosition(Engine::Entity e, V3& position) { return Query(e, &position, nullptr, nullptr); }
    static bool QueryLinkRotation(Engine::Entity e, Q& rotation) { return Query(e, nullptr, &rotation, nullptr); }
    static bool QueryLinkScale(Engine::Entity e, V3& scale) { return Query(e, nullptr, nullptr, &scale); }
    static bool QueryLinkPositionRotation(Engine::Entity e, V3& position, Q& rotation) {
        return Query(e, &position, &rotation, nullptr);
    }
    static bool QueryLinkPositionScale(Engine::Entity e, V3& position, V3& scale) {
        return Query(e, &position, nullptr, &scale);
    }
    static bool QueryLinkTransform(Engine::Entity e, V3& position, Q& rotation, V3& scale) {
        return Query(e, &position, &rotation, &scale);
    }

private:
    static ElementRef Register(int32_t uniqueID, Engine::Entity entity, const ObjectRef& obj, bool autoRelease,
                               const char* kind);
    static bool Query(Engine::Entity entity, V3* position, Q* rotation, V3* scale);
};

}  // namespace Varnok
