#pragma once

#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Battle/SkillAreaUIGroup.h"
#include "game/Screens/Battle/StageAreaUIGroup.h"
#include "game/Screens/Battle/TimeUIGroup.h"
#include "game/Screens/Battle/TintUIGroup.h"

namespace VK_UI {

// The screen of a mini battle: its time, its boss, the player's skills, and what the whole team has gained. The tree of
// the battle says who has won; only a dead hero has lost at once.
class MiniBattleUIform final : public BattleForm {
public:
    void OnInit(const Value& userdata) override;
    void OnUpdate() override;

    void StartMap(const MapConfig& map, float seconds) override;
    void OnHeroDie(Entity hero) override;
    void ShowBossHp(Entity boss, int32_t id) override;
    void FadeTint(ScreenTint tint, float alpha, float seconds) override { m_Tint->Fade(tint, alpha, seconds); }
    void StartChallenge(float seconds, Call end) override { m_Clock->StartChallenge(seconds, std::move(end)); }

private:
    void ChangeVibrateShow();
    void LoadAttributeEnhancementArea();

    Panel<TimeUIGroup> m_Clock{this, "TimeDb"};
    Panel<StageAreaUIGroup> m_Stage{this, "StageAreaUIGroup"};
    Panel<SkillAreaUIGroup> m_Skills{this, "SkillArea"};
    Panel<TintUIGroup> m_Tint{this, "mask"};
    Bound<Button> m_Setting{this, "m_Setting"};
    Bound<Button> m_Vibrate{this, "m_Vibrate"};
    Bound<SceneObject> m_VibrateHide{this, "m_Vibrate/m_VibrateHide"};
    Bound<SceneObject> m_Attributes{this, "dataPanel/m_AttributeList"};
};

}  // namespace VK_UI
