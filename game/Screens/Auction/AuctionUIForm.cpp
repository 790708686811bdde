/*
 * Runs the auction window: its tabs for offers, own sales and records, and the lists below them. A
 * tab or page button leads to GetAllData or GetAuctionHistory, which ask the server; the answer is
 * kept in the shared state, from which ShowPage or ShowRecords draws. Both kinds of list use the
 * same m_Content and the same lookup, so the drawing checks which tab is open. Whatever makes the
 * page outdated posts AuctionPageOld, and the window then asks again while m_chosenLot keeps the
 * player's lot.
 */
#include "game/Screens/Auction/AuctionUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Account/State/AccountNews.h"
#include "game/Account/State/HeroState.h"
#include "game/Account/Tools/EquipmentTools.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tasks/EndOfEvent.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SAuctionLower.h"
#include "game/Tables/Messages/C2SAuctionTakeAward.h"
#include "game/Tables/Messages/C2SGetAuctionInfo.h"
#include "game/Tables/Messages/C2STakeAuctionItem.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::Data::EquipmentInfo;

ENGINE_REGISTER(AuctionUIForm, UIFormBase);

namespace {

using Tab = AuctionUIForm::MainButtonType;
using DataType = AuctionUIForm::DataType;

DataType FirstPageOf(Tab tab) {
    switch (tab) {
        case Tab::YiZhuanQiPai: return DataType::YiZhuanQiPai;
        case Tab::ShuiJing: return DataType::ShuiJing;
        case Tab::JiShou: return DataType::JiShou;
        case Tab::JiaoYiJiLu: return DataType::JiaoYiJiLu;
        default: return DataType::First;
    }
}

// All parts of equipment have one button.
DataType ButtonOf(DataType page) {
    // Relies on the order of the pages: the parts of equipment come first, and eXieZi is the last
    // of them.
    return page <= DataType::eXieZi ? DataType::eWuQi : page;
}

}  // namespace

void AuctionUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_return, [this] { Close(); });
    AddClick(m_AuctionDetail, [this] { SetShow(m_AuctionDetailArea, true); });
    AddClick(m_CloseAuctionDetail, [this] { SetShow(m_AuctionDetailArea, false); });
    m_Notes->Show(ItemId::AuctionNote);
    m_GoldDiamonds->Show(ItemId::GoldDiamonds);

    m_pages.Listen([this](DataType type) { GetAllData(type, 1); });
    m_records.Listen([this](RecordType type) { GetAuctionHistory(type); });
    // The page is read at the click. The panel with these buttons stays hidden until ShowPage has
    // an answer with more than one page, so there is data by then.
    AddClick(m_LastPage, [this] { return GetAllData(mCurrentType, mAuctionData->TabNum() - 1); });
    AddClick(m_NextPage, [this] { return GetAllData(mCurrentType, mAuctionData->TabNum() + 1); });

    std::vector<std::string> parts;
    // The entries are added in the order of EquipmentPart, with All as the last. An index in the
    // list is therefore a part, and is cast as such in ShowOwnGoods.
    for (int32_t part = 0; part <= static_cast<int32_t>(EquipmentPart::All); ++part)
        parts.push_back(VKTools::GetEquipmentPart(EquipmentPart(part)));
    m_DropdownRight->ClearOptions();
    m_DropdownRight->AddOptions(parts);
    // Set silently and before the handler is added, so that the list isn't filled while the window
    // is still being built.
    m_DropdownRight->SetIndexSilently(static_cast<int>(EquipmentPart::All));
    m_DropdownRight->Changed.Add([this](int) { ShowOwnGoods(); });
    parts.pop_back();  // offers are asked for part by part
    m_DropdownLeft->ClearOptions();
    m_DropdownLeft->AddOptions(parts);
    // Here the index becomes a page, so the first pages have to be in the same order as the parts.
    m_DropdownLeft->Changed.Add([this](int part) { GetAllData(DataType(part), 1); });
    m_goods.Mark(Equipment);
    m_goods.Listen([this](size_t) { ShowOwnGoods(); });

    Hear(AuctionPageOld, [this] { AskAgain(); });
    Hear(NewDayBegins, [this] {  // it may be that of the special auction
        if (m_tabs.Chosen() == MainButtonType::YiZhuanQiPai) ShowTab(m_tabs.Chosen());
    });
    // The player's items only matter to the list on the selling tab.
    Hear(ItemsChanged, [this] {
        if (m_tabs.Chosen() == MainButtonType::JiShou) ShowOwnGoods();
    });
    Hear(AuctionPageChanged, [this] { ShowPage(); });
    Hear(AuctionNews, [this] { UpdateRed(); });
    UpdateRed();
    // Comes after all the listeners, because the first tab already asks for its page.
    m_tabs.Begin([this](MainButtonType type) { ShowTab(type); }, MainButtonType::JingPai);
    if (VK_Base::RookieGuideData::mAuctionHousesGuide.Take()) ShowGuide();
}

