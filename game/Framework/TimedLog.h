#pragma once

#include <fstream>
#include <mutex>
#include <string>
#include <string_view>

// A log file in UTF-16 that a run starts afresh. Each line begins with the time of day and is on the disk when Write
// returns. Any thread may write; without a file, lines are dropped.
class TimedLog {
public:
    explicit TimedLog(const std::string& path);
    bool IsOpen() const { return m_file.is_open(); }
    void Write(std::string_view text);

private:
    std::mutex m_lock;
    std::ofstream m_file;
};
