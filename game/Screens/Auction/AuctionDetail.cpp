/*
 * Fills the pane that shows one lot with what the player can do about it, and the window where he
 * sets a price for his own goods. AuctionDetail::Show keeps the lot in m_item and then shows
 * either notes at a fixed price or bids; the buttons for both end in the Offer that takes a price
 * and a count. The handlers read m_item when they are clicked, so it has to be replaced before the
 * new buttons are set. Offers, follows and sales don't change the list themselves: they post
 * AuctionPageOld, on which the auction window asks for its page again.
 */
#include "game/Screens/Auction/AuctionDetail.h"

#include "engine/Core/SaturatingAdd.h"
#include "game/Account/Tools/Language.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Common/QuestionUIForm.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/MessageTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/HeroIconUIitem.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Messages/AuctionRoleInfo.h"
#include "game/Tables/Messages/C2SAuctionOffer.h"
#include "game/Tables/Messages/C2SAuctionSell.h"
#include "game/Tables/Messages/C2SCollectionItem.h"
#include "game/Tables/Messages/Item.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::Data::EquipmentInfo, VK_Base::Data::RelicEquipmentInfo;

ENGINE_REGISTER(PriceSteps, UIFormBase);
ENGINE_REGISTER(AuctionGoodsPanel, UIFormBase);
ENGINE_REGISTER(GearContrast, UIFormBase);
ENGINE_REGISTER(AuctionDetail, UIFormBase);
ENGINE_REGISTER(AuctionDesUIItem, UIFormBase);

// --- A price

void PriceSteps::Start(int32_t coin, int32_t low, int32_t high, int32_t first) {
    SetSprite(m_BuyIcon, VKTools::FactsOf(coin).Picture);
    Set(first);
    // Goes back to the price that the caller began with, which needn't be low.
    AddClick(m_Reset, [this, first] { Set(first); });
    SetShow(m_Reset, low != high);
    constexpr int32_t Steps[] = {10, 50, 100};
    for (size_t i = 0; i < std::size(Steps); ++i) {
        SetShow(m_Steps[i], low != high);
        AddStep(m_Steps[i], [this, low, high, step = Steps[i]] {
            // With Endless as the upper end a plain sum could overflow, which is undefined for a
            // signed integer. The saturating one can still be compared with high.
            const int32_t raised = Engine::SaturatingAdd(Price, step);
            // The tip also comes when a step lands just on the upper end. From 100 with high at
            // 150, a step of 50 gives 150 and the tip, and a step of 100 gives 200, which is cut
            // to 150.
            if (raised >= high) ShowTips(Language("Auction_Highest"));
            Set(std::clamp(raised, low, high));
        });
    }
}

void PriceSteps::Set(int32_t price) {
    // Offers and sales read Price directly, so the number and its text change together here.
    Price = price;
    SetText(m_countmoney, std::to_string(price));
}

// --- Goods

void AuctionGoodsPanel::Show(const AuctionGoods& goods) {
    const bool isWorn = goods.Equipment || goods.Relic;
    SetShow(Ref<SceneObject>(&m_EquipR->Object()), isWorn);
    SetShow(m_NormalItem, !isWorn);
    // A worn piece is drawn wholly by its GearColumn; the name, count and words below are for the
    // plain node, which is hidden then.
    if (goods.Equipment) return m_EquipR->Fill(*goods.Equipment);
    if (goods.Relic) return m_EquipR->Fill(*goods.Relic);
    SetText(m_NormalItemlName, goods.Name);
    m_NormalItemlName->SetColour(VKTools::GetRankColorByRank(goods.Quality));
    m_NormalRare->SetSprite(VKTools::GetRankByItemRank(goods.Quality));
    SetSprite(m_NormalIcon, goods.Picture);
    SetText(m_NormalNum, std::to_string(goods.Count));
    SetLanguage(m_Destext, VKTools::FactsOf(goods.Id).Words);
}

void GearContrast::Show(const AuctionGoods& goods) {
    SetShow(Ref<SceneObject>(&Object()), true);
    AddClick(m_CloseEquipLeft, [this] { SetShow(Ref<SceneObject>(&Object()), false); });
    if (goods.Equipment) Compare(*goods.Equipment);
    if (goods.Relic) Compare(*goods.Relic);
}

