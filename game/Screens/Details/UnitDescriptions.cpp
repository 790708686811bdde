/*
 * Fills the windows that describe monsters, heroes and soldiers from their table rows. For the
 * player's own units, OwnUnitDescription::OnInit unwraps a temple entry if there is one and hands
 * the row to the virtual Load, which fills the window and says whether the row was of its kind.
 * The attributes come from the account's record where the unit is owned and from the table
 * otherwise. ShowTempleBonus, called at the end of Load, also gathers the tip that the activation
 * button shows later.
 */
#include "game/Screens/Details/UnitDescriptions.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/TempleState.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Details/SkillDesUIForm.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Screens/Widgets/AttributeAddUIItem.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {
namespace {

using VK_Base::Data::AccountInfo;

// "Attack: 120"
template <class T>
void ShowLine(const Engine::Ref<Engine::Text>& text, const std::string& name, T value) {
    // At most one decimal, and none for whole numbers: 120 stays "120" and 1.5 stays "1.5".
    UIFormBase::SetText(text, name + ": " + Engine::Format("{0:0.#}", value));
}
std::string NameOf(int32_t attribute) {
    return Language("AttributeConfig_Name_" + std::to_string(attribute));
}

}  // namespace

ENGINE_REGISTER(MonsterDesUIForm, UIFormBase);
ENGINE_REGISTER(HeroDesUIForm, UIFormBase);
ENGINE_REGISTER(SoldierDesUIForm, UIFormBase);

// --- All units

void UnitDescription::Fold(const Ref<SceneObject>& page, const Ref<Button>& show, const Ref<Button>& hide) {
    // The page starts hidden whatever state the layout has it in. The clicks hold their own copies
    // of the reference, since the parameters end with this call.
    SetShow(page, false);
    AddClick(show, [page] { SetShow(page, true); });
    AddClick(hide, [page] { SetShow(page, false); });
}

void UnitDescription::ShowUnit(const std::string& name, const std::string& picture, VK_Base::Occupation occupation) {
    SetText(m_name, name);
    SetSprite(m_soldierimg, "CharacterPic/" + picture);
    SetText(m_ocp, VKTools::GetJobName(occupation));
    m_ocpimg->SetSprite(VKTools::GetOcpImg(occupation));
    Fold(m_OcpRestrain, m_ocpdes, m_CloseJobRes);
    AddClick(m_shutBtn, [this] { Close(); });
}

void UnitDescription::ShowSkills(const Ref<SceneObject>& list, const std::vector<const SkillConfig*>& skills) {
    std::vector<const SkillConfig*> shown;
    // Null entries are allowed here and dropped, so callers can pass on the result of a failed
    // lookup.
    for (const SkillConfig* skill : skills)
        if (skill && !skill->hideDetail) shown.push_back(skill);
    FillItems<SkillIconUIItem>(list, std::move(shown));
}

void MonsterDesUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* challenge = RowIn<BossChallengeConfig>(userdata);
    // A challenge only names its boss by id; the monster's own row comes from there. For any other
    // argument the row itself has to be a monster's.
    const MonsterConfig* monster = challenge ? MonsterConfig::Get(challenge->bossid) : RowIn<MonsterConfig>(userdata);
    // Set before the check below, so that the window can be closed even when no monster was found.
    AddClick(m_shutBtn, [this] { Close(); });
    if (!monster) return;
    ShowUnit(monster->Names(), monster->bossImage, monster->profession);
    SetLanguage(m_Keyword, monster->des);
    std::vector<const SkillConfig*> skills;
    for (const int32_t id : monster->skill) {
        const SkillConfig* skill = DataConfig::GetConfig<SkillConfig>(id, false);
        // The missing skill is logged with the monster that names it, and its null still goes into
        // the list, where ShowSkills leaves it out.
        if (!skill) LOG::logError(Engine::Format("技能不存在: {0} 在怪物配置 {1}", id, monster->id));
        skills.push_back(skill);
    }
    ShowSkills(m_Content, skills);
}

// --- Units of the player

