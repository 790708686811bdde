/*
 * Shows skills in three forms: a window with everything about one skill, an icon that may carry a
 * lock, and an icon with a sentence. Both items go through SkillItem::Show, whose tap opens the
 * window. An OnInit first looks at what was boxed for it, and tells a struct with extra facts from
 * a plain table row.
 */
#include "game/Screens/Details/SkillDesUIForm.h"

#include "engine/Core/Text.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

ENGINE_REGISTER(SkillDesUIForm, UIFormBase);
ENGINE_REGISTER(SkillIconUIItem, UIFormBase);
ENGINE_REGISTER(SkillTextUIItem, UIFormBase);

void SkillDesUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* star = userdata.TryGet<SkillUpData>();
    const bool comesByItself = star && star->showUp;
    ClickOnceSeen(
        *this, {m_db, m_ShutBtn}, [this] { Close(); }, comesByItself ? 0.5 : 0);
    SetShow(m_db3, star != nullptr);
    SetShow(m_upText, star && star->showUp);
    if (star && star->StarConfig) {
        SetText(m_StarLevel, std::to_string(star->StarConfig->level));
        SetLanguage(m_Des, star->StarConfig->skilldes);
    }
    // The struct wins over a plain row: with a star, only the skill named in the struct is
    // described, and a null one leaves the skill's texts untouched.
    if (const SkillConfig* skill = star ? star->SkillConfig : RowIn<SkillConfig>(userdata)) Describe(*skill);
}

void SkillDesUIForm::Describe(const SkillConfig& skill) {
    SetSprite(m_SkillIcon, "SkillIcon/" + skill.skillIcon);
    SetText(m_nametext, skill.Names());
    SetText(m_Desc, skill.Des());
    SetText(m_leveltext, Engine::Replace(Language("Skill_Level"), "x", std::to_string(skill.level)));
    SetText(m_typetext, VKTools::GetSkillTypeName(skill.skillType));
    SetText(m_cdtime, skill.cd != 0 ? Engine::Format("{0}", skill.cd) + Language(TextId::Seconds) : "/");

    SetShow(m_db2, !skill.showAttribute);
    const SkillShowDetail detail = skill.GetSkillShowDetail();
    // Eight texts meet the eight nodes numbered 1 to 8, so the order of this list decides which
    // node gets which value; a ninth needs a longer m_Num.
    int number = m_Num.First();
    for (const std::string* text : {&detail.damageRate, &detail.speed, &detail.range, &detail.repRadius, &detail.num,
                                    &detail.attackNum, &detail.radius, &detail.lifeTime})
        SetText(m_Num[number++], text->empty() ? "/" : *text);
}

void SkillItem::Show(const SkillConfig& skill) {
    SetSprite(m_Icon, "SkillIcon/" + skill.skillIcon);
    SetText(m_skillname, skill.Names());
    // The click keeps a reference, so the row has to outlive this item.
    AddClick(m_SkillIcon, [&skill] { SkillDesUIForm::Open(skill); });
}

void SkillIconUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* info = userdata.TryGet<SkillUnlockInfo>();
    const SkillConfig* skill = info ? info->skillConfig : RowIn<SkillConfig>(userdata);
    if (!skill) return;
    Show(*skill);

    // With an unlock star of 5, a soldier at 4 is locked and one at 5 is not; a plain row has no
    // lock.
    const bool isLocked = info && info->nowStarLevel < info->unlockStarLevel;
    SetShow(m_Aidlock, isLocked);
    if (!isLocked) return;
    SetText(m_lockText, Engine::Replace(Language(TextId::FromStar), "0", std::to_string(info->unlockStarLevel)));
}

void SkillTextUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* skill = RowIn<SkillConfig>(userdata);
    if (!skill) return;
    Show(*skill);
    SetText(m_skilldes, skill->Des());
}

}  // namespace VK_UI
