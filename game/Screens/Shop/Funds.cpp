/*
 * Answers what the player has bought, reached and taken in the funds, by joining config steps with
 * the server's last S2CApplyFundInfo and the player's maps. Nothing is cached here. Until that
 * answer is there, nothing counts as bought or taken, and CanTake refuses everything.
 */
#include "game/Screens/Shop/Funds.h"

#include "game/Account/State/ShopState.h"
#include "game/Tables/Config/PlayerFacts.h"
#include "game/Tables/Messages/S2CApplyFundInfo.h"

namespace VK_UI::Funds {
namespace {
// Returns the shared pointer itself, which may be null, so each caller tests it first.
const std::shared_ptr<Msg::S2CApplyFundInfo>& Known() {
    return ShopUIFormState::mS2CApplyFundInfo;
}
}  // namespace

int32_t Phases(Type type) {
    return type == Type::EMain ? FundConfig::GetMainMaxPhase() : FundConfig::GetCollectMaxPhase();
}

int32_t Bought(Type type) {
    if (!Known()) return 0;
    return static_cast<int32_t>(type == Type::EMain ? Known()->BuyMainFundNum() : Known()->BuyCollectFundNum());
}

// Sets the number of phases, it doesn't add to it; without an answer from the server it does
// nothing.
void SetBought(Type type, int32_t phases) {
    if (!Known()) return;
    const auto count = static_cast<uint32_t>(phases);
    type == Type::EMain ? Known()->SetBuyMainFundNum(count) : Known()->SetBuyCollectFundNum(count);
}

bool IsReached(const FundConfig& step) {
    return step.IsReached(ThePlayer->MainMap(), ThePlayer->CollectMap());
}

bool IsTaken(const FundConfig& step, bool isPaid) {
    if (!Known()) return false;
    const auto& taken = isPaid ? Known()->TakeFundConfigIds() : Known()->TakeFreeFundConfigIds();
    return std::ranges::count(taken, static_cast<uint32_t>(step.id)) != 0;
}

bool CanTake(const FundConfig& step, bool isPaid) {
    // The free side needs no purchase; the paid one needs the step's own phase to be among those
    // bought.
    return Known() && IsReached(step) && !IsTaken(step, isPaid) && (!isPaid || Bought(step.Type) >= step.Phase);
}

Steps WhatWaits(Type type, int32_t phase) {
    Steps steps;
    for (const FundConfig* step : FundConfig::GetTypeConfig(type, phase)) {
        if (CanTake(*step, false)) steps.Free.push_back(static_cast<uint32_t>(step->id));
        if (CanTake(*step, true)) steps.Paid.push_back(static_cast<uint32_t>(step->id));
    }
    return steps;
}

SerializationConfigBase::IntMap PaidRewards(Type type, int32_t phase, bool atOnce) {
    SerializationConfigBase::IntMap rewards;
    for (const FundConfig* step : FundConfig::GetTypeConfig(type, phase))
        if (!atOnce || IsReached(*step))
            for (const auto& [item, count] : step->itempay) rewards[item] += count;
    return rewards;
}

}  // namespace VK_UI::Funds
