#pragma once

#include "game/Tables/Config/Economy/PackageConfig.h"

// The funds: the player pays for a phase, and gets it back with every step of his way.
namespace VK_UI::Funds {

using Type = FundConfig::FundType;

int32_t Phases(Type type);  // as far as he can see
int32_t Bought(Type type);  // phases
void SetBought(Type type, int32_t phases);
bool IsReached(const FundConfig& step);
bool IsTaken(const FundConfig& step, bool isPaid);
bool CanTake(const FundConfig& step, bool isPaid);

// Rewards that can be taken, as the server wants to hear it.
struct Steps {
    std::vector<uint32_t> Free, Paid;
    bool IsEmpty() const { return Free.empty() && Paid.empty(); }
};
Steps WhatWaits(Type type, int32_t phase);
// What a buyer of the phase gets: at once, for the steps that he has reached, or in all.
SerializationConfigBase::IntMap PaidRewards(Type type, int32_t phase, bool atOnce);

}  // namespace VK_UI::Funds
