/*
 * Checks what happens when the server's answer is lost or comes after the player has moved on. The
 * first test runs the table of deeds, loses the reply to each and compares the game's own count
 * before and after. The others use BeforeTheAnswer to close, reopen or change a window while its
 * request is still under way, and look at what the answer does to the window that is open by then.
 * Server commands first give the player the items and levels he needs.
 */
#include <ranges>

#include "engine/UI/Slider.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/State/LevelState.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/SocialState.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/LineUp/ForbiddenUIForm.h"
#include "game/Screens/Shop/BuyItemShopUIForm.h"
#include "game/Screens/Tools/RowValue.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Messages/C2SBarrierBattleEnd.h"
#include "game/Tables/Messages/C2SBarrierBattleStart.h"
#include "game/Tables/Messages/C2SFriendAgreeWithIgnore.h"
#include "game/Tables/Messages/C2SFriendApplyAdd.h"
#include "game/Tables/Messages/C2SFriendSendVit.h"
#include "game/Tables/Messages/C2SFriendTakeVit.h"
#include "game/Tables/Messages/C2SGetFriendsInfo.h"
#include "game/Tables/Messages/C2SMopUP.h"
#include "game/Tables/Messages/C2SNewTalentActivation.h"
#include "game/Tables/Messages/C2SSendChatMessage.h"
#include "game/Tables/Messages/C2SShopBuy.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/ChatTextInfo.h"
#include "game/Tables/Messages/MopUPBaseInfo.h"
#include "game/Tables/Messages/MopUPInfo.h"
#include "tests/game/Screens/Playthrough.h"
#include "tests/SecondPlayer.h"

using namespace VK_UI;

namespace {

constexpr int32_t Good = 201;  // five a day, for copper

// Packs the table's entry into a value and takes it out again as the pointer type that Buy
// expects.
std::shared_ptr<const ShopConfig> TheGood() {
    return Boxed(DataConfig::GetConfig<ShopConfig>(Good)).As<BuyItemShopUIForm::Good>();
}

// The screen's name also has to be the name of its node, since the wait is for that name with
// "(Clone)" after it.
void OpenForm(Playthrough& game, const std::string& screen, const Engine::Value& userdata = {}) {
    VKUIManager::Open(screen, UIScene::OutSide, userdata);
    game.See(screen + "(Clone)");
    game.Pass(1);
}

// Something that he does, and how often the game believes that he has done it.
struct Deed {
    // The Id of the message whose answer gets lost.
    int Request;
    void (*Prepare)(Playthrough& game);
    const char* Button;
    // Reads the game's own state and not the server's. The count needn't begin at 0, as the test
    // looks at the difference.
    int64_t (*Count)();
};

const Deed Deeds[] = {
    {Msg::C2SNewTalentActivation::Descriptor().Id,
     [](Playthrough& game) {
         OpenForm(game, "TalentNewUIForm");
         game.Press("m_talent1");
     },
     "m_ActiveBtn", [] { return std::ranges::count(*TalentNewUIFormState::mActTalentIds, 1u); }},
    {Msg::C2SMopUP::Descriptor().Id,
     [](Playthrough& game) { OpenForm(game, "LevelSweepUIForm", Boxed(DataConfig::GetConfig<MapDesConfig>(1))); },
     "m_Button_1",
     [] {
         // There may be no info at all, or an empty list, before the first sweep. Both count as 0,
         // so the first sweep gives a difference of 1.
         const auto& swept = LevelSweepUIFormState::mMopUPInfo;
         return swept && !swept->MopUPBaseInfos().empty() ? int64_t(swept->MopUPBaseInfos().front()->Num()) : 0;
     }},
    {Msg::C2SShopBuy::Descriptor().Id,
     [](Playthrough& game) {
         // Not awaited here: the purchase goes on once the test has pressed the button.
         [[maybe_unused]] const auto buying = BuyItemShopUIForm::Buy(TheGood());
         game.See("BuyItemShopUIForm(Clone)");
     },
     "Sheet/m_buy", [] { return int64_t(ShopUIFormState::GetNowBuyNum(Good)); }},
    {Msg::C2SFriendTakeVit::Descriptor().Id, [](Playthrough& game) { OpenForm(game, "FriendUIForm"); },
     "m_FriendContent/FriendUIItem(Clone)/m_Get",
     [] { return int64_t(FriendUIFormState::mGetFriendsInfo->TakeVitNum()); }},
    {Msg::C2SSendChatMessage::Descriptor().Id,
     [](Playthrough& game) {
         OpenForm(game, "ChatUIForm", ChatUIFormState::ChatType::EWorld);
         // The count below looks for exactly this text, so the two must stay the same.
         game.Write("m_InputField", "Well met!");
     },
     "m_send",
     [] {
         return std::ranges::count_if(ChatUIFormState::mWordChat,
                                      [](const auto& said) { return said->TextInfo()->Text() == "Well met!"; });
     }},
};

}  // namespace

