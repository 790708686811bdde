#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/Core/Delegate.h"

namespace Logic {

// The main loop of the actor framework; MainRoot drives it.
class MainManager {
public:
    // Starts anew, with nothing to process.
    static void Init() { Instance = std::make_unique<MainManager>(); }
    static std::unique_ptr<MainManager> Instance;

    // Calls what is on the list, also what is added meanwhile.
    void Process();
    void LateUpdate();

    std::vector<Engine::Delegate<void()>> mProcessList, mLateUpdateList;
    uint64_t mProcessCount = 0;
    int32_t mTotalCount = 0;
};

}  // namespace Logic
