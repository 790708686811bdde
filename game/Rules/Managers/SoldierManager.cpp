/*
 * Keeps the books of the player's soldiers, from the queue of births through the living to the
 * ghosts. Tick counts due soldiers and has them created; they enter Living only when the avoidance
 * calls back into RegisterSoldier, set up at the bottom. Soldiers come and go through Join and
 * Leave, which keep the master at index 0; death moves an agent to Ghosts, and Revive brings it
 * back through Join. Initialize starts the clock that the queue is measured by, and Exit stops
 * Tick before it empties the books.
 */
#include "game/Rules/Managers/SoldierManager.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Varnok {
namespace {

using Engine::Vector3;
using Manager = EntityCommonManager;
using Agents = SoldierManager::Agents;
using Group = SoldierManager::Group;

constexpr auto Idle = static_cast<int32_t>(SoldierStateID::Idle);
constexpr auto Ghost = static_cast<int32_t>(SoldierStateID::Ghost);

int32_t OccupationOf(const Group& group) {
    return group.Config ? static_cast<int32_t>(group.Config->profession) : 0;
}
// The only one that the hero may lead, or 0.
int32_t SwornOccupation() {
    AI::SkillAI::OathComponent oath;
    Manager::QueryComponent(PlayerSelfDatabase::entity, oath);
    return oath.occupation;
}

void RefreshNumber() {
    EventDispatcher::TriggerEvent(Events::SoldierEvent::RefreshNumber);
}

}  // namespace

// --- An agent

void SoldierAgent::SetDutyMode(DutyMode mode) const {
    if (!Manager::HasTag<StateSoldierComponent>(entity)) return;
    EntityWorldManager::World().Get<StateSoldierComponent>(entity).dutyMode = mode;
    LogManager::FormatDebug("Soldier( {0}-{1}-{2} ) set duty mode.", mode, uniqueID, entity.Index);
}
DutyMode SoldierAgent::GetDutyMode() const {
    StateSoldierComponent state;
    return Manager::QueryComponent(entity, state) ? state.dutyMode : DutyMode::Slave;
}
float SoldierAgent::GetMassRadius() const {
    StateSoldierComponent state;
    return Manager::QueryComponent(entity, state) ? state.massRadius : 1;
}
Vector3 SoldierAgent::Gather(Vector3 point) const {
    const float radius = GetMassRadius();
    point += RandomUtils::GetRandomFloat3({radius, radius, 0});
    OrcaFriendController::Instance().ChangePosition(uniqueID, point);
    // The next pass of the avoidance would be a picture late.
    if (auto* place = EntityWorldManager::World().Find<Engine::LocalTransform>(entity))
        place->Position = Vector3(Engine::Vector2(point), place->Position.z);
    ChangeState(Idle);
    return point;
}

// --- The course of a battle

const Engine::Query& SoldierManager::SoldierDesc() {
    // Ghosts stay in this query, so ClearSoldier removes them along with the living.
    static const Engine::Query living = Engine::All<SoldierTag>().None<RemoveTag>();
    return living;
}
bool SoldierManager::IsSoldier(Entity entity) {
    return Manager::HasTag<SoldierTag>(entity);
}

void SoldierManager::Initialize() {
    OrcaFriendController::Initialize();
    ms_Time = 0;
    ms_Enabled = true;
}

// Whoever comes first in the queue is waited for.
void SoldierManager::Tick() {
    if (!ms_Enabled) return;
    ms_Time += Engine::Time::Delta();
    // The queue is in order of arrival, not of time: behind an element with bornTime 10, one with
    // bornTime 0 comes only once the clock reaches 10.
    while (!ms_BornQueue.empty() && ms_BornQueue.front().bornTime <= ms_Time) {
        // A copy, because pop_front destroys the element.
        const BornElement element = ms_BornQueue.front();
        ms_BornQueue.pop_front();
        GetGroup(element.soldierID).CountIncrease(element.soldierCount);
        VK_Base::SummonManager::CreateSoldier({element.soldierID, element.soldierCount, false, {}}, "", false, false);
    }
}

void SoldierManager::Clear() {
    ms_BornQueue.clear();
    ms_Group.clear();
    ClearSoldier();
}
void SoldierManager::ClearSoldier() {
    ElementRemoveManager::Remove(SoldierDesc());
}
void SoldierManager::Exit() {
    ms_Enabled = false;
    Clear();
    OrcaFriendController::Exit();
}

