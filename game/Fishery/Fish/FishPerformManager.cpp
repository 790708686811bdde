/*
 * Plays a timed programme of fish for the current area. Awake sorts the table rows of the scene
 * into one queue per area and hooks up the events; Update then performs the rows at the front of
 * the current queue that are due. Since only the front is looked at, the rows of an area must
 * stand in the table by rising ariseTime: a late row holds up those behind it. A pause stops the
 * performing but not the clock, so whatever fell due meanwhile comes in one go afterwards.
 */
#include "game/Fishery/Fish/FishPerformManager.h"

#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/World/Effects/PerformEvents.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Lines/LineManagers.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Manager = FishPerformManager;

constexpr Event<int32_t> ChangeScene{Events::PerformEvent::ChangeScene};
constexpr Event<float, bool> ChangeAriseOffset{Events::PerformEvent::ChangeAriseOffset};

class PerformFish : public JsonAddressManager<PerformFish, Manager::PerformElement> {
    std::string DataFilename() const override { return "PerformFish"; }
};

ENGINE_REGISTER(FishPerformManager, Engine::Component);

// Awake and OnDestroy both go through this one list, so a listener added here is also removed. The
// change is a template because the events differ in their arguments.
template <class F>
void EachListener(F&& change) {
    change(Events::PerformEvent::PauseOn, &Manager::PauseOn);
    change(Events::PerformEvent::PauseOff, &Manager::PauseOff);
    change(Events::PerformEvent::ChangeArea, &Manager::ChangeArea);
    change(ChangeScene, &Manager::ChangeScene);
    change(ChangeAriseOffset, &Manager::ChangeAriseOffset);
}

}  // namespace

void FishPerformManager::Awake() {
    Initialize();
    EachListener([this](auto event, auto method) { EventDispatcher::AddEventListener(event, {this, method}); });
}

void FishPerformManager::OnDestroy() {
    EachListener([this](auto event, auto method) { EventDispatcher::RemoveEventListener(event, {this, method}); });
    Exit();
}

void FishPerformManager::Initialize() {
    m_Queues.clear();
    m_start = Engine::Time::Real();
    PerformFish::Instance().ForEach([&](int32_t, const PerformElement& row) {
        if (row.sceneID == m_Scene) m_Queues[row.areaID].push_back(row);
    });
}

void FishPerformManager::ChangeAriseOffset(float offsetTime, bool discard) {
    // A new offset replaces the old one: 10 and then 20 gives 20, not 30. Zero or less changes
    // nothing. With discard and an offset of 30, rows at 10 and 20 go, while one at exactly 30
    // stays and is due at the next running Update. Only the current area's queue is thinned out.
    if (offsetTime <= 0) return;
    m_AriseOffset = offsetTime;
    auto& queue = m_Queues[m_CurrentArea];
    while (discard && !queue.empty() && queue.front().ariseTime < offsetTime) queue.pop_front();
}

void FishPerformManager::Update() {
    if (m_Pause) return;
    auto& queue = m_Queues[m_CurrentArea];
    // Started 12 seconds ago with an offset of 30, this gives 42, so rows with an ariseTime up to
    // 42 are due.
    const double passed = Engine::Time::Real() - m_start + m_AriseOffset;
    while (!queue.empty() && passed >= queue.front().ariseTime) {
        // Taken out of the queue before it is performed, so the row stays whole even if an event
        // that it triggers thins out this queue.
        const PerformElement due = std::move(queue.front());
        queue.pop_front();
        due.Perform();
    }
}

void FishPerformManager::PerformElement::Perform() const {
    const std::string lineName = RandomUtils::GetRandomElement(StringConverter::ParseList(lineList));
    if (lineName.empty() || classifyID <= 0 || fishCount <= 0 || liveTime <= mc_MinLive || lineSpeed <= 0)
        return LogManager::FormatError(
            "PerformElement( {0} ) perform failed: line={1} classifyID={2} fishCount={3} liveTime={4}", performID,
            lineName, classifyID, fishCount, liveTime);
    const int32_t lines = LineAddressManager::LoadLineCount(lineName);
    if (lines < 1) return;

    const FishManager::FishData fish{.fishType = boid ? FishType::Boid : FishType(fishType),
                                     .classifyID = classifyID,
                                     .currentTime = lineTime,
                                     .liveTime = liveTime,
                                     .serverTime = SynchronizationTimeManager::GetServerTime()};
    // A swarm is one element with fishCount IDs on the line drawn. Single fish get an ID and a
    // line index each, and no index is used twice: 5 fish on a name with 3 lines make 3 fish.
    if (boid)
        FishManager::AddBoid({mc_BoidRadius,
                              fish,
                              {lineSpeed, lineName},
                              UniqueIdentifyManager::GenerateID(fishCount),
                              std::vector<int32_t>(fishCount)});
    else
        for (int32_t i = 0; i < std::min(lines, fishCount); ++i)
            FishManager::AddFish({UniqueIdentifyManager::GenerateID(), 0, fish, {lineSpeed, lineName, i}});

    // Events and arguments belong together by position. Events 7, 0, 9 with arguments a, b trigger
    // 7 with a, skip 0, and trigger 9 with an empty text.
    const auto events = StringConverter::ParseListAny<int32_t>(eventIDs);
    const auto args = StringConverter::ParseList(eventArgs);
    for (size_t i = 0; i < events.size(); ++i)
        if (events[i] > 0)
            PerformEventInfoManager::Instance().TriggerEvent(events[i], i < args.size() ? args[i] : std::string());
}

}  // namespace Varnok
