#pragma once

namespace Varnok {

struct IgnoreAnimTimeTag {};    // its pictures stand still
struct IgnoreAnimSwitchTag {};  // it doesn't show whether it walks

}  // namespace Varnok
