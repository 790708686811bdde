#pragma once

#include <optional>

#include "engine/UI/Graphic.h"
#include "game/Tables/Config/SerializationConfigBase.h"

// How rare the equipment is that the chapters of the story bring.
namespace VK_UI {

// The share of a rarity, in percent.
struct EquipRate {
    int32_t Rank = 0;
    float Now = 0;
    std::optional<float> Next = {};  // in the next chapter, where that is compared
};

// The chapter in which the player is, and its rates.
int32_t CurrentChapter();
std::vector<EquipRate> EquipRatesNow();

// By rarity. Empty for a chapter that there isn't.
using EquipWeights = SerializationConfigBase::IntMap;
const EquipWeights& EquipWeightsOf(int32_t chapter);
float EquipShare(const EquipWeights& weights, int32_t rank);

std::string Percent(float share);
// The plate of a rarity: 0 for what is now, 1 for what will be.
void ShowRarity(const Engine::Ref<Engine::Image>& image, int32_t rank, size_t which);

}  // namespace VK_UI
