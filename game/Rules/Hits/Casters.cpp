/*
 * Holds the parts of using a skill that don't depend on its kind, for the templates in the header.
 * BeginAttack and EndAttack frame an attack with its animation and state, and sounds go through a
 * frame timer so that they can come later.
 */
#include "game/Rules/Hits/Casters.h"

#include "game/Basics/Timers/TimerManager.h"
#include "game/Rules/Hits/Sounds.h"
#include "game/Rules/Look/Disable.h"
#include "game/World/Audio/AudioManager.h"
#include "game/World/Entities/AnimFrameManager.h"

namespace VK_Battle {

void SoundAfter(float seconds, int32_t sound) {
    // Ids below 1 mean no sound. A delay of 0.25 becomes 250 milliseconds.
    if (sound < 1) return;
    Varnok::TimerManager::AddFrameTimer(Engine::Truncate<uint32_t>(seconds * 1000),
                                        [sound] { Varnok::AudioManager::SoundPlay(sound, false); });
}

using Manager = Varnok::EntityCommonManager;

void EndAttack(Entity unit, bool isStunned) {
    Manager::AddTag<Varnok::StateCommandRevertTag>(unit);
    if (!isStunned) Varnok::AnimFrameManager::ChangeRow(unit, 1, 1);  // otherwise one can see that it is
    if (!Manager::ExistEntity(unit)) return;
    // CasterSystem begins no attack while isAttacking is set, so without this the unit would never
    // strike again.
    if (auto* state = Varnok::EntityWorldManager::World().Find<SkillStateTypeComponent>(unit))
        state->isAttacking = false;
}

namespace Detail {

void BeginAttack(Entity unit, const SkillBaseData& skill) {
    if (skill.canMoveWhenAttack)
        return Varnok::AnimFrameManager::ChangeRow(unit, skill.aniToChangedWhenMove, skill.skillAnimTime);
    Manager::AddTag<Varnok::StateCommandChangeTag>(unit);
    Varnok::AnimFrameManager::ChangeRow(unit, skill.aniToChange, skill.skillAnimTime);
}

void Sound(const SkillBaseData& skill) {
    SoundAfter(skill.soundDelay, skill.sound);
}

bool IsLow(const Engine::World& world, Entity unit, float limit) {
    // A unit without health counts as low. With a limit of 0.5 and a full life of 200, 99 is low
    // and 100 is not.
    const auto* health = world.Find<Varnok::HealthComponent>(unit);
    return !health || static_cast<float>(health->current) < limit * static_cast<float>(health->limit());
}

}  // namespace Detail
}  // namespace VK_Battle
