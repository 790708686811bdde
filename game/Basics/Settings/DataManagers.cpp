/*
 * Draws one of several texts at random by weight: AddData notes the weight of a row once the base
 * has stored it, InitializeImpl puts the heaviest first, and GetContent without an id hands these
 * weights to the draw.
 */
#include "game/Basics/Settings/DataManagers.h"

#include "game/Basics/Utilities/RandomUtils.h"

namespace Varnok {

void DataContentBase::AddData(int32_t id, const Engine::Json& row) {
    JsonManager::AddData(id, row);
    m_Weights.Add(id, GetData(id)->weight);
}

void DataContentBase::InitializeImpl() {
    std::vector<std::pair<int32_t, int32_t>> weights;
    for (const auto& [id, weight] : m_Weights) weights.emplace_back(id, weight);
    // Equal weights keep their order: 5, 20, 5 for the ids 1, 2, 3 gives 2, 1, 3.
    std::stable_sort(weights.begin(), weights.end(), [](auto& a, auto& b) { return a.second > b.second; });
    m_Weights.clear();
    for (const auto& [id, weight] : weights) m_Weights.Add(id, weight);
}

std::string DataContentBase::GetContent(int32_t id) const {
    const Data* row = GetData(id);
    return row ? row->content : std::string();
}

std::string DataContentBase::GetContent() const {
    return m_Weights.empty() ? std::string() : GetContent(RandomUtils::GetProbabilityInt(m_Weights));
}

}  // namespace Varnok
