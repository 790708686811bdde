#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

enum class LogKind { Error, Assert, Warning, Info, Exception };

// The log console: every message goes to standard error and to the subscribers, from any thread.
namespace Log {

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);
// The message of the exception, with `where` in front: the one place where unexpected errors end up.
void Exception(std::string_view where, std::exception_ptr error = std::current_exception());

// While it is off, only errors come through.
void SetEnabled(bool enabled);

// The stack holds the calls that led to an error or exception, one a line, and is empty for other messages.
using Subscriber = std::function<void(const std::string& message, const std::string& stack, LogKind kind)>;
// Subscribers may log themselves: what they write goes to standard error only, so that none feeds itself.
int Subscribe(Subscriber subscriber);
void Unsubscribe(int subscription);

}  // namespace Log

// Runs a hook or callback; an error is logged and goes no further.
template <class F>
bool Guarded(std::string_view where, F&& call) {
    try {
        call();
        return true;
    } catch (...) {
        Log::Exception(where);
        return false;
    }
}

}  // namespace Engine

// What the code relies on. A debug build stops; a release build logs, and the caller refuses the request harmlessly:
//     if (!ENGINE_EXPECT(index < count)) return;
#define ENGINE_EXPECT(condition) ((condition) || ::Engine::Detail::Unexpected(#condition, __FILE__, __LINE__))

namespace Engine::Detail {
bool Unexpected(const char* condition, const char* file, int line);
}
