/*
 * Checks that one intended purchase is paid once, however he taps while the answer is late or the
 * screen is moving. Replies are held back through the shared Playthrough::HoldReplies, the button
 * is pressed again, the replies are let go, and the account's items are compared with a copy made
 * before. Tables of rows say how to reach each button, what it costs and what has to be true
 * afterwards. The last test holds nothing back but taps fast where a window or a list row has just
 * arrived. HoldReplies has to be false again, and its waiters woken, before a step waits for an
 * answer.
 */
#include "engine/Core/Format.h"
#include "engine/UI/Dropdown.h"
#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/AuctionState.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/SocialState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/LineUp/ForbiddenUIForm.h"
#include "game/Screens/Shop/BuyItemShopUIForm.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/C2SApplyJoinTeam.h"
#include "game/Tables/Messages/C2SAuctionSell.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SCreateTeam.h"
#include "game/Tables/Messages/C2SFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/C2SFriendApplyAdd.h"
#include "game/Tables/Messages/C2SSoldierStarUp.h"
#include "game/Tables/Messages/C2SUnlockPotential.h"
#include "game/Tables/Messages/FriendInfo.h"
#include "game/Tables/Messages/S2CApplyRoleActInfo.h"
#include "game/Tables/Messages/S2CGetAuctionInfo.h"
#include "game/Tables/Messages/S2CGetFriendApplyInfo.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"
#include "tests/game/Screens/BattleSteps.h"
#include "tests/SecondPlayer.h"

using namespace VK_UI;
using namespace VK_Base::Data;

