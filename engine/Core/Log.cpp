/*
 * Sends each message that passes the filter to standard error first, then to the subscribers. The
 * public functions differ mainly in the kind they hand to one shared writer, which copies the
 * subscriber list under the console's lock and calls the subscribers with the lock released.
 * Exceptions become text before they take the same path, and a failed expectation enters it as an
 * error or ends the program, depending on the build.
 */
#include "engine/Core/Log.h"

#include <cstdio>
#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/Core/Stack.h"

namespace Engine {
namespace {

struct Console {
    std::mutex Lock;
    // Ordered by id, so subscribers are called in the order in which they subscribed. Shared
    // ownership keeps a callback alive while a delivery still holds it, even if it is unsubscribed
    // meanwhile.
    std::map<int, std::shared_ptr<const Log::Subscriber>> Subscribers;
    int LastSubscription = 0;
};

// Never destroyed, so that late destructors can still log.
Console& TheConsole() {
    static auto* console = new Console;
    return *console;
}

std::atomic<bool> s_enabled = true;

void Write(std::string_view message, LogKind kind) {
    if (!s_enabled && (kind == LogKind::Info || kind == LogKind::Warning)) return;
    // Indexed by LogKind, so the order here must match the enum's.
    static constexpr const char* Names[] = {"Error", "Assert", "Warning", "Info", "Exception"};
    // A string_view needn't end in a zero, so the length is passed along.
    std::fprintf(stderr, "[%s] %.*s\n", Names[static_cast<int>(kind)], static_cast<int>(message.size()),
                 message.data());

    // One flag for each thread: a subscriber that logs comes back here and stops after the print
    // above, while other threads go on delivering.
    thread_local bool delivering = false;
    if (delivering) return;
    delivering = true;
    std::vector<std::shared_ptr<const Log::Subscriber>> subscribers;
    {
        std::lock_guard guard(TheConsole().Lock);
        for (const auto& [id, subscriber] : TheConsole().Subscribers) subscribers.push_back(subscriber);
    }
    std::string stack;
    // The stack is collected only when somebody will receive it.
    if (!subscribers.empty() && (kind == LogKind::Error || kind == LogKind::Exception))
        for (const std::string& function : StackTrace(2)) stack += function + "\n";
    for (const auto& subscriber : subscribers) {
        try {
            (*subscriber)(std::string(message), stack, kind);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "[Exception] log subscriber: %s\n", error.what());
        }
    }
    delivering = false;
}

}  // namespace

void Log::Info(std::string_view message) {
    Write(message, LogKind::Info);
}
void Log::Warning(std::string_view message) {
    Write(message, LogKind::Warning);
}
void Log::Error(std::string_view message) {
    Write(message, LogKind::Error);
}

// Rethrowing is how the message is got out of an exception_ptr. A null pointer leaves `where`
// alone as the text.
void Log::Exception(std::string_view where, std::exception_ptr error) {
    std::string text(where);
    try {
        if (error) std::rethrow_exception(error);
    } catch (const std::exception& known) {
        text += ": ";
        text += known.what();
    } catch (...) {
        text += ": unknown error";
    }
    Write(text, LogKind::Exception);
}

void Log::SetEnabled(bool enabled) {
    s_enabled = enabled;
}

int Log::Subscribe(Subscriber subscriber) {
    std::lock_guard guard(TheConsole().Lock);
    const int id = ++TheConsole().LastSubscription;
    TheConsole().Subscribers[id] = std::make_shared<const Subscriber>(std::move(subscriber));
    return id;
}

// An unknown id changes nothing. A delivery that copied the list earlier can still call the
// subscriber after this returns.
void Log::Unsubscribe(int subscription) {
    std::lock_guard guard(TheConsole().Lock);
    TheConsole().Subscribers.erase(subscription);
}

bool Detail::Unexpected(const char* condition, const char* file, int line) {
    const std::string text = std::string(file) + ":" + std::to_string(line) + ": expected " + condition;
#ifdef NDEBUG
    Log::Error(text);
    return false;
#else
    std::fprintf(stderr, "%s\n", text.c_str());
    std::abort();
#endif
}

}  // namespace Engine
