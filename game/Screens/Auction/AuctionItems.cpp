/*
 * Turns lots, records and deals from the server into the rows of the auction lists, and into the
 * window that accounts for a sale. AuctionGoods first puts the goods into the client's words and
 * pictures; AuctionRow::ShowLot then draws what all the rows have in common, and the OnInit of the
 * row adds what is its own. An OnInit stops early when its message or a needed part of it is
 * absent. A bidder id of 0 means throughout that nobody has bid, and the first price is shown in
 * place of a bid.
 */
#include "game/Screens/Auction/AuctionItems.h"

#include "game/Account/State/HeroState.h"
#include "game/Account/State/LoginState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/PlayerNodes.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/AuctionRoleInfo.h"
#include "game/Tables/Messages/Item.h"

namespace VK_UI {

ENGINE_REGISTER(AuctionItemUIItem, UIFormBase);
ENGINE_REGISTER(AuctionRecordUIItem, UIFormBase);
ENGINE_REGISTER(AuctionTextUIItem, UIFormBase);
ENGINE_REGISTER(AuctionBarUIItem, UIFormBase);

namespace {

// "Maren (server 3)"
std::string PlayerWords(uint64_t role, const std::string& name) {
    // The server number is drawn from the role id, so the message needs no field for it.
    return Engine::Format(Language(TextId::Server), ServerOf(role), PlainText(name));
}

}  // namespace

// --- Goods

AuctionGoods::AuctionGoods(int32_t id, int32_t count) : Id(id), Count(count) {
    const VKTools::RewardFacts facts = VKTools::FactsOf(id);
    // An id without a row shows as its number.
    Name = facts.Row ? facts.Row->Names() : std::to_string(id);
    Picture = facts.Picture;
    Quality = facts.Quality;
}

// The other constructor fills in name, picture and quality by the id; a worn piece then only
// replaces the name with its full one.
AuctionGoods::AuctionGoods(const Msg::Item& item)
    : AuctionGoods(static_cast<int32_t>(item.Id()), static_cast<int32_t>(item.Num())) {
    const auto* row = VKTools::FactsOf(Id).Row;
    if (item.Equip())
        Equipment = std::make_shared<VK_Base::Data::EquipmentInfo>(VKTools::GetEquipmentInfoByNetMess(*item.Equip()));
    if (item.Relic())
        Relic =
            std::make_shared<VK_Base::Data::RelicEquipmentInfo>(VKTools::GetRelicEquipmentInfoByNetMess(*item.Relic()));
    if (row && Equipment) Name = FullName(*Equipment, *row);
    if (row && Relic) Name = FullName(*Relic, *row);
}

void AuctionRow::ShowLot(const AuctionGoods& goods, uint32_t config, uint32_t price) {
    m_Rare->SetSprite(VKTools::GetRankByItemRank(goods.Quality));
    SetSprite(m_Icon, goods.Picture);
    // Equipment shows its level, other goods their count, and a single one no number at all.
    SetText(m_Num, goods.Equipment   ? Language("Item_Level") + std::to_string(goods.Equipment->level)
                   : goods.Count > 1 ? std::to_string(goods.Count)
                                     : std::string());
    SetText(m_Name, goods.Name);
    m_Name->SetColour(VKTools::GetRankColorByRank(goods.Quality));
    SetText(m_NowPrice, std::to_string(price));
    // The coin depends on the rule by which the lot is sold; without that row its picture stays as
    // it is.
    if (const auto* row = DataConfig::GetConfig<AuctionConfig>(static_cast<int32_t>(config)))
        SetSprite(m_CoinImg, VKTools::FactsOf(row->coin).Picture);
}

// --- Offers

void AuctionItemUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<ItemData>();
    const auto lot = data && data->mItemData ? data->mItemData->AItem() : nullptr;
    if (!lot || !lot->ItemInfo() || !lot->RoleInfo()) return;
    using Page = AuctionUIFormState::DataType;
    Oid = lot->Oid();
    const auto& bid = *lot->RoleInfo();
    // The price beside the lot is what the player himself has bid, and 0 if he hasn't. If he has
    // bid 200 and the lot names another bidder, he takes part without leading, and m_Exceed shows.
    // His own offers and the notes have neither sign.
    const bool hasBid = bid.RoleId() != 0, isOwn = data->Page == Page::JiShou, isNotes = data->Page == Page::ShuiJing,
               takesPart = data->mItemData->Price() != 0 && !isOwn && !isNotes,
               leads = takesPart && AuctionUIFormState::IsMyID(bid.RoleId());
    ShowLot(AuctionGoods(*lot->ItemInfo()), lot->ConfigId(), hasBid ? bid.Price() : bid.StartPrice());
    // An own lot shows one of these two: it can be taken back until the first bid, and from then
    // on is marked as being bid for.
    SetShow(m_OffBtn, isOwn && !hasBid);
    SetShow(m_Buying, isOwn && hasBid);
    SetShow(m_High, leads);
    SetShow(m_Exceed, takesPart && !leads);
    SetShow(m_Star, data->mItemData->IsCollection());
    // The player's own lots name no seller; a seller id of 0 stands for the house.
    SetText(m_SourceText, isOwn           ? std::string()
                          : lot->RoleId() ? PlayerWords(lot->RoleId(), lot->RoleName())
                                          : Language("54"));
    // The server says whether lots end each at its own time.
    const auto& shown = AuctionUIFormState::mAuctionData;
    // Own lots always show their end and notes never do. The others go by mAuctionData, so the
    // page has to be stored there before its rows are filled.
    const bool ends = isOwn || (!isNotes && shown && shown->IsSettlement());
    SetShow(m_timeText, ends);
    if (ends) CountDown(m_timeText, lot->EndTime());
}