namespace {

// What a click must not start: nobody would wait for its task.
template <class Action>
concept Accepts = requires(Engine::Task<> (*pay)()) {
    // This only has to compile; nothing is run. It asks whether the type can be made from a
    // function that returns a task.
    Action(pay);
};
// A callback type that took such a function would drop the task it returns, and with it any error
// inside. If one of the two plain types is ever widened to accept it, the build stops here.
static_assert(Accepts<ClickAction> && !Accepts<UIFormBase::Call> && !Accepts<AI::Timer::WaitFunciton>);

using Goods = Engine::OrderedMap<int32_t, int32_t>;

// "2:50 17:-5": 50 diamonds less, 5 gold diamonds more.
std::string Costs(const Goods& before) {
    // Works on a copy, as the next loop adds keys to it.
    Goods all = before;
    // Naming a key adds it with a count of 0 and leaves present ones alone. Without this, an item
    // he had none of before would be missed: 10 new pieces of item 17 give 0 - 10, so "17:-10".
    for (const auto& [item, count] : *AccountInfo::GetInstance().accountItems) all[item];
    // A std::map sorts by id, whatever order the account has, so expected texts have to list their
    // ids in rising order.
    std::map<int32_t, int32_t> costs;
    // A positive number is spent and a negative one gained; items whose count hasn't changed are
    // left out.
    for (const auto& [item, count] : all)
        if (const int32_t cost = count - AccountInfo::GetItemCount(item)) costs[item] = cost;
    std::vector<std::string> texts;
    for (const auto& [item, cost] : costs) texts.push_back(Engine::Format("{0}:{1}", item, cost));
    return Engine::Join(texts, " ");
}

// The answer is late, and he presses again.
std::string CostsPressedTwice(Playthrough& game, const std::string& button) {
    // The button has to be there, and things have to settle, before the copy is made, or goods
    // still arriving would count as part of the price.
    game.See(button);
    game.Pass(1);
    // A copy by value, because the account's own map is what the answer changes.
    const Goods before = *AccountInfo::GetInstance().accountItems;
    // Held only after the screen has loaded, so nothing but the answers to the presses is late.
    Playthrough::HoldReplies = true;
    for (int press = 0; press < 2; ++press) {
        game.Click(button);
        // Seven frames of 0.1 put 0.7 between the presses. That is longer than the 0.5 in which a
        // second tap counts as the same one, so only the unanswered request can stop it.
        for (int frame = 0; frame < 7; ++frame) game.Frame(0.1);
    }
    Playthrough::HoldReplies = false;
    // Setting the flag alone doesn't wake a thread that is already waiting on it.
    Playthrough::HoldReplies.notify_all();
    // The answer has to be in, and a little time has to pass for the account to take it over,
    // before the goods are counted.
    game.Until("the answer", [] { return !Varnok::NetworkBytesMessageManager::IsAsking(); });
    game.Pass(1);
    return Costs(before);
}

// Hands out a copy of the last piece owned, so the screen's object doesn't change with the
// account's list. At least one piece has to be owned.
template <class Piece>
std::shared_ptr<Piece> Newest() {
    return std::make_shared<Piece>(Gear<Piece>::Owned().back());
}

// Star-ups, potential, pages and the selling of pieces all have to mean this same soldier.
constexpr int32_t Soldier = 20001;

// The soldier's title from the config is also the name of his node in the big view. The view is
// closed again before the page's toggle, whose node name is passed in, is pressed.
void ShowSoldier(Playthrough& game, const char* page) {
    game.Press("m_OpenBigView");
    game.Press("m_SoldierContent/" + SoldierConfig::Get(Soldier)->title + "/m_Icon");
    game.Press("m_CloseBigView");
    game.Press(page);
}

// Calls the button directly instead of tapping, so the item needn't be in sight. An id that isn't
// in the storage chooses nothing and reports nothing here.
void ChooseItem(Playthrough& game, int32_t id) {
    game.See("m_StoragePanel/m_Rare");
    game.Pass(1);
    for (const auto& item : game.Node("m_StoragePanel/m_Content")->GetComponentsInChildren<RewardItem>())
        if (item->CurrentItemconfig->id == id) item->RareButton->Invoke();
    game.Pass(1);
}

// For preparing an account without screens. It returns once the answer is in, so requests that
// build on each other can be sent in a row; the answer itself isn't checked.
template <class Request>
void Carry(Playthrough& game, const Request& request) {
    const auto reply = Ask(request);
    game.Until("an answer", [&] { return reply.IsDone(); });
}

// Without the battle; from then on it can be swept.
void WinTheFirstLevel(Playthrough& game) {
    // The start has to be answered before the victory is sent, and both have to name the same
    // level, the one that the sweeping rows open.
    Msg::C2SBarrierBattleStart fight;
    fight.SetConfigId(1);
    Carry(game, fight);
    Msg::C2SBarrierBattleEnd victory;
    victory.SetConfigId(1);
    victory.SetIsVictory(true);
    Carry(game, victory);
}

// A window that a tap opens, or a list that moves up after it. What a second one at the same place would take away is
// counted.
struct SecondTap {
    // Leaves the game at the moment when the button has come, or is about to come, under the
    // finger. Plain function pointers, so the lambdas in the table can't capture anything.
    void (*First)(Playthrough& game);
    const char* Button;
    // Has to fall when the button takes effect, as the test compares only its values before and
    // after.
    size_t (*Left)();
};

// An opened screen is found under its name with "(Clone)" added, and this returns only once it can
// be seen.
void Show(Playthrough& game, const char* screen, const Engine::Value& data = {}, UIScene place = UIScene::OutSide) {
    VKUIManager::Open(screen, place, data);
    game.See(screen + std::string("(Clone)"));
}
// The first of three rows goes.
void TapRow(Playthrough& game, const char* button, size_t (*left)()) {
    // Both are needed: the data may say three before a row has been built to tap.
    game.Until("three rows", [&] { return game.Has(button) && left() == 3; });
    game.Pass(1);
    game.Click(button);
    // Returns as soon as the data says two, without letting things settle: the next row is then
    // moving to where the first one was, and that is where the following taps go.
    game.Until("two rows", [&] { return left() == 2; });
}

// This and the next three count what the screens last received and don't ask the server. TapRow
// looks for the row's button first, so the list is there when it is counted.
size_t Friends() {
    return FriendUIFormState::mGetFriendsInfo->Friends().size();
}
size_t Applications() {
    return FriendUIFormState::mGetFriendApplyInfo->Friends().size();
}
// Until the first answer there is no list at all, which counts as no offers.
size_t Offers() {
    return AuctionUIFormState::mAuctionData ? AuctionUIFormState::mAuctionData->AuctionItems().size() : 0;
}
size_t Applicants() {
    return TeamDesUIFormState::mTeamInfo->ApplyRoles().size();
}

// One row of the tables: what to open, how to get to the button, and what one payment has to
// change.
struct Purchase {
    const char* Screen;
    // A function and not a value, so that the newest piece or the current hero is looked up when
    // the row's turn comes. Earlier rows may have changed them.
    Engine::Value (*Data)();
    // The steps from the opened screen until the button can be pressed.
    void (*Way)(Playthrough& game);
    const char* Button;
    // Written as the function Costs writes it: "2:-100 17:10" is 100 of item 2 gained for 10 of
    // item 17.
    const char* Costs;
    bool (*Then)(Playthrough& game) = nullptr;  // what has to be true after the answer
};

}  // namespace

