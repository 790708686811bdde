#pragma once

#include <string_view>

namespace VK_UI {

// Whether something waits for the player behind a way of the hub, of the kinds of battles, or of those that a defeat
// points to. A feature says so in a file of its own, with the name of the way's button. The hub asks when the server
// has told something, and once it is in front again:
//
//     const HubDot s_shop("m_Shop", [] { return RedTree(ShopPanel).NeedRed(); });
class HubDot {
public:
    HubDot(std::string_view node, bool (*waits)());
    static bool Waits(std::string_view node);
};

}  // namespace VK_UI
