#pragma once

#include "game/Account/State/TempleState.h"
#include "game/Screens/RedDots/RedDot.h"

namespace VK_UI::RedDots {

// A page of the temple: what the player owns and hasn't brought there yet waits, and so do the rewards of its bar.
extern const RedDot<TempleUIFormState::PageType> TempleLeftButton;

}  // namespace VK_UI::RedDots
