#include "engine/Platform/Platform.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/Assets/Content.h"
#include "engine/Core/Codecs.h"
#include "engine/Core/Random.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Platform/Services.h"

namespace Engine {
namespace {

bool s_hasQuit = false;
bool s_useBrowser = false;

void StartBrowser(const std::string& address) {
    std::string program = "xdg-open", argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    pid_t process;
    if (const int error = posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ)) {
        Log::Warning("No browser opens " + address + ": " + std::strerror(error));
        return;
    }
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
}

}  // namespace

Platform::Identity& Platform::Program() {
    static Identity identity;
    return identity;
}

Listeners<void()>& Platform::Quitting() {
    static Listeners<void()> hooks;
    return hooks;
}

void Platform::Quit() {
    if (std::exchange(s_hasQuit, true)) return;
    Quitting().Fire();
    Preferences::Current().Flush();
}

bool Platform::HasQuit() {
    return s_hasQuit;
}

void Platform::ForgetQuit() {
    s_hasQuit = false;
}

void Platform::OpenAddress(const std::string& address) {
    Services::Call({Service::Device, "OpenAddress", {address}});
    if (!s_useBrowser) return;
    // Other schemes could start any program that is registered for them.
    if (address.starts_with("https://") || address.starts_with("http://")) return StartBrowser(address);
    // The game brings some pages along, in its content folder.
    const auto page = address.ends_with(".html") ? Content::Find(address) : std::nullopt;
    if (page) StartBrowser(std::filesystem::absolute(*page));
}

void Platform::UseBrowser(bool enabled) {
    s_useBrowser = enabled;
}

std::string Platform::DeviceId() {
    const std::filesystem::path path = Files::PersistentFolder() / "DeviceId";
    std::string id;
    Files::Load(path, [&](const std::string& content) {
        if (content.size() != 32) throw std::runtime_error("it isn't an id");
        id = content;
    });
    if (id.empty()) {
        for (int i = 0; i < 4; ++i) {
            const uint32_t seed = RandomSeed();
            id += Hex({reinterpret_cast<const char*>(&seed), sizeof seed});
        }
        Guarded("device id", [&] { Files::Save(path, id, Files::Access::Owner); });
    }
    // Whoever knows it can enter as this player. Earlier versions left it open to everybody.
    std::error_code missing;
    std::filesystem::permissions(path, std::filesystem::perms(0600), missing);
    return id;
}

std::string Platform::DeviceName() {
    char name[256] = {};
    gethostname(name, sizeof name - 1);
    return name;
}

uint64_t Platform::MemoryInUse() {
    uint64_t total = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> total >> resident;
    return resident * static_cast<uint64_t>(sysconf(_SC_PAGESIZE));
}

Platform::Screen& Platform::TheScreen() {
    static Screen screen;
    return screen;
}

bool Platform::LocaleList::Select(size_t index) {
    if (index >= Names.size()) return false;
    Selected = index;
    return true;
}

Platform::LocaleList& Platform::Locales() {
    static LocaleList locales;
    return locales;
}

}  // namespace Engine