void AuctionUIForm::ShowTab(MainButtonType type) {
    // What another tab has shown doesn't stay below this one.
    mAuctionData = nullptr;
    // Empties the list now, since the answer may take a while and the rows of the old tab could
    // still be clicked.
    FillItems<AuctionItemUIItem>(m_Content, std::vector<AuctionItemUIItem::ItemData>());
    SetShow(m_NoHaveItem, false);
    // An empty choice lets ShowPage take the first lot of the new page.
    m_chosenLot.Choose({});
    // Who comes back to the offers wants to know how those stand that he follows.
    const bool comesBack = type == MainButtonType::JingPai && std::exchange(m_hasSeenOffers, true);
    // The first visit to the offers opens First and sets the flag; later ones open the followed
    // lots. Other tabs leave the flag alone, as the exchange is only reached for JingPai.
    const DataType first = comesBack ? DataType::GuanZhu : FirstPageOf(type);
    // A null lot hides the detail pane until one is chosen.
    m_ItemPanel->Show(first, nullptr);
    SetShow(m_Gone, false);
    SetShow(m_EquipmentPage, type == MainButtonType::JiShou);
    SetShow(m_RightArea, type != MainButtonType::JiaoYiJiLu);
    SetShow(m_pagePanel, false);
    SetShow(m_LastTimeArea, false);
    if (type == MainButtonType::JiShou) ShowOwnGoods();
    if (type == MainButtonType::JiaoYiJiLu)
        m_records.Choose(RecordType::eMy);
    else
        GetAllData(first, 1, comesBack);
}

// --- Offers

Engine::FreeTask<> AuctionUIForm::GetAllData(DataType type, uint32_t page, bool orFirst) {
    if (m_tabs.Chosen() == MainButtonType::JiaoYiJiLu) co_return;
    // Holds the page that has been asked for during the wait, and is set back below to the one
    // that shows.
    m_wanted = {type, page};
    Msg::C2SGetAuctionInfo request;
    request.SetTabType(static_cast<uint32_t>(type));
    request.SetTabNum(page);
    const auto looking = m_lookup.Ask(*this, [request] { return Ask(request); });
    const auto answer = co_await looking;
    // There are two layers: without an answer nothing changes, while an answer that holds a failed
    // reply goes on, to put the marks back to what is still on the screen.
    if (!answer) co_return;
    const auto& reply = *answer;
    // Who follows nothing gets the ordinary offers instead of an empty page.
    if (reply && orFirst && reply->AuctionItems().empty()) {
        GetAllData(DataType::First, 1);
        co_return;
    }
    if (reply) {
        const auto told = DataType(reply->TabType());
        // A page that has gone with its last offer isn't one that he has turned.
        const uint32_t shown = mAuctionData ? mAuctionData->TabNum() : 0;
        // The choice is dropped when the player goes to another page, but not when the page has
        // moved by itself. If page 3 shows, is asked for again and comes back as 2, the choice
        // stays; if he turns from 3 to 2 it goes. This must come before the new reply is stored,
        // as it compares with the old one.
        if (mCurrentType != told || (shown != reply->TabNum() && shown != page)) m_chosenLot.Choose({});
        mAuctionData = reply;
        mCurrentType = told;
    }
    if (!mAuctionData) co_return;
    m_wanted = {mCurrentType, mAuctionData->TabNum()};
    m_pages.Mark(ButtonOf(mCurrentType));  // without an answer, what still shows
    if (reply) ShowPage();
}

