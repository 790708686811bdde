/*
 * Runs the states of a fish from a table of rows, all through one state class. Entering a state
 * turns its arguments into a Cause and calls the row's Begin, which changes the components and
 * tags of the fish's entity; if Begin refuses, the state is queued to be reverted. Freeze is ended
 * by a timer and poisoning by its system's Update, both by way of the same queue. The state
 * objects are shared by the fish, so what belongs to one fish lives in its element and entity.
 */
#include "game/Fishery/Fish/FishStates.h"

#include <charconv>

#include "engine/Core/Time.h"
#include "engine/Ecs/CommandBuffer.h"
#include "game/Basics/Containers/JsonManagers.h"
#include "game/Basics/Net/KeyValue/NetworkMessageManager.h"
#include "game/Basics/States/InstanceStateMachine.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/Fishery/Fish/Bites.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Swarms/Swarms.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/Rules/States/Freeze.h"
#include "game/World/Effects/EffectSync.h"
#include "game/World/Entities/ElementCommonManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Engine::Entity;
using World = EntityCommonManager;
using Element = ElementCommonManager::Element;

constexpr std::string_view Prefix = "FishStates.";

struct StateEffect {
    int32_t id = 0;
    std::string stateEffect;
    ENGINE_RECORD(StateEffect, id, stateEffect)
};
class StateEffectManager : public JsonAddressManager<StateEffectManager, StateEffect> {
    std::string DataFilename() const override { return "StateEffect"; }
};

float RealTime() {
    return static_cast<float>(Engine::Time::Real());
}

// Why a fish enters a state, as the arguments say it.
struct Cause {
    // The end comes in server time and is kept as a remainder: an end at 120 read at server time
    // 112.5 leaves 7.5 seconds, so a fish that hears of it late is held for less. Without
    // arguments the remainder is 0, which the timed states refuse; a missing tag or verify ID
    // becomes -1.
    explicit Cause(ArgumentList args)
        : Remaining(args.empty() ? 0 : args[0].As<float>() - SynchronizationTimeManager::GetServerTime()),
          Tag(args.size() > 1 ? args[1].As<int32_t>() : -1),
          VerifyID(args.size() > 2 ? args[2].As<int32_t>() : -1) {
        if (args.size() < 4) return;
        const std::string id = args[3].Text();  // a number or a text
        // Text that doesn't begin with a number leaves TargetID at 0, which means no target.
        std::from_chars(id.data(), id.data() + id.size(), TargetID);
    }
    // Moves the end onto the local clock that the components are compared with: 7.5 seconds left
    // at real time 40 give 47.5. The clock is read at each call, but Remaining stays as it was, so
    // this is meant for use right after the Cause is made.
    float EndRealTime() const { return RealTime() + Remaining; }
    // Gives a null entity when there is no ID or no element for it. The states store the ID beside
    // the entity.
    Entity Target() const {
        const auto target = TargetID > 0 ? ElementCommonManager::GetElement(TargetID) : nullptr;
        return target ? target->GetEntity() : Entity();
    }

    float Remaining;  // seconds
    SeatTag Tag;
    int32_t VerifyID;
    int32_t TargetID = 0;
};

void ShowEffect(Entity entity, FishStateID state, float endRealTime) {
    const StateEffect* row = StateEffectManager::Instance().GetData(int32_t(state));
    // Both an empty text and the word "Null" in the table stand for a state without an effect.
    if (row && !row->stateEffect.empty() && row->stateEffect != "Null")
        EffectSyncManager::ShowEffect(row->stateEffect, entity, endRealTime);
}

// Changes a component that the fish has, and adds the tags of the state. A fish without it only keeps the name of the
// state.
template <class Component, class... Tags, class F>
void Turn(Entity entity, F&& change) {
    // Works on a copy that has to be written back. Where the component is missing, the change
    // isn't called at all, so whatever else a caller does inside it doesn't happen either.
    Component component;
    if (!World::QueryComponent(entity, component)) return;
    change(component);
    World::SetComponent(entity, component);
    World::AddTag<Tags...>(entity);
}

// --- How the states begin. False for one that can't: it leads back at once.

bool Freeze(Element& owner, const Cause& cause) {
    const Entity entity = owner.GetEntity();
    if (cause.Remaining <= 0) return false;
    if (entity.IsNull()) return true;
    if (World::HasTag<IgnoreFreezeTag>(entity)) return false;
    // The freeze component may sit on a child, so the search and the writing include the children,
    // while the tags go on the fish's own entity.
    SimpleFreezeComponent freeze;
    if (World::QueryComponentInChildren(entity, freeze)) {
        freeze.freezeTime = cause.Remaining;
        freeze.endRealTime = cause.EndRealTime();
        World::SetComponentInChildren(entity, freeze);
        World::AddTag<FreezeTag, IgnoreMoveTag>(entity);
    }
    // The timer counts whole milliseconds: 2.5 seconds become 2500. It is set even if no freeze
    // component was found, so the state still ends. It holds the entity and the ID by value rather
    // than the owner, which may be gone by then.
    TimerManager::AddTimer(Engine::Truncate<uint32_t>(cause.Remaining * 1000), [entity, id = owner.GetUniqueID()] {
        World::RemoveTag<IgnoreMoveTag>(entity);
        ElementStateManager::AddRevertStateQueue(id, int32_t(FishStateID::Freeze));
    });
    return true;
}

