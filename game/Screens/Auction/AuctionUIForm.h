/*
 * Holds the state and the bound widgets of the auction screen. m_tabs picks one of five main
 * areas, while m_pages, m_records and m_goods narrow down what is listed. What the player last
 * asked for is kept apart from what shows, since an answer comes later than the click. Widgets are
 * found by their path below the form, so a path here and the name in the layout must change
 * together.
 */
#pragma once

#include "engine/UI/Dropdown.h"
#include "game/Screens/Auction/AuctionDetail.h"
#include "game/Screens/Tools/Lookup.h"
#include "game/Screens/Widgets/ItemWidgets.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"

namespace VK_UI {

// The auction house: offers of all players and of the house, page by page, notes for gold diamonds, what the player
// sells, and his records.
class AuctionUIForm final : public UIFormBase, public AuctionUIFormState {
public:
    // The numbers are written out, so the order of the list carries no meaning. m_tabs makes use
    // of that: it starts with JingPai (3) and has JiShou (0) in the fourth place.
    ENGINE_NESTED_ENUM(MainButtonType, int32_t, JiShou = 0, YiZhuanQiPai = 1, ShuiJing = 2, JingPai = 3, JiaoYiJiLu = 4)
    void OnInit(const Value& userdata) override;

private:
    void ShowTab(MainButtonType type);
    FreeTask<> GetAllData(DataType type, uint32_t page, bool orFirst = false);  // where there are none
    // Repeats what m_wanted holds, not what shows: if page 3 was asked for while page 2 is still
    // on the screen, page 3 is asked for again. orFirst stays false.
    void AskAgain() { GetAllData(m_wanted.Type, m_wanted.Page); }
    void ShowPage();
    void ShowLot(const std::shared_ptr<Msg::AuctionShowItem>& lot);  // the chosen one; null when it has gone
    FreeTask<> GetAuctionHistory(RecordType type);
    void ShowRecords(RecordType type);
    // The id comes by value, because a coroutine keeps its own copy of such a parameter while it
    // waits. A reference could point to a string that is gone by then.
    Task<> GetReward(std::string oid, RecordType type);
    Task<> GetOneReward();
    Task<> LowerItem(std::string oid);
    void ShowOwnGoods();
    void UpdateRed();
    void ShowGuide();

    DataType mCurrentType = DataType::First;  // of the page that shows
    // Starts with the first kind and page 1, so AskAgain has a valid request even before a tab is
    // clicked.
    struct Asked {
        DataType Type = DataType::First;
        uint32_t Page = 1;
    } m_wanted;  // what the marked tabs stand for, also before it has come
    Lookup m_lookup;
    // The choice is a string and not a lot, so it can be compared with the lots of a newly fetched
    // page, whose objects are different ones.
    Choice<std::string> m_chosenLot;
    bool m_hasSeenOffers = false;  // since the form has opened

    Bound<Button> m_return{this, "UpPanel/m_return"};
    Bound<Button> m_AuctionDetail{this, "UpPanel/m_AuctionDetail"};
    Panel<ItemPurse> m_Notes{this, "UpPanel/m_Notes"};
    Panel<ItemPurse> m_GoldDiamonds{this, "UpPanel/m_GoldDiamonds"};
    // Each tab names its button, its mark and its panel, by position. The marks do not follow the
    // buttons' names: m_Sell goes with m_ChooseSoldierCoin and m_Record with m_ChooseFriend.
    PageTabs<MainButtonType> m_tabs{this,
                                    {{MainButtonType::JingPai, {"m_Buy", "m_ChooseBuy", "m_BuyPanel"}},
                                     {MainButtonType::YiZhuanQiPai, {"m_OneCoin", "m_ChooseOneCoin", "m_OneCoinPanel"}},
                                     {MainButtonType::ShuiJing, {"m_Exchange", "m_ChooseNormal", "m_ExchangePanel"}},
                                     {MainButtonType::JiShou, {"m_Sell", "m_ChooseSoldierCoin", "m_SellPanel"}},
                                     {MainButtonType::JiaoYiJiLu, {"m_Record", "m_ChooseFriend", "m_RecordPanel"}}}};
    Bound<SceneObject> m_OneCoinRed{this, "m_OneCoin/m_OneCoinRed"};
    Bound<SceneObject> m_RecordRed{this, "m_Record/m_RecordRed"};

