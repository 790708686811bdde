#pragma once

#include "game/Basics/Containers/IDGenerator.h"

namespace Varnok {

// Numbers all shots and uses of items of this process, so that the server can verify each.
class BulletIdentifyManager {
public:
    static int32_t GenerateBulletID() { return ms_IDGenerator.GenerateID(); }
    static std::vector<int32_t> GenerateBulletID(int32_t count) { return ms_IDGenerator.GenerateIDs(count); }
    static std::vector<int32_t> PeekIDs(int32_t count) {  // the next ones, without taking them
        return IntIDGenerator(GetCurrentID()).GenerateIDs(count);
    }
    static int32_t GetCurrentID() { return ms_IDGenerator.GetNext(); }
    // The ids that the server grants. Nothing stops the count at their end.
    static bool CanGenerated() { return GetCurrentID() < ms_MaxID; }
    static void SetIDRange(int32_t startID, int32_t idCount) {
        ms_IDGenerator.SetNext(startID);
        ms_MaxID = startID + idCount;
    }

private:
    static inline int32_t ms_MaxID = 1000;
    static inline IntIDGenerator ms_IDGenerator{0};
};

}  // namespace Varnok
