#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/Core/Format.h"
#include "game/Framework/TimedLog.h"

namespace Logic {

// Where the framework's log lines go beside the console.
class tLog {
public:
    virtual ~tLog() = default;
    virtual void Log(std::string_view info) = 0;
};

}  // namespace Logic

// The file of this run, "GameRun.txt".
class GameLog : public Logic::tLog {
public:
    // A folder, or a path that holds ".txt" and names the file itself. Without a file, lines are dropped.
    explicit GameLog(const std::string& path);
    void Log(std::string_view info) override { m_file.Write(info); }
    static void sendLog(std::string_view) {}

    static std::string mLogFileName;  // of the newest one

private:
    TimedLog m_file;
};

// The logger of the actor framework and of its data classes, for occasional messages: each line names its thread and is
// written at once. Before Init it reaches the console only.
class LOG {
public:
    static void Init(const std::string& path);
    static void log(std::string_view info);
    static void logWarn(std::string_view info);
    static void logError(std::string_view info);
    template <class... A>
    static void LogFormat(std::string_view info, const A&... param) {
        log(Engine::Format(info, param...));
    }
    // To the file only, as it is.
    static void Show(std::string_view info);
    static void Write(std::string_view info) { Show(info); }
    static void DebugUI(std::string_view info, bool bAppend);
    static void CheckThread() {}
    // What the exception under way says. Only inside of a catch block.
    static std::string ErrorText();

    static std::shared_ptr<Logic::tLog> msLogicLog;
    static std::string msInfoString;
};
