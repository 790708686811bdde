/*
 * Keeps what the server says about the shop, gift packs, recharge cards and signed recharge days,
 * and answers questions about it for the screens. Static handlers at the top take in the messages.
 * Gift packs have one master list, mBags, from which InitData derives the lists by type; whoever
 * replaces bags there must run it again. The lists share their bag objects, so a purchase counted
 * through Find shows in each list that holds the bag. Without data, most answers fall back to
 * null, 0 or false.
 */
#include "game/Account/State/ShopState.h"

#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/Push.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Economy/PackageConfig.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CGetAllGiftInfo.h"
#include "game/Tables/Messages/S2CGetAllRedInfo.h"
#include "game/Tables/Messages/S2CGetFirstRecharge.h"
#include "game/Tables/Messages/S2CGetPassInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CRechargeAfter.h"
#include "game/Tables/Messages/S2CUpdateGiftInfo.h"
#include "game/Tables/Messages/ShopOtherInfo.h"

namespace VK_UI {
namespace {

using AI::TriggerBus;
using Varnok::Push, Varnok::PushPart;

const Push s_shop(ShopUIFormState::mShopData);
const Push s_marks(ShopUIFormState::msAllRedInfo);
const PushPart s_fund([](const Msg::S2CLoginInfo& login) { ShopUIFormState::mS2CApplyFundInfo = login.FundInfo(); });
const Push s_rechargeDays(RechargeSignUIFormState::mRechargeSignData, RechargeDaysChanged);
const Push s_firstRecharge(RechargeUIFormState::mRechrgeData);
const Push s_pass(PassUIFormState::mPassData);

const PushPart s_card([](const Msg::S2CRechargeAfter& bought) {
    // A purchase may come without a card, and KeepCard dereferences what it is given.
    if (bought.CardInfo()) ShopUIFormState::KeepCard(bought.CardInfo());
});

const Push s_gifts([](const Msg::S2CGetAllGiftInfo& message) {
    GiftCityUIFormState::mBags = message.Bags();
    GiftCityUIFormState::mRedKey = message.RedKey();
    // Sorts from mBags, so the new bags must be in place first. The event follows last, when the
    // lists are ready to read.
    GiftCityUIFormState::InitData();
    TriggerBus::PostTrigger(GiftsChanged);
});
const Push s_newGifts([](const Msg::S2CUpdateGiftInfo& message) {
    // This message brings single bags, which are merged in, while the one above replaces the whole
    // list.
    GiftCityUIFormState::Update(message.Bags());
    TriggerBus::PostTrigger(GiftsChanged);
});

// The flag itself is of no use; its initializer runs at start-up to install the callback.
[[maybe_unused]] const bool s_bought = [] {
    ThePlayer->PackagesBought = [](int32_t pack) {
        const auto bag = GiftCityUIFormState::Find(pack);
        // No value means that the pack isn't offered, which differs from one offered and bought 0
        // times.
        return bag ? std::optional(static_cast<int32_t>(bag->BuyNum())) : std::nullopt;
    };
    return true;
}();

}  // namespace

bool ShopUIFormState::IsFirstRecharge(int32_t recharge) {
    // False until the shop data is there, so nothing is promised as a first recharge too early.
    return mShopData && mShopData->OtherInfo()
           && !std::ranges::count(mShopData->OtherInfo()->RechargeConfigId(), static_cast<uint32_t>(recharge));
}

std::shared_ptr<Msg::RechargeCardInfo> ShopUIFormState::CardOf(int32_t card) {
    if (!mShopData || !mShopData->OtherInfo()) return nullptr;
    const auto& cards = mShopData->OtherInfo()->RechargeCardInfo();
    const auto found =
        std::ranges::find(cards, static_cast<uint32_t>(card), [](const auto& one) { return one->ConfigId(); });
    return found == cards.end() ? nullptr : *found;
}

bool ShopUIFormState::IsActive(const Msg::RechargeCardInfo& card) {
    // An end of 0 means not active, and ForEver is settled without asking the clock. The last
    // second still counts: with 0 seconds left the card is active.
    return card.EndTime() != 0 && (card.EndTime() == Limits::ForEver || ServerTime::SecondsUntil(card.EndTime()) >= 0);
}

void ShopUIFormState::KeepCard(const std::shared_ptr<Msg::RechargeCardInfo>& card) {
    if (!mShopData || !mShopData->OtherInfo()) return;
    auto& cards = mShopData->OtherInfo()->RechargeCardInfo();
    // Removing the old entry first keeps one card for each ConfigId, so CardOf can't find outdated
    // times. Without shop data the card is dropped.
    std::erase_if(cards, [&](const auto& one) { return one->ConfigId() == card->ConfigId(); });
    cards.push_back(card);
}

std::shared_ptr<Msg::GiftBagInfo> GiftCityUIFormState::Find(int32_t pack) {
    const auto found =
        std::ranges::find(mBags, static_cast<uint32_t>(pack), [](const auto& one) { return one->ConfigId(); });
    return found == mBags.end() ? nullptr : *found;
}

uint32_t GiftCityUIFormState::BoughtOf(int32_t pack) {
    const auto bag = Find(pack);
    // 0 stands both for a pack that isn't offered and for one never bought.
    return bag ? bag->BuyNum() : 0;
}

int32_t GiftCityUIFormState::LeftOf(const PackageConfig& pack) {
    // Signed before subtracting, so the result can fall below 0 and be raised to it: a limit of 5
    // leaves 2 after 3 purchases and 0 after 6. As 0 also stands for a pack without limit, callers
    // must tell the two apart by the limit.
    return std::max(PackageConfig::FirstValue(pack.limit) - static_cast<int32_t>(BoughtOf(pack.id)), 0);
}

void GiftCityUIFormState::CountPurchase(int32_t pack) {
    const auto bag = Find(pack);
    if (!bag) return;
    // Counts on the shared bag until a newer one from the server replaces it in Update.
    bag->SetBuyNum(bag->BuyNum() + 1);
    bag->SetBuyTime(static_cast<uint64_t>(ServerTime::GetNowServerSecondTime(false)));
}

bool GiftCityUIFormState::IsNew(const Msg::GiftBagInfo& bag) {
    // Purchases are looked up in mBags by id, not read from the bag passed in, which may be an
    // older object. An end of 0 means no end; with 0 seconds left the bag is over.
    return !BoughtOf(static_cast<int32_t>(bag.ConfigId()))
           && (!bag.EndTime() || ServerTime::SecondsUntil(bag.EndTime()) > 0);
}

GiftCityUIFormState::Bags GiftCityUIFormState::TakeNew(Bags& toShow) {
    // Empties the caller's list, so the same bags aren't shown again. Those bought or ended in the
    // meantime are then dropped from the result.
    Bags bags = std::exchange(toShow, {});
    std::erase_if(bags, [](const auto& bag) { return !IsNew(*bag); });
    return bags;
}

std::string GiftCityUIFormState::EventKey() {
    if (mActivtyBags.empty()) return {};
    // The first bag speaks for the whole event. Its row isn't checked, because InitData lets in
    // only bags that have one. A first key of 12 with the value 3 gives "12:3".
    const auto* pack = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(mActivtyBags.front()->ConfigId()));
    return Engine::Format("{0}:{1}", PackageConfig::FirstKey(pack->activityTime),
                          PackageConfig::FirstValue(pack->activityTime));
}

