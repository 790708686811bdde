/*
 * Keeps one table from unique id to component, which Register fills, Unregister empties and
 * GetEntity searches.
 */
#pragma once

#include <unordered_map>

#include "engine/Scene/Component.h"
#include "game/DotsBase/LogManager.h"

namespace Varnok {

// Entities that are scene objects, by unique id.
class BaseEntityManager {
public:
    // An id that is already present gets the new component in place of the old one.
    static void Register(uint32_t uniqueID, Engine::Ref<Engine::Component> entity) { Entities()[uniqueID] = entity; }
    // An unknown id is ignored.
    static void Unregister(uint32_t uniqueID) { Entities().erase(uniqueID); }
    static Engine::Ref<Engine::Component> GetEntity(uint32_t uniqueID) {
        const auto found = Entities().find(uniqueID);
        if (found != Entities().end()) return found->second;
        LogManager::FormatError("BaseEntityManager not find entity: uniqueID={0}", uniqueID);
        return {};
    }

private:
    // Built on first use, and the same table for each source file that includes this header.
    static std::unordered_map<uint32_t, Engine::Ref<Engine::Component>>& Entities() {
        static std::unordered_map<uint32_t, Engine::Ref<Engine::Component>> entities;
        return entities;
    }
};

}  // namespace Varnok
