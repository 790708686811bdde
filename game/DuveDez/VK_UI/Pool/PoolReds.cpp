/*
 * Lights the hub's dot for the card pool while the player hasn't chosen the soldier he wishes for.
 */
#include "game/DuveDez/VK_UI/Pool/PoolReds.h"

#include "game/DuveDez/Msg/S2CGetAllDrawCards.h"
#include "game/DuveDez/Msg/S2CGetNormDrawCards.h"
#include "game/DuveDez/VK_UI/RedDots/HubDot.h"
#include "game/DuveDez/VK_UI/State/ShopState.h"

namespace VK_UI::RedDots {
namespace {

bool LacksWish() {
    constexpr uint32_t WishPool = 6;
    // Without the list of pools nothing can be said, so no dot shows.
    if (!PoolUIFormState::mAllCardsData) return false;
    const auto& shown = PoolUIFormState::msNormDrawCardsData;
    // A wish in the newer-shown data is enough to put the dot out, even if the list of all pools
    // still holds none.
    return !(shown && shown->WishSoldierId())
           && std::ranges::any_of(PoolUIFormState::mAllCardsData->Cards(), [](const auto& pool) {
                  return pool->PoolId() == WishPool && !pool->WishSoldierId();
              });
}

}  // namespace

// constinit makes it ready before any code runs at start-up, so s_pool below can rely on it.
constinit const RedDot<> SelectShenHua{"ShowSelectShenHuaRed", &LacksWish};

namespace {

const HubDot s_pool("m_CardPool", [] { return RedTree(SelectShenHua).NeedRed(); });

}  // namespace
}  // namespace VK_UI::RedDots
