#pragma once

#include "game/Fishery/FisheryTables.h"

namespace Varnok {

class ItemElement;

// What an item is good for. All items with the same ItemBehaviorMode share one; a row of the table in the .cpp file
// says what it does.
struct ItemBehavior {
    using Judge = bool (*)(const ItemBehaviorParameter& item);
    using Tell = void (*)(const ItemBehaviorParameter& item);
    using Act = void (*)(ItemElement& element);

    Judge Condition;  // whether the player can use it now
    Tell Prompt;      // tells him why not
    Act Begin, Tick, End;
};

namespace ItemBehaviors {
const ItemBehavior& Of(ItemBehaviorMode mode);
}

}  // namespace Varnok
