/*
 * Works out the city's income from a level's row and the talents. CityIncomeOf scales the daily
 * amounts of the last level won to some minutes, while IncomeOf lists those of a given level;
 * talents that aren't loaded count as defaults.
 */
#include "game/Screens/City/CityIncome.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Account/State/LevelState.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"

namespace VK_UI {

CityIncome CityIncomeOf(int32_t minutes) {
    const auto& account = VK_Base::Data::AccountInfo::GetInstance();
    const int32_t current = account.accountCurrentMapId;
    // With map 12 current, level 12 counts if it is won, else 11.
    const int32_t level = MainLevelUIFormState::HasWon(current) ? current : current - 1;
    const MapDesConfig* passed = DataConfig::Get<MapDesDataConfig>().Find(level, false);
    // aDay has the same order, so the two must change together.
    CityIncome income{
        {{ItemId::Copper, 0}, {ItemId::Breakstone, 0}, {ItemId::RedCrystal, 0}, {ItemId::RareBreakstone, 0}}};
    // Before the first victory there is no row, and the four items stay at 0.
    if (!passed) return income;
    const auto talents = account.mTalentArcanaData.value_or(VK_Base::Data::TalentArcanaData());
    const int32_t aDay[] = {passed->coin_num + talents.mCityCoin, passed->stone_num + talents.mCityStone,
                            passed->magic_num, passed->exp_num};
    // Multiplied first, in 64 bits, and then rounded down: 90 minutes at 1000 a day give 90000 /
    // 1440 = 62.
    for (size_t i = 0; i < income.size(); ++i)
        income[i].second = static_cast<int32_t>(int64_t(minutes) * aDay[i] / (24 * 60));
    return income;
}

std::vector<ItemNumUIItemDetail> IncomeOf(const MapDesConfig& level) {
    const auto talents =
        VK_Base::Data::AccountInfo::GetInstance().mTalentArcanaData.value_or(VK_Base::Data::TalentArcanaData());
    std::vector<ItemNumUIItemDetail> income;
    for (const auto& [item, count] : level.num) {
        const int32_t more = item == ItemId::Copper       ? talents.mCityCoin
                             : item == ItemId::Breakstone ? talents.mCityStone
                                                          : 0;
        income.push_back({.id = item, .num = count + more, .isTimed = true, .upNum = level.improve});
    }
    return income;
}

}  // namespace VK_UI