bool Poison(Element& owner, const Cause& cause) {
    const Entity entity = owner.GetEntity();
    if (cause.Remaining <= 0 || entity.IsNull() || World::HasTag<IgnorePoisoningTag>(entity)) return false;
    Turn<PoisoningComponent, PoisoningTag>(entity, [&](PoisoningComponent& poison) {
        // The whole component is written anew except for the interval, which comes from the
        // baking. The elapsed time starts at 0, so the first hit comes one full interval after the
        // poisoning. The values follow the order of the members in PoisoningComponent.
        poison = {cause.Tag, cause.VerifyID, 0, cause.EndRealTime(), poison.intervalTime};
    });
    ShowEffect(entity, FishStateID::Poisoning, cause.EndRealTime());
    return true;
}

bool Chase(Element& owner, const Cause& cause) {
    const Entity entity = owner.GetEntity();
    if (cause.Remaining <= 0 || entity.IsNull()) return false;
    Turn<ChaseBiteComponent, IgnoreMoveTag, IgnoreFreezeTag, IgnoreHitTag, ChaseBiteTag>(
        entity, [&](ChaseBiteComponent& bite) {
            bite.playerTag = cause.Tag;
            bite.selfVerifyID = cause.VerifyID;
            bite.targetUniqueID = cause.TargetID;
            bite.target = cause.Target();
            bite.endRealTime = cause.EndRealTime();
            // Inside the change on purpose: a fish without a ChaseBiteComponent keeps its
            // ClickTag.
            World::RemoveTag<ClickTag>(entity);
        });
    ShowEffect(entity, FishStateID::ChaseBite, cause.EndRealTime());
    return true;
}

bool CountHits(Element& owner, const Cause& cause) {
    if (cause.Remaining <= 0 || !owner.IsLink()) return false;
    // Whose hits they are is noted on the element; the component only holds the count, which
    // starts from 0 at each entry.
    owner.DataSignature(cause.Tag.Wire(), cause.VerifyID);
    Turn<HitCounterComponent, HitCounterTag>(owner.GetEntity(), [](HitCounterComponent& hits) { hits.current = 0; });
    return true;
}

bool Devour(Element& owner, const Cause&) {
    if (owner.GetEntity().IsNull()) return false;
    // This state needs no arguments, so the verify ID is read from the element instead of the
    // cause.
    Turn<DevourBiteComponent, IgnoreMoveTag, DevourBiteTag>(
        owner.GetEntity(), [&](DevourBiteComponent& bite) { bite.selfVerifyID = owner.GetDataVerifyID(); });
    return true;
}

bool Fight(Element& owner, const Cause& cause) {
    const Entity entity = owner.GetEntity();
    if (cause.Remaining <= 0 || entity.IsNull()) return false;
    Turn<SwarmBattleComponent, IgnoreMoveTag, IgnoreFreezeTag, IgnoreHitTag, SwarmBattleTag>(
        entity, [&](SwarmBattleComponent& fight) {
            // The end time only decides whether the fight may begin; it isn't stored in the
            // component. The target's entity may be null here, with its ID still set.
            fight.battleMode = SwarmBattleMode::Target;
            fight.targetUniqueID = cause.TargetID;
            fight.target = cause.Target();
            World::RemoveTag<ClickTag>(entity);
        });
    return true;
}

// --- The states themselves

struct Row {
    FishStateID Id;
    // With fewer arguments than this, Begin isn't called and nothing is reverted: poisoning with
    // two arguments is a state in name only.
    size_t Arguments = 0;  // that it needs to begin
    bool (*Begin)(Element& owner, const Cause& cause) = nullptr;
    void (*End)(Element& owner) = nullptr;
    void (*Return)(Element& owner) = nullptr;  // from another state
};

// Each row carries its own ID, so the order needn't follow the enum. A row with nothing but an ID
// makes a state that is only a name. Freeze alone has the last two functions: one resets the link
// when it is left, the other puts the FreezeTag back when the fish returns to it from another
// state.
const Row Rows[] = {
    {FishStateID::Idle},
    {FishStateID::Move},
    {FishStateID::Hit},
    {FishStateID::Freeze, 1, &Freeze, [](Element& owner) { ElementCommonManager::TriggerLinkReset(owner.GetEntity()); },
     [](Element& owner) { World::AddTag<FreezeTag>(owner.GetEntity()); }},
    {FishStateID::Poisoning, 3, &Poison},
    {FishStateID::Variant},
    {FishStateID::SwarmBattle, 3, &Fight},
    {FishStateID::ChaseBite, 3, &Chase},
    {FishStateID::DevourBite, 0, &Devour},
    {FishStateID::HitCounter, 3, &CountHits},
    {FishStateID::LineAttack},
    {FishStateID::RandomAttack},
    {FishStateID::Hidden},
    {FishStateID::Die},
};

