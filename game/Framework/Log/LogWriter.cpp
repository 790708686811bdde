/*
 * Collects log lines from any thread in a queue and writes them to a file on one thread of its
 * own. WriteLog, Release and Run share the queue and the m_released flag under m_lock. Release
 * sets the flag, wakes the thread and waits until it has written the rest.
 */
#include "game/Framework/Log/LogWriter.h"

#include <cstdio>

#include "engine/Core/Date.h"
#include "engine/Core/Format.h"
#include "engine/Files/Files.h"

namespace Varnok {
namespace {

// Their names tell the time, so the oldest come first.
void RemoveOldLogs(const std::filesystem::path& folder) {
    constexpr size_t Kept = 20;
    std::vector<std::string> logs = Engine::Files::List(folder, false);
    std::erase_if(logs, [](const std::string& name) { return !name.starts_with("log_"); });
    std::error_code inUse;
    // Adding on the left avoids an unsigned underflow with fewer than 20 files; with 23, the first
    // three go. A file that can't be removed is passed over.
    for (size_t i = 0; i + Kept < logs.size(); ++i) std::filesystem::remove(folder / logs[i], inUse);
}

}  // namespace

LogWriter::LogWriter(const std::filesystem::path& persistentFolder) {
    const std::filesystem::path folder = persistentFolder / "Log";
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    RemoveOldLogs(folder);
    m_LogFile = folder / Engine::Format("log_{0}.txt", Engine::DateTime::LocalNow().Text("yyyyMMdd_HHmm"));
    // The name is exact only to the minute, so a second run within it adds to the same file.
    m_SW.open(m_LogFile, std::ios::app);
    if (!m_SW) {
        // Not through the log console, which would come back here.
        std::fprintf(stderr, "The log file %s can't be opened; this run writes none.\n", m_LogFile.c_str());
        m_released = true;
        return;
    }
    m_thread = std::thread([this] { Run(); });
}

LogWriter::~LogWriter() {
    Release();
}

void LogWriter::WriteLog(std::string line) {
    {
        std::lock_guard guard(m_lock);
        if (m_released) return;
        m_lines.push_back(std::move(line));
    }
    m_wake.notify_one();
}

void LogWriter::Release() {
    {
        std::lock_guard guard(m_lock);
        m_released = true;
    }
    m_wake.notify_one();
    // Not joinable when the file failed to open or an earlier call has already joined, so the
    // destructor may call this again.
    if (m_thread.joinable()) m_thread.join();
}

void LogWriter::Run() {
    std::deque<std::string> lines;
    for (bool last = false; !last;) {
        {
            std::unique_lock guard(m_lock);
            m_wake.wait(guard, [this] { return m_released || !m_lines.empty(); });
            lines.swap(m_lines);
            // Read under the same lock that took the lines: WriteLog refuses lines once the flag
            // is set, so this batch is the last.
            last = m_released;
        }
        // Written without the lock, so others can go on queueing during a slow write.
        for (const std::string& line : lines) m_SW << line << '\n';
        lines.clear();
        m_SW.flush();
        if (!m_SW) {
            std::fprintf(stderr, "Lines are lost: the log file %s can't be written.\n", m_LogFile.c_str());
            // A failed stream ignores further output until its state is cleared; this gives the
            // next batch a new chance.
            m_SW.clear();
        }
    }
    m_SW.close();
}

}  // namespace Varnok
