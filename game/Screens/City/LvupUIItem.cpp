/*
 * Two forms that celebrate a new level by showing the one before and the one reached. Both read
 * the level from AccountInfo and take 1 off for the old one, so the account must already hold the
 * new level when they open. LvupUIItem compares the bonuses of two rows, while LvupNormalUIItem
 * counts up and then shows its text.
 */
#include "game/Screens/City/LvupUIItem.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Screens/City/CityUIform.h"
#include "game/Screens/Soldiers/SoulSeals.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Maps/CityConfig.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo;

ENGINE_REGISTER(LvupUIItem, UIFormBase);
ENGINE_REGISTER(LvupNormalUIItem, UIFormBase);

namespace {

int32_t CityLevel() {
    const auto& role = AccountInfo::GetInstance().accountRoleInfo;
    return role ? role->mainCityLevel : 0;
}

}  // namespace

void LvupUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    ClickOnceSeen(*this, {m_db}, [this] { Close(); });
    const int32_t level = CityLevel();
    SetText(m_prelevel, Language("City_Level") + std::to_string(level - 1));
    SetText(m_level, Language("City_Level") + std::to_string(level));
    // Fills one column of bonuses. For level 10 it runs with 9 and 10; a level without a row
    // leaves its column as the template has it. The enum's value is the index into the numbers, a
    // bonus beyond their end is skipped, and the cast cuts fractions: 12.5 becomes +12%.
    const auto show = [](int32_t of, const auto& texts) {
        const auto* row = DataConfig::GetConfig<MainLevelConfig>(of, false);
        if (!row) return;
        const auto values = CityUIform::GetValueByMainCityUpGrade(row->attribute_all);
        for (const auto& [bonus, text] : texts)
            if (const auto i = static_cast<size_t>(bonus); i < values.size())
                SetText(*text, "+" + std::to_string(static_cast<int32_t>(values[i])) + "%");
    };
    show(level - 1, m_pre);
    show(level, m_now);
}

void LvupNormalUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto* soldier = userdata.TryGet<int32_t>();
    // No soldier id means that the city has risen.
    if (!soldier) {
        SetShow(MainCityUpgrade, true);
        return Rise(CityLevel(), m_textPanel);
    }
    SetShow(HunYinUpgrade, true);
    const auto* info = VK_Base::Data::FindId(AccountInfo::GetInstance().accountSoldierInfos, *soldier);
    // A soldier who isn't found in the account counts as level 1.
    const int32_t level = info ? info->hunYinLevel : 1;
    if (const auto bonus = AccountInfo::TotalZongDeHunYinAttribute(*soldier, level))
        SoulSealBonus::Write(*bonus, m_EffectText, m_EffectText2);
    Rise(level, m_HunYintextPanel);
}

// For level 7 it shows 6, then 7 at 1 on the real clock, and the panel of words at 2. Both times
// count from the opening. The click that closes is attached only in the last step, so the player
// can't skip the change.
void LvupNormalUIItem::Rise(int32_t level, const Bound<SceneObject>& words) {
    SetText(m_LvNum, std::to_string(level - 1));
    After(1, Clock::Real, [this, level] { SetText(m_LvNum, std::to_string(level)); });
    After(2, Clock::Real, [this, panel = words.Get()] {
        AddClick(m_db, [this] { Close(); });
        SetShow(panel, true);
    });
}

}  // namespace VK_UI
