/*
 * Forwards charge calls to one channel and, apart from that, drives purchases through the store
 * service. InitProducts opens the store, whose notifications reach Notified on the main thread. A
 * purchase is sent to the server and remembered in m_Processing until ReceiveOrders confirms it to
 * the store; a failed one is confirmed straight away. Awake has to run first, since it sets the
 * instance and the channel, and without a channel the forwarded calls do nothing.
 */
#include "game/Basics/Net/Services/ChargeManager.h"

#include "engine/Core/Class.h"
#include "engine/Core/Codecs.h"
#include "engine/Core/MainThread.h"
#include "engine/Core/Numbers.h"
#include "engine/Platform/Services.h"
#include "game/Basics/Net/KeyValue/NetSendData.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Net/RequestNotices.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Config/PlayerFacts.h"

namespace Varnok {

ENGINE_REGISTER(ChargeManager, Engine::Component);

Engine::Ref<ChargeManager> ChargeManager::ms_Instance;
std::unique_ptr<IChargeChannel> ChargeManager::ms_Channel;

void ChargeManager::InitChargeChannel() {
    // ChargeChannelNone overrides nothing, so calls forwarded to it have no effect.
    ms_Channel = std::make_unique<ChargeChannelNone>();
    // Through this reference typeid yields the class of the object made above, not IChargeChannel.
    const IChargeChannel& channel = *ms_Channel;
    LogManager::Debug("ChargeManager initialize channel: " + Engine::ShortName(typeid(channel)));
}

void ChargeManager::Awake() {
    ms_Instance = this;
    InitChargeChannel();
}

void ChargeManager::Update() {
    if (ms_Channel) ms_Channel->Update();
}

void ChargeManager::Initialize() {
    if (ms_Channel) ms_Channel->Initialize();
}

void ChargeManager::Exit() {
    if (ms_Channel) ms_Channel->Exit();
}

void ChargeManager::ChargeReset() {
    if (ms_Channel) ms_Channel->ChargeReset();
}

void ChargeManager::ChargeSend(const std::string& productID) {
    if (ms_Channel && !productID.empty()) ms_Channel->ChargeSend(productID);
}

void ChargeManager::ChargeReceive(int32_t orderID, const std::string& notify) {
    if (ms_Channel) ms_Channel->ChargeReceive(orderID, notify);
}

void ChargeManager::ReceiveProducts(const NetReceiveData&) {
    LogManager::Debug("ChargeManager receive products.");
    // Once the store has reported success, further lists don't open it again. After a failure the
    // flag is false, so the next list makes another attempt.
    if (!m_Initialized) InitProducts();
}

void ChargeManager::InitProducts() {
    LogManager::FormatDebug("ChargeManager initialize products: {0}", m_Products.size());
    if (m_Products.empty()) return LogManager::Warning("ChargeManager initialize product count is zero!");
    std::vector<std::string> products;
    for (const ChargeProducts& product : m_Products) {
        // The store gets one flat list, each id followed by its type: "a" of type 0 and "b" of
        // type 2 become {"a", "0", "b", "2"}.
        products.push_back(product.productID);
        products.push_back(std::to_string(product.productType));
    }
    const Engine::Ref<ChargeManager> self = this;
    Engine::Services::Call(
        {Engine::Service::Store, "Initialize", std::move(products), [self](const std::vector<std::string>& values) {
             // Notified changes members, so it is left to the main thread. The values are copied
             // because the reference may not outlast this callback, and self is tested only when
             // the posted call runs, as the component may be gone by then.
             Engine::MainThread::Post([self, values] {
                 if (self) self->Notified(values);
             });
         }});
}

void ChargeManager::Notified(const std::vector<std::string>& values) {
    // Values that the store left out read as empty strings, so a short notification never reaches
    // past the end.
    const auto value = [&](size_t index) { return index < values.size() ? values[index] : std::string(); };
    const std::string kind = value(0);
    if (kind == "Initialized") {
        LogManager::Debug("ChargeManager initialize succeed.");
        m_Initialized = true;
    } else if (kind == "InitializeFailed") {
        m_Initialized = false;
        LogManager::Error("ChargeManager initialize failed: " + value(1));
    } else if (kind == "Purchased") {
        ProcessPurchase(value(1), value(2));
    } else if (kind == "PurchaseFailed") {
        // A reason that isn't a number becomes -1, which shows no tip and logs nothing, but the
        // transaction is still confirmed.
        OnPurchaseFailed(value(1), Engine::Parse<int32_t>(value(2)).value_or(-1));
    } else if (kind == "PurchaseDeferred") {
        LogManager::Debug("Purchase deferred product transactionID: " + value(1));
    }
}

void ChargeManager::ProcessPurchase(const std::string& transactionID, const std::string& receipt) {
    LogManager::Debug("ChargeManager purchase " + transactionID + " processing...");
    NetSendData data({"PlayerID", static_cast<int32_t>(ThePlayer->RoleId), "Receipt", EncodeReceipt(receipt)});
    NetConnectorManager::Send("购买成功", static_cast<int32_t>(NetProtocol::Purchase), data);
    // ReceiveOrders skips whatever isn't listed here, so without this entry the purchase would
    // never be confirmed.
    m_Processing.push_back(transactionID);
}

void ChargeManager::OnPurchaseFailed(const std::string& transactionID, int32_t failureReason) {
    static constexpr const char* tips[] = {"购买功能不可用", "购买进行中", "产品不可用", "签名无效",
                                           "用户取消购买",   "付款被拒",   "重复交易"};
    // The seven texts belong to the reasons 0 to 6, so 4 tells the player that the purchase was
    // cancelled. Reason 7 is only logged, and other values pass silently.
    if (failureReason >= 0 && failureReason < static_cast<int32_t>(std::size(tips)))
        RequestNotices::ShowText(tips[failureReason], 2);
    else if (failureReason == static_cast<int32_t>(std::size(tips)))
        LogManager::Error("ChargeManager purchase " + transactionID + " failed: unknown!");
    Confirm(transactionID);
}

void ChargeManager::Confirm(const std::string& transactionID) {
    Engine::Services::Call({Engine::Service::Store, "Confirm", {transactionID}});
}

void ChargeManager::ReceiveOrders(const std::vector<std::string>& orders) {
    if (!m_Initialized) return;
    for (const std::string& order : orders) {
        // Each entry is confirmed once: with t1 and t2 in process, the orders t2, t2, t9 confirm
        // t2 a single time, skip the rest and leave t1 waiting.
        const auto found = std::find(m_Processing.begin(), m_Processing.end(), order);
        if (found == m_Processing.end()) continue;
        m_Processing.erase(found);
        Confirm(order);
    }
}

// Sends the store a Purchase for the product at this place in m_Products, counted from 0 in the
// order they were added. Does nothing before the store is initialized or when the index is past
// the end.
void ChargeManager::RestorePurchase(size_t index) {
    if (m_Initialized && index < m_Products.size())
        Engine::Services::Call({Engine::Service::Store, "Purchase", {m_Products[index].productID}});
}

std::string ChargeManager::EncodeReceipt(const std::string& receipt) {
    return Engine::ToBase64(receipt);
}

// Although static, it drops calls until Awake has set the instance, and those with an empty name.
void ChargeManager::AndroidCall(const std::string& methodName, std::vector<std::string> args) {
    if (ms_Instance && !methodName.empty())
        Engine::Services::Call({Engine::Service::Device, methodName, std::move(args)});
}

}  // namespace Varnok