// --- Birth and death

Group& SoldierManager::GetGroup(int32_t soldierID) {
    if (Group* known = ms_Group.Find(soldierID)) return *known;
    // Asking for an unknown kind creates its group, even when no config exists, so the caller can
    // use the answer without a test. The error is logged on the creation alone; later calls find
    // the group above.
    Group& group = ms_Group[soldierID];
    group.Config = SoldierConfig::Get(soldierID);
    if (!group.Config && soldierID != 0) LOG::logError("不存在 英灵配置: " + std::to_string(soldierID));
    return group;
}

void SoldierManager::AddSoldier(const BornElement& element) {
    if (!element.IsValid())
        return LogManager::Error("SoldierManager add soldier parameter is invalid: " + element.Log());
    // Statistics and OnSoldierAdd go out when the element is queued; Count rises only at the birth
    // in Tick.
    VK_Base::Data::StatisticalData::AddArriveTimeStatistics(element.soldierID);
    ms_BornQueue.push_back(element);
    AI::TriggerBus::PostTrigger(OnSoldierAdd, {element.soldierID, element.soldierCount});
    LogManager::Debug("SoldierManager add born element to the queue: " + element.Log());
}

void SoldierManager::RegisterSoldier(int32_t soldierID, const EntityElement& element) {
    if (element == EntityElement::Null) return LogManager::Error("SoldierManager register soldier parameter is null!");
    SoldierAgent soldier;
    soldier.uniqueID = element.uniqueID;
    soldier.entity = element.entity;
    soldier.soldierID = soldierID;
    Join(soldier);
}

// Moves a clone to Idle but keeps it off the books, so it neither leads nor counts as alive.
void SoldierManager::Join(const SoldierAgent& soldier) {
    Agents& living = GetGroup(soldier.soldierID).Living;
    if (!Manager::HasTag<CloneSoldierTag>(soldier.entity)) {
        // Must come before push_back, since an empty list is what makes the newcomer the master.
        soldier.SetDutyMode(living.empty() ? DutyMode::Master : DutyMode::Slave);
        living.push_back(soldier);
    }
    RefreshNumber();
    soldier.ChangeState(Idle);
}

// When the master leaves, chance makes one of the others his heir.
std::optional<SoldierAgent> SoldierManager::Leave(int32_t soldierID, int32_t uniqueID) {
    Agents& living = GetGroup(soldierID).Living;
    const auto place = std::find_if(living.begin(), living.end(),
                                    [uniqueID](const SoldierAgent& one) { return one.uniqueID == uniqueID; });
    std::optional<SoldierAgent> gone;
    if (place != living.end()) {
        // Copied first, because the code below overwrites or erases the slot.
        gone = *place;
        const bool wasMaster = place == living.begin();
        if (wasMaster && living.size() > 1) {
            // Draws from 1, since 0 is the one who leaves; the upper bound has to be exclusive.
            // With M, A, B, C and heir 2, B moves to the front, C fills the gap, and B, A, C
            // remain.
            const auto heir = static_cast<size_t>(RandomUtils::GetRandomInt(1, static_cast<int32_t>(living.size())));
            living[0] = living[heir];
            living[heir] = living.back();
            living.pop_back();
            living[0].SetDutyMode(DutyMode::Master);
            for (const SoldierAgent& one : living) one.ChangeState(Idle);
        } else {
            living.erase(place);
        }
        // Raised after the heir is in place, so a listener that asks FindMasterSoldier gets the
        // new one.
        if (wasMaster) EventDispatcher::TriggerEvent(Events::SoldierEvent::MasterDeath, uniqueID);
    }
    RefreshNumber();
    return gone;
}

// A soldier who isn't in Living gives no second ghost, but the Ghost event is raised in any case.
// Count stays as it was, since it holds the dead, too.
void SoldierManager::RemoveSoldier(int32_t soldierID, const EntityElement& element) {
    if (const auto soldier = Leave(soldierID, element.uniqueID)) {
        GetGroup(soldierID).Ghosts.push_back(*soldier);
        soldier->ChangeState(Ghost);
    }
    EventDispatcher::TriggerEvent(Events::SoldierEvent::Ghost, element.entity);
    LogManager::FormatDebug("SoldierManager add ghost: {0}", soldierID);
}

