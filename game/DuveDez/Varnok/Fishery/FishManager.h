#pragma once

#include "game/DotsBase/LogManager.h"

namespace Varnok {

class FishManager {
public:
    // While fish are ignored, no new ones come.
    static void IgnoreOn() { Ignore(true, "on"); }
    static void IgnoreOff() { Ignore(false, "off"); }
    static bool IsIgnoring() { return ms_Ignore; }

private:
    static void Ignore(bool ignore, const char* state) {
        ms_Ignore = ignore;
        LogManager::FormatInfo("FishManager ignore {0}", state);
    }
    static inline bool ms_Ignore = false;
};

}  // namespace Varnok