void OwnUnitDescription::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // Both ways to close are set before Load, which may refuse the row and fill nothing.
    for (const Bound<Button>* button : {&m_shadow, &m_shutBtn}) AddClick(*button, [this] { Close(); });
    Fold(m_Attribute, m_attrdes, m_CloseAttbriute);
    // Kept as a member because the activation click needs the entry long after this call.
    if (const auto* entry = userdata.TryGet<TempleEntry>()) m_templeEntry = *entry;
    // The area is there only for an entry that can still be activated. ShowTempleBonus also
    // switches the two buttons inside it, but they stay out of sight while the area is hidden.
    SetShow(m_TempleArea, m_templeEntry && !m_templeEntry->bActive);
    // Load stands first in the condition because it has to run for a plain row too; only the click
    // depends on the entry. The row is taken out of the entry when there is one.
    if (Load(m_templeEntry ? m_templeEntry->mConfig : userdata, m_templeEntry.has_value()) && m_templeEntry)
        AddClick(m_ActiveBtn, [this] {
            // By the time of a click, ShowTempleBonus has put the texts of the bonus lines into
            // the tip.
            ShowTips(m_activationTip);
            // Taken from the entry before the window closes, and returned so that the click
            // carries the task on.
            const auto activating = m_templeEntry->ActiveTemple();
            Close();
            return activating;
        });
}

void OwnUnitDescription::ShowRatings(const std::string& attack, const std::string& endurance, const std::string& speed,
                                     const std::string& help) {
    SetLanguage(m_schu, attack);
    SetLanguage(m_scun, endurance);
    SetLanguage(m_jd, speed);
    SetLanguage(m_fz, help);
}

void OwnUnitDescription::ShowTempleBonus(const SerializationConfigBase& row,
                                         const std::vector<AttributeValue>& bonuses) {
    const bool isOwned = TempleUIFormState::IsOwned(row);
    // An entry from the temple knows its own state. Elsewhere the unit counts as active only if
    // the temple's data is there, the unit is owned and it isn't waiting to be activated.
    const bool isActive = m_templeEntry
                              ? m_templeEntry->bActive
                              : TempleUIFormState::mTempleInfo && isOwned && !TempleUIFormState::IsPending(row);
    SetShow(m_YesActiviText, isActive);
    SetShow(m_NoActiviText, !isActive);
    // Exactly one of the two is on: the button for an owned unit, the other node for one that the
    // player doesn't have.
    SetShow(m_ActiveBtn, isOwned);
    SetShow(m_NoActiveBtn, !isOwned);
    std::vector<AttributeAddUIItem::AttributeData> lines;
    // One line for each bonus: emplace_back returns the new line, and its map gets a single pair
    // of attribute and value.
    for (const AttributeValue& bonus : bonuses) lines.emplace_back().mData[bonus.Id] = bonus.Value;
    FillItems<AttributeAddUIItem>(m_updb, std::move(lines), [this, isActive](AttributeAddUIItem& line, const auto&) {
        // The wording exists only in the filled line, so the tip is gathered here, line by line,
        // rather than from the bonuses.
        m_activationTip += line.Uptext;
        if (isActive) line.SetGreen();
    });
}

// --- Heroes

bool HeroDesUIForm::Load(const Value& row, bool inTemple) {
    const auto* hero = RowIn<HeroConfig>(row);
    if (!hero) return false;
    ShowUnit(hero->Names(), hero->picture, hero->profession);
    SetLanguage(m_Keyword, hero->des);
    ShowRatings(hero->atkRating, hero->varnokRating, hero->mobilityRating, hero->auxiliaryRating);
    ShowAttributes(*hero, inTemple);
    ShowSkills(m_Content, hero->battleSkills());
    ShowTempleBonus(*hero, hero->attributeAdd);
    return true;
}

