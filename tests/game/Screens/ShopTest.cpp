/*
 * Checks paying, adverts, sign-in, shop and pass from the player's side, in two ways. The PayTest
 * cases open one form or start one task, hand in server messages by number with Answer, let
 * seconds go by with Pass, and look at what the form or its static state then holds. The
 * PlaythroughTest cases press named nodes through whole screens, and their second Play goes on
 * with the account that the first one left behind. Payment and adverts go through handlers
 * registered with Engine::Services, which are global, so a test has to provide them before it
 * starts the task that asks for them.
 */
#include "engine/Platform/Services.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Pass/PassProgress.h"
#include "game/Screens/Pass/PassUIForm.h"
#include "game/Screens/Recharge/Example.h"
#include "game/Screens/Recharge/GiftDiscountUIForm.h"
#include "game/Screens/Recharge/PayTool.h"
#include "game/Screens/Recharge/PayUIForm.h"
#include "game/Screens/Recharge/RechargeSignUIForm.h"
#include "game/Screens/Shop/ShopItemUIItem.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/UIRoot.h"
#include "game/Screens/Widgets/PointsBar.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/RechargeCardInfoBySign.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CGetFirstRecharge.h"
#include "game/Tables/Messages/S2CLookAdBefore.h"
#include "game/Tables/Messages/S2CRecharge.h"
#include "game/Tables/Messages/S2CRechargeAfter.h"
#include "game/Tables/Messages/S2CRechargeSignSign.h"
#include "game/Tables/Messages/S2CTakeRechargeSignNumReward.h"
#include "game/Tables/Messages/WeChatInfo.h"
#include "server/Clock.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;
using Engine::Service, Engine::ServiceCall;

namespace {

// Gives the tests below a purchase they can stop at the moment of payment. Service handlers are
// global and some of them hold references to locals of a test, so they are dropped after each test
// and can't be called by the next one.
class PayTest : public FormTest {
protected:
    ~PayTest() override { Engine::Services::Reset(); }

    // A purchase up to the moment when the service is asked.
    Engine::Task<bool> Order(ZfType way, const std::string& order) {
        // The task is kept, not waited for, because it can't go on until the form has been clicked
        // and the server has answered. It may still be open when it is returned, so a caller has
        // to ask IsDone before it reads Result.
        const auto paying = PayTool::Pay(1);
        Pass(1);
        EXPECT_TRUE(Player.Click(way == ZfType::eWx ? "m_ToggleWx" : "m_ToggleZfb"));
        EXPECT_TRUE(Player.Click("m_Confirm"));
        Pass(1);
        Msg::S2CRecharge reply;
        reply.SetConfigId(1);
        reply.SetSDKType(static_cast<uint32_t>(way));
        // Each way carries the order in a field of its own: eZFB as the order string, the other as
        // the prepay id inside a WeChatInfo, which has to be created first.
        if (way == ZfType::eZFB) {
            reply.SetOrderStr(order);
        } else {
            reply.SetWeChatInfo(std::make_shared<Msg::WeChatInfo>());
            reply.WeChatInfo()->SetPrePayId(order);
        }
        // With this answer the purchase turns to the payment service. The handlers used below
        // answer within the call itself, so a purchase can already be over when Answer returns.
        Answer(373, reply);
        return paying;
    }
};

}  // namespace

