/*
 * Holds who stands in which slot for each side, and the exchanges that wait to be carried out.
 * Requests are gathered under a lock as slot and entity id; SwopManager::Swop takes them all at
 * once, finds the entities on both ends, lets each do its part and enters the newcomer in the
 * slot. The entities must have been added for that side first, or the slot is not found.
 */
#include "game/World/Presentation/SwopManager.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Utilities/BaseEntityManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void SwopEntityManager::AddEntity(const Entity& entity, bool friendly) {
    if (entity) UpdateEntity(entity->GetSwopID(), entity, friendly);
}
// Takes the slot from the caller rather than from the entity, so an exchange can enter a newcomer
// whatever its own GetSwopID says. Whoever stood there is replaced.
void SwopEntityManager::UpdateEntity(int32_t swopID, const Entity& entity, bool friendly) {
    GetSwopEntities(friendly)[swopID] = entity;
}
void SwopEntityManager::RemoveEntity(const Entity& entity, bool friendly) {
    // Goes by the slot that the entity names at this moment, without comparing who stands in it.
    if (entity) GetSwopEntities(friendly).erase(entity->GetSwopID());
}
SwopEntityManager::Entity SwopEntityManager::GetEntity(int32_t swopID, bool friendly) {
    const Entities& entities = GetSwopEntities(friendly);
    const auto found = entities.find(swopID);
    // A slot that holds an empty reference counts as missing too.
    if (found != entities.end() && found->second) return found->second;
    LogManager::FormatError("SwopEntityManager not find {0} entity: swopID={1}", friendly ? "friend" : "opponent",
                            swopID);
    return {};
}
std::vector<SwopEntityManager::Entity> SwopEntityManager::GetEntities(const std::vector<int32_t>& swopIDs,
                                                                      bool friendly) {
    std::vector<Entity> found;
    // Keeps the order asked for but leaves out missing ones, so positions in the result need not
    // match those in swopIDs.
    for (const int32_t swopID : swopIDs)
        if (const Entity entity = GetEntity(swopID, friendly)) found.push_back(entity);
    return found;
}
SwopEntityManager::Entities& SwopEntityManager::GetSwopEntities(bool friendly) {
    // Made at the first call and returned by reference, so callers change the registry itself.
    static Entities friends, opponents;
    return friendly ? friends : opponents;
}
void SwopEntityManager::Swop(int32_t swopID1, int32_t swopID2, bool friendly) {
    Entities& entities = GetSwopEntities(friendly);
    const auto one = entities.find(swopID1), other = entities.find(swopID2);
    const char* side = friendly ? "Friend" : "Opponent";
    // Both slots must exist before anything changes. Only the entries trade places; the entities'
    // own Swop isn't called here.
    if (one == entities.end() || other == entities.end())
        return LogManager::FormatWarning("SwopEntityManager {0} Swop {1}<=>{2} Failure!", side, swopID1, swopID2);
    std::swap(one->second, other->second);
    LogManager::FormatDebug("SwopEntityManager {0} Swop {1}<=>{2} Success.", side, swopID1, swopID2);
}
void SwopEntityManager::Clear() {
    GetSwopEntities(true).clear();
    GetSwopEntities(false).clear();
}

void SwopManager::AddSingleSwop(int32_t swopID, uint32_t uniqueID) {
    if (swopID == 0 || uniqueID == 0) return LogManager::Error("SwopManager add invalid single swop!");
    {
        // The lock ends with the block, before the log is written. A second request for a slot
        // replaces the first: 3->7 and then 3->9 leaves 3->9.
        std::lock_guard guard(ms_Locker);
        ms_Swops[swopID] = uniqueID;
    }
    LogManager::FormatDebug("SwopManager add single swop: {0}->{1}", swopID, uniqueID);
}
void SwopManager::AddAllSwops(const Swops& swops) {
    // An empty list is refused before the clearing below, so earlier requests stay; ClearSwops is
    // the way to drop them.
    if (swops.empty()) return LogManager::Error("SwopManager add invalid all swops!");
    {
        std::lock_guard guard(ms_Locker);
        ms_Swops.clear();
        for (const auto& [swopID, uniqueID] : swops)
            if (swopID != 0 && uniqueID != 0) ms_Swops[swopID] = uniqueID;
    }
    for (const auto& [swopID, uniqueID] : swops)
        LogManager::FormatDebug("SwopManager add a swop: {0}->{1} by all swops", swopID, uniqueID);
}
bool SwopManager::ExistSwops() {
    // Looks at a copy taken under the lock; another thread may add a request right afterwards.
    return !GetSwops().empty();
}
SwopManager::Swops SwopManager::GetSwops() {
    std::lock_guard guard(ms_Locker);
    return ms_Swops;
}

void SwopManager::AddSingleCache(uint32_t uniqueID) {
    ms_EndCache.push_back(uniqueID);
    if (uniqueID == 0) LogManager::Error("SwopManager add single cache id is 0!");
}
void SwopManager::ClearSwops() {
    std::lock_guard guard(ms_Locker);
    ms_Swops.clear();
    ms_EndCache.clear();
}

void SwopManager::Swop(const Engine::Action<>& swopEnded, bool friendly) {
    Swops swops;
    {
        std::lock_guard guard(ms_Locker);
        // Takes the requests out in one step and frees the lock before any entity is called. The
        // mutex isn't recursive, so an entity or swopEnded that asks for a new exchange would
        // otherwise block; this way its request waits for the next Swop.
        swops = std::exchange(ms_Swops, {});
    }
    ms_EndCache.clear();
    // Who stands where is settled before anybody moves.
    std::vector<SwopInfo> infos;
    for (const auto& [swopID, uniqueID] : swops) {
        const auto source = SwopEntityManager::GetEntity(swopID, friendly);
        const auto target = Engine::Cast<ISwopEntity>(BaseEntityManager::GetEntity(uniqueID));
        // Such a request is lost, as it has already left ms_Swops.
        if (!source || !target) continue;
        infos.push_back({source->GetSwopID(), target->GetSwopID(), source->UniqueID(), target->UniqueID(), source,
                         target, source->Position(), source->Face()});
        LogManager::FormatDebug("SwopManager AddSwopInfo: {0}->{1} swopID {2}->{3} ...", source->GetSelfName(),
                                target->GetSelfName(), source->GetSwopID(), target->GetSwopID());
    }
    // With A in slot 1 and B in slot 2, the requests 1->B and 2->A give two infos, and afterwards
    // slot 1 holds B and slot 2 holds A. 1->B alone changes only slot 1. Both entities get the
    // same info and tell their role by comparing themselves with it.
    for (const SwopInfo& info : infos) {
        info.srcEntity->Swop(info);
        info.destEntity->Swop(info);
        SwopEntityManager::UpdateEntity(info.srcSwopID, info.destEntity, friendly);
    }
    // Both follow even when no exchange took place, and the event comes after the caller's own
    // step.
    if (swopEnded) swopEnded();
    EventDispatcher::TriggerEvent(Events::DatabaseEvent::SwopEntityData);
}

}  // namespace Varnok
