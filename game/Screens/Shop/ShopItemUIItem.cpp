/*
 * Draws one good of the shop and decides whether it can be bought. OnInit takes the config row,
 * lets Ware replace item and price with the server's offer, and then asks ShowLimit and WhyNot for
 * the remaining count and the reason that bars a purchase. The static methods answer the same
 * questions about limits and prices for a row without an item, as the sorting in GoodsPage needs.
 * Purchases, offers and advert times come from ShopUIFormState, the clock from ServerTime.
 */
#include "game/Screens/Shop/ShopItemUIItem.h"

#include "engine/Core/Date.h"
#include "engine/Core/Weeks.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/ArenaState.h"
#include "game/Account/State/BattleRoyaleState.h"
#include "game/Account/State/PoolState.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/IslandIds.h"
#include "game/Tables/Config/Maps/TrialCamp.h"
#include "game/Tables/Config/Ranks/ArenaConfig.h"
#include "game/Tables/Config/Ranks/RankConfig.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Messages/ChickenDBInfo.h"
#include "game/Tables/Messages/Item.h"
#include "game/Tables/Messages/S2CApplyAreaInfo.h"
#include "game/Tables/Messages/S2CInitShop.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/ShopItem.h"
#include "game/Tables/Messages/ShopOtherInfo.h"
#include "game/Tables/Messages/TrialCampLoginInfo.h"

namespace VK_UI {
namespace {

using State = ShopUIFormState;

// Kinds of limits on purchases.
enum Limit : int32_t { ADay = 1, AWeek = 2, AMonth = 3, ForGood = 4, WithSummonings = 5 };
// They count down; those of packs, which have texts of their own, count up.
constexpr const char* LimitTexts[] = {"",          "Shop_LeftToday", "Shop_LeftThisWeek", "Shop_LeftThisMonth",
                                      "Shop_Left", "Shop_Left"};
// Stands for goods without a limit, so that callers can compare counts without a special case.
constexpr int32_t Unlimited = std::numeric_limits<int32_t>::max();

// Three minutes, added to the time of the last advert in OnInit.
constexpr int32_t SecondsBetweenAdverts = 180;

// Gives the kind of limit and the most that can be bought. Kinds outside 1 to 5 and rows without a
// valid limit become 0 and Unlimited.
std::pair<int32_t, int32_t> LimitOf(const ShopConfig& row) {
    const int32_t kind = SerializationConfigBase::FirstKey(row.limit);
    return kind >= ADay && kind <= WithSummonings ? std::pair(kind, SerializationConfigBase::FirstValue(row.limit))
                                                  : std::pair(0, Unlimited);
}

// A portrait that the player has, or a piece of a soldier who can't grow any further.
bool IsOfNoUse(const ShopConfig& row) {
    const int32_t good = row.GetShopItem().first;
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    for (const auto* portraits : {&account.mHead, &account.mFrame, &account.mTitle})
        if (std::ranges::count(*portraits, static_cast<uint32_t>(good))) return true;
    const auto [soldier, item] = ItemConfig::GetSoldierConfigByItem(good);
    // Pieces of a soldier whom the player doesn't have yet count as useful.
    return soldier && VKTools::GetSoldierExist(soldier->id) && VKTools::GetSoliderStarIsMax(soldier->id);
}

// Until the limit begins anew: on Monday, or with the next month.
int32_t DaysToReset(int32_t limit) {
    const int64_t now = ServerTime::GetNowServerSecondTime(true);
    // Today is counted in: on the 28th of a month with 30 days, 30 - 28 + 1 gives 3.
    if (limit == AMonth) return ServerTime::GetServerNowMonthDays() - Engine::DateTime::FromUnixSeconds(now).Day() + 1;
    const int64_t today = now / ServerTime::Day;
    // Both are numbers of days, so their difference is the days left: 5 on a Wednesday.
    return static_cast<int32_t>(Engine::NextMonday(today) - today);
}

}  // namespace

ENGINE_REGISTER(ShopItemUIItem, UIFormBase);

// Starts with the values of the row. If the row is of the kind that updates and the server has an
// offer under its id, the offer's item and price take over, each only if it is present.
Ware::Ware(const ShopConfig& row) : CostItem(row.GetCostItemID()), Price(row.GetCostItemCount()) {
    std::tie(Item, Count) = row.GetShopItem();
    if (row.itemType != UpdateType::eUpdate || !State::mShopData) return;
    const auto& offers = State::mShopData->RandomShopItems();
    const auto offer =
        std::ranges::find(offers, static_cast<uint32_t>(row.id), [](const auto& one) { return one->Id(); });
    if (offer == offers.end()) return;
    if (const auto& good = (*offer)->Item()) {
        Item = static_cast<int32_t>(good->Id());
        Count = static_cast<int32_t>(good->Num());
    }
    if (const auto& price = (*offer)->PriceItem()) {
        CostItem = static_cast<int32_t>(price->Id());
        Price = static_cast<int32_t>(price->Num());
    }
}

// Also the first sort key in GoodsPage, which puts such goods last.
bool ShopItemUIItem::CheckBuyFinish(const ShopConfig& config) {
    return GetLastCanBuyNum(config) == 0 || IsOfNoUse(config);
}

int32_t ShopItemUIItem::GetLastCanBuyNum(const ShopConfig& config) {
    const auto [kind, most] = LimitOf(config);
    // With a limit of 5 and 2 bought, 3 are left. It never falls below 0, even if the limit is
    // lower than what was bought, and so the test for 0 in CheckBuyFinish holds.
    return kind ? std::max(0, most - State::GetNowBuyNum(config.id)) : Unlimited;
}

int32_t ShopItemUIItem::CostItemCanBuyNum(const ShopConfig& config) {
    const Ware ware(config);
    // Whole purchases only: 250 coins at a price of 100 give 2. The test for a price below 1 also
    // keeps the division from dividing by zero; a free good counts as one.
    return ware.Price < 1 ? 1 : VKTools::GetItemNum(ware.CostItem) / ware.Price;
}

// Builds a row that no table holds, so that a soldier can be shown and limited like other goods.
// The caller shares ownership of it, and its id is the soldier's.
std::shared_ptr<const ShopConfig> ShopItemUIItem::SoldierGood(int32_t soldier) {
    const auto good = std::make_shared<ShopConfig>();
    const auto* row = SoldierConfig::Get(soldier);
    good->id = soldier;
    good->type = EShopItemType::eTrial;
    good->itemType = UpdateType::eFixed;
    good->num = {{soldier, 1}};
    const auto cost = DataConfig::ParseInt(row ? row->TrialCost : "");
    // A cost needs an item and a count; with fewer than two numbers the price is 0 IslandHonour.
    good->price = cost.size() < 2 ? SerializationConfigBase::IntMap{{ItemId::IslandHonour, 0}}
                                  : SerializationConfigBase::IntMap{{cost[0], cost[1]}};
    good->limit = {{AWeek, static_cast<int32_t>(TrialCamp::MostPerWeek(row ? row->rank : ::Rank::Default))}};
    return good;
}

void ShopItemUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (!RowIn<ShopConfig>(userdata)) return;
    // Holds a share of the row, since one from SoldierGood has no table to keep it alive.
    mShopConfig = userdata.As<std::shared_ptr<const ShopConfig>>();
    const ShopConfig& row = *mShopConfig;
    const Ware ware(row);
    ShowGoods(m_Content, Goods{{ware.Item, ware.Count}}, [](RewardItem& item) { SetShow(item.m_desText, false); });
    const VKTools::RewardFacts facts = VKTools::FactsOf(ware.Item);
    if (facts.Row) SetText(m_Name, facts.Row->Names());