// An answer is the outcome, an equals sign and the order. For the order "a=1&b" the text
// "true=a=1&b" holds two equals signs, and the first one divides it. The first fitting answer
// decides, so in "twice" the later "false" changes nothing. "error=NoInstall" names no order and
// still ends the purchase, while "true=other" and the bare "sure" leave it waiting.
TEST_F(PayTest, EachAnswerOfTheServiceEndsItsPurchaseOnce) {
    struct Case {
        const char* What;
        ZfType Way;
        std::vector<std::string> Answers;
        std::optional<bool> Paid;  // nothing as long as it waits
    };
    const Case cases[] = {{"paid", ZfType::eZFB, {"true=a=1&b"}, true},
                          {"cancelled", ZfType::eZFB, {"false=a=1&b"}, false},
                          {"twice", ZfType::eWx, {"true=a=1&b", "false=a=1&b"}, true},
                          {"not installed", ZfType::eWx, {"error=NoInstall"}, false},
                          {"of another purchase", ZfType::eZFB, {"true=other", "sure"}, {}},
                          {"none", ZfType::eWx, {}, {}}};
    for (const Case& one : cases) {
        SCOPED_TRACE(one.What);
        // Holds the loop's case by reference. That is enough, since each round provides the
        // handler again before it places its order.
        const auto answer = [&one](const ServiceCall& call) {
            for (const std::string& text : one.Answers) call.Answer({text});
        };
        // Both methods get the same handler, so the case's way alone decides which of them is
        // asked.
        for (const char* method : {"AliPay", "WXPay"}) Engine::Services::Provide(Service::Payment, method, answer);
        const auto paying = Order(one.Way, "a=1&b");
        // Result is read only from a finished task. An open one becomes nullopt, which is equal to
        // the empty Paid of the cases that wait.
        EXPECT_EQ(paying.IsDone() ? std::optional(paying.Result()) : std::nullopt, one.Paid);
    }
    // The last one is answered after all. A new order of the same number would have ended it, too.
    PayTool::WxCallBack("true=a=1&b");
    // Removes the handlers that still refer to a case of the finished loop, before another order
    // could call them.
    Engine::Services::Reset();
    const auto withoutService = Order(ZfType::eZFB, "c");
    // With nobody to ask, the purchase has to end as not paid at once, or the caller would wait
    // for an answer that can't come.
    EXPECT_TRUE(withoutService.IsDone() && !withoutService.Result());
}

// Closing an advert proves nothing: three of the cases end with "close", and just the one that
// also brought "complete" and "reward" counts as seen. A failure to load has to end the task, too,
// not leave it open.
TEST_F(PayTest, AnAdvertCountsWhenItWasWatchedToItsEnd) {
    struct Case {
        const char* Loaded;
        std::vector<std::string> Shown;
        bool IsSeen;
    };
    const Case cases[] = {{"loaded", {"show", "complete", "reward", "close"}, true},
                          {"loaded", {"show", "skip", "close"}, false},
                          {"loaded", {"error", "close"}, false},
                          {"error", {}, false}};
    for (const Case& one : cases) {
        // The last event names the case. Where nothing was shown the list is empty and back()
        // would be undefined, so the load result stands in.
        SCOPED_TRACE(one.Shown.empty() ? one.Loaded : one.Shown.back());
        Engine::Services::Provide(Service::Advert, "Load", [&](const ServiceCall& call) { call.Answer({one.Loaded}); });
        Engine::Services::Provide(Service::Advert, "Show", [&](const ServiceCall& call) {
            for (const std::string& event : one.Shown) call.Answer({event});
        });
        const auto seeing = VKTools::SeeAdvertising(*AdvertisementConfig::Get(1));
        Msg::S2CLookAdBefore accepted;
        accepted.SetOnlyId("order");
        // Every case gets this acceptance, even the one whose advert doesn't load, and after it
        // the task has to be done in all four.
        Answer(571, accepted);
        EXPECT_TRUE(seeing.IsDone() && seeing.Result() == one.IsSeen);
    }
}

// No purchase is started here. The message alone has to bring up the reward form, as there is no
// waiting task that could do it.
TEST_F(PayTest, WhatWasPaidBeforeARestartStillArrives) {
    Msg::S2CRechargeAfter after;
    after.SetConfigId(1);
    after.Items().emplace_back(std::make_shared<Msg::Item>())->SetId(2);
    after.Items().front()->SetNum(60);
    Answer(567, after);
    Pass(1);
    EXPECT_TRUE(VKUIManager::GetByName("RewardUIForm"));
}

// The game has rested, so all of that comes with the first frames. It shows when the player has found his way back.
TEST_F(PayTest, WhatWasPaidWhileTheWindowWasHiddenWaitsForThePlayer) {
    const auto root = Open<UIRoot>(UIScene::OutSide);
    // Leaving and coming back happen without a frame between them and the message, so the form
    // meets the reward in the same moment as the return.
    root->OnApplicationPause(true);
    root->OnApplicationPause(false);
    Msg::S2CRechargeAfter after;
    after.SetConfigId(1);
    after.Items().emplace_back(std::make_shared<Msg::Item>())->SetId(2);
    after.Items().front()->SetNum(60);
    Answer(567, after);
    // No time has gone by since the return, so the reward must be held back for now. One second
    // later it has to be there, which shows that it was delayed and not lost.
    EXPECT_FALSE(VKUIManager::GetByName("RewardUIForm"));
    Pass(1);
    EXPECT_TRUE(VKUIManager::GetByName("RewardUIForm"));
}

