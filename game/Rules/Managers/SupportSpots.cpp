/*
 * Lays a grid of spots over one half of the field and names one of them as the best. Initialize
 * fills the list from the settings; callers then ask for the best spot, which is kept as an index
 * into that list. The regulator decides when CalculateBestSupportSpot chooses anew. If the
 * settings ask for it, each spot also gets a text mark whose colour and size show its state.
 */
#include "game/Rules/Managers/SupportSpots.h"

#include "game/Basics/Containers/GameRecords.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Utilities/DisplayUtils.h"

namespace Varnok {
namespace {

constexpr Engine::Colour Yellow{1, 0.92156863f, 0.015686275f, 1}, Green{0, 1, 0, 1};

}  // namespace

void SupportSpotCalculator::SupportSpot::AccumulationScore(float score) {
    m_Score += score;
    // The score serves as the scale of the mark too, so a higher score is seen as a larger letter.
    if (m_ShowObj) m_ShowObj->Object().SetLocalScale({m_Score, m_Score, 1});
}
void SupportSpotCalculator::SupportSpot::InformBest(bool best) const {
    if (m_ShowObj) m_ShowObj->SetColour(best ? Green : Yellow);
}
void SupportSpotCalculator::SupportSpot::InitDebug() {
    m_ShowObj = DisplayUtils::CreateWorldText("O", nullptr, m_Position, 20, 1, Yellow);
    // Marks are made hidden and appear with ShowDebugSupportSpot.
    ShowDebug(false);
}
void SupportSpotCalculator::SupportSpot::ShowDebug(bool show) const {
    if (m_ShowObj) m_ShowObj->Object().SetActive(show);
}

SupportSpotCalculator::SupportSpotCalculator() {
    if (const auto* data = Data::SupportSpotData::GetData()) m_Regulator.SetPeriodPerSecond(data->updateTime);
}

void SupportSpotCalculator::Initialize(bool isFriend) {
    const auto* data = Data::SupportSpotData::GetData();
    if (!data) return;
    FillSpots(data->spotNumX, data->spotNumZ, isFriend);
    const SwitchData* switches = SwitchDataManager::Instance().GetCommonData();
    if (switches && switches->showSupportSpot) InitSpotsDebug();
}

// Adds to the list without emptying it, so call Clear before filling again.
void SupportSpotCalculator::FillSpots(int32_t numX, int32_t numZ, bool isFriend) {
    const auto* field = Data::FieldData::GetData();
    if (!field || numX <= 0 || numZ <= 0) return;
    const float length = field->length * field->spotLengthFactor, width = field->width * field->spotWidthFactor;
    const float sliceX = length / static_cast<float>(numX), sliceZ = width / static_cast<float>(numZ);
    // From the outer edge towards the middle, whose column stays free.
    const float side = isFriend ? -1 : 1;
    // With a length of 80 and numX 8, a slice is 10 and three columns stand at 35, 25 and 15 from
    // the middle, negative for friends; the one at 5 is left out. A numX below 4 gives no spots.
    for (int32_t i = 0; i < numX / 2 - 1; ++i)
        for (int32_t j = 0; j < numZ; ++j)
            m_Spots.push_back({0,
                               {side * (length * 0.5f - sliceX * (static_cast<float>(i) + 0.5f)), 0,
                                width * 0.5f - sliceZ * (static_cast<float>(j) + 0.5f)},
                               {}});
}

void SupportSpotCalculator::Clear() {
    // The index goes first, as it would otherwise point into an emptied list. The marks are
    // destroyed while the spots still hold them.
    m_BestSupportSpot.reset();
    m_Regulator.Reset();
    for (const SupportSpot& spot : m_Spots)
        if (spot.m_ShowObj) spot.m_ShowObj->Object().Destroy();
    m_Spots.clear();
}

std::optional<Engine::Vector3> SupportSpotCalculator::CalculateBestSupportSpot() {
    // The second condition lets the first request get an answer without waiting for the regulator.
    // All scores are put back to 1 before the choice.
    if (m_Regulator.IsReady() || !m_BestSupportSpot) {
        for (SupportSpot& spot : m_Spots) spot.ResetScore();
        SetBestSupportSpot(m_Spots.empty() ? std::nullopt : std::optional<size_t>(0));
    }
    return m_BestSupportSpot ? std::optional(m_Spots[*m_BestSupportSpot].m_Position) : std::nullopt;
}
// Gives the last choice however old it is; it calculates only when there is none.
std::optional<Engine::Vector3> SupportSpotCalculator::GetBestSupportSpot() {
    return m_BestSupportSpot ? m_Spots[*m_BestSupportSpot].m_Position : CalculateBestSupportSpot();
}
// Recolours just the two spots that change. The old index is still used here, so it has to be
// valid for the present list.
void SupportSpotCalculator::SetBestSupportSpot(std::optional<size_t> best) {
    if (best == m_BestSupportSpot) return;
    if (m_BestSupportSpot) m_Spots[*m_BestSupportSpot].InformBest(false);
    m_BestSupportSpot = best;
    if (best) m_Spots[*best].InformBest(true);
}

void SupportSpotCalculator::InitSpotsDebug() {
    for (SupportSpot& spot : m_Spots) spot.InitDebug();
}
void SupportSpotCalculator::ShowDebug(bool show) const {
    for (const SupportSpot& spot : m_Spots) spot.ShowDebug(show);
}

}  // namespace Varnok
