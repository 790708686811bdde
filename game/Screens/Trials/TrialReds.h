#pragma once

#include "game/Account/State/TrialRun.h"
#include "game/Screens/RedDots/RedDot.h"
#include "game/Tables/Config/Economy/ShopConfig.h"
#include "game/Tables/Config/Maps/TrialConfig.h"

// Where something waits for the player on the trial island.
namespace VK_UI::RedDots {

// A reward for progress: of the difficulty that the player has reached, with enough points, and not taken yet.
struct StepReward {
    int32_t Points = 0;  // that it asks for; 0 when its row is wrong
    bool IsTaken = false, CanBeTaken = false;
};
StepReward StateOf(const TrialProgressAwardConfig& row);
bool StepRewardWaits();

bool NeedRed(const ShopConfig& goods);  // free, or for the player alone
bool ShopWaits(EShopItemType page);

constexpr RedDot<> StepRewards{"ShowStepRed", &StepRewardWaits};
constexpr RedDot<> NewSoldier{"ShowReadyRed", &TrialRun::IsGetNewSoldier};
constexpr RedDot<> AdventureShop{"ShowMaoXianStopRed", [] { return ShopWaits(EShopItemType::eAdventure); }};
constexpr RedDot<> TrialShop{"ShowTrialStopRed", [] { return ShopWaits(EShopItemType::eTrial); }};
bool IsTrialClosed();
constexpr RedDot<> TrialIsland{.Below = &Holds<StepRewards, NewSoldier, AdventureShop, TrialShop>,
                               .Locked = &IsTrialClosed};

}  // namespace VK_UI::RedDots
