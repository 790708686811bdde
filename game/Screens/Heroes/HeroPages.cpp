/*
 * Fills two pages about a hero. The attribute page hands its base a table of nodes and functions
 * and adds one value by itself. The weapon page finds the item tied to the hero, then shows its
 * stars from the tables beside the number he owns. Both can be called again for another hero, and
 * texts without a value are emptied.
 */
#include "game/Screens/Heroes/HeroPages.h"

#include "game/Account/Data/AttributeDetail.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PictureTools.h"
#include "game/Tables/Config/Economy/ItemConfig.h"
#include "game/Tables/Config/Growth/EquipmentConfig.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"

namespace VK_UI {
ENGINE_REGISTER(HeroAttributePage, UIFormBase);
ENGINE_REGISTER(ExcWeaponPage, UIFormBase);

// The function decides what a node shows, whatever the node is called: "m_AtkDominate" gets
// realHpRecover and "m_HpDominate" realRefreshTime. The functions capture nothing, so one table
// serves every page.
const HeroAttributePage::Shown HeroAttributePage::Values[] = {
    {"m_Atk", 1, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.battleInitAtk()); }},
    {"m_CriticalRate", 7, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realCriticalRate()); }},
    {"m_DamageRate", 5, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realDamageRate()); }},
    {"m_MoveSpeed", 10, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realMoveSpeed()); }},
    {"m_Hp", 4, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.battleInitHp()); }},
    {"m_ResistCrit", 8, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realResistCrit()); }},
    {"m_Defentrate", 6, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realDefentrate()); }},
    {"m_CritDamage", 11, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realCritDamage()) + "%"; }},
    {"m_AtkDominate", 12, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realHpRecover()) + "%"; }},
    {"m_CriticalRateDominate", 13, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.pickUpDis); }},
    {"m_DamageRateDominate", 15,
     [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realExpRate()) + "%"; }},
    {"m_HpDominate", 23, [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realRefreshTime()); }},
    {"m_ResistCritDominate", 24,
     [](const VK_Base::HeroAttributeDetail& hero) { return Number(hero.realLuckRefreshTime()); }},
};

HeroAttributePage::HeroAttributePage() : AttributePage(Values) {}

void HeroAttributePage::ShowHero(const HeroConfig& hero, const VK_Base::HeroAttributeDetail* detail) {
    ShowWords(hero.heroCharacteristic, hero.atkRating, hero.varnokRating, hero.mobilityRating, hero.auxiliaryRating);
    ShowNumbers(detail);
    // Not in the table, so it is set here; without a detail it is emptied, or the value of the
    // last hero would stay.
    SetText(m_MoveSpeedDominate, detail ? Number(detail->realReviveStep()) : std::string());
}

void ExcWeaponPage::ShowHero(int32_t heroId) {
    const std::string owner = std::to_string(heroId);
    // The param of an item is text, so the id is compared as text: hero 1001 needs "1001". Without
    // a match the pointer is null, and the steps below allow for that.
    const ItemConfig* weapon =
        DataConfig::Get<ItemDataConfig>().First([&](const ItemConfig& item) { return item.param == owner; });
    SetText(m_Weaponname, weapon ? weapon->Names() : std::string());
    SetShow(m_ExcIcon, weapon);
    if (weapon) m_ExcIcon->SetSprite(VKTools::GetItemIconByStr(weapon->icon));
    SetLanguage(m_weijihuo, weapon ? "ExcWeapon_Resting" : "ExcWeapon_None");

    const auto stars = ExcWeaponsConfig::GetTagConfigs(heroId);
    for (int star = m_star.First(); star <= m_star.Last(); ++star) {
        // Stars count from First(), rows from 0: if First() is 1, star 3 reads row 2.
        const auto at = static_cast<size_t>(star - m_star.First());
        SetShow(m_star[star], at < stars.size());
        // A star without a row is hidden above and keeps its old texts, as there is no row to
        // read.
        if (at >= stars.size()) continue;
        SetLanguage(m_starBase[star], stars[at]->des1);
        SetLanguage(m_starSpecial[star], stars[at]->des2);
    }
    // Both texts show the same number against different goals: 3 owned and a goal of 10 give
    // "3/10". Without a weapon the number is 0.
    const std::string owned = std::to_string(weapon ? VKTools::GetItemNum(weapon->id) : 0) + "/";
    SetText(m_leftgreytext, owned + std::to_string(ParamConfig::GetInt(ParamId::FirstWeaponStar)));
    SetText(m_rightgreytext, owned + std::to_string(ParamConfig::GetInt(ParamId::WeaponStar)));
}

}  // namespace VK_UI