template <class Piece>
void GearContrast::Compare(const Piece& piece) {
    using Kind = Gear<Piece>;
    // Equipment and relics share this code: Gear<Piece> gives the type of the row and tells who
    // can wear the piece.
    m_Offered->Fill(piece);
    const auto* row = DataConfig::GetConfig<typename Kind::Row>(piece.id);
    if (!row) return;
    // Captures the place by value and not the piece, because the heads call this on later clicks,
    // when the reference may no longer hold.
    const auto show = [this, part = static_cast<size_t>(row->equipment)](int32_t hero) {
        const auto places = WornBy<Piece>(hero);
        // A hero may have fewer places than the number of this one. Then, as with an empty place,
        // worn is null: the empty sign shows and the offered piece is compared with a score of 0.
        const Piece* worn = part < places.size() ? FindOwned<Piece>(places[part]) : nullptr;
        SetShow(Ref<SceneObject>(&m_LeftPanel->Object()), worn);
        SetShow(m_NoHaveLeftEquip, !worn);
        if (worn) m_LeftPanel->Fill(*worn);
        m_Offered->Compare(worn ? worn->score : 0, true);
    };
    // Who leads comes first.
    std::vector<int32_t> heroes;
    for (const auto& hero : AccountInfo::GetInstance().accountHeroInfos)
        if (Kind::CanWear(piece, hero.id)) heroes.push_back(hero.id);
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    // False sorts before true, so the leader comes first and the others follow by id: with 7
    // leading, 3, 7 and 9 become 7, 3, 9.
    std::ranges::sort(heroes, {},
                      [leader = role ? role->heroId : 0](int32_t id) { return std::pair(id != leader, id); });
    m_hero.Choose(heroes.empty() ? 0 : heroes.front());
    FillItems<HeroHeadUIItem>(m_HeroLIst, heroes, [this, show](HeroHeadUIItem& head, int32_t hero) {
        m_hero.Add(hero, head.mChoose, head.mButton, [show, hero] { show(hero); });
    });
    // The clicks only draw later choices, so the first hero is drawn here.
    show(m_hero.Chosen());
}

// --- An offer

void AuctionDetail::Show(AuctionUIFormState::DataType page, const std::shared_ptr<Msg::AuctionShowItem>& item) {
    SetShow(Ref<SceneObject>(&Object()), item != nullptr);
    // Compares the pointers and not the lot ids: the same lot in a new answer is another object,
    // and is drawn again with its new price.
    if (item && item == m_item && page == m_page) return;  // the price that he has set stays
    const auto lotOf = [](const auto& one) { return one && one->AItem() ? one->AItem()->Oid() : std::string(); };
    // An open question belongs to the lot for which it was asked. It closes when that lot goes or
    // another one comes, but stays when the same lot is merely drawn anew. This must run while
    // m_item is still the old lot.
    if (lotOf(item).empty() || lotOf(item) != lotOf(m_item)) VKUIManager::CloseUI<QuestionUIForm>();
    m_page = page;
    m_item = item;
    using Page = AuctionUIFormState::DataType;
    if (!item || !item->AItem() || !item->AItem()->ItemInfo() || !item->AItem()->RoleInfo()) return;
    const Msg::AuctionItem& lot = *item->AItem();
    const AuctionGoods goods(*lot.ItemInfo());
    m_Goods->Show(goods);
    // Lots of the special page can be followed only on its Saturday, those of the other pages on
    // any day.
    SetShow(m_ToggleButton, page != Page::YiZhuanQiPai || AuctionUIFormState::IsSaturday());
    SetShow(m_Toggle, item->IsCollection());
    // Turns round the state that m_item has at the click.
    AddClick(m_ToggleButton, [this] { return CollectionItem(!m_item->IsCollection()); });
    SetShow(m_contrastBtn, goods.Equipment || goods.Relic);
    // Takes a copy of the goods, since the local ones end with this call.
    AddClick(m_contrastBtn, [this, goods] { m_EquipContrast->Show(goods); });

    const auto* config = DataConfig::GetConfig<AuctionConfig>(static_cast<int32_t>(lot.ConfigId()));
    // Nobody bids for his own lot, and the special lots are open on Saturdays only. Without a row
    // there is no coin and no rule for the next price, so nothing can be bought either.
    const bool isNotes = page == Page::ShuiJing,
               isOpen = config && !AuctionUIFormState::IsMyID(lot.RoleId())
                        && (lot.ConfigId() != AuctionConfig::Special || AuctionUIFormState::IsSaturday());
    SetShow(m_Crystal, isNotes);
    SetShow(m_BuyBtn, isOpen);
    // All ways to bid are hidden first, and ShowBids brings back those that fit. Otherwise the
    // buttons of the lot before would stay on one that isn't open.
    SetShow(m_PriceBtn, false);
    SetShow(Ref<SceneObject>(&m_Steps->Object()), false);
    SetShow(m_OnePriceBtn, false);
    if (isNotes) ShowNotes(lot);
    if (isOpen && !isNotes) ShowBids(lot, *config);
}