TEST_F(PlaythroughTest, WhoPressesAgainBeforeTheAnswerPaysOnce) {
    Play([](Playthrough& game) {
        game.Register();
        game.Press("m_Zx");
        Fight(game);
        StayAtThisLevel();
        // The return is offered only to a dead hero, so he is killed inside the running battle.
        Kill(Varnok::PlayerSelfDatabase::entity);
        // One of item 533 goes and one of item 50 comes; a second payment would read "50:-2
        // 533:2".
        EXPECT_EQ(CostsPressedTwice(game, "m_ReBorn"), "50:-1 533:1") << "the hero's return";
        Win(game, 1);
        game.LeaveResult();
        game.ReadNews();

        // The goods have to be there before the rows run. Where they suffice for two payments, a
        // second one shows in the sum: 100 of item 222 are given and a wash takes 2, so twice
        // would be "222:4".
        for (const char* given :
             {"story 6", "city 6", "item 1 50000", "item 3 20", "item 5 1000", "item 17 100", "item 33 100",
              "item 201 100", "item 210 100", "item 214 100", "item 216 10", "item 217 2000", "item 220 100",
              "item 222 100", "item 533 5", "item 1001 1000", "item 1201 3", "item 30302 1", "item 80001 1"})
            game.Command(given);
        // Runs for 1 to 4, so four star-ups, each answered before the next is sent.
        for (int star = 1; star < 5; ++star) {
            Msg::C2SSoldierStarUp up;
            up.SetSoldierId(Soldier);
            Carry(game, up);
        }
        Msg::C2SUnlockPotential potential;
        potential.SetId(Soldier);
        Carry(game, potential);

        const auto nothing = [] { return Engine::Value(); };
        // For rows whose button is there as soon as the screen is open.
        const auto atOnce = [](Playthrough&) {};
        const Purchase purchases[] = {
            {"EquipmentUIItem", [] { return Engine::Value(std::pair(Newest<EquipmentInfo>(), CurrentHero())); },
             [](Playthrough& to) {
                 // The level button is on the page that m_MythBtn opens, and the body is scrolled
                 // to its end to bring it into reach.
                 to.Press("m_MythBtn");
                 to.Node("EquipmentUIItem(Clone)/Body")->GetComponent<Engine::ScrollView>()->ScrollToEnd();
             },
             "m_LvupBtn", "20:-10 214:5"},
            {"BossChallengeUIForm", nothing,
             [](Playthrough& to) {
                 // The way to the shop is pressed only when the entrance animation is over.
                 to.See("BossChallengeUIForm(Clone)/Main");
                 to.Until("the boss's entrance", [&] { return !to.IsActive("m_Animation"); });
                 to.Press("m_GoToShop");
             },
             "m_SkipTip/m_Confirm", "2:50"},
            {"ForgingUIForm", nothing, atOnce, "ForgingUIForm(Clone)/m_forging", "20:-10 217:30"},
            {"RelicWashUIForm", [] { return Engine::Value(Newest<RelicEquipmentInfo>()); }, atOnce, "m_ReBtn", "222:2"},
            {"ForbiddenUIForm", nothing,
             [](Playthrough&) { VKUIManager::Get<ForbiddenUIForm>()->BuyLock(Rank::Legend); }, "m_confirm", "216:1"},
            {"DiamondTipUIForm", [] { return Engine::Value(100); }, atOnce, "m_OK", "2:-100 17:10"},
            {"LevelSweepUIForm", [] { return Boxed(DataConfig::GetConfig<MapDesConfig>(1)); }, atOnce, "m_Button_1",
             "1:-80 3:2 5:-2 33:-1 1001:-10 1002:-10"},
            {"LineUpNewLevelUpUIForm", [] { return Engine::Value(0); }, atOnce, "m_Button_level_up", "33:3 201:2"},
            {"CityUIform", nothing,
             [](Playthrough& to) {
                 to.Press("m_LjgfPanel");
                 to.Press("m_CollectQk");
             },
             "m_CollectFastButton", "1:-240 20:-10 33:-5 201:-12 217:-1"},
            {"CityUIform", nothing, [](Playthrough& to) { to.Press("m_CollectAd"); }, "m_CollectADButton",
             "1:-120 12:-1 33:-2 53:-1 201:-6 533:1"},
            {"CityUIform", nothing, [](Playthrough& to) { to.Press("m_MainCity"); }, "m_CityLvUpPanel/m_Lvup",
             "1:30000 5:600"},
            {"SoldierUIform", nothing, [](Playthrough& to) { ShowSoldier(to, "m_StarToggle"); }, "m_LvupBtn",
             "1001:60"},
            {"SoldierUIform", nothing, [](Playthrough& to) { ShowSoldier(to, "m_HunYinToggle"); },
             "m_HunYinPanel/m_Lvup", "220:5"},
            {"SoldierUIform", nothing, [](Playthrough& to) { ShowSoldier(to, "m_PotentialToggle"); }, "m_Refresh",
             "31:-25 210:5"},
            {"StorageUIForm", nothing,
             [](Playthrough& to) {
                 // Three are given and the slider is set to one, so one use costs "1:-500 1201:1".
                 // If the second press also went through, it would be "1:-1000 1201:2".
                 ChooseItem(to, 1201);
                 to.Node("m_UseSlider")->GetComponent<Engine::Slider>()->SetValue(1);
             },
             "m_ItemDes/m_Use", "1:-500 1201:1"},
            {"StorageUIForm", nothing,
             [](Playthrough& to) {
                 // Pieces are sold of soldiers who need no more.
                 FindId(AccountInfo::GetInstance().accountSoldierInfos, Soldier)->star = 50;
                 // The star has to be written before the item is chosen, as the choice is what
                 // fills the panel with the sell button.
                 ChooseItem(to, 1001);
                 to.Node("m_ItemDes/m_SellNum")->GetComponent<Engine::TextInput>()->SetText("1");
             },
             "m_ItemDes/m_Sell", "1:-20 1001:1"},
        };
        // Rows share one account and run in order, so each is measured against a copy made just
        // before its own presses and not against the start.
        for (const Purchase& one : purchases) {
            VKUIManager::Open(one.Screen, UIScene::OutSide, one.Data());
            game.See(one.Screen + std::string("(Clone)"));
            game.Pass(1);
            // A lesson may lie over a screen that is opened for the first time; it is skipped only
            // where there is one.
            if (const char* lesson = "GuideUIForm(Clone)/m_Skip"; game.IsActive(lesson)) game.Press(lesson);
            one.Way(game);
            EXPECT_EQ(CostsPressedTwice(game, one.Button), one.Costs) << one.Screen << " " << one.Button;
            // The next row starts without this screen. Several rows in a row open the same one,
            // and each expects it fresh.
            VKUIManager::CloseAllUI();
            game.Pass(1);
        }
    });
}

