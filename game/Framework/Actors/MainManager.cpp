/*
 * Drives a frame in two passes over lists that objects join and leave by themselves. Process calls
 * its list, then the clocks, then the trigger bus; LateUpdate calls the late list and the clocks
 * again. Init empties just the lists and counters, while Reset clears timers, clocks and bus as
 * well.
 */
#include "game/Framework/Actors/MainManager.h"

#include "game/Framework/Timers/AITimer.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Logic {

const std::unique_ptr<MainManager> MainManager::Instance = std::make_unique<MainManager>();

namespace {
// In the order in which they tick.
std::array<AI::TimeManager*, 4> Clocks() {
    return {AI::TimeManager::Instance, AI::RealityTimeManager::Instance, AITIME::AITimeManager::Instance,
            AITIME::AIRealityTimeManager::Instance};
}
}  // namespace

void MainManager::Init() {
    Instance->mProcessList.Clear();
    Instance->mLateUpdateList.Clear();
    Instance->mProcessCount = 0;
    Instance->mTotalCount = 0;
}

void MainManager::Reset() {
    Init();
    AITIME::AITimer::Clear();
    for (AI::TimeManager* clock : Clocks()) clock->Clear();
    AI::TriggerBus::Clear();
}

void MainManager::Process() {
    ++mProcessCount;
    mProcessList.Run(&IProcess::Process);
    for (AI::TimeManager* clock : Clocks()) clock->Process();
    AI::TriggerBus::Process();
    // Both ends count: 999 becomes 1000 and 1000 becomes 0, so a cycle takes 1001 frames.
    mTotalCount = mTotalCount >= 1000 ? 0 : mTotalCount + 1;
}

void MainManager::LateUpdate() {
    mLateUpdateList.Run(&ILateUpdate::LateUpdate);
    for (AI::TimeManager* clock : Clocks()) clock->LateUpdate();
}

}  // namespace Logic
