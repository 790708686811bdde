#pragma once

#include "engine/Core/Value.h"
#include "game/Account/Data/AccountRecords.h"
#include "game/Tables/Config/SerializationConfigBase.h"

namespace Msg {
class Item;
class S2CLookAdEnd;
}  // namespace Msg

namespace VK_UI {

ENGINE_ENUM(RewardType, int32_t, None = 0, Hero = 1, Soldier = 2, Equip = 3, Item = 4)
struct RewardItemDetail;

namespace VKTools {

// What an id of a reward names, by its range: items, heroes, soldiers, equipment, relics, heads, titles, frames.
struct RewardFacts {
    enum class Kind : uint8_t { None, Item, Hero, Soldier, Equipment, Relic, Head, Title, Frame } Is = Kind::None;
    const SerializationConfigBase* Row = nullptr;  // null, and all below empty, when the table has none
    std::string Picture = {};                      // without ".png"
    Rank Quality = Rank::Default;
    std::string Words = {};  // that describe it, a key; empty for relics

    // What opens when the player taps it: ItemDesUIItem for the kinds that it describes.
    Engine::Value Described() const;
};
RewardFacts FactsOf(int32_t id);

// The first special effect of a relic may be for one hero or soldier, and it may be a common one.
struct RelicSign {
    std::string Face;  // the unit's picture; empty for none
    bool IsCommon = false;
};
RelicSign SignOf(const VK_Base::Data::RelicEquipmentInfo& relic);

// Heroes, then soldiers, then items; of each, the best first. Anything else is left out.
std::vector<RewardItemDetail> ChangeDicRewardToList(const SerializationConfigBase::IntMap& reward);

// What the server gives: the sum of each item, pieces of gear with all that they are.
std::vector<RewardItemDetail> RewardsOf(const std::vector<std::shared_ptr<Msg::Item>>& items);

// The popup with what the player has got, or another one of its kind. Nothing happens without items.
void ShowRewardItems(const std::vector<std::shared_ptr<Msg::Item>>& items, const std::string& form = "RewardUIForm");

}  // namespace VKTools
}  // namespace VK_UI
