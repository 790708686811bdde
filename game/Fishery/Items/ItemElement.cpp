/*
 * Runs an item from its use to its return to the pool. Use stores the parameters, picks the
 * behavior and begins it; Update ticks it until the server time reaches its end, and RevertImpl
 * then ends it and gives the object back. m_Behavior is set only while an item is in use. The
 * derived kinds add a focus point, movement, acceleration or the spawning of tiny elements, and
 * call the base version of the methods they extend.
 */
#include "game/Fishery/Items/ItemElement.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Fishery/Items/ItemManager.h"
#include "game/Fishery/Items/ItemTinyElement.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {

using Engine::Vector3;
using Clock = SynchronizationTimeManager;

ENGINE_REGISTER(ItemElement, Engine::Component)
    .Method("OnBorrow", &ItemElement::OnBorrow)
    .Method("OnRevert", &ItemElement::OnRevert);
ENGINE_REGISTER(ItemCollisionAssistor, CollisionAssistorBase);
ENGINE_REGISTER(ItemFocusElement, ItemElement);
ENGINE_REGISTER(ItemMoveElement, ItemFocusElement);
ENGINE_REGISTER(ItemAccelerationElement, ItemMoveElement);
ENGINE_REGISTER(ItemSpawnElement, ItemFocusElement);
ENGINE_REGISTER(ItemAppointLocationElement, ItemElement);
ENGINE_REGISTER(ItemAnimElement, ItemAppointLocationElement);

AttackKind ItemElement::Kind() const {
    return {FisheryAttackInfoManager::InfoType::Item, &ItemManager::SendHit};
}

void ItemElement::Use(int32_t itemID, const ItemParameter& parameter) {
    // An earlier use has to end while its own tag and parameters are still in place, since its End
    // function reads them.
    BehaviorEnd();
    m_Tag = parameter.tag;
    // With -1, NeedSend is false, so hits of other players' items are shown but not reported.
    m_VerifyID = IsSelf() ? parameter.verifyID : -1;
    m_ParameterDynamic = parameter;
    // The player's own target comes from what he points at.
    TargetParameter target{parameter.targetID, {}, {}};
    if (!IsSelf() && EntityCommonManager::QueryEntity(target.uniqueID, target.entity, target.position))
        m_Target = target;

    ItemDataManager::Instance().GetData(itemID, m_ParameterStatic);
    // The assistors share the allowed hits: 10 among 3 gives 3 each, and 2 among 3 would give 0
    // and is raised to 1. Without assistors the division would be by zero.
    if (AssistorCount() > 0)
        ChangeAssistorsImpactParameter({.maxValid = std::max(1, m_ParameterStatic.maxValid / AssistorCount()),
                                        .validLimit = m_ParameterStatic.validLimit,
                                        .hitLimit = m_ParameterStatic.hitLimit,
                                        .impactCount = m_ParameterStatic.impactCount,
                                        .impactInterval = m_ParameterStatic.impactInterval});
    m_Behavior = &ItemBehaviors::Of(m_ParameterStatic.behaviorMode);
    // Comes after tag, target and both parameter sets, because the Begin functions read or replace
    // them.
    m_Behavior->Begin(*this);
    BehaviorBeginImpl();
}

void ItemElement::Update() {
    if (!m_Behavior) return;
    m_Behavior->Tick(*this);
    // The end is judged by server time and not by counting frames. The behavior still gets its
    // tick in the last frame.
    if (Clock::GetServerTime() >= m_ParameterDynamic.serverTime) RevertImpl();
}

void ItemElement::BehaviorEnd() {
    if (!m_Behavior) return;
    BehaviorEndImpl();
    // The field is cleared before End runs, so a nested or second call finds nothing to end.
    // BehaviorEndImpl still sees it set.
    std::exchange(m_Behavior, nullptr)->End(*this);
}
void ItemElement::RevertImpl() {
    BehaviorEnd();
    PoolEffects::Revert(Object());
}

void ItemCollisionAssistor::InitStorer(CommonCollisionStorer& storer) {
    storer.SetQueryDesc(ItemManager::QueryDesc());
}

// --- What the kinds are made of

