/*
 * Shows what a won level brings to the city's income and closes on a click. The click is attached
 * before the row is looked for, so the form can be closed without a valid row too.
 */
#include "game/Screens/City/CollectRewardUpUIItem.h"

#include "game/Screens/City/CityIncome.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"

namespace VK_UI {

ENGINE_REGISTER(CollectRewardUpUIItem, UIFormBase);

void CollectRewardUpUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_db}, [this] { Close(); });
    if (const auto* level = RowIn<MapDesConfig>(userdata)) FillItems<ItemNumUIItem>(m_reward, IncomeOf(*level));
}

}  // namespace VK_UI