void AuctionUIForm::ShowPage() {
    // The records fill the same list, so a change of the page mustn't draw offers over them.
    if (!mAuctionData || m_tabs.Chosen() == MainButtonType::JiaoYiJiLu) return;
    const auto& items = mAuctionData->AuctionItems();
    const bool isEquipment = mCurrentType <= DataType::eXieZi;
    m_pages.Mark(ButtonOf(mCurrentType));
    SetShow(m_DropdownLeft, isEquipment);
    // Silently, because the handler of the list would ask the server for the page that has just
    // come.
    if (isEquipment) m_DropdownLeft->SetIndexSilently(static_cast<int>(mCurrentType));
    const uint32_t page = mAuctionData->TabNum(), pages = mAuctionData->TotalTabNum();
    SetShow(m_pagePanel, pages > 1);
    SetShow(m_LastPage, page > 1);
    SetShow(m_NextPage, page < pages);
    SetText(m_CurrentPage, std::to_string(page));
    SetText(m_allPage, "/" + std::to_string(pages));
    SetShow(m_LastTimeArea, mAuctionData->SubTime() > 0 && m_tabs.Chosen() == MainButtonType::JingPai);
    // SubTime is what is left, in seconds, so the current server time is added to get the end.
    // When it has run out the page is asked for again.
    if (mAuctionData->SubTime())
        CountDown(m_LastTime,
                  static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)) + mAuctionData->SubTime(),
                  [this] { AskAgain(); });
    SetShow(m_NoHaveItem, items.empty());
    // No time left means that the auction is being settled, and an empty page then says so instead
    // of saying that nothing is on offer.
    SetLanguage(m_NoHaveItem, mAuctionData->SubTime() ? "没有正在拍卖的商品" : "当前在结算期至21点30结束。");

    if (m_tabs.Chosen() == MainButtonType::JiShou) {
        const auto& talents = TalentNewUIFormState::mActTalentIds;
        SetText(m_AlreadUPNumSell, Engine::Format("{0}/{1}", items.size(), ParamConfig::Get(ParamId::MostOffers)));
        SetText(m_taxnum, Engine::Format("{0}%", AuctionTax(talents ? *talents : std::vector<uint32_t>()).Percent()));
    }
    if (m_tabs.Chosen() == MainButtonType::YiZhuanQiPai) {
        UpdateRed();  // its day may have begun
        const bool isOpen = IsSaturday();
        // This method runs again with each new answer, and the countdown from the last time would
        // otherwise go on writing to the same text.
        if (m_opening) m_opening->Stop();
        if (isOpen)
            SetLanguage(m_OpenText, "56");
        else
            m_opening = ShowEnd(*this, m_OpenText, &NextSaturday, "57");
        std::vector<RewardItemDetail> rewards;
        const auto goods = ParamConfig::NewGetInt(ParamId::AuctionReward, ':');
        const auto& perks = AccountInfo::GetInstance().mTalentArcanaData;
        // The setting is an id and a number, split at the colon, and needs both. A talent can add
        // to the number: 1 with mAuctionFree at 1 gives 2. On other days the list stays empty,
        // which also clears the reward of a past Saturday.
        if (isOpen && goods && goods->size() > 1)
            rewards.push_back({.id = goods->at(0),
                               .num = goods->at(1) + (perks ? perks->mAuctionFree : 0),
                               .alreadyGet = mAuctionHistoryData && mAuctionHistoryData->IsTake()});
        FillItems<RewardItem>(m_oneCoinReward, std::move(rewards), [this](RewardItem& item, const auto& reward) {
            item.ShowRed(!reward.alreadyGet);
            // A reward that has been taken still shows, but has no dot and no click.
            if (!reward.alreadyGet) AddClick(item.RareButton, [this] { return GetOneReward(); });
        });
    }

    std::vector<AuctionItemUIItem::ItemData> rows;
    for (const auto& item : items) rows.push_back({mCurrentType, item});
    const auto oidOf = [](const auto& item) { return item->AItem()->Oid(); };
    const bool sells = m_tabs.Chosen() == MainButtonType::JiShou;
    // The first one is chosen only when the player comes here: he may be about to bid for the one that he has chosen.
    if (m_chosenLot.Chosen().empty() && !items.empty()) m_chosenLot.Choose(oidOf(items.front()));
    // Looks for the chosen lot by its id, since a new answer brings new objects for the same lots.
    const auto chosen = std::ranges::find(items, m_chosenLot.Chosen(), oidOf);
    FillItems<AuctionItemUIItem>(m_Content, std::move(rows), [this, sells](AuctionItemUIItem& row, const auto& data) {
        const std::string oid = data.mItemData->AItem()->Oid();
        ClickOnceSeen(row, {row.m_OffBtn}, [this, oid] { return LowerItem(oid); });
        // On the selling tab the rows can only be taken back; there is no choice and no detail.
        if (sells) return;
        m_chosenLot.Add(oid, row.mChoose, row.mButtonItem, [this, item = data.mItemData] { ShowLot(item); });
    });
    // A chosen lot that is no longer on the page gives null, which hides the pane.
    if (!sells) ShowLot(chosen == items.end() ? nullptr : *chosen);
}