void HeroDesUIForm::ShowAttributes(const HeroConfig& hero, bool inTemple) {
    const auto own = AccountInfo::GetInstance().FindHeroDetail(hero.id);
    // The second argument is the attribute's id, which picks the label: 1 leads to the text
    // "AttributeConfig_Name_1". It is independent of the line's place on the page.
    const auto show = [this](HeroLine line, int32_t attribute, auto value) {
        ShowLine(m_Lines[line], NameOf(attribute), value);
    };
    using enum HeroLine;
    show(m_atk, 1, own ? own->battleInitAtk() : hero.atk);
    show(m_hp, 3, own ? own->battleInitHp() : hero.hp);
    show(m_upatk, 5, own ? own->realDamageRate() : hero.damageRate);
    show(m_downatk, 6, own ? own->realDefentrate() : hero.defentrate);
    show(m_critical, 7, own ? own->realCriticalRate() : hero.criticalRate);
    show(m_resistcritical, 8, own ? own->realResistCrit() : hero.resistCrit);
    show(m_speed, 9, own ? own->realMoveSpeed() : hero.moveSpeed);
    show(m_criticalDamage, 11, own ? own->realCritDamage() : hero.critDamage);
    show(m_pic, 13, own ? own->realPickUpDis() : hero.pickUpDis);
    show(m_exp, 15, own ? own->realExpRate() : hero.expRate);
    show(m_enhancement, 23, own ? own->realRefreshTime() : hero.refreshTime);
    show(m_luck, 24, own ? own->realLuckRefreshTime() : hero.luckRefreshTime);
    // The temple reuses two lines of the page: in place of recovery and revival they tell the
    // attack in arenas and trials. These come from the row even for an owned hero.
    if (inTemple) {
        ShowLine(m_Lines[m_rehp], Language(TextId::AttackInArenas), hero.pkAtk);
        ShowLine(m_Lines[m_reborn], Language(TextId::AttackInTrials), hero.trialRate);
    } else {
        show(m_rehp, 12, own ? own->realHpRecover() : hero.hpRecover);
        show(m_reborn, 20, own ? own->realReviveInit() : hero.reviveInit);
    }
}

// --- Soldiers

bool SoldierDesUIForm::Load(const Value& row, bool inTemple) {
    const auto* soldier = RowIn<SoldierConfig>(row);
    if (!soldier) return false;
    const auto* owned = VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, soldier->id);
    // A soldier that isn't owned is shown with star 0. The pointer is asked again below, because
    // AidSkill tells "not owned" from "owned at 0".
    const int32_t star = owned ? owned->star : 0;
    ShowUnit(soldier->Names(), soldier->spriteQShow, soldier->profession);
    VKTools::SetOffset(&m_soldierimg->Object(), soldier->spriteQOffsetX, soldier->spriteQOffsetY,
                       soldier->spriteQScale);
    m_rate->SetSprite(VKTools::GetRankBySoldierRank(soldier->rank));
    SetLanguage(m_featureText, soldier->featureText);
    ShowRatings(soldier->atkrating, soldier->varnokrating, soldier->mobilityrating, soldier->auxiliaryrating);

    SetText(m_starNum, std::to_string(star));
    // Star 23 gives 2.3: the first two slots are full, the third is filled to 0.3 and the rest are
    // empty. The clamp is needed because the value starts above 1 and falls below 0.
    float filled = static_cast<float>(star) / 10;  // ten steps to a star of the strip
    for (const auto& slot : m_StarUIItem->Children()) {
        if (const auto progress = FindComponent<Image>(slot, "starProgress"))
            progress->SetFillAmount(std::clamp(filled, 0.0f, 1.0f));
        // Counts down for each child, so one without a "starProgress" takes up a step as well.
        --filled;
    }
    ShowAttributes(*soldier, inTemple);
    ShowSkill(*soldier, star);
    AidSkill(soldier->id, owned ? std::optional(star) : std::nullopt);
    std::vector<const SkillConfig*> restraints;
    // Both ends belong to the range. Among the skills that come with summoning, only those with
    // such ids go on the page about the classes.
    constexpr int32_t First = 900001, Last = 909999;
    for (const SkillConfig* skill : soldier->summonSkills())
        if (skill && skill->id >= First && skill->id <= Last) restraints.push_back(skill);
    ShowSkills(m_OcpSkill, restraints);
    ShowTempleBonus(*soldier, soldier->attributeAdd);
    return true;
}

