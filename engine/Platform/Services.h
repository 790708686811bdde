#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <vector>

#include "engine/Core/Enum.h"

namespace Engine {

// What lies outside the game. Device also takes platform calls by method name, and what has no effect on a PC:
// vibration, orientation, sleep time, restart.
ENGINE_ENUM(Service, int32_t, Device, CrashReporter, Packaging, LogIn, Payment, Advert, WebView, Store)

struct ServiceCall {
    using Values = std::vector<std::string>;

    Service To = Service::Device;
    std::string Method;
    Values Arguments = {};
    // Always callable. The service answers when it likes, on a thread of its own liking, several times or never.
    std::function<void(Values result)> Answer = [](const Values&) {};
};

// One door to all services. What passes is recorded; who provides a method decides what comes back: the bridge to a
// real service, a stand-in, or a test's script. Calls that nobody provides are recorded and never answered.
namespace Services {

// False when nobody provides the method, so that no answer will come.
bool Call(ServiceCall call);
bool IsProvided(Service service, const std::string& method);

struct Timing {
    std::chrono::milliseconds Delay = {};
    int Times = 1;
    bool OnOtherThread = false;  // else on the main thread, at the hand-over of a frame
};
using Provider = std::function<void(const ServiceCall& call)>;
// Takes the place of an earlier provider of the method.
void Provide(Service service, const std::string& method, Provider provider, Timing timing = {});

// The latest calls, oldest first.
std::vector<ServiceCall> Recorded();
// Forgets providers and recorded calls, and waits for providers that are at work. Delayed answers don't come any more.
void Reset();

}  // namespace Services
}  // namespace Engine
