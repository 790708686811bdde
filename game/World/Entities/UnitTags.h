#pragma once

// What holds for a unit as a whole. Most systems leave out entities by these.
namespace Varnok {

struct BaseTag {};  // everything that a battle has created
struct DieTag {};
struct GhostTag {};  // dead, but it may come back
struct ClickTag {};  // can be picked by a touch
// Stands between the root of a template and the parts that are drawn: what is asked of it goes to its children.
struct InterlayerTag {};

struct IgnoreMoveTag {};
struct IgnoreHitTag {};
struct IgnoreFreezeTag {};
struct IgnorePoisoningTag {};
struct IgnoreSelfTag {};
struct IgnoreSendTag {};

}  // namespace Varnok

namespace VK_Battle {

struct InvisibleTag {};

}  // namespace VK_Battle
