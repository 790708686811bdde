/*
 * Lists what the kinds of units have done in the battle, the highest score first. The form sorts
 * the details from StatisticalData, and FillItems makes a StatisticsUIItem of each. A row writes
 * its texts once, in OnInit, so the figures stay as they were when the row was filled.
 */
#include "game/Screens/Battle/StatisticsDetailUIForm.h"

#include "engine/Core/Time.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/StatisticalData.h"
#include "game/Screens/Battle/BattleResultUIForm.h"
#include "game/Screens/Widgets/RewardItem.h"
#include "game/Tables/Config/IdRanges.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

ENGINE_REGISTER(StatisticsUIItem, UIFormBase);
ENGINE_REGISTER(StatisticsDetailUIForm, UIFormBase);

void StatisticsDetailUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    AddClick(m_CloseDb, [this] { Close(); });
    AddClick(m_CloseButton, [this] { Close(); });
    auto details = VK_Base::Data::StatisticalData::GetStatisticsDetails();
    // Stable, so that units with the same score keep their order. details is a copy, and the list
    // it came from isn't reordered.
    std::ranges::stable_sort(details, std::greater<>(), [](const auto& one) { return one->GetScore(); });
    FillItems<StatisticsUIItem>(m_DamageContent, details);
}

void StatisticsUIItem::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    const auto given = userdata.As<std::shared_ptr<StatisticsDetail>>();
    if (!given) return;
    const StatisticsDetail& unit = *given;
    // The mark needs the result form to be there; opened without it, the list marks nobody.
    SetShow(m_Best, unit.isMvp && VKUIManager::Has<BattleResultUIForm>());
    // The range is asked before the table, so an id is looked up only among its own kind. One in
    // neither range keeps the name from the template.
    if (const auto* hero = IdRanges::Heroes.Has(unit.id) ? HeroConfig::Get(unit.id) : nullptr)
        SetText(m_Name, hero->Names());
    if (const auto* soldier = IdRanges::Soldiers.Has(unit.id) ? SoldierConfig::Get(unit.id) : nullptr)
        SetText(m_Name, soldier->Names());
    FillItems<RewardItem>(m_Soldier, std::vector{RewardItemDetail{.id = unit.id, .hideNum = true}},
                          [](RewardItem& portrait, const auto&) { SetShow(portrait.m_desText, false); });
    const auto& field = Varnok::PlayerSelfDatabase::soldiers;
    if (const auto found = field.find(unit.id); found != field.end() && found->second->num > 0)
        SetText(m_Count, "x" + std::to_string(found->second->num));

    // Score and time are never marked as best. The time is cut to a whole number: for a unit that
    // arrived at 12.5 it shows 87 at 100.
    const struct {
        const Bound<Text>& Where;
        int64_t Value;
        bool IsBest;
    } columns[] = {
        {m_Score, unit.GetScore(), false},
        {m_Time, static_cast<int64_t>(Engine::Time::Game() - unit.arriveTime), false},
        {m_Num, unit.damage, unit.isHighestDamage},
        {m_AverageAtk, unit.damagePerTime, unit.isHighestDamagePerTime},
        {m_Defense, unit.underDamage, unit.isHighestUnderDamage},
        {m_AverageDefense, unit.underDamagePerTime, unit.isHighestUnderDamagePerTime},
        {m_Heal, unit.heal, unit.isHighestHeal},
        {m_Control, static_cast<int64_t>(unit.controlScore), unit.isHighestControl},
        {m_kill, unit.killNum, unit.isHighestKillNum},
    };
    for (const auto& [where, value, isBest] : columns) {
        SetText(where, std::to_string(value));
        if (isBest) where->SetStyle("BestCount");
    }
}

}  // namespace VK_UI
