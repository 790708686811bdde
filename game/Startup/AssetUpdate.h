#pragma once

#include "engine/Assets/Catalogue.h"
#include "engine/UI/Slider.h"
#include "engine/UI/Text.h"

// Brings the content up to date before the game begins, and shows how far it is. The order: InitAddressable,
// CheckUpdateAsset, UpdateDownload. Each answers whether it has succeeded; what went wrong stands in the log.
class AssetUpdate : public Engine::Component {
public:
    struct Location {
        std::string PrimaryKey;
        std::string InternalId;  // an address on the web, or a path
    };

    Engine::Task<bool> InitAddressable();
    Engine::Task<bool> CheckUpdateAsset();
    static bool CheckNeedDownload() { return false; }
    Engine::Task<bool> UpdateDownload();
    Engine::Task<bool> CheckUpdateAssetSize();
    Engine::Task<bool> DownloadAsset();
    // Everything that a label names.
    Engine::Task<bool> DownloadByLabel(std::string label);

    void BeginProcess();
    void ShowTips(const std::string& tips);
    void UpdateProcess(float percentage, std::string_view info = {});
    static void ShowHintText(int32_t code, std::string_view info);

    // Asks the web, or the disk, and waits for the answer.
    static bool FileExists(const std::string& path);
    // A bundle of the web that the package brings along is read from there.
    static std::string CustomizeFunc(const Location& location);

    void ReleaseReferences() override;
    static const Engine::FieldTable& Fields();

private:
    Engine::Ref<Engine::Text> mTispText, mProcessText;
    Engine::Ref<Engine::Slider> mProcess;

    std::vector<std::string> mDownLoadKeyList;  // lists that have newer versions
    std::vector<Engine::Catalogue::Part> mResourceLocators;
    std::vector<int64_t> mDownLoadSizeList;  // bytes of each
    int64_t mCurProgressSize = 0, totalSize = 0;
};
