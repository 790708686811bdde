#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Core/Task.h"
#include "game/Basics/Patch/FileTransfer.h"
#include "game/Basics/Patch/VersionComparer.h"

namespace Varnok {

// For whoever drives an update; any of them may be missing.
struct UpgradeCalls {
    Engine::Action<> Finished = {};  // once, unless a new application takes the place of this one
    std::function<void(int64_t current, int64_t total)> Progress = {};  // of all bytes
    std::function<void(int32_t current, int32_t total)> FileProgress = {};
    std::function<void(const std::string& info)> Failure = {};
    std::function<void(bool upgradeSwitch)> Switch = {};
    std::function<void(const std::string& url)> ShowPackUrl = {};  // when packages aren't fetched by themselves
    std::function<void(const std::string& packPath)> PackFinished = {};
    // The network fails. `again` goes on with the update; without this call, the game does without it.
    std::function<void(Engine::Action<> again)> Unreachable = {};
};

// Brings the cache folder to the version that the patch server offers: one file says which group of servers counts, a
// second is the fingerprint of the version file, and that lists everything else. An update arrives whole or changes
// nothing: the game goes on with what it has when the server lacks a file or has a wrong one. Main thread only.
class UpgradeManager {
public:
    // Starts a run, unless one is under way. The cache must be listed, or being listed.
    static void Initialize(UpgradeCalls calls);
    static void Exit();

    static int32_t GetCurrentFileCount() { return s_savedCount; }
    static int32_t GetTotalFileCount() { return s_totalCount; }
    static int64_t GetCurrentUpgradeSize() { return s_currentSize; }
    static int64_t GetTotalUpgradeSize() { return s_totalSize; }
    static float GetRealUpgradeProgress();
    static void DeleteOldVersionFiles();  // before a new application is installed

private:
    using Version = VersionComparer::VersionData;
    using VersionRef = std::shared_ptr<Version>;
    struct Download;
    struct Texts {
        std::string Verify, Version;
    };

    // All of these throw what keeps the update from going on.
    static Engine::Task<bool> Update(int run);  // false when a new application takes the place of this one
    static Engine::Task<Texts> DownloadVersionFile(int run);
    static Engine::Task<std::string> DownloadText(int run, std::string url, std::string what);
    static Engine::Task<> DownloadUpdateFiles(int run, VersionRef version);
    static Engine::Task<> DownloadPackFile(int run, VersionRef version);

    static Engine::FreeTask<> Run(int run);
    static Engine::Task<TransferEnd> DownloadNext(int run, std::shared_ptr<std::vector<Download>> left);
    static void Require(int run, TransferEnd end = TransferEnd::Arrived, const std::string& what = {});
    static void Count(int64_t bytes);
    static void ShowFailureInfo(const std::string& info);
    static void Finish();

    static inline UpgradeCalls s_calls;
    static inline int s_run = 0;  // what awaits something goes on only while its run is this one
    static inline bool s_isRunning = false;
    static inline int32_t s_savedCount = 0, s_totalCount = 0;
    static inline int64_t s_currentSize = 0, s_totalSize = 0;
};

}  // namespace Varnok
