#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/Core/Delegate.h"
#include "engine/Core/Task.h"

// The running program and the device that it runs on. For the main thread. What else a device can do goes through
// Services.
namespace Engine::Platform {

struct Identity {
    std::string Name;        // as players read it
    std::string Version;     // "1.0.0"
    std::string Identifier;  // "com.example.game"
};
// Filled in by the program's main.
Identity& Program();

// Called when the game quits, before anything has been taken down.
Listeners<void()>& Quitting();
// Calls the hooks above, saves the preferences, and lets the frame loop end after this frame. Works once.
void Quit();
bool HasQuit();
void ForgetQuit();  // for tests, which quit more than once

// A web address, or a page of the content folder (.html), for the player to look at. It is recorded as Device
// "OpenAddress", and handed to the system's browser only after the switch below. `failed` runs when none opens it.
void OpenAddress(const std::string& address, Action<> failed = {});
void UseBrowser(bool enabled);

// Random, and the same as long as the persistent folder lives.
std::string DeviceId();
std::string DeviceName();
uint64_t MemoryInUse();  // bytes

// The size is the window's to tell; the rest is the game's to ask for.
struct Screen {
    struct Resolution {
        int Width, Height;
        bool FullScreen;
    };
    int Width = 1280, Height = 720;
    std::optional<Resolution> Requested;  // the window takes it and clears it
    int TargetFrameRate = -1;             // -1 leaves it to the display
    int VerticalSync = 1;                 // refreshes of the display for each frame; 0 doesn't wait for them
};
Screen& TheScreen();

struct LocaleList {
    std::vector<std::string> Names = {"zh-CN", "en"};
    size_t Selected = 0;
    // False, and nothing changes, when there is no such locale.
    bool Select(size_t index);
};
LocaleList& Locales();

}  // namespace Engine::Platform