void SoldierDesUIForm::ShowAttributes(const SoldierConfig& soldier, bool inTemple) {
    const auto own = AccountInfo::GetInstance().FindSoldierDetail(soldier.id);
    const auto show = [this](SoldierLine line, int32_t attribute, auto value) {
        ShowLine(m_Lines[line], NameOf(attribute), value);
    };
    using enum SoldierLine;
    show(m_atk, 1, own ? own->realAtk() : soldier.atk);
    show(m_hp, 3, own ? own->realHp() : soldier.hp);
    show(m_upatk, 5, own ? own->realDamageRate() : soldier.damagerate);
    show(m_downatk, 6, own ? own->realDefentrate() : soldier.defentrate);
    show(m_critical, 7, own ? own->realCriticalRate() : soldier.criticalrate);
    show(m_resistcritical, 8, own ? own->realResistCrit() : soldier.resistcritrate);
    show(m_speed, 9, own ? own->realMoveSpeed() : static_cast<float>(soldier.sp));
    show(m_taunt, 18, own ? own->realTankNum() : soldier.taunt);
    show(m_rehp, 12, own ? own->realHpRecover() : soldier.hpRecover);
    show(m_num, 19, own ? own->realSummonNum() : soldier.num);
    // As with heroes, two lines change their meaning in the temple, here m_enhancement and m_dis.
    if (inTemple) {
        ShowLine(m_Lines[m_enhancement], Language(TextId::AttackInArenas), soldier.pkAtk);
        ShowLine(m_Lines[m_dis], Language(TextId::AttackInTrials), soldier.trialRate);
    } else {
        show(m_enhancement, 22, own ? own->realEnhancementMaxTime() : soldier.enhancementMaxTime);
        // Always from the row, owned or not; an empty list counts as 0.
        show(m_dis, 27, soldier.ai.empty() ? 0.0f : soldier.ai.front());
    }
}

// "skill:star that brings it"
void SoldierDesUIForm::ShowSkill(const SoldierConfig& soldier, int32_t star) {
    std::vector<SkillUnlockInfo> skills;
    for (const std::string& text : soldier.skill) {
        const auto numbers = DataConfig::ParseInt(text);
        // Text with fewer than two numbers is skipped, and so is a skill that the table doesn't
        // have. "1001:5" for a soldier at star 3 becomes skill 1001 with 5 and 3, which
        // SkillIconUIItem shows locked because 3 is less than 5.
        if (numbers.size() < 2) continue;
        if (const SkillConfig* skill = DataConfig::GetConfig<SkillConfig>(numbers[0], false))
            skills.push_back({skill, numbers[1], star});
    }
    FillItems<SkillIconUIItem>(m_Content, std::move(skills));
}

// With which he helps the hero while he is in the line-up.
void SoldierDesUIForm::AidSkill(int32_t soldierId, std::optional<int32_t> star) {
    constexpr int32_t FirstStar = 5;
    // At star 4 the lock shows, at 5 it is gone. Without a star the lock stays as the layout has
    // it.
    if (star) SetShow(m_Aidlock, *star < FirstStar);
    const auto& stars = DataConfig::Get<StarDataConfig>().values;
    // Takes the first row of this soldier that has such a skill, whatever star the row is for, so
    // the skill can be seen before it is earned. The check for an empty list is what makes front()
    // valid below.
    const auto found = std::ranges::find_if(
        stars, [&](const auto& row) { return row->soldier == soldierId && !row->AssistanceSkill.empty(); });
    const SkillConfig* skill = found == stars.end() ? nullptr : SkillConfig::Get((*found)->AssistanceSkill.front());
    // Hidden both when no row fits and when the skill's id leads to no row.
    SetShow(m_AidSkill, skill != nullptr);
    if (!skill) return;
    SetSprite(m_AidSkillImage, "SkillIcon/" + skill->skillIcon);
    AddClick(m_AidSkillIcon, [skill] { SkillDesUIForm::Open(*skill); });
}

}  // namespace VK_UI
