#pragma once

#include "engine/Animation/Animator.h"
#include "engine/Ecs/Entity.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Movement/ShakeActuator.h"

namespace Varnok {

// Stands on a scene object that shows an entity. The element registry attaches it; through it the entity moves, shakes
// and animates the object, or the object moves the entity.
class GameObjectLinkEntity : public Engine::Component {
public:
    struct AnimLinkData {
        AnimStateID animID = AnimStateID::Idle;
        std::string triggerName;
        ENGINE_RECORD(AnimLinkData, animID, triggerName)
    };

    void Awake() override;
    void OnDestroy() override;
    bool IsSingle() const override { return true; }

    void AttachEntity(Engine::Entity entity);
    // The id goes from the registry when the object does.
    void DetachEntity(int32_t unregisterID);
    Engine::Entity GetEntity() const { return m_Entity; }
    const Engine::Ref<Engine::Animator>& GetAnimator() const { return m_Animator; }

    void TriggerAnim(const std::string& triggerName);
    // The trigger that stands for the state, and an event for some states, with or without an animator.
    void TriggerAnim(AnimStateID animID);
    void TriggerReset() { TriggerAnim(AnimStateID::Idle); }

    // Position and rotation are those in the world, the scale is the object's own. Values that aren't given stay.
    void Sync(const Engine::Vector3* position, const Engine::Quaternion* rotation, const Engine::Vector3* scale);
    // Of the query node, if it has one.
    void Query(Engine::Vector3* position, Engine::Quaternion* rotation, Engine::Vector3* scale) const;

    void Shaking() {
        if (m_Shake) m_Shake->ShakeOn();
    }
    void Impacting(Engine::Vector3 targetPos) {
        if (m_Impact) m_Impact->ImpactOn(targetPos);
    }

    Engine::Ref<Engine::Animator> m_Animator;  // without one, the first below the object
    Engine::Ref<Engine::SceneObject> m_QueryNode;
    std::vector<AnimLinkData> m_AnimDatas;  // the triggers of the states; read at the start
    ENGINE_RECORD(GameObjectLinkEntity, m_Animator, m_QueryNode, m_AnimDatas)

private:
    bool m_Detached = false;
    int32_t m_UnregisterID = -1;
    Engine::Entity m_Entity;
    Engine::Ref<ShakeActuator> m_Shake;
    Engine::Ref<ImpactActuator> m_Impact;
    std::unordered_map<int32_t, std::string> m_Anims;
};

}  // namespace Varnok
