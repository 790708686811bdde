/*
 * Decides which talents carry a red dot: those that can be learned now and paid for. TalentTree
 * gathers them for the form and for the hub's button.
 */
#include "game/Screens/Talents/TalentReds.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Screens/RedDots/HubDot.h"

namespace VK_UI::RedDots {

constinit const RedDot<int32_t, const TalentNewConfig*> Talent{
    "ShowTalentRed", [](int32_t, const TalentNewConfig* talent) {
        return TalentNewUIFormState::IsCanActive(*talent)
               && VK_Base::Data::AccountInfo::GetInstance().CanAfford(talent->item);
    }};

constinit const RedDot<TalentNewConfig::TalentType> TalentTree{
    .Below = [](BaseRed& node, TalentNewConfig::TalentType from) {
        if (from == TalentNewConfig::TalentType::eHero) return;
        const auto& talents = DataConfig::Get<TalentNewDataConfig>().values;
        // The index goes along as the key, since ShowTalentRed finds the row by it. Types are
        // compared by their order, so a part brings those after it too.
        for (size_t place = 0; place < talents.size(); ++place)
            if (talents[place]->type >= from) node.Add(Talent, static_cast<int32_t>(place), talents[place].get());
    }};

const HubDot s_wayUp("m_gotoTalent", [] { return RedTree(TalentTree, TalentNewConfig::TalentType::eAll).NeedRed(); });

}  // namespace VK_UI::RedDots
