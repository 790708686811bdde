/*
 * Checks which items the bag shows, in which order, and how they are used and sold. The tests on
 * BagTest fill the item table and the account, open the form and read its widgets; some then
 * change the counts by hand and post ItemsChanged. The two on PlaythroughTest register a player,
 * get items by commands and press through whole sequences, where a wrong count throws.
 */
#include "engine/UI/Slider.h"
#include "game/Account/State/AccountNews.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Bag/StorageUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "tests/game/Screens/FormFixture.h"
#include "tests/game/Screens/Playthrough.h"

using namespace VK_UI;
using testing::ElementsAre;

namespace {

class BagTest : public FormTest {
protected:
    // Item 10 is in the bag seven times, and so on.
    void OpenBag(const std::vector<std::string>& rows, Engine::OrderedMap<int32_t, int32_t> owned) {
        Replace("ItemDataConfig", rows);
        VK_Base::Data::AccountInfo::GetInstance().accountItems = std::move(owned);
        Open<StorageUIForm>(UIScene::OutSide);
    }
    // The ids in the order of the widgets. An inactive panel gives an empty list, whatever widgets
    // are still in it.
    std::vector<int32_t> Shown() {
        std::vector<int32_t> ids;
        if (Player.IsActive("m_StoragePanel"))
            for (const auto& item : Player.Node("m_StoragePanel/m_Content")->GetComponentsInChildren<RewardItem>(true))
                ids.push_back(item->CurrentItemconfig->id);
        return ids;
    }
    // Takes a place in the list and not an id: with 8, 7 and 3 shown, Choose(1) presses item 7.
    // The place must be below Shown().size().
    void Choose(size_t number) {
        Player.Node("m_StoragePanel/m_Content")
            ->GetComponentsInChildren<RewardItem>(true)[number]
            ->RareButton->Invoke();
        Pass(0.6);
    }
};

// On the device, as the server has told it.
int32_t Has(int32_t item) {
    return VKTools::GetItemNum(item);
}

}  // namespace

TEST_F(BagTest, TabsShowTheirKindsTheRarestFirst) {
    OpenBag({R"({"id": 1, "type": "Resource"})", R"({"id": 2, "type": "Other"})", R"({"id": 3, "type": "Piece"})",
             R"({"id": 4, "type": "Develop", "rank": "Rare"})", R"({"id": 5, "type": "Develop", "rank": "Rare"})",
             R"({"id": 6, "type": "Develop", "rank": "Epic"})", R"({"id": 7, "type": "UseToGet"})",
             R"({"id": 8, "type": "UseAllEquip"})", R"({"id": 9, "type": "Develop"})"},
            {{1, 5}, {2, 5}, {3, 5}, {4, 5}, {5, 5}, {6, 5}, {7, 5}, {8, 5}, {77, 5}});
    // Items 1 and 2 are left out for their types, 9 because he has none, and 77 because the table
    // has no row for it. The usable 8 and 7 lead without any rank; then the Epic 6 comes before
    // the Rare 5 and 4, where the higher id goes first.
    EXPECT_THAT(Shown(), ElementsAre(8, 7, 6, 5, 4, 3));
    EXPECT_TRUE(Player.IsActive("m_AllRed"));
    const auto tab = [&](const char* name) {
        EXPECT_TRUE(Player.Click(std::string("LeftPanel/") + name));
        Pass(0.6);
        return Shown();
    };
    EXPECT_THAT(tab("m_Usable"), ElementsAre(8, 7));
    EXPECT_THAT(tab("m_Material"), ElementsAre(6, 5, 4));
    EXPECT_THAT(tab("m_Piece"), ElementsAre(3));

    Choose(0);
    // The map is changed directly, so the trigger has to be posted by hand. Five other items
    // remain, which a jump back to the first tab would show; m_Null tells that the tab has stayed.
    VK_Base::Data::AccountInfo::GetInstance().accountItems->Remove(3);
    AI::TriggerBus::PostTrigger(ItemsChanged);
    Pass(0.2);
    EXPECT_TRUE(Player.IsActive("m_Null"));  // still among the pieces
    EXPECT_FALSE(Player.IsActive("m_ItemDes"));
}

