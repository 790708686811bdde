#pragma once

#include "game/Framework/Triggers/TriggerBus.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"

// The way of a dying unit: HPZeroTag, ProcessDieTag a frame later, DieTag, DeadTag and DieEffectTag while its death is
// shown, then PrepareRemoveTag, or back to life. A soldier that may come back waits as a ghost: GhostTag. Each rule
// leaves out the marks that matter to it, and says so in its query.
namespace Varnok {

struct DeadTag {};       // its death is being carried out
struct DieEffectTag {};  // and shown
struct IgnoreDieTag {};

}  // namespace Varnok

struct InvincibleCompleteTag {};  // all that made the unit invincible has ended

namespace VK_Battle {

struct ProcessDieTag {};  // what its death means is being worked out

// Follows a unit, and is removed with it.
struct FakeParentComponent {
    Engine::Entity parentEntity{};
    bool flowPostion = false;  // false: it is only removed with it
    Engine::Vector3 offset{};
};

struct DeadEventData {
    Engine::Entity mTarget;
};
// The steps of a death. Listeners hear each at once, while the unit is still there.
inline constexpr AI::Event<DeadEventData> OnDead{"ON_DEAD"};               // a hit has taken the last of its health
inline constexpr AI::Event<DeadEventData> OnMonsterDie{"ON_MONSTER_DIE"};  // a monster leaves what it has to leave
inline constexpr AI::Event<DeadEventData> OnHpZero{"ON_HPZERO"};           // its side knows, in the next frame
inline constexpr AI::Event<DeadEventData> DoDie{"DO_DIE"};                 // an order: play the death, remove the unit

}  // namespace VK_Battle
