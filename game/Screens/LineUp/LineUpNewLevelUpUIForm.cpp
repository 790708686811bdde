/*
 * Shows what a group's level gives to its three ranks beside what the next level would give, with
 * the price and the city level it needs. OnInit fills the whole form from the group's number, and
 * turning to another group or a finished level-up goes through Refill with such a number. The
 * raising itself is left to LineUpNewUIForm::LvUp, which refills this form after the reply. During
 * the tutorial, ShowGuide leads through one raise and then back to the line-up form. A small
 * second form shows a help text until one of its two buttons closes it.
 */
#include "game/Screens/LineUp/LineUpNewLevelUpUIForm.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/Data/RookieGuideData.h"
#include "game/Screens/LineUp/LineUpNewUIForm.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/PriceColour.h"
#include "game/Screens/Tools/RewardTools.h"
#include "game/Tables/Config/Growth/AttributeConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI {

ENGINE_REGISTER(LineUpNewLevelUpUIForm, UIFormBase);
ENGINE_REGISTER(LineupDesUIForm, UIFormBase);

// The ending tells the two blocks apart: "m_attribut_now" with "" gives
// "m_attribut_now/m_attribut_chuanqi/m_attack", and "m_level_after" with "A" gives
// "m_level_after/m_attribut_chuanqiA/m_attack".
LineUpNewLevelUpUIForm::Bonuses::Bonuses(LineUpNewLevelUpUIForm* form, const std::string& block, const std::string& end)
    : Texts{{{form, block + "/m_attribut_chuanqi" + end + "/m_attack"},
             {form, block + "/m_attribut_chuanqi" + end + "/m_health"}},
            {{form, block + "/m_attribut_shishi" + end + "/m_attack"},
             {form, block + "/m_attribut_shishi" + end + "/m_health"}},
            {{form, block + "/m_attribut_xiyou" + end + "/m_attack"},
             {form, block + "/m_attribut_xiyou" + end + "/m_health"}}} {}

void LineUpNewLevelUpUIForm::Bonuses::Show(const AttributeFormationConfig* level) const {
    // Stands in for all three ranks when there is no row for the level, so the loop below needs no
    // case of its own.
    static const SerializationConfigBase::IntMap none;
    const SerializationConfigBase::IntMap* ranks[] = {&none, &none, &none};
    if (level)
        ranks[0] = &level->attributeSSR_all, ranks[1] = &level->attributeSR_all, ranks[2] = &level->attributeR_all;
    // In the order of the entries in each map: the first is shown as attack, the second as health.
    // The numbers in the names are not positions in the map.
    const char* names[] = {"AttributeConfig_Name_1", "AttributeConfig_Name_3"};
    for (size_t rank = 0; rank < std::size(ranks); ++rank)
        for (size_t entry = 0; entry < std::size(names); ++entry)
            SetText(Texts[rank][entry], Engine::Format("{0} <color=#6FCB74>+{1}%</color>", Language(names[entry]),
                                                       VKTools::Value(*ranks[rank], static_cast<int32_t>(entry))));
}

void LineUpNewLevelUpUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    VKTools::AddListener(m_close, [this] { Close(); });
    if (!userdata.Is<int32_t>()) return;
    mCurrentGroup = userdata.As<int32_t>();
    // A negative number turns into a huge one here and fails the range check below.
    const auto group = static_cast<size_t>(mCurrentGroup);
    const auto& groups = LineUpNewUIFormState::CurrentData().SoldierIds();
    const auto& levels = LineUpNewUIFormState::mLineupLvs;
    // Closing already works at this point, while turning and raising get their listeners after the
    // check, when the group is known to exist.
    if (group >= groups.size() || group >= levels.size()) return;
    AddStep(m_right_next, [this] { Turn(1); });
    AddStep(m_left_next, [this] { Turn(-1); });
    VKTools::AddListener(m_Button_level_up, [this] { return LineUpNewUIForm::LvUp(mCurrentGroup, false); });

    const auto& soldiers = groups[group]->SoldierIds();
    for (size_t place = 0; place < std::size(m_heads); ++place) {
        const auto* soldier = place < soldiers.size() && soldiers[place]
                                  ? SoldierConfig::Get(static_cast<int32_t>(soldiers[place]))
                                  : nullptr;
        SetShow(m_heads[place].Nobody, !soldier);
        SetShow(m_heads[place].Picture, soldier);
        if (soldier) SetSprite(m_heads[place].Picture, "CharacterPic/" + soldier->headIconStr);
    }

    const auto level = static_cast<int32_t>(levels[group]);
    // Null at the highest level. Then the arrow, the second block, the button and the price are
    // hidden, and m_Top is shown.
    const auto* next = DataConfig::GetConfig<AttributeFormationConfig>(level + 1, false);
    SetText(m_level_value, std::to_string(level));
    m_attribut_now.Show(DataConfig::GetConfig<AttributeFormationConfig>(level, false));
    SetShow(m_jiantou_kong, next);
    SetShow(m_level_after, next);
    SetShow(m_Button_level_up, next);
    SetShow(m_Top, !next);
    SetText(m_level_valueAfter, std::to_string(level + 1));
    if (next) m_attribut_after.Show(next);
    ShowCost(next);
    ShowGuide();
}

