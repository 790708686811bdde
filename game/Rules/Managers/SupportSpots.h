#pragma once
// In reserve: for units that look for a place behind the others.

#include <optional>

#include "engine/UI/Text.h"
#include "game/Basics/Timers/TimeRegulator.h"

namespace Varnok {

// Places in one side's half of the field from which a unit can support the others, in even rows. The best one is chosen
// anew once in a while. Nobody rates them yet, so the first one is as good as any.
class SupportSpotCalculator {
public:
    using Vector3 = Engine::Vector3;

    struct SupportSpot {
        float m_Score = 0;
        Vector3 m_Position;
        Engine::Ref<Engine::Text> m_ShowObj;  // a mark for developers

        void ResetScore() { m_Score = 1; }
        void AccumulationScore(float score);
        void InformBest(bool best) const;
        void InitDebug();
        void ShowDebug(bool show) const;
    };

    SupportSpotCalculator();
    ~SupportSpotCalculator() { Clear(); }
    SupportSpotCalculator(const SupportSpotCalculator&) = delete;
    SupportSpotCalculator& operator=(const SupportSpotCalculator&) = delete;

    // As the framework's parameters say. `isFriend`: on the left.
    void Initialize(bool isFriend);
    void FillSpots(int32_t numX, int32_t numZ, bool isFriend);
    void Clear();

    // None while there are no spots.
    std::optional<Vector3> CalculateBestSupportSpot();
    std::optional<Vector3> GetBestSupportSpot();
    const std::vector<SupportSpot>& Spots() const { return m_Spots; }

    void InitSpotsDebug();
    void ShowDebugSupportSpot() { ShowDebug(true); }
    void HideDebugSupportSpot() { ShowDebug(false); }

private:
    void SetBestSupportSpot(std::optional<size_t> best);
    void ShowDebug(bool show) const;

    std::optional<size_t> m_BestSupportSpot;
    TimeRegulator m_Regulator;
    std::vector<SupportSpot> m_Spots;
};

}  // namespace Varnok
