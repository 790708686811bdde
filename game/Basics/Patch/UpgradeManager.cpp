/*
 * Run drives one update: Update fetches the control, verify and version texts, compares the listed
 * files with the cache, downloads the difference into UpdateStage and commits it, and Finish tells
 * the caller. Each run has a number, and after a wait for the network the code compares it with
 * s_run, so raising s_run is enough to stop a run. Failures travel as exceptions up to Run, which
 * chooses between giving up, discarding and offering a retry by their type. The counters and
 * s_calls are shared without locks, which works because the coroutines take turns on one thread.
 */
#include "game/Basics/Patch/UpgradeManager.h"

#include "engine/Core/Text.h"
#include "engine/Files/Files.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Assets/Bundles/BundleManifest.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Patch/FileTransfer.h"
#include "game/Basics/Patch/UpdateStage.h"
#include "game/Basics/Patch/UpgradeConfigUtils.h"
#include "game/Basics/Patch/UpgradeTexts.h"
#include "game/Basics/Settings/LocalCacheManager.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Timers/TimerManager.h"

namespace Varnok {
namespace {

using Engine::FreeTask, Engine::Task;
using Config = UpgradeConfigUtils;

std::string Cached(const std::string& name) {
    return Engine::Files::Read(SystemConfig::CacheFolder() + name).value_or("");
}

// A manifest that states another hash than the version file belongs to another bundle.
void CheckManifest(const VersionComparer::FileData& file) {
    // The transfer of a manifest carries a size but no MD5, so this comparison is what checks its
    // content. It has to come before Commit.
    const std::string path = UpdateStage::PathOf(file.name);
    if (!file.isBundle || ManifestUtils::FindAssetBundleHash(path) == file.hash) return;
    // Staged files stay for the next run, so a wrong manifest must not remain among them.
    FileUtils::DeleteFile(path + ".manifest");
    throw std::runtime_error("The manifest of " + file.name + " doesn't belong to this version");
}

// A type of its own, so that Run can find it with dynamic_cast and offer a retry, which other
// failures don't get.
struct Unreachable : std::runtime_error {
    using runtime_error::runtime_error;
};

// An update that doesn't fit isn't begun, and some room stays for what the game itself has to save.
void RequireSpace(const std::string& folder, int64_t bytes) {
    constexpr int64_t Reserve = 64 << 20;
    // std::filesystem::space throws for a folder that doesn't exist.
    FileUtils::CreateDirectory(folder);
    const auto free = static_cast<int64_t>(std::filesystem::space(folder).available);
    // With nothing to fetch, even a full disk passes. Otherwise the reserve is added: an update of
    // 100 MB needs 164 MB free.
    if (bytes == 0 || free >= bytes + Reserve) return;
    // The type matters: Run discards the staged files on a std::system_error.
    throw std::system_error(std::make_error_code(std::errc::no_space_on_device),
                            Engine::Format("The update needs {0} MB, and {1} are free", bytes >> 20, free >> 20));
}

// Looks again whenever its timer fires and gives the thread back in between. It doesn't look at
// the run number, so the caller has to do that afterwards.
Task<> CacheIsListed() {
    while (!LocalCacheManager::IsFilled()) {
        const Engine::Completion<> next;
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
    // While a run is under way, a second call returns here and its callbacks are dropped. The new
    // number below differs from that of any coroutine still waiting from before.
    if (std::exchange(s_isRunning, true)) return;
    s_calls = std::move(calls);
    Run(++s_run);
}

void UpgradeManager::Exit() {
    // Coroutines that still wait find another number when they resume and end without calling
    // anybody. What they have staged is released, not discarded.
    ++s_run;
    s_isRunning = false;
    s_calls = {};
    UpdateStage::Release();
}

float UpgradeManager::GetRealUpgradeProgress() {
    // The total is 0 until the files of an update have been added up, which would otherwise divide
    // by zero.
    return s_totalSize < 1 ? 0 : static_cast<float>(s_currentSize) / static_cast<float>(s_totalSize);
}

void UpgradeManager::DeleteOldVersionFiles() {
    LocalCacheManager::DeleteVersionRelationFiles();
    Config::DeleteConfigFiles({SystemSwitch::GetSwitchFilename(), "GuideProgress.txt"});
}

FreeTask<> UpgradeManager::Run(int run) {
    // Matters for a retry: the caller may keep `again` and call it after Exit or after another
    // start, and then nothing must happen.
    if (run != s_run) co_return;
    try {
        const Task<bool> updating = Update(run);
        // False means that a new package takes over. Finish is skipped, so s_isRunning stays true
        // and Initialize does nothing until Exit.
        if (!co_await updating) co_return;
    } catch (const std::exception& error) {
        // A stopped run ends up here through the exception from Require, and nobody is told of it.
        if (run != s_run) co_return;
        // The room that it has taken is wanted for other things.
        if (dynamic_cast<const std::system_error*>(&error)) UpdateStage::Discard();
        ShowFailureInfo(error.what());
        // The retry keeps the same run number, so it passes the check at the top and begins again
        // with the control file. Until then the run counts as under way. Without the callback,
        // control falls through to Finish.
        if (s_calls.Unreachable && dynamic_cast<const Unreachable*>(&error))
            co_return s_calls.Unreachable([run] { Run(run); });
    }
    // Reached after success and after failures without a retry, so the game goes on in both cases.
    Finish();
}

// After each wait.
void UpgradeManager::Require(int run, TransferEnd end, const std::string& what) {
    // Checked before the result, because a transfer of a stopped run may end in any way and must
    // neither show a failure nor offer a retry.
    if (run != s_run) throw std::runtime_error("This update has been stopped");
    const std::string failure = "UpgradeManager download " + what + " failure";
    if (end == TransferEnd::Unreachable) throw Unreachable(failure);
    // Thrown as a std::system_error so that Run gives back the room taken by the staged files.
    if (end == TransferEnd::Unwritten)
        throw std::system_error(std::make_error_code(std::errc::no_space_on_device), failure);
    if (end != TransferEnd::Arrived) throw std::runtime_error(failure);
}

// True lets Run finish, also when nothing was updated. The order is fixed: texts, listed cache,
// comparison, staging, commit, and then the settings that come from the version file.
Task<bool> UpgradeManager::Update(int run) {
    s_savedCount = s_totalCount = 0;
    s_currentSize = s_totalSize = 0;
    if (!UpdateStage::Reserve()) {
        LogManager::Info("Another game is updating; this one goes on with what it has");
        co_return true;
    }
    const auto finding = DownloadVersionFile(run);
    const Texts texts = co_await finding;
    const VersionRef version = VersionComparer::CreateVersionData(texts.Version);
    if (!version) throw std::runtime_error("UpgradeManager can't read the version file");

    // CompareData gives up while the cache is being listed, and its result isn't looked at below.
    // Without this wait both lists could be empty and the new version text be committed without
    // its files.
    const Task<> listing = CacheIsListed();
    co_await listing;
    Require(run);
    if (s_calls.Switch) s_calls.Switch(version->upgradeSwitch);
    if (version->upgradeSwitch) {
        // A newer application comes first: the files of this version aren't fetched for the old
        // one.
        if (VersionComparer::CompareApplicationVersion(version->clientVersion)) {
            const Task<> downloading = DownloadPackFile(run, version);
            co_await downloading;
            co_return false;
        }
        VersionComparer::CompareData(*version);
        UpdateStage::Begin(texts.Verify);
        const Task<> downloading = DownloadUpdateFiles(run, version);
        co_await downloading;
        std::vector<std::string> names;
        for (const auto& file : version->updateList) {
            names.push_back(file.name);
            // Each bundle is committed together with its manifest, under the same names that
            // DownloadUpdateFiles stages.
            if (file.isBundle) names.push_back(file.name + ".manifest");
        }
        // The texts count even when no file differs. If only a server address has changed, both
        // lists are empty, but the version text differs from the cached one and has to replace it,
        // or the next start would download it again.
        if (!names.empty() || !version->deleteList.empty() || texts.Version != Cached(Config::GetVersionFilename())
            || texts.Verify != Cached(Config::GetVerifyFilename()))
            UpdateStage::Commit(texts.Verify, texts.Version, names, version->deleteList);
    }

    // Also done when the upgrade switch is off, so new server addresses arrive without an update
    // of files. Saving comes before SystemConfig reads them.
    Config::SaveServerInfoFile(version->serverIPs, version->serverPorts);
    Config::SaveClientVersionFile(version->clientVersion);
    SystemConfig::Initialize();  // which has other servers now
    // Not awaited: Finish may come before these parameters do.
    UpgradeParameterManager::Initialize();
    co_return true;
}

// The strings are taken by value because callers pass temporaries that are gone before they await
// the task.
Task<std::string> UpgradeManager::DownloadText(int run, std::string url, std::string what) {
    const auto asking = ReceiveText(url);
    const ReceivedText text = co_await asking;
    Require(run, text.End, what);
    co_return text.Content;
}

Task<UpgradeManager::Texts> UpgradeManager::DownloadVersionFile(int run) {
    const auto askingControl = DownloadText(run, Config::GetControlUpgradeUrl(), "control file");
    const std::string control = co_await askingControl;
    // The control file picks the group of servers, so its mode has to be set before the addresses
    // of the next two files are asked for.
    SystemSwitch::SwitchUpgradeMode(ConvertUpgradeMode(control));
    SystemSwitch::SaveSwitch();

    const auto askingVerify = DownloadText(run, Config::GetVerifyUpgradeUrl(), "verify file");
    const std::string verify = co_await askingVerify;
    const std::string cached = Cached(Config::GetVersionFilename());
    // When the fingerprint fits the cached text, that text is used and the version file isn't
    // downloaded.
    if (VersionComparer::IsFingerprintOf(verify, cached)) co_return Texts{verify, cached};

    const auto askingVersion = DownloadText(run, Config::GetVersionUpgradeUrl(), "version file");
    const std::string version = co_await askingVersion;
    // Catches a text that was cut short, or replaced between the two requests.
    if (!VersionComparer::IsFingerprintOf(verify, version))
        throw std::runtime_error("The version file isn't the one that was announced");
    co_return Texts{verify, version};
}

// Those that have come wait for the next run when others can't be had.
Task<> UpgradeManager::DownloadUpdateFiles(int run, VersionRef version) {
    // Shared by all lanes: each takes its next file from here, and one that fails empties it for
    // the others.
    const auto left = std::make_shared<std::vector<Download>>();
    size_t server = 0;
    for (const auto& file : version->updateList) {
        const std::string url =
            version->ConcatDownloadUrl(server++ % std::max<size_t>(version->resourceUrls.size(), 1), file.name);
        if (url.empty()) throw std::runtime_error("The version file doesn't say where its files are");
        left->push_back(
            {file.name,
             {.Url = url, .File = UpdateStage::PathOf(file.name), .MD5 = file.digest, .Size = file.configSize}});
        if (!file.isBundle) continue;
        const std::string manifest = file.name + ".manifest";
        left->push_back(
            {manifest, {.Url = url + ".manifest", .File = UpdateStage::PathOf(manifest), .Size = file.manifestSize}});
    }
    s_totalCount = static_cast<int32_t>(left->size());
    int64_t missing = 0;
    for (const Download& download : *left) {
        // Progress is measured against whole files, the room on the disk only against what each
        // transfer still misses.
        s_totalSize += download.Transfer.Size;
        missing += download.Transfer.Missing();
    }
    RequireSpace(SystemConfig::CacheFolder(), missing);

    constexpr int AtOnce = 3;
    std::vector<Task<TransferEnd>> lanes;
    for (int i = 0; i < AtOnce; ++i) lanes.push_back(DownloadNext(run, left));
    auto worst = TransferEnd::Arrived;
    // Every lane is awaited, even after one has failed, so that none is still writing when Require
    // throws. The largest value wins, which relies on Arrived being the smallest of TransferEnd.
    for (const auto& lane : lanes) {
        const TransferEnd end = co_await lane;
        worst = std::max(worst, end);
    }
    Require(run, worst, "update files");
    for (const auto& file : version->updateList) CheckManifest(file);
}

// One lane: takes files from the end of the list until it is empty. No wait lies between the look
// at the list and pop_back, so two lanes can't take the same file.
Task<TransferEnd> UpgradeManager::DownloadNext(int run, std::shared_ptr<std::vector<Download>> left) {
    while (run == s_run && !left->empty()) {
        Download next = std::move(left->back());
        left->pop_back();
        int64_t counted = 0;
        // Turns the running total of a transfer into steps: reports of 100 and then 250 add 100
        // and 150. If a transfer starts over and reports 0, the 250 are taken back. `counted` is
        // held by reference and lives in this coroutine while it waits.
        next.Transfer.Progress = [run, &counted](int64_t received, int64_t) {
            if (run == s_run) Count(received - std::exchange(counted, received));
        };
        const auto receiving = Receive(next.Transfer);
        const TransferEnd end = co_await receiving;
        // The result after this is Arrived, but Require sees the changed run number and stops the
        // update.
        if (run != s_run) break;
        if (end != TransferEnd::Arrived) {
            LogManager::Error("UpgradeManager download update file( " + next.Name + " ) failure");
            // The other lanes end after the file they are at.
            left->clear();
            co_return end;
        }
        // Adds what wasn't reported, so that a finished file counts in full: of 1000 bytes with
        // 900 reported, 100 are added.
        Count(next.Transfer.Size - counted);
        ++s_savedCount;
        if (s_calls.FileProgress) s_calls.FileProgress(s_savedCount, s_totalCount);
    }
    co_return TransferEnd::Arrived;
}

void UpgradeManager::Count(int64_t bytes) {
    s_currentSize += bytes;
    if (s_calls.Progress) s_calls.Progress(s_currentSize, s_totalSize);
}

// Either shows where the package is or fetches it and hands it over. When it returns, Update
// yields false.
Task<> UpgradeManager::DownloadPackFile(int run, VersionRef version) {
    // Without a package, the game server decides whether the old application is still good.
    const std::string& identifier = Engine::Platform::Program().Identifier;
    const auto* pack = version->FindPack(identifier);
    if (!pack) throw std::runtime_error("There is no package for " + identifier);
    if (!SystemSwitch::AutoUpgradePack()) {
        if (!s_calls.ShowPackUrl) throw std::runtime_error("Nobody shows where the new package is");
        // FindPack gives only packages with at least one address, so front() is valid here and
        // below.
        co_return s_calls.ShowPackUrl(pack->urls.front());
    }
    // Asked before the download, so that no package is fetched that nobody would take.
    if (!s_calls.PackFinished) throw std::runtime_error("Nobody installs the new package");
    if (pack->digest.empty()) throw std::runtime_error("Nobody says how the new package must look");

    const std::string file = Config::GetPackFolder() + Config::GetPackFilename(version->clientVersion);
    // Packages of other versions go first, which makes room before RequireSpace measures it. A
    // file already there for this version stays.
    for (const std::string& other : Engine::Files::List(Config::GetPackFolder()))
        if (Config::GetPackFolder() + other != file) FileUtils::DeleteFile(Config::GetPackFolder() + other);
    // Progress goes straight to the caller here, past Count, so the static sizes stay at 0 during
    // a package.
    const FileTransfer transfer{
        .Url = pack->urls.front(), .File = file, .MD5 = pack->digest, .Size = pack->size, .Progress = s_calls.Progress};
    RequireSpace(Config::GetPackFolder(), transfer.Missing());
    const auto receiving = Receive(transfer);
    const TransferEnd end = co_await receiving;
    Require(run, end, "pack file");
    s_calls.PackFinished(file);
}

void UpgradeManager::ShowFailureInfo(const std::string& info) {
    LogManager::Error(info);
    if (s_calls.Failure) s_calls.Failure(info);
}

void UpgradeManager::Finish() {
    LogManager::Info("UpgradeManager update finished.");
    // Cleared before the callback, which may therefore start a new update.
    s_isRunning = false;
    UpdateStage::Release();
    // The callback is moved out before it is called: it can't run twice, and it may call Exit,
    // which empties s_calls, while it is still running.
    if (const auto finished = std::exchange(s_calls.Finished, nullptr)) finished();
}

}  // namespace Varnok
