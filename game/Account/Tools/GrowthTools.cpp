/*
 * Works out from the config tables and the account what could make a unit stronger at this moment,
 * and changes neither. The star, task and seal checks look up the row for one step above what the
 * soldier has, so a missing row means no next step. CanGrow joins the soldier checks, and
 * OwnSoldiers puts the soldiers that pass it first.
 */
#include "game/Account/Tools/GrowthTools.h"

#include "engine/Core/SaturatingAdd.h"
#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/HeroState.h"
#include "game/Tables/Config/Growth/PotentialConfig.h"
#include "game/Tables/Config/Growth/StarTaskConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"

namespace VK_UI::VKTools {

using namespace VK_Base::Data;

namespace {

// Only numbers are compared, not which potential sits where: 3 open rows for the unit and 2
// potentials leave one free.
bool HasFree(const auto& unit, auto isOpen) {
    const auto open = std::ranges::count_if(DataConfig::Get<PotentialDataConfig>().values, [&](const auto& place) {
        return place->soldierid == unit.id && isOpen(*place);
    });
    return static_cast<size_t>(open) > unit.potentialInfos.size();
}

}  // namespace

bool HasFreePotential(const HeroInfo& hero) {
    return HasFree(hero, [](const PotentialConfig& place) {
        return TalentNewUIFormState::IsActive(static_cast<uint32_t>(place.hero_type));
    });
}
bool HasFreePotential(const SoldierInfo& soldier) {
    return HasFree(soldier, [&](const PotentialConfig& place) { return place.soldier_type <= soldier.star; });
}

bool CanRaiseStar(const SoldierInfo& soldier) {
    const StarConfig* next = DataConfig::Get<StarDataConfig>().First([&](const auto& row) {
        // At the largest number the sum stays there instead of overflowing.
        return row.soldier == soldier.id && row.level == Engine::SaturatingAdd(soldier.star, 1);
    });
    return next && AccountInfo::GetInstance().CanAfford(next->item);
}

bool CanTakeStarTask(const SoldierInfo& soldier) {
    const auto* task = DataConfig::Get<StarTaskDataConfig>().GetTaskByIdAndNum(
        soldier.id, Engine::SaturatingAdd(soldier.soldierTaskTakeId, 1));
    // The last entry holds the count to reach. The test for an empty list must come first, because
    // size() - 1 would wrap round on one.
    return task && !task->taskid.empty()
           && soldier.soldierTaskCount >= task->taskid.EntryAt(task->taskid.size() - 1).second;
}

bool CanRaiseSoulSeal(const SoldierInfo& soldier) {
    const SoulSealConfig* next = SoulSealConfig::Find(soldier.id, Engine::SaturatingAdd(soldier.hunYinLevel, 1));
    return next && soldier.star >= next->star && AccountInfo::GetInstance().CanAfford(next->item);
}

bool CanGrow(const SoldierInfo& soldier) {
    return HasFreePotential(soldier) || CanRaiseStar(soldier) || CanTakeStarTask(soldier) || CanRaiseSoulSeal(soldier);
}

std::vector<const SoldierConfig*> OwnSoldiers() {
    // Filters the rows, and later fetches the record for sorting, so the dereference there finds
    // one for each row left.
    const auto owned = [](const SoldierConfig& row) {
        return FindId(AccountInfo::GetInstance().accountSoldierInfos, row.id);
    };
    auto rows = DataConfig::Get<SoldierDataConfig>().All(owned);
    std::ranges::stable_sort(rows, {}, [&](const SoldierConfig* row) {
        // False sorts before true, so the negation brings those who can grow to the front. The
        // negative rank puts higher ranks first, and equals keep their order in the table.
        return std::pair(!CanGrow(*owned(*row)), -static_cast<int32_t>(row->rank));
    });
    return rows;
}

}  // namespace VK_UI::VKTools
