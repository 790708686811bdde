#pragma once

#include "engine/Core/Type.h"
#include "engine/Scene/SceneObject.h"

namespace Varnok {

// The numbers of a scene object; the element registry fills them in.
class IdentifyStorer : public Engine::Component {
public:
    int32_t Tag() const { return m_Tag; }
    int32_t UniqueID() const { return m_UniqueID; }
    int32_t VerifyID() const { return m_VerifyID; }
    void Initialize(int32_t uniqueID) { m_UniqueID = uniqueID; }
    void Signature(int32_t tag, int32_t uniqueID, int32_t verifyID) {
        m_Tag = tag;
        m_UniqueID = uniqueID;
        m_VerifyID = verifyID;
    }
    void SetVerifyID(int32_t verifyID) { m_VerifyID = verifyID; }
    bool IsSelf() const { return m_Tag == 0; }  // the local player's
    bool IsSingle() const override { return true; }

    int32_t m_Tag = -1, m_UniqueID = -1, m_VerifyID = -1;
    ENGINE_RECORD(IdentifyStorer, m_Tag, m_UniqueID, m_VerifyID)
};

// Keeps its object in the element registry, under an id above 0, for as long as it exists.
class UniqueIDSynchronizer : public Engine::Component {
public:
    void SetIdentify(int32_t identify) { m_Identify = identify; }
    int32_t GetIdentify() const { return m_Identify; }
    bool IsSingle() const override { return true; }
    void Awake() override;
    void OnDestroy() override;

    int32_t m_Identify = -1;
    ENGINE_RECORD(UniqueIDSynchronizer, m_Identify)
};

// The ids of scene objects that have a synchronizer; -1 for others.
class GameObjectCommonManager {
public:
    static void Initialize() {}
    static void Exit() {}
    static bool QueryUniqueID(const Engine::Ref<Engine::SceneObject>& obj, int32_t& uniqueID);
    static bool QueryUniqueID(const std::vector<Engine::Ref<Engine::SceneObject>>& objs,
                              std::vector<int32_t>& uniqueIDs);
};

}  // namespace Varnok
