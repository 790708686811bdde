/*
 * Brings the game's content up to date through the Catalogue. InitAddressable comes first, then
 * CheckUpdateAsset, whose keys UpdateDownload measures and loads; mResourceLocators and
 * mDownLoadSizeList belong together by index. These steps log a failure and answer false, so the
 * caller can stop or try again. DownloadByLabel loads a single label without using those lists.
 * Bar and texts may be null, and progress then goes only to the log.
 */
#include "game/Startup/AssetUpdate.h"

#include "engine/Assets/Content.h"
#include "engine/Core/Format.h"
#include "engine/Core/Log.h"
#include "engine/Files/Folders.h"
#include "engine/Net/Http.h"

using namespace Engine;

ENGINE_REGISTER(AssetUpdate, Component);

namespace {

constexpr int PollInterval = 100;  // milliseconds

template <class... A>
void Say(std::string_view pattern, const A&... values) {
    Log::Info(Format(pattern, values...));
}

// Rethrows the exception being handled to get at its text. Call it only inside a catch block,
// since a bare throw with nothing to rethrow ends the program.
std::string Reason() {
    try {
        throw;
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

const FieldTable& AssetUpdate::Fields() {
    static const FieldTable fields({StoredField<&AssetUpdate::mTispText>("mTispText"),
                                    StoredField<&AssetUpdate::mProcessText>("mProcessText"),
                                    StoredField<&AssetUpdate::mProcess>("mProcess")});
    return fields;
}

void AssetUpdate::ReleaseReferences() {
    mTispText = mProcessText = nullptr;
    mProcess = nullptr;
}

void AssetUpdate::BeginProcess() {
    if (mProcess) mProcess->SetValue(0);
}

void AssetUpdate::ShowTips(const std::string& tips) {
    if (mTispText) mTispText->SetText(tips);
    Log::Info("Tips : " + tips);
}

void AssetUpdate::UpdateProcess(float percentage, std::string_view) {
    // The last step belongs to the loading of the game.
    const float shown = std::min(percentage, 0.95f);
    if (mProcess) mProcess->SetValue(shown);
    // The cast cuts the fraction off, so 0.429 reads 42%.
    if (mProcessText) mProcessText->SetText(std::to_string(static_cast<int>(shown * 100)) + "%");
}

void AssetUpdate::ShowHintText(int32_t code, std::string_view info) {
    Say("[{0}] --> {1}", code, info);
}

bool AssetUpdate::FileExists(const std::string& path) {
    if (!path.starts_with("http")) return std::filesystem::exists(path);
    // For a web address this sends a request and blocks the caller until the answer is there. Any
    // status below 400 counts as existing.
    const auto call = Http::Send({.Url = path});
    call->Wait();
    return call->State() == HttpState::Finished && call->Response().Status < 400;
}

// Swaps a remote bundle for the copy in the content folder, if there is one, and otherwise returns
// the id unchanged. Only the last part of the address counts: one ending in ui/main.bundle is
// looked for as bundles/main.bundle, so bundles need distinct names.
std::string AssetUpdate::CustomizeFunc(const Location& location) {
    const std::string& id = location.InternalId;
    // Without a slash rfind gives npos, and npos + 1 wraps round to 0, so the whole id is the
    // name.
    const std::string name = id.substr(id.rfind('/') + 1);
    if (!id.starts_with("http") || !name.ends_with(".bundle")) return id;
    Log::Info("获取远程资源 : " + id);
    const std::string part = "bundles/" + name;
    const std::string packaged = (Content::Folder() / part).string();
    if (!FileExists(packaged)) return id;
    Say("{0} : {1} <- {2} ({3})", location.PrimaryKey, packaged, id, part);
    return packaged;
}

Task<bool> AssetUpdate::InitAddressable() {
    Log::Info("可写目录 " + Files::PersistentFolder().string());
    ShowHintText(0, "正在初始化配置...");
    // Set before Initialize, so that the redirect is already in place for what that loads. An
    // unchanged address means that there is no local copy, which is passed on as an empty path.
    Content::SetRedirect([](const std::string& address) {
        const std::string found = CustomizeFunc({address, address});
        return found == address ? std::filesystem::path() : std::filesystem::path(found);
    });
    try {
        const Task<bool> start = Catalogue::Current()->Initialize();
        if (co_await start) co_return true;
        Log::Error("初始化失败");
        ShowHintText(0, "初始化失败");
    } catch (...) {
        Log::Error("检测更新失败 : \r\n" + Reason());
    }
    co_return false;
}

Task<bool> AssetUpdate::CheckUpdateAsset() {
    ShowHintText(0, "正在检测更新配置...");
    try {
        const auto check = Catalogue::Current()->FindUpdates();
        // If the check throws, the assignment doesn't happen and the list keeps its former keys.
        mDownLoadKeyList = co_await check;
        co_return true;
    } catch (...) {
        Log::Error("检测更新失败 : " + Reason());
        ShowHintText(0, "检测更新失败");
    }
    co_return false;
}

Task<bool> AssetUpdate::UpdateDownload() {
    // Nothing to update counts as success.
    if (mDownLoadKeyList.empty()) {
        Log::Info("无可更新内容，直接进入游戏...");
        ShowHintText(1, "无可更新内容");
        co_return true;
    }
    Say("有{0}个资源需要更新", mDownLoadKeyList.size());
    // Measuring has to succeed first, as it fills both lists that DownloadAsset walks through.
    const Task<bool> measure = CheckUpdateAssetSize();
    if (!co_await measure) co_return false;
    const Task<bool> download = DownloadAsset();
    co_return co_await download;
}

Task<bool> AssetUpdate::CheckUpdateAssetSize() {
    // Cleared at the start, so that a second attempt doesn't add to the sums of the first.
    totalSize = 0;
    mDownLoadSizeList.clear();
    ShowHintText(0, "正在校验更新资源大小...");
    try {
        const auto update = Catalogue::Current()->Update(mDownLoadKeyList);
        mResourceLocators = co_await update;
    } catch (...) {
        Log::Error("更新资源列表失败 : " + Reason());
        ShowHintText(0, "更新资源列表失败");
        co_return false;
    }
    for (const auto& part : mResourceLocators) try {
            const Task<int64_t> measure = Catalogue::Current()->DownloadSize(part.Keys);
            // One size for each locator, in the same order. A failure returns at once, so a list
            // that is too short is never used for loading.
            mDownLoadSizeList.push_back(co_await measure);
            totalSize += mDownLoadSizeList.back();
        } catch (...) {
            Log::Error(Format("获取 {0} 失败 : ", Join(part.Keys, ", ")) + Reason());
            co_return false;
        }
    Say("获取到的下载大小：{0} = {1} M", totalSize, static_cast<float>(totalSize) / 1048576);
    // A size of 0 only changes the hint; the answer is still true and DownloadAsset runs over the
    // parts all the same.
    if (totalSize < 1)
        ShowHintText(1, "无可更新内容");
    else
        ShowHintText(0, Format("有{0}个资源需要更新", mDownLoadKeyList.size()));
    co_return true;
}

Task<bool> AssetUpdate::DownloadAsset() {
    mCurProgressSize = 0;
    ShowHintText(0, "正在更新资源...");
    BeginProcess();
    bool complete = true;
    for (size_t i = 0; i < mResourceLocators.size(); ++i) {
        // A copy, so that the part stays valid across the awaits below.
        const auto part = mResourceLocators[i];
        const int64_t size = mDownLoadSizeList[i];
        std::shared_ptr<const Catalogue::Download> download;
        try {
            download = Catalogue::Current()->Load(part.Keys);
        } catch (...) {
            Log::Error("下载异常: " + Reason());
            // A part whose loading can't even start is passed over and the rest still load, but
            // the final answer is false. An error during a download instead ends the whole run.
            complete = false;
            continue;
        }
        while (!download->IsDone && download->Error.empty()) {
            const Task<> pause = Tasks::Delay(PollInterval);
            co_await pause;
            // Total may be 0, and the share then counts as 0 instead of dividing by it.
            const double share = download->Total ? double(download->Received) / double(download->Total) : 0;
            Say("{0} ;progress：{1}; downLoadSizeList:{2}", part.Id, share, size);
            // Nothing may be missing here at all.
            const double done = totalSize ? (double(mCurProgressSize) + share * double(size)) / double(totalSize) : 1;
            // With 200 bytes in all, 50 finished and a part of 100 half loaded, done is (50 + 50)
            // / 200 = 0.5 and the code 50. The code can reach 100, while UpdateProcess stops the
            // bar at its cap.
            ShowHintText(static_cast<int32_t>(done * 100), "正在更新资源...");
            UpdateProcess(static_cast<float>(done));
        }
        if (!download->Error.empty()) {
            Log::Error(Format("下载失败：{0}，显示重试按钮，下载到第{1}个资源...", part.Id, i));
            Log::Info("下载异常: " + download->Error);
            co_return false;
        }
        // Adds the measured size and not the bytes received, so that the sum stays in step with
        // totalSize.
        mCurProgressSize += size;
        Say("下载完成 : {0} > {1}", Join(part.Keys, ", "), size);
    }
    Say("全部下载完成 :  {0}", mCurProgressSize);
    co_return complete;
}

Task<bool> AssetUpdate::DownloadByLabel(std::string label) {
    BeginProcess();
    ShowTips("开始更新...");
    const auto download = Catalogue::Current()->Load({label});
    // The state is checked before each pause, so a download that is already finished skips the
    // loop. An error ends it too, and is told apart below.
    while (!download->IsDone && download->Error.empty()) {
        const double share = download->Total ? double(download->Received) / double(download->Total) : 0;
        Say("下载 [{0}] = {1}%,  {2} / {3}", label, share * 100, download->Received, download->Total);
        UpdateProcess(static_cast<float>(share));
        ShowTips(Format("下载 {0}%  {1} / {2}", share * 100, download->Received, download->Total));
        const Task<> pause = Tasks::Delay(PollInterval);
        co_await pause;
    }
    if (!download->Error.empty()) {
        Log::Error("AddressUpgrader download preload dependencies failed: " + download->Error);
        co_return false;
    }
    Say("下载完成 [{0}] = {1}%", label, 100);
    ShowTips("更新完成");
    co_return true;
}
