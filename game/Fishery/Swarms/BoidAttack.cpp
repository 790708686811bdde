/*
 * Turns requests for attackers into scene objects that are handed on to become entities. Groups
 * passed to AddAttackers wait in a locked queue, from which Tick takes one at a time to
 * CreateAttackers; both create methods can also be called directly. These get the template from
 * the address cache and finish in a callback, which places an object, fills its authoring
 * components and gives it up for conversion. The fish count rises once that conversion has
 * succeeded, and RemoveAttacker lowers it for the ids it finds. While the manager is off, requests
 * are dropped.
 */
#include "game/Fishery/Swarms/BoidAttack.h"

#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Avoidance/OrcaAgentAuthoring.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/IdentityAuthoring.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/EntityConvertManager.h"

namespace Varnok {

using Engine::Ref, Engine::SceneObject, Engine::Vector3;

namespace {

ENGINE_REGISTER(BoidAttackAuthoring, Authoring);
ENGINE_REGISTER(BoidAttackNode, Engine::Component);
ENGINE_REGISTER(BoidAttackZ, Engine::Component);
// Exposed by name because this component has no Start: its object becomes a target once something
// calls RegisterNode.
ENGINE_REGISTER(BoidAttackTargetNode, Engine::Component).Method("RegisterNode", &BoidAttackTargetNode::RegisterNode);
// IsAttacker and Desc go by this tag alone, so a template baked without the authoring component
// yields cells that RemoveAttacker passes over.
const TagBaker<BoidAttackAuthoring, BoidAttackTag> BoidAttackBaker;

// Bounds between which each new group draws its radius.
constexpr float RadiusMin = 10, RadiusMax = 50;

}  // namespace

std::string BoidAttackManager::Data::Text() const {
    return Engine::Format("id( {0}-{1} ) time( {2} )", classifyID, verifyID, liveTime);
}
std::string BoidAttackManager::SingleElement::Text() const {
    return Engine::Format("Single( {0}-{1} )", uniqueID, data.Text());
}
std::string BoidAttackManager::MultiElement::Text() const {
    return Engine::Format("Multi( {0}-{1} )", Count(), data.Text());
}

void BoidAttackManager::On() {
    ms_Enabled = true;
    LogManager::Info("BoidAttackManager on");
}
// Leaves the queue as it is, so groups that wait are created after the next On.
void BoidAttackManager::Off() {
    ms_Enabled = false;
    LogManager::Info("BoidAttackManager off");
}
// Forgets the nodes as well: those that should serve after a later On have to register again.
void BoidAttackManager::Exit() {
    Off();
    Clear();
    ms_Spawns.clear();
    ms_Targets.clear();
}
void BoidAttackManager::Clear() {
    {
        std::lock_guard guard(ms_Locker);
        ms_Queue = {};
    }
    ClearAttackers();
}

void BoidAttackManager::Tick() {
    if (!ms_Enabled) return;
    std::unique_lock lock(ms_Locker);
    if (ms_Queue.empty()) return;
    // Moved out before the pop, because front only refers to an element that pop destroys.
    const MultiElement next = std::move(ms_Queue.front());
    ms_Queue.pop();
    // Released before the creation, so that a thread in AddAttackers waits for the queue alone and
    // not for the making of a group.
    lock.unlock();
    CreateAttackers(next);
}

void BoidAttackManager::AddAttackers(const MultiElement& element) {
    // Checked before the switch, so a bad request is reported even while the manager is off.
    if (!element.IsValid()) return LogManager::Error("Add attackers parameter is invalid: " + element.Text());
    if (!ms_Enabled) return LogManager::Debug("Ignore add attackers: " + std::to_string(element.data.classifyID));
    std::lock_guard guard(ms_Locker);
    ms_Queue.push(element);
}

void BoidAttackManager::CreateAttacker(const SingleElement& element) {
    if (!ms_Enabled) return LogManager::Debug("Ignore create attacker: " + std::to_string(element.data.classifyID));
    if (!element.IsValid()) return LogManager::Error("Create attacker parameter is invalid: " + element.Text());
    AddressCacheManager::InstantiateCache(element.data.classifyID, [element](const Ref<SceneObject>& attacker) {
        if (!attacker) return;
        attacker->SetActive(false);
        attacker->SetPosition(PlaceFor(element.data));
        attacker->AddComponent<UniqueIDAuthoring>()->identify = element.uniqueID;
        const auto agent = attacker->AddComponent<OrcaAgentAuthoring>();
        agent->classifyID = element.data.classifyID;
        agent->z = ms_SpawnZ;
        agent->liveTime = element.data.liveTime;
        // An object that was not converted adds nothing to the fish count.
        if (!EntityConvertManager::AutoDestroyConvertEntity(attacker)) return;
        LogManager::Debug("Create attacker: " + element.Text());
        FishManager::AccumulationFishCount(1);
    });
}

void BoidAttackManager::CreateAttackers(const MultiElement& element) {
    if (!ms_Enabled) return LogManager::Debug("Ignore create attackers: " + std::to_string(element.data.classifyID));
    if (!element.IsValid()) return LogManager::Error("Create attackers parameter is invalid: " + element.Text());
    // The callback holds its own copy of element, since the one in Tick ends with that call. What
    // it gets is the template itself, which goes into cellPrefab untouched; the object that is
    // placed and converted is the new group.
    AddressCacheManager::OriginCache(element.data.classifyID, [element](const Ref<SceneObject>& member) {
        if (!member) return;
        const auto group = SceneObject::Create("AttackGroup" + std::to_string(element.data.classifyID));
        group->SetActive(false);
        group->SetPosition(PlaceFor(element.data));
        const auto agents = group->AddComponent<OrcaAgentGroupAuthoring>();
        agents->count = element.Count();
        agents->uniqueIDs = element.uniqueIDs;
        agents->z = ms_SpawnZ;
        agents->radius = RandomUtils::GetRandomFloat(RadiusMin, RadiusMax);
        agents->liveTime = element.data.liveTime;
        agents->cellPrefab = member;
        if (!EntityConvertManager::AutoDestroyConvertEntity(group)) return;
        LogManager::Debug("Create attackers: " + element.Text());
        // A group of 12 ids adds 12 at once, while RemoveAttacker takes them off one by one.
        FishManager::AccumulationFishCount(element.Count());
    });
}

void BoidAttackManager::RemoveAttacker(const std::vector<int32_t>& uniqueIDs, const DieEventExtraArg& arg) {
    for (const int32_t id : uniqueIDs) {
        // An id without an element, or one that belongs to something other than an attacker,
        // changes neither the count nor the element.
        const auto attacker = ElementCommonManager::GetElement(id);
        if (!attacker || !IsAttacker(attacker->GetEntity())) continue;
        FishManager::DecreaseFishCount(1);
        ElementDieManager::Die(id, arg);
    }
}
void BoidAttackManager::ClearAttackers() {
    ElementRemoveManager::Remove(Desc());
}

Vector3 BoidAttackManager::AnyOf(const Nodes& nodes) {
    return nodes.empty() ? Vector3() : RandomUtils::GetRandomElement(nodes)->Position();
}
// While random spawn is on, the position in the request is not used, and without spawn nodes the
// place is the origin.
Vector3 BoidAttackManager::PlaceFor(const Data& data) {
    return ms_RandomSpawn ? FindSpawnPos() : data.position;
}
// In the order of registration. A node registered twice stands here twice, as Register does not
// look for duplicates, but unregistering removes all its entries.
std::vector<Vector3> BoidAttackManager::FindTargetPosList() {
    std::vector<Vector3> places;
    for (const Node& node : ms_Targets) places.push_back(node->Position());
    return places;
}

const Engine::Query& BoidAttackManager::Desc() {
    // Built at the first call and then shared. Entities already marked for removal don't match, so
    // ClearAttackers leaves them to the removal under way.
    static const Engine::Query attackers = Engine::All<BoidAttackTag>().None<RemoveTag>();
    return attackers;
}
bool BoidAttackManager::IsAttacker(Engine::Entity entity) {
    return EntityCommonManager::HasTag<BoidAttackTag>(entity);
}

}  // namespace Varnok
