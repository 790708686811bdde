/*
 * Keeps the auction records and the open page in step with the server, and works out from them
 * what the player may collect. Records come either as a reply to GetHisData or unasked; both ways
 * end in Keep, which stores them and posts AuctionNews. Bids by anyone change the stored page in
 * place and post AuctionPageChanged. The dates of the special auction are computed from the
 * server's clock and a configured weekday.
 */
#include "game/Account/State/AuctionState.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Basics/Net/OwnReply.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Economy/AuctionConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/AuctionRoleInfo.h"
#include "game/Tables/Messages/AuctionShowItem.h"
#include "game/Tables/Messages/C2SGetAuctionHistory.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CAuctionOffer.h"
#include "game/Tables/Messages/S2CAuctionRed.h"

namespace VK_UI {

using AI::TriggerBus;
using Varnok::Push;

constexpr int64_t Week = 7;

// Sunday is 0: day 0 of the clock gives 4, and day 3 gives (3 + 4) % 7 = 0.
static int64_t Weekday() {
    constexpr int64_t Thursday = 4;  // the first day of the clock
    return (ServerTime::GetNowServerSecondTime(true) / ServerTime::Day + Thursday) % Week;
}

// Role 0 stands for nobody and never matches, even before the account is loaded.
bool AuctionUIFormState::IsMyID(uint64_t role) {
    const auto& own = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    return role && own && own->onlyId == role;
}

// With auction day 6 on a Thursday, (6 - 4 + 7 - 1) % 7 = 1 whole day lies between, which is added
// to the end of today. On the auction day itself the result is 6, so it means next week's. Adding
// Week keeps the remainder from going negative.
uint64_t AuctionUIFormState::NextSaturday() {
    // The days that lie between.
    const int64_t days = (ParamConfig::GetInt(ParamId::AuctionDay) - Weekday() + Week - 1) % Week;
    return ServerTime::EndOfDay() + static_cast<uint64_t>(days * ServerTime::Day);
}

bool AuctionUIFormState::IsSaturday() {
    return Weekday() == ParamConfig::GetInt(ParamId::AuctionDay);
}

// Without a buyer nothing can be taken. For purchases the buyer has to be the player, for the
// other types the seller.
bool AuctionUIFormState::CanTake(const Msg::AuctionItem& item, RecordType type) {
    const uint64_t buyer = item.RoleInfo() ? item.RoleInfo()->RoleId() : 0;
    return buyer && !item.IsTake() && IsMyID(type == RecordType::eMy ? buyer : item.RoleId());
}

bool AuctionUIFormState::RecordsWait(RecordType type) {
    return std::ranges::any_of(type == RecordType::eMy ? mMyHistoryData : mSellHistoryData,
                               [type](const auto& item) { return CanTake(*item, type); });
}

bool AuctionUIFormState::RewardWaits() {
    return IsSaturday() && mAuctionHistoryData && !mAuctionHistoryData->IsTake();
}

void AuctionUIFormState::Keep(const std::shared_ptr<Msg::S2CGetAuctionHistory>& history) {
    // This is replaced whatever the type, while the two lists change only for their own type.
    mAuctionHistoryData = history;
    const auto type = RecordType(history->Type());
    if (type == RecordType::eMy) mMyHistoryData = history->Items();
    if (type == RecordType::eSell) mSellHistoryData = history->Items();
    TriggerBus::PostTrigger(AuctionNews);
}

Engine::FreeTask<bool> AuctionUIFormState::GetHisData(RecordType type) {
    Msg::C2SGetAuctionHistory request;
    request.SetType(static_cast<uint32_t>(type));
    const auto reply = co_await Ask(request);
    if (reply) Keep(reply);
    co_return reply != nullptr;
}

namespace {

// Unasked, the server tells of purchases and sales together.
const Push s_history([](const std::shared_ptr<Msg::S2CGetAuctionHistory>& message) {
    AuctionUIFormState::mMyHistoryData.clear();
    AuctionUIFormState::mSellHistoryData.clear();
    for (const auto& item : message->Items()) {
        (AuctionUIFormState::IsMyID(item->RoleId()) ? AuctionUIFormState::mSellHistoryData
                                                    : AuctionUIFormState::mMyHistoryData)
            .push_back(item);
    }
    // Type 0 matches neither list, so Keep leaves the two just sorted alone instead of overwriting
    // one with the mixed items.
    message->SetType(0);
    AuctionUIFormState::Keep(message);
});

const Push s_offer([](const Msg::S2CAuctionOffer& message) {
    const auto& offered = message.AuctionItem();
    if (!AuctionUIFormState::mAuctionData || !offered || !offered->AItem()) return;
    auto& items = AuctionUIFormState::mAuctionData->AuctionItems();
    const auto found = std::ranges::find_if(
        items, [&](const auto& item) { return item->AItem() && item->AItem()->Oid() == offered->AItem()->Oid(); });
    if (found == items.end()) return;
    // A message without items only renews the lot, as after a bid; one with items takes it off the
    // page.
    if (message.Items().empty())
        *found = offered;
    else
        items.erase(found);
    TriggerBus::PostTrigger(AuctionPageChanged);
});

// Answers the player: he leads now, or was too slow. Notes are bought without bids.
const Varnok::OwnReply s_ownBid([](const Msg::S2CAuctionOffer& message) {
    const auto lot = message.AuctionItem() ? message.AuctionItem()->AItem() : nullptr;
    // A failure or an incomplete lot also counts as the player's own answer.
    if (message.ErrorCode() || !lot || !lot->ItemInfo() || !lot->RoleInfo()) return true;
    return lot->ItemInfo()->Id() == ItemId::AuctionNote || AuctionUIFormState::IsMyID(lot->RoleInfo()->RoleId());
});

// RedId is used as the record type to fetch, and 0 asks for nothing. Nobody awaits the reply here;
// Keep tells the screens.
const Push s_auctionRed([](const Msg::S2CAuctionRed& message) {
    if (message.RedId()) AuctionUIFormState::GetHisData(AuctionUIFormState::RecordType(message.RedId()));
});

}  // namespace
}  // namespace VK_UI
