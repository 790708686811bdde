/*
 * Defines the talent dot, which needs a talent that can be activated and whose price the account
 * can pay; the place in the tree doesn't affect the answer.
 */
#include "game/DuveDez/VK_UI/Talents/TalentReds.h"

#include "game/DuveDez/Config/Growth/TalentConfig.h"
#include "game/DuveDez/VK_Base/Data/AccountInfo.h"
#include "game/DuveDez/VK_UI/State/HeroState.h"

namespace VK_UI::RedDots {

constinit const RedDot<int32_t, const TalentNewConfig*> Talent{
    "ShowTalentRed", [](int32_t, const TalentNewConfig* talent) {
        return TalentNewUIFormState::IsCanActive(*talent)
               && VK_Base::Data::AccountInfo::GetInstance().CanAfford(talent->item);
    }};

}  // namespace VK_UI::RedDots
