#pragma once

#include <cstdint>
#include <string>
#include <unordered_set>

namespace Varnok {

// The messages whose traffic would only fill the log. Packaged as Config/ProtocolFilter.txt, one id per line.
class NetProtocolManager {
public:
    static void Initialize();
    static void Exit() { ms_LogFilter.clear(); }
    static bool IgnoreProtocolLog(int32_t netID) { return ms_LogFilter.contains(netID); }
    static std::string GetFilterFilename() { return "ProtocolFilter.txt"; }

private:
    static std::unordered_set<int32_t> ms_LogFilter;
};

}  // namespace Varnok
