/*
 * Aborts the program without running destructors as soon as the component starts, except in
 * release mode.
 */
#include "game/Basics/Utilities/CrashMaker.h"

#include "engine/Core/Class.h"
#include "game/Basics/Settings/SystemSwitch.h"

namespace Varnok {

ENGINE_REGISTER(CrashMaker, Engine::Component);

void CrashMaker::Start() {
    if (!SystemSwitch::ReleaseMode()) std::abort();
}

}  // namespace Varnok