// The line is lost before the answer. Once it is back, the server tells how everything stands, and then answers.
TEST_F(PlaythroughTest, WhatHeDidCountsOnceThoughHeHearsOfItTwice) {
    Play([](Playthrough& game) {
        game.Register();
        game.Command("story 6");
        // Sends a request past the screens and keeps the game running until it is answered, so the
        // next step can build on it.
        const auto carry = [&](const auto& request) {
            const auto reply = Ask(request);
            game.Until("an answer", [&] { return reply.IsDone(); });
        };
        // He wins level 1, the one that is swept later.
        Msg::C2SBarrierBattleStart fight;
        fight.SetConfigId(1);
        carry(fight);
        Msg::C2SBarrierBattleEnd victory;
        victory.SetConfigId(1);
        victory.SetIsVictory(true);
        carry(victory);
        // The friends' screen needs somebody who has sent a gift. Berta applies, he agrees, and
        // then she sends it; she can do so only as a friend, hence the order.
        SecondPlayer berta("berta");
        Msg::C2SFriendApplyAdd apply;
        apply.SetRoleId(OwnRole());
        ASSERT_TRUE(berta.Ask(apply));
        Msg::C2SFriendAgreeWithIgnore agree;
        agree.RoleIds() = {berta.RoleId()};
        agree.SetLogicType(1);
        carry(agree);
        Msg::C2SFriendSendVit gift;
        gift.SetTargetRoleId(OwnRole());
        ASSERT_TRUE(berta.Ask(gift));

        for (const Deed& deed : Deeds) {
            deed.Prepare(game);
            game.See(deed.Button);
            // Opening the screen may have sent requests of its own. Their answers must be in
            // before the count is taken, or they could be mistaken for the deed.
            game.AwaitAnswers();
            const int64_t before = deed.Count();
            Playthrough::LoseReplyTo = deed.Request;
            game.Press(deed.Button);
            game.AwaitAnswers();
            game.Pass(1);
            // Shows that a reply really was lost. If none had been, the count would prove nothing
            // about hearing twice.
            EXPECT_EQ(Playthrough::LoseReplyTo, -1);
            EXPECT_EQ(deed.Count() - before, 1) << deed.Button;
            VKUIManager::CloseAllUI();
            game.Pass(1);
        }
    });
}

TEST_F(PlaythroughTest, TheShopSellsWhatWasAskedFor) {
    Play([](Playthrough& game) {
        game.Register();
        // The command runs while the window is already open, so the server's state can differ from
        // what the window was opened with. The slider is moved after the button was pressed, which
        // must not change how many are bought. The window is closed before the answer, and the
        // purchase still has to end with a result.
        const auto buyAndClose = [&](const char* meanwhile, bool stillFades = false) {
            const auto buying = BuyItemShopUIForm::Buy(TheGood());
            game.See("Sheet/m_buy");
            game.Pass(1);
            game.Command(meanwhile);
            game.BeforeTheAnswer([&] {
                game.Press("Sheet/m_buy");
                game.Node("m_UseSlider")->GetComponent<Engine::Slider>()->SetValue(1);
                VKUIManager::Get<BuyItemShopUIForm>()->Close();
                game.Pass(stillFades ? 0.1 : 1);
                EXPECT_EQ(game.Has("BuyItemShopUIForm(Clone)"), stillFades);
            });
            game.Until("the end of the purchase", [&] { return buying.IsDone(); });
            return buying.Result();
        };
        EXPECT_EQ(buyAndClose("item 1 5000"), 1);
        EXPECT_EQ(ShopUIFormState::GetNowBuyNum(Good), 1);
        // Read after the first purchase, so the next command takes away exactly the copper that is
        // left.
        const std::string all = std::to_string(VK_Base::Data::AccountInfo::GetItemCount(ItemId::Copper));
        EXPECT_EQ(buyAndClose(("item 1 -" + all).c_str()), 0);  // the server refuses
        // He still has no copper, so the server refuses again. This time the answer comes after
        // 0.1 seconds, when the closed window is still fading.
        EXPECT_EQ(buyAndClose("item 1 0", true), 0);
    });
}

