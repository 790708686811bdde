#pragma once

#include "game/Fishery/FisheryEvents.h"
#include "game/Fishery/Hits/AttackElement.h"

namespace Varnok {

// Items in use. The player asks for one with SendItemBehavior; what the server then announces to everybody as
// "ItemEvent.UsageItem" appears in the water.
class ItemManager {
public:
    using SendMultiElement = HitReport;

    static void Initialize();
    static void Exit();

    static const Engine::Query& QueryDesc();  // what items hit
    // Whether the player can use it now, and a word about why not.
    static bool ItemCondition(int32_t itemID, ItemBehaviorParameter& parameter);
    static void ItemPrompt(int32_t itemID);
    static void SendItemBehavior(int32_t itemID, int32_t verifyID, int32_t targetID, Engine::Vector3 targetPos);

    static void UsageItem(int32_t itemID, const ItemParameter& parameter);
    static void SendHit(const HitReport& report);
    static std::string ConvertItemImageName(int32_t itemID);
};

}  // namespace Varnok
