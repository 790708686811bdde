#pragma once

#include <mutex>
#include <unordered_map>
#include <vector>

#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// How the entities with a unique id are classified. From any thread.
class EntityPropertyManager {
public:
    struct PropertyElement {
        int32_t uniqueID = 0, classifyID = 0;
        bool operator==(const PropertyElement&) const = default;
    };

    static void Initialize() {}
    static void Exit() { Clear(); }
    static void Clear();

    // The first one of an id stays; ids below 1 are ignored. Whether it was taken.
    static bool RegisterElement(const PropertyElement& element);
    static void UnregisterElement(int32_t uniqueID);
    static bool ExistElement(int32_t uniqueID);
    static PropertyElement GetElement(int32_t uniqueID);  // zeros when there is none
    // Those that there are, in the order of the ids.
    static std::vector<PropertyElement> GetElements(const std::vector<int32_t>& uniqueIDs);

private:
    static std::mutex ms_Locker;
    static std::unordered_map<int32_t, PropertyElement> ms_Elements;
};

struct PropertyInitializeTag {};  // still has to be registered
class PropertyInitializeAuthoring : public Authoring {};

// Registers what content has marked. No list has it: attach it to FirstSystemGroup.
class PropertyInitializeSystem : public Engine::System {
public:
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
