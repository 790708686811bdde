#pragma once

#include "engine/UI/ScrollView.h"
#include "engine/UI/Slider.h"
#include "engine/UI/TextInput.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Config/Economy/ItemConfig.h"

namespace VK_UI {

class RewardItem;

// The bag: what the player has, by kinds, and what he can do with each thing.
class StorageUIForm final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;
    void OnClose(const Value& userdata) override;
    void CloseDetail() { SetShow(m_ItemDes, false); }

private:
    // --- The list
    // A usable kind stands for all of them, All for everything that the bag shows.
    void LoadItemByType(ItemType itemType);
    void Refresh();
    void ChosenReward(RewardItem& entry);

    // --- The chosen item
    void LoadItemDetail(const ItemConfig& item);
    void ShowSoldierPiece(const ItemConfig& piece);
    void ShowStone(const ItemConfig& item);
    void ShowCount(const ItemConfig& item);
    void ShowChoices(const ItemConfig& box);
    void ChosenSelectReward(RewardItem& choice);
    void ShowSourceScroll(const ItemConfig& item);
    Task<> GoToSoldier(std::string node);

    // --- Using and selling
    void Use(const ItemConfig& item, const std::string& choice = {});
    Task<> Draw(const ItemConfig& item);
    void OfferSale(const ItemConfig& item);
    void SetSellCount(int32_t count);
    Task<> Sell(const ItemConfig& item);

    ItemType mShownType = ItemType::All;
    const ItemConfig* mChosenItem = nullptr;
    Ref<RewardItem> ChoosenReward, ChoosenSelectReward;
    int32_t mSellCount = 0;

    Bound<Button> m_return{this, "UpPanel/m_return"};
    Bound<Text> m_DiamondNum{this, "UpPanel/m_DiamondNum"};
    Bound<Button> m_DiamondIcon{this, "UpPanel/m_DiamondIcon"};
    Bound<Text> m_CoinNum{this, "UpPanel/m_CoinNum"};
    Bound<Button> m_CoinIcon{this, "UpPanel/m_CoinIcon"};

    struct Tab {
        Tab(StorageUIForm* form, const std::string& name, ItemType shows)
            : Shows(shows), Way(form, "LeftPanel/" + name), Mark(form, "LeftPanel/" + name + "/" + name + "Choose") {}
        const ItemType Shows;
        Bound<Button> Way;
        Bound<Image> Mark;
    };
    Tab m_All{this, "m_All", ItemType::All};
    Tab m_Usable{this, "m_Usable", ItemType::UseToGet};
    Tab m_Material{this, "m_Material", ItemType::Develop};
    Tab m_Piece{this, "m_Piece", ItemType::Piece};
    Bound<Image> m_AllRed{this, "LeftPanel/m_All/m_AllRed"};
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
    Bound<Engine::TextInput> m_SellNum{this, "m_ItemDes/m_SellNum"};
    Bound<Button> m_Minus{this, "m_ItemDes/m_SellNum/m_Minus"};
    Bound<Button> m_Plus{this, "m_ItemDes/m_SellNum/m_Plus"};
    Bound<Button> m_Max{this, "m_ItemDes/m_SellNum/m_Max"};
    Bound<SceneObject> m_sellpanel{this, "m_ItemDes/m_sellpanel"};
    Bound<Text> m_sellmoney{this, "m_ItemDes/m_sellpanel/m_sellmoney"};
    Bound<Image> m_imagesell{this, "m_ItemDes/m_sellpanel/m_imagesell"};
    Bound<Button> m_Use{this, "m_ItemDes/m_Use"};
    Bound<Button> m_Sell{this, "m_ItemDes/m_Sell"};
};

}  // namespace VK_UI
