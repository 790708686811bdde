#pragma once

#include "engine/UI/HollowOutMask.h"
#include "game/Screens/Guides/GuideAI.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The lessons of a first battle, on the battle's screen. Guides ask for them by their numbers. The tree of the first
// level shows the pictures below m_Stage1Guide by itself.
class m_BattleUIFormRookieUIGroup final : public UIFormBase {
public:
    // 1 the hero moves, 2 experience, 6 and 8 a skill, 9 the fallen come back, 10 the boss. The battle waits during the
    // last four; a press anywhere ends them.
    void Opena(const Value& userdata);
    // Nothing on the battle's screen can be pressed.
    void OpenHideImg();
    void HideHideImg();
    void OccupationRecommendation(VK_Base::Occupation occupation);

    void OnInit(const Value& userdata) override;
    void OnUpdate() override;

private:
    void Teach(const Bound<Button>& lesson, Call then = {});
    void End();

    std::unique_ptr<AI::GuidePause> m_Pause;
    bool IsStep1 = false, m_IsAboutSkills = false;
    Bound<SceneObject> m_Stage1Guide{this, "m_Stage1Guide"};
    Bound<SceneObject> m_HideOrcaRoot{this, "m_HideOrcaRoot"};
    Bound<SceneObject> m_HeroMoveGuide{this, "m_Stage1Guide/m_HeroMoveGuide"};
    Bound<Button> m_SoldierintroduceGudiec{this, "m_SoldierintroduceGudiec"};
    Bound<SceneObject> m_ExpGuide{this, "m_ExpGuide"};
    Bound<Button> m_ActiveSkillGuide{this, "m_ActiveSkillGuide"};
    Bound<Button> m_GatheringGuide{this, "m_GatheringGuide"};
    Bound<Button> m_ReviveStage1{this, "m_ReviveStage1"};
    Bound<Button> m_ReviveStage2{this, "m_ReviveStage2"};
    Bound<Button> m_BossGuide{this, "m_BossGuide"};
    Bound<SceneObject> m_OccupationRecommendation{this, "m_OccupationRecommendation"};
    Bound<Text> m_OccupationText{this, "m_OccupationRecommendation/m_OccupationText"};
};

}  // namespace VK_UI