TEST_F(PayTest, WhatIsOverCantBeBoughtAnyMore) {
    // The list and this variable share one object, so the id and the end time set after adding it
    // are what the form finds in the list.
    const auto bag = GiftCityUIFormState::mBags.emplace_back(std::make_shared<Msg::GiftBagInfo>());
    bag->SetConfigId(102);
    bag->SetEndTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)) + 3);
    Open<GiftDiscountUIForm>(UIScene::OutSide,
                             GiftDiscountData{.mPackageConfig = DataConfig::GetConfig<PackageConfig>(102)});
    EXPECT_TRUE(VKUIManager::Has<GiftDiscountUIForm>());
    // The bag ends after three seconds and four go by, so the form has to close without a click.
    Pass(4);
    EXPECT_FALSE(VKUIManager::Has<GiftDiscountUIForm>());
}

// It begins where the player is, and counts whole days of his cards, but the last one, too.
TEST_F(PayTest, TheSignInShowsTheNextDayAndWhatIsLeftOfTheCards) {
    const auto form = Open<RechargeSignUIForm>(UIScene::OutSide);
    // Seconds left, and the days to be shown. 47 hours are 1.96 days and show 1, 49 hours are 2.04
    // days and show 2. 60 seconds would round down to 0, but a card that still runs shows at least
    // 1.
    const std::pair<int64_t, const char*> cards[] = {{60, "1"}, {47 * 3600, "1"}, {49 * 3600, "2"}};
    Msg::S2CApplyRechargeSign sign;
    sign.SetSignConfigId(26);
    sign.SetCanSignNum(1);
    // Ids run from 1 to 3 in the order of the table. The loop that reads m_lastday1 to m_lastday3
    // counts the same way, so each label is compared with its own card.
    for (uint32_t id = 1; const auto& [left, days] : cards) {
        const auto& card = sign.CardInfo().emplace_back(std::make_shared<Msg::RechargeCardInfoBySign>());
        card->SetConfigId(id++);
        card->SetEndTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false) + left));
    }
    Answer(275, sign);
    Pass(1);
    EXPECT_LT(UIFormBase::FindComponent<Engine::ScrollView>(&form->Object(), "m_monthContent")->Position().y, 0.1f);
    for (int card = 1; const auto& [left, days] : cards)
        EXPECT_TRUE(Player.Text("m_lastday" + std::to_string(card++)).ends_with(Language(9) + days + Language(12)))
            << left;

    // After an outage he hears first how he stands, and then the answer.
    const auto signing = form->Object().GetComponentsInChildren<RechargeSignUIItem>().front()->mSign();
    // The same message is sent again with just the day moved on, so it still grants one more
    // sign-in. It stands for a state in which the server has already counted this one.
    sign.SetSignConfigId(27);
    Answer(275, sign);
    Msg::S2CRechargeSignSign reply;
    reply.SetSignConfigId(27);
    Answer(277, reply);
    // The reply for day 27 must not be counted on top of the state that already includes it.
    // Taking one off again would leave 0 here.
    EXPECT_EQ(RechargeSignUIFormState::mRechargeSignData->CanSignNum(), 1u);
}

// The server has told so when the answer comes, and that stays.
TEST_F(PayTest, TheSignInBeginsAnewAfterItsLastReward) {
    const auto form = Open<RechargeSignUIForm>(UIScene::OutSide);
    Msg::S2CApplyRechargeSign sign;
    sign.SetSignConfigId(112);
    sign.SetSignTakeNumConfigId(515);
    Answer(275, sign);
    Pass(1);
    const auto bar = form->Object().GetComponentsInChildren<PointsBar>().front();
    // The last reward on the bar is claimed, and its answer is still open when the new state comes
    // in.
    bar->Object().GetComponentsInChildren<RewardItem>().back()->RareButton->Invoke();
    // An empty message, so its reward id is 0. The reply that follows must not bring back 515 or
    // count on from it.
    Answer(275, Msg::S2CApplyRechargeSign());
    Answer(279, Msg::S2CTakeRechargeSignNumReward());
    EXPECT_EQ(RechargeSignUIFormState::mRechargeSignData->SignTakeNumConfigId(), 0u);
}