void AuctionDetail::ShowBids(const Msg::AuctionItem& lot, const AuctionConfig& config) {
    // A bidder id of 0 means that nobody has bid. The highest bid then counts as 0, and NextOffer
    // works from the first price.
    const auto start = static_cast<int32_t>(lot.RoleInfo()->StartPrice()),
               highest = lot.RoleInfo()->RoleId() ? static_cast<int32_t>(lot.RoleInfo()->Price()) : 0,
               next = config.NextOffer(start, highest), atOnce = config.BuyOutPrice(start);
    const std::string coin = VKTools::FactsOf(config.coin).Picture;
    // The key of the row picks one of three ways: steps, no raising at all, or, for other keys,
    // one raise by the percentage in the map value.
    const bool inSteps = config.GetMapKey() == AuctionConfig::InSteps,
               canRaise = config.GetMapKey() != AuctionConfig::Never;
    SetShow(Ref<SceneObject>(&m_Steps->Object()), inSteps);
    if (inSteps) {
        // Equal ends in the row mean that there is no upper limit. Otherwise the limit is at least
        // one above the next bid, as PriceSteps hides its buttons when both ends are equal: with
        // high at 500 and the next bid at 500 it becomes 501.
        m_Steps->Start(config.coin, next,
                       config.low == config.high ? PriceSteps::Endless : std::max(config.high, next + 1), next);
        // The price is read at the click, after the player has set it.
        AddClick(m_ThreePriceBtn, [this] { return Offer(m_Steps->Price); });
    }
    SetShow(m_PriceBtn, canRaise && !inSteps);
    if (canRaise && !inSteps) {
        SetSprite(m_PriceIcon, coin);
        SetText(m_CurrentPriceNum, std::to_string(next));
        SetText(m_Pricepercent, Engine::Format("(+{0}%)", config.GetMapValue()));
        const auto& equipment = lot.ItemInfo()->Equip();
        const auto& role = AccountInfo::GetInstance().accountRoleInfo;
        // A piece above the level of the player's main city can still be bid for, but only after a
        // question.
        const bool isTooGood = equipment && role && static_cast<int32_t>(equipment->Level()) > role->mainCityLevel;
        AddClick(m_PriceBtn,
                 [this, next, isTooGood] { return isTooGood ? OfferIfSure(next, "Auction_TooGood") : Offer(next); });
    }
    // A price of 0 stands for a lot that can't be bought at once.
    SetShow(m_OnePriceBtn, atOnce > 0);
    SetSprite(m_OnePriceIcon, coin);
    SetText(m_OnepriceNum, std::to_string(atOnce));
    AddClick(m_OnePriceBtn, [this, atOnce] { return OfferIfSure(atOnce, "Auction_AtOnce"); });
}

