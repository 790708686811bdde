#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/Core/Delegate.h"
#include "engine/Core/Task.h"

namespace Varnok {

// Frees what a state has left behind, before the next one begins, and reports how much memory is in use afterwards.
class MemoryClearing {
public:
    // Ends the scene, from the next frame on: the request may come from one of its objects.
    Engine::Task<> Clear();

    // Called after the scene has ended. Whoever keeps forms or assets for later drops them here.
    static Engine::Listeners<void()>& DropCaches();

    // Notes the bytes after a clearing, and tells which of all clearings so far has left most.
    std::string Report(int64_t before, int64_t after, std::string_view time);

private:
    std::vector<std::pair<std::string, int64_t>> m_Records;
};

}  // namespace Varnok
