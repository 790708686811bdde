/*
 * Turns announced fish into entities on their lines, keeps their count, and removes them again.
 * AddFish and AddBoid check an element and put it into a locked queue; Tick takes at most one fish
 * and one swarm from there, with their times brought up to date, and creates them. The ignore flag
 * is asked both when an element is announced and when it is created, but not for those of a show.
 * While a scene loads, Tick also reports the step as done once both queues are empty.
 */
#include "game/Fishery/Fish/FishManager.h"

#include <deque>

#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Fishery/Fish/FishLines.h"
#include "game/Fishery/Fish/FishTags.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Effects/TimePerformManager.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Scenes/Progress/ProgressController.h"
#include "game/World/Simulation/AutoRemoval.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"
#include "game/World/Trajectories/LineMoves.h"

namespace Varnok {
namespace {

using Engine::All, Engine::Any, Engine::Entity, Engine::World;
using FishData = FishManager::FishData;

// What has been announced. The first one comes as soon as it is due; one that isn't yet goes to the end.
template <class Element>
class Queue {
public:
    void Add(const Element& element) {
        const std::lock_guard lock(m_lock);
        m_waiting.push_back(element);
    }
    void Clear() {
        const std::lock_guard lock(m_lock);
        m_waiting.clear();
    }
    bool IsEmpty() {
        const std::lock_guard lock(m_lock);
        return m_waiting.empty();
    }
    // Looks at one element at most. An empty result can mean that nothing waits, that the first
    // isn't due yet, or that its time is over, so it doesn't tell whether the queue is empty;
    // IsEmpty does.
    std::optional<Element> TakeDue() {
        const std::lock_guard lock(m_lock);
        if (m_waiting.empty()) return {};
        Element first = std::move(m_waiting.front());
        m_waiting.pop_front();
        FishData& times = first.fishData;
        const float passed = SynchronizationTimeManager::GetServerTime() - times.serverTime;
        if (passed < 0) {
            // Moved to the end so that it doesn't hold up those behind it. With two such elements
            // in front, one that is due comes at the third call.
            m_waiting.push_back(std::move(first));
            return {};
        }
        // Counts the wait as time on the way. Announced for 100 with currentTime 2 and liveTime
        // 30, and taken at 104, it has 6 and 26. serverTime stays as it was, so this must be done
        // just once for an element.
        times.currentTime += passed;
        times.liveTime -= passed;
        if (times.liveTime > 0) return first;
        return {};  // it would have left by now
    }

private:
    std::mutex m_lock;
    std::deque<Element> m_waiting;
};

Queue<FishManager::FishElement> s_fish;
Queue<FishManager::BoidElement> s_boids;
bool s_loading = false;  // the scene waits until all that are announced so far have come

void SetOut(World& world, Entity fish, const FishManager::LineData& line, const LineUtils::Start& start) {
    // Place and direction come from the line, while the scale of the prototype is kept.
    world.Get<Engine::LocalTransform>(fish) = {start.Place.Position, world.Get<Engine::LocalTransform>(fish).Scale,
                                               start.Place.Rotation};
    // The move begins at the point that the fish has reached by now, not at the start of the line,
    // so one that comes late is where it should be.
    world.Add(fish,
              LineMoveComponent{{.index = start.Place.Index, .time = Engine::Time::Real(), .clipBlob = start.Line}});
    SpeedComponent speed{.currentTurn = 4, .currentRate = 1, .baseTurn = 4};
    // A prototype with a speed of its own keeps its turn and rate; the speed of the move comes
    // from the line in either case.
    if (const auto* own = world.Find<SpeedComponent>(fish)) speed = *own;
    speed.currentMove = speed.baseMove = line.lineSpeed;
    world.Add(fish, speed);
    world.Add<LineOnceTag>(fish);
}

// The living fish of these ids.
int32_t CountLiving(const std::vector<int32_t>& uniqueIDs) {
    return static_cast<int32_t>(std::ranges::count_if(uniqueIDs, [](int32_t id) {
        const auto element = ElementCommonManager::GetElement(id);
        // An id without an element, or one whose entity is dying or being removed, doesn't count.
        return element && UnitOperations::IsSatisfyEntity(element->GetEntity(), FishManager::FishDesc());
    }));
}

// The fish of a show. They come also while fish are ignored.
[[maybe_unused]] const bool s_filled = TimePerformManager::CreateFish.Fill(
    [](const TimePerformManager::Element& element, const std::vector<int32_t>& ids) {
        // serverTime stays 0 here, which does no harm, since these fish don't pass through the
        // queue that reckons with it.
        const FishData fish{.classifyID = element.classifyID, .liveTime = element.liveTime};
        const FishManager::LineData line{element.lineSpeed, element.lineName};
        // A swarm is valid only with as many values as ids, so it gets a zero for each fish.
        if (ids.size() == 1)
            FishManager::CreatePerformFish({ids.front(), 0, fish, line});
        else
            FishManager::CreatePerformBoid({element.radius, fish, line, ids, std::vector<int32_t>(ids.size())});
    });

}  // namespace

std::optional<LineUtils::Start> FishLines::FindStart(const FishManager::LineData& line, float passed, const char* who) {
    if (LineAddressManager::ExistLine(line.lineName, line.lineIndex))
        return LineUtils::FindLinePoints(line.lineName, line.lineIndex, line.lineSpeed, passed, false);
    LogManager::FormatError("{0} line {1} index {2} was not found!", who, line.lineName, line.lineIndex);
    return {};
}

std::string FishManager::FishData::Text() const {
    return Engine::Format("fish( {0}-{1}-{2} ) time( {3}-{4}-{5} )", classifyID, fishType, behaviorType, currentTime,
                          liveTime, serverTime);
}
std::string FishManager::LineData::Text() const {
    return lineName.empty() ? "Null" : Engine::Format("line( {0}-{1} )", lineName, lineSpeed);
}
std::string FishManager::FishElement::Text() const {
    return Engine::Format("F( {0}-{1} ) {2} {3}", uniqueID, fishValue, fishData.Text(), lineData.Text());
}
std::string FishManager::BoidElement::Text() const {
    return Engine::Format("B( {0}-{1}-{2} ) {3} {4}", Count(), fishValues.size(), radius, fishData.Text(),
                          lineData.Text());
}

void FishManager::Initialize() {
    RemovalRegistrations::Get().DecreaseFish = &DecreaseFishCount;
    EventDispatcher::AddEventListener(FisheryEvents::BossAwait, &CreateAwaitBoss);
    EventDispatcher::AddEventListener(FisheryEvents::BossCooperate, &CooperateBossBehavior);
    s_loading = false;
    // The step is merely noted when the progress reaches it; Tick completes it.
    if (const auto progress = ProgressController::Instance())
        progress->Register([](int32_t, int32_t) { s_loading = true; });
}

void FishManager::Exit() {
    EventDispatcher::RemoveEventListener(FisheryEvents::BossAwait, &CreateAwaitBoss);
    EventDispatcher::RemoveEventListener(FisheryEvents::BossCooperate, &CooperateBossBehavior);
    Clear();
}

void FishManager::Clear() {
    ClearQueue();
    ClearAllFish();
    // Set outright, without counting what was removed. Should a decrease still follow,
    // DecreaseFishCount stops at zero.
    ms_FishCount = 0;
}

void FishManager::ClearQueue() {
    s_fish.Clear();
    s_boids.Clear();
}

void FishManager::Tick() {
    if (const auto due = s_fish.TakeDue()) CreateFish(*due);
    if (const auto due = s_boids.TakeDue()) CreateBoid(*due);
    // An element that isn't due yet keeps its queue filled, so loading waits for that one too.
    // Clearing the flag before Step makes sure that the step is reported once.
    if (!s_loading || !s_fish.IsEmpty() || !s_boids.IsEmpty()) return;
    s_loading = false;
    if (const auto progress = ProgressController::Instance()) progress->Step();
}

void FishManager::AddFish(const FishElement& element) {
    if (!FishLines::Check(element, "Add fish")) return;
    // What is announced while fish are ignored is dropped, not kept for later.
    if (ms_Ignore) return LogManager::FormatDebug("Ignore add fish: {0}", element.fishData.classifyID);
    s_fish.Add(element);
}

void FishManager::AddBoid(const BoidElement& element) {
    if (!FishLines::Check(element, "Add boid")) return;
    if (ms_Ignore) return LogManager::FormatDebug("Ignore add boid: {0}", element.fishData.classifyID);
    s_boids.Add(element);
}

void FishManager::CreateFish(const FishElement& element) {
    // Asked again, because ignoring may have been turned on while the element waited in the queue.
    if (ms_Ignore) return LogManager::FormatDebug("Ignore create fish: {0}", element.fishData.classifyID);
    CreatePerformFish(element);
}

void FishManager::CreateBoid(const BoidElement& element) {
    if (ms_Ignore) return LogManager::FormatDebug("Ignore create boid: {0}", element.fishData.classifyID);
    CreatePerformBoid(element);
}

void FishManager::CreatePerformFish(const FishElement& element) {
    if (!FishLines::Check(element, "Fish")) return;
    const FishData& data = element.fishData;
    std::optional<LineUtils::Start> start;
    // A fish without a line name is created all the same, but SetOut isn't called for it. One
    // whose line is named but not found doesn't come at all.
    if (!element.lineData.lineName.empty()
        && !(start = FishLines::FindStart(element.lineData, data.currentTime, "Fish")))
        return;
    // The callback refers to the element and to `start` on this stack, so it relies on being run
    // before this method returns.
    EntityConvertCacheManager::InstantiateCache(data.classifyID, [&](World& world, Entity fish) {
        if (data.fishType == FishType::Boss) {
            EventDispatcher::TriggerEvent(FisheryEvents::BossInvade, data.classifyID);
            EventDispatcher::TriggerEvent(Events::AudioEvent::PlayMusic, data.classifyID);
        }
        world.Add(fish, UniqueIDComponent{element.uniqueID});
        world.Add<IdentifyRegisterTag>(fish);
        world.Add(fish, BoidClassifyComponent{data.classifyID, element.fishValue});
        // An end on the server's clock. As the queue has already taken off the wait, a late fish
        // still leaves on time: 26 seconds left at 104 give 130, the same as 30 from 100.
        world.Add(fish, TimeToLiveComponent{SynchronizationTimeManager::GetServerTime() + data.liveTime});
        if (start) SetOut(world, fish, element.lineData, *start);
        // Counted in the callback, so that a fish for which it isn't run doesn't raise the count.
        ++ms_FishCount;
    });
}

void FishManager::AddToolFish(const FishData& fishData, const LineData& lineData) {
    // The fish gets a drawn id and no value, and skips the queue, so its serverTime has no effect.
    // The flag is asked here as well, which spares the log the line that CreateFish would write.
    if (!ms_Ignore) CreateFish({Engine::SharedRandom().Int(1100000000, 2147483647), 0, fishData, lineData});
}

bool FishManager::IsFish(Entity entity) {
    return EntityCommonManager::HasTag<FishTag>(entity);
}

const Engine::Query& FishManager::FishDesc() {
    static const Engine::Query living = All<FishTag>().None<DieTag, RemoveTag>();
    return living;
}

void FishManager::RemoveFish(const std::vector<int32_t>& uniqueIDs, const DieEventExtraArg& arg) {
    // Has to come before Die: CountLiving leaves out fish that carry DieTag, so counting
    // afterwards could miss the very ones that are meant.
    DecreaseFishCount(CountLiving(uniqueIDs));
    if (arg == DieEventExtraArg())
        ElementDieManager::Die(uniqueIDs);
    else
        ElementDieManager::Die(uniqueIDs, arg);
}

void FishManager::ClearAllFish() {
    // Takes in entities with BoidTargetTag, even if they aren't fish themselves. Unlike
    // RemoveFish, this doesn't lower the count itself.
    ElementRemoveManager::RelatedRemove(Any<FishTag, BoidTargetTag>().None<RemoveTag>());
}

void FishManager::ClearFish() {
    ElementRemoveManager::RelatedRemove(
        Any<SmallFishTag, MiddleFishTag, BigFishTag, SpecialFishTag>().None<RemoveTag>());
}

void FishManager::OutsideClearNoPerformFish() {
    ElementRemoveManager::RelatedRemove(All<FishTag>().None<RemoveTag, PerformFishTag>());
}

void FishManager::Ignore(bool ignore, const char* state) {
    // Fish that are already swimming stay. Those still queued are dropped if they are taken as due
    // while the flag is on; those that become due after it is off again come as usual.
    ms_Ignore = ignore;
    LogManager::FormatInfo("FishManager ignore {0}", state);
}

}  // namespace Varnok
