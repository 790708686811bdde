/*
 * Carries a bullet from its setup to its return to the pool. Signature has to come before Refresh,
 * which looks up the limits by the unit's id and takes the present place as the start of the way.
 * Hits found by a kind of bullet go through Hit to the assistors, whose callback HitImpl counts
 * them, begins a pause and tells the kind whether more may follow. LateUpdate ends a bullet that
 * has gone too far. The bullets that scenes bring are kept in one map that all their managers
 * share.
 */
#include "game/Fishery/Weapons/WeaponBulletElement.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Fishery/Weapons/WeaponManager.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Vector3;

ENGINE_REGISTER(WeaponBulletElement, Engine::Component)
    .Method("OnBorrow", &WeaponBulletElement::OnBorrow)
    .Method("OnRevert", &WeaponBulletElement::OnRevert);
ENGINE_REGISTER(BulletCollisionAssistor, CollisionAssistorBase);
ENGINE_REGISTER(WeaponBulletDataManager, Engine::Component);

namespace {

// For units that aren't in the table.
WeaponBulletElement::ImpactParameter UsualImpact() {
    AttackUnitParameter usual;
    usual.pierce = usual.onceValid = usual.maxValid = usual.validLimit = usual.hitLimit = 1;
    usual.distance = 400;
    return usual;
}

}  // namespace

AttackKind WeaponBulletElement::Kind() const {
    return {FisheryAttackInfoManager::InfoType::AttackUnit, &WeaponManager::SendHit};
}

void WeaponBulletElement::Awake() {
    m_Impact = UsualImpact();
    m_Regulator.SetPeriodPerSecond(m_PiercePeriod);
}

// Runs each time the bullet leaves the pool; m_Joined keeps the callback from being added a second
// time, which would count each hit twice.
void WeaponBulletElement::OnBorrow() {
    // By now all its assistors are there, and they come first.
    if (!std::exchange(m_Joined, true)) AddCallback({this, &WeaponBulletElement::HitImpl});
}

void WeaponBulletElement::Signature(SeatTag tag, int32_t unitID, int32_t verifyID, bool clone) {
    m_Tag = tag;
    m_UnitID = unitID;
    m_VerifyID = verifyID;
    m_Clone = clone;
}

void WeaponBulletElement::Refresh() {
    const AttackUnitParameter* row = AttackUnitParameterManager::Instance().GetData(m_UnitID);
    m_Impact = row ? *row : UsualImpact();
    m_Pierce = 0;
    m_Stall = false;
    m_Origin = Object().Position();
    m_Distancing = true;
    RefreshAssistors();
}

void WeaponBulletElement::RefreshAssistors() {
    // The assistors share maxValid: 10 among 3 gives 3 each. With 2 among 3 the division gives 0,
    // which is raised to 1 so that none is left without a hit. The check also keeps the division
    // from meeting zero.
    if (AssistorCount() > 0)
        ChangeAssistorsImpactParameter({.onceMode = m_Impact.onceMode,
                                        .onceValid = m_Impact.onceValid,
                                        .maxValid = std::max(1, m_Impact.maxValid / AssistorCount()),
                                        .validLimit = m_Impact.validLimit,
                                        .hitLimit = m_Impact.hitLimit});
}

// Unlike Refresh it keeps the limits and the origin. The assistors end first, while m_VerifyID and
// m_Target are still those of the last shot.
void WeaponBulletElement::RefreshBullet(int32_t verifyID, const TargetParameter& target) {
    EndAssistors();  // reports what the last shot has hit
    m_VerifyID = verifyID;
    m_Target = target;
    m_Pierce = 0;
    m_Stall = false;
}

// The regulator is asked only during a pause with hits left, because asking it can begin a new
// period. After the last hit the pause stays until the next Refresh or RefreshBullet.
bool WeaponBulletElement::CollisionPossible() {
    if (m_Stall && ExistPierce() && m_Regulator.IsReady()) m_Stall = false;
    return !m_Stall;
}

// A batch counts as one hit, however many entries it has. Counting comes before the question
// whether more may follow: with a pierce of 3, the first two batches succeed and the third, at 3 <
// 3, is the last.
void WeaponBulletElement::HitImpl(const Hits& hits) {
    PrePiercing(hits.front());
    ++m_Pierce;
    m_Regulator.IsReady();  // the pause begins
    m_Stall = true;
    if (ExistPierce())
        PiercingSucceed(hits.front());
    else
        PiercingFailure();
}

// The hit has to be handed over before the assistors begin, so that they start with it.
void WeaponBulletElement::Hit(const HitParameter& hit) {
    PriorityAssistors(hit);
    BeginAssistors();
}

Engine::Entity WeaponBulletElement::HitAhead(float distance) {
    const Engine::Camera::Ray ray{Object().Position(), Engine::Normalize(Object().Forward())};
    const Engine::ContactHit hit =
        EntityCommonManager::RaycastSingleQueryByDesc(ray, distance, WeaponManager::QueryDesc());
    if (!hit.Entity.IsNull()) Hit({hit.Entity, hit.Position, hit.Position, hit.Normal});
    return hit.Entity;
}

bool WeaponBulletElement::ExistTargetEntity() const {
    return FishManager::IsFish(m_Target.entity);
}

// Compares squares to spare the root: a distance of 400 is reached at 160000. A bullet that hasn't
// left its origin goes on even with a distance of 0.
void WeaponBulletElement::LateUpdate() {
    const Vector3 way = Object().Position() - m_Origin;
    if (m_Distancing && way != Vector3() && glm::dot(way, way) >= m_Impact.distance * m_Impact.distance) RevertImpl();
}

// Cleared first, so that LateUpdate doesn't give the bullet back again before its next Refresh.
void WeaponBulletElement::RevertImpl() {
    m_Distancing = false;
    PoolEffects::Revert(Object());
}

void BulletCollisionAssistor::InitStorer(CommonCollisionStorer& storer) {
    storer.SetQueryDesc(WeaponManager::QueryDesc());
}
void BulletCollisionAssistor::HandleHitEffect(const Hits& hits) {
    PlayImpactEffect(hits.front().fxPosition);
    if (m_HitEffect.empty()) return;
    const double end = Engine::Time::Real() + m_HitFxTime;
    for (const HitParameter& hit : hits)
        if (FishManager::IsFish(hit.entity)) EffectSyncManager::ShowEffect(m_HitEffect, hit.entity, end);
}

const WeaponBulletDataManager::BulletElement* WeaponBulletDataManager::GetBulletData(int32_t id) {
    const BulletElement* data = ms_Bullets.Find(id);
    if (!data) LogManager::FormatError("WeaponBulletDataManager get a nonexistent bullet element: {0}", id);
    return data;
}
// The first bullet with an id stays and later ones are only logged. m_Mine holds just the ids that
// this manager added itself, so OnDestroy leaves those of other managers in the shared map.
void WeaponBulletDataManager::Awake() {
    for (BulletElement& bullet : m_Bullets) {
        if (bullet.id <= 0 || bullet.bullet.empty()) continue;
        if (ms_Bullets.Add(bullet.id, bullet))
            m_Mine.push_back(bullet.id);
        else
            LogManager::FormatError("WeaponBulletDataManager fill a duplicate bullet element: {0}", bullet.id);
    }
}
void WeaponBulletDataManager::OnDestroy() {
    for (const int32_t id : m_Mine) ms_Bullets.Remove(id);
}

}  // namespace Varnok