// Takes the soldier from wherever the books hold it, living or ghost. Count isn't lowered;
// Recruits::Dismiss does that itself for its guests.
void SoldierManager::DestroySoldier(int32_t soldierID, const EntityElement& element, bool isRemoveSkill) {
    ManagerParts::ClearSoldierAI(element.entity);
    if (isRemoveSkill) {
        auto& skills = VK_Base::InGamingData::currentSoldierSkills;
        const auto own =
            std::find_if(skills.begin(), skills.end(),
                         [soldier = SoldierConfig::Get(soldierID)](const auto& one) { return one.soldier == soldier; });
        if (own != skills.end()) skills.erase(own);
    }
    if (!Leave(soldierID, element.uniqueID))  // it may have fallen before
        std::erase_if(GetGroup(soldierID).Ghosts,
                      [&](const SoldierAgent& ghost) { return ghost.uniqueID == element.uniqueID; });
    Manager::AddTag<RemoveTag>(element.entity);
    AI::TriggerBus::PostTrigger(OnSoldierDestroy, soldierID);
}

// --- Revival

template <class F>
Agents SoldierManager::Revive(int32_t most, F&& choose) {
    // Chooses first and joins afterwards. With most 3, a kind of rank 5 with two ghosts gives both
    // and one of rank 2 gives its last. Groups without a config have no rank and are left out.
    std::vector<Group*> groups;
    for (const auto& [id, group] : ms_Group)
        if (group.Config) groups.push_back(&group);
    std::stable_sort(groups.begin(), groups.end(),
                     [](const Group* a, const Group* b) { return a->Config->rank > b->Config->rank; });
    Agents revived;
    // Walks each list backwards, so the last to die comes first and an erase shifts only ghosts
    // already looked at. A negative most counts as 0.
    for (Group* group : groups)
        for (size_t i = group->Ghosts.size(); i-- > 0 && revived.size() < static_cast<size_t>(std::max(most, 0));) {
            const SoldierAgent ghost = group->Ghosts[i];
            if (!choose(*group, ghost)) continue;
            group->Ghosts.erase(group->Ghosts.begin() + static_cast<ptrdiff_t>(i));
            revived.push_back(ghost);
        }
    // Join raises events, so it waits until the lists of ghosts are no longer being walked.
    for (const SoldierAgent& soldier : revived) Join(soldier);
    return revived;
}

Agents SoldierManager::ReviveGhost(int32_t expect) {
    return Revive(expect, [](const Group&, const SoldierAgent&) { return true; });
}
Agents SoldierManager::ForceReviveGhost() {
    return Revive(INT32_MAX, [sworn = SwornOccupation()](const Group& group, const SoldierAgent&) {
        return sworn == 0 || OccupationOf(group) == sworn;
    });
}
Agents SoldierManager::FreeReviveGhost() {
    return Revive(INT32_MAX, [sworn = SwornOccupation()](const Group& group, const SoldierAgent& ghost) {
        FreeReviveTag free;
        const bool isFree = Manager::QueryComponent(ghost.entity, free);
        // With an oath the occupation alone decides; without one the ghost needs the tag.
        if (sworn == 0 ? !isFree : OccupationOf(group) != sworn) return false;
        // Spent on the oath's way, too. Revive asks choose only while there is room, so a tag is
        // never spent on a ghost who stays dead.
        if (free.isOnce) Manager::RemoveTagImmediate<FreeReviveTag>(ghost.entity);
        return true;
    });
}

Agents SoldierManager::ReviveSoldier(const std::vector<int32_t>& soldierIDs) {
    Agents all;
    for (const int32_t id : soldierIDs) {
        // Find instead of GetGroup, so an unknown kind isn't entered in the books.
        Group* group = ms_Group.Find(id);
        if (!group || group->Count <= 0) continue;
        const Agents ghosts = std::exchange(group->Ghosts, {});
        // Collected before the joining, which would put the ghosts into Living and list them
        // twice: living A with ghosts B and C gives A, B, C.
        for (const Agents& some : {group->Living, ghosts}) all.insert(all.end(), some.begin(), some.end());
        for (const SoldierAgent& ghost : ghosts) Join(ghost);
    }
    return all;
}

