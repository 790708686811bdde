#pragma once

#include "game/World/Simulation/Bakers.h"

// The numbers that content gives to an object. A unique id above 0 also enters the element registry.
namespace Varnok {

class IdentifyAuthoring : public Authoring {
public:
    int32_t tagID = -1;  // none below 0
    int32_t uniqueID = -1, verifyID = -1;
    ENGINE_RECORD(IdentifyAuthoring, tagID, uniqueID, verifyID)
};

class UniqueIDAuthoring : public Authoring {
public:
    int32_t identify = 0;
    ENGINE_RECORD(UniqueIDAuthoring, identify)
};

class VerifyIDAuthoring : public Authoring {
public:
    int32_t identify = 0;
    ENGINE_RECORD(VerifyIDAuthoring, identify)
};

class TagIDAuthoring : public Authoring {
public:
    int32_t tagID = 0;
    ENGINE_RECORD(TagIDAuthoring, tagID)
};

}  // namespace Varnok