TEST_F(BagTest, NobodyUsesOrSellsMoreThanHeHas) {
    VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos.emplace_back().star = 50;
    VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos.back().id = 20001;
    OpenBag({R"({"id": 3, "type": "Piece", "param": "20001", "price": {"1": 20}})", R"({"id": 7, "type": "UseToGet"})",
             R"({"id": 8, "type": "UseToSelect", "param": "7:2,3:1"})"},
            {{3, 12}, {7, 1500}, {8, 1}});
    Choose(1);
    EXPECT_EQ(Player.Text("m_ItemDes/m_Num"), "1500");
    // The description counts all 1500, but the number to use stops at 999.
    EXPECT_EQ(Player.Text("m_UseNum"), "999");
    const auto leave = [&](int32_t item, int32_t count) {
        (*VK_Base::Data::AccountInfo::GetInstance().accountItems)[item] = count;
        AI::TriggerBus::PostTrigger(ItemsChanged);
        Pass(0.2);
    };
    leave(7, 8);
    EXPECT_EQ(Player.Text("m_UseNum"), "8");
    // A choice below the stock survives, and a larger one shrinks to it: 3 stays 3 with 5 left and
    // becomes 2 with 2 left.
    Player.Node("m_UseSlider")->GetComponent<Engine::Slider>()->SetValue(3);
    leave(7, 5);
    EXPECT_EQ(Player.Text("m_UseNum"), "3") << "he opens three at a time";
    leave(7, 2);
    EXPECT_EQ(Player.Text("m_UseNum"), "2");
    Choose(0);
    EXPECT_EQ(Player.Text("m_UseNum"), "1");
    EXPECT_EQ(Player.Node("m_accessUse")->GetComponentsInChildren<RewardItem>().size(), 2u);

    Choose(2);
    EXPECT_TRUE(Player.IsActive("m_Soldier/m_Finish"));
    const auto typed = Player.Node("m_ItemDes/m_SellNum")->GetComponent<Engine::TextInput>();
    // He has 12 at a price of 20. The typed number is forced into 1 to 12 and the money follows:
    // 99 becomes 12, and 12 * 20 = 240, while -3 and 0 become 1, for 20.
    for (const auto& [text, count, money] :
         {std::tuple("5", "5", "100"), {"99", "12", "240"}, {"-3", "1", "20"}, {"0", "1", "20"}}) {
        typed->SetText(text);
        EXPECT_EQ(typed->GetText(), count);
        EXPECT_EQ(Player.Text("m_sellmoney"), money) << text;
    }
    // The field still holds 1 from the last case, and the smaller stock must not turn it into 11.
    leave(3, 11);
    EXPECT_EQ(typed->GetText(), "1") << "he sells them one by one";
}

TEST_F(BagTest, HundredsOfKindsOpenFast) {
    std::vector<std::string> rows;
    Engine::OrderedMap<int32_t, int32_t> owned;
    for (int32_t id = 1; id <= 600; ++id) {
        rows.push_back(Engine::Format(R"({{"id": {0}, "type": "Develop"}})", id));
        owned[id] = id;
    }
    OpenBag(rows, owned);
    // Speed is judged by the number of widgets and not by a clock: 600 kinds have to make fewer
    // than 100. With equal types the highest id comes first.
    EXPECT_LT(Shown().size(), 100u);  // those that can be seen
    EXPECT_EQ(Shown().front(), 600);
}

