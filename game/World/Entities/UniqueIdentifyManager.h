#pragma once

#include <cstdint>
#include <vector>

namespace Varnok {

// Unique ids for entities that code creates: 1, 2, 3 and so on for the whole run, whatever ids content uses. Main
// thread only.
class UniqueIdentifyManager {
public:
    static int32_t GenerateID() {
        // After the last one they begin anew.
        ms_CurrentID = ms_CurrentID >= ms_MaxID ? 1 : ms_CurrentID + 1;
        return ms_CurrentID;
    }
    static std::vector<int32_t> GenerateID(int32_t count) {
        std::vector<int32_t> ids;
        for (int32_t i = 0; i < count; ++i) ids.push_back(GenerateID());
        return ids;
    }
    static int32_t CurrentID() { return ms_CurrentID; }
    static void Reset() { ms_CurrentID = 0; }

private:
    static constexpr int32_t ms_MaxID = 2147483646;
    static inline int32_t ms_CurrentID = 0;
};

}  // namespace Varnok
