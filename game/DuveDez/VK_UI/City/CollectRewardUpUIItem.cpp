/*
 * Shows the city's income from the level whose row is passed in, until the player taps; without a
 * row the list is not filled.
 */
#include "game/DuveDez/VK_UI/City/CollectRewardUpUIItem.h"

#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/VK_UI/City/CityIncome.h"

namespace VK_UI {

ENGINE_REGISTER(CollectRewardUpUIItem, UIFormBase);

void CollectRewardUpUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_db, [this] { Close(); });
    if (const auto* level = RowIn<MapDesConfig>(userdata)) FillItems<ItemNumUIItem>(m_reward, IncomeOf(*level));
}

}  // namespace VK_UI
