/*
 * Carries a purchase from the offer to the result of its payment. Offer waits for the window's
 * decision and passes it to Pay, which runs Order: choose a way to pay unless nothing is due, ask
 * the server, then take goods that came with the reply or start PayBy. PayBy parks a completion
 * under the order in a waiting list and sleeps until the service's callback settles it through
 * Answered and End. Goods that arrive later come by a message of their own and are shown by
 * OnRechageAfter.
 */
#include "game/Screens/Recharge/PayTool.h"

#include "engine/Platform/Services.h"
#include "game/Account/State/ShopState.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"
#include "game/Screens/Recharge/GiftDiscountUIForm.h"
#include "game/Screens/Recharge/PaySettings.h"
#include "game/Screens/Recharge/PayUIForm.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/UIRoot.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Messages/C2SClientLoginAfter.h"
#include "game/Tables/Messages/C2SRecharge.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CRechargeAfter.h"

using namespace VK_UI;

namespace {

constexpr int32_t OrderTimeOut = 30;  // seconds

// Purchases that wait for their payment service, by the order.
using Waiting = std::map<std::string, Engine::Completion<bool>>;
// One list for each service. An entry lives from PayBy until End settles it, or until the service
// turns out not to start.
Waiting msWaitPayList, msWaitWxPayList;

// Settles one waiting purchase. The completion is copied and its entry erased before Settle, so a
// repeated answer for the same order finds nothing and is ignored. Only a paid one also sends a
// message to the server.
void End(Waiting& list, const std::string& order, bool paid) {
    const auto found = list.find(order);
    if (found == list.end()) return;
    const Engine::Completion<bool> purchase = found->second;
    list.erase(found);
    purchase.Settle(paid);
    if (!paid) return;
    constexpr uint32_t MayHavePaid = 1;
    Msg::C2SClientLoginAfter after;
    after.SetPopType(MayHavePaid);
    Msg::Send(after);
}

// An answer "true=A17" ends order A17 as paid and "false=A17" as unpaid. Text with neither prefix
// changes nothing, and the purchase keeps waiting.
void Answered(Waiting& list, std::string_view msg) {
    constexpr std::string_view Paid = "true=", NotPaid = "false=";
    if (msg.starts_with(Paid)) End(list, std::string(msg.substr(Paid.size())), true);
    if (msg.starts_with(NotPaid)) End(list, std::string(msg.substr(NotPaid.size())), false);
}

void Tell(const std::string& text) {
    UIFormBase::ShowTips(Language(text), 3);
}

// What sets the two services apart.
struct PayWay {
    Waiting& List;
    const char* Method;
    void (*Callback)(const std::string& msg);
    const char* Name;
};
const PayWay AliPay{msWaitPayList, "AliPay", &PayTool::AliPayCallback, "支付"};
const PayWay WxPay{msWaitWxPayList, "WXPay", &PayTool::WxCallBack, "微信支付"};

// The order and arguments are taken by value, since this coroutine sleeps while the payment runs;
// way can be a reference because both PayWay objects live as long as the program.
Engine::Task<bool> PayBy(const PayWay& way, std::string order, std::vector<std::string> arguments, int32_t configID) {
    // If the same order still waits, that older purchase ends as unpaid first. Otherwise emplace
    // would keep the old entry, and the new completion would never be settled.
    End(way.List, order, false);
    const Engine::Completion<bool> purchase;
    way.List.emplace(order, purchase);
    const auto answer = [callback = way.Callback](const std::vector<std::string>& result) {
        // The callback goes through the main-thread timer because the waiting lists have no lock.
        // The text is copied, as the result may be gone by the time the timer runs.
        if (!result.empty()) AI::Timer::WaitMainThread(0, [callback, text = result.front()] { callback(text); });
    };
    // When the call fails nobody will answer, so the entry is removed here instead of being waited
    // for.
    if (!Engine::Services::Call({Engine::Service::Payment, way.Method, std::move(arguments), answer})) {
        Tell("支付异常");
        way.List.erase(order);
        co_return false;
    }
    const auto paying = purchase.Wait();
    const bool paid = co_await paying;
    const std::string outcome = paid ? "成功" : "失败";
    LOG::log(Engine::Format("{0}配置 {1} 结果: {2}", way.Name, configID, outcome));
    Tell(way.Name + outcome);
    co_return paid;
}

// A server that tells of the new count by itself has been heard by now.
void CountPurchase(const RechargeAllConfig& good, uint32_t before) {
    // Just packs have a purchase count to keep. If the count was 2 before and is still 2, it is
    // raised here; if the server has already made it 3, it is left alone.
    if (good.type != RechargeAllConfig::coinType::ePackage) return;
    if (GiftCityUIFormState::BoughtOf(good.searchId) == before) GiftCityUIFormState::CountPurchase(good.searchId);
    AI::TriggerBus::PostTrigger(GiftsChanged);
}

Engine::Task<bool> Order(const RechargeAllConfig& good, bool isFree) {
    const int32_t id = good.id;
    ZfType type = ZfType::eZFB;
    // Nothing to pay means no question to the player; the request then carries the initial eZFB.
    // Closing the choice without confirming ends the order before the server hears of it.
    if (!isFree) {
        const auto choosing = PayUIForm::Choose(id);
        const auto choice = co_await choosing;
        if (!choice) co_return false;
        type = *choice;
    }
    Msg::C2SRecharge request;
    request.SetConfigId(static_cast<uint32_t>(id));
    request.SetSDKType(static_cast<uint32_t>(type));
    const auto reply = co_await Spend(request, OrderTimeOut);
    if (!reply) co_return false;

    const bool mustPay = !reply->OrderStr().empty() || reply->WeChatInfo();
    // The client took this for free but the server wants payment, so the purchase fails rather
    // than charging a player who was never asked how to pay.
    if (isFree && mustPay) co_return false;  // not any more
    // Goods in the reply are already delivered, so no payment service is started. A free order
    // succeeds even without items, for example when it brings just a card.
    if (isFree || !reply->Items().empty()) {
        if (reply->CardInfo()) {
            ShopUIFormState::KeepCard(reply->CardInfo());
            AI::TriggerBus::PostTrigger(CardBought);
        }
        if (!reply->Items().empty()) PayTool::OnRechageAfter(id, reply->Items(), true);
        co_return true;
    }
    // The way to pay is read from the server's reply, not from the player's choice, because the
    // order data in it belongs to that service.
    switch (static_cast<ZfType>(reply->SDKType())) {
        case ZfType::eZFB: {
            const std::string order = reply->OrderStr();
            const auto paying = PayBy(AliPay, order, {order, "MainRoot", "AliPayCallback"}, id);
            co_return co_await paying;
        }
        case ZfType::eWx: {
            const auto info = reply->WeChatInfo();
            if (!info) {
                LOG::logError("服务器未回复微信支付数据");
                Tell("服务器未回复微信支付数据");
                co_return false;
            }
            const auto paying = PayBy(
                WxPay, info->PrePayId(),
                {PaySettings::Get().WeChatPartner, info->PrePayId(), info->NonceStr(), info->TimeStamp(), info->Sign()},
                id);
            co_return co_await paying;
        }
    }
    LOG::logError("不支持的支付类型 : " + std::to_string(reply->SDKType()));
    co_return false;
}

}  // namespace