TEST_F(PlaythroughTest, ThingsAreOpenedAndSold) {
    Playthrough::ToldAgain = true;
    Play([](Playthrough& game) {
        game.Register();
        for (const char* gift : {"item 1001 12", "item 209 3", "item 201 40", "item 33 8", "item 219 2", "item 1010 3"})
            game.Command(gift);
        VKUIManager::Open<StorageUIForm>(UIScene::OutSide);
        // Goes by id and not by place; without a match it presses nothing and reports nothing.
        const auto choose = [&](int32_t id) {
            for (const auto& item : game.Node("m_StoragePanel/m_Content")->GetComponentsInChildren<RewardItem>())
                if (item->CurrentItemconfig->id == id) item->RareButton->Invoke();
            game.Pass(1);
        };
        const auto expect = [](const char* what, bool holds) {
            if (!holds) throw std::runtime_error(what);
        };
        game.See("m_StoragePanel/m_Rare");
        game.Pass(1);
        choose(1201);
        game.Picture("bag");
        // Read before the use, because the check is on the difference: 500 more, whatever he had.
        const int32_t coins = Has(1);
        game.Press("m_ItemDes/m_Use");
        game.See("RewardUIForm(Clone)/m_Rare");
        expect("the purse is open", Has(1) == coins + 500 && Has(1201) == 0);
        game.Press("RewardUIForm(Clone)/Title");

        // The first press comes without a choice and must bring the tip. Once the second widget,
        // at(1), is chosen, the same button works: three of 218 and none of 217.
        choose(1203);
        game.Press("m_ItemDes/m_Use");
        game.SeeTip("请先选择想要的物品");
        game.Node("m_accessUse")->GetComponentsInChildren<RewardItem>().at(1)->RareButton->Invoke();
        game.Pass(1);
        game.Picture("bag-choice");
        game.Press("m_ItemDes/m_Use");
        game.Press("RewardUIForm(Clone)/Title");
        expect("he has what he chose", Has(218) == 3 && Has(217) == 0);

        choose(1001);
        game.Picture("bag-piece");
    });
}

// Ten soldiers at a time, of whom one company stays.
TEST_F(PlaythroughTest, AHornCallsOneCompanyOfMany) {
    Play([](Playthrough& game) {
        game.Register();
        const auto give = [&](int32_t horns) { game.Command("item 1206 " + std::to_string(horns)); };
        give(1);
        VKUIManager::Open<StorageUIForm>(UIScene::OutSide);
        game.See("m_StoragePanel/m_Rare");
        game.Pass(1);
        for (const auto& item : game.Node("m_StoragePanel/m_Content")->GetComponentsInChildren<RewardItem>())
            if (item->CurrentItemconfig->id == 1206) item->RareButton->Invoke();
        // Clicks on until m_skip appears, so it needn't know how many animations come. It returns
        // only when the result window is gone, because the next steps go to the form behind it.
        const auto look = [&] {
            game.Press("PoolResultUIForm(Clone)/m_Opening");
            while (!game.IsActive("m_skip")) game.Click("m_skipAnimation"), game.Pass(0.6);
            game.Press("m_skip");
            game.Until("the end of the summoning", [&] { return !game.Has("PoolResultUIForm(Clone)"); });
            game.Pass(2);
        };

        game.Press("m_ItemDes/m_Use");  // which calls the first ones at once
        look();
        game.Picture("horn");
        game.See("HundredCardUIForm(Clone)/m_shadow/m_Num");  // the pieces of soldiers whom he has
        game.Press("HundredCardUIForm(Clone)/m_tenSummon");
        look();

        // When the server doesn't want to, the horn goes on where it stopped.
        give(-1);
        game.Press("HundredCardUIForm(Clone)/m_tenSummon");
        game.Until("the end of the screen", [&] { return !game.Has("HundredCardUIForm(Clone)"); });
        give(1);
        game.Pass(1);
        game.Picture("horn-refused");
        game.Press("m_ItemDes/m_Use");
        // The two rounds from before are still there, as page 2 of 2, and the horn hasn't begun
        // anew.
        game.SeeText("HundredCardUIForm(Clone)/m_page", "2/2");
        game.SeeText("HundredCardUIForm(Clone)/m_Num", "8");
        game.Press("HundredCardUIForm(Clone)/m_Left");
        game.Press("HundredCardUIForm(Clone)/m_Confirm");
        game.Pass(1);
        game.Picture("horn-question");
        give(1);
        game.BreakLine();
        for (const std::string button : {"m_OK", "m_CancelBtn", "m_tenSummon"}) {
            game.Click("HundredCardUIForm(Clone)/" + button);
            game.Pass(0.7);
        }
        // The error must be seen before the line is mended, else the break could pass unnoticed.
        // No button confirms again afterwards: the reward comes from the m_OK clicked before.
        game.See("UIRoot/m_NetConnectError");
        game.MendLine();
        game.Press("RewardUIForm(Clone)/Title");
        game.Until("the end", [&] { return !game.Has("HundredCardUIForm(Clone)"); });
        // Given were 1 - 1 + 1 + 1 = 2 horns, so one left means that one was used. The second was
        // there before the line broke, so a use carried out twice would leave none.
        if (Has(1206) != 1) throw std::runtime_error("it wasn't one horn that was used");
    });
}
