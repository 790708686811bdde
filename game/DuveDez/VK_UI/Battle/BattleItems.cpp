/*
 * Fills three small parts of the battle screen: the notice of a kill milestone, the button of an
 * active skill, and the queue of spoken lines. The skill button moves between two states: Press
 * uses the skill and starts the rest, OnUpdate counts it down and draws the mask, and a Ready
 * trigger with the skill's id cuts it short. The buttons share one hint through
 * InGamingData::IsShowActiveUseTip. The talk group shows the front of its queue and drops it only
 * when its time is over.
 */
#include "game/DuveDez/VK_UI/Battle/BattleItems.h"

#include "engine/Core/Time.h"
#include "game/DuveDez/AI/Skills/SkillEvents.h"
#include "game/DuveDez/Config/IdRanges.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Maps/MapDesConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/Config/Units/SoldierConfig.h"
#include "game/DuveDez/Varnok/Audio/AudioManager.h"
#include "game/DuveDez/Varnok/Utilities/RandomUtils.h"
#include "game/DuveDez/VK_Base/InGamingData.h"
#include "game/DuveDez/VK_UI/Tools/ControlTools.h"
#include "game/DuveDez/VK_UI/Tools/RewardTools.h"

namespace VK_UI {

using Varnok::AudioManager, VK_Base::InGamingData;

ENGINE_REGISTER(KillNumUIItem, UIFormBase);
ENGINE_REGISTER(BattleUIformSkillItem, UIFormBase);
ENGINE_REGISTER(SkillTalkUIGroup, UIFormBase);

// --- Kills

void KillNumUIItem::RefreshUI(const KillData& data) {
    for (int step = m_bg.First(); step <= m_bg.Last(); ++step) SetShow(m_bg[step], step == data.mStep);
    SetText(m_num, std::to_string(data.mCount));
    const VKTools::RewardFacts unit = VKTools::FactsOf(data.mID);
    // An id without a row hides the whole item, not only its picture.
    if (!unit.Row) return SetShow(&Object(), false);
    SetText(m_name, unit.Row->Names());
    SetSprite(m_character, unit.Picture);
    // Only the last milestone is spoken. Row is held as its base type, so the id range decides
    // which class the cast below may name; an id outside Soldiers is taken for a hero.
    if (data.mStep != m_bg.Last()) return;
    const auto& voices = IdRanges::Soldiers.Has(data.mID) ? static_cast<const SoldierConfig*>(unit.Row)->MVPVoice
                                                          : static_cast<const HeroConfig*>(unit.Row)->MVPVoice;
    AudioManager::SoundPlayNewest(Varnok::RandomUtils::GetRandomElement(voices));
}

// --- Skills

void BattleUIformSkillItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* button = userdata.TryGet<AI::SkillButtons::Button>();
    if (!button) return;
    skill = button->Skill;
    mUse = button->Use;
    SetSprite(m_SkillIcon, "SkillIcon/" + skill->skillIcon);
    SetText(m_SkillName, skill->Names());
    AddClick(m_SkillButton, [this] { Press(); });
    // Ready clears the time left, not the flag, so the next OnUpdate ends the rest along the
    // normal path, with the flash and the hint.
    AppendTrigger<int32_t>(AI::SkillButtons::Ready.Name, [this](int32_t id) {
        if (id == skill->id) m_SkillLeftTime = 0;
    });
    AppendTrigger<bool>("ShowActiveSkillTip", [this](bool) { ShowUseTip(true); });
    ShowUseTip(true);
}

