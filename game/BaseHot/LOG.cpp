/*
 * Sends log lines to the engine's log and, once LOG::Init has set a sink, to a UTF-16 text file.
 * LOG puts the number of the thread in front, then GameLog adds the time and writes the line. Show
 * leaves out both the thread and the engine's log.
 */
#include "game/BaseHot/LOG.h"

#include <cstdio>

#include "engine/Core/Date.h"
#include "engine/Core/Log.h"
#include "engine/Core/Unicode.h"

std::string GameLog::mLogFileName = "./GameRun.txt";
std::shared_ptr<Logic::tLog> LOG::msLogicLog;
std::string LOG::msInfoString = "Ver: ";

GameLog::GameLog(const std::string& path) {
    // With ".txt" anywhere in it the path is the file itself, else a folder: "logs" gives
    // "logs/GameRun.txt".
    mLogFileName =
        path.find(".txt") != std::string::npos ? path : path + (path.ends_with('/') ? "" : "/") + "GameRun.txt";
    mLogWriter.open(mLogFileName, std::ios::binary | std::ios::trunc);
    if (!mLogWriter) {
        std::printf("Error :%s can't be written\n", mLogFileName.c_str());
        return;
    }
    mLogWriter << Engine::Utf16Mark;
    Log(mLogFileName);
}

void GameLog::Log(std::string_view info) {
    const Engine::DateTime now = Engine::DateTime::LocalNow();
    const int64_t millisecond = now.Ticks() / 10000 % 1000;
    const std::string line = Engine::Format("[{0}:{1}] {2}\n", now.Text("HH:mm:ss"), millisecond, info);
    // The line is made before the lock is taken, so threads wait for each other only while
    // writing.
    std::lock_guard guard(m_lock);
    if (!mLogWriter.is_open()) return;
    mLogWriter << Engine::EncodeUtf16(line) << std::flush;
}

namespace {

std::string ThreadLine(std::string_view info) {
    static std::atomic<int> threads = 0;
    // Threads are numbered from 1 in the order of their first line here.
    thread_local const int thread = ++threads;
    return Engine::Format("T: [{0}] {1}", thread, info);
}

void ToFile(const char* prefix, const std::string& line) {
    // Without a sink the line is skipped, which for Show means that it appears nowhere.
    if (const auto sink = LOG::msLogicLog) sink->Log(prefix + line);
}

}  // namespace

void LOG::Init(const std::string& path) {
    msLogicLog = std::make_shared<GameLog>(path);
}

void LOG::log(std::string_view info) {
    const std::string line = ThreadLine(info);
    ToFile("", line);
    Engine::Log::Info(line);
}
void LOG::logWarn(std::string_view info) {
    const std::string line = ThreadLine(info);
    ToFile("Warn: ", line);
    Engine::Log::Warning(line);
}
void LOG::logError(std::string_view info) {
    const std::string line = ThreadLine(info);
    ToFile("Error: ", line);
    Engine::Log::Error(line);
}
void LOG::Show(std::string_view info) {
    ToFile("", std::string(info));
}

void LOG::DebugUI(std::string_view info, bool bAppend) {
    if (bAppend)
        msInfoString += "\r\n" + std::string(info);
    else
        msInfoString = info;
    // Logs the new info only, not the text gathered so far.
    log(info);
}