// Nothing happens, so he closes the screen, opens it again, and presses once more what shows the same price.
TEST_F(PlaythroughTest, WhoComesBackBeforeTheAnswerPaysOnce) {
    Play([](Playthrough& game) {
        game.Register();
        // Well above one payment: the city's level takes 30000 of item 1 and 600 of item 5, and
        // 200000 and 9000 are given. A second payment is therefore not held off just by a want of
        // goods.
        for (const char* given :
             {"story 6", "city 6", "item 1 200000", "item 2 5000", "item 5 9000", "item 33 100", "item 201 100",
              "item 222 100", "item 1001 1000", "item 11 5", "item 17 100", "item 202 10", "item 216 10",
              "item 214 100", "item 217 1000", "item 218 500", "item 80011 4", "item 80001 1", "item 30302 1"})
            game.Command(given);
        game.ReadNews();
        WinTheFirstLevel(game);
        const auto nothing = [] { return Engine::Value(); };
        const Purchase purchases[] = {
            // The first one, as the hub still lies below.
            {"CityUIform", nothing, [](Playthrough& to) { to.Press("m_MainCity"); }, "m_CityLvUpPanel/m_Lvup",
             "1:30000 5:600",
             [](Playthrough& to) {
                 // The city was set to 6, so one payment makes 7. The number is read from the hub
                 // below, which has to follow too, and the window about the new level has to have
                 // come.
                 return to.Text("MainUIForm(Clone)/m_Citylevel") == "7" && to.Has("LvupNormalUIItem(Clone)");
             }},
            {"EquipmentUIItem", [] { return Engine::Value(std::pair(Newest<EquipmentInfo>(), CurrentHero())); },
             [](Playthrough& to) {
                 to.Press("m_MythBtn");
                 to.Node("EquipmentUIItem(Clone)/Body")->GetComponent<Engine::ScrollView>()->ScrollToEnd();
             },
             "m_LvupBtn", "20:-10 214:5",
             [](Playthrough& to) {
                 to.Press("m_MythBtn");
                 return to.Text("m_MythPanel/m_LevelText") == "2";
             }},
            {"LineUpNewLevelUpUIForm", [] { return Engine::Value(0); }, [](Playthrough&) {}, "m_Button_level_up",
             "33:3 201:2"},
            {"SoldierUIform", nothing, [](Playthrough& to) { ShowSoldier(to, "m_StarToggle"); }, "m_LvupBtn",
             "1001:20"},
            {"HeroUIform", nothing,
             [](Playthrough& to) {
                 to.Press("m_EquipmentToggle");
                 to.Press("m_Expansion");
             },
             "m_UpGrade", "2:40"},
            {"RelicWashUIForm", [] { return Engine::Value(Newest<RelicEquipmentInfo>()); }, [](Playthrough&) {},
             "m_ReBtn", "222:2"},
            {"LevelSweepUIForm", [] { return Boxed(DataConfig::GetConfig<MapDesConfig>(1)); }, [](Playthrough&) {},
             "m_Button_1", "1:-80 3:2 5:-2 33:-1 1001:-10 1002:-10"},
            {"NewSoldierGiftUIForm",
             [] {
                 constexpr uint32_t soldier = 23023;  // whoever's turn it is today
                 // The data is made before Open is called, so the screen already finds this
                 // soldier. Without it, which pieces come with the pack, here 20 of item 1010,
                 // would depend on the day.
                 NewSoldierUIFormState::msS2CApplyRoleActInfo->SetCurSoldierActId(soldier);
                 return Engine::Value();
             },
             [](Playthrough& to) { to.Node("m_Packs/m_gift_list")->Child(1).SetName("Paid"); }, "Paid/m_buy1",
             "2:300 1010:-20"},
            {"ForgingUIForm", nothing,
             [](Playthrough& to) {
                 // With both materials chosen the price is 35 of item 217 and 7 of item 218; the
                 // test before, which chooses none, pays 30 of item 217.
                 to.Press("m_materialSelect");
                 to.Press("m_materialSelect1");
             },
             "ForgingUIForm(Clone)/m_forging", "20:-10 217:35 218:7",
             [](Playthrough& to) {
                 // Forging again from the result window has to add exactly one piece, so the
                 // pieces are counted before the press.
                 const size_t pieces = Gear<EquipmentInfo>::Owned().size();
                 to.Press("EquipmentForgingUIItem(Clone)/m_forgeButton");
                 to.AwaitAnswers();
                 return Gear<EquipmentInfo>::Owned().size() == pieces + 1;
             }},
            {"ForbiddenUIForm", nothing,
             [](Playthrough&) { VKUIManager::Get<ForbiddenUIForm>()->BuyLock(Rank::Legend); }, "m_confirm", "216:1",
             [](Playthrough& to) { return !to.IsActive("m_UnlockPanel") && to.Text("m_LegendNum") == "0/2"; }},
            {"UserUIForm", nothing,
             [](Playthrough& to) {
                 to.Press("m_changeName");
                 to.Write("m_InputName", "Marenka");
             },
             "m_BtName", "11:1", [](Playthrough& to) { return !to.IsActive("m_ChangePanel"); }},
            {"AuctionDesUIItem",
             [] {
                 // Five are put up for sale and leave the account at once, hence "222:5"; an offer
                 // sent twice would take 10.
                 return Engine::Value(AuctionSelfItem{ItemId::RelicDust, 5});
             },
             [](Playthrough&) {}, "m_PutSell", "222:5",
             [](Playthrough& to) { return !to.Has("AuctionDesUIItem(Clone)"); }},
            {"SoldierUIform", nothing,
             [](Playthrough& to) {
                 // Set before the soldier's page is shown, as the page is drawn from this data.
                 FindId(AccountInfo::GetInstance().accountSoldierInfos, Soldier)->star = 50;
                 ShowSoldier(to, "m_StarToggle");
             },
             "m_StarUp", "",
             [](Playthrough&) {
                 // The soldier is looked up again, as the answer may have changed what the account
                 // holds.
                 return FindId(AccountInfo::GetInstance().accountSoldierInfos, Soldier)->isNotAddSoldierWeight;
             }},
            {"DiamondTipUIForm", [] { return Engine::Value(100); }, [](Playthrough&) {}, "m_OK", "2:-100 17:10",
             [](Playthrough& to) { return !to.Has("DiamondTipUIForm(Clone)"); }},
            {"TalentNewUIForm", nothing, [](Playthrough& to) { to.Press("m_talent1"); }, "m_ActiveBtn", "202:1",
             [](Playthrough& to) { return to.IsActive("m_talent1/light"); }},
            {"PassUIForm", nothing,
             [](Playthrough& to) {
                 // These steps are taken twice in each row, and by the second time m_open may be
                 // gone.
                 if (to.IsActive("m_open")) to.Press("m_open");
                 to.Press("m_buylv");
             },
             "m_BuyPanel/m_ConfirmButton", "2:80 20:-500", [](Playthrough& to) { return !to.IsActive("m_BuyPanel"); }},
            {"RelicSynthesisUIForm", nothing, [](Playthrough&) {}, "m_goBtn", "",
             [](Playthrough& to) { return to.Has("RelicSynthesisResultUIForm(Clone)"); }},
        };
        for (const Purchase& one : purchases) {
            // Copied once, before the first opening, so the payments of both presses would end up
            // in the sum.
            const Goods before = *AccountInfo::GetInstance().accountItems;
            // One whole visit, from opening the screen to the tap. It leaves the replies held, so
            // no answer comes in between the two visits.
            const auto press = [&] {
                Show(game, one.Screen, one.Data());
                game.Pass(0.6);
                if (const char* lesson = "GuideUIForm(Clone)/m_Skip"; game.IsActive(lesson)) game.Press(lesson);
                one.Way(game);
                game.See(one.Button);
                // The 0.6 is longer than the 0.5 in which a tap at the same place counts as a
                // repeated one.
                game.Pass(0.6);
                // On the first visit the screen has loaded by now. On the second, replies have
                // been held since the first, so the screen opens without knowing of the payment
                // and shows the old price.
                Playthrough::HoldReplies = true;
                game.Click(one.Button);
                // One frame, for the tap to become a request before the screen is closed.
                game.Frame(0.1);
            };
            press();
            VKUIManager::GetByName(one.Screen)->Close({}, false);
            game.Frame(0.5);  // until then, a tap there counts as the same one
            press();
            game.Picture("again-" + std::string(one.Screen));
            Playthrough::HoldReplies = false;
            Playthrough::HoldReplies.notify_all();
            game.AwaitAnswers();
            game.Pass(2);
            game.Picture("again-after-" + std::string(one.Screen));
            // Compared before Then runs, because Then may press on and pay for more, as the
            // forge's does.
            EXPECT_EQ(Costs(before), one.Costs) << one.Screen;
            // Rows without Then are judged by their price alone.
            EXPECT_TRUE(!one.Then || one.Then(game)) << one.Screen;
            VKUIManager::CloseAllUI();
            game.Pass(1);
        }
    });
}

