/*
 * Fills one day of a sign-in calendar from a ShownDay. The claim button is public, so the form
 * that creates the item can attach its own click.
 */
#include "game/Screens/Activities/SignDayUIItem.h"

namespace VK_UI {

ENGINE_REGISTER(SignDayUIItem, UIFormBase);

void SignDayUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* day = userdata.TryGet<ShownDay>();
    if (!day) return;
    Object().SetName("Day" + std::to_string(day->Day));
    SetText(m_days, Engine::Replace(Language("Sign_Day"), "0", std::to_string(day->Day)));
    ShowGoods(m_reward, day->Reward);
    // At most one of the three marks shows; a day in state Later has none of them.
    SetShow(m_Get, day->Is == ShownDay::Open);
    SetShow(m_nextday, day->Is == ShownDay::Tomorrow);
    SetShow(m_mask, day->Is == ShownDay::Taken);
}

}  // namespace VK_UI
