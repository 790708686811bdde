#pragma once

#include "engine/Scene/Component.h"
#include "game/Basics/Net/KeyValue/NetReceiveData.h"

namespace Varnok {

ENGINE_ENUM(ChargeType, int32_t, Apple = 0, WeChat, Alipay)

// What the store sells. The type is 0 for things that are used up, 1 for lasting ones, 2 for subscriptions.
struct ChargeProducts {
    std::string productID;
    int32_t productType = 0;
};

// The way to pay of one distributor.
class IChargeChannel {
public:
    virtual ~IChargeChannel() = default;
    virtual void Initialize() {}
    virtual void Exit() {}
    virtual void Update() {}
    virtual void ChargeReset() {}
    virtual void ChargeSend(const std::string& /*productID*/) {}
    virtual void ChargeReceive(int32_t /*orderID*/, const std::string& /*notify*/) {}
};
class ChargeChannelNone : public IChargeChannel {};
class ChargeChannelAlipay : public IChargeChannel {};
class ChargeChannelApple : public IChargeChannel {};
class ChargeChannelHuawei : public IChargeChannel {};
class ChargeChannelWeChat : public IChargeChannel {};
class ChargeChannelWindows : public IChargeChannel {};

// One charge at a time, until it is reset.
class ChargeChannelMi : public IChargeChannel {
public:
    void ChargeReset() override { *this = {}; }
    void ChargeSend(const std::string& productID) override {
        if (!std::exchange(m_Charging, true)) m_ProductID = productID;
    }
    void ChargeReceive(int32_t orderID, const std::string&) override { m_OrderID = orderID; }

    const std::string& ProductID() const { return m_ProductID; }
    int32_t OrderID() const { return m_OrderID; }

private:
    bool m_Charging = false;
    int32_t m_OrderID = -1;
    std::string m_ProductID;
};
class ChargeChannelVivo : public ChargeChannelMi {};

// Buys products in the store of the platform (Service::Store) and reports each purchase to the server. The store keeps
// a purchase open until the server has accepted it. Nothing lists products yet, so the store is never opened.
class ChargeManager : public Engine::Component {
public:
    static Engine::Ref<ChargeManager> Instance() { return ms_Instance; }
    static void InitChargeChannel();

    static void ChargeReset();
    static void ChargeSend(const std::string& productID);
    static void ChargeReceive(int32_t orderID, const std::string& notify);

    void Awake() override;
    void Update() override;
    void Initialize();
    void Exit();

    bool IsInitialized() const { return m_Initialized; }
    void AddProduct(ChargeProducts product) { m_Products.push_back(std::move(product)); }
    void ReceiveProducts(const NetReceiveData& netData);
    void InitProducts();
    // The transactions that the server has accepted.
    void ReceiveOrders(const std::vector<std::string>& orders);
    void RestorePurchase(size_t index);
    static std::string EncodeReceipt(const std::string& receipt);

    // A call of the Android activity by its name.
    static void AndroidCall(const std::string& methodName, std::vector<std::string> args = {});

private:
    // What the store tells: the kind of notification and its values.
    void Notified(const std::vector<std::string>& values);
    void ProcessPurchase(const std::string& transactionID, const std::string& receipt);
    void OnPurchaseFailed(const std::string& transactionID, int32_t failureReason);
    static void Confirm(const std::string& transactionID);

    static Engine::Ref<ChargeManager> ms_Instance;
    static std::unique_ptr<IChargeChannel> ms_Channel;

    bool m_Initialized = false;
    std::vector<ChargeProducts> m_Products;
    std::vector<std::string> m_Processing;  // transactions that wait for the server, oldest first
};

}  // namespace Varnok
