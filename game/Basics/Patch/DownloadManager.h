#pragma once
// In reserve: for files that are fetched one by one; updates come by Startup/AssetUpdate.cpp.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Task.h"
#include "game/Basics/Containers/Singleton.h"

namespace Varnok {

// A file to fetch. Its address names it in the list.
struct DownloadTask {
    bool isFinished = false;
    std::string Url, Filename, MD5;
    std::function<void(int32_t percent, int64_t total, int64_t received)> TotalProgress;
    Engine::Action<> Finished;
    Engine::Action<> Error;
};

// Fetches a list of files, one after the other, as FileTransfer.h describes. Main thread only.
class DownloadManager : public Singleton<DownloadManager> {
public:
    using TaskRef = std::shared_ptr<DownloadTask>;

    std::vector<TaskRef> tasks;
    std::function<void(int32_t tasks, int32_t finished, const std::string& file)> TaskProgress;
    Engine::Action<> AllDownloadFinished;             // once
    std::function<void(bool begins)> FileDecompress;  // around the call that a file is there

    // Begins with the first one that isn't finished. A file that can't be had ends the round until the next call.
    void CheckDownLoadList();
    bool ContainTask(const std::string& url) const { return GetTask(url) != nullptr; }
    TaskRef GetTask(const std::string& url) const;

    // The old file comes back when the new one can't be had.
    static Engine::Task<bool> DownloadFile(std::string url, std::string localFile, std::string bakFile);

private:
    Engine::FreeTask<> Run();
    void Tell(const DownloadTask& task) const;
    bool m_isRunning = false;
};

}  // namespace Varnok