class FishState final : public InstanceState<Element*> {
public:
    explicit FishState(const Row& row) : InstanceState(FishStateConverter::Convert(row.Id)), m_row(row) {}

    void Enter(Element* owner, ArgumentList args) override {
        // Queued rather than reverted on the spot, because the state machine is still in the
        // middle of entering this state.
        if (owner && m_row.Begin && args.size() >= m_row.Arguments && !m_row.Begin(*owner, Cause(args)))
            ElementStateManager::AddRevertStateQueue(owner->GetUniqueID(), Name());
    }
    void Exit(Element* owner) override {
        if (owner && m_row.End) m_row.End(*owner);
    }
    void Revert(Element* owner) override {
        if (owner && m_row.Return) m_row.Return(*owner);
    }

private:
    const Row& m_row;
};

// Made once, at the first call. Initialize and Exit must see the same objects, so that what is
// unregistered is what was registered.
const std::vector<Engine::Ref<FishState>>& States() {
    static const std::vector<Engine::Ref<FishState>> states = [] {
        std::vector<Engine::Ref<FishState>> all;
        for (const Row& row : Rows) all.push_back(Engine::Make<FishState>(row));
        return all;
    }();
    return states;
}

ENGINE_REGISTER(PoisoningAuthoring, Authoring);
// Baking adds the component but not the tag: the fish can be poisoned, but isn't yet. Without this
// component, Poison finds nothing to change.
const Engine::Baker<PoisoningAuthoring> PoisoningBaker([](const PoisoningAuthoring& from, Engine::World& world,
                                                          Entity to) {
    world.Add(to, PoisoningComponent{.intervalTime = from.intervalTime});
});

}  // namespace

std::string FishStateConverter::Convert(int32_t id) {
    const std::string name = Engine::ToText(FishStateID(id));
    // Die is the upper bound, so it has to stay last in the enum. 3 gives "FishStates.Freeze",
    // while -1 and 99 give "FishStates.Move".
    const bool exists = id >= 0 && id <= int32_t(FishStateID::Die);
    return std::string(Prefix) + (exists ? name : "Move");
}

int32_t FishStateConverter::Convert(std::string_view name) {
    // The prefix is required. "FishStates.Freeze" gives 3, but a bare "Freeze" isn't looked up by
    // its own text and ends as Move.
    const bool named = name.starts_with(Prefix);
    const auto id = EnumNamesOf(FishStateID()).Value(named ? name.substr(Prefix.size()) : std::string_view());
    return static_cast<int32_t>(id.value_or(int32_t(FishStateID::Move)));
}

void FishStateSet::Initialize() {
    for (const auto& state : States()) InstanceStateFactory<Element*>::Instance().RegisterState(state);
}

void FishStateSet::Exit() {
    for (const auto& state : States()) InstanceStateFactory<Element*>::Instance().UnregisterState(state);
}

void PoisoningSystem::Update(Engine::World& world) {
    static const Engine::Query poisoned =
        Engine::All<UniqueIDComponent, Engine::LocalTransform, PoisoningComponent, PoisoningTag>()
            .None<RemoveTag, IgnorePoisoningTag>();
    // The tag is taken off at the end of the simulation step, so the set of poisoned fish doesn't
    // change under the loop.
    Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
    const float now = RealTime();
    for (const Entity fish : world.Entities(poisoned)) {
        auto& poison = world.Get<PoisoningComponent>(fish);
        const int32_t id = world.Get<UniqueIDComponent>(fish).identify;
        // Looked at before the owner is, so that the poison of other players ends here as well.
        if (now >= poison.endRealTime) {
            commands.Remove<PoisoningTag>(fish);
            ElementStateManager::AddRevertStateQueue(id, int32_t(FishStateID::Poisoning));
            continue;
        }
        // Only the player whose poison it is strikes and sends the hit; otherwise each client that
        // shows the fish would report it.
        if (!poison.IsSelf()) continue;
        poison.elapsedTime += world.Delta();
        if (poison.elapsedTime < poison.intervalTime) continue;
        // Set to 0, not lowered by the interval, so the excess is lost and an update brings at
        // most one hit per fish. With an interval of 0.5 and steps of 0.2 the hits come at 0.6 and
        // 1.2.
        poison.elapsedTime = 0;
        ElementHitManager::Hit(fish);
        NetworkMessageManager::SendHit(0, poison.verifyID, id, world.Get<Engine::LocalTransform>(fish).Position);
    }
}

}  // namespace Varnok
