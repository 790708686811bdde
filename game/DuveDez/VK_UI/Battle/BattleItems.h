#pragma once

#include "game/DuveDez/AI/Skills/Active/SkillButtons.h"
#include "game/DuveDez/VK_Base/StatisticalData.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

// The small parts of the battle's screen.
namespace VK_UI {

// A soldier or the hero has reached a number of kills that is worth a word.
class KillNumUIItem final : public UIFormBase {
public:
    void RefreshUI(const KillData& data);

private:
    Engine::BoundList<SceneObject> m_bg{this, "m_killDb/m_bg{0}", 1, 4};  // for the milestones
    Bound<Image> m_character{this, "m_character"};
    Bound<Text> m_name{this, "m_name"};
    Bound<Text> m_num{this, "m_num"};
};

// A skill that the player uses himself: its picture, and how long it has to rest.
class BattleUIformSkillItem final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;  // an AI::SkillButtons::Button
    void OnUpdate() override;

    void Press();
    void StartColdDown(float time);
    const SkillConfig* skill = nullptr;

private:
    void ShowUseTip(bool show);

    AI::SkillButtons::Press mUse;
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

// Somebody says something. What others say meanwhile comes afterwards.
class SkillTalkUIGroup final : public UIFormBase {
public:
    void ShowSkillTalk(const SkillConfig& skill, const std::string& text);  // the key

private:
    void ShowNext();

    // Beside the figure, or on a plate with the sign of an occupation.
    Bound<SceneObject> m_SkillTalkGuide{this, "m_SkillTalkGuide"};
    Bound<Image> m_skillalkpic{this, "m_SkillTalkGuide/m_skillalkpic"};
    Bound<Text> m_skilltalktext{this, "m_SkillTalkGuide/m_skilltalktext"};
    Bound<Text> m_skilltalkname{this, "m_SkillTalkGuide/m_skilltalkname"};
    Bound<SceneObject> m_SkillOccTalk{this, "m_SkillOccTalk"};
    Bound<Image> m_picture{this, "m_SkillOccTalk/m_picture"};
    Bound<Text> m_text_content{this, "m_SkillOccTalk/m_text_content"};
    Bound<Text> m_text_name{this, "m_SkillOccTalk/m_text_name"};
    std::deque<std::pair<const SkillConfig*, std::string>> mTalkQueue;  // who says what; the first one shows
};

}  // namespace VK_UI
