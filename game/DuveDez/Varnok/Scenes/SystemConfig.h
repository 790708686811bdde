/*
 * Holds the one settings object of the program, built at the first call; SetMaxEventCount ignores
 * 0 and less, so the limit stays positive.
 */
#pragma once

#include <cstdint>

namespace Varnok {

// The settings of this machine.
class LocalSetting {
public:
    int32_t MaxEventCount() const { return m_MaxEventCount; }
    void SetMaxEventCount(int32_t count) {
        if (count > 0) m_MaxEventCount = count;
    }

private:
    int32_t m_MaxEventCount = 1000;
};

class SystemConfig {
public:
    static LocalSetting& Setting() {
        static LocalSetting setting;
        return setting;
    }
};

}  // namespace Varnok