TEST_F(PlaythroughTest, WhatHeHasPutOnOrTakenOffLateIsntOfferedAgain) {
    Play([](Playthrough& game) {
        using Equipments = Gear<VK_Base::Data::EquipmentInfo>;
        game.Register();
        game.Command("city 6");
        game.ReadNews();
        // Looks for a piece that the current hero can wear and that no hero is wearing yet.
        const auto free = std::ranges::find_if(Equipments::Owned(), [](const auto& piece) {
            return Equipments::CanWear(piece, CurrentHero()) && piece.heroIds.empty();
        });
        // The window gets a copy of the piece as it is now, not the entry in the account, and the
        // same pair serves for both rounds.
        const Engine::Value piece = std::pair(std::make_shared<VK_Base::Data::EquipmentInfo>(*free), CurrentHero());
        for (const std::string button : {"EquipmentUIItem(Clone)/m_onBtn", "EquipmentUIItem(Clone)/m_offBtn"}) {
            OpenForm(game, "EquipmentUIItem", piece);
            game.BeforeTheAnswer([&] {
                game.Click(button);
                VKUIManager::GetByName("EquipmentUIItem")->Close({}, false);
                OpenForm(game, "EquipmentUIItem", piece);
                // Nothing has been answered yet, so the reopened window still offers the same
                // button. The answer then has to close this second window, although it was the
                // first that asked.
                EXPECT_TRUE(game.IsActive(button));
            });
            EXPECT_FALSE(game.Has("EquipmentUIItem(Clone)")) << button;
        }

        // Nor does it disturb him who raises another piece by then.
        OpenForm(game, "EquipmentUIItem", piece);
        game.Command("item 30302 1");
        const Engine::Value other =
            std::pair(std::make_shared<VK_Base::Data::EquipmentInfo>(Equipments::Owned().back()), CurrentHero());
        // The answer for the first piece arrives while another piece is open with its m_MythPanel,
        // and that panel must stay.
        game.BeforeTheAnswer([&] {
            game.Click("EquipmentUIItem(Clone)/m_onBtn");
            VKUIManager::GetByName("EquipmentUIItem")->Close({}, false);
            OpenForm(game, "EquipmentUIItem", other);
            game.Press("EquipmentUIItem(Clone)/m_MythBtn");
        });
        EXPECT_TRUE(game.IsActive("EquipmentUIItem(Clone)/m_MythPanel"));
        VKUIManager::CloseAllUI();

        // The window of another piece stays, and no longer compares with it.
        using Relics = Gear<VK_Base::Data::RelicEquipmentInfo>;
        // Two more relics of a kind he has, so that one can be worn while the other is held
        // against it.
        game.Command("item " + std::to_string(Relics::Owned().front().id) + " 2");
        std::vector<Engine::Value> relics;
        // Taken from the end: relics[0] is the newest, which is put on next, and relics[1] is the
        // one before it.
        for (const auto& one : Relics::Owned() | std::views::reverse | std::views::take(2))
            relics.push_back(std::pair(std::make_shared<VK_Base::Data::RelicEquipmentInfo>(one), CurrentHero()));
        const auto wearing = Relics::Wear({Relics::Owned().back().onlyId}, CurrentHero());
        game.AwaitAnswers();
        OpenForm(game, "EquipmentUIItem", relics[0]);
        game.BeforeTheAnswer([&] {
            game.Click("EquipmentUIItem(Clone)/m_offBtn");
            VKUIManager::GetByName("EquipmentUIItem")->Close({}, false);
            OpenForm(game, "EquipmentUIItem", relics[1]);
            // The first relic still counts as worn until the answer comes, so the comparison with
            // it shows at first and has to go afterwards.
            EXPECT_TRUE(game.IsActive("EquipmentUIItem(Clone)/m_Equip"));
        });
        EXPECT_TRUE(game.IsActive("EquipmentUIItem(Clone)/m_Choose"));
        EXPECT_FALSE(game.IsActive("EquipmentUIItem(Clone)/m_Equip"));
    });
}

TEST_F(PlaythroughTest, ALateAnswerLeavesTheNextQuestionOpen) {
    Play([](Playthrough& game) {
        game.Register();
        for (const char* given : {"city 6", "item 17 1000", "item 216 10"}) game.Command(given);
        game.ReadNews();
        OpenForm(game, "DiamondTipUIForm", 100);
        // Both windows have the same name and differ only in their amount. The answer to the
        // question about 100 must not close the one about 500.
        game.BeforeTheAnswer([&] {
            game.Click("DiamondTipUIForm(Clone)/m_OK");
            VKUIManager::GetByName("DiamondTipUIForm")->Close({}, false);
            OpenForm(game, "DiamondTipUIForm", 500);
        });
        EXPECT_TRUE(game.Has("DiamondTipUIForm(Clone)"));
        VKUIManager::CloseAllUI();

        OpenForm(game, "ForbiddenUIForm");
        VKUIManager::Get<ForbiddenUIForm>()->BuyLock(Rank::Legend);
        game.Pass(1);
        game.BeforeTheAnswer([&] {
            game.Click("m_confirm");
            // Here the window stays the same and only its question changes, from Legend to Epic.
            // The answer to the first must leave the panel open for the second.
            VKUIManager::Get<ForbiddenUIForm>()->BuyLock(Rank::Epic);
        });
        EXPECT_TRUE(game.IsActive("m_UnlockPanel"));
    });
}
