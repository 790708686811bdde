/*
 * Fills the small items that battle screens put into their lists: heads of units, skills, cards of
 * luck, boss buffs and attribute rows. Each OnInit reads its data from userdata and returns early
 * when the expected kind is not there. For attributes the work is split: WholeTeam and Rows
 * collect the values as unrounded text, and AttributeUIItemMono parses that text again and rounds
 * it for display. OcpEnhancementDataUIItem builds a nested list out of those same rows.
 */
#include "game/Screens/Battle/RunItems.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/AttributeDetail.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/Tools/TextTools.h"
#include "game/Tables/Config/Battle/LuckConfig.h"
#include "game/Tables/Config/Maps/BossChallengeConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/Tables/Skills/Definitions/SkillConfig.h"
#include "game/Tables/Skills/SkillExtAttribute.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

using VK_Base::InGamingData, Varnok::PlayerSelfDatabase;

ENGINE_REGISTER(LevelupSoldierUIItem, UIFormBase);
ENGINE_REGISTER(LevelUpSkillIconUIItem, UIFormBase);
ENGINE_REGISTER(LuckIconUIItem, UIFormBase);
ENGINE_REGISTER(AttributeUIItemMono, UIFormBase);
ENGINE_REGISTER(BattleUIBuffUIItem, UIFormBase);
ENGINE_REGISTER(OcpEnhancementDataUIItem, UIFormBase);

void LevelupSoldierUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    // The item serves both kinds of unit, so both are tried, and the soldier goes first wherever a
    // choice is made below.
    const auto* soldier = RowIn<SoldierConfig>(userdata);
    const auto* hero = RowIn<HeroConfig>(userdata);
    if (!soldier && !hero) return;
    const VKTools::RewardFacts unit = VKTools::FactsOf(soldier ? soldier->id : hero->id);
    SetSprite(m_Icon, unit.Picture);
    // A hero has no rank of his own here and takes the Legend picture.
    m_Rank->SetSprite(VKTools::GetRankBySoldierRank(soldier ? soldier->rank : Rank::Legend));
    const auto& field = Varnok::PlayerSelfDatabase::soldiers;
    // Only a unit found on the field gets a number here; a caller may still set another one with
    // SetCountText.
    if (const auto found = field.find(unit.Row->id); found != field.end()) SetCountText(found->second->num);
    // The click keeps its own copy of userdata, so the description opens with the same row long
    // after OnInit.
    AddClick(m_Button, [userdata, form = soldier ? "SoldierDesUIForm" : "HeroDesUIForm"] {
        VKUIManager::Open(form, UIScene::OutSide, userdata);
    });
}
void LevelupSoldierUIItem::SetCountText(int32_t count) {
    // Zero or less leaves the text as it is, which lets callers pass 0 for "no number of my own".
    if (count > 0) SetText(m_Num, "x" + std::to_string(count));
}

void LevelUpSkillIconUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* skill = RowIn<SkillConfig>(userdata);
    // A SkillOfHero names the skill by id and also says whose it is. Only then is the mask
    // decided; with a plain row it stays as it was.
    if (const auto* known = userdata.TryGet<SkillOfHero>()) {
        skill = DataConfig::GetConfig<SkillConfig>(known->Skill);
        const auto hero = VK_Base::Data::AccountInfo::GetInstance().FindHeroDetail(known->Hero);
        // The skill is covered when the account lacks the hero or when his details don't list it.
        SetShow(m_MaskSkill, !hero || !std::ranges::count(hero->skill, known->Skill));
        SetLanguage(m_MaskText, known->WhyNot);
    }
    if (!skill) return;
    SetSprite(m_SkillIcon, "SkillIcon/" + skill->skillIcon);
    SetText(m_SkillLevel, std::to_string(skill->level));
    // The click holds a bare pointer, so the row has to outlive the item.
    AddClick(m_Button, [skill] { VKUIManager::Open("SkillDesUIForm", UIScene::OutSide, Boxed(skill)); });
}

void LuckIconUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* card = RowIn<LuckConfig>(userdata);
    if (!card) return;
    m_Icon->SetSprite(VKTools::GetItemIconByStr(card->icon));
    SetText(m_Name, card->Names());
    m_Name->SetColour(VKTools::GetRankColorByRank(card->rank));
    // Opened this way, the card is a window of its own, and a tap closes it.
    AddClick(button, [card] { VKUIManager::Open("LuckdbNewUIItem", UIScene::UIItem, Boxed(card)); });
}

