/*
 * Connects a scene object with its entity: announces attaching and detaching as events, turns
 * animation states into animator triggers, and carries transforms both ways. Awake gathers the
 * actuators, the animator and the trigger map that the later calls rely on.
 */
#include "game/World/Entities/GameObjectLinkEntity.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/ElementCommonManager.h"

namespace Varnok {

using Engine::Quaternion, Engine::Vector3;

ENGINE_REGISTER(GameObjectLinkEntity, Engine::Component);

void GameObjectLinkEntity::Awake() {
    m_Shake = Object().GetComponentInChildren<ShakeActuator>(true);
    m_Impact = Object().GetComponentInChildren<ImpactActuator>(true);
    if (!m_Animator) m_Animator = Object().GetComponentInChildren<Engine::Animator>(true);

    if (m_AnimDatas.empty()) return;
    // The first entry for a state wins; a later duplicate is only logged. Three entries, two of
    // them for Attack, give count=2 expect=3 below.
    for (const AnimLinkData& data : m_AnimDatas)
        if (!m_Anims.emplace(static_cast<int32_t>(data.animID), data.triggerName).second)
            LogManager::Error("Obj " + Name() + " duplicate anim id: " + Engine::ToText(data.animID));
    LogManager::FormatDebug("{0} fill anims data complete: count={1} expect={2}", Name(), m_Anims.size(),
                            m_AnimDatas.size());
    // From here on only the map is read.
    m_AnimDatas.clear();
}

void GameObjectLinkEntity::OnDestroy() {
    // The registry entry is given up only after DetachEntity has stored a positive id; an object
    // destroyed while still attached leaves it alone.
    if (m_Detached && m_UnregisterID > 0) ElementCommonManager::UnregisterLink(m_UnregisterID);
    m_Anims.clear();
}

void GameObjectLinkEntity::AttachEntity(Engine::Entity entity) {
    m_Entity = entity;
    EventDispatcher::TriggerEvent(Events::LinkEvent::AttachEntity, &Object(), entity);
}

void GameObjectLinkEntity::DetachEntity(int32_t unregisterID) {
    m_Entity = {};
    m_UnregisterID = unregisterID;
    m_Detached = true;
    EventDispatcher::TriggerEvent(Events::LinkEvent::DetachEntity, &Object(), unregisterID);
}

void GameObjectLinkEntity::TriggerAnim(const std::string& triggerName) {
    if (m_Animator) m_Animator->Player.SetTrigger(triggerName);
}

void GameObjectLinkEntity::TriggerAnim(AnimStateID animID) {
    const auto trigger = m_Anims.find(static_cast<int32_t>(animID));
    // A state without an entry sets no trigger, yet its event below is still raised. Idle, for
    // example, has no event, so TriggerReset can only set a trigger.
    if (trigger != m_Anims.end()) TriggerAnim(trigger->second);
    static constexpr std::pair<AnimStateID, Event<Engine::Ref<Engine::SceneObject>>> events[] = {
        {AnimStateID::Die, Events::LinkEvent::AnimDie},
        {AnimStateID::Freeze, Events::LinkEvent::AnimFreeze},
        {AnimStateID::Variant, Events::LinkEvent::AnimVariant},
        {AnimStateID::Attack, Events::LinkEvent::AnimAttack}};
    for (const auto& [state, event] : events)
        if (state == animID) EventDispatcher::TriggerEvent(event, &Object());
}

// Null pointers leave that part unchanged, so a caller can move the object without touching its
// rotation or scale.
void GameObjectLinkEntity::Sync(const Vector3* position, const Quaternion* rotation, const Vector3* scale) {
    if (position) Object().SetPosition(*position);
    if (rotation) Object().SetRotation(*rotation);
    if (scale) Object().SetLocalScale(*scale);
}

void GameObjectLinkEntity::Query(Vector3* position, Quaternion* rotation, Vector3* scale) const {
    // Sync writes to the object itself, so with a query node set the values read here can differ
    // from those last written.
    const Engine::SceneObject& node = m_QueryNode ? *m_QueryNode : Object();
    if (position) *position = node.Position();
    if (rotation) *rotation = node.Rotation();
    if (scale) *scale = node.LocalScale();
}

}  // namespace Varnok
