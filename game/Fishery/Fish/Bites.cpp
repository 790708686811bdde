/*
 * Bakes the settings of biting fish into entity components, gives the hunters their prey, and
 * reports what their bites win. Prey comes in two ways: AssignTarget copies one shared target into
 * a chaser's component, or a single hunter is given its own by id. On the scene side a BiteElement
 * marks what its assistors hit, and sends the awards only for the player's own fish. The
 * BiteExpect event raises the sum that these assistors share.
 */
#include "game/Fishery/Fish/Bites.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Fishery/Fish/AwardReport.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Hits/AttackElement.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishComponent.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::World;

ENGINE_REGISTER(ChaseBiteAuthoring, Authoring);
ENGINE_REGISTER(DevourBiteAuthoring, ChaseBiteAuthoring);
ENGINE_REGISTER(BiteElement, CollisionAssistorIndexElementBase);
ENGINE_REGISTER(BiteCommon, BiteElement);

// Fills only the BiteComponent part; what the derived component adds keeps its defaults. The ids
// stay -1 and the target stays empty until one is assigned.
template <class Component>
Component Biting(const ChaseBiteAuthoring& from) {
    Component bite;
    static_cast<BiteComponent&>(bite) = {.biteInterval = from.biteInterval,
                                         .biteSendDelay = from.biteSendDelay,
                                         .biteRangeSqr = from.biteRangeSqr,
                                         .biteTurnSpeed = from.biteTurnSpeed,
                                         .queryRadius = from.queryRadius,
                                         .queryCenter = from.queryCenter};
    return bite;
}
const Engine::Baker<ChaseBiteAuthoring> ChaseBiteBaker([](const ChaseBiteAuthoring& from, World& world, Entity to) {
    world.Add<ChaseBiteTag>(to);
    world.Add(to, Biting<ChaseBiteComponent>(from));
});
const Engine::Baker<DevourBiteAuthoring> DevourBiteBaker([](const DevourBiteAuthoring& from, World& world, Entity to) {
    auto bite = Biting<DevourBiteComponent>(from);
    bite.queryMode = from.queryMode;
    bite.biteLimit = from.biteLimit;
    bite.biteRadius = from.biteRadius;
    bite.queryInterval = from.queryInterval;
    world.Add<DevourBiteTag>(to);
    world.Add(to, bite);
});

ChaseBiteManager::ChaseTarget& ms_Target = PerBattle();

// Reads the whole component, changes the two target fields and writes it back, so intervals and
// running times survive. Hunter and target must be found before their entities are asked for.
template <class Component>
void Assign(int32_t uniqueID, int32_t targetID) {
    const auto hunter = ElementCommonManager::GetElement(uniqueID), target = ElementCommonManager::GetElement(targetID);
    Component bite;
    if (!hunter || !target || target->GetEntity().IsNull()
        || !EntityCommonManager::QueryComponent(hunter->GetEntity(), bite))
        return;
    bite.targetUniqueID = targetID;
    bite.target = target->GetEntity();
    EntityCommonManager::SetComponent(hunter->GetEntity(), bite);
}

}  // namespace

void AwardReport::Send(const char* label, NetProtocol id) const {
    NetSendData data({"UniqueID", uniqueID, "VerifyID", verifyID, "HitMultiple", hitMultiple, "HitUniqueIDs",
                      NetSendData::List(hitUniqueIDs), "HitAwards", NetSendData::List(hitAwards)});
    NetConnectorManager::Send(label, int32_t(id), data);
}

// Without a storer the id getters give -1, so NeedSend is false and the fish reports nothing.
void BiteElement::Awake() {
    if (!m_Storer) m_Storer = Object().GetComponent<IdentifyStorer>();
}

void BiteElement::HandleHitEntity(const Entities& entities) {
    AttackHits::Mark(entities);
}

void BiteElement::SendHit(const std::vector<int32_t>& uniqueIDs, const std::vector<int32_t>& expects) {
    const auto self = NeedSend() ? GlobalPlayerData::GetSelf() : nullptr;
    if (self)
        AwardReport{GetUniqueID(), GetVerifyID(), self->currentMultiple, uniqueIDs, expects}.Send("最终咬命中",
                                                                                                  NetProtocol::BiteHit);
}

void BiteElement::AddListeners() {
    EventDispatcher::AddEventListener(FisheryEvents::BiteExpect, {this, &BiteElement::CumsumExpect});
}
void BiteElement::RemoveListeners() {
    EventDispatcher::RemoveEventListener(FisheryEvents::BiteExpect, {this, &BiteElement::CumsumExpect});
}

// The event carries the id of one fish, so others ignore it. The whole sum is divided anew each
// time, which loses less to rounding: with m_ExpectCount 4, 30 gives 7, and 30 more give 60 / 4 =
// 15, where two separate shares would make 14.
void BiteElement::CumsumExpect(int32_t uniqueID, int32_t expect) {
    if (expect <= 0 || uniqueID != GetUniqueID()) return;
    m_Expect += expect;
    ChangeAssistorsExtraParameter({.expect = m_Expect / std::max(m_ExpectCount, 1), .minProb = 0, .probability = 0});
}

// Hunters of both kinds are left out, so they are no prey for each other.
const Engine::Query& BiteManager::QueryDesc() {
    static const Engine::Query prey = Engine::All<BiteTargetTag, UniqueIDComponent, FishComponent>()
                                          .None<ChaseBiteTag, DevourBiteTag, DieTag, RemoveTag>();
    return prey;
}

void ChaseBiteManager::SetTarget(const ChaseTarget& target) {
    ms_Target = target;
}
const ChaseBiteManager::ChaseTarget& ChaseBiteManager::GetTarget() {
    return ms_Target;
}
bool ChaseBiteManager::IsValidTarget() {
    return ExistTarget() && UnitOperations::IsNoOutsideClickEntity(ms_Target.entity);
}

// Id and entity must both match, so a new entity under the same id is assigned again. Without a
// shared target it returns false too, and the bite keeps the target it had.
bool ChaseBiteManager::AssignTarget(ChaseBiteComponent& bite) {
    if (!ExistTarget() || (bite.targetUniqueID == ms_Target.uniqueID && bite.target == ms_Target.entity)) return false;
    bite.targetUniqueID = ms_Target.uniqueID;
    bite.target = ms_Target.entity;
    return true;
}

void ChaseBiteManager::SingleAssignTarget(int32_t uniqueID, int32_t targetID) {
    Assign<ChaseBiteComponent>(uniqueID, targetID);
}
void ChaseBiteManager::SingleAssignDevourTarget(int32_t uniqueID, int32_t targetID) {
    Assign<DevourBiteComponent>(uniqueID, targetID);
}

}  // namespace Varnok