namespace {

// What is bought may come at once, or open something.
void PayStandInMoney(Playthrough& game, bool comes = true) {
    // Needs an offer sheet to be open already. With comes set, a reward form is expected and
    // dismissed through m_barImg. For a purchase that opens something instead, such as the fund or
    // the pass card, pass false and check for its own sign, or the last press would look for a
    // form that isn't there.
    game.Press("Sheet/m_Button_buy");
    game.Press("m_Confirm");
    game.Press("m_Pay");
    if (comes) game.Press("m_barImg");
}

}  // namespace

// For coins, for diamonds and for stand-in money; and all of it is there after a restart.
TEST_F(PlaythroughTest, APlayerGoesShopping) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        game.Register();
        for (const char* command : {"story 9", "city 4", "item 1 20000", "item 2 1000", "item 100004 1"})
            game.Command(command);
        game.ReadNews();
        // Another screen leads to one of its pages, and the answers are late.
        game.BeforeTheAnswer([&] {
            // Opening the shop and the three seconds after it both lie before the answer, so the
            // clicks to the page are made while its data is still on the way. The page has to be
            // right all the same once the answer is there.
            VKTools::OpenUIAndClickButton("ShopUIForm", "button5", 500, "m_Friend");
            game.Pass(3);
        });
        game.See("ShopUIForm(Clone)/m_ChooseFriend");
        game.Press("ShopUIForm(Clone)/m_return");
        game.Press("m_Shop");
        game.See("m_Cards/m_BuyCard");
        game.Pass(1);
        game.Picture("shop-cards");
        game.Press("button2");
        game.See("m_DiamondContent/m_Db");
        game.Picture("shop-diamonds");
        // Read before the offer is opened, so that the difference below is this one purchase.
        const int32_t diamonds = VKTools::GetDiamondNum();
        game.Press("m_DiamondContent/m_Db");
        game.See("Sheet/m_Button_buy");
        game.Picture("shop-offer-diamonds");
        Playthrough::LoseReplyTo = Msg::C2SGMRequest::Descriptor().Id;  // the payment, which is seen all the same
        PayStandInMoney(game);
        // The value goes back to -1 when a reply has been dropped. Without this check the test
        // would also pass if nothing had been lost.
        EXPECT_EQ(Playthrough::LoseReplyTo, -1);
        // Exactly 120 more: the lost reply may neither swallow the purchase nor let it count
        // twice.
        EXPECT_EQ(VKTools::GetDiamondNum(), diamonds + 120);

        game.Press("button3");
        game.See("m_Gifts/m_Db");
        game.Pass(1);
        game.Picture("shop-gifts");
        game.Press("m_ActivityGift");
        game.See("m_Gifts/m_Db");
        game.Pass(1);
        game.Picture("shop-event");
        EXPECT_FALSE(game.IsActive("m_GiftPanel/m_time"));  // the event runs for years
        game.Press("button4");
        game.See("m_AdContent/m_buy");
        game.SeeText("m_AdNum", "2");  // adverts for a wish
        game.Pass(1);
        game.Picture("shop-welfare");
        game.Press("button5");
        game.Press("ShopUIForm(Clone)/m_Friend");
        game.See("m_ActivityContent/m_buy");
        game.Pass(1);
        game.Picture("shop-portraits");
        for (const auto& [portrait, isSoldOut] : {std::pair(403, true), {404, false}})  // he has the first one
            EXPECT_EQ(ShopItemUIItem::CheckBuyFinish(*DataConfig::GetConfig<ShopConfig>(portrait)), isSoldOut);
        // The coin shown at the top has to follow the chosen page, there and back.
        game.Press("m_SoldierCoin");
        EXPECT_EQ(game.Sprite("m_Coin/m_Icon"), "ItemIcon/Item_4.png");
        game.Press("m_Normal");
        EXPECT_EQ(game.Sprite("m_Coin/m_Icon"), "ItemIcon/Item_2.png");
        game.See("m_ActivityContent/m_buy");
        game.Pass(1);
        game.Picture("shop-goods");
        game.Press("m_ActivityContent/m_buy");  // something free, which asks nothing
        game.Press("m_barImg");
        // The free one is gone, so the same path now leads to something with a price, which opens
        // a sheet first.
        game.Press("m_ActivityContent/m_buy");
        game.See("Sheet/m_buy");
        game.Picture("shop-buy");
        game.Press("Sheet/m_buy");
        game.Press("m_barImg");
        // The 10 just bought. The second run expects 30, so 20 more have to come from what
        // follows.
        EXPECT_EQ(VKTools::GetItemNum(ItemId::Breakstone), 10);
        game.Press("button6");
        game.See("m_Rewards/m_free");
        game.Pass(1);
        game.Picture("shop-funds");
        game.Press("m_Button_get_all");
        game.Press("m_barImg");
        game.Press("m_return");

        game.See("m_Gifts/m_icon");
        game.Picture("hub-packs");
        game.Press("m_Gifts/m_icon");  // a pack that came with the city
        game.See("m_ItemPanel");
        game.Picture("shop-pack");
        game.Press("Sheet/m_buy");
        PayStandInMoney(game);
        game.Press("m_Brqd");  // the events sell packs, too
        game.See("ActivityUIForm(Clone)");
        // Needs a city pack that is still listed. It is looked at but not paid for, so one is left
        // for the second run to find.
        VKUIManager::Open("GiftCityUIForm", UIScene::OutSide, GiftCityUIFormState::mCityBags.back());
        // The first press opens the discount form over the pack. The others close the forms from
        // the top one down, as each lies over the next.
        for (const char* next : {"GiftCityUIForm(Clone)/m_buy", "GiftDiscountUIForm(Clone)/m_guan_bi",
                                 "GiftCityUIForm(Clone)/m_close", "ActivityUIForm(Clone)/m_returnClose"})
            game.Press(next);

        game.Press("m_Pass");
        game.See("m_open");
        game.Picture("pass-season");
        game.Press("m_open");
        game.Press("m_buylv");
        game.See("m_ConfirmButton");
        game.Picture("pass-levels");
        game.Press("m_ConfirmButton");
        game.SeeText("m_Level", "1");
        game.Picture("pass");
        // Takes what the bought level brought. The second run relies on it when it expects no
        // rewards to be left.
        game.Press("m_getAll");
        game.Press("m_barImg");
        game.Press("m_Lvup");
        game.See("m_seniorBuy");
        game.Picture("pass-cards");
    });
    // Nobody registers this time: the start button leads back into the same account, so all that
    // is checked here has to come from what was stored.
    Play([](Playthrough& game) {
        game.Press("m_StartButton");
        game.ReadNews();
        game.See("m_Gifts/m_icon");  // the other pack of the city
        game.Press("m_Pass");
        game.SeeText("m_Level", "1");
        EXPECT_FALSE(Pass::HasRewards());
        EXPECT_EQ(VKTools::GetItemNum(ItemId::PaidSoFar), 12);
        EXPECT_EQ(VKTools::GetItemNum(ItemId::Breakstone), 30);  // bought, and from the pack
        EXPECT_EQ(GiftCityUIFormState::BoughtOf(102), 1u);
        EXPECT_EQ(ShopUIFormState::GetNowBuyNum(201), 1);
        game.Press("m_return");
        game.Press("m_Shop");
        game.See("m_Cards/m_BuyCard");
        game.Pass(1);
        game.Picture("shop-cards");
        game.Press("m_Cards/m_BuyCard");  // the first one is free
        game.Press("Sheet/m_Button_buy");
        game.Press("m_barImg");
        game.Press("m_CardSign");
        game.Pass(1);
        game.Picture("sign-in");
        game.Press("m_monthContent/m_Rare");
        game.Press("m_barImg");
        game.Press("m_close");
        game.Press("m_return");

        game.Press("m_RechargeFirst");
        game.See("m_get");
        game.Pass(1);
        game.Picture("first-payments");
        game.Press("m_get");  // twelve yuan are enough for the first day
        game.Press("RewardUIForm(Clone)/Title");

        // On the third day, who has paid enough takes all the rest, and needs the way there no more.
        game.Command("item 13 1000");
        // The clock moves one day at a time, and the loop waits until the client has noticed
        // before it goes on. The first day was taken above, so days 2 and 3 are left for a single
        // press of m_get.
        for (int day = 2; day <= 3; ++day) {
            Server::ClockAhead += Server::ADay;
            game.Until("another day", [&] { return RechargeUIFormState::mRechrgeData->Day() == uint32_t(day); });
        }
        game.Pass(1);
        game.Press("m_get");
        game.Press("RewardUIForm(Clone)/Title");
        game.Until("the end of the way", [&] { return !game.IsActive("MainUIForm(Clone)/m_RechargeFirst"); });
    });
}

