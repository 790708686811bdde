/*
 * Fetches small texts outside the versioned update: a list of JSON files, one after another, and
 * one string of system parameters. Both addresses come from config files found through
 * ResourceManager, and without one nothing is downloaded. A failed request leaves the stored data
 * as it was.
 */
#include "game/Basics/Patch/UpgradeTexts.h"

#include "engine/Core/Json.h"
#include "engine/Core/Text.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/PathUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Patch/FileTransfer.h"
#include "game/Basics/Patch/UpgradeConfigUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Settings/SystemParameter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

// The parsed value is dropped; what counts is whether parsing throws.
bool IsJson(const std::string& text) {
    try {
        Engine::Json::Parse(text);
        return true;
    } catch (const std::exception& error) {
        LogManager::Except(error);
        return false;
    }
}

}  // namespace

void UpgradeJsonManager::Initialize(Engine::Action<> finished, Progress progress) {
    // The new number ends an earlier run after its current wait, and that run's `finished` is then
    // never called.
    Run(++s_run, std::move(finished), std::move(progress));
}

std::string UpgradeJsonManager::GetJsonUpgradeUrl() {
    return UpgradeConfigUtils::ParseUrl(ResourceManager::FindResourcesConfigFile("UpgradeJsonUrl"), true);
}

Engine::FreeTask<> UpgradeJsonManager::Run(int run, Engine::Action<> finished, Progress progress) {
    const std::string list = ResourceManager::FindResourcesConfigFile("UpgradeJsonFiles");
    const std::string url = list.empty() ? list : GetJsonUpgradeUrl();
    std::vector<std::string> names;
    // Each line names one file. Names become paths below "Json/", so empty ones and those that
    // would leave the folder are dropped.
    for (const std::string_view line : Engine::Split(list, "\n"))
        if (const auto name = Engine::Trim(line); !name.empty() && PathUtils::StaysWithin(name))
            names.emplace_back(name);
    // Without an address the loop has nothing to do, but `finished` is still called.
    if (url.empty()) names.clear();
    for (size_t i = 0; i < names.size(); ++i) {
        const auto receiving = ReceiveText(url + names[i] + ".json");
        const auto text = co_await receiving;
        if (run != s_run) co_return;
        if (text.End == TransferEnd::Unreachable) break;  // neither can the others
        if (text && IsJson(text.Content))
            FileUtils::SaveText(SystemConfig::CacheFolder() + "Json/" + names[i], text.Content);
        // Counts files that were tried, not saved: of 3 names with one refused, it still reports
        // 1, 2 and 3.
        if (progress) progress(static_cast<int64_t>(i) + 1, std::ssize(names));
    }
    LogManager::Info("UpgradeJsonManager fill json finished.");
    if (finished) finished();
}

std::string UpgradeParameterManager::GetParameterUpgradeUrl() {
    return UpgradeConfigUtils::ParseUrl(ResourceManager::FindResourcesConfigFile("SystemParameterUrl"), false);
}

Engine::FreeTask<> UpgradeParameterManager::Initialize(Engine::Action<> finished) {
    const std::string url = GetParameterUpgradeUrl();
    if (url.empty()) co_return;
    const auto receiving = ReceiveText(url);
    const auto text = co_await receiving;
    // After a failed request the parameters keep their values, and `finished` is called all the
    // same.
    if (text) SystemParameter::SetParameter(Engine::Trim(text.Content));
    if (finished) finished();
}

}  // namespace Varnok
