#include "game/Basics/Assets/StreamAssetsUtils.h"

#include "engine/Assets/Content.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "engine/Scene/Component.h"
#include "game/Basics/Assets/PathUtils.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::unique_ptr<Engine::PackageIndex> s_index;
std::string s_root;

Engine::Routine Build(std::string package, StreamAssetsUtils::Progress progress, Engine::Delegate<void()> finished) {
    auto index = std::make_unique<Engine::PackageIndex>(package);
    for (bool more = true; more;) {
        try {
            more = index->Step();
        } catch (const std::exception& error) {
            LogManager::Except(error, package);
            index = nullptr;
            break;
        }
        if (progress) progress(index->StepsDone(), Engine::PackageIndex::Steps);
        if (more) co_yield Engine::Wait::Frame();
    }
    if (index) LogManager::Info("Apk load streamingAssetsInfo from jar finished.");
    s_index = std::move(index);
    if (finished) finished();
}

std::string AsFolder(std::string_view path) {
    while (path.ends_with('/')) path.remove_suffix(1);
    return path.empty() ? std::string() : std::string(path) + "/";
}

}  // namespace

void StreamAssetsUtils::Initialize(const Engine::Ref<Engine::Component>& host, Progress progress,
                                   Engine::Delegate<void()> finished, const std::string& package) {
    if (!host) return LOG::logError("StreamAssetsUtils needs an object to run on");
    s_index = nullptr;
    s_root = package.empty() ? Engine::Content::Folder().string() : package;
    host->StartRoutine(Build(s_root, std::move(progress), std::move(finished)));
}

std::string StreamAssetsUtils::Root() {
    return s_root;
}

bool StreamAssetsUtils::FileExists(std::string_view path) {
    return s_index && s_index->Find(path);
}

bool StreamAssetsUtils::DirectoryExists(std::string_view path) {
    const std::string folder = AsFolder(path);
    return s_index && std::ranges::any_of(s_index->Entries(), [&](const ReadInfo& entry) {
               return entry.Path.starts_with(folder);
           });
}

std::vector<std::string> StreamAssetsUtils::GetFiles(std::string_view path, std::string_view pattern, Search search) {
    if (!DirectoryExists(path)) throw std::runtime_error("there is no folder " + std::string(path));
    const std::string folder = AsFolder(path);
    std::vector<std::string> files;
    for (const ReadInfo& entry : s_index->Entries()) {
        if (!entry.Path.starts_with(folder)) continue;
        const std::string_view rest = std::string_view(entry.Path).substr(folder.size());
        const size_t slash = rest.rfind('/');
        if (slash != rest.npos && search == Search::TopDirectoryOnly) continue;
        if (PathUtils::FitsWildcard(slash == rest.npos ? rest : rest.substr(slash + 1),
                                    pattern.empty() ? "*" : pattern))
            files.push_back(entry.Path);
    }
    return files;
}

const StreamAssetsUtils::ReadInfo& StreamAssetsUtils::GetInfoOrThrow(std::string_view path) {
    const ReadInfo* found = s_index ? s_index->Find(path) : nullptr;
    if (!found) throw std::runtime_error("File not found: " + std::string(path));
    return *found;
}

std::unique_ptr<std::istream> StreamAssetsUtils::OpenRead(std::string_view path) {
    return Engine::PackageIndex::Open(GetInfoOrThrow(path));
}

std::string StreamAssetsUtils::ReadAllText(std::string_view path) {
    const auto stream = OpenRead(path);
    return Engine::DecodeText(std::string(std::istreambuf_iterator<char>(*stream), {}));
}

std::vector<std::string> StreamAssetsUtils::ReadAllLines(std::string_view path) {
    std::string text = Engine::Replace(Engine::Replace(ReadAllText(path), "\r\n", "\n"), "\r", "\n");
    if (text.ends_with('\n')) text.pop_back();
    std::vector<std::string> lines;
    if (!text.empty())
        for (const std::string_view line : Engine::Split(text, "\n")) lines.emplace_back(line);
    return lines;
}

std::optional<std::string> StreamAssetsUtils::ReadAllBytes(std::string_view path) {
    if (!FileExists(path)) return {};
    const auto stream = OpenRead(path);
    return std::string(std::istreambuf_iterator<char>(*stream), {});
}

bool FileUtils::StreamAssetExists(std::string_view path) {
    return !path.empty() && StreamAssetsUtils::FileExists(path);
}

}  // namespace Varnok
