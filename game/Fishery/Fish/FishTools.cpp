/*
 * Two components for trying fish out: one ties a button to FishManager::IgnoreOn for as long as it
 * lives, the other gathers the parameters of a swarm and passes them to FishManager.
 */
#include "game/Fishery/Fish/FishTools.h"

#include <numeric>

#include "game/Fishery/Fish/FishManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {

ENGINE_REGISTER(UIFishIgnoreController, Engine::Component);
ENGINE_REGISTER(FishBoidParameterTool, Engine::Component);

void UIFishIgnoreController::Awake() {
    if (m_IgnoreButton) m_IgnoreButton->Clicked.Add(&FishManager::IgnoreOn);
}
void UIFishIgnoreController::OnDestroy() {
    if (m_IgnoreButton) m_IgnoreButton->Clicked.Remove(&FishManager::IgnoreOn);
    m_IgnoreButton = nullptr;
}

void FishBoidParameterTool::RefreshCount() {
    // With a count below 1 the lists stay as they were, and the next swarm takes them over
    // unchanged.
    if (eCount < 1) return;
    m_UniqueIDs.resize(static_cast<size_t>(eCount));
    // A count of 10 gives the ids 1000 to 1009.
    std::iota(m_UniqueIDs.begin(), m_UniqueIDs.end(), 1000);
    m_Values.assign(m_UniqueIDs.size(), 0);
}

void FishBoidParameterTool::CreateLineFishBoid(const std::string& lineName, float lineSpeed, int32_t fishID,
                                               float radius) {
    if (radius <= 0 || fishID <= 0 || lineSpeed <= 0 || lineName.empty()) return;
    // Has to come before the lists are passed on, so that a changed eCount counts for this swarm.
    RefreshCount();
    FishManager::CreateBoid(
        {radius,
         {.classifyID = fishID, .liveTime = m_LiveTime, .serverTime = SynchronizationTimeManager::GetServerTime()},
         {lineSpeed, lineName},
         m_UniqueIDs,
         m_Values});
}

}  // namespace Varnok
