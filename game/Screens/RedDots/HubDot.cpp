/*
 * Collects checks by button name; Waits is true once one of them is, and false for a name without
 * checks.
 */
#include "game/Screens/RedDots/HubDot.h"

namespace VK_UI {
namespace {

std::multimap<std::string_view, bool (*)()>& Dots() {
    // Built on first use, so HubDot globals in other files can register in whatever order they
    // start.
    static std::multimap<std::string_view, bool (*)()> dots;
    return dots;
}

}  // namespace

HubDot::HubDot(std::string_view node, bool (*waits)()) {
    Dots().emplace(node, waits);
}

bool HubDot::Waits(std::string_view node) {
    const auto [from, to] = Dots().equal_range(node);
    return std::any_of(from, to, [](const auto& dot) { return dot.second(); });
}

}  // namespace VK_UI
