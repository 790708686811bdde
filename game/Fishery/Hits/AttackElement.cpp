/*
 * Hits each fish in a list through ElementHitManager and counts them for
 * AttackElement::HandleHitEntity; whatever isn't a fish is skipped and not counted.
 */
#include "game/Fishery/Hits/AttackElement.h"

#include "game/Fishery/Fish/FishManager.h"
#include "game/Rules/Life/ElementDieManager.h"

namespace Varnok {

int32_t AttackHits::Mark(const std::vector<Engine::Entity>& entities) {
    int32_t fish = 0;
    for (const Engine::Entity entity : entities) {
        if (!FishManager::IsFish(entity)) continue;
        ElementHitManager::Hit(entity);
        ++fish;
    }
    return fish;
}

}  // namespace Varnok