void AuctionUIForm::ShowLot(const std::shared_ptr<Msg::AuctionShowItem>& lot) {
    m_ItemPanel->Show(mCurrentType, lot);
    // Only says that a lot has gone if one had been chosen; an empty page from the start has no
    // choice and doesn't show this.
    SetShow(m_Gone, !lot && !m_chosenLot.Chosen().empty());
}

Engine::Task<> AuctionUIForm::GetOneReward() {
    const Msg::C2SAuctionTakeAward request;
    const auto claiming = Claim(request);
    if (!co_await claiming) co_return;
    // Noted here as well, so that the dot and the reward change without asking the server again.
    if (mAuctionHistoryData) mAuctionHistoryData->SetIsTake(true);
    AI::TriggerBus::PostTrigger(AuctionNews);
    // The window may have closed during the wait. The dots elsewhere are told in any case, but
    // only a living window is drawn.
    if (IsAlive()) ShowPage();
}

// --- What the player sells

void AuctionUIForm::ShowOwnGoods() {
    const bool sellsItems = m_goods.Chosen() == Items;
    SetShow(m_DropdownRight, !sellsItems);
    const AccountInfo& account = AccountInfo::GetInstance();
    std::vector<AuctionSelfItem> goods;
    if (sellsItems) {
        if (account.accountItems)
            for (const auto& [id, count] : AuctionConfig::GetCanSellItem(*account.accountItems))
                goods.push_back({.id = id, .num = count});
    } else {
        const auto part = EquipmentPart(m_DropdownRight->Index());
        for (const EquipmentInfo& piece : account.accountEquipmentInfos) {
            std::vector<int32_t> effects;
            for (const auto& entry : piece.equipmentEntrys) effects.push_back(entry.entryId);
            const auto* row = DataConfig::GetConfig<EquipmentConfig>(piece.id);
            // Offers what no hero wears and what may be sold with the effects it has, then keeps
            // the part that is picked in the list.
            if (row && piece.heroIds.empty() && AuctionConfig::IsForSale(piece.id, effects)
                && (part == EquipmentPart::All || row->equipment == part))
                goods.push_back({.id = piece.id, .equipmentInfo = std::make_shared<EquipmentInfo>(piece)});
        }
        // The best come first, by rank and then by score: a piece of rank 5 with 900 stands before
        // one of rank 4 with 2000. Equal ones keep the order of the account.
        std::ranges::stable_sort(goods, std::greater(), [](const AuctionSelfItem& one) {
            return std::pair(VKTools::GetEquipRank(*one.equipmentInfo), one.equipmentInfo->score);
        });
    }
    FillItems<RewardItem>(m_selfequip, std::move(goods));
}

Engine::Task<> AuctionUIForm::LowerItem(std::string oid) {
    Msg::C2SAuctionLower request;
    request.SetItemOid(oid);
    const auto reply = co_await Ask(request);
    // The row isn't removed here; the page that is asked for again comes without it.
    if (reply) AI::TriggerBus::PostTrigger(AuctionPageOld);
}

