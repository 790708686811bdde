#pragma once

#include "engine/UI/Slider.h"
#include "game/Screens/Auction/AuctionItems.h"
#include "game/Screens/Equipment/GearColumn.h"
#include "game/Screens/Widgets/Choice.h"

class AuctionConfig;

namespace VK_UI {

// A price that the player sets in steps.
class PriceSteps final : public UIFormBase {
public:
    // Where nothing can be chosen there are no steps.
    void Start(int32_t coin, int32_t low, int32_t high, int32_t first);
    static constexpr int32_t Endless = std::numeric_limits<int32_t>::max();

    int32_t Price = 0;

private:
    void Set(int32_t price);
    Bound<Image> m_BuyIcon{this, "m_BuyIcon"};
    Bound<Text> m_countmoney{this, "m_countmoney"};
    Bound<Button> m_Reset{this, "m_Reset"};
    Bound<Button> m_Steps[3] = {{this, "m_num2"}, {this, "m_num5"}, {this, "m_num10"}};
};

// The goods themselves: the part "GearColumn" for what heroes wear, a few words for everything else.
class AuctionGoodsPanel final : public UIFormBase {
public:
    void Show(const AuctionGoods& goods);

private:
    Panel<GearColumn> m_EquipR{this, "m_EquipR"};
    Bound<SceneObject> m_NormalItem{this, "m_NormalItem"};
    Bound<Text> m_NormalItemlName{this, "m_NormalItem/m_NormalItemlName"};
    Bound<Text> m_Destext{this, "m_NormalItem/m_Destext"};
    Bound<Image> m_NormalRare{this, "m_NormalItem/m_NormalRare"};
    Bound<Image> m_NormalIcon{this, "m_NormalItem/m_NormalIcon"};
    Bound<Text> m_NormalNum{this, "m_NormalItem/m_NormalNum"};
};

// What the player's heroes wear in the place of a piece.
class GearContrast final : public UIFormBase {
public:
    void Show(const AuctionGoods& goods);

private:
    template <class Piece>
    void Compare(const Piece& piece);
    Choice<int32_t> m_hero;
    Bound<Button> m_CloseEquipLeft{this, "m_CloseEquipLeft"};
    Bound<SceneObject> m_HeroLIst{this, "m_HeroLIst"};
    Panel<GearColumn> m_Offered{this, "m_Offered"};
    Panel<GearColumn> m_LeftPanel{this, "m_LeftPanel"};
    Bound<SceneObject> m_NoHaveLeftEquip{this, "m_NoHaveLeftEquip"};
};

// An offer, and what the player can do about it.
class AuctionDetail final : public UIFormBase {
public:
    void Show(AuctionUIFormState::DataType page, const std::shared_ptr<Msg::AuctionShowItem>& item);

private:
    void ShowBids(const Msg::AuctionItem& lot, const AuctionConfig& config);
    void ShowNotes(const Msg::AuctionItem& lot);
    Task<> Offer(int32_t price);
    Task<> OfferIfSure(int32_t price, const char* question);
    Task<> Offer(uint32_t price, uint32_t count);
    Task<> CollectionItem(bool isCollect);

    AuctionUIFormState::DataType m_page = {};
    std::shared_ptr<Msg::AuctionShowItem> m_item;

    Panel<AuctionGoodsPanel> m_Goods{this, "m_Goods"};
    Bound<Button> m_ToggleButton{this, "m_ToggleButton"};
    Bound<SceneObject> m_Toggle{this, "m_ToggleButton/m_Toggle"};
    Bound<Button> m_contrastBtn{this, "m_contrastBtn"};
    Panel<GearContrast> m_EquipContrast{this, "m_EquipContrast"};
    // A higher offer, by a share of the first price or in steps; or everything at once.
    Bound<Button> m_PriceBtn{this, "m_PriceBtn"};
    Bound<Image> m_PriceIcon{this, "m_PriceBtn/m_PriceIcon"};
    Bound<Text> m_CurrentPriceNum{this, "m_PriceBtn/m_CurrentPriceNum"};
    Bound<Text> m_Pricepercent{this, "m_PriceBtn/m_Pricepercent"};
    Panel<PriceSteps> m_Steps{this, "m_Steps"};
    Bound<Button> m_ThreePriceBtn{this, "m_Steps/m_ThreePriceBtn"};
    Bound<Button> m_OnePriceBtn{this, "m_OnePriceBtn"};
    Bound<Image> m_OnePriceIcon{this, "m_OnePriceBtn/m_OnePriceIcon"};
    Bound<Text> m_OnepriceNum{this, "m_OnePriceBtn/m_OnepriceNum"};
    // Notes of the house
    Bound<SceneObject> m_Crystal{this, "m_Crystal"};
    Bound<Text> m_StandardRatio{this, "m_Crystal/m_StandardRatio"};
    Bound<Text> m_NowRatio{this, "m_Crystal/m_NowRatio"};
    Bound<SceneObject> m_UseNumArea{this, "m_Crystal/m_UseNumArea"};
    Bound<Engine::Slider> m_UseSlider{this, "m_Crystal/m_UseNumArea/m_UseSlider"};
    Bound<Text> m_GetNum{this, "m_Crystal/m_GetNum"};
    Bound<Button> m_BuyBtn{this, "m_Crystal/m_BuyBtn"};
    Bound<Image> m_BuyIcon{this, "m_Crystal/m_BuyBtn/m_BuyIcon"};
    Bound<Text> m_BuyIconPriceNum{this, "m_Crystal/m_BuyBtn/m_BuyIconPriceNum"};
};

// Where the player sets the price of what he sells. Opened with an AuctionSelfItem.
class AuctionDesUIItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    Task<> SellItem(AuctionGoods goods);

    std::pair<int32_t, uint64_t> m_ware;  // what he sells: its row, and which piece of equipment
    Bound<Button> m_db{this, "m_db"};
    Panel<AuctionGoodsPanel> m_Goods{this, "m_Goods"};
    Panel<PriceSteps> m_SellNum{this, "m_SellNum"};
    Bound<Button> m_PutSell{this, "m_PutSell"};
};

}  // namespace VK_UI
