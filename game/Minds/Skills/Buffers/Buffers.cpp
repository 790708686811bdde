/*
 * Keeps the timers and triggers of a buffer in two lists, so that Clear can end all that Repeat,
 * After and Listen began. FollowingBuffer builds on Repeat: it compares the present worth with
 * what was given and passes on the difference.
 */
#include "game/Minds/Skills/Buffers/Buffers.h"

#include "engine/Core/Time.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/UnitComponents.h"

namespace AI::SkillAI {

using AITIME::AITimer;

static bool Lives(Entity unit) {
    return Manager::ExistEntity(unit) && !Manager::HasTag<Varnok::GhostTag>(unit)
           && !Manager::HasTag<VK_Battle::HPZeroTag>(unit);
}

void ReactingBuffer::Repeat(float seconds, Engine::Action<> step) {
    // The timer holds a reference to the buffer, so the buffer lives until Clear stops it. Rounds
    // in which the owner is dead are skipped, but the timer goes on.
    m_timers.push_back(AITimer::ExStartUpdate(seconds, [self = Engine::Ref(this), step](const auto&) {
        if (Lives(self->OwnerEntity())) step();
    }));
}
void ReactingBuffer::After(float seconds, Engine::Action<> call) {
    // Those that have run out are dropped here; otherwise the list would grow with each call.
    std::erase_if(m_timers, [](const auto& timer) { return timer->IsStop(); });
    m_timers.push_back(AITimer::ExWaitSecond(seconds, [self = Engine::Ref(this), call] { call(); }));
}

void ReactingBuffer::Clear() {
    for (const auto& timer : std::exchange(m_timers, {})) timer->Stop();
    // The list is emptied first. Listen checks that, so a handler reached later by the same event
    // does nothing.
    for (const auto& trigger : std::exchange(m_triggers, {})) TriggerBus::RemoveTrigger(trigger);
    SkillBuffer::Clear();
}

// A yes also starts the new rest. With 2 seconds and calls at 10, 11 and 12.5, the second is
// refused. The first one passes, as m_last begins at minus infinity.
bool ReactingBuffer::IsRested(float seconds) {
    const double now = Engine::Time::Game();
    if (now - m_last < static_cast<double>(seconds)) return false;
    m_last = now;
    return true;
}

void ReactingBuffer::Heal(Entity unit, float percent, Entity healer) {
    Varnok::HealthComponent health;
    if (!Manager::QueryComponent(unit, health)) return;
    // 10 percent of a limit of 250 is 25. Fractions are cut off.
    const float life = percent * static_cast<float>(health.limit()) * 0.01f;
    Manager::AddBufferElement(unit, VK_Battle::HPRestoredBuffer{Engine::Truncate<int32_t>(life), false, healer});
}

VK_Battle::AttributeDataComponent* ReactingBuffer::NumbersOf(Entity unit) {
    if (!Manager::ExistEntity(unit)) return nullptr;
    return Varnok::EntityWorldManager::World().Find<VK_Battle::AttributeDataComponent>(unit);
}
void ReactingBuffer::Remove(Entity effect) {
    Manager::AddTag<Varnok::RemoveTag>(effect);
}

std::vector<VK_Base::Occupation> OccupationsOfSoldiers() {
    static const Engine::Query Soldiers =
        Engine::All<Varnok::SoldierTag, VK_Battle::AttributeDataComponent>().None<Varnok::RemoveTag>();
    std::vector<VK_Base::Occupation> occupations;
    Varnok::EntityWorldManager::World().Each(
        Soldiers, [&](const VK_Battle::AttributeDataComponent& soldier) { occupations.push_back(soldier.occupation); });
    return occupations;
}

void FollowingBuffer::InitStart(Entity owner) {
    constexpr float Often = 0.2f;
    Become(owner, Worth(owner));
    Repeat(Often, [=, this] { Become(owner, Worth(owner)); });
}
void FollowingBuffer::Become(Entity owner, float worth) {
    constexpr float Noise = 1e-4f;  // of sums that come back to where they were
    // A skipped change isn't noted in m_given, so small steps add up until they count.
    if (std::abs(worth - m_given) < Noise) return;
    // m_given already holds the new worth when Give runs: from 3 to 5, Give gets 2 and Given()
    // answers 5.
    Give(owner, worth - std::exchange(m_given, worth));
}

}  // namespace AI::SkillAI