// The house has as many as the player wants, another player just his lot.
void AuctionDetail::ShowNotes(const Msg::AuctionItem& lot) {
    // Both are for one lot: what it costs and how many notes are in it.
    const uint32_t price = lot.RoleInfo()->StartPrice(), size = lot.ItemInfo()->Num();
    // Without data, or with a rate of 0, the standard price below is shown as it is, multiplied by
    // 1.
    const float rate = AuctionUIFormState::mAuctionData ? AuctionUIFormState::mAuctionData->Rate() : 0;
    SetText(m_StandardRatio,
            Engine::Format("{0:F0}", static_cast<float>(AuctionConfig::NotePrice()) * (rate ? rate : 1)));
    SetText(m_NowRatio, std::to_string(price));
    SetShow(m_UseNumArea, !lot.RoleId());
    SetSprite(m_BuyIcon, VKTools::FactsOf(ItemId::GoldDiamonds).Picture);
    // Shows the totals and gives the button the same ones, so that the click offers what the texts
    // say. With 10 notes for 30 in a lot, a count of 3 shows 30 notes for 90.
    const auto show = [this, price, size](uint32_t count) {
        SetText(m_GetNum, std::to_string(size * count));
        SetText(m_BuyIconPriceNum, std::to_string(price * count));
        AddClick(m_BuyBtn, [this, price, count] { return Offer(price * count, count); });
    };
    // Handlers of an earlier lot hold its price and size, so they go before the slider is set
    // back.
    m_UseSlider->Changed.Clear();
    m_UseSlider->SetValue(1);
    // The slider gives a fraction, which is cut to a whole number; anything below 1 counts as 1.
    m_UseSlider->Changed.Add([show](float count) { show(std::max(static_cast<uint32_t>(count), 1u)); });
    // The slider was set before its handler was added, so the first totals are drawn by hand.
    show(1);
}

Engine::Task<> AuctionDetail::Offer(int32_t price) {
    return Offer(static_cast<uint32_t>(price), 1);
}

Engine::Task<> AuctionDetail::OfferIfSure(int32_t price, const char* question) {
    // Remembered before the wait, because m_item can become another lot, or null, while the
    // question is open.
    const std::string lot = m_item->AItem()->Oid();
    const auto asking = QuestionUIForm::Ask(Language(question));
    const bool isSure = co_await asking;
    // It may have gone before the question was there.
    if (!isSure || !IsAlive() || !m_item || m_item->AItem()->Oid() != lot) co_return;
    const auto offer = Offer(price);
    co_await offer;
}

Engine::Task<> AuctionDetail::Offer(uint32_t price, uint32_t count) {
    // This reference is not used after a wait: the pane may have taken another lot by then, and
    // this one may be gone.
    const Msg::AuctionItem& lot = *m_item->AItem();
    const auto* config = DataConfig::GetConfig<AuctionConfig>(static_cast<int32_t>(lot.ConfigId()));
    // Who leads gets his bid back first.
    const int64_t back = AuctionUIFormState::IsMyID(lot.RoleInfo()->RoleId()) ? lot.RoleInfo()->Price() : 0;
    // A leader who has bid 300 and has 250 left can raise to 500, as 250 + 300 covers it.
    if (config && VKTools::GetItemNum(config->coin) + back < price) {
        const bool isNote = config->coin == ItemId::AuctionNote;
        const auto asking = QuestionUIForm::Ask(Language(isNote ? "Auction_NoNotes" : "Auction_NoDiamonds"));
        const bool wantsSome = co_await asking;
        if (!wantsSome) co_return;
        // Who lacks notes is led to their exchange in the auction window, and who lacks the other
        // coin to the recharge page of the shop.
        if (isNote)
            VKTools::OpenUIAndClickButton("AuctionUIForm", "m_Exchange", 200);
        else
            VKUIManager::Open("ShopUIForm", UIScene::OutSide, std::string("Recharge"));
        co_return;
    }
    Msg::C2SAuctionOffer request;
    request.SetOid(lot.Oid());
    request.SetPrice(price);
    request.SetBuyNum(count);
    // Sends the name as the row has it, not translated. The list of deals passes it through
    // Language when it is shown.
    request.SetEquipName(AuctionGoods(*lot.ItemInfo()).Equipment
                             ? VKTools::FactsOf(static_cast<int32_t>(lot.ItemInfo()->Id())).Row->Name
                             : "");
    const auto reply = co_await Ask(request);
    // With neither an answer nor an error nothing more is done. An error goes on to the trigger,
    // so that the page is asked for again after a refusal too.
    if (!reply && !reply.Error()) co_return;
    // Having been outbid comes as a code inside a normal answer, so it has to be told apart before
    // the goods are shown.
    if (reply && reply->ErrorCode() == Refused::Outbid)
        VKTools::GetErrorMessageByErrorId(Refused::Outbid);
    else if (reply)
        VKTools::ShowRewardItems(reply->Items());
    AI::TriggerBus::PostTrigger(AuctionPageOld);
}

