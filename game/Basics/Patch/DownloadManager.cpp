#include "game/Basics/Patch/DownloadManager.h"

#include <filesystem>

#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Patch/FileTransfer.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void DownloadManager::CheckDownLoadList() {
    if (!std::exchange(m_isRunning, true)) Run();
}

DownloadManager::TaskRef DownloadManager::GetTask(const std::string& url) const {
    const auto found = std::ranges::find(tasks, url, [](const TaskRef& task) { return task->Url; });
    return found == tasks.end() ? nullptr : *found;
}

void DownloadManager::Tell(const DownloadTask& task) const {
    if (!TaskProgress) return;
    const auto finished = std::ranges::count_if(tasks, [](const TaskRef& one) { return one->isFinished; });
    TaskProgress(static_cast<int32_t>(tasks.size()), static_cast<int32_t>(finished),
                 FileUtils::GetFilename(task.Filename));
}

Engine::FreeTask<> DownloadManager::Run() {
    for (size_t i = 0; i < tasks.size(); ++i) {
        const TaskRef task = tasks[i];
        if (task->isFinished) continue;
        const auto progress = [this, task](int64_t received, int64_t total) {
            if (task->TotalProgress) task->TotalProgress(static_cast<int32_t>(received * 100 / total), total, received);
            Tell(*task);
        };
        const auto receiving =
            Receive({.Url = task->Url, .File = task->Filename, .MD5 = task->MD5, .Progress = progress});
        const TransferEnd end = co_await receiving;
        if (end != TransferEnd::Arrived) {
            LogManager::Error(task->Url + " Download Fail");
            m_isRunning = false;
            if (task->Error) task->Error();
            co_return;
        }
        task->isFinished = true;
        if (FileDecompress) FileDecompress(true);
        if (task->Finished) task->Finished();
        if (FileDecompress) FileDecompress(false);
    }
    tasks.clear();
    m_isRunning = false;
    if (const auto finished = std::exchange(AllDownloadFinished, nullptr)) finished();
}

Engine::Task<bool> DownloadManager::DownloadFile(std::string url, std::string localFile, std::string bakFile) {
    std::error_code missing;
    std::filesystem::rename(localFile, bakFile, missing);
    const auto receiving = Receive({.Url = url, .File = localFile});
    const bool hasArrived = co_await receiving == TransferEnd::Arrived;
    if (!hasArrived) FileUtils::DeleteFile(localFile);
    if (!hasArrived && !missing) std::filesystem::rename(bakFile, localFile);
    FileUtils::DeleteFile(bakFile);
    co_return hasArrived;
}

}  // namespace Varnok
