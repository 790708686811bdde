#pragma once

#include <cstdint>
#include <vector>

#include "game/Basics/Net/KeyValue/NetProtocol.h"

namespace Varnok {

// What a fish has hit that hunts for a player, and what each is worth to him.
struct AwardReport {
    int32_t uniqueID = 0, verifyID = 0;  // of the hunter
    int32_t hitMultiple = 0;             // the stake
    std::vector<int32_t> hitUniqueIDs, hitAwards;

    void Send(const char* label, NetProtocol id) const;
};

}  // namespace Varnok
