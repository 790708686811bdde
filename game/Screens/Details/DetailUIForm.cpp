/*
 * Lists the bonuses of the player in one section per source. OnInit hides all sections and then
 * calls the methods that the ShowType admits; each gathers numbers from the account or a config
 * row into lines. Show drops the lines near zero, formats the rest and shows the section only if
 * some are left. The special effects of worn pieces go their own way, since they are entries and
 * not lines. Only after all sources have run can OnInit tell whether m_Nothing has to show.
 */
#include "game/Screens/Details/DetailUIForm.h"

#include "engine/Core/Numbers.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Tools/GrowthTools.h"
#include "game/Screens/Battle/RunItems.h"
#include "game/Screens/Equipment/Gear.h"
#include "game/Screens/Equipment/GearColumn.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Config/Maps/CityConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {
namespace {

using namespace VK_Base::Data;

std::string NameOf(int32_t attribute) {
    return Language("AttributeConfig_Name_" + std::to_string(attribute));
}
// With those for whom it is.
std::string NameOf(int32_t attribute, int32_t target) {
    // Attribute 5 and target 0 give the text of "Detail_For_0" followed by that of
    // "AttributeConfig_Name_5".
    return Language("Detail_For_" + std::to_string(target)) + NameOf(attribute);
}
// Decides for City and Worn, whose attributes come from data; the other sources set the flag line
// by line.
bool IsPercent(int32_t attribute) {
    return attribute == static_cast<int32_t>(EAttributeIDType::eAttack)
           || attribute == static_cast<int32_t>(EAttributeIDType::eLife);
}

}  // namespace

ENGINE_REGISTER(DetailUIForm, UIFormBase);

void DetailUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    for (const Bound<Button>* button : {&m_shutDetail, &m_close1}) VKTools::AddListener(*button, [this] { Close(); });
    // Needed because a source that is left out, or that returns early, doesn't touch its section.
    for (const Section* section : Sections()) SetShow(section->Whole, false);

    // Userdata without a ShowType counts as eAll.
    const ShowType type = userdata.AsOr(ShowType::eAll);
    const auto shows = [type](std::initializer_list<ShowType> types) { return std::ranges::count(types, type) > 0; };
    using enum ShowType;
    const AccountInfo& account = AccountInfo::GetInstance();
    if (shows({eAll})) Temple();
    if (shows({eAll})) City();
    if (shows({eAll, eEquip, eRelic})) Worn(account.accountEquipmentInfos, m_Equip, m_EquipEffect);
    if (shows({eAll, eEquip, eRelic})) Worn(account.accountRelicEquipmentInfos, m_Relic, m_RelicSpecialEffect);
    if (shows({eAll, eTalent})) Talent();
    if (shows({eAll, eSoldier})) Star();
    // Runs for any ShowType, unlike the sources above.
    HunYin();
    SetShow(m_Nothing, std::ranges::none_of(Sections(), [](const Section* one) { return one->Whole->IsActiveSelf(); }));
    // For relics their two sections move to the top, the base values first and the effects right
    // below them.
    if (type != eRelic) return;
    m_Relic.Whole->SetSiblingIndex(0);
    m_RelicSpecialEffect.Whole->SetSiblingIndex(1);
}

// A new section has to be added here too, or it would be neither hidden at the start nor counted
// for m_Nothing.
std::array<const DetailUIForm::Section*, 9> DetailUIForm::Sections() const {
    return {&m_Temple, &m_City, &m_Equip, &m_EquipEffect, &m_Relic, &m_RelicSpecialEffect,
            &m_Talent, &m_Star, &m_HunYin};
}

void DetailUIForm::Show(const Section& section, const std::vector<Line>& lines) {
    std::vector<AttributeUIItemMono::AttributeData> shown;
    // The absolute value is compared, so negative bonuses still show. 12.34 becomes "12.3", and
    // 0.005 is dropped.
    for (const auto& [name, value, isPercent] : lines)
        if (std::abs(value) > 0.01f) shown.push_back({name, Engine::Format("{0:F1}", value), isPercent});
    SetShow(section.Whole, !shown.empty());
    FillItems<AttributeUIItemMono>(section.List, std::move(shown));
}

void DetailUIForm::Temple() {
    // These bonuses are fractions and are multiplied by 100 for display: a percentAtk of 0.15
    // shows as 15.
    const ExtraAttribute& bonus = *AccountInfo::GetInstance().GlobalPropertiesToHeroAndSoldier;
    const std::string army = Language("403");
    Show(m_Temple, {{army + NameOf(2), bonus.percentAtk * 100, true},
                    {army + NameOf(4), bonus.percentHp * 100, true},
                    {army + NameOf(5), bonus.damageRate * 100},
                    {army + NameOf(6), bonus.defentrate * 100}});
}