// --- Records

Engine::FreeTask<> AuctionUIForm::GetAuctionHistory(RecordType type) {
    // Goes through the same lookup as the pages of offers, as both fill the same list.
    const auto looking = m_lookup.Ask(*this, [type] { return GetHisData(type); });
    const auto isKnown = co_await looking;
    // The answer can be missing as well as false, and a plain test would only tell whether there
    // is one.
    if (isKnown == true) ShowRecords(type);
}

// What can be taken comes first; of all deals, the newest.
void AuctionUIForm::ShowRecords(RecordType type) {
    if (type == RecordType::eHistory) {
        // A copy, so that sorting leaves the stored history as the server sent it.
        auto deals = mAuctionHistoryData->History();
        std::ranges::stable_sort(deals, std::greater(), [](const auto& deal) { return deal->Time(); });
        SetShow(m_NoHaveItem, deals.empty());
        FillItems<AuctionTextUIItem>(m_Content, std::move(deals));
    } else {
        std::vector<AuctionRecordUIItem::RecordData> rows;
        for (const auto& item : mAuctionHistoryData->Items()) rows.push_back({type, item});
        // False sorts before true, so the records that can be taken come first. The sort is
        // stable, so within both groups the order of the server stays.
        std::ranges::stable_sort(rows, {}, [type](const auto& row) { return !CanTake(*row.mData, type); });
        SetShow(m_NoHaveItem, rows.empty());
        FillItems<AuctionRecordUIItem>(m_Content, std::move(rows), [this](AuctionRecordUIItem& row, const auto& data) {
            AddClick(row.m_GetBtn, [this, oid = data.mData->Oid(), type = data.mType] { return GetReward(oid, type); });
        });
    }
    // The pages of offers write their own words to this text, so it is set for the records here.
    SetLanguage(m_NoHaveItem, "Auction_NoRecords");
}

Engine::Task<> AuctionUIForm::GetReward(std::string oid, RecordType type) {
    Msg::C2STakeAuctionItem request;
    request.SetOid(oid);
    request.SetType(static_cast<uint32_t>(type));
    const auto reply = co_await Ask(request);
    if (!reply) co_return;
    // A purchase brings goods, which are shown as a reward. A sale opens the account of what it
    // has brought and what the house has kept.
    if (type == RecordType::eMy)
        VKTools::ShowRewardItems(reply->Items());
    else
        VKUIManager::Open<AuctionBarUIItem>(UIScene::UIItem, reply->AItem());
    // Asks for the records again, so that the one just taken is drawn in its new state.
    if (IsAlive()) GetAuctionHistory(type);
}

void AuctionUIForm::UpdateRed() {
    const bool bought = RecordsWait(RecordType::eMy), sold = RecordsWait(RecordType::eSell);
    SetShow(m_OneCoinRed, RewardWaits());
    m_records.ShowDot(RecordType::eMy, bought);
    m_records.ShowDot(RecordType::eSell, sold);
    // The dot on the tab stands for both lists of records behind it.
    SetShow(m_RecordRed, bought || sold);
}

// The tutorial leads to what the player can sell, and to the special auction.
void AuctionUIForm::ShowGuide() {
    SetShow(m_AuctionUIFormGuide, true);
    const auto step = [this](size_t number) {
        // A number that no guide has hides them all, which is how the last step ends.
        for (size_t i = 0; i < std::size(m_guides); ++i) SetShow(m_guides[i], i == number);
    };
    step(0);
    const auto then = [this, step](size_t number, Call action) {
        // The action runs first, so that the tab has already changed when the next guide shows.
        AddClick(m_guides[number]->GetComponent<Button>(), [step, number, action = std::move(action)] {
            action();
            step(number + 1);
        });
    };
    then(0, [this] { m_tabs.Choose(MainButtonType::JiShou); });
    // Nothing to do but go on to the next guide.
    then(1, [] {});
    then(2, [this] { m_tabs.Choose(MainButtonType::YiZhuanQiPai); });
    then(3, [this] { SetShow(m_AuctionUIFormGuide, false); });
}

}  // namespace VK_UI
