/*
 * Fills the log filter from a packaged list of ids; without that list the set stays as it is.
 */
#include "game/Basics/Net/NetProtocolManager.h"

#include "engine/Assets/Content.h"
#include "engine/Core/Numbers.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

std::unordered_set<int32_t> NetProtocolManager::ms_LogFilter;

void NetProtocolManager::Initialize() {
    const auto text = Engine::Content::Read("Config/" + GetFilterFilename());
    if (!text) return;
    for (const std::string_view line : Engine::Split(*text, "\n")) {
        const auto netID = Engine::Parse<int32_t>(line);
        // Lines that yield no positive number are passed over, and a repeated id is neither stored
        // nor logged twice.
        if (netID && *netID > 0 && ms_LogFilter.insert(*netID).second)
            LogManager::Info("NetProtocolManager add filter protocol: " + std::to_string(*netID));
    }
}

}  // namespace Varnok