// --- Records

void AuctionRecordUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<RecordData>();
    if (!data || !data->mData || !data->mData->ItemInfo() || !data->mData->RoleInfo()) return;
    const Msg::AuctionItem& lot = *data->mData;
    const auto& bid = *lot.RoleInfo();
    const bool isSold = bid.RoleId() != 0;
    ShowLot(AuctionGoods(*lot.ItemInfo()), lot.ConfigId(), isSold ? bid.Price() : bid.StartPrice());
    SetShow(m_success, isSold);
    // This list has both purchases and sales: if the player is the highest bidder he has won the
    // lot, otherwise he has sold it.
    SetLanguage(m_success, AuctionUIFormState::IsMyID(bid.RoleId()) ? "Auction_Won" : "Auction_Sold");
    SetShow(m_exceed, !isSold);
    SetText(m_UserText, isSold ? PlainText(bid.RoleName()) : std::string());
    // The type of the record goes along, because the same lot is judged differently for its buyer
    // and its seller.
    SetShow(m_GetBtn, AuctionUIFormState::CanTake(lot, data->mType));
}

void AuctionTextUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto deal = userdata.AsOr<std::shared_ptr<Msg::AuctionItemHistory>>({});
    if (!deal) return;
    AuctionGoods goods(static_cast<int32_t>(deal->ItemId()));
    // A deal brings only an id, so the name of a piece of equipment comes with it as a key, which
    // is put into the language of this client.
    if (!deal->EquipName().empty()) goods.Name = Language(deal->EquipName());
    ShowLot(goods, deal->ConfigId(), deal->Price());
    SetText(m_time, ServerTime::ConvertTimeStamp(deal->Time()));
    SetText(m_UserName, PlayerWords(deal->RoleId(), deal->RoleName()));
    const bool isNotes = goods.Id == ItemId::AuctionNote;
    // Just one of these three shows: notes, bought at once, or won by bidding.
    SetShow(m_BuyText, isNotes);
    SetShow(m_OneBuyText, !isNotes && deal->IsOne());
    SetShow(m_AuctionText, !isNotes && !deal->IsOne());
}

void AuctionBarUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_db, [this] { Close(); });
    const auto lot = userdata.AsOr<std::shared_ptr<Msg::AuctionItem>>({});
    if (!lot || !lot->ItemInfo() || !lot->RoleInfo()) return;
    const auto& talents = TalentNewUIFormState::mActTalentIds;
    // The tax depends on the talents that are active; before they are known it is reckoned without
    // any.
    const AuctionTax tax(talents ? *talents : std::vector<uint32_t>());
    const auto price = static_cast<int32_t>(lot->RoleInfo()->Price());
    ShowLot(AuctionGoods(*lot->ItemInfo()), lot->ConfigId(), lot->RoleInfo()->Price());
    SetText(m_priceOrigin, std::to_string(lot->RoleInfo()->StartPrice()));
    SetText(m_pricePremium, Engine::Format("{0} ({1}%)", tax.Of(price), tax.Percent()));
    // Uses the same tax as the line above, so that the two add up to the price: a tax of 100 on
    // 1000 leaves 900.
    SetText(m_priceGet, std::to_string(price - tax.Of(price)));
}

}  // namespace VK_UI
