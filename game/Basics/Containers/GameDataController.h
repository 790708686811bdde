#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/Core/Task.h"
#include "engine/Scene/Component.h"

namespace Varnok::Data {

// Loads many tables: at once, or one in each frame. Main thread only.
class DataController {
public:
    // A table's DataTable::Prepare.
    using Table = Engine::Action<> (*)();
    using Progress = std::function<void(int32_t loaded, int32_t total)>;
    using Finished = Engine::Action<>;

    static void LoadDataSync(std::span<const Table> types);
    // Ends with its host. Nothing at all happens without one.
    static void LoadDataAsync(const Engine::Ref<Engine::Component>& host, std::vector<Table> types, Progress progress,
                              Finished finished);
};

// The tables that are found by number. All but the first load themselves when they are first asked.
class GameDataController {
public:
    static void Initialize(const Engine::Ref<Engine::Component>& host, DataController::Progress progress,
                           DataController::Finished finished);
    // All others.
    static void LoadSecond(const Engine::Ref<Engine::Component>& host, DataController::Progress progress,
                           DataController::Finished finished);
    static void LoadThread();
    // The same from a thread of the background.
    static void InitThread();
};

}  // namespace Varnok::Data
