/*
 * Filters log messages by a level mask, passes the remaining ones to the engine's console and
 * writes them, with time and tag, through one shared LogWriter. Creating that writer also
 * subscribes to the console, so errors logged elsewhere in the program land in the same file.
 * HideLog turns the words of the switch file into changes of the mask and the console, unless
 * ShowEverything came before. After Release nothing more reaches the file.
 */
#include "game/Framework/Log/LogManager.h"

#include "engine/Core/Date.h"
#include "engine/Core/Log.h"
#include "engine/Core/Stack.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Folders.h"
#include "game/Framework/Log/LogWriter.h"

namespace Varnok {
namespace {

using Level = LogManager::LogLevel;

bool s_showsEverything = false;

// Errors that others write to the console go into the file too, whatever the mask says.
void CopyConsole(const std::string& message, const std::string& stack, Engine::LogKind kind) {
    const Level level = kind == Engine::LogKind::Error       ? Level::ERROR
                        : kind == Engine::LogKind::Warning   ? Level::WARNING
                        : kind == Engine::LogKind::Exception ? Level::EXCEPT
                                                             : Level::NONE;
    if (level == Level::NONE || (level == Level::WARNING && !LogManager::IsShown(level))) return;
    // Log writes to the file only, so the copy doesn't set off another console message.
    LogManager::Log(Engine::Format("[Sys_{0}]{1}\n{2}", level, message, stack));
}

// The first call opens the file and subscribes; console errors from before it aren't copied.
LogWriter& Writer() {
    // Never destroyed: late destructors may still log.
    static LogWriter* writer = [] {
        auto* created = new LogWriter(Engine::Files::PersistentFolder());
        Engine::Log::Subscribe(CopyConsole);
        return created;
    }();
    return *writer;
}

// "void Varnok::Grid::Fill(int)" gives "Grid.Fill(): ".
std::string Caller(const std::source_location& where) {
    // Cut at the parenthesis and after the last space, the example leaves Varnok::Grid::Fill,
    // whose last two parts give Grid and Fill. Without a space, npos + 1 is 0 and nothing is cut.
    // A name without any :: gives just itself, as in main(): with no owner.
    std::string_view name = where.function_name();
    name = name.substr(0, name.find('('));
    name.remove_prefix(name.rfind(' ') + 1);
    const size_t method = name.rfind("::");
    if (method == std::string_view::npos) return Engine::Format("{0}(): ", name);
    const std::string_view owner = name.substr(0, method);
    const size_t type = owner.rfind("::");
    return Engine::Format("{0}.{1}(): ", type == std::string_view::npos ? owner : owner.substr(type + 2),
                          name.substr(method + 2));
}

std::string Stack() {
    std::string lines;
    for (const std::string& function : Engine::StackTrace(2))
        if (function.find("LogManager::") == std::string::npos) lines += function + "\n";
    return lines;
}

std::string Line(const char* tag, const LogManager::Message& message, bool showStack) {
    return tag + (showStack ? Caller(message.Where) : std::string()) + message.Text;
}

}  // namespace

// 56 is 8 + 16 + 32: ERROR, EXCEPT and CRITICAL pass, WARNING (4) and DEBUG (1) don't. The INFO
// bit is clear too, but Info doesn't ask for it.
LogManager::LogLevel LogManager::currentLogLevels = LogLevel(56);

void LogManager::Log(std::string_view message) {
    Writer().WriteLog(Engine::DateTime::LocalNow().Text("yyyy-MM-dd HH:mm:ss") + std::string(message));
}

void LogManager::Debug(const Message& message, bool showStack) {
    if (!IsShown(LogLevel::DEBUG)) return;
    Engine::Log::Info(message.Text);
    Log(Line("[Debug]", message, showStack));
}
void LogManager::Info(const Message& message, bool showStack) {
    Engine::Log::Info(message.Text);
    Log(Line("[Info]", message, showStack));
}
void LogManager::Warning(const Message& message, bool showStack) {
    if (!IsShown(LogLevel::WARNING)) return;
    Engine::Log::Warning(message.Text);
    Log(Line("[Warning]", message, showStack));
}
void LogManager::Error(const Message& message, bool showStack) {
    if (!IsShown(LogLevel::ERROR)) return;
    Writer();  // the console copy needs it
    Engine::Log::Error(message.Text);
    Log("[Error]" + message.Text + "\n" + (showStack ? Stack() : std::string()));
}
void LogManager::Critical(const Message& message, bool showStack) {
    if (!IsShown(LogLevel::CRITICAL)) return;
    Writer();
    Engine::Log::Error(message.Text);
    Log("[Critical]" + message.Text + "\n" + (showStack ? Stack() : std::string()));
}
void LogManager::Except(const std::exception& e, std::string_view message) {
    if (!IsShown(LogLevel::EXCEPT)) return;
    Writer();
    // The console gets a new runtime_error that carries only the text of e, not its type.
    Engine::Log::Exception(message.empty() ? std::string_view("exception") : message,
                           std::make_exception_ptr(std::runtime_error(e.what())));
    Log("[Except]" + (message.empty() ? std::string() : std::string(message) + "\n") + e.what() + Stack());
}

void LogManager::LevelHideWarning() {
    currentLogLevels = LogLevel(56);
}
void LogManager::LevelHideError() {
    // 48 is 16 + 32, so only EXCEPT and CRITICAL are left.
    currentLogLevels = LogLevel(48);
}
void LogManager::ShowEngineLogger() {
    Engine::Log::SetEnabled(true);
}
void LogManager::HideEngineLogger() {
    Engine::Log::SetEnabled(false);
}

void LogManager::ShowEverything() {
    // Nothing resets this flag, so later calls of HideLog have no effect; the LevelHide methods
    // still change the mask.
    s_showsEverything = true;
    currentLogLevels = LogLevel(63);
    ShowEngineLogger();
}

// Info silences the console and leaves the mask alone; Warning and Error also set the mask to 56
// or 48. Debug does the reverse and turns the console on, without touching the mask.
void LogManager::HideLog(LogHideMode mode) {
    if (s_showsEverything) return;
    switch (mode) {
        case LogHideMode::None: return;
        case LogHideMode::Debug: return ShowEngineLogger();
        case LogHideMode::Info: break;
        case LogHideMode::Warning: LevelHideWarning(); break;
        case LogHideMode::Error: LevelHideError(); break;
        default: return;
    }
    HideEngineLogger();
}
void LogManager::HideLog(std::string_view mode) {
    HideLog(ConvertHideMode(mode));
}

std::string LogManager::ConvertHideMode(LogHideMode mode) {
    const std::string_view name = EnumNamesOf(mode).Name(static_cast<int64_t>(mode));
    return name.empty() || mode == LogHideMode::None ? "none" : "hide" + Engine::ToLower(name);
}
LogHideMode LogManager::ConvertHideMode(std::string_view mode) {
    // Compares with the words that the other overload makes, so both directions agree: HideError,
    // in any case and with blanks around it, gives Error.
    const std::string word = Engine::ToLower(Engine::Trim(mode));
    for (const LogHideMode known : {LogHideMode::Debug, LogHideMode::Info, LogHideMode::Warning, LogHideMode::Error})
        if (word == ConvertHideMode(known)) return known;
    return LogHideMode::None;
}

void LogManager::Release() {
    // If nothing has used the writer yet, this creates it, and with it the file, before closing
    // it.
    Writer().Release();
}

}  // namespace Varnok
