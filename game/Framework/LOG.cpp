/*
 * Sends framework messages to two places: the file sink, once Init has set one, and the engine's
 * console. ThreadLine puts a thread number in front and ToFile adds the level for the file, while
 * Show skips both the number and the console. Init replaces the sink under the same mutex that
 * ToFile takes to fetch it.
 */
#include "game/Framework/LOG.h"

#include <cstdio>
#include <mutex>

#include "engine/Core/Log.h"

std::string GameLog::mLogFileName = "./GameRun.txt";
std::shared_ptr<Logic::tLog> LOG::msLogicLog;
std::string LOG::msInfoString = "Ver: ";

// Both logs and logs/ give logs/GameRun.txt, while run.txt is taken as it is. The chosen path is
// also the first line logged.
GameLog::GameLog(const std::string& path)
    : m_file(mLogFileName = path.find(".txt") != std::string::npos
                                ? path
                                : path + (path.ends_with('/') ? "" : "/") + "GameRun.txt") {
    if (!m_file.IsOpen()) std::printf("Error :%s can't be written\n", mLogFileName.c_str());
    Log(mLogFileName);
}

namespace {

std::string ThreadLine(std::string_view info) {
    static std::atomic<int> threads = 0;
    // Numbers threads in the order of their first message, starting with 1; a thread keeps its
    // number for life. These aren't the system's thread ids.
    thread_local const int thread = ++threads;
    return Engine::Format("T: [{0}] {1}", thread, info);
}

std::mutex s_beginning;  // of a new file, while other threads are logging

void ToFile(const char* prefix, const std::string& line) {
    std::unique_lock lock(s_beginning);
    // The copy keeps the old sink alive if Init replaces it meanwhile, so the line can be written
    // after unlocking.
    const auto sink = LOG::msLogicLog;
    lock.unlock();
    if (sink) sink->Log(prefix + line);
}

}  // namespace

void LOG::Init(const std::string& path) {
    auto file = std::make_shared<GameLog>(path);
    const std::lock_guard lock(s_beginning);
    msLogicLog = std::move(file);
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

std::string LOG::ErrorText() {
    try {
        // Rethrows the current exception to get at its text; with none under way, this would
        // terminate the program.
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "unknown error";
    }
}

void LOG::DebugUI(std::string_view info, bool bAppend) {
    if (bAppend)
        msInfoString += "\r\n" + std::string(info);
    else
        msInfoString = info;
    log(info);
}
