/*
 * Takes a downloaded update from a waiting folder into the cache folder and tells the engine which
 * files there replace its own content. Files gather in New, Commit completes that folder and
 * renames it to Ready, and Apply moves the files from there to their places. Because Ready stays
 * until the last move is done, an Apply that was broken off is taken up again by the next one. Two
 * locks keep games apart: s_update belongs to the one that gathers files, s_use is shared while
 * playing and held alone while files move.
 */
#include "game/Basics/Patch/UpdateStage.h"

#include <filesystem>

#include "engine/Assets/Updates.h"
#include "engine/Core/Text.h"
#include "engine/Files/FileLock.h"
#include "engine/Files/Files.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Patch/UpgradeConfigUtils.h"
#include "game/Basics/Patch/VersionComparer.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Tables/Config/TableRenewal.h"

namespace Varnok {
namespace {

namespace fs = std::filesystem;
using Config = UpgradeConfigUtils;

std::string Folder(const char* name) {
    return SystemConfig::CacheFolder() + "Patch/" + name + "/";
}
std::string New() {
    return Folder("New");
}
// Renamed from New. From then on, the update counts.
std::string Ready() {
    return Folder("Ready");
}
// Games that run side by side have one cache folder. Each keeps the version that it has begun with, so files change
// their places only while nobody else uses them.
Engine::FileLock s_use, s_update;
Engine::FileLock Lock(const char* name) {
    return Engine::FileLock(SystemConfig::CacheFolder() + name);
}

constexpr const char *Files = "Files/", *Deleted = "Deleted.txt", *ForVersion = "Version.txt";

// With the folders that hold nothing else.
void Remove(const std::string& name) {
    // Takes the error instead of an exception, so a file that can't be removed just ends the loop.
    std::error_code inUse;
    if (!FileUtils::FileExists(SystemConfig::CacheFolder() + name)) return;
    // For "assets/ui/theme.xml" this tries the file, then "assets/ui", then "assets". A folder
    // that still holds something can't be removed, which stops the climb. The path is relative, so
    // it runs out before it reaches the cache folder itself.
    for (fs::path path = name; !path.empty(); path = path.parent_path())
        if (!fs::remove(SystemConfig::CacheFolder() / path, inUse)) break;
}

// A failure is logged and returned, not thrown, so that PutInPlace can go on with the remaining
// files.
bool Place(const std::string& name) {
    try {
        const fs::path cache = SystemConfig::CacheFolder(), place = cache / name;
        // What was a file may be a folder now, and the other way round.
        for (fs::path folder = fs::path(name).parent_path(); !folder.empty(); folder = folder.parent_path())
            if (fs::is_regular_file(cache / folder)) fs::remove(cache / folder);
        if (fs::is_directory(place)) fs::remove_all(place);
        fs::create_directories(place.parent_path());
        fs::rename(Ready() + Files + name, place);
        return true;
    } catch (const std::exception& error) {
        LogManager::Except(error, "An update has no place for " + name);
        return false;
    }
}

// Ends a commit. The version file goes last: without it, nothing of the cache counts, and the next update starts anew
// with what has found its place.
void PutInPlace() {
    // Until UseInstalledVersion has run again, no content is looked up among files that are about
    // to move.
    Engine::Content::SetUpdates({});
    const std::string version = Config::GetVersionFilename(), ready = Ready() + Files;
    // Only while Ready still has its own version file. If an earlier run ended after moving that
    // file but before removing Ready, the one in the cache is already the new one and must stay.
    if (FileUtils::FileExists(ready + version)) Remove(version);
    const std::string deleted = Engine::Files::ReadText(Ready() + Deleted);
    for (const std::string_view name : Engine::Split(deleted, "\n"))
        if (!name.empty()) Remove(std::string(name));
    bool isWhole = true;
    // With &= Place runs for the remaining names too, even after one has failed.
    for (const std::string& name : Engine::Files::List(ready))
        if (name != version) isWhole &= Place(name);
    if (isWhole && FileUtils::FileExists(ready + version)) Place(version);
    fs::remove_all(Ready());
    LogManager::Info(isWhole ? "An update is in its place" : "An update isn't whole, and doesn't count");
}

void UseInstalledVersion() {
    const std::string cache = SystemConfig::CacheFolder();
    const std::string verify = Engine::Files::Read(cache + Config::GetVerifyFilename()).value_or(""),
                      text = Engine::Files::Read(cache + Config::GetVersionFilename()).value_or("");
    std::map<std::string, Engine::Content::Update> updates;
    // Stays null when the two texts don't belong together, as when either is missing. The map is
    // then empty, and SetUpdates leaves the game with its installed content.
    const auto version =
        VersionComparer::IsFingerprintOf(verify, text) ? VersionComparer::CreateVersionData(text) : nullptr;
    // A newer application comes with newer content.
    if (version && !VersionComparer::IsNewer(Engine::Platform::Program().Version, version->clientVersion))
        for (const auto& [name, file] : version->fileMap) {
            constexpr std::string_view Assets = "assets/";
            // A name without the prefix is its own address. The file path keeps the full name in
            // both cases.
            const std::string address = name.starts_with(Assets) ? name.substr(Assets.size()) : name;
            updates[address] = {.File = cache + name, .Size = file.configSize, .Md5 = file.digest};
        }
    Engine::Content::SetUpdates(updates);
}

}  // namespace

std::string UpdateStage::PathOf(const std::string& name) {
    return New() + Files + name;
}

bool UpdateStage::Reserve() {
    s_update = Lock("Updating.lock");
    return s_update.TakeAlone();
}

void UpdateStage::Release() {
    s_update = {};
}

void UpdateStage::Begin(const std::string& version) {
    // The same version again keeps what has been gathered so far. Otherwise the note of the
    // version is written last, after the folder has been set up anew.
    if (Engine::Files::ReadText(New() + ForVersion) == version) return;
    FileUtils::InitDirectory(New());
    Engine::Files::Save(New() + ForVersion, version);
}

void UpdateStage::Discard() {
    FileUtils::DeleteDirectory(New());
}

void UpdateStage::Commit(const std::string& verify, const std::string& version, std::vector<std::string> names,
                         const std::vector<std::string>& deleted) {
    // Both names join the list, or the sweep below would delete the two files just written.
    for (const auto& [name, text] :
         {std::pair(Config::GetVerifyFilename(), verify), std::pair(Config::GetVersionFilename(), version)}) {
        Engine::Files::Save(PathOf(name), text);
        names.push_back(name);
    }
    for (const std::string& waiting : Engine::Files::List(New() + Files))
        if (!std::ranges::count(names, waiting)) FileUtils::DeleteFile(PathOf(waiting));
    // Lies beside Files and not in it, so it isn't taken for a file of the update.
    Engine::Files::Save(New() + Deleted, Engine::Join(deleted, "\n"));
    if (s_use.TakeAlone()) {
        // A folder can't be renamed onto one that holds files, so an old Ready goes first. New has
        // to be complete by now, since the rename is what makes it count.
        fs::remove_all(Ready());
        fs::rename(New(), Ready());
    } else {
        LogManager::Info("An update waits until no other game runs");
    }
    Apply();
}

bool UpdateStage::Apply() {
    bool hasEnded = false;
    try {
        s_use = Lock("InUse.lock");
        // The lock is asked for alone only when there is something to move.
        hasEnded = fs::exists(Ready()) && s_use.TakeAlone();
        if (hasEnded) PutInPlace();
        // Back to sharing, so that other games can start, while none can move files under this
        // one.
        s_use.Share();
        UseInstalledVersion();
    } catch (const std::exception& error) {
        LogManager::Except(error, "The installed update can't be used");
    }
    // Also after a failure, so the tables follow whichever content counts now.
    RenewTables();
    return hasEnded;
}

}  // namespace Varnok
