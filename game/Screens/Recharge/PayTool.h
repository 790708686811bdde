#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Task.h"
#include "game/Screens/Recharge/GiftDiscountData.h"

namespace Msg {
class Item;
}  // namespace Msg

// The one road for real money. A page describes what it offers, and hears whether the player has bought it:
//
//     const auto buying = PayTool::Offer({.mPackageConfig = pack});
//     if (!co_await buying || !IsAlive()) co_return;
//
// The goods come from the server, once, whatever the payment service says. All who show offers or how often something
// was bought hear of it by triggers (OnRechageAfter).
class PayTool {
public:
    PayTool() = delete;

    // Shows the offer in the purchase window. True once it is paid.
    static Engine::Task<bool> Offer(VK_UI::GiftDiscountData offer);
    // Without the window; configID is a RechargeAllConfig. What is free, or costs items, is had at once.
    static Engine::Task<bool> Pay(int32_t configID, bool bFree = false);

    // What something costs, for the player: "¥6", diamonds, or nothing.
    static std::string PriceText(const RechargeAllConfig* good);

    // Something bought has arrived; bFree when nothing was left to pay.
    static void OnRechageAfter(int32_t configID, const std::vector<std::shared_ptr<Msg::Item>>& items, bool bFree);

    // What the payment services answer: "true=" or "false=" and the order.
    static void AliPayCallback(const std::string& msg);
    static void WxCallBack(const std::string& msg);
};
