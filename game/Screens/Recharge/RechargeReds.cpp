/*
 * Decides when the red dots for first-payment rewards and sign-in days show, from the data kept in
 * the two form states. Without that data no dot shows.
 */
#include "game/Screens/Recharge/RechargeReds.h"

#include "game/Account/State/ShopState.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Tables/Config/Economy/RechargeConfig.h"
#include "game/Tables/Config/Tasks/TaskConfig.h"
#include "game/Tables/Messages/S2CApplyRechargeSign.h"
#include "game/Tables/Messages/S2CGetFirstRecharge.h"

namespace VK_UI::RedDots {
namespace {

bool FirstPaymentsWait() {
    const auto& data = RechargeUIFormState::mRechrgeData;
    // One reward that is reached and not yet among the taken ids is enough.
    return data && std::ranges::any_of(RechargeFirstConfig::GetAll(), [&](const auto& row) {
               return IsReached(*row) && !std::ranges::count(data->TakeIds(), static_cast<uint32_t>(row->id));
           });
}

const HubDot s_first("m_RechargeFirst", &FirstPaymentsWait);

}  // namespace

bool IsReached(const RechargeFirstConfig& reward) {
    const auto& data = RechargeUIFormState::mRechrgeData;
    // The item is a threshold: with day 2 and item {7: 60}, the player needs day 2 or later and at
    // least 60 of item 7.
    return data && static_cast<int32_t>(data->Day()) >= reward.day
           && VKTools::GetItemNum(RechargeFirstConfig::FirstKey(reward.item))
                  >= RechargeFirstConfig::FirstValue(reward.item);
}

// Compares ids, which relies on rewards being taken in rising order: with 12 as the last taken, 12
// and below show no dot.
constinit const RedDot<const TaskAwardConfig*> RechargeSignBar{.Need = [](const TaskAwardConfig* reward) {
    const auto& data = RechargeSignUIFormState::mRechargeSignData;
    return data && RechargeSignUIFormState::GetCurrentSign() >= SerializationConfigBase::FirstKey(reward->num)
           && static_cast<int32_t>(data->SignTakeNumConfigId()) < reward->id;
}};
constinit const RedDot<> RechargeRed{.Need = &FirstPaymentsWait};

}  // namespace VK_UI::RedDots