// --- Commands

void SoldierManager::SetCommandMode(CommandMode mode) {
    ms_CmdMode = mode;
    EventDispatcher::TriggerEvent(Events::SoldierEvent::ChangeCmdMod, mode);
}

void SoldierManager::MassSoldier(Vector3 position) {
    LogManager::FormatDebug("SoldierManager mass: {0}", position);
    for (const auto& [id, group] : ms_Group)
        for (const SoldierAgent& soldier : group.Living) {
            // Revival puts a soldier back into Living before its body is restored, so one with
            // GhostTag may be here.
            if (Manager::HasTag<GhostTag>(soldier.entity)) continue;
            soldier.Gather(position);
            VK_Base::SummonManager::AddSoldierBornEffect(id, soldier.entity);
        }
}

void SoldierManager::RushSoldier(const std::vector<int32_t>& soldierIDs, Vector3 origin, Vector3 target) {
    const Agents soldiers = ReviveSoldier(soldierIDs);
    if (soldiers.empty()) return;
    // Drops z. From {1, 1} to {4, 5} the way is {3, 4} and the direction {0.6, 0.8, 0}; equal
    // points give zero instead of a division by zero.
    const Engine::Vector2 way = target - origin;
    const Vector3 direction = glm::length(way) > 0 ? Vector3(glm::normalize(way), 0) : Vector3();
    for (const SoldierAgent& soldier : soldiers) {
        const Entity entity = soldier.entity;
        if (Manager::HasTag<GhostTag>(entity)) {
            Manager::RemoveTagImmediate<GhostTag>(entity);
            ManagerParts::RestartSoldierAI(entity);
            VK_Base::SummonManager::RefreshSoldierData(soldier.soldierID, entity);
        }
        Manager::AddComponent(entity, RushDirectionComponent{direction});
        Manager::AddComponent(entity, DirectionCustomComponent{direction});
        // Captures the handle by value, since the list of soldiers is gone when the timers fire.
        // The skill's trigger at 0.2 seconds falls within the second in which the custom direction
        // still holds.
        AITIME::AITimer::ExWaitSecond(1, [entity] { Manager::RemoveComponent<DirectionCustomComponent>(entity); });
        AITIME::AITimer::ExWaitSecond(0.2f, [entity] { AI::TriggerBus::PostTrigger(RunRushSkill, entity); });
    }
    AI::TriggerBus::PostTrigger(SoldierAllRevive, Entity());
}

// --- Questions

SoldierManager::Number SoldierManager::FindSoldierNumber() {
    Number number;
    for (const auto& [id, group] : ms_Group) {
        number.Alive += group.Alive();
        number.Sum += group.Count;
    }
    return number;
}

SoldierManager::Kinds SoldierManager::GetRemoteAndMeleeSoldiersCount() {
    Kinds kinds;
    // Kinds without a config fall on neither side, so the two may add up to less than Sum.
    for (const auto& [id, group] : ms_Group)
        if (group.Config) (group.Config->remotePt < 1 ? kinds.Melee : kinds.Remote) += group.Count;
    return kinds;
}

int32_t SoldierManager::GetTargetOccSoldiersCount(int32_t occ) {
    int32_t count = 0;
    for (const auto& [id, group] : ms_Group)
        if (group.Config && OccupationOf(group) == occ) count += group.Count;
    return count;
}
Agents SoldierManager::GetTargetOccSoldiers(int32_t occ) {
    Agents all;
    for (const auto& [id, group] : ms_Group)
        if (group.Config && OccupationOf(group) == occ) all.insert(all.end(), group.Living.begin(), group.Living.end());
    return all;
}

std::optional<EntityElement> SoldierManager::FindMasterSoldier(int32_t soldierID) {
    const EntityElement master = GetGroup(soldierID).Master();
    return master == EntityElement::Null ? std::nullopt : std::optional(master);
}

// Filled while the program's statics are set up, with no call needed. The hero goes through the
// avoidance as well and mustn't enter the books.
static const bool s_registers = OrcaUtils::RegisterFriend.Fill([](const OrcaUtils::Agent& agent, int32_t soldierID) {
    if (agent->entity != PlayerSelfDatabase::entity)
        SoldierManager::RegisterSoldier(soldierID, {agent->uniqueID, agent->entity});
});

}  // namespace Varnok
