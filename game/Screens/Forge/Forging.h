#pragma once

namespace VK_UI {

// The forge is open, and the player has the crystals for a piece of his city's level.
bool CanForge();

}  // namespace VK_UI
