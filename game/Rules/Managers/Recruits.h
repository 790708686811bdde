#pragma once

#include <vector>

#include "engine/Ecs/Entity.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Varnok {

inline constexpr AI::Event<Engine::Entity> OnSummonSoldier{"ON_SUMMON_SOLDER"};  // a thing on the field has brought it

// Soldiers who join the player in a battle, beside those whom he summons. The books know them from then on.
struct Recruits {
    // They come as soon as there is room.
    static void Request(int32_t soldierID, int32_t count);
    // At once, beside the hero.
    static std::vector<Engine::Entity> Create(int32_t soldierID, int32_t count);
    // Only the books.
    static void Book(int32_t soldierID, int32_t count);

    // Guests come like that, too, but take nobody's place: the player can still call his own of their kind.
    static std::vector<Engine::Entity> Invite(int32_t soldierID, int32_t count);
    static void Dismiss(int32_t soldierID, const std::vector<Engine::Entity>& guests);
    // One of a kind has its summon skills for all of them. He gives them up to the next who comes.
    static void PassSkillsOn(int32_t soldierID);
};

}  // namespace Varnok