Engine::Task<bool> PayTool::Offer(GiftDiscountData offer) {
    // Must run before the price row is read, since a page may have named just a pack, card or
    // recharge.
    offer.Complete();
    const RechargeAllConfig* good = offer.mRechargeAllConfig;
    if (!good) {
        UIFormBase::ShowTips(Language("无价格配置"));
        co_return false;
    }
    const Engine::Completion<bool> decided;
    offer.mAfter = [decided](bool buys) { decided.Settle(buys); };
    // Read now, because the offer is moved into the window below.
    const bool isFree = offer.isFree;
    const auto opening = VKUIManager::Open<GiftDiscountUIForm>(UIScene::OutSide, std::move(offer));
    const bool isOpen = co_await opening;
    // A window that didn't open will never settle the completion, so waiting for it would hang.
    if (!isOpen) co_return false;
    const auto deciding = decided.Wait();
    const bool buys = co_await deciding;
    if (!buys) co_return false;
    const auto paying = Pay(good->id, isFree);
    co_return co_await paying;
}

Engine::Task<bool> PayTool::Pay(int32_t configID, bool bFree) {
    const RechargeAllConfig* good = RechargeAllConfig::Get(configID);
    if (!good) co_return false;
    // Taken before the order starts, so that CountPurchase can tell whether the server has changed
    // the count meanwhile.
    const uint32_t before = GiftCityUIFormState::BoughtOf(good->searchId);
    // Goods with a price in param cost items, which the server takes itself; they go the same way
    // as free ones, without a payment service.
    const auto ordering = Order(*good, bFree || good->money <= 0 || !good->param.empty());
    const bool isBought = co_await ordering;
    if (isBought) CountPurchase(*good, before);
    co_return isBought;
}

std::string PayTool::PriceText(const RechargeAllConfig* good) {
    if (!good) return Language("无价格配置");
    if (good->IsFree()) return Language("免费");
    const auto& price = good->param;
    // A price in items shows the item's sprite and the amount: param {1001: 50} gives
    // "<sprite=1001>50".
    return price.empty() ? MoneyConfig::GetCNYString(good->moneydiscount)
                         : Engine::Format("<sprite={0}>{1}", RechargeAllConfig::FirstKey(price),
                                          RechargeAllConfig::FirstValue(price));
}

void PayTool::OnRechageAfter(int32_t, const std::vector<std::shared_ptr<Msg::Item>>& items, bool bFree) {
    // Posted even when no items came, so listeners refresh after purchases that have nothing to
    // show.
    AI::TriggerBus::PostTrigger(Bought);
    if (items.empty()) return;
    VKTools::ShowRewardItems(items);
    if (!bFree) UIFormBase::ShowTips(Language("支付购买物品"));
}

// The variable exists for its initializer, which registers the handler at program start. It passes
// false, so the player also gets the tip about paid goods.
static const bool s_shows = UIRoot::ShowPurchase.Fill([](const Msg::S2CRechargeAfter& result) {
    PayTool::OnRechageAfter(static_cast<int32_t>(result.ConfigId()), result.Items(), false);
});

void PayTool::AliPayCallback(const std::string& msg) {
    Answered(msWaitPayList, msg);
}

void PayTool::WxCallBack(const std::string& msg) {
    // This error names no order, so every purchase waiting for WeChat is ended as unpaid;
    // otherwise their coroutines would sleep on.
    if (msg != "error=NoInstall") return Answered(msWaitWxPayList, msg);
    UIFormBase::ShowTips("需要安装微信", 3);
    while (!msWaitWxPayList.empty()) End(msWaitWxPayList, std::string(msWaitWxPayList.begin()->first), false);
}