void BattleUIformSkillItem::Press() {
    if (m_SkillIsColdDown || !mUse) return;
    if (AI::SkillButtons::AreBlocked()) return ShowTips(Language(TextId::SkillsBlocked));
    // mUse uses the skill and returns the seconds it must rest.
    const float time = mUse();
    StartColdDown(time);
    ShowUseTip(false);
    // This button already rests, so it turns the hint down and another one can take it.
    PostTrigger("ShowActiveSkillTip", true);
    if (time <= 0) return;
    AudioManager::SoundPlay(skill->talkSound, true);
    // Without a picture nothing is said. With talkOnce, mbTalked lets the first use through and
    // stops the later ones.
    if (skill->talkPic.empty() || (skill->talkOnce && std::exchange(mbTalked, true))) return;
    AI::TriggerBus::PostTrigger(AI::SkillTalk, skill->id);
}

void BattleUIformSkillItem::StartColdDown(float time) {
    m_SkillColdDownTime = m_SkillLeftTime = time;
    m_SkillIsColdDown = true;
}

void BattleUIformSkillItem::OnUpdate() {
    SetShow(m_SkillMask, m_SkillIsColdDown);
    m_SkillButton->SetInteractable(!m_SkillIsColdDown);
    if (!m_SkillIsColdDown) return;
    m_SkillLeftTime -= Engine::Time::Delta();
    if (m_SkillLeftTime > 0) {
        SetText(m_SkillColdDown, Engine::Format("{0:0.#}", m_SkillLeftTime));
        // With 2.5 of 10 seconds left the fill is 0.25. A time left above zero means the whole
        // time is above zero too, so the division holds.
        m_SkillMask->SetFillAmount(m_SkillLeftTime / m_SkillColdDownTime);
        return;
    }
    m_SkillIsColdDown = false;
    ShowUseTip(true);
    // A rest of zero ends at the first update, without the flash.
    if (m_SkillColdDownTime <= 0) return;
    SetShow(m_Cooldown, true);
    After(1, Clock::Real, [this] { SetShow(m_Cooldown, false); });
}

// In the first chapter, once a boss has come, and on one button at a time.
void BattleUIformSkillItem::ShowUseTip(bool show) {
    bool& shown = InGamingData::IsShowActiveUseTip;
    if (!show) {
        // Only the button that shows the hint gives the shared flag back; the others must leave it
        // alone.
        if (m_Tip->IsActive()) shown = false;
        return SetShow(m_Tip, false);
    }
    const MapDesConfig* level = DataConfig::Get<MapDesDataConfig>().Find(InGamingData::currentMapId, false);
    if (m_SkillIsColdDown || !level || level->big_id != 1 || !InGamingData::IsBossComing || shown
        || AI::SkillButtons::AreBlocked())
        return;
    shown = true;
    SetShow(m_Tip, true);
}

// --- Words

void SkillTalkUIGroup::ShowSkillTalk(const SkillConfig& skill, const std::string& text) {
    mTalkQueue.push_back({&skill, text});
    // The line being shown stays at the front, so a size of 1 means that nothing was showing. At 2
    // or more the running timer gets to the new line.
    if (mTalkQueue.size() == 1) ShowNext();
}

void SkillTalkUIGroup::ShowNext() {
    SetShow(m_SkillOccTalk, false);
    SetShow(m_SkillTalkGuide, false);
    if (mTalkQueue.empty()) return;
    const auto& [who, text] = mTalkQueue.front();
    const SkillConfig& skill = *who;
    const bool plate = skill.isOccTalk;
    SetShow(plate ? m_SkillOccTalk : m_SkillTalkGuide, true);
    SetSprite(plate ? m_picture : m_skillalkpic, "CharacterPic/" + skill.talkPic);
    if (!plate)
        VKTools::SetOffset(&m_skillalkpic->Object(), skill.talkPicOffset.x, skill.talkPicOffset.y, skill.talkPicScale);
    SetText(plate ? m_text_content : m_skilltalktext, Language(text));
    SetText(plate ? m_text_name : m_skilltalkname, Language(skill.nameText));
    After(skill.talkTime, Clock::Game, [this] {
        mTalkQueue.pop_front();
        ShowNext();
    });
}

}  // namespace VK_UI
