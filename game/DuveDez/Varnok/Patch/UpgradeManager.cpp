/*
 * Brings the game's files up to the version on the patch server, then lets the game start. A run
 * asks for the control, verify and version texts, compares, downloads into the update stage, and
 * commits only when every file has come. A newer application version leads to the package download
 * instead. The steps are coroutines that share static counters and callbacks; each carries the
 * number of its run and gives up after a wait when s_run has moved on. Most failures are reported
 * and still end in Finish, so the player gets into the game with the old files.
 */
#include "game/DuveDez/Varnok/Patch/UpgradeManager.h"

#include "engine/Core/Codecs.h"
#include "engine/Core/Text.h"
#include "engine/Files/Files.h"
#include "engine/Platform/Platform.h"
#include "game/DuveDez/Varnok/Assets/Bundles/BundleManifest.h"
#include "game/DuveDez/Varnok/Assets/FileUtils.h"
#include "game/DuveDez/Varnok/Patch/FileTransfer.h"
#include "game/DuveDez/Varnok/Patch/UpdateStage.h"
#include "game/DuveDez/Varnok/Patch/UpgradeConfigUtils.h"
#include "game/DuveDez/Varnok/Patch/UpgradeTexts.h"
#include "game/DuveDez/Varnok/Settings/LocalCacheManager.h"
#include "game/DuveDez/Varnok/Settings/SystemConfig.h"
#include "game/DuveDez/Varnok/Timers/TimerManager.h"

