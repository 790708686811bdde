#pragma once

#include <string>
#include <vector>

#include "engine/Core/Value.h"
#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// Everybody who wants an element in another state asks here, from any thread; the next tick does it. The states of fish
// stand in FishStates.h, and say what arguments they take.
//     ElementStateManager::AddChangeStateQueue(fishID, "FishStates.Freeze", {endTime});
class ElementStateManager {
public:
    // One element, or several.
    struct Ids : std::vector<int32_t> {
        Ids(int32_t id) : vector{id} {}
        Ids(std::vector<int32_t> ids) : vector(std::move(ids)) {}
    };
    // By name, or by the id that a state of fish has.
    struct State : std::string {
        State(const char* name) : std::string(name) {}
        State(std::string name) : std::string(std::move(name)) {}
        State(int32_t id);
    };
    using Args = std::vector<Engine::Value>;

    static void Initialize() {}
    static void Exit();
    // First states, then changes, then what goes back. What fails is logged, and the others go on.
    static void Tick();

    static void AddInitStateQueue(const Ids& uniqueIDs, const State& state, const Args& args = {});
    static void AddChangeStateQueue(const Ids& uniqueIDs, const State& state, const Args& args = {});
    // Back to the state before, if this one is still current then.
    static void AddRevertStateQueue(const Ids& uniqueIDs, const State& current);
};

// Lets a template ask for a state, once: with StateChangeTag, or StateRevertTag to go back.
struct StateRevertTag {};
struct ElementStateComponent {
    int32_t stateID = 0;
    float sustainTime = 0;  // how long it lasts, in seconds
    int32_t relatedTag = 0, relatedID = 0;
    int32_t extraArg1 = -1, extraArg2 = -1, extraArg3 = -1, extraArg4 = -1;
};
class ElementStateAuthoring final : public Authoring {
public:
    int32_t stateID = 0;
    ENGINE_RECORD(ElementStateAuthoring, stateID)
};
class ElementStateSystem final : public Engine::System {
public:
    void Create(Engine::World&) override { Require(Engine::All<ElementStateComponent>()); }
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
