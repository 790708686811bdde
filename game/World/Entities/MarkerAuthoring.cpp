/*
 * Bakes marker components into tags, lets components come or go after a delay, and starts the
 * timeline of an object partway through. A delayed change has two halves: the baker sets up the
 * first state at once, and a timer later does the opposite through EntityCommonManager.
 */
#include "game/World/Entities/MarkerAuthoring.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Timers/TimerManager.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/DirectionComponents.h"

namespace Varnok {
namespace {

using Engine::ComponentTypes, Engine::Entity, Engine::World;

ENGINE_REGISTER(ClickAuthoring, Authoring);
ENGINE_REGISTER(IgnoreSelfAuthoring, Authoring);
ENGINE_REGISTER(IgnoreSendAuthoring, Authoring);
ENGINE_REGISTER(InterlayerAuthoring, Authoring);
ENGINE_REGISTER(MoveForwardAuthoring, Authoring);
ENGINE_REGISTER(DelayComponentTypesAuthoring, Authoring);
ENGINE_REGISTER(InstancedEventTrigger, Engine::Component);

const TagBaker<ClickAuthoring, ClickTag> ClickBaker;
const TagBaker<IgnoreSelfAuthoring, IgnoreSelfTag> IgnoreSelfBaker;
const TagBaker<IgnoreSendAuthoring, IgnoreSendTag> IgnoreSendBaker;
const TagBaker<InterlayerAuthoring, InterlayerTag> InterlayerBaker;
const TagBaker<MoveForwardAuthoring, MoveForwardTag> MoveForwardBaker;

const Engine::Baker<DelayComponentTypesAuthoring> DelayComponentTypesBaker([](const DelayComponentTypesAuthoring& from,
                                                                              World& world, Entity to) {
    if (from.delay == 0 || from.types.empty()) return;
    from.firstAdd ? world.Add(to, from.types) : world.Remove(to, from.types);
    const auto change = from.firstAdd ? &EntityCommonManager::RemoveComponents : &EntityCommonManager::AddComponents;
    // The timer holds its own copy of the list and doesn't refer back to the authoring object.
    TimerManager::AddTimer(from.delay, [to, change, types = from.types] { change(to, types); });
});

}  // namespace

void DelayComponentTypesAuthoring::SetDelayTime(float seconds) {
    // 0.25 seconds become 250. Less than a millisecond becomes 0, for which the baker does
    // nothing.
    delay = Engine::Truncate<uint32_t>(seconds * 1000);
}

void InstancedEventTrigger::Awake() {
    if (!m_Director) m_Director = Object().GetComponent<Engine::TimelinePlayer>();
    if (!m_Director) return;
    m_Director->Pause();
    if (m_TLRealTime) m_Director->InRealTime = true;
}

void InstancedEventTrigger::Trigger(float currentTime, float totalTime) {
    // The negated comparison also turns away NaN. A time at the end, such as 3 of 3 seconds,
    // starts nothing.
    if (!m_Director || !(currentTime < totalTime)) return;
    m_Director->Time = currentTime;
    m_Director->Play();
}

}  // namespace Varnok