void GiftCityUIFormState::InitData() {
    // Cleared first, so that running it again doesn't double the bags.
    for (Bags* bags : {&mDayBags, &mCityBags, &mNewPlayer, &mActivtyBags}) bags->clear();
    for (const auto& bag : mBags) {
        const auto* row = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()), false);
        if (!row) {
            LOG::logError("没有礼包id" + std::to_string(bag->ConfigId()));
            // One unknown pack doesn't stop the rest from being sorted; it stays in mBags alone,
            // as do packs of a type not listed below.
            continue;
        }
        switch (static_cast<int32_t>(row->type)) {
            case 1: mDayBags.push_back(bag); break;
            case 2:
            // Types 2 and 3 share a list here, though Update queues them apart for showing.
            case 3: mCityBags.push_back(bag); break;
            case 4: mNewPlayer.push_back(bag); break;
            case 5: mActivtyBags.push_back(bag); break;
        }
    }
}

void GiftCityUIFormState::Update(const Bags& bags) {
    const auto add = [](Bags& list, const std::shared_ptr<Msg::GiftBagInfo>& bag) {
        // Compares whole contents, so the same news twice is queued once, while a bag with a
        // changed count is queued again. TakeNew later drops what was bought.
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
    // Has to come after the loop: until then the sorted lists still hold the replaced objects with
    // their old counts.
    InitData();
}

namespace {

const RechargeSignConfig* SignRow(uint32_t id) {
    return DataConfig::GetConfig<RechargeSignConfig>(static_cast<int32_t>(id), false);
}

// The season's last day is signed, and its last reward taken: the next one begins.
const RechargeSignConfig* NewSeason(const Msg::S2CApplyRechargeSign& data) {
    const RechargeSignConfig *last = SignRow(data.SignConfigId()), *next = SignRow(data.SignConfigId() + 1);
    // A season ends where the row of the next id has another season. If day 30 is the last of
    // season 1 and row 31 belongs to season 2, only a signed id of 30 gets past this.
    if (!last || !next || next->season == last->season) return nullptr;
    const auto rewards = TaskAwardConfig::FindMonth(ETaskType::eStarTask, last->season);
    // Counts on the last reward in the list having the highest id. A season without rewards is
    // over once its last day is signed.
    const bool isOver = rewards.empty() || static_cast<uint32_t>(rewards.back()->id) <= data.SignTakeNumConfigId();
    return isOver ? next : nullptr;
}

}  // namespace

int32_t RechargeSignUIFormState::GetSeason() {
    if (!mRechargeSignData) return 1;
    if (const auto* next = NewSeason(*mRechargeSignData)) return next->season;
    // Before the first signing the id is 0; raising it to 1 shows the season of the first row.
    const auto* last = SignRow(std::max(mRechargeSignData->SignConfigId(), 1u));
    return last ? last->season : 1;
}

int32_t RechargeSignUIFormState::GetCurrentSign() {
    // Must agree with GetSeason: once the next season shows, none of its days is signed yet. In
    // the example above that is season 2 with 0 days, but while a reward is still due, season 1
    // with the number of its last day.
    if (!mRechargeSignData || NewSeason(*mRechargeSignData)) return 0;
    const auto* day = SignRow(mRechargeSignData->SignConfigId());
    return day ? day->num : 0;
}

}  // namespace VK_UI