namespace Varnok {
namespace {

using Engine::Task;
using Config = UpgradeConfigUtils;

std::string Cached(const std::string& name) {
    return Engine::Files::Read(SystemConfig::CacheFolder() + name).value_or("");
}

// "MD5,SIZE" of the version file.
bool IsFingerprintOf(std::string_view verify, std::string_view version) {
    // Both must fit, the hash and the length; further fields are ignored. A missing cache file
    // reads as an empty text and so fails here unless the server describes an empty one.
    const auto fields = Engine::Split(verify, ",");
    return fields.size() >= 2 && fields[0] == Engine::Md5(version) && fields[1] == std::to_string(version.size());
}

// A manifest that states another hash than the version file belongs to another bundle.
bool HasItsHash(const VersionComparer::FileData& file) {
    const std::string path = UpdateStage::PathOf(file.name);
    if (!file.isBundle || ManifestUtils::FindAssetBundleHash(path) == file.hash) return true;
    LogManager::Error("The manifest of " + file.name + " doesn't belong to this version");
    // Without its manifest the bundle can't pass for complete; the false result keeps the whole
    // update from being committed.
    FileUtils::DeleteFile(path + ".manifest");
    return false;
}

Task<> CacheIsListed() {
    while (!LocalCacheManager::IsFilled()) {
        const Engine::Completion<> next;
        // A timer of zero gives the frame back and asks again later. The lambda holds its own copy
        // of the completion, which therefore outlives this round of the loop.
        TimerManager::AddTimer(0, [next] { next.Settle(); });
        const Task<> waiting = next.Wait();
        co_await waiting;
    }
}

}  // namespace

struct UpgradeManager::Download {
    std::string Name;
    FileTransfer Transfer;
};

void UpgradeManager::Initialize(UpgradeCalls calls) {
    // A second call during a run is ignored, together with the callbacks it brings.
    if (std::exchange(s_isRunning, true)) return;
    s_calls = std::move(calls);
    s_savedCount = s_totalCount = 0;
    s_currentSize = s_totalSize = 0;
    // The new number is taken before the first step, so steps of an earlier run that still wait
    // will find theirs outdated.
    Run(++s_run);
}

void UpgradeManager::Exit() {
    // Doesn't cancel a transfer that is under way; the waiting step notices the new number when it
    // resumes and leaves without reporting.
    ++s_run;
    s_isRunning = false;
    s_calls = {};
}

float UpgradeManager::GetRealUpgradeProgress() {
    // Zero until the sizes are known, which also avoids a division by zero. 30 of 120 bytes give
    // 0.25.
    return s_totalSize < 1 ? 0 : static_cast<float>(s_currentSize) / static_cast<float>(s_totalSize);
}

void UpgradeManager::DeleteOldVersionFiles() {
    Config::DeleteConfigFiles({SystemSwitch::GetSwitchFilename(), "GuideProgress.txt"});
}

Task<> UpgradeManager::Run(int run) {
    try {
        const Task<Way> updating = Update(run);
        // No Finish here: the package download is on its own way now and decides itself whether
        // the run ends.
        if (co_await updating == Way::NewApplication) co_return;
    } catch (const std::exception& error) {
        if (run == s_run) ShowFailureInfo(error.what());
    }
    if (run == s_run) Finish();
}

Task<UpgradeManager::Way> UpgradeManager::Update(int run) {
    UpdateStage::Recover();
    const auto finding = DownloadVersionFile(run);
    const Texts texts = co_await finding;
    // Also null when the texts are empty, after a failure that has been reported already. The game
    // then starts as it is.
    const VersionRef version = run == s_run ? VersionComparer::CreateVersionData(texts.Version) : nullptr;
    if (!version) co_return Way::Game;

    const Task<> listing = CacheIsListed();
    co_await listing;
    if (run != s_run) co_return Way::Game;
    if (s_calls.Switch) s_calls.Switch(version->upgradeSwitch);
    if (version->upgradeSwitch) {
        if (VersionComparer::CompareApplicationVersion(version->clientVersion)) {
            // Not awaited. It goes on by itself while Run returns.
            DownloadPackFile(run, version);
            co_return Way::NewApplication;
        }
        VersionComparer::CompareData(*version);
        UpdateStage::Begin(texts.Verify);
        const Task<bool> downloading = DownloadUpdateFiles(run, version);
        const bool isWhole = co_await downloading;
        // Nothing has been committed at this point, so an incomplete update leaves the installed
        // files untouched.
        if (run != s_run || !isWhole) co_return Way::Game;
    }

    FileUtils::SaveText(UpdateStage::PathOf(Config::GetVerifyFilename()), texts.Verify);
    FileUtils::SaveText(UpdateStage::PathOf(Config::GetVersionFilename()), texts.Version);
    // Commit moves what is named here, so a bundle needs its manifest in the list as well, and the
    // two texts that describe the version go along with the files.
    std::vector<std::string> names{Config::GetVerifyFilename(), Config::GetVersionFilename()};
    for (const auto& file : version->updateList) {
        names.push_back(file.name);
        if (file.isBundle) names.push_back(file.name + ".manifest");
    }
    UpdateStage::Commit(names, version->deleteList);
    Config::SaveServerInfoFile(version->serverIPs, version->serverPorts);
    Config::SaveClientVersionFile(version->clientVersion);
    SystemConfig::Initialize();  // which has other servers now
    UpgradeParameterManager::Initialize();
    co_return Way::Game;
}

// Empty when the patch server can't be reached, or contradicts itself.
Task<UpgradeManager::Texts> UpgradeManager::DownloadVersionFile(int run) {
    const auto asking = ReceiveText(Config::GetControlUpgradeUrl());
    const auto control = co_await asking;
    if (run != s_run) co_return Texts();
    if (!control) {
        ShowFailureInfo("UpgradeManager download control file failure");
        co_return Texts();
    }
    SystemSwitch::SwitchUpgradeMode(ConvertUpgradeMode(*control));
    SystemSwitch::SaveSwitch();

    const auto askingVerify = ReceiveText(Config::GetVerifyUpgradeUrl());
    const auto verify = co_await askingVerify;
    if (run != s_run) co_return Texts();
    if (!verify) {
        ShowFailureInfo("UpgradeManager download verify file failure");
        co_return Texts();
    }
    const std::string cached = Cached(Config::GetVersionFilename());
    // The version file is fetched only when the cached one doesn't match the fingerprint, which
    // saves a download when nothing has changed.
    if (IsFingerprintOf(*verify, cached)) co_return Texts{*verify, cached};

    const auto askingVersion = ReceiveText(Config::GetVersionUpgradeUrl());
    const auto version = co_await askingVersion;
    // An outdated run may return texts here; Update compares the number again before it uses them.
    if (version && IsFingerprintOf(*verify, *version)) co_return Texts{*verify, *version};
    if (run == s_run) ShowFailureInfo("UpgradeManager download version file failure");
    co_return Texts();
}

// False when one of them can't be had. Those that have come wait for the next run.
Task<bool> UpgradeManager::DownloadUpdateFiles(int run, VersionRef version) {
    // Shared by the lanes, and kept alive by them as long as one still runs.
    const auto left = std::make_shared<std::vector<Download>>();
    size_t server = 0;
    for (const auto& file : version->updateList) {
        // Takes the servers in turn: with two of them, files 0 and 2 go to the first, 1 and 3 to
        // the second. The max keeps the modulo from dividing by zero when there is none.
        const std::string url =
            version->ConcatDownloadUrl(server++ % std::max<size_t>(version->resourceUrls.size(), 1), file.name);
        if (url.empty()) co_return false;
        left->push_back(
            {file.name,
             {.Url = url, .File = UpdateStage::PathOf(file.name), .MD5 = file.digest, .Size = file.configSize}});
        if (!file.isBundle) continue;
        // From the same server as its bundle. It is an entry of its own, so a bundle counts as two
        // files in the progress.
        const std::string manifest = file.name + ".manifest";
        left->push_back(
            {manifest, {.Url = url + ".manifest", .File = UpdateStage::PathOf(manifest), .Size = file.manifestSize}});
    }
    // Summed up before a lane starts, since the lanes empty the list.
    for (const Download& download : *left) s_totalSize += download.Transfer.Size;
    s_totalCount = static_cast<int32_t>(left->size());

    constexpr int AtOnce = 3;
    std::vector<Task<bool>> lanes;
    for (int i = 0; i < AtOnce; ++i) lanes.push_back(DownloadNext(run, left));
    bool isWhole = true;
    for (const Task<bool>& lane : lanes) {
        // Awaited before the results are combined, so a failed lane doesn't keep the others from
        // being waited for.
        const bool isGood = co_await lane;
        isWhole = isWhole && isGood;
    }
    co_return isWhole&& std::ranges::all_of(version->updateList, HasItsHash);
}

Task<bool> UpgradeManager::DownloadNext(int run, std::shared_ptr<std::vector<Download>> left) {
    while (run == s_run && !left->empty()) {
        // From the end of the list. No wait lies between the test for empty and the removal, so
        // two lanes can't take the same entry.
        const Download next = std::move(left->back());
        left->pop_back();
        const auto receiving = Receive(next.Transfer);
        const TransferEnd end = co_await receiving;
        if (run != s_run) co_return false;
        if (end != TransferEnd::Arrived) {
            ShowFailureInfo("UpgradeManager download update file( " + next.Name + " ) failure");
            // The other lanes finish the transfer they are at, find nothing left and stop.
            left->clear();
            co_return false;
        }
        // Whole files only: the bar moves when one has arrived, by its listed size.
        s_currentSize += next.Transfer.Size;
        ++s_savedCount;
        if (s_calls.Progress) s_calls.Progress(s_currentSize, s_totalSize);
        if (s_calls.FileProgress) s_calls.FileProgress(s_savedCount, s_totalCount);
    }
    co_return run == s_run;
}

Task<> UpgradeManager::DownloadPackFile(int run, VersionRef version) {
    const std::string& identifier = Engine::Platform::Program().Identifier;
    const auto* pack = version->FindPack(identifier);
    // A digest is needed only when the game fetches the package itself; for a mere link the entry
    // is enough.
    if (!pack || (SystemSwitch::AutoUpgradePack() && pack->digest.empty())) {
        // The game server decides whether the old one is still good.
        ShowFailureInfo("There is no package for " + identifier + ", or nobody says how it must look");
        co_return Finish();
    }
    if (!SystemSwitch::AutoUpgradePack()) {
        // The run stays open after this, without Finish: the player has to get the new
        // application.
        if (s_calls.ShowPackUrl) s_calls.ShowPackUrl(pack->urls.front());
        co_return;
    }
    const std::string file = Config::GetPackFolder() + Config::GetPackFilename(version->clientVersion);
    // Packages of other versions go first. One with the wanted name stays for the transfer.
    for (const std::string& other : Engine::Files::List(Config::GetPackFolder()))
        if (Config::GetPackFolder() + other != file) FileUtils::DeleteFile(Config::GetPackFolder() + other);
    const auto receiving = Receive({.Url = pack->urls.front(),
                                    .File = file,
                                    .MD5 = pack->digest,
                                    .Size = pack->size,
                                    .Progress = s_calls.Progress});
    const TransferEnd end = co_await receiving;
    if (run != s_run) co_return;
    if (end == TransferEnd::Arrived) {
        if (s_calls.PackFinished) s_calls.PackFinished(file);
        co_return;
    }
    ShowFailureInfo("UpgradeManager download pack file failure: " + pack->urls.front());
    // The handler gets a way to try again under the same run number; until it does so, the run
    // neither finishes nor fails.
    if (s_calls.Unreachable) s_calls.Unreachable([run, version] { DownloadPackFile(run, version); });
}

void UpgradeManager::ShowFailureInfo(const std::string& info) {
    LogManager::Error(info);
    if (s_calls.Failure) s_calls.Failure(info);
}

void UpgradeManager::Finish() {
    LogManager::Info("UpgradeManager update finished.");
    // Before the handler is called, so that it may start another run. It is taken out first and
    // thus called once at most.
    s_isRunning = false;
    if (const auto finished = std::exchange(s_calls.Finished, nullptr)) finished();
}

}  // namespace Varnok
