#pragma once

#include <istream>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Core/Delegate.h"
#include "engine/Files/PackageIndex.h"

namespace Engine {
class Component;
}

namespace Varnok {

// The files that the installed package brings along, by their paths in it, in any case. The package is an archive or a
// folder. Main thread only. Until the index is ready, nothing is found.
class StreamAssetsUtils {
public:
    using ReadInfo = Engine::PackageIndex::Entry;
    using Progress = Engine::Delegate<void(int32_t step, int32_t steps)>;
    enum class Search { TopDirectoryOnly, AllDirectories };

    // Builds the index, a step a frame, as a routine of the host. A package that can't be read leaves no index; the
    // game goes on without one.
    static void Initialize(const Engine::Ref<Engine::Component>& host, Progress progress,
                           Engine::Delegate<void()> finished, const std::string& package = {});
    static std::string Root();  // the package

    static bool FileExists(std::string_view path);
    static bool DirectoryExists(std::string_view path);
    // With a pattern that may hold * and ?. Throws when there is no such folder.
    static std::vector<std::string> GetFiles(std::string_view path, std::string_view pattern = {},
                                             Search search = Search::TopDirectoryOnly);

    // These throw when there is no such file.
    static const ReadInfo& GetInfoOrThrow(std::string_view path);
    static std::unique_ptr<std::istream> OpenRead(std::string_view path);
    static std::string ReadAllText(std::string_view path);
    static std::vector<std::string> ReadAllLines(std::string_view path);
    // None without such a file.
    static std::optional<std::string> ReadAllBytes(std::string_view path);
};

namespace FileUtils {
bool StreamAssetExists(std::string_view path);
}

}  // namespace Varnok
