/*
 * Shows the lessons of a battle and ends them. Opena picks one by its number; those during which
 * the game stands still go through Teach, which shows a button, holds a GuidePause and waits for a
 * press. End hides these lessons and drops the pause. The lesson on moving ends in OnUpdate
 * instead, when the joystick is pushed.
 */
#include "game/Screens/Guides/BattleLessons.h"

#include "game/Battle/BattleNews.h"
#include "game/Screens/Battle/UIVarnokRevive.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

ENGINE_REGISTER(m_BattleUIFormRookieUIGroup, UIFormBase);

void m_BattleUIFormRookieUIGroup::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Using a skill ends a skill lesson as a press does. The flag keeps it from ending the lessons
    // on reviving or the boss.
    Hear(BattleNews::SkillUsed, [this] {
        if (m_IsAboutSkills) End();
    });
}

void m_BattleUIFormRookieUIGroup::Opena(const Value& userdata) {
    const auto* step = userdata.TryGet<int32_t>();
    // Userdata that is not an int32_t counts as 0, which has no case, so nothing is shown.
    switch (step ? *step : 0) {
        case 1:
            SetShow(m_Stage1Guide, true);
            SetShow(m_SoldierintroduceGudiec, true);
            SetShow(m_HideOrcaRoot, false);
            AddClick(m_SoldierintroduceGudiec, [this] { SetShow(m_SoldierintroduceGudiec, false); });
            IsStep1 = true;
            break;
        case 2:
            SetShow(m_ExpGuide, true);
            After(3, Clock::Game, [this] { SetShow(m_ExpGuide, false); });
            break;
        case 6:
        case 8:
            Teach(*step == 6 ? m_ActiveSkillGuide : m_GatheringGuide);
            // Set after Teach, because Teach calls End first and that clears the flag.
            m_IsAboutSkills = true;
            break;
        case 9:
            // A press on the first lesson shows the second, and a press on that one also presses
            // revive for the player.
            Teach(m_ReviveStage1, [this] {
                Teach(m_ReviveStage2, [this] {
                    if (const auto revive = m_Parent->Object().GetComponentInChildren<Varnok::UIVarnokRevive>(true))
                        revive->HandleReviveClick();
                });
            });
            break;
        case 10: Teach(m_BossGuide); break;
    }
}

void m_BattleUIFormRookieUIGroup::Teach(const Bound<Button>& lesson, Call then) {
    // The old pause must go before the new one is made. Both have the same key, so an old
    // GuidePause destroyed during the assignment below could lift the new pause at once.
    End();
    SetShow(lesson, true);
    m_Pause = std::make_unique<AI::GuidePause>(ClassName());
    AddClick(lesson, [this, then = std::move(then)] {
        // Before `then`, which may start the next lesson; End would hide that one again.
        End();
        if (then) then();
    });
}

void m_BattleUIFormRookieUIGroup::End() {
    for (const auto* lesson : {&m_ActiveSkillGuide, &m_GatheringGuide, &m_ReviveStage1, &m_ReviveStage2, &m_BossGuide})
        SetShow(*lesson, false);
    m_IsAboutSkills = false;
    m_Pause.reset();
}

void m_BattleUIFormRookieUIGroup::OnUpdate() {
    if (!IsStep1 || glm::length(Varnok::PlayerSelfDatabase::joystickDir) < 1e-5f) return;
    IsStep1 = false;
    SetShow(m_HeroMoveGuide, false);
    SetShow(m_SoldierintroduceGudiec, false);
}

void m_BattleUIFormRookieUIGroup::OpenHideImg() {
    SetShow(m_HideOrcaRoot, true);
}
void m_BattleUIFormRookieUIGroup::HideHideImg() {
    SetShow(m_HideOrcaRoot, false);
}

void m_BattleUIFormRookieUIGroup::OccupationRecommendation(VK_Base::Occupation occupation) {
    SetText(m_OccupationText, VKTools::GetJobName(occupation));
    SetShow(m_OccupationRecommendation, true);
    After(3, Clock::Game, [this] { SetShow(m_OccupationRecommendation, false); });
}

}  // namespace VK_UI