void DetailUIForm::City() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    // Without a role, or without a row for its city level, the section stays hidden.
    const auto* level = role ? DataConfig::GetConfig<MainLevelConfig>(role->mainCityLevel, false) : nullptr;
    if (!level) return;
    std::vector<Line> lines;
    for (const AttributeBonus& bonus : level->attribute_all)
        lines.push_back({NameOf(bonus.Id, bonus.Target), bonus.Value, IsPercent(bonus.Id)});
    Show(m_City, lines);
}

// Goes through the pieces that the current hero wears and gathers two things: the attributes of
// each first entry, summed as base values, and the entries with an id, merged by that id as
// effects. It serves normal equipment and relics alike, as it needs only heroIds and
// equipmentEntrys of a piece.
template <class Piece>
void DetailUIForm::Worn(const std::vector<Piece>& pieces, const Section& base, const Section& effects) {
    // The map also sets the order of the lines: by attribute, then by target.
    std::map<std::pair<int32_t, int32_t>, int32_t> sums;  // attribute and target
    std::vector<EquipmentEntry> entries;
    for (const Piece& piece : pieces) {
        // Skipping pieces without entries is what makes front() valid below.
        if (!std::ranges::count(piece.heroIds, CurrentHero()) || piece.equipmentEntrys.empty()) continue;
        // Each value is cut to a whole number before it is added: 10.7 and 5.6 give 10 + 5 = 15,
        // not 16.
        for (const EquipAttribute& one : piece.equipmentEntrys.front().equipAttributes)
            sums[{one.attributeId, one.actionObj}] += Engine::Truncate<int32_t>(one.value);
        // A piece with a single entry has base values only.
        if (piece.equipmentEntrys.size() < 2) continue;
        for (const EquipmentEntry& entry : piece.equipmentEntrys) {
            if (entry.entryId == 0) continue;
            const auto same = std::ranges::find(entries, entry.entryId, &EquipmentEntry::entryId);
            // The first entry with an id is copied, and later ones are added to that copy, so the
            // account's own data doesn't change.
            if (same == entries.end()) {
                entries.push_back(entry);
                continue;
            }
            // Attributes are paired by their position, up to the shorter list. Two entries with
            // the same id and a value of 7.5 each become one with 15.
            for (size_t i = 0; i < std::min(entry.equipAttributes.size(), same->equipAttributes.size()); ++i) {
                double& sum = same->equipAttributes[i].value;
                sum = Engine::RoundEven(sum + entry.equipAttributes[i].value, 2);  // not 15.100000000000001
            }
        }
    }
    std::vector<Line> lines;
    for (const auto& [what, sum] : sums)
        lines.push_back({NameOf(what.first, what.second), static_cast<float>(sum), IsPercent(what.first)});
    Show(base, lines);
    // The effects don't pass through Show, so their section is shown or hidden here.
    SetShow(effects.Whole, !entries.empty());
    FillItems<EquipmentEntryText>(effects.List, std::move(entries));
}

void DetailUIForm::Talent() {
    const auto detail = AccountInfo::GetInstance().FindHeroDetail(CurrentHero());
    if (!detail) return;
    const ExtraAttribute& bonus = *detail->TalentAttribute;
    const auto hero = [](int32_t attribute) { return NameOf(attribute, 0); };
    // Only the first two values are multiplied by 100; the other four go in as they are.
    Show(m_Talent, {{hero(2), bonus.percentAtk * 100, true},
                    {hero(4), bonus.percentHp * 100, true},
                    {hero(5), bonus.damageRate},
                    {hero(6), bonus.defentrate},
                    {hero(7), bonus.criticalRate},
                    {hero(8), bonus.resistCrit}});
}

// Adds two lines for each of the player's soldiers that has a detail. Soldiers without a star
// bonus need no check, since Show drops their zeros.
void DetailUIForm::Star() {
    std::vector<Line> lines;
    for (const SoldierConfig* soldier : VKTools::OwnSoldiers()) {
        const auto detail = AccountInfo::GetInstance().FindSoldierDetail(soldier->id);
        if (!detail) continue;
        const auto name = [soldier](int32_t attribute) {
            // The text is itself a pattern, filled with the soldier's name and the attribute's.
            return Engine::Format(Language("Detail_ForUnit"), soldier->Names(), NameOf(attribute));
        };
        lines.push_back({name(2), detail->StarAttribute->percentAtk * 100, true});
        lines.push_back({name(4), detail->StarAttribute->percentHp * 100, true});
    }
    Show(m_Star, lines);
}

void DetailUIForm::HunYin() {
    const AccountInfo::HunYin seals = AccountInfo::GetInstance().TotalAllHunYin();
    std::vector<Line> lines;
    // The target is also the index into the totals, so they need an element for each of 0 to 3.
    // Both values are plain amounts, not percents.
    for (int32_t target = 0; target <= 3; ++target) {
        lines.push_back({NameOf(1, target), seals[static_cast<size_t>(target)].atk});
        lines.push_back({NameOf(3, target), seals[static_cast<size_t>(target)].hp});
    }
    Show(m_HunYin, lines);
}

}  // namespace VK_UI
