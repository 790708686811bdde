#pragma once

#include "game/Account/Tools/AttributeTools.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/SkillWays.h"
#include "game/Rules/Support/Friends.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// How active skills reach the player: each gives him a button, and says what a press does.
//
//     const ButtonWay<MassSkill> s_mass([](const MassSkill& skill, Engine::Entity owner) { ...; return true; });
namespace AI {

using VK_Battle::Friends, VK_Battle::NobodyCan;

struct Pressed {
    bool Replaces = true;  // the button of another level goes
    bool IsTuned = true;   // the bonuses of the hero change its rest
    bool InTrials = true;  // arenas have no buttons at all
};

template <class Kind>
struct ButtonWay {
    // False when there was nobody to do it.
    using Do = std::function<bool(const Kind& skill, Engine::Entity owner)>;

    explicit ButtonWay(Do press, Pressed how = {}, SkillWays::Step give = {}, SkillWays::Step take = {}) {
        SkillWays::Add(typeid(Kind), {[=](const SkillConfig& skill, const SkillUnit& unit) {
                                          if (give) give(skill, unit);
                                          if (how.Replaces) SkillButtons::Remove(skill);
                                          if (HasButton(how))
                                              AddButton(static_cast<const Kind&>(skill), unit, press, how);
                                      },
                                      [=](const SkillConfig& skill, const SkillUnit& unit) {
                                          SkillButtons::Remove(skill);
                                          if (take) take(skill, unit);
                                      }});
    }

private:
    static bool HasButton(const Pressed& how) {
        using VK_Base::InGamingData;
        return !InGamingData::InArenaGame() && (how.InTrials || !InGamingData::InTrialGame());
    }
    static void AddButton(const Kind& skill, const SkillUnit& unit, const Do& press, const Pressed& how) {
        SkillButtons::Add(skill, [=, &skill, owner = unit.Entity] {
            if (!press(skill, owner)) return NobodyCan();
            return how.IsTuned ? VK_UI::VKTools::CDTime(Varnok::PlayerSelfDatabase::entity, skill) : skill.cd;
        });
    }
};

}  // namespace AI
