/*
 * Starts a countdown only for an offer that ends in less than 365 days; an end time of 0 counts as
 * no end.
 */
#include "game/Screens/Gifts/PackTime.h"

#include "game/Account/Tools/ServerTime.h"
#include "game/Tables/Messages/GiftBagInfo.h"

namespace VK_UI {

void ShowTimeLeft(UIFormBase& form, const Engine::Ref<Engine::Text>& text, const Msg::GiftBagInfo& bag,
                  UIFormBase::Call after) {
    constexpr int64_t year = 365 * ServerTime::Day;
    const bool isShort = bag.EndTime() && ServerTime::SecondsUntil(bag.EndTime()) < year;
    UIFormBase::SetShow(text, isShort);
    // Without a countdown `after` is dropped and never called.
    if (isShort) form.CountDown(text, bag.EndTime(), std::move(after));
}

}  // namespace VK_UI
