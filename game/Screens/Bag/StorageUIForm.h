/*
 * Declares the bag form: tabs and a list on one side, the details of the chosen item on the other.
 * m_kinds decides what LoadItems lists, m_item what LoadItemDetail describes, and m_prize which
 * content of a box is asked for. The amounts in m_shownCount and mSellCount must keep step with
 * the item in m_item.
 */
#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "game/Screens/UIFormBase.h"
#include "game/Screens/Widgets/Choice.h"
#include "game/Screens/Widgets/Tabs.h"
#include "game/Tables/Config/Economy/ItemConfig.h"

namespace VK_UI {

// The bag: what the player has, by kinds, and what he can do with each thing.
class StorageUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClosing() override;

private:
    // --- The list
    void LoadItems();
    // Runs at the start and whenever the items change. It goes through LoadItems and, if need be,
    // LoadItemDetail, and carries the amounts the player has set over to the new count.
    void Refresh();

    // --- The chosen item
    void LoadItemDetail(const ItemConfig& item);
    void ShowSoldierPiece(const ItemConfig& piece);
    void ShowStone(const ItemConfig& item);
    void ShowCount(const ItemConfig& item);
    void ShowChoices(const ItemConfig& box);
    void ShowSourceScroll(const ItemConfig& item);
    Task<> GoToSoldier(std::string node);

    // --- Using and selling
    Task<> Use(const ItemConfig& item, std::string choice = {});
    Task<> UseChosen(const ItemConfig& box);
    Task<> Draw(const ItemConfig& item);
    void OfferSale(const ItemConfig& item);
    // The one place that changes mSellCount: typing, the step buttons and m_Max all come through
    // here, so number, text and price agree.
    void SetSellCount(int32_t count);
    Task<> Sell(const ItemConfig& item);

    // Points into the item table. It is null until something is chosen, which Refresh checks but
    // SetSellCount does not.
    Choice<const ItemConfig*> m_item;
    Choice<int32_t> m_prize;   // of those that a box offers
    // The count at the last LoadItemDetail. Refresh compares it with the present one to see
    // whether the details are out of date.
    int32_t m_shownCount = 0;  // of the chosen item
    int32_t mSellCount = 0;

    Bound<Button> m_return{this, "UpPanel/m_return"};
    Bound<Text> m_DiamondNum{this, "UpPanel/m_DiamondNum"};
    Bound<Button> m_DiamondIcon{this, "UpPanel/m_DiamondIcon"};
    Bound<Text> m_CoinNum{this, "UpPanel/m_CoinNum"};
    Bound<Button> m_CoinIcon{this, "UpPanel/m_CoinIcon"};

    // UseToGet stands for all usable kinds, All for everything that the bag shows.
    PageTabs<ItemType> m_kinds{this,
                               {{ItemType::All, {"LeftPanel/m_All", "LeftPanel/m_All/m_AllChoose"}},
                                {ItemType::UseToGet, {"LeftPanel/m_Usable", "LeftPanel/m_Usable/m_UsableChoose"}},
                                {ItemType::Develop, {"LeftPanel/m_Material", "LeftPanel/m_Material/m_MaterialChoose"}},
                                {ItemType::Piece, {"LeftPanel/m_Piece", "LeftPanel/m_Piece/m_PieceChoose"}}}};
    Bound<Image> m_AllRed{this, "LeftPanel/m_All/m_AllRed"};
    // In spite of its name it sits on the m_Usable tab, and it shows together with m_AllRed when
    // there is something to use.
    Bound<Image> m_MaterialRed{this, "LeftPanel/m_Usable/m_MaterialRed"};

    Bound<SceneObject> m_StoragePanel{this, "m_StoragePanel"};
    Bound<SceneObject> m_Content{this, "m_StoragePanel/Scroll View/Viewport/m_Content"};
    Bound<SceneObject> m_Null{this, "m_Null"};

    Bound<SceneObject> m_ItemDes{this, "m_ItemDes"};
    Bound<Text> m_ItemName{this, "m_ItemDes/Panel/m_ItemName"};
    Bound<Text> m_Num{this, "m_ItemDes/Panel/m_Num"};
    Bound<Image> m_Rare{this, "m_ItemDes/IconArea/m_Rare"};
    Bound<Image> m_Icon{this, "m_ItemDes/IconArea/m_Icon"};
    Bound<Text> m_Destext{this, "m_ItemDes/m_Destext"};
    // The soldier's picture, name, stars and buttons lie below this object, so hiding it takes
    // them along.
    Bound<SceneObject> m_Soldier{this, "m_ItemDes/m_Soldier"};
    Bound<Image> m_Icon2{this, "m_ItemDes/m_Soldier/m_Icon2"};
    Bound<Text> m_Name{this, "m_ItemDes/m_Soldier/m_Name"};
    Bound<Text> m_Star{this, "m_ItemDes/m_Soldier/m_Star"};
    Bound<Text> m_Finish{this, "m_ItemDes/m_Soldier/m_Finish"};
    Bound<Button> m_Goto{this, "m_ItemDes/m_Soldier/m_Goto"};
    Bound<SceneObject> m_SourceText{this, "m_ItemDes/m_SourceText"};
    Bound<SceneObject> m_SourceScroll{this, "m_ItemDes/m_SourceScroll"};
    Bound<SceneObject> m_accessSource{this, "m_ItemDes/m_SourceScroll/Viewport/m_accessSource"};
    Bound<SceneObject> m_UseScroll{this, "m_ItemDes/m_UseScroll"};
    Bound<SceneObject> m_accessUse{this, "m_ItemDes/m_UseScroll/Viewport/m_accessUse"};
    Bound<SceneObject> m_UseNumArea{this, "m_ItemDes/m_UseNumArea"};
    Bound<Engine::Slider> m_UseSlider{this, "m_ItemDes/m_UseNumArea/m_UseSlider"};
    Bound<Text> m_UseNum{this, "m_ItemDes/m_UseNumArea/m_UseNum"};
    Bound<Text> m_OwnNum{this, "m_ItemDes/m_UseNumArea/m_OwnNum"};
    // m_Minus, m_Plus and m_Max lie below the field and come and go with it. The price panel and
    // m_Sell are outside, so OfferSale has to show them separately.
    Bound<Engine::TextInput> m_SellNum{this, "m_ItemDes/m_SellNum"};
    Bound<Button> m_Minus{this, "m_ItemDes/m_SellNum/m_Minus"};
    Bound<Button> m_Plus{this, "m_ItemDes/m_SellNum/m_Plus"};
    Bound<Button> m_Max{this, "m_ItemDes/m_SellNum/m_Max"};
    Bound<SceneObject> m_sellpanel{this, "m_ItemDes/m_sellpanel"};
    Bound<Text> m_sellmoney{this, "m_ItemDes/m_sellpanel/m_sellmoney"};
    Bound<Image> m_imagesell{this, "m_ItemDes/m_sellpanel/m_imagesell"};
    // Both buttons hang directly below m_ItemDes and are switched one by one: an item may offer
    // use, sale, both or neither.
    Bound<Button> m_Use{this, "m_ItemDes/m_Use"};
    Bound<Button> m_Sell{this, "m_ItemDes/m_Sell"};
};

}  // namespace VK_UI
