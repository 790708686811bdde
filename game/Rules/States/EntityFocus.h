#pragma once
// In reserve: for scenes in which the player looks at one unit.

#include <functional>
#include <vector>

#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/Bakers.h"
#include "game/World/Simulation/EntityWorldManager.h"

// Where the marked entities are, for whoever asks. Nobody does so far.
namespace Varnok {

struct FocusTag {};
class FocusAuthoring : public Authoring {
public:
    ENGINE_RECORD(FocusAuthoring)
};

struct EntityFocusSystem final : Engine::System {  // in no list; it only answers
    struct FocusResultData {
        Engine::Entity focusEntity;
        Engine::Vector3 focusPosition;
        Engine::Quaternion focusRotation;
    };
    using FocusCallback = std::function<void(bool found, const std::vector<FocusResultData>& results)>;
};

struct EntityFocusManager {
    static void EntityFocusQuery(const EntityFocusSystem::FocusCallback& callback) { FocusQuery<FocusTag>(callback); }
    // Calls back at once.
    template <class T>
    static void FocusQuery(const EntityFocusSystem::FocusCallback& callback) {
        if (!callback) return;
        std::vector<EntityFocusSystem::FocusResultData> results;
        EntityWorldManager::World().Each(Engine::All<T, Engine::LocalTransform>().template None<RemoveTag>(),
                                         [&](Engine::Entity entity, const Engine::LocalTransform& place) {
                                             results.push_back({entity, place.Position, place.Rotation});
                                         });
        callback(!results.empty(), results);
    }
};

}  // namespace Varnok
