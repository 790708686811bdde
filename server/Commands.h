#pragma once

#include <atomic>

namespace Server {

// Whether players may send the developers' commands (C2SGMRequest). The game allows them with the switch showGM.
inline std::atomic<bool> TakesCommands = true;

}  // namespace Server
