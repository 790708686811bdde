#pragma once

#include <vector>

#include "engine/Ecs/Query.h"
#include "game/Tables/Config/Battle/SpawnConfiguration.h"
#include "game/World/Units/CreateElements.h"

namespace Varnok {

// Brings the things that a level puts on the field by itself, as its rows say. Times are those of the battle's clock,
// counted from the call. Main thread only.
class VarnokItemManager {
public:
    using CreateElement = ItemCreateElement;

    // On top of what is still to come.
    static void Initialize(const std::vector<LevelItemConfiguration>& items);
    static void AddItem(const LevelItemConfiguration& row);
    // Now, whatever its start time says. Of the last wave's items the player gets one, when they have a group.
    static void StartBorn(const LevelItemConfiguration& row, int32_t groupID);

    // Nothing more comes, and whatever lies there goes.
    static void Exit();
    static void ClearItem();
    static const Engine::Query& ItemDesc();
};

}  // namespace Varnok
