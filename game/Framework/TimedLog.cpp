/*
 * Stamps each line with the local time of day and writes it as UTF-16 under a lock.
 */
#include "game/Framework/TimedLog.h"

#include "engine/Core/Date.h"
#include "engine/Core/Format.h"
#include "engine/Core/Unicode.h"

TimedLog::TimedLog(const std::string& path) : m_file(path, std::ios::binary | std::ios::trunc) {
    if (IsOpen()) m_file << Engine::Utf16Mark;
}

void TimedLog::Write(std::string_view text) {
    const Engine::DateTime now = Engine::DateTime::LocalNow();
    // The code counts 10000 ticks to a millisecond: 12345678 ticks give 1234, and the remainder
    // 234 is printed.
    const int64_t millisecond = now.Ticks() / 10000 % 1000;
    const std::string line = Engine::Format("[{0}:{1}] {2}\n", now.Text("HH:mm:ss"), millisecond, text);
    std::lock_guard guard(m_lock);
    if (IsOpen()) m_file << Engine::EncodeUtf16(line) << std::flush;
}
