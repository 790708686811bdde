/*
 * Fills two pages about a hero: one with ratings and attribute values, one with the hero's
 * exclusive weapon and its stars. Both are filled through ShowHero, which can be called again for
 * another hero because it sets or hides everything that depends on the hero. The attribute lines
 * come from one table that gives the node, the name and the value of each; the constructor binds a
 * line for each row, and ShowHero walks lines and rows by the same index.
 */
#include "game/DuveDez/VK_UI/Heroes/HeroPages.h"

#include "game/DuveDez/Config/Economy/ItemConfig.h"
#include "game/DuveDez/Config/Growth/EquipmentConfig.h"
#include "game/DuveDez/Config/Ids.h"
#include "game/DuveDez/Config/Texts/ParamConfig.h"
#include "game/DuveDez/Config/Units/HeroConfig.h"
#include "game/DuveDez/VK_Base/Data/AttributeDetail.h"
#include "game/DuveDez/VK_UI/Tools/AccountTools.h"
#include "game/DuveDez/VK_UI/Tools/ControlTools.h"
#include "game/DuveDez/VK_UI/Tools/PictureTools.h"

namespace VK_UI {
namespace {

using Detail = VK_Base::HeroAttributeDetail;

// Fractions are rounded to one decimal, 12.34 to 12.3; whole numbers are written as they are.
template <class T>
std::string Number(T value) {
    if constexpr (std::is_floating_point_v<T>)
        return Engine::ToText(std::round(double(value) * 10) / 10);
    else
        return std::to_string(value);
}

// The labels of the page, the attribute that names them, and what they show. The names of the nodes are older than
// that.
struct Shown {
    const char* Node;
    int32_t Attribute;
    std::string (*Value)(const Detail& hero);
};
// The node names are no guide to the content: m_AtkDominate, for one, shows realHpRecover. The
// percent sign is added here for the values that need it.
constexpr Shown Values[] = {
    {"m_Atk", 1, [](const Detail& hero) { return Number(hero.battleInitAtk()); }},
    {"m_CriticalRate", 7, [](const Detail& hero) { return Number(hero.realCriticalRate()); }},
    {"m_DamageRate", 5, [](const Detail& hero) { return Number(hero.realDamageRate()); }},
    {"m_MoveSpeed", 10, [](const Detail& hero) { return Number(hero.realMoveSpeed()); }},
    {"m_Hp", 4, [](const Detail& hero) { return Number(hero.battleInitHp()); }},
    {"m_ResistCrit", 8, [](const Detail& hero) { return Number(hero.realResistCrit()); }},
    {"m_Defentrate", 6, [](const Detail& hero) { return Number(hero.realDefentrate()); }},
    {"m_CritDamage", 11, [](const Detail& hero) { return Number(hero.realCritDamage()) + "%"; }},
    {"m_AtkDominate", 12, [](const Detail& hero) { return Number(hero.realHpRecover()) + "%"; }},
    {"m_CriticalRateDominate", 13, [](const Detail& hero) { return Number(hero.pickUpDis); }},
    {"m_DamageRateDominate", 15, [](const Detail& hero) { return Number(hero.realExpRate()) + "%"; }},
    {"m_HpDominate", 23, [](const Detail& hero) { return Number(hero.realRefreshTime()); }},
    {"m_ResistCritDominate", 24, [](const Detail& hero) { return Number(hero.realLuckRefreshTime()); }},
};

}  // namespace

ENGINE_REGISTER(HeroAttributePage, UIFormBase);
ENGINE_REGISTER(ExcWeaponPage, UIFormBase);

// Keeps the order of the table, since ShowHero pairs mLines[i] with Values[i].
HeroAttributePage::HeroAttributePage() {
    for (const Shown& shown : Values) mLines.push_back(std::make_unique<Line>(this, shown.Node));
}

void HeroAttributePage::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ShowDetails(false, false);
    VKTools::AddListener(m_AttributeDetail, [this] { ShowDetails(true, false); });
    VKTools::AddListener(m_AdvancedPropertiesDetail, [this] { ShowDetails(false, true); });
    VKTools::AddListener(m_ReActiveArea, [this] { ShowDetails(false, false); });
}

// At most one of the two detail panels is open at a time. m_ReActiveArea is shown along with
// either, and a click on it closes them again.
void HeroAttributePage::ShowDetails(bool basic, bool advanced) {
    SetShow(m_AttributeDetailArea, basic);
    SetShow(m_AdvancedPropertiesDetailArea, advanced);
    SetShow(m_ReActiveArea, basic || advanced);
}

// Without details the ratings and attribute names are still shown, and the values are emptied so
// that none remain from the hero before.
void HeroAttributePage::ShowHero(const HeroConfig& hero, const Detail* detail) {
    SetLanguage(m_characteristic, hero.heroCharacteristic);
    SetLanguage(m_AtkDes, hero.atkRating);
    SetLanguage(m_DefDes, hero.varnokRating);
    SetLanguage(m_MoveDes, hero.mobilityRating);
    SetLanguage(m_HpDes, hero.auxiliaryRating);
    for (size_t i = 0; i < mLines.size(); ++i) {
        // Attribute 1 is named by the text with the key "AttributeConfig_Name_1".
        SetText(mLines[i]->Name, Language("AttributeConfig_Name_" + std::to_string(Values[i].Attribute)) + ":");
        SetText(mLines[i]->Value, detail ? Values[i].Value(*detail) : std::string());
    }
    // This value has no row in the table, because it has no attribute name to go with it.
    SetText(m_MoveSpeedDominate, detail ? Number(detail->realReviveStep()) : std::string());
}

void ExcWeaponPage::ShowHero(int32_t heroId) {
    const std::string owner = std::to_string(heroId);
    // A weapon is tied to its hero by the param of its item, which holds the hero's id as text:
    // hero 1001 gets the first item whose param is "1001". There may be none, and the lines below
    // allow for that.
    const ItemConfig* weapon =
        DataConfig::Get<ItemDataConfig>().First([&](const ItemConfig& item) { return item.param == owner; });
    SetText(m_Weaponname, weapon ? weapon->Names() : std::string());
    SetShow(m_ExcIcon, weapon);
    if (weapon) m_ExcIcon->SetSprite(VKTools::GetItemIconByStr(weapon->icon));
    // The text tells a hero whose weapon is resting from one that has no weapon at all.
    SetLanguage(m_weijihuo, weapon ? "ExcWeapon_Resting" : "ExcWeapon_None");

    const auto stars = ExcWeaponsConfig::GetTagConfigs(heroId);
    for (int star = m_star.First(); star <= m_star.Last(); ++star) {
        // Star nodes are numbered from First(), the configs from 0: if First() is 1, star 3 shows
        // stars[2]. Nodes without a config are hidden and their texts left alone.
        const auto at = static_cast<size_t>(star - m_star.First());
        SetShow(m_star[star], at < stars.size());
        if (at >= stars.size()) continue;
        SetLanguage(m_starBase[star], stars[at]->des1);
        SetLanguage(m_starSpecial[star], stars[at]->des2);
    }
    // Both counters show the owned number before the slash and a needed one from the parameters
    // after it, such as "2/5". Without a weapon item the owned number is 0.
    const std::string owned = std::to_string(weapon ? VKTools::GetItemNum(weapon->id) : 0) + "/";
    SetText(m_leftgreytext, owned + std::to_string(ParamConfig::GetInt(ParamId::FirstWeaponStar)));
    SetText(m_rightgreytext, owned + std::to_string(ParamConfig::GetInt(ParamId::WeaponStar)));
}

}  // namespace VK_UI
