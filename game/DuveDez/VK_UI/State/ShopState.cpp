/*
 * Keeps what the server tells about shops, gift bags, recharges and auctions in static fields that
 * screens read later. The handlers in the first half store each message, and most of the longer
 * ones then post a trigger, so listeners find the new data in place. Gift bags have one master
 * list, mBags, from which InitData derives the lists by type. The auction history is split by
 * whose record it is, and offers are patched into the auction data already held.
 */
#include "game/DuveDez/VK_UI/State/ShopState.h"

#include "game/BaseHot/LOG.h"
#include "game/DuveDez/Config/Economy/PackageConfig.h"
#include "game/DuveDez/Config/Economy/RechargeConfig.h"
#include "game/DuveDez/Msg/C2SGetAuctionHistory.h"
#include "game/DuveDez/Msg/S2CApplyRechargeSign.h"
#include "game/DuveDez/Msg/S2CAuctionOffer.h"
#include "game/DuveDez/Msg/S2CAuctionRed.h"
#include "game/DuveDez/Msg/S2CGetAllGiftInfo.h"
#include "game/DuveDez/Msg/S2CGetAllRedInfo.h"
#include "game/DuveDez/Msg/S2CGetAuctionInfo.h"
#include "game/DuveDez/Msg/S2CGetFirstRecharge.h"
#include "game/DuveDez/Msg/S2CGetPassInfo.h"
#include "game/DuveDez/Msg/S2CInitShop.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Msg/S2CUpdateGiftInfo.h"
#include "game/DuveDez/Varnok/Net/NetworkBytesMessageManager.h"
#include "game/DuveDez/Varnok/Net/Push.h"
#include "game/DuveDez/VK_UI/State/LoginState.h"

namespace VK_UI {
namespace {

using AI::TriggerBus;
using Varnok::Push, Varnok::PushPart;

const Push s_shop(ShopUIFormState::mShopData, "UpdateShopRed");
const Push s_marks(ShopUIFormState::msAllRedInfo);
// Only the fund part of the log-in message is kept here.
const PushPart s_fund([](const Msg::S2CLoginInfo& login) { ShopUIFormState::mS2CApplyFundInfo = login.FundInfo(); });
const Push s_rechargeDays(RechargeSignUIFormState::mRechargeSignData, "UpdataRechargeSign");
const Push s_firstRecharge(RechargeUIFormState::mRechrgeData, "UpdateFristRecharge");
const Push s_pass(PassUIFormState::mPassData);

// mBags must be set before InitData, which sorts it, and the trigger comes last so that listeners
// see the sorted lists.
const Push s_gifts([](const Msg::S2CGetAllGiftInfo& message) {
    GiftCityUIFormState::mBags = message.Bags();
    GiftCityUIFormState::mRedKey = message.RedKey();
    GiftCityUIFormState::InitData();
    TriggerBus::PostTrigger("UpdateShowGift", Engine::Value());
});
// Carries only the bags that changed, so they are merged into the known ones instead of replacing
// them.
const Push s_newGifts([](const Msg::S2CUpdateGiftInfo& message) {
    GiftCityUIFormState::Update(message.Bags());
    TriggerBus::PostTrigger("UpdateShowGift", Engine::Value());
});

// --- The auction house

const Push s_history([](const std::shared_ptr<Msg::S2CGetAuctionHistory>& message) {
    AuctionUIFormState::mAuctionHistoryData = message;
    // Both lists are filled from scratch, or each new history would repeat the earlier entries.
    // Records with the player's own role id go to the sell list, the others to his own history.
    AuctionUIFormState::mMyHistoryData.clear();
    AuctionUIFormState::mSellHistoryData.clear();
    for (const auto& item : message->Items()) {
        (item->RoleId() == OwnRole() ? AuctionUIFormState::mSellHistoryData : AuctionUIFormState::mMyHistoryData)
            .push_back(item);
    }
    TriggerBus::PostTrigger("UpdateAuctionRed", message);
});
const Push s_offer([](const Msg::S2CAuctionOffer& message) {
    const auto& offered = message.AuctionItem();
    if (AuctionUIFormState::mAuctionData && offered && offered->AItem()) {
        auto& items = AuctionUIFormState::mAuctionData->AuctionItems();
        // Lots are matched by the Oid of their item, and lots without an item are passed over. An
        // offer for a lot that isn't held changes nothing.
        const auto found = std::ranges::find_if(
            items, [&](const auto& item) { return item->AItem() && item->AItem()->Oid() == offered->AItem()->Oid(); });
        if (found != items.end()) {
            // Without items in the message the lot stays and takes its new state. With items it
            // leaves the list.
            if (message.Items().empty())
                *found = offered;
            else
                items.erase(found);
        }
    }
    // Runs even when no lot matched, provided a callback is set.
    if (AuctionUIFormState::mUpdateItem) AuctionUIFormState::mUpdateItem();
});
const Push s_auctionRed([](const Msg::S2CAuctionRed& message) {
    // An id of 0 means there is nothing to mark. Any other id also serves as the type of history
    // to ask for.
    if (!message.RedId()) return;
    if (AuctionUIFormState::mUpdateItem && AuctionUIFormState::mUpdateItemRed) AuctionUIFormState::mUpdateItemRed(true);
    AuctionUIFormState::GetHisData(message.RedId());
});

}  // namespace

// Empties the four lists before sorting mBags into them, so it can be called again without
// doubling bags. Types 2 and 3 share the city list, types outside 1 to 5 go nowhere, and a bag
// without a configuration row is logged and skipped.
void GiftCityUIFormState::InitData() {
    for (Bags* bags : {&mDayBags, &mCityBags, &mNewPlayer, &mActivtyBags}) bags->clear();
    for (const auto& bag : mBags) {
        const auto* row = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()), false);
        if (!row) {
            LOG::logError("没有礼包id" + std::to_string(bag->ConfigId()));
            continue;
        }
        switch (static_cast<int32_t>(row->type)) {
            case 1: mDayBags.push_back(bag); break;
            case 2:
            case 3: mCityBags.push_back(bag); break;
            case 4: mNewPlayer.push_back(bag); break;
            case 5: mActivtyBags.push_back(bag); break;
        }
    }
}

