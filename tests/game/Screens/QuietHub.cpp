#include "game/Screens/Common/Greeting.h"

// Playthroughs press what lies in the hub: nothing greets them there.
[[maybe_unused]] static const bool s_quiet = (VK_UI::Greeting::AreOn = false);
