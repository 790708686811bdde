#pragma once

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>
#include <thread>

namespace Varnok {

// Writes lines to the log file of this run, on a thread of its own: whoever logs never waits for the disk, and lines
// keep their order.
class LogWriter {
public:
    // Opens "Log/log_{0}.txt" below the folder, {0} being the time of now to the minute. Without a file, lines are
    // dropped. The files of earlier runs go, but for the last ones.
    explicit LogWriter(const std::filesystem::path& persistentFolder);
    ~LogWriter();

    void WriteLog(std::string line);
    // Writes what is waiting and closes the file; later lines are dropped.
    void Release();

    const std::filesystem::path& File() const { return m_LogFile; }

private:
    void Run();

    std::filesystem::path m_LogFile;
    std::ofstream m_SW;
    std::mutex m_lock;
    std::condition_variable m_wake;
    std::deque<std::string> m_lines;
    bool m_released = false;
    std::thread m_thread;
};

}  // namespace Varnok