// Merges by ConfigId, so mBags keeps one entry for each updated bag. Bags of types 2 and 3 are
// also put on the lists to be shown once, even if the bag was known before.
void GiftCityUIFormState::Update(const Bags& bags) {
    const auto add = [](Bags& list, const std::shared_ptr<Msg::GiftBagInfo>& bag) {
        // Keeps a bag that is still waiting to be shown from being listed twice.
        if (std::ranges::none_of(list, [&](const auto& held) { return held->Equals(*bag); })) list.push_back(bag);
    };
    for (const auto& bag : bags) {
        const auto held = std::ranges::find(mBags, bag->ConfigId(), [](const auto& one) { return one->ConfigId(); });
        if (held == mBags.end())
            mBags.push_back(bag);
        else
            *held = bag;  // the newer counts and times
        const auto* row = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()), false);
        if (row && static_cast<int32_t>(row->type) == 2) add(mShowCityNewBag, bag);
        if (row && static_cast<int32_t>(row->type) == 3) add(mShowSoldierNewBag, bag);
    }
    // The sorted lists still point to the records that were just replaced, so they are built
    // again.
    InitData();
}

// The trigger waits for the reply, so listeners read the new history. Only the whole message is
// stored here, while the split into two lists happens in s_history.
Engine::Task<> AuctionUIFormState::GetHisData(uint32_t type) {
    Msg::C2SGetAuctionHistory request;
    request.SetType(type);
    mAuctionHistoryData = co_await Ask(request);
    TriggerBus::PostTrigger("UpdateAuctionRed", Engine::Value());
}

// Gives 0 when there is no sign-in data yet or its id has no configuration row.
int32_t RechargeSignUIFormState::GetCurrentSign() {
    const auto* day =
        mRechargeSignData
            ? DataConfig::GetConfig<RechargeSignConfig>(static_cast<int32_t>(mRechargeSignData->SignConfigId()))
            : nullptr;
    return day ? day->num : 0;
}

}  // namespace VK_UI
