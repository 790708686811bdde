/*
 * Decides which red dots light up for the summoning pools. The dots form a tree: PoolAllRed takes
 * in the pools that are there, and each of those takes in its ten-draw button, its extra rewards
 * and, in one pool, the wish. The conditions read the shared PoolUIFormState, and PoolAllRed finds
 * no pools until their list has been loaded.
 */
#include "game/Screens/Pool/PoolReds.h"

#include "game/Screens/Pool/PoolExtras.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Tables/Config/Economy/PoolConfig.h"
#include "game/Tables/Messages/CardPoolItem.h"
#include "game/Tables/Messages/S2CGetAllDrawCards.h"

namespace VK_UI::RedDots {
namespace {

using State = PoolUIFormState;
using Type = State::PoolType;

// A slot of the extra rewards, and its pool. Only those of the pool that shows have a dot of their own.
bool IsReady(int32_t slot, int32_t pool) {
    // A pool whose data isn't known yet has nothing ready.
    const auto known = State::Find(pool);
    return known && std::ranges::any_of(ExtraReward::Of(pool), [&](const ExtraReward& extra) {
               return extra.Slot == slot && extra.CanTake(*known);
           });
}
// The first dot names the method that lights its slot on screen. The second names none and matters
// just to the nodes above it.
constexpr RedDot<int32_t, int32_t> ExtRewardRed{"ShowRewardRed", &IsReady};
constexpr RedDot<int32_t, int32_t> ExtRewardElsewhere{.Need = &IsReady};

void AddDotsOf(BaseRed& node, int32_t pool) {
    node.Add(TenButtonRed, pool);
    if (pool == static_cast<int32_t>(Type::eSelect)) node.Add(SelectShenHua);
    for (const ExtraReward& extra : ExtraReward::Of(pool))
        node.Add(pool == State::mNowChoosedPoolID ? ExtRewardRed : ExtRewardElsewhere, extra.Slot, pool);
}

void AddPools(BaseRed& node) {
    if (!State::mAllCardsData) return;
    for (const auto& pool : State::mAllCardsData->CardPoolItems())
        if (State::IsThere(*pool)) node.Add(PoolCardRed, static_cast<int32_t>(pool->PoolId()));
}

bool LacksWish() {
    const auto& shown = State::msNormDrawCardsData;
    const auto pool = State::Find(static_cast<int32_t>(Type::eSelect));
    // The wish may be in either copy of the state, so both must lack it. A pool that isn't known
    // lights nothing.
    return !(shown && shown->WishSoldierId()) && pool && !pool->WishSoldierId();
}

}  // namespace

// constinit makes these ready before any dynamic initialisation, so s_pool and other files can use
// them whatever the order of start-up.
constinit const RedDot<> PoolAllRed{.Below = &AddPools};
constinit const RedDot<int32_t> PoolCardRed{
    .Shows = "ShowSelectPoolRed", .Below = &AddDotsOf, .Locked = [](int32_t pool) {
        // PoolPageUIItem locks its page by the same count, though there a time limit can lock it
        // too.
        return State::NeedNormDrawCardsCount(pool) > 0;
    }};
constinit const RedDot<int32_t> TenButtonRed{"ShowTenRed", &State::CanPayTen};
constinit const RedDot<> SelectShenHua{"ShowSelectShenHuaRed", &LacksWish};

namespace {

// The tree is built anew at each question, so the answer follows the present state.
const HubDot s_pool("m_CardPool", [] { return RedTree(PoolAllRed).NeedRed(); });

}  // namespace
}  // namespace VK_UI::RedDots