    SetShow(m_AdIcon, row.ifAd);
    SetShow(m_CostIcon, !row.ifAd && ware.Price > 0);
    // An advert takes the place of the price, even if the row has one.
    SetText(m_Money, row.ifAd ? Language("Shop_Watch") : ware.Price < 1 ? Language(35) : std::to_string(ware.Price));
    if (ware.CostItem > 0) SetSprite(m_CostIcon, VKTools::FactsOf(ware.CostItem).Picture);

    const auto& soldiers = VK_Base::Data::AccountInfo::GetInstance().accountSoldierInfos;
    // Finds a match only if the good is itself a soldier whom the player has; otherwise the stars
    // stay hidden.
    const auto owned = std::ranges::find(soldiers, ware.Item, &VK_Base::Data::SoldierInfo::id);
    SetShow(m_starLv, owned != soldiers.end());
    if (owned != soldiers.end()) SetText(m_starLvNum, std::to_string(owned->star));

    ShowLimit();
    const std::string reason = WhyNot();
    SetShow(m_shadow, !reason.empty());
    SetText(m_reason, reason);
    // The wait between adverts matters only for welfare goods with an advert that nothing else
    // bars, so a stronger reason isn't overwritten by the countdown.
    if (!reason.empty() || row.type != EShopItemType::eWelfare || !row.ifAd || !State::mShopData) return;
    // With the last advert at 1000 the next may come at 1180; at 1100 the countdown starts with 80
    // seconds.
    const uint64_t next = State::mShopData->OtherInfo()->LookAdTime() + SecondsBetweenAdverts;
    if (ServerTime::SecondsUntil(next) <= 0) return;
    SetShow(m_shadow, true);
    // The countdown writes into m_reason, and the shadow goes when it ends.
    CountDown(m_reason, next, [this] { SetShow(m_shadow, false); });
}

