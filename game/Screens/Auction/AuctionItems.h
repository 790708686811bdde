#pragma once

#include "game/Account/Data/AccountRecords.h"
#include "game/Account/State/AuctionState.h"
#include "game/Screens/UIFormBase.h"
#include "game/Tables/Messages/AuctionItemHistory.h"
#include "game/Tables/Messages/AuctionShowItem.h"

namespace VK_UI {

// Whatever is offered, in the words of the client.
struct AuctionGoods {
    explicit AuctionGoods(int32_t id, int32_t count = 1);
    explicit AuctionGoods(const Msg::Item& item);

    int32_t Id = 0, Count = 0;
    std::string Name, Picture;
    Rank Quality = Rank::Default;
    // One of them for a piece that heroes wear.
    std::shared_ptr<VK_Base::Data::EquipmentInfo> Equipment;
    std::shared_ptr<VK_Base::Data::RelicEquipmentInfo> Relic;
};

// What all rows of the house show: the goods, and what they cost.
class AuctionRow : public UIFormBase {
protected:
    void ShowLot(const AuctionGoods& goods, uint32_t config, uint32_t price);

private:
    Bound<Image> m_Rare{this, "m_Rare"};
    Bound<Image> m_Icon{this, "m_Icon"};
    Bound<Text> m_Num{this, "m_Num"};
    Bound<Text> m_Name{this, "m_Name"};
    Bound<Image> m_CoinImg{this, "m_CoinImg"};
    Bound<Text> m_NowPrice{this, "m_NowPrice"};
};

// An offer. The page on which it stands decides what shows: the player's own can be taken back while nobody has bid.
class AuctionItemUIItem final : public AuctionRow {
public:
    struct ItemData {
        AuctionUIFormState::DataType Page = {};
        std::shared_ptr<Msg::AuctionShowItem> mItemData;
    };
    void OnInit(const Value& userdata) override;

    std::string Oid;
    Bound<Button> mButtonItem{this, "m_ButtonItem"};
    Bound<Button> m_OffBtn{this, "m_OffBtn"};
    Bound<SceneObject> mChoose{this, "m_Chosen"};

private:
    Bound<SceneObject> m_Star{this, "m_Star"};
    Bound<SceneObject> m_Buying{this, "m_Buying"};  // somebody has bid, or the player himself
    Bound<SceneObject> m_Exceed{this, "m_Exceed"};  // he has been outbid
    Bound<SceneObject> m_High{this, "m_High"};      // he leads
    Bound<Text> m_SourceText{this, "m_SourceText"};
    Bound<Text> m_timeText{this, "m_timeText"};
};

// A purchase or a sale of the player.
class AuctionRecordUIItem final : public AuctionRow {
public:
    struct RecordData {
        AuctionUIFormState::RecordType mType = {};
        std::shared_ptr<Msg::AuctionItem> mData;
    };
    void OnInit(const Value& userdata) override;

    Bound<Button> m_GetBtn{this, "m_GetBtn"};

private:
    Bound<Text> m_success{this, "m_success"};
    Bound<SceneObject> m_exceed{this, "m_exceed"};
    Bound<Text> m_UserText{this, "m_UserText"};
};

// A deal of anybody. Opened with its AuctionItemHistory.
class AuctionTextUIItem final : public AuctionRow {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Text> m_time{this, "m_time"};
    Bound<Text> m_UserName{this, "m_UserName"};
    Bound<SceneObject> m_AuctionText{this, "m_AuctionText"};  // how it was sold
    Bound<SceneObject> m_OneBuyText{this, "m_OneBuyText"};
    Bound<SceneObject> m_BuyText{this, "m_BuyText"};
};

// What a sale has brought, and what the house has kept of it. Opened with the AuctionItem.
class AuctionBarUIItem final : public AuctionRow {
public:
    void OnInit(const Value& userdata) override;

private:
    Bound<Button> m_db{this, "m_db"};
    Bound<Text> m_priceOrigin{this, "m_priceOrigin"};
    Bound<Text> m_pricePremium{this, "m_pricePremium"};
    Bound<Text> m_priceGet{this, "m_priceGet"};
};

}  // namespace VK_UI