Engine::Task<> AuctionDetail::CollectionItem(bool isCollect) {
    Msg::C2SCollectionItem request;
    request.SetOid(m_item->AItem()->Oid());
    request.SetIsCollection(isCollect);
    const auto reply = co_await Ask(request);
    // The star isn't changed here: after a failure it stays as it was, and after a success the
    // page that is asked for again brings the new state.
    if (!reply) co_return;
    ShowTips(Language(isCollect ? "Auction_Followed" : "Auction_NotFollowed"));
    AI::TriggerBus::PostTrigger(AuctionPageOld);
}

// --- A sale

void AuctionDesUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_db, [this] { Close(); });
    const auto* own = userdata.TryGet<AuctionSelfItem>();
    if (!own) return;
    // Goods that aren't equipment have 0 as the second number; the pair is compared in SellItem.
    m_ware = {own->id, own->equipmentInfo ? own->equipmentInfo->onlyId : 0};
    AuctionGoods goods(own->id);
    goods.Equipment = own->equipmentInfo;
    // Equipment finds its rule by its rank, everything else by its own id.
    const AuctionConfig* config =
        goods.Equipment ? AuctionConfig::FindDataByType(goods.Quality) : AuctionConfig::FindDataByType(own->id);
    SetShow(m_PutSell, config);
    // What has no rule can't be sold, and the button that leads to SellItem is neither shown nor
    // set.
    if (!config) return;
    // Items are sold in lots of a fixed size, whatever number the player owns. It is set before
    // the goods are shown and copied for the click, so that both have the same count.
    goods.Count = goods.Equipment ? 1 : config->LotSize();
    m_Goods->Show(goods);
    const auto [low, high] = config->PriceRange(goods.Equipment ? goods.Equipment->level : 0);
    m_SellNum->Start(config->coin, low, high, low);
    AddClick(m_PutSell, [this, goods] { return SellItem(goods); });
}

Engine::Task<> AuctionDesUIItem::SellItem(AuctionGoods goods) {
    // What has made a mythic piece stronger goes with it, and isn't in its lowest price.
    const int32_t stones =
        goods.Equipment && goods.Quality == ::Rank::Myth ? EquipmentMythConfig::StoneNum(goods.Equipment->level) : 0;
    if (stones) {
        const auto asking = QuestionUIForm::Ask(Engine::Format(Language("Auction_Stones"), stones));
        const bool isSure = co_await asking;
        // The price is read from this window below, so the window must still be there after the
        // question.
        if (!isSure || !IsAlive()) co_return;
    }
    Msg::C2SAuctionSell request;
    request.SetItemId(static_cast<uint32_t>(goods.Id));
    request.SetItemNum(static_cast<uint32_t>(goods.Count));
    request.SetEquipOid(goods.Equipment ? goods.Equipment->onlyId : 0);
    request.SetPrice(static_cast<uint32_t>(m_SellNum->Price));
    request.SetEquipPoint(goods.Equipment ? static_cast<uint32_t>(goods.Equipment->score) : 0);
    const auto reply = co_await Spend(request);
    if (!reply) co_return;
    AI::TriggerBus::PostTrigger(AuctionPageOld);
    // He may have closed this window meanwhile, and opened it again.
    const auto sale = VKUIManager::Get<AuctionDesUIItem>();
    // Looks up the window that is open now instead of using this one, and closes it only if it
    // still sells the same row and the same piece.
    if (sale && sale->m_ware == std::pair(goods.Id, request.EquipOid())) sale->Close();
}

}  // namespace VK_UI
