/*
 * Shows one spoken line at a time and keeps the others waiting in mTalkQueue. The events heard in
 * OnInit each become a Line for Say, be it a skill's own words, other words for it or those of a
 * guard. ShowNext puts up the front one, and its timer takes it away and calls ShowNext again
 * until the queue is empty.
 */
#include "game/Screens/Battle/SkillTalkUIGroup.h"

#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"

namespace VK_UI {

ENGINE_REGISTER(SkillTalkUIGroup, UIFormBase);

void SkillTalkUIGroup::OnInit(const Value& userdata) {
    Hear(AI::SkillTalk, [this](int32_t id) { ShowSkillTalk(SkillConfig::Get(id), {}); });
    Hear(AI::SkillTalkActive,
         [this](const AI::SkillWords& words) { ShowSkillTalk(SkillConfig::Get(words.Skill), words.Text); });
    Hear(GuardTalk, [this](const GuardTalkNiceData& guard) {
        Say({guard.talkImg, guard.titleName, Language(guard.infoKey), guard.duringTime, guard.imgOffset,
             guard.imgScale});
    });
    UIFormBase::OnInit(userdata);
}

// Its own words, unless it has others this time.
void SkillTalkUIGroup::ShowSkillTalk(const SkillConfig* skill, const std::string& textKey) {
    if (!skill) return;
    Say({"CharacterPic/" + skill->talkPic, Language(skill->nameText),
         Language(textKey.empty() ? skill->talkText : textKey), skill->talkTime, skill->talkPicOffset,
         skill->talkPicScale, skill->isOccTalk});
}

void SkillTalkUIGroup::Say(Line line) {
    mTalkQueue.push_back(std::move(line));
    // A size of 1 means that nothing was showing. Otherwise a timer is already running, and a
    // second one would take lines away too early.
    if (mTalkQueue.size() == 1) ShowNext();
}

void SkillTalkUIGroup::ShowNext() {
    SetShow(m_SkillOccTalk, false);
    SetShow(m_SkillTalkGuide, false);
    if (mTalkQueue.empty()) return;
    const Line& line = mTalkQueue.front();
    const bool plate = line.OnPlate;
    SetShow(plate ? m_SkillOccTalk : m_SkillTalkGuide, true);
    SetSprite(plate ? m_picture : m_skillalkpic, line.Picture);
    if (!plate) VKTools::SetOffset(&m_skillalkpic->Object(), line.Offset.x, line.Offset.y, line.Scale);
    SetText(plate ? m_text_content : m_skilltalktext, line.Words);
    SetText(plate ? m_text_name : m_skilltalkname, line.Name);
    After(line.Seconds, Clock::Game, [this] {
        // The line leaves the queue only now, so that Say could see that the place was taken.
        mTalkQueue.pop_front();
        ShowNext();
    });
}

}  // namespace VK_UI
