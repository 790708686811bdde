#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Varnok {

// What lies in the cache folder. A thread of its own lists the files; until it has finished, nothing is known of them.
// Main thread only.
class LocalCacheManager {
public:
    struct FileData {
        std::string name;  // below the cache folder
        std::string hash;
        int32_t size = 0;  // bytes
    };

    static void Initialize() { FillCacheFileInfo(); }
    static void Exit() { Clear(); }
    // These two wait for a listing that is under way.
    static void FillCacheFileInfo();
    static void Clear();
    static bool IsFilled();

    static std::optional<FileData> FindCacheFile(const std::string& path);
    // The cached resources that the server doesn't list any more. The text beside a bundle goes with it.
    static std::vector<std::string> FindDeleteFiles(const std::function<bool(const std::string& name)>& isListed);

    static void DeleteResourceFiles();
    static void DeletePatchFiles();
    static void DeleteJsonFiles();
    static void DeleteLineFiles();
    static void DeleteLogFiles();
    // What belongs to a version, and where players are, the logs too.
    static void DeleteVersionRelationFiles();

    // Without servers of its own, a local game takes over those that it came with.
    static void CacheServerInfoFile();
    static void Log();
};

}  // namespace Varnok
