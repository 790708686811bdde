#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

#include "engine/Core/Enum.h"
#include "engine/Core/Format.h"

namespace Varnok {

// What silences the log, as the local switch file names it.
ENGINE_ENUM(LogHideMode, int32_t, None = 0, Debug = 1, Info = 2, Warning = 3, Error = 4)

// The logger of the game. Lines go to the console and to the log file of this run; any thread may write. A level that
// the mask leaves out costs nothing, not even its formatting.
class LogManager {
public:
    ENGINE_NESTED_ENUM(LogLevel, int32_t, NONE = 0, DEBUG = 1, INFO = 2, WARNING = 4, ERROR = 8, EXCEPT = 16,
                       CRITICAL = 32)

    // A message, and the place that logs it. Takes everything that has a text form.
    struct Message {
        template <class T>
        requires Engine::HasText<T> || std::convertible_to<const T&, std::string_view> Message(
            const T& text, std::source_location where = std::source_location::current())
            : Where(where) {
            if constexpr (std::convertible_to<const T&, std::string_view>)
                Text = std::string_view(text);
            else
                Text = ToText(text);
        }
        std::string Text;
        std::source_location Where;
    };
    struct Pattern {
        Pattern(const char* text, std::source_location where = std::source_location::current())
            : Text(text), Where(where) {}
        Pattern(std::string_view text, std::source_location where = std::source_location::current())
            : Text(text), Where(where) {}
        Pattern(const std::string& text, std::source_location where = std::source_location::current())
            : Text(text), Where(where) {}
        std::string_view Text;
        std::source_location Where;
    };

    // showStack adds the caller, and for errors the call stack.
    static void Debug(const Message& message, bool showStack = true);
    static void Info(const Message& message, bool showStack = true);  // whatever the mask holds
    static void Warning(const Message& message, bool showStack = true);
    static void Error(const Message& message, bool showStack = true);
    static void Critical(const Message& message, bool showStack = true);
    static void Except(const std::exception& e, std::string_view message = {});

    template <class... A>
    static void FormatDebug(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::DEBUG)) Debug(Fill(format, args...));
    }
    template <class... A>
    static void FormatInfo(const Pattern& format, const A&... args) {
        Info(Fill(format, args...));
    }
    template <class... A>
    static void FormatWarning(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::WARNING)) Warning(Fill(format, args...));
    }
    template <class... A>
    static void FormatError(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::ERROR)) Error(Fill(format, args...));
    }
    template <class... A>
    static void FormatCritical(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::CRITICAL)) Critical(Fill(format, args...));
    }
    template <class... A>
    static void FormatExcept(const std::exception& e, const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::EXCEPT)) Except(e, Fill(format, args...).Text);
    }

    // For scripts.
    template <class... A>
    static void LuaDebug(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::DEBUG)) Debug(Lua(format, args...), false);
    }
    template <class... A>
    static void LuaInfo(const Pattern& format, const A&... args) {
        Info(Lua(format, args...), false);
    }
    template <class... A>
    static void LuaWarning(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::WARNING)) Warning(Lua(format, args...), false);
    }
    template <class... A>
    static void LuaError(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::ERROR)) Error(Lua(format, args...));
    }
    template <class... A>
    static void LuaCritical(const Pattern& format, const A&... args) {
        if (IsShown(LogLevel::CRITICAL)) Critical(Lua(format, args...));
    }

    // One record with the time in front, to the file only.
    static void Log(std::string_view message);

    // ERROR, EXCEPT and CRITICAL at first.
    static LogLevel currentLogLevels;
    static bool IsShown(LogLevel level) { return (static_cast<int>(currentLogLevels) & static_cast<int>(level)) != 0; }
    static void LevelShowAll() {}
    static void LevelHideDebug() {}
    static void LevelHideInfo() {}
    static void LevelHideWarning();
    static void LevelHideError();
    static void ShowEngineLogger();
    static void HideEngineLogger();
    static void ShowEverything();  // for the rest of the run, whatever the switch file hides
    static void HideLog(LogHideMode mode);
    static void HideLog(std::string_view mode);  // a word of the switch file; others change nothing
    static std::string ConvertHideMode(LogHideMode mode);
    static LogHideMode ConvertHideMode(std::string_view mode);

    // Writes what is waiting and closes the file for the rest of the run.
    static void Release();
    static void UploadLogFile() { Release(); }

private:
    template <class... A>
    static Message Fill(const Pattern& format, const A&... args) {
        // Without arguments the text is no pattern: it may hold braces.
        if constexpr (sizeof...(A) == 0)
            return {format.Text, format.Where};
        else
            return {Engine::Format(format.Text, args...), format.Where};
    }
    template <class... A>
    static Message Lua(const Pattern& format, const A&... args) {
        Message message = Fill(format, args...);
        message.Text.insert(0, "[Lua]");
        return message;
    }
};

}  // namespace Varnok
