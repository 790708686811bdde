/*
 * Gathers requests to put elements into a state, from callers and from entity tags, and passes
 * them on to ElementCommonManager in Tick. First states, changes and reverts wait in three queues,
 * each with a lock of its own; callers append, and Tick empties the queues one after the other.
 * ElementStateSystem turns a tag on an entity into such a request and takes the tag off, so that
 * one tag gives one request.
 */
#include "game/Fishery/Fish/ElementStateManager.h"

#include <deque>
#include <mutex>

#include "game/Fishery/Fish/FishStates.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Args = ElementStateManager::Args;

struct Request {
    int32_t UniqueID;
    std::string State;
    std::shared_ptr<const Args> Arguments;
};

// What is asked for while it runs is done, too.
class Queue {
public:
    // The ids of one call share a single constant copy of the arguments, made before the lock is
    // taken. Ids of zero or below are passed over without a word in the log: {5, 0, 7} leaves two
    // requests.
    void Add(const std::vector<int32_t>& ids, const std::string& state, const Args& args) {
        if (state.empty()) return;
        const auto shared = std::make_shared<const Args>(args);
        const std::lock_guard lock(m_lock);
        for (const int32_t id : ids)
            if (id > 0) m_requests.push_back({id, state, shared});
    }
    template <class F>
    void Run(F&& apply) {
        // Take holds the lock just long enough to remove one request, so apply runs unlocked and
        // can add to this very queue without a deadlock.
        while (const auto request = Take()) {
            // The request has left the queue already, so one that throws is not tried again.
            try {
                apply(*request);
            } catch (const std::exception& e) {
                LogManager::FormatExcept(e, "ElementStateManager {0} -> {1}", request->UniqueID, request->State);
            }
        }
    }
    void Clear() {
        const std::lock_guard lock(m_lock);
        m_requests.clear();
    }

private:
    std::optional<Request> Take() {
        const std::lock_guard lock(m_lock);
        if (m_requests.empty()) return {};
        Request first = std::move(m_requests.front());
        m_requests.pop_front();
        return first;
    }

    std::mutex m_lock;
    std::deque<Request> m_requests;
};

Queue s_first, s_change, s_revert;

ENGINE_REGISTER(ElementStateAuthoring, Authoring);
const Engine::Baker<ElementStateAuthoring> ElementStateBaker([](const ElementStateAuthoring& from, Engine::World& world,
                                                                Engine::Entity to) {
    world.Add(to, ElementStateComponent{.stateID = from.stateID});
});

}  // namespace

ElementStateManager::State::State(int32_t id) : std::string(FishStateConverter::Convert(id)) {}

void ElementStateManager::Exit() {
    for (Queue* queue : {&s_first, &s_change, &s_revert}) queue->Clear();
}

void ElementStateManager::Tick() {
    s_first.Run(
        [](const Request& to) { ElementCommonManager::InitElementState(to.UniqueID, to.State, *to.Arguments); });
    s_change.Run(
        [](const Request& to) { ElementCommonManager::ChangeElementState(to.UniqueID, to.State, *to.Arguments); });
    // The state is compared now and not when the request was made: if the element has gone from A
    // to B in the meantime, a request to revert A does nothing, and B stays.
    s_revert.Run([](const Request& from) {
        if (ElementCommonManager::IsCurrentState(from.UniqueID, from.State))
            ElementCommonManager::RevertElementState(from.UniqueID);
    });
}

void ElementStateManager::AddInitStateQueue(const Ids& uniqueIDs, const State& state, const Args& args) {
    s_first.Add(uniqueIDs, state, args);
}
void ElementStateManager::AddChangeStateQueue(const Ids& uniqueIDs, const State& state, const Args& args) {
    s_change.Add(uniqueIDs, state, args);
}
void ElementStateManager::AddRevertStateQueue(const Ids& uniqueIDs, const State& current) {
    s_revert.Add(uniqueIDs, current, {});
}

void ElementStateSystem::Update(Engine::World& world) {
    // An entity with both tags matches neither of the two narrower queries: nothing is queued for
    // it, and both tags stay on.
    static const Engine::Query all = Engine::All<ElementStateComponent, UniqueIDComponent>().None<RemoveTag, DieTag>(),
                               changing = all.All<StateChangeTag>().None<StateRevertTag>(),
                               reverting = all.All<StateRevertTag>().None<StateChangeTag>();
    const float now = SynchronizationTimeManager::GetServerTime();
    for (const Engine::Entity entity : world.Entities(changing)) {
        const auto& to = world.Get<ElementStateComponent>(entity);
        // The component holds a duration, but the first argument is an end on the server's clock:
        // 3 seconds asked for at 120 become 123.
        ElementStateManager::AddChangeStateQueue(world.Get<UniqueIDComponent>(entity).identify, to.stateID,
                                                 {to.sustainTime + now, to.relatedTag, to.relatedID, to.extraArg1,
                                                  to.extraArg2, to.extraArg3, to.extraArg4});
        // With the tag left on, the next update would queue the same change again, with a later
        // end.
        world.Remove<StateChangeTag>(entity);
    }
    for (const Engine::Entity entity : world.Entities(reverting)) {
        ElementStateManager::AddRevertStateQueue(world.Get<UniqueIDComponent>(entity).identify,
                                                 world.Get<ElementStateComponent>(entity).stateID);
        world.Remove<StateRevertTag>(entity);
    }
}

}  // namespace Varnok
