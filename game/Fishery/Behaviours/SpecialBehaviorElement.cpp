/*
 * Runs the objects that special behaviours place in the water, from one borrowing to the next.
 * Fill gives an element its row and its occurrence, OnBorrow passes the row's hit limits to the
 * assistors, and these begin at once, on TriggerImpact, or after a delay counted in Update.
 * Elements with a life time count it in ManualImpact::Update and then go back to the pool. The
 * subclasses mainly change who can be hit, which message a hit sends and what happens to the fish.
 */
#include "game/Fishery/Behaviours/SpecialBehaviorElement.h"

#include "engine/Core/Time.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Fishery/Swarms/Blackhole.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

using Info = FisheryAttackInfoManager;

ENGINE_REGISTER(SpecialBehaviorElement, Engine::Component)
    .Method("OnBorrow", &SpecialBehaviorElement::OnBorrow)
    .Method("OnRevert", &SpecialBehaviorElement::OnRevert)
    .Method("TriggerImpact", &SpecialBehaviorElement::TriggerImpact);
ENGINE_REGISTER(ChaseBite, SpecialBehaviorElement);
ENGINE_REGISTER(ManualImpact, SpecialBehaviorElement);
ENGINE_REGISTER(DelayBomb, ManualImpact);
ENGINE_REGISTER(HarmFog, DelayBomb);
ENGINE_REGISTER(FiltrationBomb, DelayBomb);
ENGINE_REGISTER(DevourBomb, FiltrationBomb);
ENGINE_REGISTER(BlackholeBomb, DelayBomb);

AttackKind SpecialBehaviorElement::Kind() const {
    return {Info::InfoType::Special, &SpecialBehaviorSet::SendHit};
}

// The row is copied whole, so the element doesn't lean on the table afterwards. The occurrence's
// uniqueID becomes m_VerifyID, which goes out with the messages.
void SpecialBehaviorElement::Fill(const SpecialBehavior& special, const SpecialParameter& parameter) {
    m_Special = special;
    m_Tag = parameter.tag;
    m_OwnerID = parameter.ownerID;
    m_VerifyID = parameter.uniqueID;
    m_TargetData = parameter.targetData;
}

void SpecialBehaviorElement::RefreshAssistors() {
    // This also keeps the division below from a count of zero.
    if (AssistorCount() < 1) return;
    // With maxValid 10 and three assistors, each gets 10 / 3 = 3. With maxValid 2 the quotient is
    // 0, and max raises it to 1, so that no assistor is left without a hit.
    ChangeAssistorsImpactParameter({.onceValid = m_Special.onceValid,
                                    .maxValid = std::max(1, m_Special.maxValid / AssistorCount()),
                                    .validLimit = m_Special.validLimit,
                                    .hitLimit = m_Special.hitLimit,
                                    .impactCount = m_Special.impactCount,
                                    .impactInterval = m_Special.impactInterval});
}

void SpecialBehaviorElement::OnBorrow() {
    RefreshAssistors();
    BeginAssistors();
}

void SpecialBehaviorElement::RevertImpl() {
    PoolEffects::Revert(Object());
}

// --- With a time

void ManualImpact::OnBorrow() {
    // Unlike the base this doesn't begin the assistors. Time and flag are set anew because the
    // same copy is borrowed again and again.
    RefreshAssistors();
    m_Time = 0;
    m_Lives = true;
}

void ManualImpact::Update() {
    m_Time += Engine::Time::Delta();
    if (!m_Lives || m_Time <= m_LiveTime) return;
    // Lowered before the object is given back, so that a further Update can't end the same life
    // twice.
    m_Lives = false;
    Ended();
    RevertImpl();
}

void DelayBomb::OnBorrow() {
    ManualImpact::OnBorrow();
    m_Waits = true;
}

void DelayBomb::Update() {
    // The frame's time is added in advance, as ManualImpact::Update counts it only below. With a
    // delay of 1, m_Time at 0.99 and a frame of 0.02, it strikes in this frame.
    if (m_Waits && m_Time + Engine::Time::Delta() > m_DelayTime) {
        m_Waits = false;
        BeginAssistors();
    }
    ManualImpact::Update();
}

void DelayBomb::Ended() {
    EventDispatcher::TriggerEvent(Events::BehaviorEvent::SpecialBombDead, m_VerifyID);
}

// --- What they do to those who are hit

AttackKind HarmFog::Kind() const {
    constexpr int32_t FogItem = 103, Poisoning = 4;  // a state of fish
    // The lambda captures nothing, since both constants are constexpr, and so needs no living
    // element.
    return {Info::InfoType::Special, [](const HitReport& report) {
                NetworkMessageManager::SendStateHit(FogItem, Poisoning, report.verifyID, report.hitUniqueIDs);
            }};
}

void FiltrationBomb::OnBorrow() {
    static const Engine::Query desc =
        Engine::Any<SpecialTargetTag>().None<IgnoreSelfTag, MoveOutsideTag, DieTag, RemoveTag>();
    // The query has to be in place before the assistors begin. It is that of
    // SpecialBehaviorSet::QueryDesc, with IgnoreSelfTag shut out as well.
    ChangeAssistorsQueryDesc(desc);
    DelayBomb::OnBorrow();
}

void DevourBomb::SendHit(const Ids& uniqueIDs) {
    NetworkMessageManager::SendDevourHit(m_OwnerID, m_ClassifyID, m_VerifyID, uniqueIDs);
    Info::ShowInfo(Info::InfoType::Special, AttackID(), m_VerifyID, static_cast<int32_t>(uniqueIDs.size()), false);
}

void BlackholeBomb::HandleHitEntity(const Entities& entities) {
    DelayBomb::HandleHitEntity(entities);
    for (const Engine::Entity fish : entities) {
        // A fish that is hit repeatedly is entered once and keeps the centre from its first hit,
        // even if the object has moved since.
        if (std::ranges::count(m_Falling, fish)) continue;
        m_Falling.push_back(fish);
        EntityCommonManager::AddComponent(fish, BlackholeComponent{.attractionFactor = m_Pull,
                                                                   .attractionRadius = m_Radius,
                                                                   .attractionMax = m_MaxVelocity,
                                                                   .attractionMaxSqr = m_MaxVelocity * m_MaxVelocity,
                                                                   .centre = Object().Position()});
        EntityCommonManager::AddTag<BlackholeTag, IgnoreMoveTag>(fish);
    }
}
void BlackholeBomb::OnRevert() {
    // The exchange empties the list, so that the next use of this copy starts without the fish of
    // the last one.
    for (const Engine::Entity fish : std::exchange(m_Falling, {}))
        EntityCommonManager::RemoveTag<BlackholeTag, IgnoreMoveTag>(fish);
}

}  // namespace Varnok
