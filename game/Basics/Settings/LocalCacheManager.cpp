/*
 * Lists the cache folder on a thread, sorts the paths into families by their beginnings, and notes
 * hash and size of those worth comparing. The thread fills s_listing and then raises s_filled;
 * lookups and deletions test that flag first and find or do nothing until it is up. Refilling and
 * clearing wait for the thread before they touch the listing. Apart from that, the server file of
 * a local game is written here from the packaged one, in the form that SystemConfig reads.
 */
#include "game/Basics/Settings/LocalCacheManager.h"

#include <map>
#include <thread>

#include "engine/Core/Log.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Files.h"
#include "game/Basics/Assets/Bundles/BundleManifest.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Framework/GameCommon.h"

namespace Varnok {
namespace {

constexpr std::string_view ManifestEnd = ".manifest";

// The kinds of files, by the beginnings of their paths. Only resources, and what belongs to none, are worth a hash.
enum Family { Bundles, Logs, Patch, Json, Line, Families };
// In the order of Family, since FamilyOf uses the index as the family. Only the beginning counts
// and the first match wins, so "logo.png" would be among the logs.
constexpr const char* Beginnings[] = {"assets", "log", "patch", "json", "line"};

struct Listing {
    std::map<std::string, LocalCacheManager::FileData> Files;
    std::vector<std::string> Members[Families];
};
Listing s_listing;
std::atomic<bool> s_filled = false;
// Declared last, so that it is destroyed first: its destructor joins, and the thread never writes
// to a listing that is already gone.
std::jthread s_thread;

// A path shorter than the beginning is compared whole and doesn't match.
bool StartsWith(std::string_view path, std::string_view beginning) {
    return Engine::EqualsIgnoringCase(path.substr(0, beginning.size()), beginning);
}

int FamilyOf(std::string_view path) {
    int family = 0;
    while (family < Families && !StartsWith(path, Beginnings[family])) ++family;
    return family;
}

// No value means a bundle whose hash can't be found, and Fill leaves it out. An empty hash is a
// valid answer: a manifest gets one, as it is listed for its size only.
std::optional<std::string> HashOf(const std::string& path, const std::string& file) {
    if (FamilyOf(path) != Bundles) return GameCommon::MakeMD5(Engine::Files::Read(file).value_or(""));
    if (path.ends_with(ManifestEnd)) return std::string();
    return ManifestUtils::FindAssetBundleHash(file);
}

void Fill(const std::string& folder) {
    for (const std::string& path : Engine::Files::List(folder)) {
        const int family = FamilyOf(path);
        if (family < Families) s_listing.Members[family].push_back(path);
        // What begins with "pack" belongs to no family and gets no hash either, so it appears
        // nowhere in the listing.
        if ((family != Bundles && family != Families) || StartsWith(path, "pack")) continue;
        // Caught file by file: one that fails costs its own entry only, while an exception that
        // left the thread's function would end the program.
        try {
            const std::string file = folder + path;
            if (const auto hash = HashOf(path, file))
                s_listing.Files[path] = {path, *hash, static_cast<int32_t>(std::filesystem::file_size(file))};
            else
                LogManager::Error("LocalCacheManager find an incomplete bundle file: " + file);
        } catch (const std::exception& error) {
            LogManager::Except(error, path);
        }
    }
    // Must follow the last write to s_listing, because whoever sees true reads the listing without
    // a lock.
    s_filled = true;
    LogManager::FormatInfo("Fill cache file info finish, infoCount={0} resCount={1} logCount={2} patchCount={3}",
                           s_listing.Files.size(), s_listing.Members[Bundles].size(), s_listing.Members[Logs].size(),
                           s_listing.Members[Patch].size());
}

void Delete(Family family, const char* name) {
    if (!s_filled || s_listing.Members[family].empty()) return;
    // The list is emptied as it is taken, so a second call has nothing to delete until the folder
    // is listed again.
    const auto paths = std::exchange(s_listing.Members[family], {});
    for (const std::string& path : paths) FileUtils::DeleteFile(SystemConfig::CacheFolder() + path);
    LogManager::FormatInfo("Delete local {0} files count={1}", name, paths.size());
}

}  // namespace

void LocalCacheManager::Clear() {
    // The join comes first. A thread still running would write into the listing while it is
    // emptied, and would raise s_filled again afterwards.
    if (s_thread.joinable()) s_thread.join();
    s_filled = false;
    s_listing = {};
}

void LocalCacheManager::FillCacheFileInfo() {
    Clear();
    // The folder is worked out here, on the calling thread, and handed over as a copy.
    s_thread = std::jthread(Fill, SystemConfig::CacheFolder());
}

bool LocalCacheManager::IsFilled() {
    return s_filled;
}

std::optional<LocalCacheManager::FileData> LocalCacheManager::FindCacheFile(const std::string& path) {
    // An unfinished listing and an unknown path give the same answer; IsFilled tells them apart.
    // The path must match in case, too, unlike the beginnings of the families.
    if (!s_filled) return {};
    const auto found = s_listing.Files.find(path);
    return found == s_listing.Files.end() ? std::nullopt : std::optional(found->second);
}

std::vector<std::string> LocalCacheManager::FindDeleteFiles(
    const std::function<bool(const std::string& name)>& isListed) {
    std::vector<std::string> names;
    if (!s_filled) return names;
    std::ranges::copy_if(s_listing.Members[Bundles], std::back_inserter(names), [&](const std::string& path) {
        // A manifest is asked for under the name of its bundle: "assets/a.manifest" is kept or
        // dropped as "assets/a" is.
        const bool isManifest = path.ends_with(ManifestEnd);
        return !isListed(isManifest ? path.substr(0, path.size() - ManifestEnd.size()) : path);
    });
    return names;
}

void LocalCacheManager::DeleteResourceFiles() {
    Delete(Bundles, "resource");
}
void LocalCacheManager::DeletePatchFiles() {
    Delete(Patch, "patch");
}
void LocalCacheManager::DeleteJsonFiles() {
    Delete(Json, "json");
}
void LocalCacheManager::DeleteLineFiles() {
    Delete(Line, "line");
}
void LocalCacheManager::DeleteLogFiles() {
    Delete(Logs, "log");
}
void LocalCacheManager::DeleteVersionRelationFiles() {
    DeleteResourceFiles();
    DeletePatchFiles();
    DeleteJsonFiles();
    if (SystemSwitch::IsOnlineMode() || SystemSwitch::IsMiddleMode()) DeleteLogFiles();
}

void LocalCacheManager::CacheServerInfoFile() {
    const std::string file = SystemConfig::ServerFile();
    // An empty file is what a crash can leave.
    if (!SystemSwitch::LocalMode() || !FileUtils::LoadFileText(file).empty()) return;
    std::string addresses, ports;
    // Addresses and ports are counted apart, so the second address belongs to the second port,
    // however the lines are mixed. "-androidport:8001" as the first port becomes "Port1:8001".
    int addressCount = 0, portCount = 0;
    const std::string packaged = ResourceManager::FindResourcesConfigFile("LoginServer");
    for (const std::string_view line : Engine::Split(packaged, "\n")) {
        const size_t colon = line.find(':');
        const std::string key = Engine::ToLower(line.substr(0, colon));
        // Without a colon the whole line became the key, and it must be skipped before the value
        // is cut out behind the colon.
        if (colon == line.npos || (key != "-androidip" && key != "-androidport")) continue;
        const std::string value(Engine::Trim(line.substr(colon + 1)));
        if (key == "-androidip")
            addresses += Engine::Format("IP{0}:{1}\n", ++addressCount, value);
        else
            ports += Engine::Format("Port{0}:{1}\n", ++portCount, value);
    }
    const std::string text = addresses + ports;
    // Nothing is written when the packaged text names no server, so a later call tries again.
    if (text.empty()) return;
    FileUtils::SaveText(file, text);
    Engine::Log::Info("---> LocalCacheManager cache server info file( " + file + " ) content:\n" + text);
}

void LocalCacheManager::Log() {
    if (!s_filled) return LogManager::Debug("LocalCacheManager fill thread unfinished!");
    LogManager::Debug("-----LocalCacheManager Log-----");
    LogManager::FormatDebug("--cache file info count: {0}", s_listing.Files.size());
    for (const auto& [path, data] : s_listing.Files)
        LogManager::FormatDebug("----file( {0} ) hash( {1} ) size={2}", path, data.hash, data.size);
    constexpr std::pair<Family, const char*> Shown[] = {
        {Bundles, "res"}, {Patch, "patch"}, {Json, "json"}, {Line, "line"}, {Logs, "log"}};
    for (const auto& [family, name] : Shown) {
        LogManager::FormatDebug("--{0} file count: {1}", family == Bundles ? "resource" : name,
                                s_listing.Members[family].size());
        for (const std::string& path : s_listing.Members[family]) LogManager::FormatDebug("----{0}( {1} )", name, path);
    }
}

}  // namespace Varnok
