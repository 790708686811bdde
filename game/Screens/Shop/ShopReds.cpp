/*
 * Works out where red dots show in the shop. The dots form a tree: a node's Need asks whether
 * something waits at that place, and its Below adds the nodes under it, from the shop to its pages
 * and on to single cards, goods and fund phases. The tests compare state that the server's replies
 * have left in the account with the config tables.
 */
#include "game/Screens/Shop/ShopReds.h"

#include "game/Account/State/PoolState.h"
#include "game/Account/State/ShopState.h"
#include "game/Account/State/TaskState.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Screens/Recharge/RechargeReds.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Shop/Funds.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Limits.h"
#include "game/Tables/Config/ShopIds.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/GiftBagInfo.h"
#include "game/Tables/Messages/RechargeCardInfo.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CApplyWaterTreasure.h"

namespace VK_UI::RedDots {
namespace {

using State = ShopUIFormState;
using Card = const RechargeCardConfig*;

// A card that he doesn't hold counts as taken zero times: with card->free at 1 that gives 0 < 1
// and the dot shows; once FreeNum is 1 it goes.
bool IsFree(Card card) {
    const auto held = State::CardOf(card->id);
    return (held ? static_cast<int32_t>(held->FreeNum()) : 0) < card->free;
}

bool BringsSomething(Card card) {
    const auto held = State::CardOf(card->id);
    return held && State::IsActive(*held)
           && !ServerTime::CheckServerTimeInToday(static_cast<int64_t>(held->TakeTime()));
}

bool CanSign() {
    const auto& data = RechargeSignUIFormState::mRechargeSignData;
    return data && data->CanSignNum() != 0;
}
void SignRewards(BaseRed& node) {
    if (!RechargeSignUIFormState::mRechargeSignData) return;
    for (const auto* step : TaskAwardConfig::FindMonth(ETaskType::eStarTask, RechargeSignUIFormState::GetSeason()))
        node.Add(RechargeSignBar, step);
}

// An event is new until its key stands in mRedKey. An empty key gives no dot.
bool HasNewPacks() {
    const std::string key = GiftCityUIFormState::EventKey();
    return !key.empty() && !std::ranges::count(GiftCityUIFormState::mRedKey, key);
}

// A bag leads to its pack and the pack to its good. A bag whose pack or good isn't in the tables
// counts as not free.
bool HasFreePack() {
    return std::ranges::any_of(GiftCityUIFormState::mDayBags, [](const auto& bag) {
        const auto* pack = DataConfig::GetConfig<PackageConfig>(static_cast<int32_t>(bag->ConfigId()), false);
        const auto* good = pack ? RechargeAllConfig::Find(RechargeAllConfig::coinType::ePackage, pack->id) : nullptr;
        return good && good->IsFree() && !pack->GetLimitText(0).IsReached;
    });
}

// In spite of its name, IsLockPanel has to be true for the dot. The data can be null before the
// first reply, so it is tested before its number is read.
bool CanWish() {
    const auto& spring = ActivityUIFormState::mWaterTreasureData;
    return VKTools::IsLockPanel(FunctionId::WaterTreasure) && spring
           && spring->AdvertisementWishNum() < Limits::WishesADay && VKTools::GetItemNum(ItemId::WishingCoin) > 0;
}

// A good for nothing, or for an advert that he hasn't noticed yet. Limits that never end don't call him.
bool IsWorthALook(const ShopConfig* good) {
    constexpr int32_t forGood = 4, withSummonings = 5;
    const int32_t kind = SerializationConfigBase::FirstKey(good->limit);
    const int32_t most = SerializationConfigBase::FirstValue(good->limit);
    if (kind == forGood) return false;
    if (kind == withSummonings && PoolUIFormState::GetBiaoZunNum() < most) return false;
    // A limit of kind 2 with a number of 3 drops the dot at the third buy, as 3 >= 3. Kinds
    // outside this range have no count that could run out here.
    if (kind >= 1 && kind <= withSummonings && State::GetNowBuyNum(good->id) >= most) return false;
    return good->ifAd ? !State::LookADItem(State::EADType::eShopAD, good->id) : good->GetCostItemCount() < 1;
}
void GoodsOf(BaseRed& node, EShopItemType type) {
    for (const auto& good : DataConfig::Get<ShopDataConfig>().values)
        if (good->type == type) node.Add(ShopItemRed, good.get());
}

void Phases(BaseRed& node, FundConfig::FundType type) {
    for (int32_t phase = 1; phase <= Funds::Phases(type); ++phase) node.Add(FundTake, type, phase);
}

// The diamond page falls to the default and adds nothing, so it gets no dot. A new page needs a
// case here, though AllPages picks up its type by itself.
void OnPage(BaseRed& node, EShopType type) {
    switch (type) {
        case EShopType::eTeQuan:
            for (const auto& card : DataConfig::Get<RechargeCardDataConfig>().values) {
                node.Add(SpecialCardFreeBuyRed, card.get());
                node.Add(TaskSpecialCardReward, card.get());
            }
            return node.Add(RechargeSign);
        case EShopType::eLimit: node.Add(FreePackRed); return node.Add(GiftRed);
        case EShopType::eWelfare: GoodsOf(node, EShopItemType::eWelfare); return node.Add(WaterGoRed);
        case EShopType::eResource:
            // The goods of eJingJiChang aren't among these lists, so they give the page no dot.
            for (const EShopItemType page : ResourcePagesWithDots) node.Add(ResourceShopPage, page);
            return;
        case EShopType::eFund:
            for (const auto fund : {FundConfig::FundType::EMain, FundConfig::FundType::ECollect})
                node.Add(FundTypeRed, fund);
            return;
        default: return;
    }
}
void AllPages(BaseRed& node) {
    for (const auto& type : EnumNamesOf(EShopType()).Entries())
        node.Add(ShopPageRed, static_cast<EShopType>(type.Value));
}

const HubDot s_shop("m_Shop", [] { return RedTree(ShopRed).NeedRed(); });

}  // namespace

// constinit has these nodes ready before any dynamic initializer runs, so statics such as s_shop
// can refer to them whatever the order of initialization.
constinit const RedDot<> ShopRed{.Below = &AllPages};
constinit const RedDot<EShopType> ShopPageRed{.Below = &OnPage};

constinit const RedDot<Card> SpecialCardFreeBuyRed{.Need = &IsFree};
constinit const RedDot<Card> TaskSpecialCardReward{.Need = &BringsSomething};
constinit const RedDot<> RechargeSign{.Need = &CanSign, .Below = &SignRewards};
constinit const RedDot<> FreePackRed{.Need = &HasFreePack};
constinit const RedDot<> GiftRed{.Need = &HasNewPacks};
constinit const RedDot<> WaterGoRed{.Need = &CanWish};
constinit const RedDot<const ShopConfig*> ShopItemRed{.Need = &IsWorthALook};
// Without a Need, the dot of a list comes from its goods alone. The eActivity list is locked while
// LimitPoolLock holds, the same test by which the shop form starts on eExchange instead.
constinit const RedDot<EShopItemType> ResourceShopPage{
    .Below = &GoodsOf,
    .Locked = [](EShopItemType type) { return type == EShopItemType::eActivity && PoolUIFormState::LimitPoolLock(); }};
constinit const RedDot<FundConfig::FundType> FundTypeRed{.Below = &Phases};
constinit const RedDot<FundConfig::FundType, int32_t> FundTake{
    .Need = [](FundConfig::FundType type, int32_t phase) { return !Funds::WhatWaits(type, phase).IsEmpty(); }};

}  // namespace VK_UI::RedDots
