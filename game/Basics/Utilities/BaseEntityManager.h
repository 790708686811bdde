#pragma once

#include <map>

#include "game/Basics/Containers/IDGenerator.h"
#include "game/Basics/Utilities/EntityBase.h"

namespace Varnok {

class MovableEntity;

// Entities that are scene objects, by unique id.
class BaseEntityManager {
public:
    static uint32_t GenerateEntityUniqueID() { return ms_IDGenerator.GenerateID(); }
    static void ResetIDGenerator() { ms_IDGenerator.Reset(); }
    static void AddEntity(EntityBase& entity) { ms_Entities[entity.UniqueID()] = &entity; }
    static void RemoveEntity(const EntityBase& entity);
    // Null, and a line in the log, when there is none.
    static Engine::Ref<EntityBase> GetEntity(uint32_t uniqueID);
    // Forgets them all; ids begin anew.
    static void Clear();
    // Moves the entity out of all others that move.
    static void EnforceNonPenetration(MovableEntity& entity);

private:
    static inline UIntIDGenerator ms_IDGenerator{0};
    static inline std::map<uint32_t, EntityBase*> ms_Entities;
};

}  // namespace Varnok
