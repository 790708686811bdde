#pragma once

#include <deque>

#include "game/Screens/UIFormBase.h"

class SkillConfig;

namespace VK_UI {

// Somebody says something. What others say meanwhile comes afterwards.
class SkillTalkUIGroup final : public UIFormBase {
public:
    void OnInit(const Value& userdata) override;

private:
    struct Line {
        std::string Picture, Name, Words;
        float Seconds = 1;
        Engine::Vector2 Offset{};
        float Scale = 1;
        bool OnPlate = false;  // with the sign of an occupation in place of the figure
    };
    void ShowSkillTalk(const SkillConfig* skill, const std::string& textKey);
    void Say(Line line);
    void ShowNext();

    Bound<SceneObject> m_SkillTalkGuide{this, "m_SkillTalkGuide"};
    Bound<Image> m_skillalkpic{this, "m_SkillTalkGuide/m_skillalkpic"};
    Bound<Text> m_skilltalktext{this, "m_SkillTalkGuide/m_skilltalktext"};
    Bound<Text> m_skilltalkname{this, "m_SkillTalkGuide/m_skilltalkname"};
    Bound<SceneObject> m_SkillOccTalk{this, "m_SkillOccTalk"};
    Bound<Image> m_picture{this, "m_SkillOccTalk/m_picture"};
    Bound<Text> m_text_content{this, "m_SkillOccTalk/m_text_content"};
    Bound<Text> m_text_name{this, "m_SkillOccTalk/m_text_name"};
    std::deque<Line> mTalkQueue;  // the first one shows
};

}  // namespace VK_UI
