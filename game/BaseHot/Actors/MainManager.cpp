/*
 * Runs the delegates of two lists, each in the order of adding.
 */
#include "game/BaseHot/Actors/MainManager.h"

namespace Logic {

std::unique_ptr<MainManager> MainManager::Instance;

namespace {
void CallAll(const std::vector<Engine::Delegate<void()>>& list) {
    for (size_t i = 0; i < list.size(); ++i) {
        // A copy, since a call that adds to the list may move its elements.
        const auto call = list[i];
        Engine::Guarded("main loop", call);
    }
}
}  // namespace

void MainManager::Process() {
    ++mProcessCount;
    CallAll(mProcessList);
    // Runs from 0 to 1000, then starts again.
    mTotalCount = mTotalCount >= 1000 ? 0 : mTotalCount + 1;
}

void MainManager::LateUpdate() {
    CallAll(mLateUpdateList);
}

}  // namespace Logic
