#include "engine/Platform/Services.h"
#include "game/DuveDez/Config/Economy/PackageConfig.h"
#include "game/DuveDez/Config/ShopIds.h"
#include "game/DuveDez/Msg/GiftBagInfo.h"
#include "game/DuveDez/Msg/Item.h"
#include "game/DuveDez/Msg/S2CRecharge.h"
#include "game/DuveDez/Msg/S2CRechargeAfter.h"
#include "game/DuveDez/Msg/WeChatInfo.h"
#include "game/DuveDez/VK_UI/Recharge/PayTool.h"
#include "game/DuveDez/VK_UI/Recharge/PayUIForm.h"
#include "game/DuveDez/VK_UI/State/ShopState.h"
#include "game/DuveDez/VK_UI/Tools/AccountTools.h"
#include "tests/game/DuveDez/VK_UI/FormFixture.h"
#include "tests/game/DuveDez/VK_UI/Playthrough.h"

using namespace VK_UI;
using Engine::Service, Engine::ServiceCall;

namespace {

class PayTest : public FormTest {
protected:
    // Runs before the destructor of FormTest, so the provided services are gone before that one
    // lets more frames pass.
    ~PayTest() override { Engine::Services::Reset(); }

    // A purchase up to the moment when the service is asked.
    Engine::Task<bool> Order(ZfType way, const std::string& order) {
        // Pay is started but not awaited, as the clicks and the server's reply have to come while
        // it waits. The returned task may therefore be unfinished, and callers must ask IsDone
        // before Result.
        const auto paying = PayTool::Pay(1);
        Pass(1);
        EXPECT_TRUE(Player.Click(way == ZfType::eWx ? "m_ToggleWx" : "m_ToggleZfb"));
        EXPECT_TRUE(Player.Click("m_Confirm"));
        Pass(1);
        Msg::S2CRecharge reply;
        reply.SetConfigId(1);
        reply.SetSDKType(static_cast<uint32_t>(way));
        // The two services find the order in different fields: one in the order string, the other
        // as the prepay id of a nested message.
        if (way == ZfType::eZFB) {
            reply.SetOrderStr(order);
        } else {
            reply.SetWeChatInfo(std::make_shared<Msg::WeChatInfo>());
            reply.WeChatInfo()->SetPrePayId(order);
        }
        Answer(373, reply);
        return paying;
    }
};

}  // namespace

TEST_F(PayTest, EachAnswerOfTheServiceEndsItsPurchaseOnce) {
    struct Case {
        const char* What;
        ZfType Way;
        std::vector<std::string> Answers;
        std::optional<bool> Paid;  // nothing as long as it waits
    };
    // An answer is a result, an equals sign and the order. The order "a=1&b" contains an equals
    // sign itself, so only the first one may divide the text. An answer that names another order
    // or lacks this form leaves the purchase waiting.
    const Case cases[] = {{"paid", ZfType::eZFB, {"true=a=1&b"}, true},
                          {"cancelled", ZfType::eZFB, {"false=a=1&b"}, false},
                          {"twice", ZfType::eWx, {"true=a=1&b", "false=a=1&b"}, true},
                          {"not installed", ZfType::eWx, {"error=NoInstall"}, false},
                          {"of another purchase", ZfType::eZFB, {"true=other", "sure"}, {}},
                          {"none", ZfType::eWx, {}, {}}};
    for (const Case& one : cases) {
        SCOPED_TRACE(one.What);
        // All answers are given at once while the service is being asked. In the case "twice" the
        // second one, a refusal, must not change the result.
        const auto answer = [&one](const ServiceCall& call) {
            for (const std::string& text : one.Answers) call.Answer({text});
        };
        for (const char* method : {"AliPay", "WXPay"}) Engine::Services::Provide(Service::Payment, method, answer);
        const auto paying = Order(one.Way, "a=1&b");
        // An unfinished task becomes an empty optional, which equals the Paid of the cases that
        // wait.
        EXPECT_EQ(paying.IsDone() ? std::optional(paying.Result()) : std::nullopt, one.Paid);
    }
    // The last one is answered after all. A new order of the same number would have ended it, too.
    PayTool::WxCallBack("true=a=1&b");
    // Without a provided service the purchase has to end as not paid, rather than wait for an
    // answer that can't come.
    Engine::Services::Reset();
    const auto withoutService = Order(ZfType::eZFB, "c");
    EXPECT_TRUE(withoutService.IsDone() && !withoutService.Result());
}

TEST_F(PayTest, WhatWasPaidBeforeARestartStillArrives) {
    // No purchase is started here: the message alone has to open the reward.
    Msg::S2CRechargeAfter after;
    after.SetConfigId(1);
    after.Items().emplace_back(std::make_shared<Msg::Item>())->SetId(2);
    after.Items().front()->SetNum(60);
    Answer(567, after);
    Pass(1);
    EXPECT_TRUE(VKUIManager::GetByName("RewardUIForm"));
}

// Buys things for stand-in money, and finds them after a restart.
TEST_F(PlaythroughTest, WhatIsPaidArrivesOnce) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        const int32_t before = VKTools::GetDiamondNum();
        const auto buying = PayTool::Pay(1);
        game.Picture("shop-pay");
        game.Press("m_Confirm");
        game.Picture("shop-stand-in");
        game.Press("m_Pay");
        // Waits for an exact sum. The first purchase brings 120 diamonds and the pack 100 more,
        // hence the 220 below, counted from the same start.
        game.Until("the diamonds", [&] { return VKTools::GetDiamondNum() == before + 120; });
        game.Press("m_barImg");

        const auto* pack = DataConfig::GetConfig<PackageConfig>(104);
        const auto offering = PayTool::Offer({.mPackageConfig = pack});
        game.See("m_Button_buy");
        game.Pass(1);
        game.Picture("shop-offer");
        game.Press("m_Button_buy");
        game.Press("m_Confirm");
        game.Press("m_Pay");
        game.Until("the pack", [&] { return VKTools::GetDiamondNum() == before + 220; });
        EXPECT_EQ(GiftCityUIFormState::BoughtOf(104), 1u);
    });
    // A new session reads the account anew. The pack must still count as bought once, so nothing
    // is delivered a second time.
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.See("m_Zx");
        EXPECT_EQ(GiftCityUIFormState::BoughtOf(104), 1u);
        EXPECT_EQ(VKTools::GetItemNum(ItemId::PaidSoFar), 12);
    });
}
