#pragma once

#include <optional>

#include "game/Framework/Triggers/TriggerBus.h"
#include "game/World/Records/ItemComponents.h"

// How things come to the hero. What he reaches he takes at once, but for sparks, potions and magnets: these fly to him
// first, and count when they arrive.
namespace VK_Battle {

struct ItemMoveTag {};  // it flies

inline constexpr AI::Event<int32_t> OnItemGet{"ON_ITEM_GET"};  // the row of what he took

struct ItemMoveTool {
    // He has it now, and it goes; isSimple: it didn't fly. What is gone already gives nothing more. Main thread only.
    static void OnMoveToPlayer(Engine::Entity item, bool isSimple);
};

// Where he stands. None without a hero: everything waits for him.
std::optional<Engine::Vector3> HeroPlace();

// After its delay.
void PlaySound(const ItemComponent& item);

}  // namespace VK_Battle