// A fund and the card of the pass pay back, a wish at the spring brings something, and a new season begins anew.
TEST_F(PlaythroughTest, WhatLastsIsBoughtOnce) {
    Playthrough::WithPlenty = false;
    Play([](Playthrough& game) {
        // Lengthens the pass in memory: each entry of level 30 is copied for levels 31 to 50,
        // which makes 20 more. The loop runs over a copy of the list, because push_back could
        // invalidate iterators into the list itself. Every new level gets its own object, so the
        // entry of level 30 keeps its number.
        auto& levels = const_cast<PassDataConfig&>(DataConfig::Get<PassDataConfig>()).values;
        for (const auto& last : std::vector(levels)) {
            if (last->level != 30) continue;
            for (int32_t level = 31; level <= 50; ++level) {
                const auto more = std::make_shared<PassConfig>(*last);
                more->level = level;
                levels.push_back(more);
            }
        }
        game.Register();
        for (const char* command : {"story 9", "city 4", "item 2 5000", "item 12 3"}) game.Command(command);
        game.ReadNews();
        game.Press("m_Shop");
        game.Press("button6");
        game.Press("m_FundPanel/Offer/m_Button_buy");
        PayStandInMoney(game, false);
        game.See("m_FundPanel/Offer/m_bought");
        // Read after the fund was paid for, so that any gain comes from its rewards.
        const int32_t diamonds = VKTools::GetDiamondNum();
        game.Press("m_Button_get_all");
        game.Press("m_barImg");
        EXPECT_GT(VKTools::GetDiamondNum(), diamonds);
        game.Press("m_return");

        game.Press("m_Pass");
        game.Press("m_open");
        game.Press("m_Lvup");
        game.Press("m_seniorBuy");
        PayStandInMoney(game, false);
        // No reward form marks the end of this purchase, so the test waits for the card itself.
        game.Until("the card", [] { return Pass::HasCard(); });
        game.Pass(1);
        game.Picture("pass-bought");
        VKUIManager::CloseUI<PassUIForm>();

        // Far into a long season, it opens at the player's own level.
        game.Command(Engine::Format("item {0} {1}", ItemId::PassExperience, 32 * Pass::Now().PerLevel));
        // Experience for 32 levels was just added, which leads past level 30 and into the added
        // entries. The level is read and not assumed, since the player had some progress before.
        const int32_t level = Pass::Now().Level;
        game.Press("m_Pass");
        game.SeeText("m_Level", std::to_string(level));
        game.Pass(1);
        game.Picture("pass-long");
        const auto list = game.Node("m_PassRewardScrollView")->GetComponent<Engine::ScrollView>();
        // Levels count from 1 and children from 0, so level 32 is child 31. Corner 0 is on the
        // left and corner 2 on the right, and both have to lie within the viewport for the entry
        // to be fully in sight.
        const auto own = Engine::Rectangle::Of(list->Content()->Object().Child(level - 1))->WorldCorners();
        const auto sight = list->Viewport()->WorldCorners();
        EXPECT_TRUE(own[0].x >= sight[0].x && own[2].x <= sight[2].x);
        VKUIManager::CloseUI<PassUIForm>();

        game.Press("m_Brqd");
        game.Press("Water");
        game.See("m_WishBtn");
        game.Pass(1);
        game.Picture("spring");
        game.Press("m_WishBtn");
        game.Press("m_barImg");
        // Three were given at the start, and one wish takes one.
        EXPECT_EQ(VKTools::GetItemNum(12), 2);
        game.Pass(1);
        game.Picture("spring-wish");
    });
    Play([](Playthrough& game) {
        // Set before the start button, so the player logs in sixty days later and meets a new
        // season from the first screen on. The cast makes the product 64 bits wide.
        Server::ClockAhead = 60 * static_cast<int64_t>(Server::ADay);
        game.Press("m_StartButton");
        game.Press("m_Pass");
        game.Press("m_open");
        // Neither the experience nor the card of the old season may carry over, although the
        // account is the same.
        game.SeeText("m_Level", "0");
        EXPECT_FALSE(Pass::HasCard());
    });
}