    PageTabs<DataType> m_pages{this,
                               {{DataType::GuanZhu, {"m_Focus", "m_chooseFocus"}},
                                {DataType::XiTong, {"m_System", "m_chooseSystem"}},
                                {DataType::eWuQi, {"m_Equipment", "m_chooseEquipment"}},
                                {DataType::SanBeiKa, {"m_thrice", "m_chooseThrice"}},
                                {DataType::TiaoZhanJuan, {"m_Ticket", "m_chooseTicket"}}}};
    Bound<Engine::Dropdown> m_DropdownLeft{this, "m_BuyPanel/m_DropdownLeft"};
    Bound<Text> m_OpenText{this, "m_OneCoinPanel/m_OpenText"};
    Ref<AI::Timer> m_opening;
    Bound<SceneObject> m_oneCoinReward{this, "m_OneCoinPanel/m_oneCoinReward"};
    Bound<Text> m_AlreadUPNumSell{this, "m_SellPanel/m_AlreadUPNumSell"};
    Bound<Text> m_taxnum{this, "m_SellPanel/m_taxnum"};
    // The third place is for a panel. It is left empty here so that the red mark lands in the
    // fourth; eHistory has neither.
    PageTabs<RecordType> m_records{
        this,
        {{RecordType::eMy, {"m_OwnBuy", "m_chooseOwnBuy", {}, "m_OwnBuy/m_MyRecordRed"}},
         {RecordType::eSell, {"m_OwnSell", "m_chooseOwnSell", {}, "m_OwnSell/m_SellRecordRed"}},
         {RecordType::eHistory, {"m_AllRecord", "m_chooseAllRecord"}}}};

    Bound<SceneObject> m_Content{this, "m_Content"};
    Bound<SceneObject> m_RightArea{this, "m_RightArea"};  // room beside the list
    Bound<Text> m_Gone{this, "m_RightArea/m_Gone"};       // in place of the chosen offer
    Bound<Text> m_NoHaveItem{this, "m_NoHaveItem"};
    Bound<SceneObject> m_pagePanel{this, "m_pagePanel"};
    Bound<Button> m_LastPage{this, "m_pagePanel/m_LastPage"};
    Bound<Button> m_NextPage{this, "m_pagePanel/m_NextPage"};
    Bound<Text> m_CurrentPage{this, "m_pagePanel/m_CurrentPage"};
    Bound<Text> m_allPage{this, "m_pagePanel/m_allPage"};
    Bound<SceneObject> m_LastTimeArea{this, "m_LastTimeArea"};
    Bound<Text> m_LastTime{this, "m_LastTimeArea/m_LastTime"};

    Panel<AuctionDetail> m_ItemPanel{this, "m_ItemPanel"};
    Bound<SceneObject> m_EquipmentPage{this, "m_EquipmentPage"};
    enum Goods { Equipment, Items };
    // The entries stand in the order of Goods: m_SellEquip is Equipment (0), m_SellItem is Items
    // (1). Change both together.
    Tabs m_goods{this, {{"m_SellEquip", "m_chooseSellEquip"}, {"m_SellItem", "m_chooseSellItem"}}};
    Bound<Engine::Dropdown> m_DropdownRight{this, "m_EquipmentPage/m_DropdownRight"};
    Bound<SceneObject> m_selfequip{this, "m_EquipmentPage/m_selfequip"};

    Bound<SceneObject> m_AuctionDetailArea{this, "m_AuctionDetailArea"};
    Bound<Button> m_CloseAuctionDetail{this, "m_AuctionDetailArea/m_CloseAuctionDetail"};
    Bound<SceneObject> m_AuctionUIFormGuide{this, "m_AuctionUIFormGuide"};
    Bound<SceneObject> m_guides[4] = {
        {this, "m_guide01"}, {this, "m_guide02"}, {this, "m_guide03"}, {this, "m_guide04"}};
};

}  // namespace VK_UI