// Adds up what the team gains from four sources: the player's component, the buffer bonus, the
// luck that applies to the hero and all soldiers, and the friends' skill attributes. Luck aimed at
// narrower targets is not included.
std::vector<AttributeUIItemMono::AttributeData> AttributeUIItemMono::WholeTeam() {
    using Extra = VK_Base::Data::ExtraAttribute;
    const auto own = PlayerSelfDatabase::GetPlayerComponentData<VK_Battle::AttributesEnhancementSkillComponent>();
    const auto& friends = AI::SkillExtAttributeData::msFriendExtAttribute;
    const Extra& bonus = *VK_Base::AttributeDetailClass::msBufferExtraAttribute;
    const auto& all =
        InGamingData::msLuckAttributeList[size_t(VK_Base::AffectAttributeTargetType::eAllHeroAndAllSoldier)];
    // An empty slot is replaced by a default Extra, so that the sums need no test for null. The
    // reference may point to the local one and must not leave this function.
    const Extra none, &luck = all ? *all : none;
    // Takes a pointer to a member, so that one expression reads the same field from the buffer
    // bonus and from luck.
    const auto both = [&](auto Extra::*field) { return static_cast<float>(bonus.*field + luck.*field); };
    // For fields held as shares: 0.15 from the buffer and 0.05 from luck give 20.
    const auto percent = [&](float Extra::*field) { return both(field) * 100; };
    // The sources don't share one unit, so scaling is decided row by row. For Team_Speed, an
    // extraSpeed of 0.1 counts as 10 and a moveSpeed bonus of 0.05 as 5, together 15. IsPercent
    // only adds the sign to the display and scales nothing.
    const struct {
        const char* Name;
        float Value;
        bool IsPercent;
    } rows[] = {
        {"Team_Attack", own.atk + both(&Extra::atk) + percent(&Extra::percentAtk), true},
        {"Team_Health", own.maxHp + percent(&Extra::percentHp), true},
        {"Team_Damage", own.increasedDamage + both(&Extra::damageRate), false},
        {"Team_Defence", own.damageReduction + both(&Extra::defentrate), false},
        {"Team_Strikes", own.strikes + both(&Extra::criticalRate), false},
        {"Team_StrikeDamage", own.strikesDamage + both(&Extra::critDamage), true},
        {"Team_StrikeDefence", own.strikesCounteract + percent(&Extra::resistCrit), false},
        {"Team_Speed", own.extraSpeed * 100 + percent(&Extra::moveSpeed), true},
        {"Team_Healing", own.healFix + both(&Extra::percentHpRestoreBuffer), true},
        {"Team_Reach", own.itemPickDis + both(&Extra::pickUpDis), false},
        {"Team_Experience", float(own.expRate) + both(&Extra::expRate), true},
        {"Team_SkillSize", own.ballisticSize * 100 + percent(&Extra::ballistiSckillsScale), true},
        {"Team_Range", friends.mDistanceRate + luck.mBulletDistanceRate, true},
        {"Team_ShotSpeed", friends.mBulletSpeedRate + luck.mBulletSpeedRate, true},
        {"Team_Shots", float(friends.mBulletAmount + luck.mBulletAmount), false},
        {"Team_Duration", friends.mDuringTimeRate + luck.mDuringTimeRate, true},
        {"Team_CoolDown", friends.mCDRate + luck.mSkillCDRate, true},
        {"Team_Push", friends.mKnockBackForceRate + luck.mKnockBackForceRate, true},
        {"Team_Penetration", float(friends.mPenetration + luck.mPenetration), false},
    };
    std::vector<AttributeData> shown;
    // Rows of 0.01 or less are left out, and so are negative sums.
    for (const auto& [name, value, isPercent] : rows)
        if (value > 0.01f) shown.push_back({Language(name), Engine::Format("{0}", value), isPercent});
    return shown;
}

void AttributeUIItemMono::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* data = userdata.TryGet<AttributeData>();
    if (!data) return;
    SetText(m_Name, data->mName);
    // The number arrives as text, and text that can't be parsed counts as 0.
    const float value = Engine::ParseOr0<float>(data->mNum);
    // Values within 0.05 of a whole number lose their decimals: 12.04 becomes 12 and 12.96 becomes
    // 13, while 12.3 keeps its one digit.
    const bool whole = std::abs(value - std::round(value)) < 0.05f;
    SetText(m_Num, Engine::Format(whole ? "{0:F0}" : "{0:F1}", value) + (data->mHavePercent ? "%" : ""));
}

void BattleUIBuffUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* buff = RowIn<BossBuffConfig>(userdata);
    if (!buff) return;
    SetSprite(m_Skillimg, "SkillIcon/" + buff->icon);
    SetText(m_name, buff->Names());
    SetText(m_text, Language(buff->des));
}

// Lists a single bonus by itself, without the player's component or the friends' attributes. The
// names are the text keys that WholeTeam uses, so both lists read alike.
std::vector<AttributeUIItemMono::AttributeData> OcpEnhancementDataUIItem::Rows(
    const VK_Base::Data::ExtraAttribute& bonus) {
    // Shares are scaled to percent here: a percentHp of 0.25 is listed as 25.
    const struct {
        const char* Name;
        float Value;
        bool IsPercent;
    } rows[] = {
        {"Team_Attack", bonus.percentAtk * 100, true},
        {"Team_Health", bonus.percentHp * 100, true},
        {"Team_Damage", static_cast<float>(bonus.damageRate) * 100, false},
        {"Team_Defence", static_cast<float>(bonus.defentrate), false},
        {"Team_Strikes", static_cast<float>(bonus.criticalRate), false},
        {"Team_StrikeDamage", static_cast<float>(bonus.critDamage), true},
        {"Team_StrikeDefence", static_cast<float>(bonus.resistCrit), false},
        {"Team_Speed", bonus.moveSpeed * 100, true},
        {"Team_Healing", static_cast<float>(bonus.hpRecover), true},
        {"Team_SkillSize", bonus.ballistiSckillsScale * 100, true},
    };
    std::vector<AttributeUIItemMono::AttributeData> shown;
    // The same limit as in WholeTeam; a bonus with nothing above it gives an empty list.
    for (const auto& [name, value, isPercent] : rows)
        if (value > 0.01f) shown.push_back({Language(name), Engine::Format("{0}", value), isPercent});
    return shown;
}

void OcpEnhancementDataUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* bonus = userdata.TryGet<Bonus>();
    if (!bonus) return;
    m_OcpImg->SetSprite(VKTools::GetOcpImg(bonus->Who));
    SetText(m_OcpName, VKTools::GetJobName(bonus->Who));
    m_OcpName->SetColour(VKTools::GetJobColor(bonus->Who));
    // What is dereferenced without a test, so whoever opens the item must set it. The rows are
    // built once, and later changes to the bonus don't show.
    FillItems<AttributeUIItemMono>(m_Rows, Rows(*bonus->What));
}

}  // namespace VK_UI