// He raises the group once, if it can rise now.
void LineUpNewLevelUpUIForm::ShowGuide() {
    // The first step is offered while the group can rise and the tutorial hasn't raised it;
    // otherwise the second step leads back at once.
    const bool raises = !isGuideLv && LineUpNewUIFormState::isCanLv(mCurrentGroup);
    SetShow(m_Guide, VK_Base::RookieGuideData::mLineupGuide);
    SetShow(m_Guide01, raises);
    SetShow(m_Guide02, !raises);
    VKTools::AddListener(m_Next01, [this] {
        // Set before the tap is passed on, so ShowGuide moves to the second step without waiting
        // for the reply. OnInit doesn't reset it, so a refill doesn't ask for another raise.
        isGuideLv = true;
        m_Button_level_up->Invoke();
        ShowGuide();
    });
    VKTools::AddListener(m_Next02, [this] {
        Close();
        if (const auto form = VKUIManager::Get<LineUpNewUIForm>()) form->Guide02();
    });
}

// The price, and the level that the city needs.
void LineUpNewLevelUpUIForm::ShowCost(const AttributeFormationConfig* next) {
    for (size_t i = 0; i < std::size(m_costs); ++i) {
        const auto index = static_cast<int32_t>(i);
        // Without a next level both nodes are hidden; with one item in the price, the second is.
        const bool has = next && i < next->item.size();
        SetShow(m_costs[i].Node, has);
        if (!has) continue;
        const int32_t item = VKTools::Key(next->item, index), count = VKTools::Value(next->item, index);
        SetSprite(m_costs[i].Item, VKTools::FactsOf(item).Picture);
        SetText(m_costs[i].Number, "X" + std::to_string(count));
        m_costs[i].Number->SetColour(VKTools::PriceColour(VKTools::GetItemNum(item) >= count));
    }
    const auto& role = VK_Base::Data::AccountInfo::GetInstance().accountRoleInfo;
    // The next level's id is also the city level it needs: for level 6, a city at 5 shows the text
    // and a city at 6 doesn't.
    const bool isLow = next && role && role->mainCityLevel < next->id;
    SetShow(m_city, isLow);
    if (isLow) SetText(m_city, Engine::Format(Language("LineUp_CityNeeded"), next->id));
}

// To the next group that has a legend, around the end.
void LineUpNewLevelUpUIForm::Turn(int32_t step) {
    const auto& groups = LineUpNewUIFormState::CurrentData().SoldierIds();
    const auto count = static_cast<int32_t>(groups.size());
    // Counts up to the group itself, so a lone group with a legend is filled again. An empty list
    // skips the loop and with it the division by zero.
    for (int32_t i = 1; i <= count; ++i) {
        // The remainder can be negative, hence the added count: of 5 groups, a step of -1 from
        // group 0 gives -1, then 4.
        const int32_t group = ((mCurrentGroup + step * i) % count + count) % count;
        const auto& soldiers = groups[static_cast<size_t>(group)]->SoldierIds();
        if (!soldiers.empty() && soldiers[0]) return Refill(group);
    }
}

void LineupDesUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    SetText(m_text, Language("408"));
    for (const auto& button : {m_shutPay.Get(), m_Shut.Get()}) VKTools::AddListener(button, [this] { Close(); });
}

}  // namespace VK_UI