// He has closed the forge before the piece came, and opened it again, where nothing is chosen.
TEST_F(PlaythroughTest, APieceThatComesLateIsForgedAgainAsItWas) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given : {"story 6", "city 6", "item 217 500"}) game.Command(given);
        game.ReadNews();
        const auto crystals = [] { return AccountInfo::GetItemCount(ItemId::RedCrystal); };
        const int32_t before = crystals();
        Show(game, "ForgingUIForm");
        // This choice goes with the screen that is closed below. Forging again has to follow the
        // piece that came, not what the reopened screen shows.
        game.Node("ForgingUIForm(Clone)/m_Dropdown")->GetComponent<Engine::Dropdown>()->SetIndex(5);
        game.Pass(1);
        Playthrough::HoldReplies = true;
        game.Click("ForgingUIForm(Clone)/m_forging");
        game.Frame(0.1);
        // Closed while the answer is still held, so the piece arrives at a screen that hasn't
        // asked for it.
        VKUIManager::GetByName("ForgingUIForm")->Close({}, false);
        Show(game, "ForgingUIForm");
        Playthrough::HoldReplies = false;
        Playthrough::HoldReplies.notify_all();
        game.AwaitAnswers();
        // What the first piece has cost. If it were 30, the difference from the start would be 30
        // now and has to be 60 after the second piece; forging by another choice could make it
        // something else.
        const int32_t price = before - crystals();
        game.Press("EquipmentForgingUIItem(Clone)/m_forgeButton");
        game.AwaitAnswers();
        EXPECT_EQ(before - crystals(), 2 * price);

        // Where he leaves the forge, nobody could do so.
        game.Press("EquipmentForgingUIItem(Clone)/m_confirmButton");
        // The same delay again, but this time he goes back to the hub and doesn't return to the
        // forge.
        Playthrough::HoldReplies = true;
        game.Click("ForgingUIForm(Clone)/m_forging");
        game.Frame(0.1);
        game.Click("ForgingUIForm(Clone)/m_back");
        Playthrough::HoldReplies = false;
        // The frames that follow are tiny, so hardly any game time passes until the answer is in.
        // It thus arrives while the screen he has left still exists, which is when a result window
        // could still open.
        Playthrough::HoldReplies.notify_all();
        while (Varnok::NetworkBytesMessageManager::IsAsking()) game.Frame(0.0001);  // it still fades
        game.Pass(1);
        EXPECT_FALSE(game.Has("EquipmentForgingUIItem(Clone)"));
    });
}