void ShopItemUIItem::ShowLimit() {
    const int32_t kind = LimitOf(*mShopConfig).first;
    SetShow(m_LimitText, kind != 0);
    // Days to the reset are shown for weekly and monthly limits, but not for weekly friendship
    // goods, nor for goods that are of no use to the player.
    const bool resets = !IsOfNoUse(*mShopConfig)
                        && (kind == AMonth || (kind == AWeek && mShopConfig->type != EShopItemType::eFriendship));
    SetShow(m_DiscountImg, resets);
    if (kind) SetText(m_LimitText, Language(LimitTexts[kind]) + std::to_string(GetLastCanBuyNum(*mShopConfig)));
    if (resets) SetText(m_DiscountNum, std::to_string(DaysToReset(kind)) + Language(12));
}

// Within its window: "2:from:to" are times, "1:from:to" days since the server has opened.
bool ShopItemUIItem::IsOnSale() const {
    const auto window = DataConfig::ParseList<int64_t>(mShopConfig->time, ':');
    // Fewer than three numbers make no window, so the good is on sale.
    if (window.size() < 3) return true;
    constexpr int64_t days = 1, times = 2;
    int64_t now = ServerTime::GetNowServerSecondTime(true);
    if (window[0] == days && State::mShopData) {
        const int64_t open = now - ServerTime::Add8HourServerTime(State::mShopData->OtherInfo()->ServerOpenTime());
        // Rounds up: one second after the opening it is day 1, a full day later still day 1, and
        // one second more makes it day 2.
        now = (open + ServerTime::Day - 1) / ServerTime::Day;  // a day that has begun counts
    } else if (window[0] != times) {
        // Other kinds don't restrict the sale, and neither do days while the shop data isn't
        // there.
        return true;
    }
    // Both ends belong to the window: "1:1:7" covers days 1 to 7.
    return window[1] <= now && now <= window[2];
}

// An empty text means that nothing bars the purchase. The first reason found wins, so being sold
// out hides a missing rank. Whether the player can pay isn't looked at here.
std::string ShopItemUIItem::WhyNot() const {
    const ShopConfig& row = *mShopConfig;
    if (CheckBuyFinish(row)) return Language("Shop_SoldOut");
    if (LimitOf(row).first == WithSummonings) {
        const auto* pool = DataConfig::GetConfig<PoolConfig>(row.poolId, false);
        // If the pool asks for 50 summonings and 42 are done, 8 are missing. Without a pool
        // nothing is required.
        const int32_t missing = (pool ? pool->lockCount : 0) - PoolUIFormState::GetBiaoZunNum();
        if (missing > 0) return Engine::Format(Language("Shop_AfterSummonings"), missing);
    }
    if (!IsOnSale()) return Language("Shop_NotNow");
    const auto& login = VarnokGameUIFormState::mLoginInfo;
    const int32_t needed = SerializationConfigBase::FirstValue(row.condition);
    const auto lockedBy = [](const SerializationConfigBase* rank) {
        return rank ? Engine::Format(Language("Shop_AfterRank"), rank->Names()) : std::string();
    };
    switch (row.type) {
        case EShopItemType::eAdventure:
            // Without login data the trial counts as not passed, so the good stays locked.
            if (!login || !login->TrialInfo() || static_cast<int32_t>(login->TrialInfo()->Diff()) < row.unlockLevel)
                return Engine::Format(Language("Shop_AfterTrial"), row.unlockLevel);
            break;
        case EShopItemType::eJingJiChang:
            if (const auto& arena = ArenaMainUIFormState::mS2CApplyAreaInfo;
                (arena ? static_cast<int32_t>(arena->Dan()) : 0) < needed)
                return lockedBy(DataConfig::GetConfig<RankArenaConfig>(needed));
            break;
        case EShopItemType::e3V3Item:
            if ((login && login->ChickenInfo() ? static_cast<int32_t>(login->ChickenInfo()->MaxDan()) : 0) < needed)
                return lockedBy(DataConfig::GetConfig<RankVarnokConfig>(needed));
            break;
        default: break;
    }
    return {};
}

void ShopItemUIItem::ShowRed(bool bRed) {
    // Kept for OnDestroy, which has to know whether the dot was on at the end.
    mbRed = bRed;
    SetShow(m_Red, bRed);
}

// Whoever has seen the dot of an advert's good doesn't see it again.
void ShopItemUIItem::OnDestroy() {
    using enum State::EADType;
    // Reports an advert's good once: only if its dot was on and it isn't among those looked at
    // already.
    if (mbRed && mShopConfig->ifAd && !State::LookADItem(eShopAD, mShopConfig->id))
        State::NotifyLookedADItem(eShopAD, {mShopConfig->id});
    UIFormBase::OnDestroy();
}

}  // namespace VK_UI
