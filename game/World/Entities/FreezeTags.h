#pragma once

namespace Varnok {

struct FreezeTag {};         // a freeze is asked for, or runs
struct FreezeRefreshTag {};  // its time starts anew
struct FrozenTag {};
struct IgnoreShakeTag {};  // nothing shakes it

}  // namespace Varnok