void ItemFocusElement::OnBorrow() {
    // Remembers the depth of the node, because ChangeFocus gets only a screen position and has to
    // put the node back at that depth.
    if (m_FocusNode) m_FocusZ = CameraCenterLocator::ConvertZ(m_FocusNode->Position());
}
void ItemFocusElement::ChangeFocus(Vector3 screenPosition) {
    if (m_FocusNode) m_FocusNode->SetPosition(CameraCenterLocator::ConvertWorld(screenPosition, m_FocusZ));
}

void ItemMoveElement::OnBorrow() {
    ItemFocusElement::OnBorrow();
    RenderNodeOn();
    ClearTrails();
    m_Delay = m_DelayRevert;
    m_RevertTime = m_ParameterDynamic.serverTime;
    // Use has to come before this, or it would overwrite the longer time. With an end at 100 and a
    // delay of 2, the sparks fade at 100 and the element goes back at 102, moving on in between.
    if (m_DelayRevert) m_ParameterDynamic.serverTime += m_DelayTime;
}
void ItemMoveElement::OnRevert() {
    RenderNodeOff();
}
void ItemMoveElement::Update() {
    ItemFocusElement::Update();
    // The base Update may have just ended the item and given it back, so this is asked before it
    // moves.
    if (!IsRunning()) return;
    UpdateBegin();
    Movement(Engine::Time::Delta());
    if (m_Delay && Clock::GetServerTime() >= m_RevertTime) {
        // Cleared so that the fading starts only once, though the time stays past m_RevertTime in
        // the frames that follow.
        m_Delay = false;
        FadeOut(Object());
    }
    UpdateEnd();
}
void ItemMoveElement::Movement(float deltaTime) {
    Object().SetPosition(Object().Position() + Object().Forward() * (m_Velocity * deltaTime));
}

void ItemAccelerationElement::Awake() {
    ItemMoveElement::Awake();
    // Saves the configured speed once, before a flight changes m_Velocity; OnBorrow restores it,
    // as a pooled element would otherwise start with the speed of its last flight.
    Acceleration::Begin(m_Velocity);
}
void ItemAccelerationElement::OnBorrow() {
    ItemMoveElement::OnBorrow();
    m_Velocity = m_OriginVelocity;
}
void ItemAccelerationElement::UpdateBegin() {
    // Runs before Movement, so the new speed counts in the same frame. The assistors' rays are
    // updated only when the speed has changed.
    if (Accelerate(m_Velocity)) ChangeAssistorsRayParameter();
}

void ItemSpawnElement::OnBorrow() {
    ItemFocusElement::OnBorrow();
    m_SpawnRegulator.SetPeriodPerSecond(m_SpawnPeriod);
}
void ItemSpawnElement::Update() {
    ItemFocusElement::Update();
    if (IsRunning() && m_SpawnRegulator.IsReady()) SpawnTinyElement();
}
Vector3 ItemSpawnElement::SpawnPosition() const {
    // The zero flattens the sphere to a disc around the focus: with a range of 2, the random point
    // (0.5, 0.6, -0.5) gives an offset of (1, 0, -1).
    return FocusPosition() + Engine::SharedSphereRandom().InsideUnitSphere() * Vector3(m_SpawnRange, 0, m_SpawnRange);
}
void ItemSpawnElement::SpawnTinyElement() {
    // Place and turn are fixed when the copy is asked for; target, focus and IDs are read from the
    // element when the set-up runs.
    PoolEffects::Borrow(m_SpawnTiny, [this, self = Engine::Ref(this), place = SpawnPosition(),
                                      turn = SpawnRotation()](const EffectPool::Copy& made) {
        made->SetParent(nullptr);
        made->SetPosition(place);
        made->SetRotation(turn);
        const auto tiny = made->GetComponent<ItemTinyElement>();
        if (!tiny)
            return LogManager::FormatError("Item spawn tiny element {0}: lack of components<ItemTinyElement>!",
                                           m_SpawnTiny);
        // The tiny element carries the IDs of this item, so both go by the same attack.
        tiny->SetID(m_Tag, AttackID(), m_VerifyID);
        tiny->SetTarget(m_Target.entity);
        tiny->SetFocusPos(FocusPosition());
        // A range of zero means that none was set, and the tiny element's velocity isn't touched.
        if (m_VelocityRange != Engine::Vector2()) tiny->SetVelocity(RandomUtils::GetRandomFloat(m_VelocityRange));
    });
}

}  // namespace Varnok
