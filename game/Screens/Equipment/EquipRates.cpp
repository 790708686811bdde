/*
 * Works out how likely each rarity of equipment is in a chapter, and formats the result. The
 * player's current level leads to a chapter, the chapter to its weights, and a weight to its share
 * of their sum.
 */
#include "game/Screens/Equipment/EquipRates.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"

namespace VK_UI {

int32_t CurrentChapter() {
    const int32_t level = VK_Base::Data::AccountInfo::GetInstance().accountCurrentMapId;
    const auto* map = DataConfig::Get<MapDataConfig>().Find(level, false);
    // A level without a row gives chapter 0.
    return map ? map->chapter_id : 0;
}

std::vector<EquipRate> EquipRatesNow() {
    const EquipWeights& weights = EquipWeightsOf(CurrentChapter());
    std::vector<EquipRate> rates;
    for (const auto& [rank, weight] : weights) rates.push_back({rank, EquipShare(weights, rank)});
    return rates;
}

const EquipWeights& EquipWeightsOf(int32_t chapter) {
    // Static, because the function returns a reference even when there is no row.
    static const EquipWeights none;
    const auto* row = DataConfig::GetConfig<BigmapConfig>(chapter, false);
    return row ? row->equip : none;
}

float EquipShare(const EquipWeights& weights, int32_t rank) {
    int32_t sum = 0;
    for (const auto& [other, weight] : weights) sum += weight;
    // Weights of 3 and 1 give 75 and 25. Unless the sum is 0, the rank has to be among the
    // weights.
    return sum ? static_cast<float>(weights.at(rank)) / static_cast<float>(sum) * 100 : 0;
}

std::string Percent(float share) {
    // Rounded before the format is chosen: 12.04 becomes 120 tenths and shows "12%", while 12.34
    // shows "12.3%".
    const float tenths = std::round(share * 10);
    return Engine::Format(std::fmod(tenths, 10.0f) == 0 ? "{0:F0}%" : "{0:F1}%", tenths / 10);
}

void ShowRarity(const Engine::Ref<Engine::Image>& image, int32_t rank, size_t which) {
    const auto& pictures = DataConfig::Get<BigmapDataConfig>().rareRate;
    if (const auto* pair = pictures.Find(rank); pair && which < pair->size())
        image->SetSprite("PicBackGround/" + (*pair)[which] + ".png");
}

}  // namespace VK_UI
