/*
 * Builds swarms as entities that hold a group of cells, with a leader component for those that
 * follow a line. The makers of such swarms check their input and go through SetOut, which finds
 * the place on the line and then asks FindPrototype for the fish to copy; that may answer at once
 * or in a later callback. Swarms that fly at a target skip the line and get a SwarmGroupComponent.
 * A boss's helpers are first stored by AddTargetElement and then let out in portions by
 * CooperateBossBehavior, which does nothing for an owner not stored.
 */
#include "engine/Ecs/Baking.h"
#include "game/Basics/Assets/AddressCacheManager.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Fish/FishLines.h"
#include "game/Fishery/Swarms/Boids.h"
#include "game/Fishery/Swarms/SwarmGroups.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Entities/UniqueIdentifyManager.h"
#include "game/World/Simulation/DataStorers.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/EntityConvertManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

// The fish that come as swarms.
namespace Varnok {
namespace {

using Engine::Any, Engine::Entity, Engine::Ref, Engine::SceneObject, Engine::Vector2, Engine::Vector3, Engine::World;
using BoidElement = FishManager::BoidElement;

// Of a kind of fish: one that the scene has brought, or one of its own, made from its template.
using Prototyped = std::function<void(World& world, Entity prototype, const SceneObject* source)>;
// Calls back at once if the scene has a prototype, otherwise when the template has come, so a
// callback must hold what it needs by value. The name in who is kept as a bare pointer and has to
// outlive the wait; the callers here pass literals. A null source tells the callback that the
// prototype is the scene's.
void FindPrototype(int32_t kind, const char* who, const Prototyped& found) {
    bool exist;
    const Entity prototype = EntityConvertCacheManager::GetEntity(kind, exist);
    if (exist) return found(EntityWorldManager::World(), prototype, nullptr);
    AddressCacheManager::OriginCache(kind, [=](const Ref<SceneObject>& source) {
        if (!source) return LogManager::FormatError("{0} {1} failed: game object is null!", who, kind);
        World& world = EntityWorldManager::World();
        // Each call that gets here bakes a prototype of its own and doesn't put it in the cache.
        found(world, Engine::Bake(world, *source, true), source.Get());
    });
}

// On its way along a line, behind a leader, or each fish by itself.
void SetOut(const char* who, int32_t kind, const FishManager::LineData& line, float passed, bool led,
            BoidLeaderComponent leader, BoidGroupComponent group) {
    // No start on the line, no swarm. This comes before the prototype is looked for, so nothing
    // has been made that would need clearing up.
    const auto start = FishLines::FindStart(line, passed, who);
    if (!start) return;
    leader.index = start->Place.Index;
    leader.time = LineMoveManager::CalculateInitialTime(leader.mode, passed);
    leader.speed = line.lineSpeed;
    // The last point of the line is where the swarm ends, so the line needs at least one point.
    leader.endPosition = start->Line->GetPoints().back();
    leader.blob = start->Line;
    group.initialPosition = start->Place.Position;
    group.classifyID = kind;
    FindPrototype(kind, who, [=](World& world, Entity prototype, const SceneObject* source) {
        // The captured values are const in here, so what is only known now goes into copies.
        BoidLeaderComponent own = leader;
        // The leader's target is an entity with just this tag. The tag is also in the query of
        // ClearBoid, so it is cleared along with the swarm.
        if (led) own.leadEntity = world.Create(Engine::TypesOf<BoidTargetTag>());
        BoidGroupComponent cells = group;
        cells.cellEntity = prototype;
        // Tells a prototype made for this swarm alone from the one it shares with the scene, which
        // others may still be copying.
        cells.ownsCell = source != nullptr;
        const Entity entity = world.Create();
        world.Add(entity, own);
        world.Add(entity, cells);
        // Counted only once the swarm exists, so a template that fails to load adds nothing.
        FishManager::AccumulationFishCount(cells.cellCount);
    });
}

// The end is in server time, counted from now: at 100 with a liveTime of 20 it is 120. The IDs and
// values are copied into shared properties, because the swarm may be made after the caller's
// element is gone.
BoidGroupComponent CellsOf(const BoidElement& element) {
    return {.bossTarget = element.fishData.fishType == FishType::BossTarget,
            .cellCount = element.Count(),
            .overTime = SynchronizationTimeManager::GetServerTime() + element.fishData.liveTime,
            .initialRadius = element.radius,
            .properties =
                std::make_shared<BoidGroupProperties>(BoidGroupProperties{element.uniqueIDs, element.fishValues})};
}

using TargetElement = FishManager::TargetElement;
Engine::OrderedMap<int32_t, TargetElement>& ms_TargetElements = PerBattle();

// One of these tags is enough to count as swarming. What already bears a RemoveTag is left out, so
// it isn't removed a second time.
const Engine::Query& Swarming() {
    static const Engine::Query swarming =
        Any<BoidTag, BoidFocusTag, BoidFocusFastTag, BoidScatterTag, BoidScatterFastTag, BoidTargetTag>()
            .None<RemoveTag>();
    return swarming;
}

ENGINE_REGISTER(ExhibitionFishBoid, Engine::Component);

}  // namespace

void FishManager::CreatePerformBoid(const BoidElement& element) {
    if (FishLines::Check(element, "Boid") && !element.lineData.lineName.empty())
        SetOut("Boid", element.fishData.classifyID, element.lineData, element.fishData.currentTime, false, {},
               CellsOf(element));
}

void FishManager::AddToolBoid(int32_t count, float radius, const FishData& fishData, const LineData& lineData) {
    // A swarm needs at least two fish; for fewer, nothing is made and no IDs are used up.
    if (count > 1)
        CreateBoid({radius, fishData, lineData, UniqueIdentifyManager::GenerateID(count), std::vector<int32_t>(count)});
}

void FishManager::ClearBoid() {
    ElementRemoveManager::RelatedRemove(Swarming());
}

// --- To look at

void FishManager::CreateExhibitionBoid(int32_t classifyID, const LineData& line, int32_t count, float radius,
                                       bool loop) {
    if (ms_Ignore) return;
    if (classifyID <= 0 || line.lineName.empty() || count <= 0)
        return LogManager::FormatError(
            "Exhibition boid parameter is invalid: classifyID={0} count={1} radius={2} "
            "line={3}",
            classifyID, count, radius, line.lineName);
    // Starts at time 0 of the line and behind a leader. It gets no unique IDs, no fish values and
    // no end time, as it is only there to be looked at.
    SetOut("Exhibition boid", classifyID, line, 0, true, {.loop = loop}, {.cellCount = count, .initialRadius = radius});
}

void ExhibitionFishBoid::Start() {
    if (m_ClassifyID >= 1 && !m_LineName.empty() && m_Count >= 1)
        m_TimerID = TimerManager::AddTimer(m_ShowDelay, {this, &ExhibitionFishBoid::Show});
}
void ExhibitionFishBoid::Show() {
    // The timer has run, so its ID is forgotten and OnDestroy doesn't ask for its removal.
    m_TimerID = 0;
    FishManager::CreateExhibitionBoid(m_ClassifyID, {m_LineSpeed, m_LineName}, m_Count, m_InitialRadius, m_Loop);
}
void ExhibitionFishBoid::OnDestroy() {
    TimerManager::RemoveTimer(m_TimerID);
    // Takes away whatever the swarm query finds, not just the swarm that this component has shown.
    FishManager::ClearBoid();
}

// --- Who helps a boss

void FishManager::AddTargetElement(const TargetElement& element) {
    if (element.OwnerID <= 0)
        return LogManager::FormatError("Add target element parameter is invalid: ownerID={0}", element.OwnerID);
    if (ms_TargetElements.contains(element.OwnerID))
        LogManager::FormatWarning("Repeat to add target element: {0}", element.OwnerID);
    // A second element for the same owner replaces the first after the warning, and with it the
    // count of those released.
    ms_TargetElements[element.OwnerID] = element;
}

void FishManager::CooperateBossBehavior(int32_t ownerID, int32_t divisor, float radius, float liveTime) {
    TargetElement* element = ms_TargetElements.Find(ownerID);
    if (!element || divisor <= 0 || radius <= 0) return;
    size_t total = 0;
    for (const TargetData& target : element->Targets) total += target.UniqueIDs.size();
    // Each call lets out the same share of the whole, rounded down: 10 helpers with a divisor of 3
    // come as 3, 3, 3 and 1, and then no more. A divisor above the total lets out none.
    size_t wanted = total / static_cast<size_t>(divisor), passed = 0;
    for (const TargetData& target : element->Targets) {
        // Released counts over all targets together, and the clamp turns it into a place within
        // this one. Take targets of 4 and 6 with 3 already out and 3 wanted: the first begins at 3
        // and gives 1, which makes Released 4; the second then begins at 0 and gives 2.
        const size_t begin = std::clamp(element->Released, passed, passed + target.UniqueIDs.size()) - passed;
        const size_t count = std::min(target.UniqueIDs.size() - begin, wanted);
        // Has to come before the continue, or a target that gives nothing would shift the places
        // of those behind it.
        passed += target.UniqueIDs.size();
        if (count == 0) continue;
        const auto first = target.UniqueIDs.begin() + static_cast<ptrdiff_t>(begin);
        CreateTargetBoid({radius,
                          {.fishType = FishType::BossTarget,
                           .classifyID = target.ClassifyID,
                           .liveTime = liveTime,
                           .serverTime = element->ServerTime},
                          {target.LineSpeed, target.LineName},
                          {first, first + static_cast<ptrdiff_t>(count)},
                          std::vector<int32_t>(count)});
        element->Released += count;
        wanted -= count;
    }
}

// Unlike the swarms of CreatePerformBoid, these follow a leader with a target entity.
void FishManager::CreateTargetBoid(const BoidElement& element) {
    if (!ms_Ignore && FishLines::Check(element, "Target boid") && !element.lineData.lineName.empty())
        SetOut("Target boid", element.fishData.classifyID, element.lineData, element.fishData.currentTime, true, {},
               CellsOf(element));
}

// --- Who flies at a target

void FishManager::CreateEffectBoid(const EffectData& effect) {
    if (ms_Ignore) return;
    if (effect.classifyID <= 0 || effect.uniqueID <= 0 || effect.verifyID <= 0 || effect.count <= 0
        || effect.radius <= 0 || effect.liveTime <= 0)
        return LogManager::FormatError("EffectBoid parameter is invalid: {0} {1} {2} {3}", effect.classifyID,
                                       effect.uniqueID, effect.verifyID, effect.count);
    // The effect is captured as a copy, since the template may arrive after the caller's data is
    // gone.
    FindPrototype(effect.classifyID, "EffectBoid", [effect](World& world, Entity prototype, const SceneObject* source) {
        // The switches and ranges are read from the template, so with a prototype from the scene
        // there are none: both flags are then false and the time is 2 to 15.
        const auto switches = source ? source->GetComponent<BooleanDataStorer>() : nullptr;
        const auto ranges = source ? source->GetComponent<RangeDataStorer>() : nullptr;
        if (switches) switches->Initialize();
        Vector2 gentlyTime;
        if (ranges) ranges->Initialize();
        // The default also applies if the storer is there but has no "Gently" range.
        if (!ranges || !ranges->FindData("Gently", gentlyTime)) gentlyTime = {2, 15};
        // No leader and no line here: the swarm has a start and a target position instead, and its
        // end is again in server time.
        world.Add(world.Create(),
                  SwarmGroupComponent{.disperse = switches && switches->FindIdentifier("Disperse"),
                                      .gently = switches && switches->FindIdentifier("Gently"),
                                      .playerTag = effect.tag.Wire(),
                                      .uniqueID = effect.uniqueID,
                                      .cellCount = effect.count,
                                      .overTime = SynchronizationTimeManager::GetServerTime() + effect.liveTime,
                                      .initialRadius = effect.radius,
                                      .gentlyTime = gentlyTime,
                                      .initialPosition = effect.initialPos,
                                      .targetPos = effect.targetPos,
                                      .cellEntity = prototype,
                                      .ownsCell = source != nullptr,
                                      .classifyID = effect.classifyID});
    });
}

}  // namespace Varnok