// In each row something has just come under the finger, and the tapping goes on there. Nothing may
// be taken by that, yet a single tap after a rest has to work.
TEST_F(PlaythroughTest, ASecondTapDoesntTakeWhatComesUnderTheFinger) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given :
             {"story 11", "city 6", "item 2 5000", "item 3 50", "item 217 500", "item 222 50", "item 30001 1"})
            game.Command(given);
        game.ReadNews();
        WinTheFirstLevel(game);
        Msg::C2SAuctionSell offer;
        offer.SetItemId(static_cast<uint32_t>(ItemId::RelicDust));
        offer.SetItemNum(5);
        offer.SetPrice(40);
        // Three offers, as TapRow waits for three rows. They take 15 of the 50 pieces given.
        for (int i = 0; i < 3; ++i) Carry(game, offer);
        Msg::C2SCreateTeam found;
        found.SetName("Millers");
        found.SetIsCreate(true);
        const auto team = Ask(found);
        game.Until("a team", [&] { return team.IsDone(); });
        Msg::C2SApplyJoinTeam join;
        // The screen's state is filled from the answer by hand: the id to join is read from it
        // next, and the team's row opens its screen with it.
        TeamDesUIFormState::mTeamInfo = team.Result()->TeamInfo();
        join.SetOnlyId(TeamDesUIFormState::mTeamInfo->ShowInfo()->OnlyId());
        Msg::C2SFriendApplyAdd apply;
        apply.SetRoleId(OwnRole());
        // Three players, each asking for friendship and for a place in the team, so that both
        // lists have the three rows TapRow needs.
        SecondPlayer others[] = {SecondPlayer("berta"), SecondPlayer("carla"), SecondPlayer("dora")};
        // Joining is asked only if the first request went well. A failure ends the play here, as
        // the rows below would wait in vain for three entries.
        for (SecondPlayer& other : others) ASSERT_TRUE(other.Ask(apply) && other.Ask(join)) << other.Error();

        const SecondTap taps[] = {
            {[](Playthrough& to) {
                 Show(to, "EquipmentUIItem", std::pair(Newest<EquipmentInfo>(), CurrentHero()), UIScene::UIItem);
             },
             "EquipmentUIItem(Clone)/m_sellBtn", [] { return Gear<EquipmentInfo>::Owned().size(); }},
            {[](Playthrough& to) {
                 // The first piece is paid for before the crystals are counted, since its window
                 // has to be there first. Only a further forging would lower the number.
                 Show(to, "ForgingUIForm");
                 to.Pass(1);
                 to.Click("ForgingUIForm(Clone)/m_forging");
                 to.See("EquipmentForgingUIItem(Clone)");
             },
             "EquipmentForgingUIItem(Clone)/m_forgeButton",
             [] { return size_t(AccountInfo::GetItemCount(ItemId::RedCrystal)); }},
            {[](Playthrough& to) { Show(to, "LevelSweepUIForm", Boxed(DataConfig::GetConfig<MapDesConfig>(1))); },
             "LevelSweepUIForm(Clone)/m_Button_5",
             [] { return size_t(AccountInfo::GetItemCount(ItemId::BattleTicket)); }},
            {[](Playthrough& to) {
                 // The purchase isn't awaited: this step needs no more than the open window, and
                 // m_buy is tapped later by the loop.
                 [[maybe_unused]] const auto buying = BuyItemShopUIForm::Buy(
                     Boxed(DataConfig::GetConfig<ShopConfig>(201)).As<BuyItemShopUIForm::Good>());
                 to.See("BuyItemShopUIForm(Clone)");
             },
             "Sheet/m_buy", [] { return size_t(AccountInfo::GetItemCount(ItemId::Copper)); }},
            {[](Playthrough& to) {
                 Show(to, "FriendUIForm");
                 to.Press("m_invite");
                 TapRow(to, "m_RequestContent/FriendUIItem(Clone)/m_Agree", &Applications);
             },
             "m_RequestContent/FriendUIItem(Clone)/m_Agree", &Applications},
            {[](Playthrough& to) {
                 // Of three applications the row before has answered two, one in TapRow and one
                 // with its last tap. The rest is answered here, which gives the three friends
                 // TapRow waits for, so this row has to stay behind that one.
                 Msg::C2SFriendAgreeWithIgnore last;
                 for (const auto& one : FriendUIFormState::mGetFriendApplyInfo->Friends())
                     last.RoleIds().push_back(one->Info()->RoleId());
                 last.SetLogicType(1);
                 Carry(to, last);
                 Show(to, "FriendUIForm");
                 to.Press("Foot/m_Delete");
                 TapRow(to, "m_FriendContent/FriendUIItem(Clone)/m_Delete", &Friends);
             },
             "m_FriendContent/FriendUIItem(Clone)/m_Delete", &Friends},
            {[](Playthrough& to) {
                 Show(to, "AuctionUIForm");
                 to.Press("LabelPanel/m_Sell");
                 TapRow(to, "AuctionItemUIItem(Clone)/m_OffBtn", &Offers);
             },
             "AuctionItemUIItem(Clone)/m_OffBtn", &Offers},
            {[](Playthrough& to) {
                 Show(to, "TeamDesUIForm", TeamDesUIFormState::mTeamInfo);
                 to.Press("m_inviteSetting");
                 TapRow(to, "m_applicationContent/TeamRoleUIItem(Clone)/m_refuseBtn", &Applicants);
             },
             "m_applicationContent/TeamRoleUIItem(Clone)/m_refuseBtn", &Applicants},
        };
        for (const SecondTap& one : taps) {
            one.First(game);
            game.See(one.Button);
            // Counted after First, so that what First itself has taken isn't held against the
            // taps.
            const size_t before = one.Left();
            // Only taps that meet the button count, so it may arrive late. 28 frames of 0.016 last
            // 0.448, just under the 0.5 in which a tap counts as a repeated one.
            for (int taps = 0; taps < 28; game.Frame(0.016)) taps += game.Click(one.Button);  // those that meet it
            game.AwaitAnswers();
            game.Pass(1);  // a list asks again
            // None of the 28 may have taken anything, although each met the button.
            EXPECT_EQ(one.Left(), before) << one.Button;
            // After the rest this is a tap of its own. It shows that the button works and that the
            // taps before were ignored, not that they met something dead.
            game.Click(one.Button);
            game.Until(one.Button, [&] { return one.Left() < before; });
            VKUIManager::CloseAllUI();
            game.Pass(1);
        }
    });
}
