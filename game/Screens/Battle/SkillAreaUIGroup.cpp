/*
 * Puts up buttons for the skills the player uses himself and keeps them in step with
 * AI::SkillButtons. A change there makes ShowSkills drop what is surplus and start AddSkill for
 * what is missing. A press runs the function that came with the button; the time it returns is the
 * rest, which OnUpdate counts down. The buttons share the flag InGamingData::IsShowActiveUseTip,
 * and hear through BattleNews::SkillUsed when the tip may move on.
 */
#include "game/Screens/Battle/SkillAreaUIGroup.h"

#include <map>

#include "engine/Core/Time.h"
#include "game/Battle/BattleNews.h"
#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/SkillEvents.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/World/Audio/AudioManager.h"

namespace VK_UI {

using Varnok::AudioManager, VK_Base::InGamingData;

ENGINE_REGISTER(BattleUIformSkillItem, UIFormBase);
ENGINE_REGISTER(SkillAreaUIGroup, UIFormBase);

// --- A button

void BattleUIformSkillItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* button = userdata.TryGet<AI::SkillButtons::Button>();
    if (!button) return;
    skill = button->Skill;
    m_use = button->Use;
    SetSprite(m_SkillIcon, "SkillIcon/" + skill->skillIcon);
    SetText(m_SkillName, skill->Names());
    AddClick(m_SkillButton, [this] { Press(); });
    // Only the time is cleared, not m_SkillIsColdDown, so the next OnUpdate ends the rest the
    // usual way, with the mask, the tip and m_Cooldown.
    Hear(AI::SkillButtons::Ready, [this](int32_t id) {
        if (id == skill->id) m_SkillLeftTime = 0;
    });
    Hear(BattleNews::SkillUsed, [this] { ShowUseTip(true); });
    ShowUseTip(true);
}

void BattleUIformSkillItem::Press() {
    if (m_SkillIsColdDown || !m_use) return;
    if (AI::SkillButtons::AreBlocked()) return ShowTips(Language(TextId::SkillsBlocked));
    Pressed = skill->id;
    const float time = m_use();
    // The rest must begin before the event goes out: this button hears SkillUsed too and would
    // otherwise take the tip straight back.
    StartColdDown(time);
    ShowUseTip(false);
    AI::TriggerBus::PostTrigger(BattleNews::SkillUsed, true);
    // A time of 0 still begins a rest, which the next OnUpdate ends without showing m_Cooldown; it
    // brings no sound and no words either.
    if (time <= 0) return;
    AudioManager::SoundPlay(skill->talkSound, true);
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
        // With 2.5 of 10 seconds left the mask is filled to 0.25.
        m_SkillMask->SetFillAmount(m_SkillLeftTime / m_SkillColdDownTime);
        return;
    }
    m_SkillIsColdDown = false;
    ShowUseTip(true);
    if (m_SkillColdDownTime <= 0) return;
    SetShow(m_Cooldown, true);
    After(1, Clock::Real, [this] { SetShow(m_Cooldown, false); });
}

// In the first chapter, once a boss has come, and on one button at a time.
void BattleUIformSkillItem::ShowUseTip(bool show) {
    bool& shown = InGamingData::IsShowActiveUseTip;
    if (!show) {
        // Only the button that has the tip gives the flag back; otherwise hiding it on another one
        // would let a second tip appear.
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

// --- All of them

// Some have no place in mini battles and trials.
static bool HasButton(const SkillConfig& skill) {
    return (!InGamingData::InMiniGame() && !InGamingData::InTrialGame())
           || !std::ranges::count(DataConfig::ParseIntList(ParamConfig::Get(ParamId::SkillsWithoutButton), ','),
                                  skill.id);
}

void SkillAreaUIGroup::OnInit(const Value& userdata) {
    Hear(AI::SkillButtons::Changed, [this] { ShowSkills(); });
    ShowSkills();
    UIFormBase::OnInit(userdata);
}

// The same skill may stand in the list more than once, so copies are counted: with two wanted and
// three in m_Skills, the third raises its count to 3 and goes. m_Skills and the items are cut
// separately because m_Skills also holds those still being made.
void SkillAreaUIGroup::ShowSkills() {
    const auto& all = AI::SkillButtons::All();
    const auto countOf = [&](const SkillConfig* skill) {
        return std::ranges::count(all, skill, &AI::SkillButtons::Button::Skill);
    };
    std::map<const SkillConfig*, int64_t> skills, items;  // how many have been seen
    std::erase_if(m_Skills, [&](const SkillConfig* skill) { return ++skills[skill] > countOf(skill); });
    std::erase_if(BattleUIformSkillItems, [&](const auto& item) {
        if (++items[item->skill] <= countOf(item->skill)) return false;
        item->ShowUseTip(false);  // another one may have it now
        item->Object().Destroy();
        return true;
    });
    for (const auto& button : all) {
        if (!HasButton(*button.Skill)) continue;
        if (std::ranges::count(m_Skills, button.Skill) >= countOf(button.Skill)) continue;
        // Noted before the item exists, so that another ShowSkills during the wait doesn't ask for
        // it again.
        m_Skills.push_back(button.Skill);
        AddSkill(button);
    }
}

// Takes the button by value, because the list it came from may change while this waits.
Engine::FreeTask<> SkillAreaUIGroup::AddSkill(AI::SkillButtons::Button button) {
    const auto making = AddItem<BattleUIformSkillItem>(m_Content, "UIItem/BattleUIformSkillItem", button);
    const Ref<BattleUIformSkillItem> item = co_await making;
    if (!IsAlive() || !item) co_return;
    if (std::ranges::count(m_Skills, button.Skill))
        BattleUIformSkillItems.push_back(item);
    else
        item->Object().Destroy();  // it has been taken away meanwhile
}

}  // namespace VK_UI
