/*
 * Defines the dot of a sign-in reward. It needs the server's data, enough days and an id above the
 * last one taken: with 3 taken, row 3 stays dark and row 4 can light.
 */
#include "game/DuveDez/VK_UI/Recharge/RechargeReds.h"

#include "game/DuveDez/Config/Tasks/TaskConfig.h"
#include "game/DuveDez/Msg/S2CApplyRechargeSign.h"
#include "game/DuveDez/VK_UI/State/ShopState.h"

namespace VK_UI::RedDots {

constinit const RedDot<const TaskAwardConfig*> RechargeSignBar{
    "SignBarRed", [](const TaskAwardConfig* reward) {
        const auto& data = RechargeSignUIFormState::mRechargeSignData;
        return data && RechargeSignUIFormState::GetCurrentSign() >= SerializationConfigBase::FirstKey(reward->num)
               && static_cast<int32_t>(data->SignTakeNumConfigId()) < reward->id;
    }};

}  // namespace VK_UI::RedDots
