/*
 * Keeps the server's latest word on the summoning pools and works out from it, the pool table and
 * the player's items which pools are open and which can be paid for. A push replaces the whole
 * list, and Remember puts a single changed pool into each place that holds it. The questions about
 * locks build on the standard pool's count of summonings, which is 0 until the server has told it.
 */
#include "game/Account/State/PoolState.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/ServerTime.h"
#include "game/Basics/Net/Push.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Messages/CardPoolItem.h"
#include "game/Tables/Messages/S2CGetAllDrawCards.h"

namespace VK_UI {
namespace {

const Varnok::Push s_pools([](const std::shared_ptr<Msg::S2CGetAllDrawCards>& message) {
    PoolUIFormState::mAllCardsData = message;
    PoolUIFormState::mBiaoZunCardsData = message->NormDrawCard();
});

// The cast matches the unsigned ids of the messages, so one test serves both the card data and the
// pool items.
auto IsPool(int32_t id) {
    return [id](const auto& pool) { return pool->PoolId() == static_cast<uint32_t>(id); };
}

}  // namespace

PoolUIFormState::Pool PoolUIFormState::Find(int32_t pool) {
    if (!mAllCardsData) return {};
    const auto found = std::ranges::find_if(mAllCardsData->Cards(), IsPool(pool));
    return found == mAllCardsData->Cards().end() ? Pool() : *found;
}

// The pool must not be null. Up to three places can hold it: the standard pool, the one that shows
// and the full list. All have to change together, or the screens would show different counts.
void PoolUIFormState::Remember(const Pool& pool) {
    const auto id = static_cast<int32_t>(pool->PoolId());
    if (id == static_cast<int32_t>(PoolType::eNorm)) mBiaoZunCardsData = pool;
    if (id == mNowChoosedPoolID) msNormDrawCardsData = pool;
    if (!mAllCardsData) return;
    // Takes the old entry out before adding the new one, so an id stands in the list once. A pool
    // that was missing is simply added, and a changed one moves to the end.
    std::erase_if(mAllCardsData->Cards(), IsPool(id));
    mAllCardsData->Cards().push_back(pool);
}

bool PoolUIFormState::IsOpen(const Msg::CardPoolItem& pool) {
    return ServerTime::IsOpen(pool.StartTime(), pool.EndTime());
}

bool PoolUIFormState::IsThere(const Msg::CardPoolItem& pool) {
    const PoolConfig* row = PoolConfig::Get(static_cast<int32_t>(pool.PoolId()));
    // Only a first time parameter of 1 ties a pool to its times. Others are there as soon as they
    // have a row in the table.
    return row && (row->TimeParam().front() != 1 || IsOpen(pool));
}

// With a lockCount of 50 and 30 summonings done, 20 are missing; after 60 it gives -10. So a pool
// is unlocked at 0 or below. A pool without a row gives 0.
int32_t PoolUIFormState::NeedNormDrawCardsCount(int32_t pool) {
    const PoolConfig* row = PoolConfig::Get(pool);
    return row ? row->lockCount - GetBiaoZunNum() : 0;
}

bool PoolUIFormState::LimitPoolLock() {
    constexpr auto limited = static_cast<int32_t>(PoolType::eLimitTime);
    // Locked while nothing is known or standard summonings are missing. After that, the pool must
    // also be listed and within its times.
    if (!mAllCardsData || NeedNormDrawCardsCount(limited) > 0) return true;
    const auto& pools = mAllCardsData->CardPoolItems();
    const auto found = std::ranges::find_if(pools, IsPool(limited));
    return found == pools.end() || !IsOpen(**found);
}

int32_t PoolUIFormState::GetBiaoZunNum() {
    return mBiaoZunCardsData ? static_cast<int32_t>(mBiaoZunCardsData->TotalDrawNum()) : 0;
}

const PoolConfig* PoolUIFormState::GetNormPoolConfig() {
    return DataConfig::Get<PoolDataConfig>().First(
        [](const PoolConfig& row) { return row.type == static_cast<int32_t>(PoolType::eNorm); });
}

bool PoolUIFormState::CanPayTen(int32_t pool) {
    const PoolConfig* row = PoolConfig::Get(pool);
    if (!row) return false;
    // Each item of the price must be there in full, except diamonds, whose shortage is passed
    // over: 9 of 10 needed tickets give false, but a price in diamonds alone gives true.
    for (const auto& [item, count] : row->price10)
        if (item != ItemId::Diamonds && VK_Base::Data::AccountInfo::GetItemCount(item) < count) return false;
    return true;
}

bool PoolUIFormState::CanSummonTen() {
    const PoolConfig* standard = GetNormPoolConfig();
    return standard && CanPayTen(standard->id);
}

}  // namespace VK_UI
