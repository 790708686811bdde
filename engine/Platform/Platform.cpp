#include "engine/Platform/Platform.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "engine/Assets/Content.h"
#include "engine/Core/Codecs.h"
#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Platform/Services.h"

namespace Engine {
namespace {

bool s_hasQuit = false;
bool s_useBrowser = false;

// The browser may outlive the game. So it keeps none of its files and sockets, or the server's port would stay in use,
// and a terminal that ends the game doesn't end it.
int Spawn(const std::string& address, pid_t& process) {
    std::string program = "xdg-open", argument = address;
    char* const arguments[] = {program.data(), argument.data(), nullptr};
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    const int error = posix_spawnp(&process, program.c_str(), &files, &attributes, arguments, environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    return error;
}

FreeTask<> StartBrowser(std::string address, Action<> failed) {
    pid_t process;
    if (const int error = Spawn(address, process)) {
        Log::Warning("No browser opens " + address + ": " + std::strerror(error));
        failed();
        co_return;
    }
    // It may last as long as the browser, whose end says nothing about the page any more.
    constexpr double Opening = 10;  // seconds
    const double start = Time::Real();
    int status = 0;
    const auto ended = Tasks::Until([&status, process] { return waitpid(process, &status, WNOHANG) != 0; });
    co_await ended;
    if (status != 0 && Time::Real() < start + Opening) failed();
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

void Platform::OpenAddress(const std::string& address, Action<> failed) {
    Services::Call({Service::Device, "OpenAddress", {address}});
    if (!s_useBrowser) return;
    // Other schemes could start any program that is registered for them.
    if (address.starts_with("https://") || address.starts_with("http://")) {
        StartBrowser(address, std::move(failed));
        return;
    }
    // The game brings some pages along, in its content folder.
    const auto page = address.ends_with(".html") ? Content::Find(address) : std::nullopt;
    if (page) StartBrowser(std::filesystem::absolute(*page), std::move(failed));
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
