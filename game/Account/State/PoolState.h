#pragma once

#include <memory>

#include "engine/Core/Enum.h"
#include "game/Framework/Data/Lifetime.h"

namespace Msg {
class CardPoolItem;
class S2CGetAllDrawCards;
class S2CGetNormDrawCards;
}  // namespace Msg

class PoolConfig;

namespace VK_UI {

// The pools that summonings draw from, as the server told of them last; also while their screen is closed.
struct PoolUIFormState {
    ENGINE_NESTED_ENUM(PoolType, int32_t, eNewPlayer = 2, eNorm = 3, eLimitTime = 5, eSelect = 6, eRelic = 11)
    using Pool = std::shared_ptr<Msg::S2CGetNormDrawCards>;

    static inline std::shared_ptr<Msg::S2CGetAllDrawCards>& mAllCardsData = PerSession();
    static inline Pool& mBiaoZunCardsData = PerSession();    // of the standard pool
    static inline Pool& msNormDrawCardsData = PerSession();  // of the pool that shows
    static inline int32_t& mNowChoosedPoolID = PerSession(-1);
    static inline bool& mbOpen = PerSession();

    static Pool Find(int32_t pool);  // null for one that the server doesn't know
    // What has changed in a pool, wherever it is kept.
    static void Remember(const Pool& pool);

    static bool IsOpen(const Msg::CardPoolItem& pool);   // now is within its times
    static bool IsThere(const Msg::CardPoolItem& pool);  // those that come and go are there only then
    // Summonings in the standard pool that are missing until this one opens.
    static int32_t NeedNormDrawCardsCount(int32_t pool);
    static bool LimitPoolLock();  // the one that comes and goes
    static int32_t GetBiaoZunNum();
    static const PoolConfig* GetNormPoolConfig();
    // Ten summonings, with what is there for that.
    static bool CanPayTen(int32_t pool);
    static bool CanSummonTen();  // in the standard pool
};

}  // namespace VK_UI
