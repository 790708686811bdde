#pragma once

#include "game/World/Avoidance/AvoidanceComponents.h"
#include "game/World/Entities/Identity.h"

// What the removal stages read. An entity goes one way: PrepareRemoveTag, RemoveTag, ReleaseTag, destroyed; each stage
// can be entered directly. Systems that must not act on an entity that is going leave out RemoveTag.
namespace Varnok {

struct PrepareRemoveTag {};  // remove it after its book-keeping
struct RemoveTag {};         // remove it now
struct ReleaseTag {};        // destroy it

// Counted, or registered somewhere, until removed.
struct EnemyTag {};
struct FishTag {};
struct SyncDynamicTag {};  // follows a scene object
struct MaterialManagementTag {};
struct AddressReleaseTag {};  // made from a template that was loaded by address
struct RevertBackgroundMusicTag {};
struct BoidClassifyComponent {
    int32_t classifyID = 0, value = 0;
};
struct PropertyManagementTag {};
struct EffectSyncTag {};
struct EffectSyncBufElement {
    static constexpr int BufferRoom = 10;
    int32_t effectUniqueID = 0;
    float endRealTime = 0;
};

}  // namespace Varnok
