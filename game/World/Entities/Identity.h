#pragma once

#include <cstdint>

// The numbers by which entities are known. They come from content, for objects that others look up, or from
// UniqueIdentifyManager.
namespace Varnok {

struct UniqueIDComponent {
    int32_t identify = 0;
};
// A second number that content gives beside the unique one.
struct VerifyIDComponent {
    int32_t identify = 0;
};
struct TagIDComponent {
    int32_t playerTag = 0;  // of the owner
    bool IsSelf() const { return playerTag == 0; }
};
// Its unique id still has to be entered into the element registry.
struct IdentifyRegisterTag {};

}  // namespace Varnok
