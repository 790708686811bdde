#pragma once

#include <string>
#include <string_view>

namespace Varnok {

class ResourceManager {
public:
    // Small configuration texts that come with the game, below "Config/". Empty without such a text.
    static std::string FindResourcesConfigFile(const std::string& configFilename);  // "ProtocolFilter"
    // The copy in the cache folder counts first: "ClientVersion.txt".
    static std::string FindCacheOrResourcesConfigFile(const std::string& filename);

    // Gives memory back that nobody uses any more. Assets go with their last holder anyway.
    static void ReleaseUnusedAssets();
    static void ReleaseGC() { ReleaseUnusedAssets(); }
};

}  // namespace Varnok
