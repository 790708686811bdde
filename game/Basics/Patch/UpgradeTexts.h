#pragma once

#include <functional>
#include <string>

#include "engine/Core/Task.h"

namespace Varnok {

// Data files that the server may replace without a new version. They go to "Json/" in the cache folder, where they
// count before those that the game came with; a file that can't be had, or isn't JSON, changes nothing.
class UpgradeJsonManager {
public:
    using Progress = std::function<void(int64_t current, int64_t total)>;
    static void Initialize(Engine::Action<> finished, Progress progress = {});
    static void Exit() { ++s_run; }
    static std::string GetJsonUpgradeUrl();

private:
    static Engine::FreeTask<> Run(int run, Engine::Action<> finished, Progress progress);
    static inline int s_run = 0;
};

// The switches that the server sets for everybody, a character each: see SystemParameter.
class UpgradeParameterManager {
public:
    // `finished` comes in any case, unless there is no address.
    static Engine::FreeTask<> Initialize(Engine::Action<> finished = {});
    static std::string GetParameterUpgradeUrl();
};

}  // namespace Varnok
