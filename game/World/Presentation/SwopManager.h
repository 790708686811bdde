#pragma once
// In reserve: for scenes whose objects take each other's places.

#include <map>
#include <mutex>
#include <vector>

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Task.h"
#include "game/Basics/Utilities/EntityBase.h"

namespace Varnok {

struct SwopInfo;

// An entity that can take the slot of another one.
class ISwopEntity : public EntityBase {
public:
    virtual std::string GetSelfName() const { return Name(); }
    virtual int32_t GetSwopID() const = 0;  // of the slot that it stands for
    // Does its own part of an exchange, as the one that leaves or the one that comes.
    virtual void Swop(const SwopInfo& info) = 0;
};

struct SwopInfo {
    int32_t srcSwopID, destSwopID;
    uint32_t srcUniqueID, destUnigueID;
    Engine::Ref<ISwopEntity> srcEntity, destEntity;  // leaves its slot; takes it
    Engine::Vector3 srcPosition, srcFace;            // when the exchange began
};

// Who stands in the slots of each side.
class SwopEntityManager {
public:
    using Entity = Engine::Ref<ISwopEntity>;
    using Entities = std::map<int32_t, Entity>;

    static void AddEntity(const Entity& entity, bool friendly);
    static void UpdateEntity(int32_t swopID, const Entity& entity, bool friendly);
    static void RemoveEntity(const Entity& entity, bool friendly);
    static Entity GetEntity(int32_t swopID, bool friendly);  // logs when there is none
    static std::vector<Entity> GetEntities(const std::vector<int32_t>& swopIDs, bool friendly);
    static Entities& GetSwopEntities(bool friendly);
    static void Swop(int32_t swopID1, int32_t swopID2, bool friendly);
    static void Clear();
};

// Exchanges that were asked for, by slot and by the id of the entity that shall take it. Any thread may ask.
class SwopManager {
public:
    using Swops = Engine::OrderedMap<int32_t, uint32_t>;

    static void AddSingleSwop(int32_t swopID, uint32_t uniqueID);
    static void AddAllSwops(const Swops& swops);  // in place of all earlier ones
    static bool ExistSwops();
    static Swops GetSwops();
    // Carries them all out.
    static void Swop(const Engine::Action<>& swopEnded, bool friendly);

    // Ids that callers keep here until the next exchange.
    static void AddSingleCache(uint32_t uniqueID);
    static void AddAllSwops(std::vector<uint32_t> cache) { ms_EndCache = std::move(cache); }
    static const std::vector<uint32_t>& GetCache() { return ms_EndCache; }

    static void ClearSwops();
    static void Clear() { ClearSwops(); }

private:
    static inline std::mutex ms_Locker;
    static inline Swops ms_Swops;
    static inline std::vector<uint32_t> ms_EndCache;
};

}  // namespace Varnok
