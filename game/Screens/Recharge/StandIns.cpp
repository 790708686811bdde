#include "game/Screens/Recharge/StandIns.h"

#include "engine/Platform/Services.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Messages/C2SGMRequest.h"
#include "game/Tables/Messages/S2CGMRequest.h"

namespace VK_UI {
namespace {

using Engine::Service, Engine::ServiceCall;

struct Bill {
    std::string Order;
    std::function<void(bool paid)> Answer;
};

// Stands for a service, and answers once. What the server has been told before the player closes it still decides.
class StandIn : public UIFormBase {
public:
    void OnInit(const Value& userdata) override {
        UIFormBase::OnInit(userdata);
        if (const auto* bill = userdata.TryGet<Bill>()) m_bill = *bill;
    }
    void OnClosing() override {
        if (!m_isSettling) Answer(false);
    }

protected:
    // Tells the server what the service would tell it by itself.
    FreeTask<> Settle() {
        m_isSettling = true;
        Msg::C2SGMRequest request;
        request.SetContent("settle " + m_bill.Order);
        const auto reply = co_await Ask(request);
        Answer(reply != nullptr);
        if (IsAlive()) Close();
    }

private:
    void Answer(bool paid) {
        if (const auto answer = std::exchange(m_bill.Answer, {})) answer(paid);
    }

    Bill m_bill;
    bool m_isSettling = false;
};

}  // namespace

// Pays or not, without money.
class PayStandInUIForm final : public StandIn {
public:
    void OnInit(const Value& userdata) override {
        StandIn::OnInit(userdata);
        AddClick(m_Cancel, [this] { Close(); });
        AddClick(m_Pay, [this] {
            m_Pay->SetInteractable(false);
            return Settle();
        });
    }

private:
    Bound<Button> m_Pay{this, "m_Pay"};
    Bound<Button> m_Cancel{this, "m_Cancel"};
};
ENGINE_REGISTER(PayStandInUIForm, UIFormBase);

// A few seconds that stand for an advert.
class AdvertStandInUIForm final : public StandIn {
public:
    void OnInit(const Value& userdata) override {
        StandIn::OnInit(userdata);
        AddClick(m_Skip, [this] { Close(); });
        Every(1, Clock::Real, [this] { Count(); });
        Count();
    }

private:
    void Count() {
        SetText(m_Seconds, std::to_string(m_left));
        if (m_left-- == 0) Settle();
    }

    int32_t m_left = 5;
    Bound<Text> m_Seconds{this, "m_Seconds"};
    Bound<Button> m_Skip{this, "m_Skip"};
};
ENGINE_REGISTER(AdvertStandInUIForm, UIFormBase);

void UseServiceStandIns() {
    Engine::Services::Provide(Service::Advert, "Load", [](const ServiceCall& call) { call.Answer({"loaded"}); });
    Engine::Services::Provide(Service::Advert, "Show", [](const ServiceCall& call) {
        const auto answer = [call](bool seen) { call.Answer({seen ? "complete" : "close"}); };
        VKUIManager::Open<AdvertStandInUIForm>(UIScene::OutSide, Bill{call.Arguments.at(0), answer});
    });
    // The order is the first argument of the one, and the second of the other.
    for (const auto& [method, order] : {std::pair("AliPay", 0u), {"WXPay", 1u}}) {
        Engine::Services::Provide(Service::Payment, method, [order = order](const ServiceCall& call) {
            const std::string number = call.Arguments.at(order);
            const auto answer = [call, number](bool paid) { call.Answer({(paid ? "true=" : "false=") + number}); };
            VKUIManager::Open<PayStandInUIForm>(UIScene::OutSide, Bill{number, answer});
        });
    }
}

}  // namespace VK_UI
