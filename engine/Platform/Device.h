#pragma once

#include <cstdint>
#include <string>
#include <vector>

// What the program and the machine that it runs on say about themselves. For the main thread. What else a device can do
// goes through Services; quitting, the window and its size belong to Application.
namespace Engine::Device {

struct Identity {
    std::string Name;        // as players read it
    std::string Version;     // "1.0.0"
    std::string Identifier;  // "com.example.game"
};
// Filled in by the program's main.
Identity& Program();

// Random, and the same as long as the persistent folder lives.
std::string Id();
std::string Name();
uint64_t MemoryInUse();  // bytes

// A web address for the player to look at. It is recorded as a Device call "OpenAddress", and handed to the system's
// browser only after the switch below.
void OpenAddress(const std::string& address);
void UseBrowser(bool enabled);

struct LocaleList {
    std::vector<std::string> Names = {"zh-CN", "en"};
    size_t Selected = 0;
    // False, and nothing changes, when there is no such locale.
    bool Select(size_t index);
};
LocaleList& Locales();

}  // namespace Engine::Device
