#pragma once

#include "game/Rules/Support/SkillButtons.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// A skill that the player uses himself: its picture, and how long it has to rest.
class BattleUIformSkillItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;  // an AI::SkillButtons::Button
    void OnUpdate() override;

    void Press();
    void StartColdDown(float time);
    void ShowUseTip(bool show);
    const SkillConfig* skill = nullptr;
    static inline int32_t& Pressed = PerBattle();  // the id of the last one that was

private:
    AI::SkillButtons::Press m_use;
    bool m_SkillIsColdDown = false, mbTalked = false;
    float m_SkillColdDownTime = 0, m_SkillLeftTime = 0;
    Bound<Image> m_SkillIcon{this, "SkillButton/m_SkillIcon"};
    Bound<Button> m_SkillButton{this, "SkillButton/m_SkillIcon"};
    Bound<Image> m_SkillMask{this, "m_SkillMask"};
    Bound<Text> m_SkillColdDown{this, "m_SkillMask/m_SkillColdDown"};
    Bound<Text> m_SkillName{this, "SkillNameDb/m_SkillName"};
    Bound<SceneObject> m_Cooldown{this, "Cooldown"};
    Bound<SceneObject> m_Tip{this, "Tip"};
};

// All of them, as the battle brings them.
class SkillAreaUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    void ShowSkills();
    FreeTask<> AddSkill(AI::SkillButtons::Button button);

    std::vector<Ref<BattleUIformSkillItem>> BattleUIformSkillItems;
    std::vector<const SkillConfig*> m_Skills;  // that have a button, or get one
    Bound<SceneObject> m_Content{this, "m_Content"};
};

}  // namespace VK_UI
